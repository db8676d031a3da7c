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
    // Switches the control's own highlight, and adds one if needed. Does nothing if control is none.
    static void Set(const Ref<GameObject>& control, bool isHighlighted)
    {
        Set<TutorialHilight>(control, isHighlighted);
    }
    // Whether a control is highlighted, with or without animation.
    static bool IsSet(const Ref<GameObject>& control);
    // Whether the pointer would reach a control there that reacts: it is shown, enabled, and nothing covers it.
    bool CanBePressed() const;

protected:
    template <class Highlight>
    static void Set(const Ref<GameObject>& control, bool isHighlighted);

private:
    Ref<Canvas> _canvas;
};

// Also lets the control pulse.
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
// The highlighted controls, and their animation.
class TutorialHilightModel : public Component
{
public:
    const Ref<class AnimatorController>& AnimatorController() const { return _animatorController; }
    const std::string& AnimationClipName() const { return _animationClipName; }     // the state that pulses
    const std::string& NoAnimationClipName() const { return _noAnimationClipName; } // the state at rest
    std::vector<Ref<TutorialHilight>> Lit;                                          // all that are lit now
    void Describe(Fields& fields) override;

private:
    Ref<class AnimatorController> _animatorController;
    std::string _animationClipName, _noAnimationClipName;
};
} // namespace Game::Models
