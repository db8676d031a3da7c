/*
 * A static event links callers to the view, so they need no reference to it. The view listens only
 * while it is enabled, and each accepted call starts one routine that switches the icon on and off
 * again.
 */
#include "services/online/InternetErrorView.h"

#include "core/ids/ViewConfigID.h"
#include "engine/scene/GameObject.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Views
{
REGISTER_TYPE(InternetErrorView)

Event<> InternetErrorView::OnShowError;

void InternetErrorView::OnEnable()
{
    // Disabling in the middle of a showing ends the routine before it switches the icon off, so
    // the icon may still be active from last time.
    _errorIcon->SetActive(false);
    OnShowError.Add(this, &InternetErrorView::ShowError);
}

void InternetErrorView::OnDisable()
{
    OnShowError.Remove(this, &InternetErrorView::ShowError);
    _isShowing = false; // hiding has stopped the routine, too
}

void InternetErrorView::ShowError()
{
    if (!_isShowing)
        StartRoutine(ShowIcon());
}

Routine InternetErrorView::ShowIcon()
{
    _isShowing = true;
    _errorIcon->SetActive(true);
    // Calls during this wait are dropped and don't prolong it: one at second 2 still lets the icon
    // go at second 3.
    co_await RealSeconds(3);
    _errorIcon->SetActive(false);
    _isShowing = false;
}
} // namespace Game::Views

namespace Game::Controllers
{
// Keeps the view of connection errors on the screen.
class InternetErrorController : public AliveHudController<Views::InternetErrorView, ViewConfigID::InternerError>
{
};
REGISTER_TYPE(InternetErrorController)
} // namespace Game::Controllers
