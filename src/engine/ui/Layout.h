#pragma once

#include "engine/ui/Label.h"

// The base of layouts that place their child elements next to each other. Sizes and gaps are in units of the canvas.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController
{
public:
    void SetPadding(float left, float right, float top, float bottom);

    void OnEnable() override { Mark(); }
    void OnDisable() override { Mark(); }
    void Describe(Fields& fields) override;

protected:
    void Mark();
    RectTransform& Rect() const { return *GetComponent<RectTransform>(); }
    // The active children that don't ignore layouts.
    const std::vector<Ref<RectTransform>>& Children();
    float Padding(int axis) const { return axis == 0 ? _left + _right : _top + _bottom; }
    // 0, 0.5 or 1 for left or top, middle, and right or bottom.
    float AlignmentOn(int axis) const;
    // `position` is measured from the inner left or top edge. Without a size the child keeps its own.
    void PlaceChild(RectTransform& child, int axis, float position, float size = -1) const;

private:
    std::vector<Ref<RectTransform>> _children;
    float _left = 0, _right = 0, _top = 0, _bottom = 0;
    TextAlignment _alignment = TextAlignment::UpperLeft; // of all children together, if there is room left
};

// Arranges its children in a row or a column.
class LinearLayoutGroup : public LayoutGroup
{
public:
    void SetSpacing(float spacing);
    // Whether the children also share the remaining room.
    void SetExpand(bool width, bool height);

    LayoutSize WantedSize(int axis) override;
    void Arrange(int axis) override;
    void Describe(Fields& fields) override;

protected:
    explicit LinearLayoutGroup(int mainAxis) : _mainAxis(mainAxis) {}

private:
    LayoutSize ChildSize(const RectTransform& child, int axis) const;
    void ArrangeAlong();
    void ArrangeAcross();

    int _mainAxis;
    float _spacing = 0;
    std::array<bool, 2> _control{true, true}; // whether children get the size they want, or keep their own
    std::array<bool, 2> _expand{false, false};
};

class HorizontalLayoutGroup : public LinearLayoutGroup
{
public:
    HorizontalLayoutGroup() : LinearLayoutGroup(0) {}
};

class VerticalLayoutGroup : public LinearLayoutGroup
{
public:
    VerticalLayoutGroup() : LinearLayoutGroup(1) {}
};

// Arranges children of equal size row by row, or column by column if it fills down.
class GridLayoutGroup : public LayoutGroup
{
public:
    void SetCells(Vector2 size, Vector2 spacing);

    LayoutSize WantedSize(int axis) override;
    void Arrange(int axis) override;
    void Describe(Fields& fields) override;

private:
    int MainAxis() const { return _fillsDown ? 1 : 0; }
    int LineLength() const; // cells in a row, or in a column

    Vector2 _cellSize{100, 100}, _spacing{0, 0};
    int _columns = 0; // cells in a line; 0: as many as fit
    bool _fillsDown = false;
};

// Makes its element as big as its content wants to be.
class ContentSizeFitter : public Component, public ILayoutController
{
public:
    void Arrange(int axis) override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::array<bool, 2> _fit{false, true};
};

// Sets the size that its element wants, which overrides that of its content. Below zero: not set.
class LayoutElement : public Component, public ILayoutElement
{
public:
    void SetWanted(int axis, const LayoutSize& size);
    bool IgnoresLayout() const { return _ignoreLayout; }

    LayoutSize WantedSize(int axis) override { return _sizes[static_cast<std::size_t>(axis)]; }
    int LayoutPriority() const override { return 1; }
    void OnEnable() override { Mark(); }
    void OnDisable() override { Mark(); }
    void Describe(Fields& fields) override;

private:
    void Mark();

    std::array<LayoutSize, 2> _sizes;
    bool _ignoreLayout = false;
};
