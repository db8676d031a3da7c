#pragma once

#include "engine/Application.h"
#include "engine/math/Vectors.h"

// The colours that data can name, from data/palette.json: {"sand": "#f3e7cf"}. A colour in data may be "sand",
// "sand/0.5" (half as opaque), "#f3e7cf" or "#f3e7cf80"; texts use these in their <color=sand> marks.
class Palette : public System
{
public:
    Palette();
    // Returns false and leaves the colour as it is if the text names none.
    static bool Find(std::string_view text, Color& color);
    static bool Parse(std::string_view text, Color& color); // only "#…"

private:
    std::map<std::string, Color, std::less<>> _colors;
};
