#pragma once

#include "engine/math/Vectors.h"
#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// What stands in the middle of the screen and tells what can be done with the object there.
class CursorViewBase : public ViewBase
{
public:
    void Interact() { OnInteract(); }
    void InteractAlternative() { OnInteractAlternative(); }
    Event<> OnInteract;
    Event<> OnInteractAlternative;
};

// One that can be tapped.
class CursorViewExtended : public CursorViewBase, public IPointerDownHandler
{
public:
    void OnPointerDown(PointerData&) override { Interact(); }
};

class DotCrosshairView : public CursorViewBase
{
public:
    const Color& ActiveColor() const { return _activeColor; }
    const Color& PassiveColor() const { return _passiveColor; }
    void SetColorCrosshair(const Color& color);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _croshairImage;
    Color _activeColor;
    Color _passiveColor;
};

class OpenLootCursorView : public CursorViewExtended
{
};

class ActivateObjectsCursorView : public CursorViewExtended
{
};

// How much of something is left that can be smashed.
class DestroyableCursorView : public CursorViewBase
{
public:
    void SetFillAmount(float amount);
    void Describe(Fields& fields) override { fields("_amountImage", _amountImage); }

private:
    Ref<Image> _amountImage;
};

// Who looks at a thing for a second takes it without a tap.
class PickUpCursorView : public CursorViewExtended
{
public:
    void SetFillAmount(float amount);
    void SetTimerText(std::string_view text);
    void SetTimerVisible(bool isVisible);

    void OnEnable() override { StartRoutine(PickUpSoon()); }
    void OnDisable() override { StopAllRoutines(); }
    void Describe(Fields& fields) override;

private:
    Routine PickUpSoon();

    Ref<Image> _amountImage;
    Ref<Label> _timerText;
    Ref<GameObject> _timerTextObject;
    Ref<Image> _autopickupFiller;
};

class PickUpTimeDelayCursorView : public CursorViewExtended
{
};

class PickUpTimeDelayTimerCursorView : public CursorViewExtended
{
public:
    void SetFillAmount(float waiting); // the share of the time that is left
    void Describe(Fields& fields) override { fields("_amountImage", _amountImage); }

private:
    Ref<Image> _amountImage;
};
} // namespace Game::Views
