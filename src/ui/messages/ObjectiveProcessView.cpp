#include "ui/messages/ObjectiveProcessView.h"

#include "engine/animation/Animator.h"
#include "engine/scene/GameObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace Game::Views
{
REGISTER_TYPE(ObjectiveProcessView)

void ObjectiveProcessView::SetObjecvtiveIcon(std::string_view sprite)
{
    _objectiveIcon->SetSprite(sprite);
}

void ObjectiveProcessView::SetDescriptionText(std::string_view text)
{
    _descriptionText->SetText(text);
}

void ObjectiveProcessView::SetTimeText(std::string_view text)
{
    _timeText->SetText(text);
}

void ObjectiveProcessView::SetSliderValue(float value)
{
    if (fillTween)
        fillTween->Kill();
    fillTween = Tween::To(
        *this, &ObjectiveProcessView::SliderValue, &ObjectiveProcessView::ShowSliderValue, value, fillAnimationDurtion);
}

float ObjectiveProcessView::SliderValue() const
{
    return _slider->Value();
}

void ObjectiveProcessView::ShowSliderValue(float value)
{
    _slider->SetValue(value);
    _amountImage->SetFillAmount(value);
}

void ObjectiveProcessView::PlayComplete()
{
    Play("Complete");
}

void ObjectiveProcessView::PlayHidden()
{
    Play("Hidden");
}

void ObjectiveProcessView::SetShown(const Ref<Component>& part, bool isShown)
{
    if (part)
        part->GetGameObject().SetActive(isShown);
}

void ObjectiveProcessView::Describe(Fields& fields)
{
    fields("_objectiveIcon", _objectiveIcon);
    fields("_descriptionText", _descriptionText);
    fields("_timeText", _timeText);
    fields("_slider", _slider);
    fields("_amountImage", _amountImage);
    NotificationView::Describe(fields);
    fields("fillAnimationDurtion", fillAnimationDurtion);
}
} // namespace Game::Views
