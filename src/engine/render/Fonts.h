#pragma once

#include <string_view>

// Measures text exactly as it is drawn, without a window. A text's size is the height of its line in pixels.
// A character that the font lacks shows as "?".
namespace Render
{

// The width of the longest line.
float TextWidth(std::string_view utf8, float size, bool bold = false);
// Whether the font has all characters of the text.
bool CanDraw(std::string_view utf8, bool bold = false);

} // namespace Render
