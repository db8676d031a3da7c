/*
 * Moves the player's warmth up or down according to the zones, and takes health while it is too
 * low. PlayerColdController changes the warmth in the warm model; the model's change event leads
 * back to UpdateColding, which starts or stops the cold state there. The events of that state
 * switch PlayerColdDamagerController on and off, which counts down a time kept in its damager
 * model, does harm at the end and starts again.
 */
#include "core/controllers/ProcessController.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/time/Time.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/audio/PlayerAudioModel.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/DamagerModels.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Cools the player in cold zones and warms them elsewhere.
class PlayerColdController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_warmModel->OnChangeWarm, &PlayerColdController::UpdateColding);
        Listen(_deathModel->OnEndImunitet, &PlayerColdController::UpdateProcess);
        Listen(_healthModel->OnDeath, &PlayerColdController::UpdateProcess);
        Listen(_tutorialModel->OnComplete, &PlayerColdController::UpdateProcess);
        // The events tell only of later changes, so both states are worked out once by hand.
        UpdateColding();
        UpdateProcess();
    }
    void Disable() override { SetProcessing(false); }

private:
    void UpdateColding()
    {
        // With a limit of 30, a warmth of 29.9 is cold and 30 is not. This may run at every change
        // of warmth, because the model raises its events only when the state really switches.
        if (_warmModel->Warm() < _warmModel->WarmToFreeze())
            _warmModel->StartColding();
        else
            _warmModel->StopColding();
    }
    void UpdateProcess()
    {
        // Stops only the change of warmth. A cold state that has already begun goes on, and so
        // does its harm.
        SetProcessing(!_deathModel->IsImmunable() && !_healthModel->IsDead() && !_tutorialModel->IsTutorialNow());
    }
    void Process() override
    {
        // A warm zone wins over a cold zone around it, so the player warms up when in both.
        if (!_warmModel->IsInColdZone() || _warmModel->IsInWarmZone())
        {
            // AdjustWarm limits the value itself; this test spares a write and a change event in
            // each frame once the player is fully warm.
            if (_warmModel->Warm() < _warmModel->MaxWarm())
                _warmModel->AdjustWarm(_warmModel->WarmPerSecond() * Time::DeltaTime());
        }
        else if (_warmModel->Warm() > 0)
            _warmModel->AdjustWarm(-_warmModel->ColdPerSecond() * Time::DeltaTime());
    }

    Injected<PlayerWarmModel> _warmModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<TutorialModel> _tutorialModel;
};
REGISTER_TYPE(PlayerColdController)

// Takes the player's health while they are too cold, even if they are immune.
class PlayerColdDamagerController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_warmModel->OnStartColding, &PlayerColdDamagerController::Begin);
        Listen(_warmModel->OnStopColding, &PlayerColdDamagerController::End);
        // The cold state may have begun before this controller listened, for instance if the other
        // one was enabled first.
        if (_warmModel->IsColding())
            Begin();
    }
    void Disable() override { End(); }
    // Unlike End, this restarts the countdown even if processing is already off.
    void Destroy() override { ResetTime(); }

private:
    void Begin() { SetProcessing(true); }
    void End()
    {
        // Disable comes here, too, even if the player isn't cold; then the countdown is left as it
        // is.
        if (!IsProcessing())
            return;
        SetProcessing(false);
        ResetTime();
    }
    void ResetTime()
    {
        if (_damagerModel)
            _damagerModel->SetRemainingTimeHealthDecrease(_damagerModel->TimeHealthDecrease());
    }
    void Process() override
    {
        if (!_damagerModel->IsWorking())
            return;
        // With 0.01 seconds left and a frame of 0.02 this gives -0.01, so harm is done now. The
        // countdown then restarts at its full time without the excess, and a long frame does harm
        // only once.
        const float remaining = _damagerModel->RemainingTimeHealthDecrease() - Time::DeltaTime();
        _damagerModel->SetRemainingTimeHealthDecrease(remaining);
        if (remaining > 0)
            return;
        _audioSystem->PlayOnce(_audioModel->AudioIDDamageRandomly());
        _deathModel->NoteHarm(LocalizationKeyID::Death_Cold);
        _healthModel->AdjustHealth(-_damagerModel->HealthAdjustment());
        ResetTime();
        _damagerModel->HealthDecrease();
    }

    Injected<PlayerWarmModel> _warmModel;
    Injected<PlayerColdDamagerModel> _damagerModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<AudioSystem> _audioSystem;
    Injected<PlayerAudioModel> _audioModel;
};
REGISTER_TYPE(PlayerColdDamagerController)
} // namespace Game::Controllers
