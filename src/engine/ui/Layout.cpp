/*
 * Sizes and places child elements one axis at a time, where axis 0 is x and 1 is y. A group
 * collects its children, sums up what they want in WantedSize, and in Arrange hands positions to
 * PlaceChild, which writes them into the child's RectTransform. Setters, and Describe when it
 * reads, arrange nothing themselves; they mark the element through Ui::MarkLayout. The results
 * depend on the current size of the group's own rectangle, so that size has to be settled on an
 * axis before Arrange runs for it.
 */
#include "engine/ui/Layout.h"

#include "engine/math/Math.h"

REGISTER_TYPE(HorizontalLayoutGroup)
REGISTER_TYPE(VerticalLayoutGroup)
REGISTER_TYPE(GridLayoutGroup)
REGISTER_TYPE(ContentSizeFitter)
REGISTER_TYPE(LayoutElement)

namespace
{
// Does nothing while the object is inactive in the hierarchy or has no RectTransform.
void MarkElement(const Component& component)
{
    if (component.GetGameObject().IsActiveInHierarchy())
        if (const auto rect = component.GetComponent<RectTransform>())
            Ui::MarkLayout(*rect);
}

template <class T>
T& At(std::array<T, 2>& pair, int axis)
{
    return pair[static_cast<std::size_t>(axis)];
}
template <class T>
const T& At(const std::array<T, 2>& pair, int axis)
{
    return pair[static_cast<std::size_t>(axis)];
}
} // namespace

// ---- LayoutGroup ----

void LayoutGroup::Mark()
{
    MarkElement(*this);
}

void LayoutGroup::SetPadding(float left, float right, float top, float bottom)
{
    _left = left;
    _right = right;
    _top = top;
    _bottom = bottom;
    Mark();
}

// Refills one member vector at each call and returns a reference to it, so a call inside a loop
// over the result would pull the list from under that loop.
const std::vector<Ref<RectTransform>>& LayoutGroup::Children()
{
    _children.clear();
    const Transform& transform = GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i)
    {
        const GameObject& child = transform.Child(i)->GetGameObject();
        const auto element = child.GetComponent<LayoutElement>();
        // A disabled LayoutElement has no say here: its child takes part in the layout even if the
        // ignore flag is set.
        if (child.IsActiveSelf() && !(element && element->IsEnabled() && element->IgnoresLayout()))
            if (const auto rect = child.GetComponent<RectTransform>())
                _children.push_back(rect);
    }
    return _children;
}

float LayoutGroup::AlignmentOn(int axis) const
{
    // Relies on the enumeration running row by row, three to a row. Value 5 gives 5 % 3 = 2, so 1
    // (right) on x, and 5 / 3 = 1, so 0.5 (middle) on y.
    const int place = static_cast<int>(_alignment);
    return static_cast<float>(axis == 0 ? place % 3 : place / 3) / 2;
}

void LayoutGroup::PlaceChild(RectTransform& child, int axis, float position, float size) const
{
    // A negative size means that the child keeps its own.
    if (size >= 0)
        child.SetSize(axis, size);
    Vector2 min = child.AnchorMin(), max = child.AnchorMax();
    // Positions count from the left and the top edge. As y runs up, the top is anchor 1.
    const float edge = axis == 0 ? 0 : 1;
    if (min[axis] != edge || max[axis] != edge)
    {
        // Moving the anchors together changes the size, because the size delta is kept. A child
        // stretched over 300 units with a delta of -20 is 280 long and would become -20, so the
        // old size is put back.
        const Vector2 before = child.Size();
        min[axis] = max[axis] = edge;
        child.SetAnchors(min, max);
        child.SetSize(before);
    }
    Vector2 place = child.AnchoredPosition();
    const float pivot = child.Pivot()[axis], length = child.Size()[axis];
    // Converts the near edge to the pivot. With padding 10, position 50, length 100 and pivot 0.5,
    // x becomes 110 and y becomes -110, since down is negative.
    place[axis] = axis == 0 ? _left + position + length * pivot : -(_top + position + length * (1 - pivot));
    child.SetAnchoredPosition(place);
}

void LayoutGroup::Describe(Fields& fields)
{
    fields("paddingLeft", _left);
    fields("paddingRight", _right);
    fields("paddingTop", _top);
    fields("paddingBottom", _bottom);
    fields("alignment", _alignment);
    if (fields.IsReading())
        Mark();
}

// ---- LinearLayoutGroup ----

void LinearLayoutGroup::SetSpacing(float spacing)
{
    _spacing = spacing;
    Mark();
}

void LinearLayoutGroup::SetExpand(bool width, bool height)
{
    _expand = {width, height};
    Mark();
}

