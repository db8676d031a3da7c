#pragma once

#include "ui/messages/NotificationViews.h"

class Label;
namespace Game::Models
{
class GameTimeModel;
}

namespace Game::Views
{
// The hours and minutes of the game that are left until this hour of the day: "01:29".
std::string TimeUntil(float hour, const Models::GameTimeModel& clock);

// ViewConfigID::ObjectiveTimeDelay: a notification that counts down to an hour of the day.
class ObjectiveTimeDelayViewControllerData : public IDataViewController
{
public:
    ObjectiveTimeDelayViewControllerData(std::string description, float targetTime, float lifeTime)
        : Description(std::move(description)),
          TargetTime(targetTime),
          LifeTime(lifeTime)
    {
    }
    const std::string Description;
    const float TargetTime; // 0..24
    const float LifeTime;   // seconds that it is shown
};

class ObjectiveTimeDelayView : public NotificationView
{
public:
    void SetDescriptionText(std::string_view text);
    void SetTimeText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _descriptionText;
    Ref<Label> _timeText;
};
} // namespace Game::Views
