#include "core/controllers/IController.h"
#include "core/update/CoroutineModel.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

namespace Game::Controllers
{
using namespace Models;

// There are no screens of death yet: who dies begins anew after a moment.
class LoseController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_healthModel->OnDeath, &LoseController::OnDeath);
        if (_healthModel->IsDead()) // the game was closed then
            OnDeath();
    }
    void Disable() override { _coroutineModel->BreakeCoroutine(_routine); }

private:
    void OnDeath() { _routine = _coroutineModel->InitCoroutine(BeginAnew()); }
    Routine BeginAnew()
    {
        co_await Seconds(3);
        if (!_healthModel->IsDead())
            co_return;
        _healthModel->RefillHealth();
        _foodModel->RefillFood();
        _waterModel->RefillWater();
        _warmModel->AdjustWarm(_warmModel->MaxWarm());
        _deathModel->BeginImunitet();
        _loseViewModel->PlayAgain();
        _deathModel->Revival();
    }

    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerFoodModel> _foodModel;
    Injected<PlayerWaterModel> _waterModel;
    Injected<PlayerWarmModel> _warmModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<LoseViewModel> _loseViewModel;
    Injected<CoroutineModel> _coroutineModel;
    int _routine = -1;
};
REGISTER_TYPE(LoseController)
} // namespace Game::Controllers
