/*
 * Scrolls content inside a window by dragging, wheel, scroll bars and its own momentum. The
 * pointer handlers and LateUpdate work out a wanted anchored position, correct it with Overhang
 * and hand it to MoveContent, which holds the locked directions, updates the bars and raises
 * OnScrolled. A drag leaves its speed in _velocity, and after the release LateUpdate lets it run
 * out or springs the content back. Positions set by code or by a bar go through
 * SetNormalizedPosition, which raises no event itself.
 */
#include "engine/ui/ScrollRect.h"

#include "engine/math/Math.h"

REGISTER_TYPE(ScrollRect)

namespace
{
// When content is pulled over its edge, it follows the finger less and less.
float Rubber(float distance, float windowSize)
{
    // Starts at about 0.55 of the pull and approaches windowSize without reaching it: a pull of
    // 100 in a window of 200 gives (1 - 1 / 1.275) * 200, about 43.
    return (1 - 1 / (std::abs(distance) * 0.55f / windowSize + 1)) * windowSize * (distance < 0 ? -1.f : 1.f);
}
} // namespace

void ScrollRect::SetParts(Ref<RectTransform> content, Ref<RectTransform> window)
{
    _content = content;
    _window = window;
}

void ScrollRect::SetScrollbars(Ref<Scrollbar> horizontal, Ref<Scrollbar> vertical)
{
    const bool isOn = IsActiveAndEnabled();
    // OnDisable must still see the old bars, or they would go on moving this content. It also ends
    // a running drag.
    if (isOn)
        OnDisable();
    _bars = {horizontal, vertical};
    if (isOn)
        OnEnable();
}

RectTransform& ScrollRect::Window() const
{
    return _window ? *_window : *GetComponent<RectTransform>();
}

Rect ScrollRect::ContentArea() const
{
    const auto corners = _content->WorldCorners();
    const RectTransform& window = Window();
    const Vector2 a = window.ToLocal(Vector2(corners[0])), b = window.ToLocal(Vector2(corners[2]));
    // Sorting the two opposite corners keeps the size from going negative when the content is
    // mirrored.
    const Vector2 min = glm::min(a, b), max = glm::max(a, b);
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Vector2 ScrollRect::Overhang(Vector2 moved) const
{
    const Rect window = Window().LocalRect(), content = ContentArea();
    Vector2 result(0, 0);
    for (int axis = 0; axis < 2; ++axis)
    {
        if (!_directions[static_cast<std::size_t>(axis)] || _movement == Movement::Unrestricted)
            continue;
        // A positive low is a gap at the left or bottom, a negative high one at the right or top.
        // With a window of 0..100 and content at -20..180, a move of 30 gives low = 10, so the
        // result is -10.
        const float low = content.Min()[axis] + moved[axis] - window.Min()[axis];
        const float high = content.Max()[axis] + moved[axis] - window.Max()[axis];
        // Content that is smaller than the window stays at the left and the top.
        if (content.Size()[axis] <= window.Size()[axis])
            result[axis] = axis == 0 ? -low : -high;
        else if (low > 0)
            result[axis] = -low;
        else if (high < 0)
            result[axis] = -high;
        // Rounding leftovers must become exactly 0, because OnDrag and LateUpdate compare with 0.
        if (std::abs(result[axis]) < 0.01f)
            result[axis] = 0;
    }
    return result;
}

void ScrollRect::MoveContent(Vector2 position)
{
    const Vector2 before = _content->AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis)
        if (!_directions[static_cast<std::size_t>(axis)])
            position[axis] = before[axis];
    // Content that is held at its edge gets here without having moved, and then listeners hear
    // nothing.
    if (position == before)
        return;
    _content->SetAnchoredPosition(position);
    ShowScrollbars();
    OnScrolled();
}

Vector2 ScrollRect::NormalizedPosition() const
{
    if (!_content)
        return {0, 1};
    const Rect window = Window().LocalRect(), content = ContentArea();
    Vector2 result(0, 1);
    // A window of 0..100 and content at -50..250 hide 200, which gives 50 / 200 = 0.25. An axis on
    // which everything fits keeps the default, and content pulled over its edge gives values
    // outside 0..1.
    for (int axis = 0; axis < 2; ++axis)
        if (const float hidden = content.Size()[axis] - window.Size()[axis]; hidden > 0.01f)
            result[axis] = (window.Min()[axis] - content.Min()[axis]) / hidden;
    return result;
}

void ScrollRect::SetNormalizedPosition(Vector2 position)
{
    SetNormalizedPosition(0, position.x);
    SetNormalizedPosition(1, position.y);
}

void ScrollRect::SetNormalizedPosition(int axis, float position)
{
    if (!_content)
        return;
    RectTransform::ForceUpdate(); // the content may have grown in this frame
    _velocity[axis] = 0;
    const float hidden = ContentArea().Size()[axis] - Window().Size()[axis];
    if (hidden <= 0.01f)
        return;
    Vector2 place = _content->AnchoredPosition();
    // Going from 0.25 to 0.75 with 200 hidden moves the content by -100.
    place[axis] += (NormalizedPosition()[axis] - position) * hidden;
    _content->SetAnchoredPosition(place);
    // Keeps LateUpdate from taking this jump for the speed of a drag.
    _last = place;
    ShowScrollbars();
}

