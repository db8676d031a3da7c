/*
 * Times how long one pointer stays down and reports it as progress and, at the end, as OnHold.
 * OnPointerDown starts the time, Update advances it, and Release ends the hold, whether it was
 * completed or broken off. HoldFillAnimation copies the progress to an image.
 */
#include "ui/hud/Hold.h"

#include "engine/math/Math.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(Hold)
REGISTER_TYPE(HoldFillAnimation)

void Hold::SetProgress(float progress)
{
    // Keeps repeated resets to 0 from raising the event again.
    if (progress == _progress)
        return;
    _progress = Math::Clamp01(progress);
    OnProgressChanged(_progress);
}

void Hold::OnPointerDown(PointerData& pointer)
{
    _holdTime = 0;
    // The latest pointer takes over: a second finger restarts the time, and lifting the first one
    // is then ignored by Release.
    _pointerId = pointer.id;
}

void Hold::Release(int pointerId)
{
    if (pointerId != _pointerId)
        return;
    _pointerId = noPointer;
    SetProgress(0);
}

void Hold::Update()
{
    if (_pointerId == noPointer)
        return;
    // Uses the time before this frame is added. With a delay of 0.4 and frames of 0.25 seconds,
    // the progress goes 0, 0.625, 1, and the third update calls OnHold.
    SetProgress(_holdTime / _holdDelay);
    if (_holdTime > _holdDelay)
    {
        OnHold();
        // Ends the hold, so one press acts only once.
        Release(_pointerId);
    }
    else
        _holdTime += Time::DeltaTime();
}

void Hold::OnApplicationPause(bool isPaused)
{
    if (isPaused)
        Release(_pointerId);
}

void Hold::OnApplicationFocus(bool hasFocus)
{
    if (!hasFocus)
        Release(_pointerId);
}

void Hold::Describe(Fields& fields)
{
    fields("OnHold", OnHold);
    fields("_holdDelay", _holdDelay);
}

void HoldFillAnimation::OnEnable()
{
    Listen(hold->OnProgressChanged, &HoldFillAnimation::Show);
    // Draws the present progress, as the event only tells of later changes.
    Show(hold->Progress());
}

void HoldFillAnimation::Show(float progress)
{
    targetImage->SetFillAmount(progress);
}

void HoldFillAnimation::Describe(Fields& fields)
{
    fields("hold", hold);
    fields("targetImage", targetImage);
}
