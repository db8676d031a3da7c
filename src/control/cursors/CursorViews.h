#pragma once

#include "control/input/TouchControls.h"
#include "engine/math/Vectors.h"
#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// "05:30"; whole hours are left out.
std::string MinutesAndSeconds(float seconds);

// A view in the middle of the screen that tells what can be done with the object there.
class CursorViewBase : public ViewBase
{
public:
    void Interact() { OnInteract(); }
    void InteractAlternative() { OnInteractAlternative(); }
    Event<> OnInteract;
    Event<> OnInteractAlternative;
};

// A cursor that can be tapped. A finger that slides off it turns the view.
class CursorViewExtended : public CursorViewBase, public IPointerClickHandler, public Glidepad::ILetsFingersOut
{
public:
    void SetTouchable(bool isTouchable); // else a tap goes to the world behind it
    void OnPointerClick(PointerData&) override { Interact(); }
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
class TombCursorView : public CursorViewExtended
{
};
class ActivateObjectsCursorView : public CursorViewExtended
{
};

// Shows how much is left of an object that can be smashed.
class DestroyableCursorView : public CursorViewBase
{
public:
    void SetFillAmount(float amount);
    void Describe(Fields& fields) override { fields("_amountImage", _amountImage); }

private:
    Ref<Image> _amountImage;
};

// A cursor that also tells how damaged the object is.
class HealthCursorView : public CursorViewExtended
{
public:
    void SetHealthFillAmount(float amount);
    void SetHealthText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _healthImage;
    Ref<Label> _healthText;
};
class RestorableCursorView : public HealthCursorView
{
};
class OpenLootHealthCursorView : public HealthCursorView
{
};

// Tells which tool the resource needs.
class MineableCursorView : public CursorViewBase
{
public:
    void SetSecondMiniIconAsAxe() { SetSecondMiniIcon(_axeMiniIconSprite); }
    void SetSecondMiniIconAsPick() { SetSecondMiniIcon(_pickMiniIconSprite); }
    void SetSecondMiniIconAsShovel() { SetSecondMiniIcon(_shovelMiniIconSprite); }
    void SetActiveSecondMiniIcon(bool isActive);
    void SetActiveHookMiniIcon(bool isActive); // a hook will do, too
    void SetText(std::string_view text);
    // A large picture of the tool instead, for a layout that has one.
    void SetWoodToolIcon() { SetToolIcon(_toolWood); }
    void SetStoneToolIcon() { SetToolIcon(_toolStone); }
    void SetShovelToolIcon() { SetToolIcon(_toolShovel); }
    void SetActiveToolIconHolder(bool isActive);
    void Describe(Fields& fields) override;

private:
    void SetSecondMiniIcon(const std::string& sprite);
    void SetToolIcon(const std::string& sprite);

    Ref<Image> _secondToolMiniIcon;
    Ref<GameObject> _hookMiniIcon;
    Ref<Label> _text;
    Ref<GameObject> _secondMiniIconHolder;
    Ref<Image> _toolIcon;
    Ref<GameObject> _toolIconHolder;
    std::string _toolWood, _toolStone, _toolShovel;
    std::string _axeMiniIconSprite;
    std::string _pickMiniIconSprite;
    std::string _shovelMiniIconSprite;
};

// For a thing that is worth a coin. The game has no such view.
class PickUpStuffCursorView : public ViewBase, public IPointerDownHandler
{
public:
    Event<> OnDown;
    void OnPointerDown(PointerData&) override { OnDown(); }
};

// A player who looks at a thing for a second picks it up without a tap, but not what lies beside him or at his feet.
class PickUpCursorView : public CursorViewExtended
{
public:
    bool IsAutomatic() const { return _isAutomatic; } // while it interacts by itself
    void SetIsLookedAt(bool isLookedAt) { _isLookedAt = isLookedAt; }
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
    bool _isAutomatic = false;
    bool _isLookedAt = false;
};

class PickUpTimeDelayCursorView : public CursorViewExtended
{
};

class PickUpTimeDelayHealthCursorView : public HealthCursorView
{
};

class PickUpTimeDelayTimerCursorView : public HealthCursorView
{
public:
    void SetFillAmount(float waiting); // the share of the time that is left
    void Describe(Fields& fields) override;

private:
    Ref<Image> _amountImage;
};
class PickUpTimeDelayTimerHealthCursorView : public PickUpTimeDelayTimerCursorView
{
};
} // namespace Game::Views
