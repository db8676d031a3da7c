/*
 * Shows a notification whose text stays while its countdown to an hour of the game's day is
 * refreshed on updates. The time is worked out from the game clock each time instead of being
 * counted down, so it follows jumps of the clock.
 */
#include "base/attacks/TimeDelayCard.h"

#include "core/update/UpdateModels.h"
#include "engine/text/DateTime.h"
#include "engine/ui/Label.h"
#include "ui/messages/TimedNoticeController.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
REGISTER_TYPE(ObjectiveTimeDelayView)

std::string TimeUntil(float hour, const Models::GameTimeModel& clock)
{
    float hours = hour - clock.EnviroTimeOfDay();
    // At 22:00 the hour 7.5 gives -14.5, which becomes 9.5. At 9:00 it gives -1.5: the hour has
    // just passed, and the result is held at 0.
    if (hours < -12) // the hour is tomorrow
        hours += 24;
    // Game hours are passed as minutes: 9.5 becomes 570 seconds, shown as "09:30".
    return TimeSpan::FromSeconds(std::max(hours, 0.0f) * 60).ToString("mm\\:ss");
}

void ObjectiveTimeDelayView::SetDescriptionText(std::string_view text)
{
    _descriptionText->SetText(text);
}
void ObjectiveTimeDelayView::SetTimeText(std::string_view text)
{
    _timeText->SetText(text);
}
void ObjectiveTimeDelayView::Describe(Fields& fields)
{
    NotificationView::Describe(fields);
    fields("_descriptionText", _descriptionText);
    fields("_timeText", _timeText);
}

class ObjectiveTimeDelayViewController
    : public TimedNoticeController<ObjectiveTimeDelayView, ObjectiveTimeDelayViewControllerData>
{
protected:
    void Show() override
    {
        View()->SetDescriptionText(Data()->Description);
        Listen(_gameUpdateModel->OnUpdate, &ObjectiveTimeDelayViewController::UpdateTime);
        // Fills in the time before the card appears, without waiting for the first update.
        UpdateTime();
        TimedNoticeController::Show();
    }

private:
    void UpdateTime() { View()->SetTimeText(TimeUntil(Data()->TargetTime, *_gameTimeModel)); }

    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
};
REGISTER_TYPE(ObjectiveTimeDelayViewController)
} // namespace Game::Views
