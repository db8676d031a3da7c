#pragma once

#include "engine/ui/Selectable.h"

NAMED_ENUM(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// The common part of Slider and Scrollbar: a pointer moves a value of 0..1 along an area.
class Sliding : public Selectable, public IDragHandler
{
public:
    void SetDirection(SlideDirection direction);
    void OnPointerDown(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

protected:
    int Axis() const { return static_cast<int>(_direction) / 2; }
    // Stretches an element over a part of its parent, along the direction.
    void Span(const Ref<RectTransform>& part, float from, float to) const;
    virtual void Show() = 0;
    virtual Ref<RectTransform> Handle() const = 0;
    virtual Ref<RectTransform> Area() const; // the pointer moves along it: the parent of the handle
    virtual float Share() const = 0;
    virtual float HandleShare() const { return 0; } // how much of the area the handle takes
    virtual void SetShareByHand(float share) = 0;

private:
    bool IsReversed() const
    {
        return _direction == SlideDirection::RightToLeft || _direction == SlideDirection::TopToBottom;
    }
    void Follow(const PointerData& pointer);
    float ShareAt(const PointerData& pointer) const;

    SlideDirection _direction = SlideDirection::LeftToRight;
    float _grip = 0; // from the handle's middle to the point where the pointer holds it
};

// Sets a value between a minimum and a maximum.
class Slider : public Sliding
{
public:
    BoundEvent<float> OnValueChanged;

    float Value() const { return _value; }
    void SetValue(float value, Notify notify = Notify::No); // clamped to min and max
    float NormalizedValue() const;
    void SetNormalizedValue(float share, Notify notify = Notify::No);
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max, bool wholeNumbers = false);
    // The fill spans its parent up to the value, or is filled if it is an Image with a fill method. Either may be none.
    void SetParts(Ref<RectTransform> fill, Ref<RectTransform> handle);

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void Show() override;
    Ref<RectTransform> Handle() const override { return _handle; }
    Ref<RectTransform> Area() const override;
    float Share() const override { return NormalizedValue(); }
    void SetShareByHand(float share) override { SetNormalizedValue(share, Notify::Yes); }

private:
    void SetBound(float value) { SetValue(value); }
    float Fit(float value) const;

    float _min = 0, _max = 1, _value = 0;
    bool _wholeNumbers = false;
    Ref<RectTransform> _fill, _handle;
};

// Shows and moves the visible part of long content. With BottomToTop, 1 is the top.
class Scrollbar : public Sliding
{
public:
    BoundEvent<float> OnValueChanged;

    Scrollbar() { SetDirection(SlideDirection::BottomToTop); }
    float Value() const { return _value; }
    void SetValue(float value, Notify notify = Notify::No);
    float HandleSize() const { return _size; } // share of the whole content, 0..1
    void SetHandleSize(float size);
    void SetHandle(Ref<RectTransform> handle);

    void Describe(Fields& fields) override;

protected:
    void Show() override;
    Ref<RectTransform> Handle() const override { return _handle; }
    float Share() const override { return _value; }
    float HandleShare() const override { return _size; }
    void SetShareByHand(float share) override { SetValue(share, Notify::Yes); }

private:
    float _value = 0, _size = 0.2f;
    Ref<RectTransform> _handle;
};
