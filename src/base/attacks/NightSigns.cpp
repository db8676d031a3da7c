/*
 * Turns the events of SkeletonSpawnManager into what the player sees and hears on the night of an
 * attack. On each update ShowDelay compares the clock with the first wave's hour and switches the
 * countdown on or off. Once the session starts, the manager's events drive fires, notifications,
 * sounds and the panel; _hasHeld decides whether the panel may open and whether the end is told as
 * a success. OpenPanel shows the panel after a wait, and ClosePanel hides it or cancels that wait.
 */
#include "base/attacks/SkeletonSpawnManager.h"
#include "base/attacks/TimeDelayCard.h"
#include "base/shelter/SheltersModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "engine/text/Format.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/messages/TimedNotices.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/status/PlayerStatusModels.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
using Core::ModelsSystem;
using namespace Models;

// Announces an attack by night: that it comes, how it goes, and that it is over. Fires burn while it lasts.
class NightSigns : public Component
{
public:
    void Start() override
    {
        using Self = NightSigns;
        Listen(_manager->OnSessionStarted, &Self::OnSessionStarted);
        Listen(_manager->OnWaveCleared, &Self::OnWaveCleared);
        Listen(_manager->OnSessionCleared, &Self::OnSessionCleared);
        Listen(Core::Model<GameUpdateModel>()->OnUpdate, &Self::ShowDelay);
        Listen(Core::Model<SheltersModel>()->OnDeath, &Self::OnShelterDeath);
        Listen(Core::Model<PlayerDeathModel>()->OnPreRevival, &Self::ReopenPanel);
        Listen(Core::Model<PlayerDeathModel>()->OnRevivalPrelim, &Self::ReopenPanel);
    }
    void OnDisable() override
    {
        if (!ModelsSystem::Instance()) // the game is shutting down
            return;
        ClosePanel();
        // The countdown is kept in a shared model, so it has to be ended here if it is still
        // running.
        if (std::exchange(_isWaiting, false))
            Delay().EndWaitAttack();
    }
    void Describe(Fields& fields) override
    {
        fields("_manager", _manager);
        fields("_fires", _fires);
        fields("_firstHour", _firstHour);
    }

private:
    static constexpr float noticeSeconds = 3;

    static AttackDelayStatusViewModel& Delay() { return *Core::Model<AttackDelayStatusViewModel>(); }
    static std::string Say(LocalizationKeyID key) { return Core::Model<LocalizationModel>()->GetString(key); }
    static void Tell(const std::string& icon, const std::string& text)
    {
        Core::Model<NotificationContainerViewModel>()->Show(
            PriorityID::Wave, ViewConfigID::SpawnWaveInfo,
            Share<Views::ObjectiveInfoViewControllerData>(icon, text, noticeSeconds));
    }

    // From the evening on, an icon counts down to the attack. A notification announces it first.
    void ShowDelay()
    {
        SessionSettings session;
        const float hour = Core::Model<GameTimeModel>()->EnviroTimeOfDay();
        // With 18 as _firstHour and a first wave at 21, this turns true at 18 and false at 21. The
        // order of the tests matters: TryGetSession fills session, and front() needs at least one
        // wave.
        const bool isWaiting = hour >= _firstHour && !_manager->IsSessionStarted() &&
                               _manager->TryGetSession(session) && !session.IsEmpty() &&
                               hour < session.WavesSettings.front().SpawnTime;
        // This runs on each update, so it goes on only when the answer has changed; otherwise the
        // countdown would be started again every frame.
        if (std::exchange(_isWaiting, isWaiting) == isWaiting)
            return;
        if (!isWaiting)
            return Delay().EndWaitAttack();
        Delay().TargetTime = session.WavesSettings.front().SpawnTime;
        Delay().StartWaitAttack();
        const int night = _manager->GetNowSessionId();
        // The icon is started before this test, so a player who returns on the same evening sees
        // the countdown again, but not the notification.
        if (std::exchange(Delay().AnnouncedNight, night) == night)
            return; // the player was told before he left the island
        Core::Model<NotificationContainerViewModel>()->Show(
            PriorityID::TierObjectives, ViewConfigID::ObjectiveTimeDelay,
            Share<Views::ObjectiveTimeDelayViewControllerData>(
                Say(LocalizationKeyID::InGameNotif_ShelterAttackSoon), Delay().TargetTime, 5.0f));
    }

    void OnSessionStarted()
    {
        _hasHeld = true;
        LightFires(true);
        Tell("skull", Say(LocalizationKeyID::InGameNotif_ShelterAttack));
        AudioSystem::Instance()->PlayOnce(AudioID::WaveStart);
        StartRoutine(OpenPanel(noticeSeconds));
    }
    void OnWaveCleared()
    {
        ClosePanel(); // it would be behind the notification
        // Must follow ClosePanel, which stops all routines and would cancel this one.
        StartRoutine(OpenPanel(noticeSeconds));
        const auto count = _manager->CurrentSession().WavesSettings.size();
        // WaveId still names the wave just killed, counted from 0, when this event is raised:
        // after the first of three waves, 0 + 2 gives (2/3), the wave that comes next.
        Tell(
            "skull",
            Text::Format(
                "{0} ({1}/{2})", Say(LocalizationKeyID::InGameNotif_ShipAttackNewWave), _manager->WaveId() + 2, count));
        AudioSystem::Instance()->PlayOnce(AudioID::WaveDefeate);
    }
    void OnSessionCleared()
    {
        LightFires(false);
        ClosePanel();
        // If the shelter fell, OnShelterDeath has already told the outcome, so the success notice
        // is left out.
        if (!_hasHeld)
            return;
        Tell("shield", Say(LocalizationKeyID::InGameNotif_ShelterAttackCompleted));
        AudioSystem::Instance()->PlayOnce(AudioID::ObjectiveCompleate);
    }
    void OnShelterDeath(Ref<ShelterModel>)
    {
        // The exchange lets the failure be told once per session. The fires stay lit until
        // OnSessionCleared, as the waves go on.
        if (!_manager->IsSessionStarted() || !std::exchange(_hasHeld, false))
            return;
        ClosePanel();
        Tell("warning", Say(LocalizationKeyID::InGameNotif_ShipAttackFailed));
    }

    void LightFires(bool isLit)
    {
        for (const Ref<GameObject>& fire : _fires)
            fire->SetActive(isLit);
    }
    void ReopenPanel()
    {
        // Also cancels an opening that is still waiting, so two revival events in a row do not
        // leave two panels.
        ClosePanel();
        if (_manager->IsSessionStarted())
            StartRoutine(OpenPanel(0));
    }
    Routine OpenPanel(float seconds)
    {
        co_await Seconds(seconds);
        if (_hasHeld) // otherwise the shelter has fallen, and is spared for the rest of the night
            _panel = Views::ViewsSystem::Instance()->Show(ViewConfigID::ObjectiveAttackProcess);
    }
    void ClosePanel()
    {
        // Without this, a waiting OpenPanel would show the panel after it was closed.
        StopAllRoutines();
        if (const Ref<Views::IView> panel = std::exchange(_panel, nullptr))
            Views::ViewsSystem::Instance()->Hide(panel);
    }

    Ref<SkeletonSpawnManager> _manager;
    std::vector<Ref<GameObject>> _fires;
    float _firstHour = 18;
    bool _isWaiting = false;
    bool _hasHeld = false; // the shelter, so far this night
    Ref<Views::IView> _panel;
};
REGISTER_TYPE(NightSigns)
} // namespace Game
