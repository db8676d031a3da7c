/*
 * Looks up the settings of local notifications by key or number, gives the encounter notifications
 * their device numbers and remembers which notification opened the game. Encounter groups are
 * numbered in one pass, in the order of the list, and the result is cached at the first lookup;
 * both lookups of SpecialNotificationsModel fill that cache before they read it. Numbers saved per
 * key are kept apart, in NotificationsSave, which calls ChangeData only when a number is new or
 * different.
 */
#include "services/notifications/LocalNotificationsModel.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(LocalNotificationsModel, Order::Model)
REGISTER_TYPE_AS("LocalNotificationsModel.NotificationsSave", LocalNotificationsModel::NotificationsSave)
REGISTER_TYPE(PushNotificationsModel, Order::Model)

std::vector<NotificationsResponce::NotificationData> NotificationGroup::GetReminders(int startIndex) const
{
    std::vector<NotificationData> reminders;
    // Reminders take consecutive numbers from startIndex, in the order of the intervals; a group
    // without intervals returns an empty list.
    for (const int interval : _remindIntervals)
        reminders.push_back({startIndex++, _title, _text, _localNotificationID, interval});
    return reminders;
}

NotificationsResponce::NotificationData NotificationGroup::GetRegularNotification(int index) const
{
    return {index, _title, _text, _localNotificationID, 0};
}

void NotificationGroup::Describe(Fields& fields)
{
    fields("_title", _title);
    fields("_text", _text);
    fields("_remindIntervals", _remindIntervals);
    fields("_localNotificationID", _localNotificationID);
}

const NotificationsResponce* SpecialNotificationsModel::GetNotificationsRequest(LocalNotificationID id)
{
    CacheNotifications();
    // The returned pointer leads into the cache itself. Map entries stay where they are, and
    // nothing here removes or replaces one.
    const auto found = responceByGroup.find(id);
    return found == responceByGroup.end() ? nullptr : &found->second;
}

bool SpecialNotificationsModel::TryGetLocalNotifiicationID(int id, LocalNotificationID& found)
{
    // Matches the main notification as well as its reminders, so a tap on either leads to the same
    // group. Without a match, found keeps the value the caller gave it.
    CacheNotifications();
    for (const auto& [group, responce] : responceByGroup)
        if (responce.notification.ID == id ||
            std::ranges::count(responce.reminders, id, &NotificationsResponce::NotificationData::ID) > 0)
        {
            found = group;
            return true;
        }
    return false;
}

void SpecialNotificationsModel::CacheNotifications()
{
    // A filled cache is final: later changes to _startIndex or the groups don't reach it.
    if (!responceByGroup.empty())
        return;
    int next = _startIndex;
    for (const NotificationGroup& group : notifications)
    {
        // Reminders come first and the main notification follows them. From 1000, a group with two
        // intervals gets 1000 and 1001 for its reminders and 1002 for the main one, and the next
        // group starts at 1003. Changing the order or the number of intervals therefore renumbers
        // the groups after it.
        const int main = next + group.NotificationsCount();
        // If two groups share an id, emplace keeps the first; the second still uses up its
        // numbers.
        responceByGroup.emplace(
            group.GroupID(), NotificationsResponce{group.GetRegularNotification(main), group.GetReminders(next)});
        next = main + 1;
    }
}

void SpecialNotificationsModel::Describe(Fields& fields)
{
    fields("_startIndex", _startIndex);
    fields("notifications", notifications);
}

void LocalNotificationsModel::NotificationSet::Describe(Fields& fields)
{
    fields("_name", _name);
    fields("_id", _id);
    fields("_title", _title);
    fields("_text", _text);
    fields("_wait", _wait);
    fields("_notificationID", _notificationID);
}

int LocalNotificationsModel::NotificationsSave::GetNotificationID(const std::string& key) const
{
    // Find gives null for an unknown key, which becomes -1.
    const int* const id = notificationIDs.Find(key);
    return id ? *id : -1;
}

void LocalNotificationsModel::NotificationsSave::SetNotificationID(const std::string& key, int id)
{
    int* const known = notificationIDs.Find(key);
    if (known && *known == id)
        return;
    // The append goes straight into entries without a check for duplicates, which is right only
    // because Find has just shown that the key is absent.
    if (known)
        *known = id;
    else
        notificationIDs.entries.emplace_back(key, id);
    ChangeData();
}

void LocalNotificationsModel::NotificationsSave::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("notificationIDs", notificationIDs);
}

const LocalNotificationsModel::NotificationSet* LocalNotificationsModel::GetSet(std::string_view key) const
{
    // The first set with this name wins. The pointer leads into _notifications, so it doesn't
    // outlive a change to that list.
    const auto found = std::ranges::find(_notifications, key, &NotificationSet::_name);
    return found == _notifications.end() ? nullptr : &*found;
}

const LocalNotificationsModel::NotificationSet* LocalNotificationsModel::GetSetById(int id) const
{
    const auto found = std::ranges::find(_notifications, id, &NotificationSet::_id);
    return found == _notifications.end() ? nullptr : &*found;
}

bool LocalNotificationsModel::GetTitle(std::string_view key, LocalizationKeyID& title) const
{
    const NotificationSet* const set = GetSet(key);
    // The output is written even when the set is missing, so the caller is left with an empty key
    // and not with an old title.
    title = set ? set->_title : LocalizationKeyID();
    return set;
}

bool LocalNotificationsModel::GetText(std::string_view key, LocalizationKeyID& text) const
{
    const NotificationSet* const set = GetSet(key);
    text = set ? set->_text : LocalizationKeyID();
    return set;
}

void LocalNotificationsModel::GameStartedFromNotification(LocalNotificationID id)
{
    // Stored before the event is raised, so listeners can already read it, and code that starts
    // too late for the event still finds it.
    GameOpenedWithNotification = id;
    OnGameStartedFromNotification(id);
}

void LocalNotificationsModel::Describe(Fields& fields)
{
    fields("_chanelID", _chanelID);
    fields("_chanelName", _chanelName);
    fields("_chanelDescriptoin", _chanelDescriptoin);
    fields("_chanelImportance", _chanelImportance);
    fields("_smallIcon", _smallIcon);
    fields("_largeIcon", _largeIcon);
    fields("_iOSCategoryIdentifier", _iOSCategoryIdentifier);
    fields("_iOSThreadIdentifier", _iOSThreadIdentifier);
    fields("_objectiveBeforeEndTimeSec", _objectiveBeforeEndTimeSec);
    fields("_minMorningHours", _minMorningHours);
    fields("_maxEveningHours", _maxEveningHours);
    fields("_notifications", _notifications);
    fields("_specialNotificationsModel", _specialNotificationsModel);
    fields("_identificators", _identificators);
    fields("testNoficationID", testNoficationID);
}
} // namespace Game::Models
