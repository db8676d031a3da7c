#pragma once

#include "engine/ui/Graphic.h"

// An icon or picture by its name; without a name, a box that can have round corners, a border and a second colour at
// its bottom. It can be filled in part, as in bars and clocks.
class Image : public Graphic, public ILayoutElement
{
public:
    NAMED_ENUM_IN_CLASS(Fill, Whole, Horizontal, Vertical, Radial)

    const std::string& Sprite() const { return _sprite; }
    void SetSprite(std::string_view name);
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount); // clamped to 0..1
    Fill FillMethod() const { return _fill; }
    // From the left, from the bottom, or clockwise from the top; reversed: the other way.
    void SetFillMethod(Fill method, bool isReversed = false);
    void SetBorderColor(const Color& color) { _borderColor = color; }

    void Paint(const Brush& brush) override;
    LayoutSize WantedSize(int) override { return {0, _sprite.empty() ? -1.f : 64.f}; }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void PaintTiles(const Brush& brush, const ::Rect& area, const Color& color) const;

    std::string _sprite;
    Fill _fill = Fill::Whole;
    bool _fillReversed = false;
    float _fillAmount = 1;
    float _radius = 0;
    float _border = 0;
    Color _borderColor{0, 0, 0, 1};
    bool _gradient = false;
    Color _bottomColor;   // for a gradient from its own colour to this one
    float _ringWidth = 0; // of a radial fill; 0 is a full pie
    bool _preserveAspect = true;
    float _tileSize = 0; // fills the area with sprites of this size, from the lower left; 0: a single one
};
