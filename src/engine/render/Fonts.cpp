/*
 * Measures and rasterizes text with stb_truetype. The public functions split UTF-8 into characters
 * with TakeCharacter and pass them to the regular or the bold Font, which FontOf creates at first
 * use. A Font hands characters it lacks to its Korean companion, and shows "?" when that lacks
 * them too. Measuring and drawing choose glyphs by the same rules, so widths fit what is drawn.
 */
#include "engine/render/Fonts.h"
#include "engine/render/Glyphs.h"

#include <cstdio>
#include <fstream>
#include <iterator>
#include <stb_truetype.h>

namespace Render
{
namespace
{

class Font
{
public:
    // `others` returns the font for characters that this one lacks.
    explicit Font(const char* name, const Font& (*others)() = nullptr) : _others(others)
    {
        for (const char* folder :
             {"/usr/share/fonts/truetype/dejavu/", "/usr/share/fonts/truetype/nanum/",
              "/usr/share/fonts/dejavu-sans-fonts/", "/usr/share/fonts/TTF/"})
        {
            std::ifstream file(std::string(folder) + name, std::ios::binary);
            // stb_truetype keeps a pointer to these bytes instead of copying them, so they must
            // stay unchanged as long as _info is used.
            _bytes.assign(std::istreambuf_iterator<char>(file), {});
            if (!_bytes.empty() && stbtt_InitFont(&_info, reinterpret_cast<const uint8_t*>(_bytes.data()), 0))
            {
                _loaded = true;
                stbtt_GetFontVMetrics(&_info, &_ascent, nullptr, nullptr);
                break;
            }
        }
        if (!_loaded)
            std::fprintf(stderr, "The font %s is missing: texts are measured roughly and not drawn.\n", name);
        // Must follow the loading, because Measure reads _info.
        for (uint32_t character = 0; character < _advances.size(); ++character)
            _advances[character] = Measure(character);
    }

    float Advance(uint32_t character) const
    {
        return character < _advances.size() ? _advances[character] : Measure(character);
    }

    bool Has(uint32_t character) const
    {
        return _loaded && (stbtt_FindGlyphIndex(&_info, int(character)) != 0 || IsElsewhere(character));
    }

    GlyphImage Draw(uint32_t character, float size, float shift) const
    {
        // Moves the top from the baseline to the line's upper edge: -12 with an ascent of 15
        // becomes 3. The ascent is this font's even if the companion drew the glyph, so both share
        // a baseline.
        GlyphImage image = DrawOnLine(character, size, shift);
        image.top += Ascent(size);
        return image;
    }

private:
    int Ascent(float size) const
    {
        return _loaded ? int(std::lround(float(_ascent) * stbtt_ScaleForPixelHeight(&_info, size))) : 0;
    }

    // The image's top is measured from the baseline.
    GlyphImage DrawOnLine(uint32_t character, float size, float shift) const
    {
        if (IsElsewhere(character))
            return _others().DrawOnLine(character, size, shift);
        GlyphImage image;
        if (!_loaded)
            return image;
        const float scale = stbtt_ScaleForPixelHeight(&_info, size);
        const int glyph = Glyph(character);
        int right = 0, bottom = 0;
        stbtt_GetGlyphBitmapBoxSubpixel(
            &_info, glyph, scale, scale, shift, 0, &image.left, &image.top, &right, &bottom);
        image.width = right - image.left;
        image.height = bottom - image.top;
        image.coverage.resize(size_t(image.width) * size_t(image.height));
        // A space has an empty box, so there is nothing to draw.
        if (!image.coverage.empty())
            stbtt_MakeGlyphBitmapSubpixel(
                &_info, image.coverage.data(), image.width, image.height, image.width, scale, scale, shift, 0, glyph);
        return image;
    }

