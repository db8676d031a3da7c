/*
 * Slides the task line in and out by tweening its fade and a vertical shift side by side, and
 * passes texts, icon and progress on to its widgets. Its position on screen is the sum of a
 * resting place and the current shift, so the place can change for a window while a slide is
 * running. Awake records the template's icon, colour, place and height; it has to run before
 * SetIcon and SetIsAboveWindow, which fall back on these values.
 */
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
    // An earlier tween that is still running would go on writing the fill amount over the new
    // value.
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
    constexpr float besideRefusals = 200; // from the middle; above windows those stand in the left corner
    _place = isAboveWindow ? Vector2(besideRefusals, _yAboveWindow) : _usualPlace;
    SetShift(_shift); // it may be sliding
    _rect->SetSizeDelta({_rect->SizeDelta().x, isAboveWindow ? _heightAboveWindow : _usualHeight});
}

void TaskView::SetShift(float shift)
{
    _shift = shift;
    _rect->SetAnchoredPosition(_place + Vector2(0, shift));
}

void TaskView::PlayShowAnimation()
{
    // The exchange empties the one-shot time while reading it. After SetAnimationTimeOnce(1), one
    // show animation takes 1 second and the next takes _animationTime again, 0.3 by default.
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
    _canvas->SetAlpha(isIn ? 0 : 1);
    // Jumps to the start of the slide. With the default of 100, showing runs the shift from 100
    // down to 0, and hiding runs it from 0 up to 100.
    SetShift(isIn ? _yAxisAnimationShift : 0);
    Tween::To(*_canvas, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, isIn ? 1 : 0, seconds).SetEase(fade).SetUnscaled();
    // The end callback hangs on this tween alone; the fade gets the same duration, so one callback
    // is enough for both.
    Tween::To(*this, &TaskView::Shift, &TaskView::SetShift, isIn ? 0 : _yAxisAnimationShift, seconds)
        .SetEase(move)
        .SetUnscaled() // windows stop the game's time
        .OnComplete(this, end);
}

void TaskView::StopAnimations()
{
    // The two tweens of a slide have different targets, the canvas group for the fade and this
    // view for the shift, so both must be named. A tween of the fill amount is left running.
    Tween::KillAll(*_canvas);
    Tween::KillAll(*this);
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
