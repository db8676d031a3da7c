/*
 * Draws an element with y up into a list with y down. The constructor keeps the scale and offset
 * of an upright element here; a turned or unevenly scaled one hands its axes and origin to the
 * list's placement instead. Place serves both cases, and Cut narrows the clip that the constructor
 * set.
 */
#include "engine/ui/Brush.h"

#include "engine/input/Screen.h"

#include <glm/geometric.hpp>

Brush::Brush(Render::UiList& list, const RectTransform& rect, const Rect& clip, float alpha, const Color& tint)
    : _list(list),
      _area(rect.LocalRect()),
      _tint(tint)
{
    const float height = Screen::Current().Size().y;
    const Matrix4& world = rect.GetTransform().LocalToWorld();
    const Vector2 x(world[0]), y(world[1]), origin(world[3].x, height - world[3].y);
    _scale = glm::length(y);
    // With either axis flattened nothing can show, so the scale becomes 0 for IsVisible and the
    // list stays untouched.
    if (_scale < 1e-4f || glm::length(x) < 1e-4f)
    {
        _scale = 0;
        return;
    }
    const float tolerance = _scale * 1e-4f;
    _isUpright =
        std::abs(x.x - _scale) < tolerance && std::abs(x.y) < tolerance && std::abs(y.x) < tolerance && y.y > 0;
    // Flips y: on a screen 720 high, a clip at y 100 with height 200 starts at 720 - 100 - 200 =
    // 420.
    _list.clip = {clip.x, height - clip.y - clip.height, clip.width, clip.height};
    _list.alpha = alpha;
    _list.placement = {};
    if (_isUpright)
        _offset = origin;
    else
        _list.placement = {Vector2(x.x, -x.y) / _scale, Vector2(-y.x, y.y) / _scale, origin};
}

Vector2 Brush::Place(Vector2 point) const
{
    return {_offset.x + point.x * _scale, _offset.y - point.y * _scale};
}

Render::Rectangle Brush::Place(const Rect& area) const
{
    Vector2 min = Place(Vector2(area.x, area.y + area.height)), max = Place(Vector2(area.x + area.width, area.y));
    if (_isUpright)
    {
        // Rounds the edges, not the size, so that neighbours sharing an edge meet without a gap.
        min = {std::round(min.x), std::round(min.y)};
        max = {std::round(max.x), std::round(max.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Color Brush::Tinted(const Color& color) const
{
    return {color.r * _tint.r, color.g * _tint.g, color.b * _tint.b, color.a};
}

void Brush::Cut(const Rect& area) const
{
    if (!_isUpright)
        return;
    const Render::Rectangle cut = Place(area), clip = _list.clip;
    const float left = std::max(cut.x, clip.x), top = std::max(cut.y, clip.y);
    const float right = std::min(cut.x + cut.width, clip.x + clip.width);
    const float bottom = std::min(cut.y + cut.height, clip.y + clip.height);
    _list.clip = {left, top, std::max(right - left, 0.f), std::max(bottom - top, 0.f)};
}
