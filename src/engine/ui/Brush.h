#pragma once

#include "engine/render/Picture.h"
#include "engine/ui/RectTransform.h"

// Draws an element: converts its coordinates (units of the canvas, from the pivot, y up) to those of the list, so that
// texts and edges are sharp at any scale.
class Brush
{
public:
    Brush(Render::UiList& list, const RectTransform& rect, const Rect& clip, float alpha, const Color& tint);

    bool IsVisible() const { return _scale > 0; }
    const Rect& Area() const { return _area; } // the element's rectangle
    float Scale() const { return _scale; }     // pixels per unit
    Render::UiList& List() const { return _list; }
    Vector2 Place(Vector2 point) const;
    // Rounded to whole pixels, unless the element is rotated.
    Render::Rectangle Place(const Rect& area) const;
    Color Tinted(const Color& color) const;
    // Everything drawn from now on shows only inside the area. Doesn't work for rotated elements.
    void Cut(const Rect& area) const;

private:
    Render::UiList& _list;
    Rect _area;
    Color _tint;
    Vector2 _offset{0, 0};
    float _scale = 0;
    bool _isUpright = false;
};
