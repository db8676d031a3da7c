#pragma once

#include "engine/object/Event.h"
#include "ui/views/ViewBase.h"

class Button;

namespace Game::Models
{
// Lets others find the button that opens the inventory, and draw the player's eye to it.
class InventoryButtonViewModel : public Component
{
public:
    Ref<GameObject> GetButton() const { return OnGetButton().value_or(nullptr); } // none while it isn't shown
    bool PulseAnimation() const { return _pulseAnimation; }
    void SetPulseAnimation(bool isPulsing);

    Hook<Ref<GameObject>()> OnGetButton;
    Event<> OnPulseAnimationChanged;

private:
    bool _pulseAnimation = false;
};
} // namespace Game::Models

namespace Game::Views
{
class InventoryInteractView : public ViewBase
{
public:
    void SetIsInteractable(bool isInteractable);
    void PlayPulse();
    void PlayDefault();
    Ref<GameObject> Button() const;

    Event<> OnClick;
    void OpenInventoryView() { OnClick(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<class Button> _button;
    Ref<Animator> _animator;
};
} // namespace Game::Views
