#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// The characters of the two font files, for measuring and for drawing.
namespace Render
{

// Takes the next character off the front of a text that isn't empty. Broken UTF-8 reads as "?".
uint32_t TakeCharacter(std::string_view& utf8);

// How far a character moves the pen, for a line 1 high.
float Advance(uint32_t character, bool bold);

struct GlyphImage
{
    int left = 0, top = 0; // from the pen and the top of the line
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;
};

// `shift` is the pen's distance from a whole pixel.
GlyphImage DrawGlyph(uint32_t character, bool bold, float size, float shift);

} // namespace Render
