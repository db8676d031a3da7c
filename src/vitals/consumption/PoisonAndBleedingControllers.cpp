/*
 * Two controllers turn poison and bleeding into lost health. Events from their models start them;
 * they count the model's delay down frame by frame, and on each hit note the cause, lower the
 * health and set the delay again. The models keep the delays, so switching a controller off and on
 * doesn't restart the count.
 */
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/time/Time.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/consumption/PlayerPoisonDamagerModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
class PlayerPoisonDamagerController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_poisonModel->OnAddPosion, &PlayerPoisonDamagerController::Begin);
        _poisonModel->Init(); // the game may start its controllers before the model
        // Poisons that are already there would otherwise wait for the next AddPoison before they
        // did harm.
        if (_poisonModel->IsHasPoison())
            Begin();
    }
    void Disable() override { End(); }

private:
    // Leaves the delay alone, so a further poison joins the running interval.
    void Begin() { SetProcessing(true); }
    void End()
    {
        SetProcessing(false);
        if (_poisonModel)
            _poisonModel->EndPoison();
    }
    void Process() override
    {
        _poisonModel->AdjustDamageTimeDelay(-Time::DeltaTime());
        if (_poisonModel->DamageTimeDelay() > 0)
            return;
        // One hit covers a whole cooldown, not just the frame. The overshoot is dropped: from
        // -0.02 with a cooldown of 1 the delay goes back to 1, not 0.98.
        const auto coolDown = static_cast<float>(_poisonModel->DamageCoolDown());
        const float damage = _poisonModel->GetPoisonDamage(coolDown);
        // Noted first, since the loss of health in the next line may bring the death.
        _deathModel->NoteHarm(LocalizationKeyID::Death_Poison);
        _healthModel->AdjustHealth(-damage);
        _poisonModel->SetDamageTimeDelay(coolDown);
        if (!_poisonModel->IsHasPoison())
            End();
    }

    Injected<PlayerPoisonDamagerModel> _poisonModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<PlayerHealthModel> _healthModel;
};
REGISTER_TYPE(PlayerPoisonDamagerController)

class PlayerBleedingDamagerController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_bleedingModel->OnChangeHitFrom, &PlayerBleedingDamagerController::UpdateProcess);
        _bleedingModel->Init(); // the game may start its controllers before the model
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateProcess()
    {
        SetProcessing(_bleedingModel->IsBleeding() && _healthModel->Health() >= _bleedingModel->LowerHealthThreshold());
    }
    void Process() override
    {
        _bleedingModel->AdjustTimeDelay(-Time::DeltaTime());
        if (_bleedingModel->DamageTimeDelay() <= 0)
        {
            _deathModel->NoteHarm(LocalizationKeyID::Death_Bleeding);
            _healthModel->AdjustHealth(-_bleedingModel->Damage());
            _bleedingModel->SetTimeDelayDefault();
        }
        // Tested in each frame, so a loss of health from elsewhere ends the bleeding too. With 2
        // damage and a threshold of 20, a health of 23 falls to 21, then to 19, and there it
        // stops. SetBleeding sends OnChangeHitFrom, and through it UpdateProcess switches this
        // process off.
        if (_healthModel->Health() <= _bleedingModel->LowerHealthThreshold())
            _bleedingModel->SetBleeding(false);
    }

    Injected<PlayerBleedingDamagerModel> _bleedingModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<PlayerHealthModel> _healthModel;
};
REGISTER_TYPE(PlayerBleedingDamagerController)
} // namespace Game::Controllers