// A child whose size isn't controlled reports its current size as both minimum and preferred, so
// the shrinking in ArrangeAlong leaves it as it is.
LayoutSize LinearLayoutGroup::ChildSize(const RectTransform& child, int axis) const
{
    LayoutSize size{child.Size()[axis], child.Size()[axis], 0};
    if (At(_control, axis))
        size = Ui::WantedSize(child, axis);
    // Expanding gives a weight of at least 1 to children that ask for no extra room; larger
    // weights stay.
    if (At(_expand, axis))
        size.flexible = std::max(size.flexible, 1.f);
    return size;
}

// Along the main axis the children's sizes add up; across it the largest one counts.
LayoutSize LinearLayoutGroup::WantedSize(int axis)
{
    LayoutSize total{0, 0, 0};
    const auto& children = Children();
    for (const Ref<RectTransform>& child : children)
    {
        const LayoutSize size = ChildSize(*child, axis);
        if (axis == _mainAxis)
            total = {total.min + size.min, total.preferred + size.preferred, total.flexible + size.flexible};
        else
            total = {
                std::max(total.min, size.min), std::max(total.preferred, size.preferred),
                std::max(total.flexible, size.flexible)};
    }
    // Three children with spacing 10 and padding 5 on both sides add 10 + 20 = 30. The check for
    // an empty list keeps the unsigned size() - 1 from wrapping round. The flexible part is a
    // weight, not a length, so it gets no gaps.
    const float gaps =
        Padding(axis) +
        (axis == _mainAxis && !children.empty() ? _spacing * static_cast<float>(children.size() - 1) : 0);
    return {total.min + gaps, total.preferred + gaps, total.flexible};
}

void LinearLayoutGroup::Arrange(int axis)
{
    axis == _mainAxis ? ArrangeAlong() : ArrangeAcross();
}

void LinearLayoutGroup::ArrangeAlong()
{
    // The total contains padding and gaps, so it is compared with the full size of the rectangle,
    // not with its inner part.
    const LayoutSize total = WantedSize(_mainAxis);
    const float room = Rect().Size()[_mainAxis];
    // With too little room, all children shrink evenly towards their least size; with too much, the flexible ones grow.
    const float share = Math::InverseLerp(total.min, total.preferred, room);
    const float surplus = std::max(room - total.preferred, 0.f);
    // Flexible children use up the surplus, so they start at the edge. Otherwise the whole row is
    // shifted: a surplus of 100 with middle alignment starts at 50.
    float position = total.flexible > 0 ? 0 : surplus * AlignmentOn(_mainAxis);
    for (const Ref<RectTransform>& child : Children())
    {
        const LayoutSize size = ChildSize(*child, _mainAxis);
        // A surplus of 90 shared by weights 1 and 2 gives 30 and 60.
        const float extra = total.flexible > 0 ? surplus * size.flexible / total.flexible : 0;
        // With totals of 100 minimum and 200 preferred, a room of 150 gives a share of 0.5, and a
        // child that wants 20 to 60 gets 40. If both totals are equal there is no range to blend
        // over, so the preferred size is used.
        float length = total.min < total.preferred ? Math::Lerp(size.min, size.preferred, share) : size.preferred;
        if (At(_control, _mainAxis))
        {
            length += extra;
            PlaceChild(*child, _mainAxis, position, length);
        }
        else // the child keeps its size and gets more room around it
        {
            // The alignment decides which side of the child the extra room falls on; adding it to
            // the length afterwards moves the next child along.
            PlaceChild(*child, _mainAxis, position + extra * AlignmentOn(_mainAxis));
            length += extra;
        }
        position += length + _spacing;
    }
}

void LinearLayoutGroup::ArrangeAcross()
{
    const int axis = 1 - _mainAxis;
    const float room = std::max(Rect().Size()[axis] - Padding(axis), 0.f);
    for (const Ref<RectTransform>& child : Children())
    {
        const LayoutSize size = ChildSize(*child, axis);
        // The minimum wins over the room, so a child may stick out: with room 80 and minimum 90 it
        // gets 90, and middle alignment places it at -5. A flexible child fills the room, others
        // stop at their preferred size.
        const float length = !At(_control, axis) ? size.preferred
                             : size.flexible > 0 ? std::max(room, size.min)
                                                 : std::max(std::min(size.preferred, room), size.min);
        const float position = (room - length) * AlignmentOn(axis);
        PlaceChild(*child, axis, position, At(_control, axis) ? length : -1);
    }
}

