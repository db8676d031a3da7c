#include "ui/messages/NotificationsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(NotificationsModel, Order::Model)

void NotificationsModel::SendNotification(InGameNotificationData notificationData, bool highPriority)
{
    if (std::ranges::any_of(
            notificationDatas, [&](const auto& waiting) { return waiting.HasMessageOf(notificationData); }))
        return;
    notificationData.canWait = !highPriority;
    if (highPriority)
        notificationDatas.push_front(std::move(notificationData));
    else
        notificationDatas.push_back(std::move(notificationData));
    OnNotificationDataAdded();
}
} // namespace Game::Models
