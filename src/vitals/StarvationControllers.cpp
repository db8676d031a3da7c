/*
 * Takes health from the player while food or water is used up, with one template for both. Changes
 * of the statistic, the end of immunity and death all lead to UpdateProcess, which turns the work
 * per frame on or off. While it is on, each frame passes its time to the damager model, whose
 * OnDamage event leads to Damage.
 */
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioSystem.h"
#include "ui/audio/PlayerAudioModel.h"
#include "vitals/DamagerModels.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
namespace
{
// Takes the player's health while one of the statistics is used up.
template <class Damager, class Stat, Event<> Stat::*OnChange>
class StarvationController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_damagerModel->OnDamage, &StarvationController::Damage);
        // The event is a template argument, a pointer to a member of Stat, so it has to be applied
        // to the injected model here.
        Listen((*_statModel).*OnChange, &StarvationController::UpdateProcess);
        Listen(_deathModel->OnEndImunitet, &StarvationController::UpdateProcess);
        Listen(_healthModel->OnDeath, &StarvationController::UpdateProcess);
        // Events report only later changes. A player who already has 0 food when this is enabled
        // would otherwise not starve until the next event.
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateProcess()
    {
        // With 0 food during immunity this stays off; OnEndImunitet then brings the check back
        // here and turns it on.
        SetProcessing(!_healthModel->IsDead() && !_deathModel->IsImmunable() && _statModel->Current() <= 0);
    }
    void Process() override { _damagerModel->ProcessDamage(Time::DeltaTime()); }
    void Damage()
    {
        _audioSystem->PlayOnce(_audioModel->AudioIDDamageRandomly());
        // Any damager but the hunger one counts as thirst, so a third kind needs its own case
        // here.
        constexpr bool isHunger = std::is_same_v<Damager, PlayerHungerDamagerModel>;
        // Noted before the health is taken, so that the cause is already known if this loss is the
        // fatal one.
        _deathModel->NoteHarm(isHunger ? LocalizationKeyID::Death_Hunger : LocalizationKeyID::Death_Thirst);
        _healthModel->AdjustHealth(-_damagerModel->HealthAdjustment());
    }

    Injected<Damager> _damagerModel;
    Injected<Stat> _statModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<AudioSystem> _audioSystem;
    Injected<PlayerAudioModel> _audioModel;
};
} // namespace

class PlayerHungerDamagerController
    : public StarvationController<PlayerHungerDamagerModel, PlayerFoodModel, &PlayerFoodModel::OnChangeFood>
{
};
REGISTER_TYPE(PlayerHungerDamagerController)

class PlayerThirstDamagerController
    : public StarvationController<PlayerThirstDamagerModel, PlayerWaterModel, &PlayerWaterModel::OnChangeWater>
{
};
REGISTER_TYPE(PlayerThirstDamagerController)
} // namespace Game::Controllers
