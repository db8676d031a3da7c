/*
 * Works out a UI element's size and pivot position from its parent's rectangle and writes the
 * position into the ordinary Transform. Place does the calculation, Move writes the result, and
 * PlaceChildren carries changes down the tree. Because other code may move the Transform directly,
 * _placed remembers the last position written here, and AnchoredPosition compares the two. Changes
 * of size or hierarchy also mark the element for layout.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/Ui.h"

REGISTER_TYPE(RectTransform, -1000)

Vector2 RectTransform::AnchoredPosition() const
{
    // While the Transform is still where Move put it, the stored value is returned without
    // rounding errors. Otherwise something else moved it, and the position is derived from the
    // Transform.
    const Vector2 position(GetTransform().LocalPosition());
    return position == _placed ? _anchored : position - _anchor;
}

void RectTransform::Move(Vector2 anchoredPosition)
{
    _anchored = anchoredPosition;
    _placed = _anchor + anchoredPosition;
    Transform& transform = GetTransform();
    // Keeps z, which the rectangle doesn't control.
    const Vector3 before = transform.LocalPosition();
    if (Vector2(before) != _placed)
        transform.SetLocalPosition({_placed, before.z});
}

Ref<RectTransform> RectTransform::ParentRect() const
{
    const Ref<Transform> parent = GetTransform().Parent();
    return parent ? parent->GetGameObject().GetComponent<RectTransform>() : nullptr;
}

void RectTransform::Place(Children children)
{
    if (_isScreen)
        return;
    // Must be read before _anchor changes, since it may be derived from the old one.
    const Vector2 anchored = AnchoredPosition();
    const Ref<RectTransform> parent = ParentRect();
    const Rect outer = parent ? parent->LocalRect() : Rect{};
    const Vector2 size = outer.Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    // In a parent 400 wide with pivot 0.5, the left edge is at -200. Anchors 0 and 1 with an own
    // pivot of 0.5 give -200 + 400 * 0.5 = 0, and a size delta of -20 gives a width of 380.
    _anchor = outer.Min() + outer.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
    Move(anchored);
    const bool isResized = std::exchange(_size, size) != size;
    if (isResized)
        Ui::MarkLayout(*this);
    // Children depend on this rectangle's size and pivot, not on its position, so a mere move
    // needn't reach them.
    if (isResized || children == Children::All)
        PlaceChildren(children);
}

void RectTransform::PlaceChildren(Children children)
{
    // After one full pass over the children, Awake needn't repeat it.
    _isSettled = _isSettled || children == Children::All;
    const Transform& transform = GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i)
        if (const auto child = transform.Child(i)->GetGameObject().GetComponent<RectTransform>())
            child->Place(children);
}

void RectTransform::SetScreen(Vector2 size, float scale)
{
    _isScreen = true;
    _size = size;
    // Puts the lower left corner at the origin, whatever the pivot is.
    GetTransform().SetLocalPosition({size * scale * _pivot, 0});
    GetTransform().SetLocalScale({scale, scale, scale});
    PlaceChildren(Children::All);
    Ui::MarkLayout(*this);
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max)
{
    _anchorMin = min;
    _anchorMax = max;
    Place();
}

void RectTransform::SetPivot(Vector2 pivot)
{
    if (pivot == _pivot)
        return;
    _pivot = pivot;
    Place();
    // A new pivot shifts the local rectangle without resizing it, so Place alone wouldn't reach
    // the children.
    PlaceChildren(Children::IfChanged);
}

void RectTransform::SetSizeDelta(Vector2 sizeDelta)
{
    if (sizeDelta == _sizeDelta)
        return;
    _sizeDelta = sizeDelta;
    Place();
}

void RectTransform::SetAnchoredPosition(Vector2 position)
{
    Move(position);
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max)
{
    // Offsets 10 and -10 with pivot 0.5 give a size delta of -20 and a position of 10 - 20 * 0.5 =
    // 0.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + (max - min) * _pivot);
}

void RectTransform::Stretch(float margin)
{
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({margin, margin}, {-margin, -margin});
}

void RectTransform::SetSize(Vector2 size)
{
    // _size - _sizeDelta is the span between the anchors. At size 380 and delta -20 the span is
    // 400, so a wanted size of 300 needs a delta of -100.
    SetSizeDelta(_sizeDelta + size - _size);
}

void RectTransform::SetSize(int axis, float size)
{
    Vector2 wanted = _size;
    wanted[axis] = size;
    SetSize(wanted);
}

std::array<Vector3, 4> RectTransform::WorldCorners() const
{
    const Rect rect = LocalRect();
    const Vector2 min = rect.Min(), max = rect.Max();
    const Transform& transform = GetTransform();
    return {
        transform.TransformPoint({min, 0}), transform.TransformPoint({min.x, max.y, 0}),
        transform.TransformPoint({max, 0}), transform.TransformPoint({max.x, min.y, 0})};
}

Rect RectTransform::WorldRect() const
{
    const auto corners = WorldCorners();
    Vector2 min(corners[0]), max(corners[0]);
    for (const Vector3& corner : corners)
    {
        min = glm::min(min, Vector2(corner));
        max = glm::max(max, Vector2(corner));
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Vector2 RectTransform::ToLocal(Vector2 screenPoint) const
{
    // Solves for the local point with Cramer's rule, using just x and y of the matrix. At scale 2
    // without rotation the area is 4, and an offset of (10, 6) gives (5, 3).
    const Matrix4& world = GetTransform().LocalToWorld();
    const Vector2 x(world[0]), y(world[1]), point = screenPoint - Vector2(world[3]);
    const float area = x.x * y.y - x.y * y.x;
    if (std::abs(area) < 1e-12f)
        return {std::numeric_limits<float>::infinity(), 0}; // an element squeezed to a line can't be touched
    return Vector2(point.x * y.y - point.y * y.x, x.x * point.y - x.y * point.x) / area;
}

bool RectTransform::Contains(Vector2 screenPoint) const
{
    return LocalRect().Contains(ToLocal(screenPoint));
}

void RectTransform::ForceUpdate()
{
    Ui::Current().UpdateLayout();
}

void RectTransform::Awake()
{
    if (!_isSettled)
        Place(Children::All);
}

void RectTransform::OnEnable()
{
    Place();
    Ui::MarkTree();
    Ui::MarkLayout(*this);
}

void RectTransform::OnDisable()
{
    Ui::MarkTree();
    if (const Ref<RectTransform> parent = ParentRect())
        Ui::MarkLayout(*parent); // the parent closes the gap
}

void RectTransform::OnParentChanged(KeepWorld keep)
{
    // Read first, because Place moves the Transform.
    const Vector2 position(GetTransform().LocalPosition());
    const bool isNewAndPlaced = !_isSettled && position != _placed; // a copy made for a certain place
    if (keep == KeepWorld::Yes || isNewAndPlaced)
    {
        Place(Children::All);
        // Place has found the anchor under the new parent; this returns the element to its old
        // local position relative to it.
        Move(position - _anchor);
    }
    else
        Place(Children::All);
    Ui::MarkTree();
    Ui::MarkLayout(*this);
}

void RectTransform::OnChildrenChanged()
{
    Ui::MarkTree();
    Ui::MarkLayout(*this);
}

void RectTransform::SetAnchor(std::string_view words)
{
    // Looks for words anywhere in the text, so their order doesn't matter. "top wide" gives pivot
    // (0.5, 1), anchors (0, 1) and (1, 1), and a width delta of 0.
    const auto has = [words](std::string_view word) { return words.find(word) != words.npos; };
    const bool isWide = has("wide") || has("fill"), isHigh = has("high") || has("fill");
    _pivot = {has("left") ? 0.f : has("right") ? 1.f : 0.5f, has("bottom") ? 0.f : has("top") ? 1.f : 0.5f};
    _anchorMin = {isWide ? 0 : _pivot.x, isHigh ? 0 : _pivot.y};
    _anchorMax = {isWide ? 1 : _pivot.x, isHigh ? 1 : _pivot.y};
    _sizeDelta = {isWide ? 0 : _sizeDelta.x, isHigh ? 0 : _sizeDelta.y};
}

void RectTransform::Describe(Fields& fields)
{
    std::string anchor;
    fields("anchor", anchor);
    // The words come first, so that the explicit fields below can override what they set.
    if (fields.IsReading() && !anchor.empty())
    {
        SetAnchor(anchor);
        Place();
        Move({0, 0});
    }
    fields("anchorMin", _anchorMin);
    fields("anchorMax", _anchorMax);
    fields("pivot", _pivot);
    Vector2 position = AnchoredPosition();
    fields("anchoredPosition", position);
    fields("sizeDelta", _sizeDelta);
    if (!fields.IsReading())
        return;
    // Stores the position read from data before Place, which keeps the anchored position while it
    // moves the anchor.
    Move(position);
    Place();
    // The pivot may have changed while the size did not.
    PlaceChildren(Children::IfChanged);
}
