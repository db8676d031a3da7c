#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "ui/views/IView.h"

#include <deque>

// Higher priorities go first. Several kinds of notifications share one.
enum class PriorityID : std::uint8_t
{
    None,
    Tutorial = 1,
    EventObjectives = 1,
    TierObjectives = 2,
    Wave = 2,
};

// How the present notification came to be shown.
NAMED_ENUM(NotificationStateID, None, First, Queue, Cache)

namespace Game::Models
{
// A panel that is to be shown, and the data for its controller.
struct NotificationData
{
    enum PriorityID PriorityID = PriorityID::None;
    enum ViewConfigID ViewConfigID = {};
    std::shared_ptr<Views::IDataViewController> DataViewController;
};

// The notifications of the HUD, of which one is shown at a time. Features post a panel, and the panel's own controller
// calls End when its time is over:
//     _notifications->Show(PriorityID::Wave, ViewConfigID::AttackSessionComplete, data);
// A more urgent notification interrupts the present one, which comes back later; others wait for their turn.
class NotificationContainerViewModel : public Component
{
public:
    void Show(
        PriorityID priorityID, ViewConfigID viewConfigID,
        std::shared_ptr<Views::IDataViewController> dataViewController = {});
    // Ends the present notification, whichever feature has posted it.
    void EndCurrent();
    // The same, unless another one has covered the one with this data meanwhile.
    void End(const std::shared_ptr<Views::IDataViewController>& dataViewController);

    bool IsHasCurrent() const { return _current.has_value(); }
    const std::optional<NotificationData>& DataCurrent() const { return _current; }
    NotificationStateID StateIDCurrent() const { return _stateIDCurrent; }
    // How the next notification comes; only set while OnHide is raised.
    NotificationStateID StateIDNext() const { return _stateIDNext; }

    Event<> OnShow; // DataCurrent is to be shown
    Event<> OnHide; // DataCurrent is to go

private:
    void Change(std::optional<NotificationData> next, NotificationStateID state);

    std::optional<NotificationData> _current;
    NotificationStateID _stateIDCurrent = NotificationStateID::None;
    NotificationStateID _stateIDNext = NotificationStateID::None;
    std::map<PriorityID, std::deque<NotificationData>> _queue;  // waiting, the oldest first
    std::map<PriorityID, std::vector<NotificationData>> _stack; // interrupted, the newest last
};
} // namespace Game::Models
