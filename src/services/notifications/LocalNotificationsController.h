#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "engine/text/DateTime.h"
#include "services/notifications/LocalNotificationsModel.h"

namespace Game::Models
{
class DungeonProgressModel;
class DungeonsProgressModel;
class LocalizationModel;
class PlayerObjectivesModel;
class TutorialModel;
} // namespace Game::Models

namespace Game::Controllers
{
// Schedules notifications when the player leaves, and cancels them when they return. The game doesn't use it: to switch
// it on, connect OnLeave and OnReturn to ApplicationCallbacksModel.
class LocalNotificationsController : public Core::Controllers::Controller
{
public:
    static constexpr const char* k_ObjectiveKey = "Objective";
    static constexpr const char* k_WaterfallKey = "Waterfall";
    static constexpr const char* k_ChurchKey = "Church";
    static constexpr const char* k_Day3Key = "Day3";
    static constexpr const char* k_Day7Key = "Day7";
    static constexpr const char* k_Day28Key = "Day28";

    void RegisterChannel();
    void OnLeave();
    void OnReturn();
    void DailyNotifications(); // for players who stay away for days
    void HandleOpenedGameWithNotification();

    // Moves a time into the hours of the day in which people are awake.
    DateTime AdjustToDayTime(DateTime time) const;

private:
    void SendObjective(); // an hour before the daily tasks expire, if there are any
    void SendDungeon(const char* key, const Ref<Models::DungeonProgressModel>& dungeon);
    void SendEncounter(const Models::IPushNotificationProducer& encounter);
    void Send(std::string_view key, DateTime time);
    void Send(int id, LocalizationKeyID title, LocalizationKeyID text, DateTime time);
    void Cancel(std::string_view key);

    Injected<Models::LocalNotificationsModel> _model;
    Injected<Models::PushNotificationsModel> _pushNotificationsModel;
    Injected<Models::DungeonsProgressModel> _dungeonsProgressModel;
    Injected<Models::PlayerObjectivesModel> _playerObjectivesModel;
    Injected<Models::TutorialModel> _tutorialModel;
    Injected<Models::LocalizationModel> _localizationModel;
};
} // namespace Game::Controllers
