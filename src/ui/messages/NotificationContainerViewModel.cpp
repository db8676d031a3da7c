/*
 * Decides which single notification is current. A new one of equal or lower priority waits in
 * _queue; a higher one displaces the current one, which goes to _stack and returns later.
 * EndCurrent picks the successor from both, and Change makes the switch and raises the events.
 */
#include "ui/messages/NotificationContainerViewModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(NotificationContainerViewModel, Order::Model)

void NotificationContainerViewModel::Show(
    PriorityID priorityID, ViewConfigID viewConfigID, std::shared_ptr<Views::IDataViewController> dataViewController)
{
    NotificationData notification{priorityID, viewConfigID, std::move(dataViewController)};
    if (!_current)
    {
        _current = std::move(notification);
        _stateIDCurrent = NotificationStateID::First;
        OnShow();
    }
    else if (_current->PriorityID >= priorityID)
        _queue[priorityID].push_back(std::move(notification));
    else
    {
        // Copied, not moved, because Change raises OnHide while _current still holds this
        // notification.
        _stack[_current->PriorityID].push_back(*_current);
        Change(std::move(notification), NotificationStateID::Queue);
    }
}

void NotificationContainerViewModel::EndCurrent()
{
    const auto highest = [](auto& waiting)
    {
        const auto found = std::ranges::find_if(
            waiting.rbegin(), waiting.rend(), [](const auto& entry) { return !entry.second.empty(); });
        return found == waiting.rend() ? nullptr : &*found;
    };
    const auto queue = highest(_queue);
    const auto stack = highest(_stack);
    std::optional<NotificationData> next;
    // On equal priority the displaced notification returns before those that still wait for their
    // first showing. With priority 1 in the stack and 2 in the queue, 2 comes first and 1 after
    // it.
    if (stack && (!queue || queue->first <= stack->first))
    {
        next = std::move(stack->second.back());
        stack->second.pop_back();
        Change(std::move(next), NotificationStateID::Cache);
    }
    else if (queue)
    {
        next = std::move(queue->second.front());
        queue->second.pop_front();
        Change(std::move(next), NotificationStateID::Queue);
    }
    else
        Change({}, NotificationStateID::None);
}

void NotificationContainerViewModel::End(const std::shared_ptr<Views::IDataViewController>& dataViewController)
{
    if (_current && _current->DataViewController == dataViewController)
        EndCurrent();
}

void NotificationContainerViewModel::Change(std::optional<NotificationData> next, NotificationStateID state)
{
    // Set only while OnHide runs, so that listeners learn what follows the leaving notification.
    _stateIDNext = state;
    OnHide();
    _stateIDNext = NotificationStateID::None;
    _current = std::move(next);
    _stateIDCurrent = state;
    // OnShow comes last, since a listener may call EndCurrent and so enter this method again.
    if (_current)
        OnShow();
}
} // namespace Game::Models