void ScrollRect::ShowScrollbars()
{
    const Vector2 position = NormalizedPosition(), content = ContentArea().Size(), window = Window().Size();
    for (int axis = 0; axis < 2; ++axis)
        if (const Ref<Scrollbar>& bar = _bars[static_cast<std::size_t>(axis)])
        {
            bar->SetHandleSize(content[axis] > 0 ? window[axis] / content[axis] : 1);
            // SetValue is silent by default, so the bars don't call MoveByBar in return.
            bar->SetValue(position[axis]);
        }
}

void ScrollRect::MoveByBar(int axis, float value)
{
    SetNormalizedPosition(axis, value);
    OnScrolled();
}

void ScrollRect::OnPointerDown(PointerData&)
{
    _velocity = {0, 0}; // a finger stops it
}

void ScrollRect::OnBeginDrag(PointerData& pointer)
{
    if (!_content || pointer.button != MouseButton::Left)
        return;
    _isDragging = true;
    _velocity = {0, 0};
    // Starts before the movement that came with this event, so that it counts too.
    _pointerStart = Window().ToLocal(pointer.position - pointer.delta);
    _contentStart = _last = _content->AnchoredPosition();
}

void ScrollRect::OnDrag(PointerData& pointer)
{
    if (!_isDragging || !_content || pointer.button != MouseButton::Left)
        return;
    // Measured from the start of the drag instead of step by step, so the content meets the finger
    // again when that returns from beyond an edge.
    Vector2 position = _contentStart + Window().ToLocal(pointer.position) - _pointerStart;
    const Vector2 overhang = Overhang(position - _content->AnchoredPosition());
    position += overhang;
    // The content is now back at its edge, and Rubber lets a part of the pull through again.
    if (_movement == Movement::Elastic)
        for (int axis = 0; axis < 2; ++axis)
            if (overhang[axis] != 0)
                position[axis] -= Rubber(overhang[axis], std::max(Window().Size()[axis], 1.f));
    MoveContent(position);
}

void ScrollRect::OnEndDrag(PointerData& pointer)
{
    if (pointer.button == MouseButton::Left)
        _isDragging = false;
}

void ScrollRect::OnScroll(PointerData& pointer)
{
    if (!_content)
        return;
    Vector2 step(pointer.scroll.x, -pointer.scroll.y);
    // Without the vertical direction, the vertical wheel scrolls sideways, unless there is a
    // sideways step already.
    if (!_directions[1])
        step = {step.x != 0 ? step.x : step.y, 0};
    Vector2 position = _content->AnchoredPosition() + step * _wheelStep;
    // The wheel stops at the edge, even with Elastic.
    position += Overhang(position - _content->AnchoredPosition());
    _velocity = {0, 0};
    MoveContent(position);
}

void ScrollRect::OnEnable()
{
    if (_bars[0])
        _bars[0]->OnValueChanged.Add(this, &ScrollRect::MoveByHorizontal);
    if (_bars[1])
        _bars[1]->OnValueChanged.Add(this, &ScrollRect::MoveByVertical);
}

void ScrollRect::OnDisable()
{
    _bars[0].Remove(&Scrollbar::OnValueChanged, this, &ScrollRect::MoveByHorizontal);
    _bars[1].Remove(&Scrollbar::OnValueChanged, this, &ScrollRect::MoveByVertical);
    _isDragging = false;
    _velocity = {0, 0};
}

void ScrollRect::LateUpdate()
{
    const float seconds = Time::UnscaledDeltaTime();
    if (!_content || seconds <= 0)
        return;
    if (_isDragging)
    {
        const Vector2 position = _content->AnchoredPosition();
        // Smooths the speed over several frames: at 60 frames a second a sixth of the new speed is
        // mixed in, and from 0.1 seconds a frame all of it.
        if (_inertia)
            _velocity = Math::Lerp(_velocity, (position - _last) / seconds, std::min(seconds * 10, 1.f));
        _last = position;
        return;
    }
    const Vector2 overhang = Overhang();
    if (overhang == Vector2(0, 0) && _velocity == Vector2(0, 0))
    {
        ShowScrollbars(); // the content may have changed its size
        return;
    }
    Vector2 position = _content->AnchoredPosition();
    for (int axis = 0; axis < 2; ++axis)
        if (_movement == Movement::Elastic && overhang[axis] != 0)
        {
            const float target = position[axis] + overhang[axis];
            position[axis] = Math::SmoothDamp(position[axis], target, _velocity[axis], _elasticity, seconds);
            // Ends the spring with an exact hit, so that the next frame finds the content at rest.
            if (std::abs(target - position[axis]) < 0.1f)
            {
                position[axis] = target;
                _velocity[axis] = 0;
            }
        }
        else
        {
            // The power makes the loss independent of the frame rate: a speed of 1000 is 135 after
            // one second, in however many frames.
            _velocity[axis] *= _inertia ? std::pow(_deceleration, seconds) : 0;
            if (std::abs(_velocity[axis]) < 1)
                _velocity[axis] = 0;
            position[axis] += _velocity[axis] * seconds;
        }
    // Elastic content may run past its edge here, and the spring takes over in the next frame.
    if (_movement == Movement::Clamped)
        position += Overhang(position - _content->AnchoredPosition());
    MoveContent(position);
}

void ScrollRect::Describe(Fields& fields)
{
    fields("content", _content);
    fields("window", _window);
    fields("horizontalBar", _bars[0]);
    fields("verticalBar", _bars[1]);
    fields("horizontal", _directions[0]);
    fields("vertical", _directions[1]);
    fields("movement", _movement);
    fields("elasticity", _elasticity);
    fields("inertia", _inertia);
    fields("deceleration", _deceleration);
    fields("wheelStep", _wheelStep);
    fields("onScrolled", OnScrolled);
}
