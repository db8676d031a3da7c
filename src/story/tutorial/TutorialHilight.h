#pragma once

#include "engine/scene/Component.h"

class Animator;
class AnimatorController;
class Canvas;

namespace Game
{
// Lifts a control above the tutorial's dark screen while it is enabled.
class TutorialHilight : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    // On the object's own, which gets one when it has none. Nothing without a control.
    static void Set(const Ref<GameObject>& control, bool isHighlighted)
    {
        Set<TutorialHilight>(control, isHighlighted);
    }
    // Whether a control is lit in any way.
    static bool IsSet(const Ref<GameObject>& control);

protected:
    template <class Highlight>
    static void Set(const Ref<GameObject>& control, bool isHighlighted);

private:
    Ref<Canvas> _canvas;
};

// It pulses, too.
class TutorialHilightAndAnimation : public TutorialHilight
{
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Set(const Ref<GameObject>& control, bool isHighlighted);

private:
    Ref<Animator> _animator;
};
} // namespace Game

namespace Game::Models
{
// How lit controls pulse.
class TutorialHilightModel : public Component
{
public:
    const Ref<class AnimatorController>& AnimatorController() const { return _animatorController; }
    const std::string& AnimationClipName() const { return _animationClipName; }     // a state of it
    const std::string& NoAnimationClipName() const { return _noAnimationClipName; } // at rest
    void Describe(Fields& fields) override;

private:
    Ref<class AnimatorController> _animatorController;
    std::string _animationClipName, _noAnimationClipName;
};
} // namespace Game::Models
