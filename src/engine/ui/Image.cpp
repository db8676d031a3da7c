/*
 * Draws a sprite, a grid of sprite tiles, a pie or ring, or a box, whichever the fields select.
 * Paint first settles the area, then cuts it for a straight fill, and after that takes the first
 * matching kind: tiles, single sprite, radial shape, plain box. The area is in canvas units until
 * brush.Place converts it, so radius, border and ring width are multiplied by the brush's scale
 * too.
 */
#include "engine/ui/Image.h"

#include "engine/math/Math.h"
#include "engine/ui/Brush.h"

REGISTER_TYPE(Image)

void Image::SetSprite(std::string_view name)
{
    if (_sprite != name)
        _sprite = name;
}

void Image::SetFillAmount(float amount)
{
    _fillAmount = Math::Clamp01(amount);
}

void Image::SetFillMethod(Fill method, bool isReversed)
{
    _fill = method;
    _fillReversed = isReversed;
}

void Image::Paint(const Brush& brush)
{
    if (_fill != Fill::Whole && _fillAmount <= 0)
        return;
    ::Rect area = brush.Area();
    Render::UiList& list = brush.List();
    // Centres a square in the area: 200 x 100 becomes 100 x 100, moved 50 to the right. This comes
    // before the cut below, so that the fill amount is a share of the square and not of the whole
    // area.
    if (!_sprite.empty() && _preserveAspect && _tileSize <= 0)
    {
        const float side = std::min(area.width, area.height);
        area = {area.Center().x - side / 2, area.Center().y - side / 2, side, side};
    }

    // A straight fill draws the full shape but cuts what is visible. With a width of 200 and an
    // amount of 0.25, 50 units remain at the left, or from x + 150 if reversed.
    if (_fill == Fill::Horizontal)
        brush.Cut(
            {area.x + (_fillReversed ? area.width * (1 - _fillAmount) : 0), area.y, area.width * _fillAmount,
             area.height});
    else if (_fill == Fill::Vertical)
        brush.Cut(
            {area.x, area.y + (_fillReversed ? area.height * (1 - _fillAmount) : 0), area.width,
             area.height * _fillAmount});

    const Color color = brush.Tinted(GetColor());
    if (!_sprite.empty() && _tileSize > 0)
    {
        PaintTiles(brush, area, color);
        return;
    }
    const Render::Rectangle place = brush.Place(area);
    // The sign gives the direction. An amount of 0.25 is 90 degrees, so over a sprite the dark arc
    // starts at 90 and covers the other 270; reversed, it is -90 and -270.
    const float degrees = (_fillReversed ? -360.f : 360.f) * _fillAmount;
    const Vector2 center(place.x + place.width / 2, place.y + place.height / 2);
    const float radius = std::min(place.width, place.height) / 2;
    if (!_sprite.empty())
    {
        list.AddImage(place, _sprite, color);
        if (_fill == Fill::Radial) // darkens the rest
            list.AddArc(center, radius, degrees, (_fillReversed ? -360.f : 360.f) - degrees, {0, 0, 0, 0.6f});
        return;
    }
    if (_fill == Fill::Radial)
    {
        list.AddArc(center, radius, 0, degrees, color, _ringWidth * brush.Scale());
        return;
    }
    // A border that is wanted stays at least one pixel wide on small screens: 1 unit at scale 0.4
    // would round to 0.
    const float border = _border > 0 ? std::max(1.f, std::round(_border * brush.Scale())) : 0;
    const Render::UiList::BoxStyle style{color, _radius * brush.Scale(), border, brush.Tinted(_borderColor)};
    if (_gradient)
        list.AddGradientBox(place, style, brush.Tinted(_bottomColor));
    else
        list.AddBox(place, style);
}

void Image::PaintTiles(const Brush& brush, const ::Rect& area, const Color& color) const
{
    // The last column and row may reach over the edge, hence the cut: a width of 100 with tiles of
    // 40 starts them at 0, 40 and 80, and the third is 20 too wide.
    brush.Cut(area);
    for (float y = 0; y < area.height; y += _tileSize)
        for (float x = 0; x < area.width; x += _tileSize)
            brush.List().AddImage(brush.Place({area.x + x, area.y + y, _tileSize, _tileSize}), _sprite, color);
}

void Image::Describe(Fields& fields)
{
    Graphic::Describe(fields);
    fields("sprite", _sprite);
    fields("fillMethod", _fill);
    fields("fillReversed", _fillReversed);
    fields("fillAmount", _fillAmount);
    fields("radius", _radius);
    fields("border", _border);
    fields("borderColor", _borderColor);
    fields("gradient", _gradient);
    fields("bottomColor", _bottomColor);
    fields("ringWidth", _ringWidth);
    fields("preserveAspect", _preserveAspect);
    fields("tileSize", _tileSize);
}

void Image::Methods(MethodList& list)
{
    Graphic::Methods(list);
    list("SetFillAmount", &Image::SetFillAmount);
}
