#pragma once

#include "engine/ui/PointerEvents.h"
#include "ui/views/ViewBase.h"

class Image;

namespace Game::Models
{
// Whether the attack button pulses, because the player looks at something that can be destroyed.
class AttackButtonViewModel : public Component
{
public:
    bool PulseAnimation() const { return _pulseAnimation; }
    void SetPulseAnimation(bool value);
    Event<> OnPulseAnimationChanged;

private:
    bool _pulseAnimation = false;
};
} // namespace Game::Models

namespace Game::Views
{
// A button on the screen that acts as soon as a finger is down, and has another icon then. Base is the kind of view.
template <class Base>
class ActionButtonView : public Base, public IPointerDownHandler, public IPointerUpHandler
{
public:
    void SetIcon(std::string_view sprite);
    const std::string& IconDefault() const { return _default; }
    const std::string& IconActive() const { return _active; }
    const Ref<class Image>& Image() const { return _image; }
    Event<> OnPointerDown_;
    Event<> OnPointerUp_;

    void OnPointerDown(PointerData&) override { OnPointerDown_(); }
    void OnPointerUp(PointerData&) override { OnPointerUp_(); }
    void Describe(Fields& fields) override;

private:
    Ref<class Image> _image;
    std::string _default;
    std::string _active;
};

class AimButtonView : public ActionButtonView<ViewBase>
{
};
class RunButtonView : public ActionButtonView<ViewBase>
{
};
class JumpButtonView : public ActionButtonView<ViewAnimateBase>
{
};
class AttackButtonView : public ActionButtonView<ViewAnimateBase>
{
public:
    void PlayDefault();
    void PlayPulse();
};
} // namespace Game::Views
