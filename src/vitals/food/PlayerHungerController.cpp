/*
 * Lowers the food a little each frame and keeps the hunger state in step with it. Processing is
 * switched on and off by events: a change of food, the end of immunity, a death or the end of the
 * tutorial each cause the conditions to be checked again. As each loss raises OnChangeFood, the
 * controller also stops itself when the food runs out.
 */
#include "core/controllers/ProcessController.h"
#include "engine/time/Time.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/food/PlayerHungerModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Makes the player hungry with time. Until the tutorial is complete, they never get to feel hungry.
class PlayerHungerController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_foodModel->OnChangeFood, &PlayerHungerController::OnChangeFood);
        Listen(_deathModel->OnEndImunitet, &PlayerHungerController::UpdateProcess);
        Listen(_healthModel->OnDeath, &PlayerHungerController::UpdateProcess);
        Listen(_tutorialModel->OnComplete, &PlayerHungerController::UpdateProcess);
        // Sets processing and the hunger state from the present food, without waiting for the
        // first change.
        OnChangeFood();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateProcess()
    {
        SetProcessing(
            _foodModel->FoodCurrent() > 0 && !_deathModel->IsImmunable() && !_healthModel->IsDead() &&
            !_tutorialModel->IsTutorialNow());
    }
    void OnChangeFood()
    {
        UpdateProcess();
        if (_foodModel->FoodCurrent() > 0)
            _foodModel->StopHunger();
        if (_foodModel->FoodCurrent() <= _hungerModel->FoodToHunger())
            _foodModel->StartHunger();
    }
    void Process() override
    {
        const float amount = _hungerModel->HungerPerSecond() * Time::DeltaTime();
        // Before the tutorial is complete, a loss that would take the base below the limit is
        // skipped whole: with a limit of 30, food of 30.05 and an amount of 0.1, the food stays at
        // 30.05.
        if (_tutorialModel->IsComplete() || _foodModel->Food() - amount >= _hungerModel->FoodToHunger())
            _foodModel->AdjustFood(-amount);
    }

    Injected<PlayerFoodModel> _foodModel;
    Injected<PlayerHungerModel> _hungerModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<TutorialModel> _tutorialModel;
};
REGISTER_TYPE(PlayerHungerController)
} // namespace Game::Controllers
