#include "ui/messages/TaskView.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(TaskView)

void TaskView::Awake()
{
    _canvas = GetComponent<CanvasGroup>();
    _rect = GetComponent<RectTransform>();
    _defaultIcon = _icon->Sprite();
    _defaultIconColor = _icon->GetColor();
    _place = _usualPlace = _rect->AnchoredPosition();
    _usualHeight = _rect->SizeDelta().y;
}

void TaskView::SetMessage(std::string_view text)
{
    _message->SetText(text);
}
void TaskView::SetCountField(std::string_view text)
{
    _countField->SetText(text);
}
void TaskView::SetIcon(std::string_view icon)
{
    _icon->SetSprite(icon.empty() ? _defaultIcon : icon);
    _icon->SetColor(icon.empty() ? _defaultIconColor : Color(1, 1, 1, 1)); // the sprites of items are already coloured
}
void TaskView::ShowFill(bool show)
{
    _fillObject->SetActive(show);
}

void TaskView::SetFillAmount(float amount, bool animate)
{
    Tween::KillAll(*_amountImage);
    if (animate)
        Tween::To(*_amountImage, &Image::FillAmount, &Image::SetFillAmount, amount, _fillAnimationTime)
            .SetEase(Ease::InQuad);
    else
        _amountImage->SetFillAmount(amount);
}

void TaskView::SetAnimationTimeOnce(float time)
{
    if (time > 0)
        _oneShotAnimationTime = time;
}

void TaskView::SetIsAboveWindow(bool isAboveWindow)
{
    const Vector2 before = _place;
    _place = {_usualPlace.x, isAboveWindow ? _yAboveWindow : _usualPlace.y};
    _rect->SetAnchoredPosition(_rect->AnchoredPosition() + _place - before);
    _rect->SetSizeDelta({_rect->SizeDelta().x, isAboveWindow ? _heightAboveWindow : _usualHeight});
}

void TaskView::PlayShowAnimation()
{
    const float seconds = std::exchange(_oneShotAnimationTime, std::nullopt).value_or(_animationTime);
    Slide(true, seconds, Ease::InQuad, Ease::Default, &TaskView::EndShow);
}

void TaskView::PlayHideAnimation()
{
    _isShowing = false;
    Slide(false, _animationTime, Ease::InQuint, Ease::InQuint, &TaskView::EndHide);
}

void TaskView::Slide(bool isIn, float seconds, Ease fade, Ease move, void (TaskView::*end)())
{
    StopAnimations();
    const Vector2 above = _place + Vector2(0, _yAxisAnimationShift);
    _canvas->SetAlpha(isIn ? 0 : 1);
    _rect->SetAnchoredPosition(isIn ? above : _place);
    Tween::To(*_canvas, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, isIn ? 1 : 0, seconds).SetEase(fade).SetUnscaled();
    Tween::To(
        *_rect, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, isIn ? _place : above, seconds)
        .SetEase(move)
        .SetUnscaled() // windows stop the game's time
        .OnComplete(this, end);
}

void TaskView::StopAnimations()
{
    Tween::KillAll(*_canvas);
    Tween::KillAll(*_rect);
}

void TaskView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Test_PlayShowAnimation", &TaskView::Test_PlayShowAnimation);
    list("TestPlay", &TaskView::TestPlay);
}

void TaskView::Describe(Fields& fields)
{
    fields("message", _message);
    fields("countField", _countField);
    fields("_icon", _icon);
    fields("_amountImage", _amountImage);
    fields("_fillObject", _fillObject);
    fields("animationTime", _animationTime);
    fields("fillAnimationTime", _fillAnimationTime);
    fields("yAxisAnimationShift", _yAxisAnimationShift);
    fields("heightAboveWindow", _heightAboveWindow);
    fields("yAboveWindow", _yAboveWindow);
}
} // namespace Game::Views
