#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/GameObject.h"

// The rectangle of a UI element. Every object under a Canvas has one.
//
// It places its object's ordinary Transform, so both always agree. World space of the UI is the screen: one unit is a
// pixel, the origin is the lower left corner, y runs up. The Transform's position is the pivot: the local position of a
// child is measured from its parent's pivot, and local zero puts one pivot on the other. Either can move an element;
// only the Transform rotates and scales it.
//
// The anchors are shares of the parent's rectangle. If they differ, the element grows with its parent. Sizes and
// anchored positions are in units of the canvas, which scales them to pixels.
//
// Data may name the anchor in words, before the position and size: "anchor": "top left". A side or corner is also the
// pivot; with "wide", "high" or "fill" the element grows with the parent, and the size is added to the parent's.
class RectTransform : public Component
{
public:
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; } // as a share of its rectangle
    // Its size minus that of the rectangle between the anchors.
    Vector2 SizeDelta() const { return _sizeDelta; }
    // From the anchors to the pivot.
    Vector2 AnchoredPosition() const;
    void SetAnchors(Vector2 min, Vector2 max); // keeps anchored position and size delta
    void SetPivot(Vector2 pivot);
    void SetSizeDelta(Vector2 sizeDelta);
    void SetAnchoredPosition(Vector2 position);
    void SetOffsets(Vector2 min, Vector2 max); // from the lower and the upper anchor to its corners
    // Fills the parent except for a margin.
    void Stretch(float margin = 0);
    // Sets the real size, whatever the anchors are.
    void SetSize(Vector2 size);
    void SetSize(int axis, float size); // 0 is x

    Vector2 Size() const { return _size; }
    Rect LocalRect() const { return {-_size.x * _pivot.x, -_size.y * _pivot.y, _size.x, _size.y}; }
    // From the lower left corner, clockwise.
    std::array<Vector3, 4> WorldCorners() const;
    // The upright rectangle around the element, in pixels.
    Rect WorldRect() const;
    bool Contains(Vector2 screenPoint) const;
    Vector2 ToLocal(Vector2 screenPoint) const; // measured from the pivot
    Ref<RectTransform> ParentRect() const;

    // Updates all layouts now instead of at the end of the frame.
    static void ForceUpdate();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged(KeepWorld keep) override;
    void OnChildrenChanged() override;
    void Describe(Fields& fields) override;

private:
    friend class Canvas;
    friend class Ui;
    enum class Children
    {
        IfChanged,
        All,
    };
    // Works out its size and place from the parent's, then those of the children.
    void Place(Children children = Children::IfChanged);
    void PlaceChildren(Children children);
    void Move(Vector2 anchoredPosition);
    void SetAnchor(std::string_view words);
    void SetScreen(Vector2 size, float scale); // for a canvas that isn't inside another one

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _sizeDelta{100, 100};
    Vector2 _size{100, 100};
    Vector2 _anchor{0, 0};   // the place of anchored position zero, from the parent's pivot
    Vector2 _anchored{0, 0}; // exact while the Transform is still at _placed
    Vector2 _placed{0, 0};
    bool _isScreen = false;
    bool _isSettled = false;
    bool _isLayoutQueued = false;
};