void LinearLayoutGroup::Describe(Fields& fields)
{
    // The base marks the layout when reading, so no second mark is needed here.
    LayoutGroup::Describe(fields);
    fields("spacing", _spacing);
    fields("controlWidth", _control[0]);
    fields("controlHeight", _control[1]);
    fields("expandWidth", _expand[0]);
    fields("expandHeight", _expand[1]);
}

// ---- GridLayoutGroup ----

void GridLayoutGroup::SetCells(Vector2 size, Vector2 spacing)
{
    _cellSize = size;
    _spacing = spacing;
    Mark();
}

int GridLayoutGroup::LineLength() const
{
    if (_columns > 0)
        return _columns;
    const int axis = MainAxis();
    // At least 1, so that cells without size can't cause a division by zero.
    const float step = std::max(_cellSize[axis] + _spacing[axis], 1.f);
    // One spacing is added because n cells have n - 1 gaps: 320 units with cells of 100 and
    // spacing 10 give 330 / 110 = 3. The 0.01 keeps rounding from losing a cell that just fits.
    // The result is at least 1 in this branch, as callers divide by it.
    return std::max(Math::Floor((Rect().Size()[axis] - Padding(axis) + _spacing[axis] + 0.01f) / step), 1);
}

LayoutSize GridLayoutGroup::WantedSize(int axis)
{
    const int count = static_cast<int>(Children().size()), line = LineLength();
    // The limit at 0 matters without cells, when the formula would leave minus one spacing.
    const auto length = [&](int cells)
    {
        return Padding(axis) +
               std::max(static_cast<float>(cells) * (_cellSize[axis] + _spacing[axis]) - _spacing[axis], 0.f);
    };
    // Without a fixed number of columns, the grid can shrink to a single cell per line but prefers
    // all children in one line.
    if (axis == MainAxis())
        return {length(_columns > 0 ? _columns : 1), length(_columns > 0 ? _columns : count), 0};
    // Rounds up, so 7 children at 3 per line need 3 lines. Unless the columns are fixed, this
    // depends on the current size along the main axis.
    const int lines = (count + line - 1) / line;
    return {length(lines), length(lines), 0};
}

void GridLayoutGroup::Arrange(int axis)
{
    const auto& children = Children();
    const int count = static_cast<int>(children.size()), line = LineLength();
    const bool isMain = axis == MainAxis();
    // A line that isn't full counts with the cells it really has, so two children in a grid with
    // room for five are still centred as a pair.
    const int cells = isMain ? std::min(line, count) : (count + line - 1) / line;
    const float used = static_cast<float>(cells) * (_cellSize[axis] + _spacing[axis]) - _spacing[axis];
    const float start = std::max(Rect().Size()[axis] - Padding(axis) - used, 0.f) * AlignmentOn(axis);
    for (int i = 0; i < count; ++i)
    {
        const int cell = isMain ? i % line : i / line;
        PlaceChild(
            *children[static_cast<std::size_t>(i)], axis,
            start + static_cast<float>(cell) * (_cellSize[axis] + _spacing[axis]), _cellSize[axis]);
    }
}

void GridLayoutGroup::Describe(Fields& fields)
{
    LayoutGroup::Describe(fields);
    fields("cellSize", _cellSize);
    fields("spacing", _spacing);
    fields("columns", _columns);
    fields("fillsDown", _fillsDown);
}

// ---- ContentSizeFitter, LayoutElement ----

void ContentSizeFitter::Arrange(int axis)
{
    // Sets the size on the axes chosen in _fit and leaves the others alone.
    if (const auto rect = GetComponent<RectTransform>(); rect && At(_fit, axis))
        rect->SetSize(axis, Ui::WantedSize(*rect, axis).preferred);
}

void ContentSizeFitter::OnEnable()
{
    MarkElement(*this);
}

void ContentSizeFitter::Describe(Fields& fields)
{
    fields("fitWidth", _fit[0]);
    fields("fitHeight", _fit[1]);
    if (fields.IsReading())
        MarkElement(*this);
}

void LayoutElement::SetWanted(int axis, const LayoutSize& size)
{
    At(_sizes, axis) = size;
    Mark();
}

void LayoutElement::Mark()
{
    MarkElement(*this);
}

void LayoutElement::Describe(Fields& fields)
{
    // The sizes of the two axes are flat fields in the data: index 0 is the width, 1 the height.
    fields("ignoreLayout", _ignoreLayout);
    fields("minWidth", _sizes[0].min);
    fields("minHeight", _sizes[1].min);
    fields("preferredWidth", _sizes[0].preferred);
    fields("preferredHeight", _sizes[1].preferred);
    fields("flexibleWidth", _sizes[0].flexible);
    fields("flexibleHeight", _sizes[1].flexible);
    if (fields.IsReading())
        Mark();
}
