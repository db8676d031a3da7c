#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <deque>

namespace Game
{
// A short notice at the top of the screen. Its text is created when it is shown, so that it is in the player's present
// language; two notices are equal if the same method of the same object creates their text.
struct InGameNotificationData
{
    template <class Class>
    InGameNotificationData(Class& owner, std::string (Class::*method)(), std::string iconName)
        : message([owner = Ref<Class>(owner), method] { return owner ? ((*owner).*method)() : std::string(); }),
          icon(std::move(iconName)),
          _owner(&owner)
    {
        static_assert(sizeof method == sizeof _method);
        std::memcpy(&_method, &method, sizeof method);
    }
    // A notice that equals no other one.
    InGameNotificationData(std::function<std::string()> makeMessage, std::string iconName)
        : message(std::move(makeMessage)),
          icon(std::move(iconName))
    {
    }
    bool HasMessageOf(const InGameNotificationData& other) const
    {
        return _owner && _owner == other._owner && _method == other._method;
    }

    std::function<std::string()> message; // returns an empty text if there is nothing to say any more
    std::string icon;
    bool canWait = false; // until the player has had time to read a new task

private:
    const void* _owner = nullptr;
    std::array<unsigned char, 16> _method{};
};

namespace Models
{
// Notices of quests and encounters. The controller that shows them takes them from the front, one after another.
class NotificationsModel : public Component
{
public:
    std::deque<InGameNotificationData> notificationDatas;
    Event<> OnNotificationDataAdded;

    // Does nothing if the same message is already waiting. A notice of high priority goes before all others, and is
    // shown at once: it is about what the player does now.
    void SendNotification(InGameNotificationData notificationData, bool highPriority);
};
} // namespace Models
} // namespace Game
