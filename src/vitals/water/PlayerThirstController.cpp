/*
 * Drains the player's water while thirst is running. Changes of water, death, the end of immunity
 * and the end of the tutorial all lead to one check, which switches the thirst model on or off,
 * and that model's change event turns processing on or off. Each step takes water through the
 * water model, whose change event leads back to the check, so the drain stops itself when the
 * water reaches zero.
 */
#include "core/controllers/ProcessController.h"
#include "engine/time/Time.h"
#include "services/settings/RemoteSettingsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerThirstModel.h"
#include "vitals/water/PlayerWaterModel.h"

using namespace Game::Models;

namespace Game::Controllers
{
// Makes the player thirsty with time. Until the tutorial is complete, they never get to feel thirsty.
class PlayerThirstController : public Core::Controllers::ProcessController
{
public:
    void Enable() override
    {
        Listen(_waterModel->OnChangeWater, &PlayerThirstController::OnChangeWater);
        Listen(_thirstModel->OnChangeThirstProcess, &PlayerThirstController::FollowThirstModel);
        Listen(_deathModel->OnEndImunitet, &PlayerThirstController::UpdateThirstProcess);
        Listen(_healthModel->OnDeath, &PlayerThirstController::UpdateThirstProcess);
        Listen(_tutorialModel->OnComplete, &PlayerThirstController::UpdateThirstProcess);
        // Runs the check once by hand, since the models may already hold values for which no event
        // will come.
        OnChangeWater();
        FollowThirstModel(); // the model may have begun before
    }
    // Stops the drain but leaves the thirst model as it is, which is why Enable has to follow it
    // again.
    void Disable() override { SetProcessing(false); }

private:
    void UpdateThirstProcess()
    {
        if (_waterModel->WaterCurrent() > 0 && !_deathModel->IsImmunable() && !_healthModel->IsDead() &&
            !_tutorialModel->IsTutorialNow())
            _thirstModel->BeginThirst();
        else
            _thirstModel->EndThirst();
    }
    void FollowThirstModel() { SetProcessing(_thirstModel->IsThirstProcess()); }
    void OnChangeWater()
    {
        UpdateThirstProcess();
        if (_waterModel->WaterCurrent() > 0)
            _waterModel->StopThirst();
        if (_waterModel->WaterCurrent() <= _waterModel->WaterToThirst())
            _waterModel->StartThirst();
    }
    void Process() override
    {
        const auto& settings =
            _remoteSettingsModel->Get<RemoteSettings::PlayerThirstRemoteSettings>(RemoteSettingID::PlayerThirst);
        const float amount = settings.ThirstPerSecond * Time::DeltaTime();
        // Before the tutorial is complete, a step that would take the base water below the
        // threshold is skipped whole: with a threshold of 30 and an amount of 0.5, water of 30.4
        // stays at 30.4.
        if (_tutorialModel->IsComplete() || _waterModel->Water() - amount >= _waterModel->WaterToThirst())
            _waterModel->AdjustWater(-amount);
    }

    Injected<PlayerWaterModel> _waterModel;
    Injected<PlayerThirstModel> _thirstModel;
    Injected<PlayerHealthModel> _healthModel;
    Injected<PlayerDeathModel> _deathModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<RemoteSettingsModel> _remoteSettingsModel;
};
REGISTER_TYPE(PlayerThirstController)
} // namespace Game::Controllers
