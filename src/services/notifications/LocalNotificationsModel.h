#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/object/Table.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

NAMED_ENUM(
    LocalNotificationID, None, Day3 = 10, Day7, Day28, Objective = 20, Waterfall = 30, Church,
    SpecialEncounter_crab = 50, SpecialEncounter_chestCrab)

namespace Game::Models
{
struct NotificationsResponce
{
    // One notification, with the number that identifies it on the device.
    struct NotificationData
    {
        int ID = 0;
        LocalizationKeyID Title{};
        LocalizationKeyID Text{};
        enum LocalNotificationID LocalNotificationID = LocalNotificationID::None;
        int WaitInterval = 0; // seconds after the previous one
    };
    NotificationData notification;
    std::vector<NotificationData> reminders;
};

// The notifications that call the player back for one encounter.
class NotificationGroup
{
public:
    using NotificationData = NotificationsResponce::NotificationData;

    LocalNotificationID GroupID() const { return _localNotificationID; }
    int NotificationsCount() const { return static_cast<int>(_remindIntervals.size()); }
    std::vector<NotificationData> GetReminders(int startIndex) const;
    NotificationData GetRegularNotification(int index) const;
    void Describe(Fields& fields);

private:
    LocalizationKeyID _title{};
    LocalizationKeyID _text{};
    std::vector<int> _remindIntervals; // seconds
    LocalNotificationID _localNotificationID = LocalNotificationID::None;
};

// Gives the notifications of all groups their numbers.
class SpecialNotificationsModel
{
public:
    // None if there is no such group.
    const NotificationsResponce* GetNotificationsRequest(LocalNotificationID id);
    bool TryGetLocalNotifiicationID(int id, LocalNotificationID& found);
    void Describe(Fields& fields);

private:
    void CacheNotifications();

    int _startIndex = 1000;
    std::vector<NotificationGroup> notifications;
    std::map<LocalNotificationID, NotificationsResponce> responceByGroup;
};

// The notifications that the device may show while the game is closed, and the one that opened the game.
class LocalNotificationsModel : public Component
{
public:
    struct NotificationSet
    {
        std::string _name;
        int _id = 0;
        LocalizationKeyID _title{};
        LocalizationKeyID _text{};
        int _wait = 60;
        LocalNotificationID _notificationID = LocalNotificationID::None;
        void Describe(Fields& fields);
    };
    class NotificationsSave : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int GetNotificationID(const std::string& key) const; // -1 if there is none
        void SetNotificationID(const std::string& key, int id);
        void Describe(Fields& fields) override;

    private:
        Dictionary<std::string, int> notificationIDs;
    };

    // None if the set doesn't exist.
    const NotificationSet* GetSet(std::string_view key) const;
    const NotificationSet* GetSetById(int id) const;
    bool GetTitle(std::string_view key, LocalizationKeyID& title) const;
    bool GetText(std::string_view key, LocalizationKeyID& text) const;

    void GameStartedFromNotification(LocalNotificationID id);
    void Test() { GameStartedFromNotification(testNoficationID); }
    std::optional<LocalNotificationID> GameOpenedWithNotification;
    Event<LocalNotificationID> OnGameStartedFromNotification;

    void Describe(Fields& fields) override;

    std::string _chanelID = "brinmoor";
    std::string _chanelName = "Brinmoor";
    std::string _chanelDescriptoin = "Brinmoor's Local Notifications";
    int _chanelImportance = 4;
    std::string _smallIcon = "icon_small", _largeIcon = "icon_large";
    std::string _iOSCategoryIdentifier = "brinmoor", _iOSThreadIdentifier = "brinmoor";
    float _objectiveBeforeEndTimeSec = 3600;
    int _minMorningHours = 9, _maxEveningHours = 23; // so that notifications wake nobody
    SpecialNotificationsModel _specialNotificationsModel;

private:
    std::vector<NotificationSet> _notifications;
    std::shared_ptr<NotificationsSave> _identificators = Share<NotificationsSave>();
    LocalNotificationID testNoficationID = LocalNotificationID::None;
};

// An encounter that can call the player back.
class IPushNotificationProducer
{
public:
    virtual ~IPushNotificationProducer() = default;
    virtual std::optional<enum LocalNotificationID> LocalNotificationID() const = 0;
    virtual bool canSendPushNotifications() const = 0;
    virtual float cooldownSeconds() const = 0;
    virtual bool isLocked() const = 0;
};

class PushNotificationsModel : public Component
{
public:
    std::vector<Ref<IPushNotificationProducer>> Activities() const
    {
        return GetPushNotificationProducers().value_or(std::vector<Ref<IPushNotificationProducer>>());
    }
    Hook<std::vector<Ref<IPushNotificationProducer>>()> GetPushNotificationProducers; // of all encounters
};
} // namespace Game::Models
