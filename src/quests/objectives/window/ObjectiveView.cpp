/*
 * Passes what a controller decides about one task on to labels, images, a slider and an animator.
 * The setters use the stored references directly, so the ones named in Describe have to be filled
 * before the first call. Presses travel the other way: Methods ties action names to the events
 * OnGetReward and OnReroll, which a controller listens to.
 */
#include "quests/objectives/window/ObjectiveView.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/hud/CommonViews.h"

namespace Game::Views
{
REGISTER_TYPE(ObjectiveRewardView)
REGISTER_TYPE(ObjectiveView)

void ObjectiveRewardView::SetTextCountItems(std::string_view text)
{
    _countItemsText->SetText(text);
}
void ObjectiveRewardView::SetImageItem(const std::string& sprite)
{
    _itemIcon->SetSprite(sprite);
}
void ObjectiveRewardView::SetBackgroundColor(const Color& color)
{
    _backgroundImage->SetColor(color);
}
void ObjectiveRewardView::Describe(Fields& fields)
{
    fields("_countItemsText", _countItemsText);
    fields("_itemIcon", _itemIcon);
    fields("_backgroundImage", _backgroundImage);
}

void ObjectiveView::SetTextObjectiveDescription(std::string_view text, const Color& color)
{
    // Text and colour go in together, so a finished task can't keep the colour of an unfinished
    // one.
    _objectiveDescription->SetText(text);
    _objectiveDescription->SetColor(color);
}
void ObjectiveView::SetTextObjectiveProgress(std::string_view text, const Color& color)
{
    _objectiveProgress->SetText(text);
    _objectiveProgress->SetColor(color);
}
void ObjectiveView::SetColorBackground(const Color& color)
{
    _backgroundImage->SetColor(color);
    // Each badge has a background image of its own, which would keep the old colour if only the
    // task's were set.
    for (const Ref<ObjectiveRewardView>& reward : _rewards)
        reward->SetBackgroundColor(color);
}
void ObjectiveView::SetFillAmountSlider(float amount)
{
    _slider->SetValue(amount);
}
void ObjectiveView::SetIsVisibleSliderHandle(bool isVisible)
{
    _sliderHandle->SetActive(isVisible);
}
void ObjectiveView::PlayFadeOutAnimation()
{
    // The state's name comes in through Describe, so it is data and not fixed in the code.
    _animator->Play(_fadeOutStateName);
}

void ObjectiveView::Describe(Fields& fields)
{
    fields("_rewards", _rewards);
    fields("_rewardButton", _rewardButton);
    fields("_rerollButton", _rerollButton);
    fields("_objectiveDescription", _objectiveDescription);
    fields("_objectiveProgress", _objectiveProgress);
    fields("_slider", _slider);
    fields("_sliderHandle", _sliderHandle);
    fields("_backgroundImage", _backgroundImage);
    fields("_animator", _animator);
    fields("_fadeOutStateName", _fadeOutStateName);
}
void ObjectiveView::Methods(MethodList& list)
{
    // The events themselves are registered, so an action needs no handler method in between.
    list("ActionGetReward", &ObjectiveView::OnGetReward);
    list("ActionReroll", &ObjectiveView::OnReroll);
}
} // namespace Game::Views
