/*
 * Opens and closes a window through animator triggers, with IsOpen as the guard against doing
 * either twice. Input follows the state: Open turns the CanvasGroup on and Close turns it off.
 * Both an Animator and a CanvasGroup are expected on the window's own object.
 */
#include "core/kit/Window.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"

namespace Sundrift::GUISystem
{
REGISTER_TYPE(Window)

void Window::Start()
{
    // Close returns at once for a window that isn't open, so the flag is raised first to let the
    // initial Close run.
    IsOpen = true;
    m_Animator = GetComponent<Animator>();
    Close(true);
}

void Window::Open()
{
    if (std::exchange(IsOpen, true))
        return Refresh();
    // Stops a C_DisableWithDelay still waiting on this component, which would deactivate the
    // reopened window.
    StopAllRoutines();
    SetReacting(true);
    UpdateAnimatorParams();
    m_Animator->SetTrigger("Show");
}

void Window::Close(bool instant)
{
    if (!std::exchange(IsOpen, false))
        return;
    UpdateAnimatorParams();
    // Normalized time 1 is the end of the state, so the hiding isn't seen.
    if (instant)
        m_Animator->Play("Hide", 0, 1);
    else
        m_Animator->SetTrigger("Hide");
    SetReacting(false);
}

void Window::Refresh()
{
    m_Animator->SetTrigger("Refresh");
}

Routine Window::C_DisableWithDelay()
{
    co_await Seconds(0.5f);
    Disable();
}

void Window::UpdateAnimatorParams()
{
    m_Animator->SetFloat("Hide Speed", m_HideSpeed);
    m_Animator->SetFloat("Show Speed", m_ShowSpeed);
    m_Animator->SetFloat("Refresh Speed", m_RefreshSpeed);
}

void Window::SetReacting(bool isReacting)
{
    const Ref<CanvasGroup> group = GetComponent<CanvasGroup>();
    group->SetInteractable(isReacting);
    group->SetBlocksRaycasts(isReacting);
}

void Window::Describe(Fields& fields)
{
    fields("m_OpenTrigger", m_OpenTrigger);
    fields("m_ShowSpeed", m_ShowSpeed);
    fields("m_HideSpeed", m_HideSpeed);
    fields("m_RefreshSpeed", m_RefreshSpeed);
}
} // namespace Sundrift::GUISystem
