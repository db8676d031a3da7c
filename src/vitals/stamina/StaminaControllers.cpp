/*
 * Runs the two stamina processes that depend on time: regeneration and the boost countdown. Both
 * controllers work only while there is something to do. The model's events make them check again,
 * so a process that reaches its goal switches itself off through the event that its own last step
 * raises.
 */
#include "control/player/PlayerRunModel.h"
#include "core/controllers/ProcessController.h"
#include "core/ids/AudioID.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioSystem.h"
#include "vitals/stamina/PlayerStaminaModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Restores stamina while the player isn't running.
class PlayerStaminaRegenerateController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_runModel->OnChangeIsRun, &PlayerStaminaRegenerateController::OnChangeIsRun);
        Listen(_staminaModel->OnChangeStamina, &PlayerStaminaRegenerateController::UpdateProcess);
        // The player may already be standing still with stamina missing, and no event would report
        // that.
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    // A maximum raised by equipment also starts this again, since stamina is then no longer full.
    void UpdateProcess() { SetProcessing(!_runModel->IsRun() && !_staminaModel->IsFullStamina()); }
    void OnChangeIsRun()
    {
        UpdateProcess();
        // The breath is heard only when a run ends with nothing left, not while the player is
        // still running.
        if (!_runModel->IsRun() && !_staminaModel->IsHasStamina())
            _audioSystem->PlayOnce(AudioID::PlayerBreathing);
    }
    void Process() override { _staminaModel->AdjustStamina(_regenerateModel->GetRegeneration(Time::DeltaTime())); }

    Injected<PlayerRunModel> _runModel;
    Injected<PlayerStaminaModel> _staminaModel;
    Injected<PlayerStaminaRegenerateModel> _regenerateModel;
    Injected<AudioSystem> _audioSystem;
};
REGISTER_TYPE(PlayerStaminaRegenerateController)

// Counts down a boost, including one that was loaded from a save.
class PlayerBoostStaminaController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_staminaModel->OnBeginBoost, &PlayerBoostStaminaController::UpdateProcess);
        Listen(_staminaModel->OnEndBoost, &PlayerBoostStaminaController::UpdateProcess);
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    // Also keeps the rule that BoostProcessing runs only during a boost: OnEndBoost brings control
    // here and stops the process, so the end is announced once.
    void UpdateProcess() { SetProcessing(_staminaModel->IsBoost()); }
    void Process() override { _staminaModel->BoostProcessing(Time::DeltaTime()); }

    Injected<PlayerStaminaModel> _staminaModel;
};
REGISTER_TYPE(PlayerBoostStaminaController)
} // namespace Game::Controllers
