/*
 * Passes the state of the button on to its parts: whether it can be pressed to the Button, the
 * pulse and the resting look to triggers of the animator.
 */
#include "ui/hud/WindowButton.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Selectable.h"

namespace Game::Views
{
void WindowButtonView::SetIsInteractable(bool isInteractable)
{
    _button->SetInteractable(isInteractable);
}
void WindowButtonView::PlayPulse()
{
    _animator->ResetTrigger("Default"); // otherwise the animator plays both, one after the other
    _animator->SetTrigger("Pulse");
}
void WindowButtonView::PlayDefault()
{
    // Takes back a pulse that is still waiting, so the latest call wins.
    _animator->ResetTrigger("Pulse");
    _animator->SetTrigger("Default");
}
Ref<GameObject> WindowButtonView::Button() const
{
    return _button->GetGameObject();
}

void WindowButtonView::Describe(Fields& fields)
{
    fields("_button", _button);
    fields("_animator", _animator);
}

void WindowButtonView::Methods(MethodList& list)
{
    // Keeps the methods of the base class in the list beside Open.
    ViewBase::Methods(list);
    list("Open", &WindowButtonView::Open);
}
} // namespace Game::Views
