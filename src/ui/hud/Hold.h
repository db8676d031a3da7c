/*
 * Declares a control that must be held and a display for it. Hold follows a single pointer and
 * raises OnHold for the action and OnProgressChanged for displays. HoldFillAnimation only listens
 * and never changes the hold.
 */
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvents.h"

class Image;

// Makes a control act only after it was held for a while.
class Hold : public Component, public IPointerDownHandler, public IPointerUpHandler, public IPointerExitHandler
{
public:
    SceneEvent OnHold;
    Event<float> OnProgressChanged; // 0..1

    float Progress() const { return _progress; }
    void SetProgress(float progress);

    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override { Release(pointer.id); }
    // Leaving the control breaks off the hold as lifting does. Coming back doesn't resume it; that
    // takes a new press.
    void OnPointerExit(PointerData& pointer) override { Release(pointer.id); }
    void OnEnable() override { SetProgress(0); }
    // Passing the own id always matches, so this ends the hold of whichever pointer has it.
    void OnDisable() override { Release(_pointerId); }
    void Update() override;
    void OnApplicationPause(bool isPaused) override;
    void OnApplicationFocus(bool hasFocus) override;
    void Describe(Fields& fields) override;

private:
    // Stands for no hold, during which Update does nothing. It must differ from the id of any real
    // pointer.
    static constexpr int noPointer = -100;
    void Release(int pointerId);

    float _holdDelay = 0.4f; // seconds
    // Seconds since the press, set back to 0 by the next one.
    float _holdTime = 0;
    int _pointerId = noPointer;
    float _progress = 0;
};

// Fills an image while a control is held.
class HoldFillAnimation : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Show(float progress);

    Ref<Hold> hold;
    Ref<Image> targetImage;
};
