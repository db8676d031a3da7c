/*
 * Holds the pulse state of the attack button and what the button views do with their icon and
 * animator. The icon names and the image come in through Describe, and controllers pass one of
 * those names back to SetIcon.
 */
#include "control/buttons/ActionButtons.h"

#include "core/Order.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"

namespace Game::Models
{
REGISTER_TYPE(AttackButtonViewModel, Order::Model)

void AttackButtonViewModel::SetPulseAnimation(bool value)
{
    // The new value is stored before the event, so listeners can read it from PulseAnimation().
    if (std::exchange(_pulseAnimation, value) != value)
        OnPulseAnimationChanged();
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(AimButtonView)
REGISTER_TYPE(RunButtonView)
REGISTER_TYPE(JumpButtonView)
REGISTER_TYPE(AttackButtonView)

template <class Base>
void ActionButtonView<Base>::SetIcon(std::string_view sprite)
{
    _image->SetSprite(sprite);
}
template <class Base>
void ActionButtonView<Base>::Describe(Fields& fields)
{
    Base::Describe(fields);
    fields("_image", _image);
    fields("_default", _default);
    fields("_active", _active);
}
// The template's bodies are only in this file, so each Base in use needs its line here, or linking
// fails.
template class ActionButtonView<ViewBase>;
template class ActionButtonView<ViewAnimateBase>;

void AttackButtonView::PlayDefault()
{
    GetAnimator()->ResetTrigger("Pulse");
    GetAnimator()->SetTrigger("Default");
}
void AttackButtonView::PlayPulse()
{
    GetAnimator()->ResetTrigger("Default"); // otherwise the animator plays both, one after the other
    GetAnimator()->SetTrigger("Pulse");
}
} // namespace Game::Views
