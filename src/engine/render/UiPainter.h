#pragma once

#include "engine/render/Icons.h"
#include "engine/render/Picture.h"

#include <memory>

namespace Render
{

// Draws a UiList into the bound frame buffer. Glyphs and icons are drawn once and kept in one texture.
class UiPainter
{
public:
    UiPainter();
    ~UiPainter();

    void AddIcons(Icons icons);
    void Draw(const UiList& ui, int width, int height);

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

} // namespace Render
