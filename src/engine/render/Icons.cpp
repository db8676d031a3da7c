/*
 * Reads icons from JSON and paints them into pixels. Each shape is one line of text: its kind, its
 * color, then numbers and points. Reading turns every kind into closed outlines, so drawing needs
 * to know only how to fill these. Coordinates from 0 to 1 span the picture, with y running down
 * the rows. Shapes are painted in the order they are listed, later ones over earlier ones. Bad
 * text throws an error that says which icon and shape it came from.
 */
#include "engine/render/Icons.h"

#include "engine/files/Json.h"
#include "engine/files/Palette.h"

#include <charconv>
#include <glm/geometric.hpp>
#include <stb_truetype.h>

namespace Render
{
namespace
{

using Colors = std::map<std::string, Color, std::less<>>;
using Outline = std::vector<Vector2>;

Color ReadColor(std::string_view text, const Colors& colors)
{
    // Names come first, so a named color wins over one that Palette could parse.
    if (const auto found = colors.find(text); found != colors.end())
        return found->second;
    Color color;
    if (!Palette::Parse(text, color))
        throw std::runtime_error("unknown color \"" + std::string(text) + "\"");
    return color;
}

// The words that describe one shape, taken from the front.
class Words
{
public:
    explicit Words(std::string_view text) : _rest(text) { SkipBlanks(); }

    bool Empty() const { return _rest.empty(); }

    std::string_view Take()
    {
        if (_rest.empty())
            throw std::runtime_error("something is missing at its end");
        // The last word has no blank after it; find then returns npos, which min cuts to the
        // length.
        const size_t length = std::min(_rest.find(' '), _rest.size());
        const std::string_view word = _rest.substr(0, length);
        _rest.remove_prefix(length);
        SkipBlanks();
        return word;
    }

    float Number() { return ToNumber(Take()); }

    Vector2 Point()
    {
        const std::string_view word = Take();
        const size_t comma = word.find(',');
        if (comma == std::string_view::npos)
            throw std::runtime_error("\"" + std::string(word) + "\" is no point like .5,.25");
        return {ToNumber(word.substr(0, comma)), ToNumber(word.substr(comma + 1))};
    }

    // Takes all the words that are left, so anything else a shape needs must be read before.
    Outline Points(size_t atLeast)
    {
        Outline points;
        while (!Empty())
            points.push_back(Point());
        if (points.size() < atLeast)
            throw std::runtime_error("it needs at least " + std::to_string(atLeast) + " points");
        return points;
    }

private:
    static float ToNumber(std::string_view word)
    {
        float value = 0;
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
        // The end is compared so that "1x" fails. The condition is negated so that "nan", which
        // from_chars accepts, fails as well. A coordinate of 4 becomes 32000 in DrawIcon, which
        // still fits 16 bits.
        if (error != std::errc() || end != word.data() + word.size() || !(std::abs(value) <= 4))
            throw std::runtime_error("\"" + std::string(word) + "\" is no number between -4 and 4");
        return value;
    }

    void SkipBlanks() { _rest.remove_prefix(std::min(_rest.find_first_not_of(' '), _rest.size())); }

