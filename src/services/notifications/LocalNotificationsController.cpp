/*
 * Schedules local notifications from the state of the game when the player leaves, and cancels
 * them on return. Objectives, dungeons and encounters each work out a moment, move it into the
 * allowed hours of the day and pass it to one of the two Send methods. Notifications with a fixed
 * key take their id and texts from a set in the model, while encounters get theirs from the
 * special notifications model. The daily reminders are scheduled separately, and a start from a
 * notification is reported back to the model.
 */
#include "services/notifications/LocalNotificationsController.h"

#include "core/ids/EnvironmentSceneID.h"
#include "engine/device/Device.h"
#include "engine/device/Notifications.h"
#include "engine/device/Services.h"
#include "engine/log/Log.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/progress/DungeonProgressModel.h"

namespace Game::Controllers
{
REGISTER_TYPE(LocalNotificationsController)

namespace
{
Notifications& Service()
{
    return *Services::Current().notifications;
}
DateTime In(double seconds)
{
    return Device::Current().LocalNow() + TimeSpan::FromSeconds(seconds);
}
} // namespace

void LocalNotificationsController::RegisterChannel()
{
    // Send puts the same channel id into each notification, so the two must stay in step.
    Service().RegisterChannel(
        _model->_chanelID, _model->_chanelName, _model->_chanelDescriptoin, _model->_chanelImportance);
}

void LocalNotificationsController::OnLeave()
{
    SendObjective();
    SendDungeon(k_WaterfallKey, _dungeonsProgressModel->GetDungeonProgressModel(EnvironmentSceneID::Waterfall));
    SendDungeon(k_ChurchKey, _dungeonsProgressModel->GetDungeonProgressModel(EnvironmentSceneID::Church));
    // Encounters wait for the end of the tutorial. SendObjective makes that test itself, and
    // dungeons have no such condition.
    if (_tutorialModel->IsComplete())
        for (const auto& encounter : _pushNotificationsModel->Activities())
            SendEncounter(*encounter);
}

void LocalNotificationsController::OnReturn()
{
    for (const char* key : {k_ObjectiveKey, k_WaterfallKey, k_ChurchKey})
        Cancel(key);
    // Goes through the encounters without asking about locks or cooldowns: these may have changed
    // since the notifications were scheduled, and an encounter skipped here would keep its old
    // ones.
    for (const auto& encounter : _pushNotificationsModel->Activities())
    {
        const auto id = encounter->LocalNotificationID();
        const auto* const messages = id ? _model->_specialNotificationsModel.GetNotificationsRequest(*id) : nullptr;
        if (!messages)
            continue;
        for (const Models::NotificationsResponce::NotificationData& reminder : messages->reminders)
            Service().Cancel(reminder.ID);
        Service().Cancel(messages->notification.ID);
    }
}

void LocalNotificationsController::SendObjective()
{
    // With 3600 seconds left and a lead of 600, the reminder is set for 3000 seconds from now. If
    // the lead is as long as the time left, or longer, nothing is sent.
    const float seconds = _playerObjectivesModel->ReminingTime() - _model->_objectiveBeforeEndTimeSec;
    if (_tutorialModel->IsComplete() && seconds > 0 && _playerObjectivesModel->HasTasks())
        Send(k_ObjectiveKey, AdjustToDayTime(In(seconds)));
}

void LocalNotificationsController::SendDungeon(const char* key, const Ref<Models::DungeonProgressModel>& dungeon)
{
    if (dungeon && dungeon->ProgressStatus() == ProgressStatus::WaitForResetProgress)
        Send(key, AdjustToDayTime(In(dungeon->GetProgressRemainingTime())));
}

void LocalNotificationsController::SendEncounter(const Models::IPushNotificationProducer& encounter)
{
    const auto id = encounter.LocalNotificationID();
    if (!encounter.canSendPushNotifications() || !id || encounter.isLocked())
        return;
    const auto* const messages = _model->_specialNotificationsModel.GetNotificationsRequest(*id);
    if (!messages)
        return;
    // The moment from which the next reminder counts. It starts as now and moves to the main
    // notification if there is a cooldown; without one, the main notification is left out.
    DateTime time = In(0);
    if (encounter.cooldownSeconds() > 0)
    {
        time = AdjustToDayTime(In(encounter.cooldownSeconds()));
        const Models::NotificationsResponce::NotificationData& main = messages->notification;
        Send(main.ID, main.Title, main.Text, time);
    }
    for (const Models::NotificationsResponce::NotificationData& reminder : messages->reminders)
    {
        // Counts from the adjusted time before it, so a shift to the morning carries on. With
        // allowed hours from 9 to 21, a main notification due at 23:00 moves to 9:00 the next day,
        // and a reminder 7200 seconds later comes at 11:00.
        time = AdjustToDayTime(time + TimeSpan::FromSeconds(reminder.WaitInterval));
        Send(reminder.ID, reminder.Title, reminder.Text, time);
    }
}

void LocalNotificationsController::DailyNotifications()
{
    static constexpr double day = 24 * 60 * 60;
    // These times aren't moved into the allowed hours: they keep the clock time of the call, 3, 7
    // and 28 days on.
    Send(k_Day3Key, In(3 * day));
    Send(k_Day7Key, In(7 * day));
    Send(k_Day28Key, In(28 * day));
}

void LocalNotificationsController::HandleOpenedGameWithNotification()
{
    const auto launchId = Service().LaunchId();
    if (!launchId)
        return;
    LocalNotificationID id{};
    // The launch id is looked up among the keyed sets first and then among the special
    // notifications. An id found in neither is ignored.
    if (const auto* const set = _model->GetSetById(*launchId))
        _model->GameStartedFromNotification(set->_notificationID);
    else if (_model->_specialNotificationsModel.TryGetLocalNotifiicationID(*launchId, id))
        _model->GameStartedFromNotification(id);
}

DateTime LocalNotificationsController::AdjustToDayTime(DateTime time) const
{
    // The morning hour is allowed and the evening hour is not. With 9 and 21, 20:59 stays, 21:00
    // becomes 9:00 the next day, and 3:20 becomes 9:00 the same day. The morning hour has to be
    // the smaller one.
    if (time.Hour() >= _model->_minMorningHours && time.Hour() < _model->_maxEveningHours)
        return time;
    const int days = time.Hour() >= _model->_maxEveningHours ? 1 : 0;
    return time.Date() + TimeSpan{days * TimeSpan::TicksPerDay + _model->_minMorningHours * TimeSpan::TicksPerHour};
}

void LocalNotificationsController::Send(std::string_view key, DateTime time)
{
    // A key without a set is skipped silently here, whereas Cancel logs an error.
    if (const auto* const set = _model->GetSet(key))
        Send(set->_id, set->_title, set->_text, time);
}

void LocalNotificationsController::Send(int id, LocalizationKeyID title, LocalizationKeyID text, DateTime time)
{
    Service().Send(
        {.id = id,
         .channel = _model->_chanelID,
         .title = _localizationModel->GetString(title),
         .text = _localizationModel->GetString(text),
         .smallIcon = _model->_smallIcon,
         .largeIcon = _model->_largeIcon,
         .time = time});
}

void LocalNotificationsController::Cancel(std::string_view key)
{
    if (const auto* const set = _model->GetSet(key))
        Service().Cancel(set->_id);
    else
        Log::Error("There is no notificatoin with name " + std::string(key));
}
} // namespace Game::Controllers
