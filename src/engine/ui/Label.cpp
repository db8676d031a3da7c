/*
 * Turns a text with marks into positioned pieces and draws them. Parse splits _text into _plain
 * and a list of styles, BreakLines measures these into lines, Arrange picks the font size and cuts
 * the lines into pieces, and Paint draws the pieces with shadow or outline. The results are kept:
 * Change discards both parse and arrangement, while a new room size, alignment or best fit needs
 * just a new arrangement. Offsets in styles, lines and pieces are bytes of _plain, so Parse has to
 * run before they are used.
 */
#include "engine/ui/Label.h"

#include "engine/files/Palette.h"
#include "engine/render/Fonts.h"
#include "engine/render/Glyphs.h"
#include "engine/ui/Brush.h"

#include <charconv>

REGISTER_TYPE(Label)

namespace
{
constexpr float unlimited = std::numeric_limits<float>::infinity();

// Accepts a number above 0 that takes up the whole text, so "30px" and "-5" fail. On an empty text
// from_chars leaves number as it was, so callers must pass in 0.
bool ParseNumber(std::string_view text, float& number)
{
    const char* const end = text.data() + text.size();
    return std::from_chars(text.data(), end, number).ptr == end && number > 0;
}
} // namespace

const std::string& Label::PlainText() const
{
    Parse();
    return _plain;
}

void Label::Parse() const
{
    if (std::exchange(_isParsed, true))
        return;
    _plain.clear();
    // A base style at offset 0 means that _styles is never empty, which BreakLines and Arrange
    // rely on.
    _styles.assign(1, {0, _bold, false, {}, 0});
    if (!_markup || _text.find('<') == std::string::npos)
    {
        _plain = _text;
        return;
    }

    // A closing mark restores the value from before its opening one.
    std::vector<Color> colors;
    std::vector<float> sizes;
    // Bold needs no stack, a count of open marks is enough: in "<b><b>x</b>y</b>" the y is still
    // bold.
    int bold = 0;
    // Applies a mark and returns true, or returns false for an unknown one, a bad value or a
    // closing mark without an opening one; these then appear as text.
    const auto read = [&](std::string_view mark)
    {
        Color color;
        float size = 0;
        if (mark == "b")
            ++bold;
        else if (mark == "/b" && bold > 0)
            --bold;
        else if (mark.starts_with("color=") && Palette::Find(mark.substr(6), color))
            colors.push_back(color);
        else if (mark == "/color" && !colors.empty())
            colors.pop_back();
        else if (mark.starts_with("size=") && ParseNumber(mark.substr(5), size))
            sizes.push_back(size);
        else if (mark == "/size" && !sizes.empty())
            sizes.pop_back();
        else
            return false;
        return true;
    };
    for (std::size_t i = 0; i < _text.size(); ++i)
    {
        const std::size_t end = _text[i] == '<' ? _text.find('>', i) : std::string::npos;
        // If it isn't a mark, just the "<" is added and the search goes on behind it. So "<<b>"
        // shows one "<" and still starts bold.
        if (end == std::string::npos || !read(std::string_view(_text).substr(i + 1, end - i - 1)))
        {
            _plain += _text[i];
            continue;
        }
        // Each mark starts a style at the current end of _plain: "a<b>b</b>c" gives "abc" with
        // styles at 0, 1 and 2.
        const Style style{
            _plain.size(), _bold || bold > 0, !colors.empty(), colors.empty() ? Color() : colors.back(),
            sizes.empty() ? 0 : sizes.back()};
        // Marks without text between them share one style, which keeps the offsets strictly
        // rising. Arrange needs that to move forward with every piece.
        if (_styles.back().first == _plain.size())
            _styles.back() = style;
        else
            _styles.push_back(style);
        i = end;
    }
}

