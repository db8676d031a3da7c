/*
 * Keeps the last progress of each task and raises OnShow when a new report crosses a threshold
 * while no card is up. Show and Hide set and clear the mark that blocks further cards.
 */
#include "quests/objectives/cards/ObjectivesNotificationModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ObjectivesNotificationModel, Order::Model)

void ObjectivesNotificationModel::ChangeProgress(std::uint16_t id, float progress)
{
    Data& data = _datas.at(id);
    // Stores the new value even if no card follows. A threshold crossed while a card is up is
    // therefore not announced later.
    const float last = std::exchange(data.Progress, progress);
    if (IsCanShow(data.IsShowNow, progress, last))
        Show(id);
}

bool ObjectivesNotificationModel::IsCanShow(bool isShow, float progressCurrent, float progressLast)
{
    // From 0.4 to 0.6 reaches 0.5, but from 0.6 to 0.7 reaches nothing. A jump from 0 to 1 meets
    // several tests and still gives one card.
    const auto reaches = [&](float threshold) { return progressCurrent >= threshold && progressLast < threshold; };
    return !isShow && ((progressCurrent > 0 && progressLast <= 0) || reaches(0.5f) || reaches(1));
}

void ObjectivesNotificationModel::Show(std::uint16_t id)
{
    if (const auto found = _datas.find(id); found != _datas.end())
    {
        // Set before the event, so progress reported by a listener can't ask for a second card.
        found->second.IsShowNow = true;
        OnShow(id);
    }
}

void ObjectivesNotificationModel::Hide(std::uint16_t id)
{
    if (const auto found = _datas.find(id); found != _datas.end())
    {
        found->second.IsShowNow = false;
        OnHide(id);
    }
}

void ObjectivesNotificationModel::Close(std::uint16_t id)
{
    // The entry stays but starts afresh, so a late report for this id doesn't throw. OnHide isn't
    // raised.
    if (const auto found = _datas.find(id); found != _datas.end())
        found->second = {};
}
} // namespace Game::Models
