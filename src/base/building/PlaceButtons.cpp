#include "base/building/PlaceButtons.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"

namespace Game::Views
{
REGISTER_TYPE(RotateButtonView)
REGISTER_TYPE(PlaceButtonView)

void PressButtonView::SetIcon(std::string_view icon)
{
    _image->SetSprite(icon);
}

void PressButtonView::Describe(Fields& fields)
{
    fields("_image", _image);
}

void PressButtonView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Down", &PressButtonView::Down);
    list("Up", &PressButtonView::Up);
}

void PlaceButtonView::PlayDefault()
{
    _animator->ResetTrigger("Pulse");
    _animator->SetTrigger("Default");
}

void PlaceButtonView::PlayPulse()
{
    _animator->ResetTrigger("Default"); // otherwise the animator plays both, one after the other
    _animator->SetTrigger("Pulse");
}

void PlaceButtonView::Describe(Fields& fields)
{
    PressButtonView::Describe(fields);
    fields("_animator", _animator);
}
} // namespace Game::Views
