#pragma once

#include "core/ids/Ids.h"
#include "ui/views/ViewBase.h"

class Label;

namespace Game::Views
{
// The text and duration of the notice that the tutorial is complete.
class TutorialCompletedControllerData : public IDataViewController
{
public:
    TutorialCompletedControllerData(LocalizationKeyID descriptionID, float lifeTime)
        : DescriptionID(descriptionID),
          LifeTime(lifeTime)
    {
    }
    LocalizationKeyID DescriptionID;
    float LifeTime; // seconds
};

class TutorialCompleteView : public ViewBase
{
public:
    void SetDescriptionText(std::string_view text);
    void PlayShow();
    void PlayShowTop();
    void PlayHideTop();
    void SetAsLast(); // moves it to the end of its siblings
    void SetAsFirst();
    void Describe(Fields& fields) override;

private:
    Ref<Label> _descriptionText;
    Ref<Animator> _animator;
};
} // namespace Game::Views
