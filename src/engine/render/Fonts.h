#pragma once

#include <string_view>
#include <vector>

// Measures text exactly as it is drawn, without a window. A text's size is the height of its line in pixels.
// A character that the font lacks shows as "?".
namespace Render
{

// The width of the longest line.
float TextWidth(std::string_view utf8, float size, bool bold = false);
float LineHeight(float size);
// Whether the font has every character of it.
bool CanDraw(std::string_view utf8, bool bold = false);

// Breaks at "\n" and, where a line would be wider than `width`, at spaces; a word that is too long alone is cut.
// The lines are parts of `utf8` and are valid as long as it is; the vector is emptied first and can be reused.
void WrapText(std::string_view utf8, float size, float width, std::vector<std::string_view>& lines, bool bold = false);

} // namespace Render
