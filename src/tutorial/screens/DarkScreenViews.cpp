/*
 * Implements the dark screens of the tutorial. The hint views switch their step objects on by
 * index, and either add to those already visible or show one alone. The simple dark view fades its
 * background image from clear to the alpha that it had on waking.
 */
#include "tutorial/screens/DarkScreenViews.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

namespace Game::Views
{
REGISTER_TYPE(TutorialDarkView)
REGISTER_TYPE(TutorialObjectivesDarkScreenView)
REGISTER_TYPE(TutorialFoundationView)
REGISTER_TYPE(TutorialSimpleDarkView)

void HintsView::ShowOnly(int index)
{
    // Goes through all the steps, so an index outside the list hides every hint. With three steps
    // and index 1, only the middle one is left on.
    for (int i = 0; i < static_cast<int>(_stepObjects.size()); ++i)
        _stepObjects[static_cast<std::size_t>(i)]->SetActive(i == index);
}

void HintsView::SetAsLast()
{
    GetTransform().SetAsLastSibling();
}

void HintsView::Describe(Fields& fields)
{
    fields("stepObjects", _stepObjects);
}

void HintsView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("Click", &HintsView::Click);
}

void TutorialDarkView::SetActiveStep(int index)
{
    // An index out of range throws here, a negative one as well, since the cast makes it huge.
    _stepObjects.at(static_cast<std::size_t>(index))->SetActive(true);
}

void TutorialSimpleDarkView::Awake()
{
    // Must be read before the first fade, which sets the alpha to 0.
    _defaultAlpha = Alpha();
}

float TutorialSimpleDarkView::Alpha() const
{
    return _backgroundImage->GetColor().a;
}

void TutorialSimpleDarkView::SetAlpha(float alpha)
{
    Color color = _backgroundImage->GetColor();
    color.a = alpha;
    _backgroundImage->SetColor(color);
}

void TutorialSimpleDarkView::PlayFadeAnimation()
{
    // Stops a fade that is still running, or two tweens would write the alpha at once.
    Tween::KillAll(*this);
    SetAlpha(0);
    // Unscaled time lets the fade run even while game time is stopped.
    Tween::To(
        *this, &TutorialSimpleDarkView::Alpha, &TutorialSimpleDarkView::SetAlpha, _defaultAlpha, animationDuration)
        .SetUnscaled();
}

void TutorialSimpleDarkView::Describe(Fields& fields)
{
    fields("backgroundImage", _backgroundImage);
}
} // namespace Game::Views
