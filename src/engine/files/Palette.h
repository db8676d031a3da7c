#pragma once

#include "engine/Application.h"
#include "engine/math/Vectors.h"

// The colours that data can name, from data/palette.json: {"sand": "#f3e7cf"}. Wherever data tells a colour it may say
// "sand", "sand/0.5" (half as opaque), "#f3e7cf" or "#f3e7cf80"; texts do so in their <color=sand> marks.
class Palette : public System
{
public:
    Palette();
    // False, and the colour as it was, if this is none.
    static bool Find(std::string_view text, Color& color);

private:
    static bool Parse(std::string_view text, Color& color); // "#…"
    std::map<std::string, Color, std::less<>> _colors;
};