// Breaks lines at "\n" and, where they would be too wide, at spaces; a single word that is too long is cut.
void Label::BreakLines(float fontSize, float width, std::vector<Line>& lines) const
{
    Parse();
    lines.clear();
    const float limit = width + 0.01f; // room for rounding, so that a text fits into its own width
    // Sizes from marks shrink along with the label: if best fit tries 12 for a label of 24, a mark
    // of 30 gives 15.
    const float factor = fontSize / _fontSize;
    std::string_view rest = _plain;
    std::size_t style = 0;
    std::size_t first = 0, space = std::string::npos; // the last space of the line
    float used = 0, height = 0, beforeSpace = 0, afterSpace = 0;
    // Closes the line at last and starts another at next, where left is the width that moved over
    // with a begun word. An empty line gets the height of the font.
    const auto end = [&](std::size_t last, float lineWidth, std::size_t next, float left)
    {
        lines.push_back({first, last, lineWidth, height > 0 ? height : fontSize});
        first = next;
        used = left;
        height = 0;
        space = std::string::npos;
    };
    while (!rest.empty())
    {
        const std::size_t at = _plain.size() - rest.size();
        while (style + 1 < _styles.size() && _styles[style + 1].first <= at)
            ++style;
        const float size = _styles[style].size > 0 ? _styles[style].size * factor : fontSize;
        const std::uint32_t character = Render::TakeCharacter(rest);
        const std::size_t next = _plain.size() - rest.size();
        if (character == '\n')
        {
            end(at, used, next, 0);
            continue;
        }
        const float advance = Render::Advance(character, _styles[style].isBold) * size;
        if (character == ' ')
        {
            // A space may hang over the edge, as it is invisible there.
            space = at;
            beforeSpace = used;
            afterSpace = used += advance;
            height = std::max(height, size);
            continue;
        }
        // Goes back to the last space. With characters 10 wide and a limit of 100, "hello world"
        // overflows at the d: the first line is "hello" with width 50, and the next starts with
        // "worl", so used becomes 100 - 60 = 40.
        if (used + advance > limit && space != std::string::npos)
            end(space, beforeSpace, space + 1, used - afterSpace);
        // No space was left to break at, so the word is cut. A line keeps at least one character,
        // however narrow the room, or the text would never advance.
        if (used + advance > limit && at != first)
            end(at, used, at, 0);
        used += advance;
        height = std::max(height, size);
    }
    // Adds the last line even for an empty text, so there is always at least one; Arrange takes
    // end() - 1 of the list.
    end(_plain.size(), used, _plain.size(), 0);
}

Vector2 Label::SizeOf(const std::vector<Line>& lines)
{
    Vector2 size(0, 0);
    for (const Line& line : lines)
        size = {std::max(size.x, line.width), size.y + line.height};
    return size;
}

void Label::Arrange()
{
    const Vector2 room = Rect().Size();
    if (_isArranged && room == _arrangedFor)
        return;
    _isArranged = true;
    _arrangedFor = room;

    const float width = _wrap ? room.x : unlimited;
    _shownSize = _fontSize;
    BreakLines(_shownSize, width, _lines);
    // Tries sizes in steps of 1 and finishes exactly at the minimum: from 24 with 20.5 it goes 23,
    // 22, 21, 20.5. The minimum is used even if the text still doesn't fit.
    while (_bestFitMin > 0 && _shownSize > _bestFitMin)
    {
        const Vector2 size = SizeOf(_lines);
        // A line that ends at neither a space nor a line break was cut inside a word, which counts
        // as not fitting. The last line ends with the text and is left out.
        const bool cutsWords = std::any_of(
            _lines.begin(), _lines.end() - 1,
            [this](const Line& line)
            { return line.last < _plain.size() && _plain[line.last] != ' ' && _plain[line.last] != '\n'; });
        if (size.x <= room.x + 0.01f && size.y <= room.y + 0.01f && !cutsWords)
            break;
        _shownSize = std::max(_shownSize - 1, _bestFitMin);
        BreakLines(_shownSize, width, _lines);
    }
    if (_truncate)
        while (_lines.size() > 1 && SizeOf(_lines).y > room.y + 0.01f)
            _lines.pop_back();
    _textSize = SizeOf(_lines);

    // Relies on the order of TextAlignment, three columns to a row: LowerCenter is 7, so column 1
    // and row 2. Halved below, these put none, half or all of the spare room before the text.
    const int column = static_cast<int>(_alignment) % 3, row = static_cast<int>(_alignment) / 3;
    const float factor = _shownSize / _fontSize;
    float top = (room.y - _textSize.y) * static_cast<float>(row) / 2;
    std::size_t style = 0;
    _pieces.clear();
    for (const Line& line : _lines)
    {
        float x = (room.x - line.width) * static_cast<float>(column) / 2;
        // Splits the line wherever the style changes. The style index isn't reset between lines,
        // as offsets only grow.
        for (std::size_t first = line.first; first < line.last;)
        {
            while (style + 1 < _styles.size() && _styles[style + 1].first <= first)
                ++style;
            const std::size_t last =
                style + 1 < _styles.size() ? std::min(line.last, _styles[style + 1].first) : line.last;
            const float size = _styles[style].size > 0 ? _styles[style].size * factor : _shownSize;
            // Texts of different sizes share a baseline, at about four fifths of their height.
            _pieces.push_back({first, last - first, style, {x, top + (line.height - size) * 0.8f}, size});
            x += Render::TextWidth(std::string_view(_plain).substr(first, last - first), size, _styles[style].isBold);
            first = last;
        }
        top += line.height;
    }
}

