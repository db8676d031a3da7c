/*
 * Declares the data and the views of two timed notifications. A data object carries both the
 * content and the time to stay; its members are const, so they can't change while a notice waits
 * or is shown. The view knows nothing of the time, which the controller takes from the data.
 */
#pragma once

#include "ui/messages/NotificationViews.h"

class Image;
class Label;

// Notifications that stay for some seconds of game time. Show them by NotificationContainerViewModel.
namespace Game::Views
{
// ViewConfigID::SpawnWaveInfo
class ObjectiveInfoViewControllerData : public IDataViewController
{
public:
    ObjectiveInfoViewControllerData(std::string icon, std::string description, float lifeTime)
        : Icon(std::move(icon)),
          Description(std::move(description)),
          LifeTime(lifeTime)
    {
    }
    const std::string Icon;
    const std::string Description;
    // Read once, when the timer starts. With 0 or less the waiting loop is skipped, and the notice
    // is ended without waiting for a frame.
    const float LifeTime;
};

class ObjectiveInfoView : public NotificationView
{
public:
    void SetObjecvtiveIcon(const std::string& icon);
    void SetDescriptionText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _objectiveIcon;
    Ref<Label> _descriptionText;
};

// ViewConfigID::AttackSessionCompleted
class AttackSessionCompletedControllerData : public IDataViewController
{
public:
    AttackSessionCompletedControllerData(std::string description, float lifeTime)
        : DescriptionID(std::move(description)),
          LifeTime(lifeTime)
    {
    }
    const std::string DescriptionID; // the text itself, not an id
    const float LifeTime;
};

class AttackSessionCompleteView : public NotificationView
{
public:
    void SetDescriptionText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _descriptionText;
};
} // namespace Game::Views
