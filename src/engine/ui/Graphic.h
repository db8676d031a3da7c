#pragma once

#include "engine/ui/Ui.h"

class Brush;

// The visible and touchable part of an element. An object has one at most.
class Graphic : public Component
{
public:
    const Color& GetColor() const { return _color; }
    void SetColor(const Color& color) { _color = color; }
    void SetAlpha(float alpha) { _color.a = alpha; }
    // If it isn't a target, pointers reach the elements below it.
    bool IsRaycastTarget() const { return _raycastTarget; }
    void SetRaycastTarget(bool isTarget) { _raycastTarget = isTarget; }
    RectTransform& Rect() const;

    // A colour multiplied with its own, for passing effects. Fades go on at time scale 0.
    const Color& Tint() const { return _tint; }
    void FadeTint(const Color& tint, float seconds);
    void FadeAlpha(float alpha, float seconds);
    bool AdvanceFade(float seconds); // false when the fade has ended

    virtual void Paint(const Brush& brush) = 0;

    void Awake() override;
    void OnEnable() override { Ui::MarkTree(); }
    void OnDisable() override { Ui::MarkTree(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void MarkLayout();

private:
    mutable Ref<RectTransform> _rect;
    Color _color;
    bool _raycastTarget = true;
    Color _tint, _fadeFrom, _fadeTo;
    float _fadeTime = 0, _fadeLength = 0;
};

// Hides all parts of the elements under it that are outside its upright rectangle.
class Mask : public Component
{
public:
    void OnEnable() override { Ui::MarkTree(); }
    void OnDisable() override { Ui::MarkTree(); }
};
