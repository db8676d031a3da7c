#pragma once

#include "control/buttons/ActionButtons.h"

class Animator;
class Label;
class RectTransform;

namespace Game::Views
{
class FishingInitView : public AimButtonView
{
};
class MiniGameExitView : public AimButtonView
{
};

// Covers the whole screen: a press anywhere tries to hook the fish.
class FishingBitingView : public ViewBase, public IPointerDownHandler
{
public:
    void SetBiting(bool isBiting);
    Event<> OnPointerDown_;

    void OnPointerDown(PointerData&) override { OnPointerDown_(); }
    void Describe(Fields& fields) override;

private:
    Ref<GameObject> _biteMessage;
    Ref<Animator> _animator;
};

// A gauge with a turning needle.
class UI_FishingSlider : public Component
{
public:
    void SetValue(float value); // 0..1
    void Describe(Fields& fields) override;

private:
    float minAngle = 0, maxAngle = 0;
    Ref<Transform> indicator;
};

// Covers the whole screen, too: from the hook on, the player pulls by holding it anywhere.
class FishingPullView : public ViewBase,
                        public IPointerEnterHandler,
                        public IPointerDownHandler,
                        public IPointerUpHandler
{
public:
    void SetTension(float tension);
    void SetPressed(bool isPressed);
    void SetHint(std::string_view text);
    Event<bool> OnPointer;

    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerDown(PointerData&) override { OnPointer(true); }
    void OnPointerUp(PointerData&) override { OnPointer(false); }
    void Describe(Fields& fields) override;

private:
    Ref<Image> _colorIndicator, _buttonImage;
    Ref<UI_FishingSlider> _slider;
    Ref<Label> _hintText;
    Color _normalButtonColor{1, 1, 1, 1}, _pressedButtonColor{1, 1, 1, 1};
};

// The health bar over the hooked fish.
class FishHealthView : public ViewBase
{
public:
    void SetHealth(float share, int health);
    void ShowDamage(int damage); // for a moment
    RectTransform& Rect() const;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Routine HideDamage();

    Ref<Image> _healthSlider;
    Ref<Label> _heathText, _damageText;
};
} // namespace Game::Views
