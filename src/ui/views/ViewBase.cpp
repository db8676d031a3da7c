/*
 * Passes showing and hiding on to an animator if there is one, and otherwise ends them within the
 * same call. The Methods lists publish the functions that clips and timelines call by name.
 */
#include "ui/views/ViewBase.h"

#include "engine/animation/Animator.h"

namespace Game::Views
{
void ViewAnimateBase::Awake()
{
    if (_animator)
        _animator->SetKeepsState(true); // a view's object is inactive while the view isn't shown
}

void ViewAnimateBase::Show()
{
    if (_animator)
        _animator->SetTrigger("Show");
    else
        EndShow();
}

void ViewAnimateBase::Hide()
{
    if (_animator)
        _animator->SetTrigger("Hide");
    else
        EndHide();
}

void ViewAnimateBase::Describe(Fields& fields)
{
    fields("_animator", _animator);
}

void ViewAnimateBase::Methods(MethodList& list)
{
    Component::Methods(list);
    // The clips refer to these strings, so renaming one means changing the clips as well.
    list("_Show", &ViewAnimateBase::EndShow);
    list("_Hide", &ViewAnimateBase::EndHide);
}

void ViewTimelineBase::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Hide", &ViewTimelineBase::Hide);
}
} // namespace Game::Views
