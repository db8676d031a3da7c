/*
 * Turns pointer positions into values and values into the anchors of handles and fills. Sliding
 * measures the pointer as a share of 0..1 along Area and passes it to SetShareByHand, where Slider
 * and Scrollbar set their value and notify listeners. Show then places the parts through Span.
 * Values set by code take the same way but are silent unless Notify::Yes is given.
 */
#include "engine/ui/Slider.h"

#include "engine/math/Math.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(Slider)
REGISTER_TYPE(Scrollbar)

// ---- Sliding ----

void Sliding::SetDirection(SlideDirection direction)
{
    // Axis() halves the number of the direction, so the order in SlideDirection matters: the first
    // two are horizontal, the last two vertical. The parts move at the next Show.
    _direction = direction;
}

void Sliding::Span(const Ref<RectTransform>& part, float from, float to) const
{
    if (!part)
        return;
    // Mirrors the stretch and swaps its ends, so 0..0.3 becomes 0.7..1. The pair is complete
    // before the assignment, so neither end is overwritten too early.
    if (IsReversed())
        std::tie(from, to) = std::pair(1 - to, 1 - from);
    Vector2 min = part->AnchorMin(), max = part->AnchorMax();
    min[Axis()] = from;
    max[Axis()] = to;
    part->SetAnchors(min, max);
}

Ref<RectTransform> Sliding::Area() const
{
    const Ref<RectTransform> handle = Handle();
    return handle ? handle->ParentRect() : GetComponent<RectTransform>();
}

// The pointer's place along the way that the middle of the handle can take.
float Sliding::ShareAt(const PointerData& pointer) const
{
    const Ref<RectTransform> area = Area();
    const Rect rect = area->LocalRect();
    const int axis = Axis();
    const float length = std::max(rect.Size()[axis], 1e-3f);
    const float place = (area->ToLocal(pointer.position)[axis] - rect.Min()[axis]) / length;
    // With a handle share of 0.2, the middle can move from 0.1 to 0.9: a place of 0.1 gives 0, 0.5
    // gives 0.5 and 0.9 gives 1. The lower limit avoids a division by zero when the handle fills
    // the area.
    const float way = std::max(1 - HandleShare(), 1e-3f);
    return ((IsReversed() ? 1 - place : place) - HandleShare() / 2) / way;
}

void Sliding::OnPointerDown(PointerData& pointer)
{
    Selectable::OnPointerDown(pointer);
    if (!CanReact(pointer))
        return;
    pointer.usesDragThreshold = false;
    const Ref<RectTransform> handle = Handle();
    // Holding the handle off its middle mustn't make it jump: pressed at 0.53 with a share of 0.5,
    // the grip is 0.03 and the share stays 0.5. A press beside the handle brings its middle to the
    // pointer.
    _grip = handle && handle->Contains(pointer.position) ? ShareAt(pointer) - Share() : 0;
    Follow(pointer);
}

void Sliding::OnDrag(PointerData& pointer)
{
    if (CanReact(pointer))
        Follow(pointer);
}

void Sliding::Follow(const PointerData& pointer)
{
    // ShareAt can lie outside 0..1, so the limit comes after the grip is taken off.
    SetShareByHand(Math::Clamp01(ShareAt(pointer) - _grip));
}

void Sliding::OnEnable()
{
    Selectable::OnEnable();
    Show();
}

void Sliding::Describe(Fields& fields)
{
    Selectable::Describe(fields);
    fields("direction", _direction);
}

// ---- Slider ----

float Slider::Fit(float value) const
{
    const float held = Math::Clamp(value, _min, _max);
    return _wholeNumbers ? Math::Round<int>(held) : held;
}

void Slider::SetValue(float value, Notify notify)
{
    const float fitting = Fit(value);
    // With whole numbers, a drag from 3.2 to 3.4 stays at 3 and raises no event.
    if (fitting == _value)
        return;
    _value = fitting;
    Show();
    if (notify == Notify::Yes)
        OnValueChanged(_value);
}

float Slider::NormalizedValue() const
{
    return Math::InverseLerp(_min, _max, _value);
}

void Slider::SetNormalizedValue(float share, Notify notify)
{
    SetValue(Math::Lerp(_min, _max, share), notify);
}

void Slider::SetRange(float min, float max, bool wholeNumbers)
{
    _min = min;
    _max = max;
    _wholeNumbers = wholeNumbers;
    // The value is fitted silently: 8 becomes 5 in a range of 0..5. Show is needed even for the
    // same value, because its share has changed.
    _value = Fit(_value);
    Show();
}

void Slider::SetParts(Ref<RectTransform> fill, Ref<RectTransform> handle)
{
    _fill = fill;
    _handle = handle;
    Show();
}

Ref<RectTransform> Slider::Area() const
{
    const Ref<Image> image = _fill ? _fill->GetComponent<Image>() : nullptr;
    if (_handle || !_fill)
        return Sliding::Area();
    // An Image with a fill method keeps its size and can be measured itself. Any other fill is
    // stretched by Show, so its own length would change under the pointer.
    return image && image->FillMethod() != Image::Fill::Whole ? _fill : _fill->ParentRect();
}

void Slider::Show()
{
    const float share = NormalizedValue();
    const Ref<Image> image = _fill ? _fill->GetComponent<Image>() : nullptr;
    if (image && image->FillMethod() != Image::Fill::Whole)
        image->SetFillAmount(share);
    else
        Span(_fill, 0, share);
    // Both anchors at one point move the handle without stretching it.
    Span(_handle, share, share);
}

void Slider::Describe(Fields& fields)
{
    Sliding::Describe(fields);
    fields("min", _min);
    fields("max", _max);
    fields("wholeNumbers", _wholeNumbers);
    fields("value", _value);
    fields("fill", _fill);
    fields("handle", _handle);
    fields("onValueChanged", OnValueChanged);
    if (!fields.IsReading())
        return;
    // Fitted after all fields are read, when the limits are known.
    _value = Fit(_value);
    if (IsActiveAndEnabled())
        Show();
}

void Slider::Methods(MethodList& list)
{
    Selectable::Methods(list);
    list("SetValue", &Slider::SetBound);
}

// ---- Scrollbar ----

void Scrollbar::SetValue(float value, Notify notify)
{
    const float fitting = Math::Clamp01(value);
    if (fitting == _value)
        return;
    _value = fitting;
    Show();
    if (notify == Notify::Yes)
        OnValueChanged(_value);
}

void Scrollbar::SetHandleSize(float size)
{
    // Keeps the handle big enough to grab: a window of 100 over content of 10000 would give 0.01
    // and gets 0.05.
    const float fitting = Math::Clamp(size, 0.05f, 1);
    if (std::exchange(_size, fitting) != fitting)
        Show();
}

void Scrollbar::SetHandle(Ref<RectTransform> handle)
{
    _handle = handle;
    Show();
}

void Scrollbar::Show()
{
    // The handle covers _size, so its start has the rest as its way: with a size of 0.2, a value
    // of 0.5 gives 0.4..0.6 and 1 gives 0.8..1.
    const float start = _value * (1 - _size);
    Span(_handle, start, start + _size);
}

void Scrollbar::Describe(Fields& fields)
{
    Sliding::Describe(fields);
    fields("value", _value);
    fields("size", _size);
    fields("handle", _handle);
    fields("onValueChanged", OnValueChanged);
    if (fields.IsReading() && IsActiveAndEnabled())
        Show();
}