    bool IsElsewhere(uint32_t character) const
    {
        // The check against the table's size comes before the call of _others, so filling the
        // table in the constructor, or measuring Latin text, never loads the Korean font.
        return _loaded && _others && character >= _advances.size() &&
               stbtt_FindGlyphIndex(&_info, int(character)) == 0 && _others().Has(character);
    }

    int Glyph(uint32_t character) const
    {
        const int glyph = stbtt_FindGlyphIndex(&_info, int(character));
        // Index 0 means that the font has no such glyph.
        return glyph != 0 ? glyph : stbtt_FindGlyphIndex(&_info, '?');
    }

    // The advance at size 1, which callers multiply by the size. Control characters take no room;
    // without a font every other character counts as half the size.
    float Measure(uint32_t character) const
    {
        if (character < ' ')
            return 0;
        if (!_loaded)
            return 0.5f;
        if (IsElsewhere(character))
            return _others().Measure(character);
        int advance = 0, bearing = 0;
        stbtt_GetGlyphHMetrics(&_info, Glyph(character), &advance, &bearing);
        return float(advance) * stbtt_ScaleForPixelHeight(&_info, 1);
    }

    const Font& (*_others)();
    std::string _bytes;
    stbtt_fontinfo _info = {};
    bool _loaded = false;
    int _ascent = 0;
    std::array<float, 0x530> _advances; // Latin and Cyrillic, measured once
};

const Font& FontOf(bool bold)
{
    // The Korean font is read only when the first Korean character appears.
    constexpr auto korean = []() -> const Font&
    {
        static const Font font("NanumGothic.ttf");
        return font;
    };
    constexpr auto strongKorean = []() -> const Font&
    {
        static const Font font("NanumGothicBold.ttf");
        return font;
    };
    static const Font regular("DejaVuSans.ttf", korean), strong("DejaVuSans-Bold.ttf", strongKorean);
    return bold ? strong : regular;
}

} // namespace

// The text must not be empty. At least one byte is taken even if it is malformed, so loops over a
// text always end.
uint32_t TakeCharacter(std::string_view& utf8)
{
    const uint8_t lead = uint8_t(utf8.front());
    utf8.remove_prefix(1);
    if (lead < 0x80)
        return lead;
    const int more = lead >= 0xF8 ? 0 : lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC0 ? 1 : 0;
    if (more == 0)
        return '?';
    // Keeps the lead byte's payload. For C3 A9, more is 1 and the mask 0x1F, which leaves 3; the
    // next byte adds 0x29, and 3 << 6 | 0x29 is 0xE9, "é".
    uint32_t character = lead & (0x3Fu >> more);
    for (int i = 0; i < more; ++i)
    {
        // The unfitting byte is not taken, so it starts the next character.
        if (utf8.empty() || (uint8_t(utf8.front()) & 0xC0) != 0x80)
            return '?';
        character = character << 6 | (uint8_t(utf8.front()) & 0x3F);
        utf8.remove_prefix(1);
    }
    return character;
}

float Advance(uint32_t character, bool bold)
{
    return FontOf(bold).Advance(character);
}

bool CanDraw(std::string_view utf8, bool bold)
{
    // Control characters such as line breaks are skipped, and an empty text can be drawn.
    while (!utf8.empty())
        if (const uint32_t character = TakeCharacter(utf8); character >= ' ' && !FontOf(bold).Has(character))
            return false;
    return true;
}

GlyphImage DrawGlyph(uint32_t character, bool bold, float size, float shift)
{
    return FontOf(bold).Draw(character, size, shift);
}

float TextWidth(std::string_view utf8, float size, bool bold)
{
    const Font& font = FontOf(bold);
    float widest = 0, width = 0;
    while (!utf8.empty())
    {
        const uint32_t character = TakeCharacter(utf8);
        // A line break starts again at 0, while widest keeps the longest line so far.
        width = character == '\n' ? 0 : width + font.Advance(character);
        widest = std::max(widest, width);
    }
    return widest * size;
}

} // namespace Render