void Label::Paint(const Brush& brush)
{
    Arrange();
    // Pieces are measured downwards from the upper left corner, but y grows upwards in the area,
    // hence the subtraction below.
    const Vector2 corner(brush.Area().x, brush.Area().y + brush.Area().height);
    for (const Piece& piece : _pieces)
    {
        const Style& style = _styles[piece.style];
        const std::string_view text = std::string_view(_plain).substr(piece.first, piece.count);
        const Vector2 position = brush.Place(Vector2(corner.x + piece.position.x, corner.y - piece.position.y));
        const float size = piece.size * brush.Scale();
        Color color = brush.Tinted(style.hasColor ? style.color : GetColor());
        // A colour from a mark replaces the label's, yet still follows its alpha, so that SetAlpha
        // also works on coloured words.
        if (style.hasColor)
            color.a *= GetColor().a;
        if (_shadow.a > 0)
        {
            // A twentieth of the text size, but at least one pixel: 2 for a size of 40.
            const float step = std::max(1.f, std::round(size / 20));
            const Color shadow{_shadow.r, _shadow.g, _shadow.b, _shadow.a * color.a};
            const auto add = [&](float x, float y)
            { brush.List().AddText(position + Vector2(x, y) * step, text, size, shadow, style.isBold); };
            add(1, 1);
            // Together with the shadow at (1, 1) these seven surround the text on eight sides.
            if (_outlined)
                for (const auto& [x, y] : {std::pair(-1, -1), {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}})
                    add(static_cast<float>(x), static_cast<float>(y));
        }
        brush.List().AddText(position, text, size, color, style.isBold);
    }
}

Vector2 Label::TextSize()
{
    Arrange();
    return _textSize;
}

float Label::ShownFontSize()
{
    Arrange();
    return _shownSize;
}

// The width is measured without wrapping, the height for the element's present width, so a wrapped
// text needs its width set first. It works on its own lines at the full font size and leaves the
// shown arrangement alone.
LayoutSize Label::WantedSize(int axis)
{
    std::vector<Line> lines;
    BreakLines(_fontSize, axis == 1 && _wrap ? Rect().Size().x : unlimited, lines);
    return {0, std::ceil(SizeOf(lines)[axis])};
}

void Label::Change()
{
    _isParsed = _isArranged = false;
    MarkLayout();
}

void Label::OnEnable()
{
    Graphic::OnEnable();
    if (_textKey.empty())
        return;
    Listen(Ui::Current().OnChangeTexts, &Label::ShowTextOfKey);
    // The language may have changed while the label was disabled and not yet listening.
    ShowTextOfKey();
}

void Label::ShowTextOfKey()
{
    if (_textKey.empty())
        return;
    // SetText forgets the key, so it is kept here and put back afterwards; otherwise the label
    // would ignore the next change of language. If no text is found, the old one stays.
    const std::string key = _textKey;
    if (const std::optional<std::string> text = Ui::Current().TextOfKey(key))
        SetText(*text);
    _textKey = key;
}

void Label::SetText(std::string_view text)
{
    // Comes before the comparison: even an equal text ends the link to the key.
    _textKey.clear();
    if (_text == text)
        return;
    _text = text;
    Change();
}

void Label::SetFontSize(float size)
{
    _fontSize = std::max(size, 1.f);
    Change();
}

void Label::SetAlignment(TextAlignment alignment)
{
    _alignment = alignment;
    // Alignment doesn't alter the wanted size, so the layout needs no update, unlike after Change.
    _isArranged = false;
}

void Label::SetWrapping(bool wraps)
{
    _wrap = wraps;
    Change();
}

void Label::SetBestFit(float minSize)
{
    _bestFitMin = minSize;
    _isArranged = false;
}

void Label::SetMarkup(bool understandsMarks)
{
    _markup = understandsMarks;
    Change();
}

void Label::Describe(Fields& fields)
{
    Graphic::Describe(fields);
    fields("text", _text);
    fields("textKey", _textKey);
    fields("fontSize", _fontSize);
    fields("bold", _bold);
    fields("alignment", _alignment);
    fields("wrap", _wrap);
    fields("truncate", _truncate);
    fields("bestFitMin", _bestFitMin);
    fields("shadow", _shadow);
    fields("outlined", _outlined);
    fields("markup", _markup);
    if (!fields.IsReading())
        return;
    // Values that are read bypass SetFontSize, and BreakLines divides by this size.
    _fontSize = std::max(_fontSize, 1.f);
    Change();
}

void Label::Methods(MethodList& list)
{
    Graphic::Methods(list);
    list("SetText", &Label::SetBoundText);
}
