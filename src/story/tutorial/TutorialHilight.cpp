/*
 * Lifts controls above the tutorial's dark screen by giving them a canvas that overrides sorting.
 * Enabling a highlight turns the override on and enters the component in the model's Lit list;
 * disabling it undoes both. The static Set methods drive this by switching the component, or by
 * adding it on first use. The animated kind runs the same two steps and also plays the model's
 * clips on an Animator of its own.
 */
#include "story/tutorial/TutorialHilight.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/animation/Animator.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"
#include "ui/hud/CommonViews.h"
#include "ui/views/ViewExtensions.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialHilightModel, Order::Model)

void TutorialHilightModel::Describe(Fields& fields)
{
    fields("AnimatorController", _animatorController);
    fields("AnimationClipName", _animationClipName);
    fields("NoAnimationClipName", _noAnimationClipName);
}
} // namespace Game::Models

namespace Game
{
REGISTER_TYPE(TutorialHilight)
REGISTER_TYPE(TutorialHilightAndAnimation)

void TutorialHilight::OnEnable()
{
    _canvas = GetComponent<Canvas>();
    if (!_canvas)
        _canvas = GetGameObject().AddComponent<Canvas>();
    Extensions::SetOverrideSorting(*_canvas, true);
    Core::Model<Models::TutorialHilightModel>()->Lit.emplace_back(this);
}

void TutorialHilight::OnDisable()
{
    // The canvas itself stays on the control, and the next OnEnable finds it again through
    // GetComponent.
    if (_canvas)
        Extensions::SetOverrideSorting(*_canvas, false);
    if (const auto model = Core::Model<Models::TutorialHilightModel>()) // gone when the game closes
        std::erase(model->Lit, Ref<TutorialHilight>(this));
}

bool TutorialHilight::CanBePressed() const
{
    // Only the centre of the rectangle is tested, so something that covers just an edge doesn't
    // count.
    const Ref<Graphic> top = Ui::Current().Raycast(GetComponent<RectTransform>()->WorldRect().Center());
    const Ref<GameObject> control =
        top ? EventSystem::FindHandler<IPointerClickHandler>(top->GetGameObject()) : nullptr;
    if (!control || !control->GetTransform().IsChildOf(GetTransform()) ||
        control->GetComponent<Views::DisablableButtonView>()) // the disabled look, which only tells why
        return false;
    const Ref<Selectable> selectable = control->GetComponent<Selectable>();
    // A click handler without a Selectable has no interactable state to ask, so it counts as
    // pressable.
    return !selectable || selectable->IsInteractable();
}

// Highlight chooses which component is looked up or added. Switching off a control that has none
// adds nothing, and a component that is switched off stays for the next time.
template <class Highlight>
void TutorialHilight::Set(const Ref<GameObject>& control, bool isHighlighted)
{
    if (!control)
        return;
    if (const Ref<Highlight> highlight = control->GetComponent<Highlight>())
        highlight->SetEnabled(isHighlighted);
    else if (isHighlighted)
        control->AddComponent<Highlight>();
}
// The header's inline Set calls this template, but its body is only here, so other files need this
// instantiation to link.
template void TutorialHilight::Set<TutorialHilight>(const Ref<GameObject>&, bool);

bool TutorialHilight::IsSet(const Ref<GameObject>& control)
{
    // A control can carry several highlights, and one that is enabled is enough. Disabled ones
    // left by an earlier Set don't count.
    return control && std::ranges::any_of(
                          control->GetComponents<TutorialHilight>(),
                          [](const Ref<TutorialHilight>& highlight) { return highlight->IsEnabled(); });
}

void TutorialHilightAndAnimation::OnEnable()
{
    TutorialHilight::OnEnable();
    const auto model = Core::Model<Models::TutorialHilightModel>();
    // Added once and kept in the member, so later enables reuse it.
    if (!_animator)
        _animator = GetGameObject().AddComponent<Animator>(); // not shared with animators that move the control
    _animator->SetController(model->AnimatorController());
    _animator->SetUnscaled(true); // because windows stop the game's time
    _animator->SetEnabled(true);
    _animator->Play(model->AnimationClipName());
}

void TutorialHilightAndAnimation::OnDisable()
{
    TutorialHilight::OnDisable();
    // Comes before the return below, so the control gets its full opacity back even when the model
    // is gone.
    if (const auto group = GetComponent<CanvasGroup>())
        group->SetAlpha(1);
    const auto highlight = Core::Model<Models::TutorialHilightModel>();
    if (!highlight || !_animator) // the model is gone when the game closes
        return;
    // Evaluate applies the rest state at once. The animator is disabled right after, so it
    // couldn't be left to a later update.
    _animator->Play(highlight->NoAnimationClipName());
    _animator->Evaluate();
    _animator->SetEnabled(false);
}

// Hides the base's Set with the same parameters, so the class named in the call decides whether
// the control pulses.
void TutorialHilightAndAnimation::Set(const Ref<GameObject>& control, bool isHighlighted)
{
    TutorialHilight::Set<TutorialHilightAndAnimation>(control, isHighlighted);
}
} // namespace Game