    // Either empty or starting with a word, since blanks are skipped at once. Otherwise a blank at
    // the end would pass for one more word. It points into the caller's text, which must outlive
    // it.
    std::string_view _rest;
};

// A polygon of 48 corners. Backwards reverses its direction, which makes it a hole inside another
// circle.
Outline Circle(Vector2 center, float radius, bool backwards = false)
{
    Outline points;
    for (int i = 0; i < 48; ++i)
    {
        const float angle = 6.2831853f * float(backwards ? -i : i) / 48;
        points.push_back(center + radius * Vector2(std::cos(angle), std::sin(angle)));
    }
    return points;
}

// Curves from the middle of one edge to the middle of the next, bent towards the corner between them.
Outline Smooth(const Outline& corners)
{
    Outline points;
    for (size_t i = 0; i < corners.size(); ++i)
    {
        const Vector2 corner = corners[i];
        const Vector2 from = (corners[(i + corners.size() - 1) % corners.size()] + corner) * 0.5f;
        const Vector2 to = (corner + corners[(i + 1) % corners.size()]) * 0.5f;
        // Stops at t = 0.9, because t = 1 is the first point of the next curve. Three corners give
        // 30 points.
        for (int step = 0; step < 10; ++step)
        {
            const float t = float(step) / 10;
            points.push_back(from * (1 - t) * (1 - t) + corner * 2.f * t * (1 - t) + to * t * t);
        }
    }
    return points;
}

// Lays a disc on each point and a rectangle along each piece, which rounds the ends and joints.
// They all run in the same direction, so overlaps stay filled instead of cancelling out.
std::vector<Outline> Stroke(const Outline& points, float width)
{
    std::vector<Outline> outlines;
    for (size_t i = 0; i < points.size(); ++i)
    {
        outlines.push_back(Circle(points[i], width / 2));
        // The first point has no piece before it, and between two equal points there is no
        // direction to normalize; the disc is enough.
        if (i == 0 || points[i] == points[i - 1])
            continue;
        const Vector2 along = glm::normalize(points[i] - points[i - 1]) * width * 0.5f, side(-along.y, along.x);
        outlines.push_back({points[i - 1] + side, points[i - 1] - side, points[i] - side, points[i] + side});
    }
    return outlines;
}

IconShape ReadShape(std::string_view text, const Colors& colors)
{
    Words words(text);
    const std::string_view kind = words.Take();
    IconShape shape;
    shape.color = ReadColor(words.Take(), colors);
    if (kind == "polygon")
        shape.outlines = {words.Points(3)};
    else if (kind == "blob")
        shape.outlines = {Smooth(words.Points(3))};
    else if (kind == "line")
    {
        // Must be read before the points, which use up the rest.
        const float width = words.Number();
        shape.outlines = Stroke(words.Points(2), width);
    }
    else if (kind == "circle")
    {
        // Read in a statement of its own, since C++ doesn't fix the order in which arguments are
        // evaluated.
        const Vector2 center = words.Point();
        shape.outlines = {Circle(center, words.Number())};
    }
    else if (kind == "ring")
    {
        const Vector2 center = words.Point();
        const float radius = words.Number(), width = words.Number();
        // The inner circle runs the other way and cuts the hole: radius 0.4 and width 0.1 leave a
        // hole of radius 0.3.
        shape.outlines = {Circle(center, radius), Circle(center, radius - width, true)};
    }
    else
        throw std::runtime_error("unknown kind \"" + std::string(kind) + "\"");
    // Catches surplus words after a circle or ring; the other kinds have already taken everything
    // as points.
    if (!words.Empty())
        throw std::runtime_error("\"" + std::string(words.Take()) + "\" is too much");
    return shape;
}

} // namespace

Icons ReadIcons(std::string_view json)
{
    Icons icons;
    // Kept up to date while reading, so that the catch below can put the current place in front of
    // the message.
    std::string where = "The icons can't be read: ";
    try
    {
        const JsonDocument document(json);
        Colors colors;
        // All colors are read before the first icon, as shapes refer to them by name. They get an
        // empty map themselves, so one color can't be defined by another's name.
        for (JsonValue color = document.Root()["colors"].First(); color != JsonValue(); color = color.Next())
            colors.emplace(color.Key(), ReadColor(color.Text(), {}));
        for (JsonValue shapes = document.Root()["icons"].First(); shapes != JsonValue(); shapes = shapes.Next())
        {
            const std::string name(shapes.Key());
            Icon& icon = icons[name];
            for (JsonValue shape = shapes.First(); shape != JsonValue(); shape = shape.Next())
            {
                where = "Icon \"" + name + "\", shape " + std::to_string(icon.size() + 1) + ": ";
                icon.push_back(ReadShape(shape.Text(), colors));
            }
        }
    }
    catch (const std::exception& error)
    {
        throw std::runtime_error(where + error.what());
    }
    return icons;
}

// Returns size * size * 4 bytes, row by row, with red, green and blue already multiplied by alpha.
std::vector<uint8_t> DrawIcon(const Icon& icon, int size)
{
    constexpr float unit = 8000; // outlines are handed over as 16-bit numbers
    // From outline units to pixels: at size 64, a coordinate of 0.5 becomes 4000 and then pixel
    // 32.
    const float scale = float(size) / unit;
    std::vector<float> pixels(size_t(size) * size_t(size) * 4);
    std::vector<uint8_t> coverage;
    std::vector<stbtt_vertex> vertices;
    for (const IconShape& shape : icon)
    {
        vertices.clear();
        Vector2 low(unit), high(0);
        for (const Outline& outline : shape.outlines)
            for (size_t i = 0; i <= outline.size(); ++i)
            {
                // The loop runs one step past the end and wraps around, which repeats the first
                // point and closes the outline.
                stbtt_vertex vertex = {};
                vertex.x = short(outline[i % outline.size()].x * unit);
                vertex.y = short(outline[i % outline.size()].y * unit);
                vertex.type = i == 0 ? STBTT_vmove : STBTT_vline;
                vertices.push_back(vertex);
                low = glm::min(low, Vector2(vertex.x, vertex.y));
                high = glm::max(high, Vector2(vertex.x, vertex.y));
            }
        // Draws only the shape's part of the picture, as some icons have hundreds of small shapes.
        const int left = std::max(int(low.x * scale), 0), right = std::min(int(high.x * scale) + 1, size);
        const int top = std::max(int(low.y * scale), 0), bottom = std::min(int(high.y * scale) + 1, size);
        // Nothing of the shape lies within the picture.
        if (left >= right || top >= bottom)
            continue;
        const int width = right - left, height = bottom - top;
        coverage.assign(size_t(width) * size_t(height), 0);
        stbtt__bitmap target = {width, height, width, coverage.data()};
        // Shifted by a pixel and back: without that, the library fails on shapes that stick out at the top.
        stbtt_Rasterize(
            &target, 0.35f, vertices.data(), int(vertices.size()), scale, scale, 0, 1, left, top + 1, 0, nullptr);
        const uint8_t* covered = coverage.data();
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < right; ++x)
            {
                // Coverage softens the edges: a pixel that is half covered counts as half
                // transparent.
                const float alpha = float(*covered++) / 255 * shape.color.a;
                const float source[4] = {shape.color.r * alpha, shape.color.g * alpha, shape.color.b * alpha, alpha};
                float* const pixel = &pixels[size_t(y * size + x) * 4];
                // Half-transparent red over solid blue gives (0.5, 0, 0.5, 1). As the colors are
                // multiplied by alpha beforehand, one formula serves all four parts.
                for (size_t part = 0; part < 4; ++part)
                    pixel[part] = source[part] + pixel[part] * (1 - alpha);
            }
    }
    std::vector<uint8_t> bytes(pixels.size());
    // Adding 0.5 rounds to the nearest byte, since the cast cuts off: 0.5 becomes 128.
    for (size_t i = 0; i < pixels.size(); ++i)
        bytes[i] = uint8_t(std::clamp(pixels[i], 0.f, 1.f) * 255 + 0.5f);
    return bytes;
}

} // namespace Render
