/*
 * Turns the values that callers hand in into what the cursor views draw: fill shares, texts,
 * sprites, colours and switched objects. The setters keep no copy and use their image, label or
 * object without a check, so the fields named in Describe must be filled before a caller shows
 * anything. The pick-up view also acts by itself: a routine started on enabling fills a circle and
 * then raises the same event as a tap.
 */
#include "control/cursors/CursorViews.h"

#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(DotCrosshairView)
REGISTER_TYPE(OpenLootCursorView)
REGISTER_TYPE(TombCursorView)
REGISTER_TYPE(ActivateObjectsCursorView)
REGISTER_TYPE(DestroyableCursorView)
REGISTER_TYPE(RestorableCursorView)
REGISTER_TYPE(OpenLootHealthCursorView)
REGISTER_TYPE(MineableCursorView)
REGISTER_TYPE(PickUpStuffCursorView)
REGISTER_TYPE(PickUpTimeDelayHealthCursorView)
REGISTER_TYPE(PickUpTimeDelayTimerHealthCursorView)
REGISTER_TYPE(PickUpCursorView)
REGISTER_TYPE(PickUpTimeDelayCursorView)
REGISTER_TYPE(PickUpTimeDelayTimerCursorView)

std::string MinutesAndSeconds(float seconds)
{
    // The fraction is dropped and a negative time counts as zero, so a timer that has just run out
    // shows 00:00.
    const int whole = std::max(static_cast<int>(seconds), 0);
    // 3725 seconds are 62 minutes and 5 seconds; 62 % 60 leaves 2, which gives "02:05".
    return Text::Format("{0:00}:{1:00}", whole / 60 % 60, whole % 60);
}

void CursorViewExtended::SetTouchable(bool isTouchable)
{
    // Needs an Image on the view or below it, since the result is used at once.
    GetGameObject().GetComponentInChildren<Image>(true)->SetRaycastTarget(isTouchable);
}

void DotCrosshairView::SetColorCrosshair(const Color& color)
{
    _croshairImage->SetColor(color);
}

void DotCrosshairView::Describe(Fields& fields)
{
    fields("_croshairImage", _croshairImage);
    fields("_activeColor", _activeColor);
    fields("_passiveColor", _passiveColor);
}

void DestroyableCursorView::SetFillAmount(float amount)
{
    _amountImage->SetFillAmount(amount);
}

void HealthCursorView::SetHealthFillAmount(float amount)
{
    _healthImage->SetFillAmount(amount);
}

void HealthCursorView::SetHealthText(std::string_view text)
{
    _healthText->SetText(text);
}

void HealthCursorView::Describe(Fields& fields)
{
    fields("_healthImage", _healthImage);
    fields("_healthText", _healthText);
}

// Changes the picture alone. Whether it is seen depends on its holder, which
// SetActiveSecondMiniIcon switches separately.
void MineableCursorView::SetSecondMiniIcon(const std::string& sprite)
{
    _secondToolMiniIcon->SetSprite(sprite);
}

void MineableCursorView::SetToolIcon(const std::string& sprite)
{
    _toolIcon->SetSprite(sprite);
}

void MineableCursorView::SetActiveToolIconHolder(bool isActive)
{
    _toolIconHolder->SetActive(isActive);
}

void MineableCursorView::SetActiveSecondMiniIcon(bool isActive)
{
    _secondMiniIconHolder->SetActive(isActive);
}

void MineableCursorView::SetActiveHookMiniIcon(bool isActive)
{
    _hookMiniIcon->SetActive(isActive);
}

void MineableCursorView::SetText(std::string_view text)
{
    _text->SetText(text);
}

void MineableCursorView::Describe(Fields& fields)
{
    fields("_text", _text);
    fields("_secondToolMiniIcon", _secondToolMiniIcon);
    fields("_hookMiniIcon", _hookMiniIcon);
    fields("_secondMiniIconHolder", _secondMiniIconHolder);
    fields("_toolIcon", _toolIcon);
    fields("_toolIconHolder", _toolIconHolder);
    fields("_toolWood", _toolWood);
    fields("_toolStone", _toolStone);
    fields("_toolShovel", _toolShovel);
    fields("_axeMiniIconSprite", _axeMiniIconSprite);
    fields("_pickMiniIconSprite", _pickMiniIconSprite);
    fields("_shovelMiniIconSprite", _shovelMiniIconSprite);
}

void PickUpCursorView::SetFillAmount(float amount)
{
    _amountImage->SetFillAmount(amount);
}

void PickUpCursorView::SetTimerText(std::string_view text)
{
    _timerText->SetText(text);
}

void PickUpCursorView::SetTimerVisible(bool isVisible)
{
    _timerTextObject->SetActive(isVisible);
}

// Runs once for each enabling. After its one attempt it ends, so a thing that stays isn't tried
// again until the view is disabled and enabled.
Routine PickUpCursorView::PickUpSoon()
{
    // Time grows while the thing is looked at and falls back to 0 in the first frame without a
    // look, so the second must be unbroken. With frames of 0.25 s the circle shows 0, 0.25, 0.5,
    // 0.75 and 1, and 1.25 ends the loop.
    for (float time = 0; time <= 1; time = _isLookedAt ? time + Time::DeltaTime() : 0)
    {
        _autopickupFiller->SetFillAmount(time);
        co_await NextFrame();
    }
    _autopickupFiller->SetFillAmount(0); // the thing stays if there is no room for it
    // Must be set before Interact and cleared after it: handlers of OnInteract can tell this
    // pick-up from a tap only by asking IsAutomatic during the call.
    _isAutomatic = true;
    Interact();
    _isAutomatic = false;
}

void PickUpCursorView::Describe(Fields& fields)
{
    fields("_amountImage", _amountImage);
    fields("_timerText", _timerText);
    fields("_timerTextObject", _timerTextObject);
    fields("_autopickupFiller", _autopickupFiller);
}

void PickUpTimeDelayTimerCursorView::SetFillAmount(float waiting)
{
    // The circle fills up as the wait runs down: with 0.25 of the time left it is 0.75 full.
    _amountImage->SetFillAmount(1 - waiting);
}

void PickUpTimeDelayTimerCursorView::Describe(Fields& fields)
{
    // The base adds the health image and text, which the inherited health setters need.
    HealthCursorView::Describe(fields);
    fields("_amountImage", _amountImage);
}
} // namespace Game::Views
