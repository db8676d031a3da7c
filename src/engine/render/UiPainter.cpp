/*
 * Draws a list of interface commands with one program and one texture. Glyphs and icons are drawn
 * in memory on first use and stored as tiles of that texture. ImGui's draw list serves to build
 * the triangles with their soft edges: Add turns a command into vertices, clipped and placed, and
 * Submit hands all of them to OpenGL. When the texture has no room left, `full` makes the next
 * Draw start it afresh. Constructor, Draw and destructor need the OpenGL context that owns these
 * objects to be current.
 */
#include "engine/render/UiPainter.h"
#include "engine/render/Glyphs.h"
#include "engine/render/OpenGl.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>
#include <imgui.h>
#include <imgui_internal.h>

namespace Render
{
namespace
{

constexpr int textureSize = 2048;

// Takes pixels counted from the upper left corner and turns y over: in a window of 800 x 600,
// (400, 150) becomes (0, 0.5).
const char* const vertexShader = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 texturePoint;
layout(location = 2) in vec4 color;
uniform vec2 size;
out vec2 uv;
out vec4 tint;
void main()
{
    uv = texturePoint;
    tint = color;
    gl_Position = vec4(position.x / size.x * 2 - 1, 1 - position.y / size.y * 2, 0, 1);
})";

// Colours leave it multiplied by alpha, as the blend function in Submit expects. Those of the
// texture already are, so just the tint still has to be multiplied.
const char* const fragmentShader = R"(
in vec2 uv;
in vec4 tint;
uniform sampler2D image;
out vec4 color;
void main() { color = texture(image, uv) * vec4(tint.rgb * tint.a, tint.a); })";

// Where a glyph or an icon lies in the texture, in pixels, and how it is placed.
struct Tile
{
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0;
};

struct LoadedIcon
{
    Icon shapes;
    std::map<int, Tile> tiles; // by size
};

ImU32 Pack(const Color& color, float alpha)
{
    const auto part = [](float value) { return ImU32(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
    return IM_COL32(part(color.r), part(color.g), part(color.b), part(color.a * alpha));
}

ImVec2 Im(Vector2 point)
{
    return {point.x, point.y};
}

} // namespace

struct UiPainter::Parts
{
    // Declared before `list`, whose constructor takes its address.
    ImDrawListSharedData shared;
    ImDrawList list{&shared};
    std::map<std::string, LoadedIcon, std::less<>> icons;
    // Glyph returns references into this map. Adding other glyphs leaves them valid, but
    // StartTexture ends them.
    std::unordered_map<uint64_t, Tile> glyphs;
    unsigned program = 0, texture = 0, vertexArray = 0, buffers[2] = {};
    int shelfX = 0, shelfY = 0, shelfHeight = 0; // the texture is filled row by row
    bool full = false;

    // Forgets all tiles, so it must not run between Add and Submit: vertices made before it would
    // show whatever is stored in their place. The texture has to be bound.
    void StartTexture()
    {
        glyphs.clear();
        for (auto& [name, icon] : icons)
            icon.tiles.clear();
        shelfX = shelfY = shelfHeight = 0;
        full = false;
        // The first tile lies at (0, 0) and is white, with ImGui's white pixel in its middle.
        // Plain shapes read their colour there, so they go with text and icons in the same texture
        // and program. At this width the linear filter meets no neighbour.
        const std::vector<uint8_t> white(4 * 4 * 4, 255);
        Store(4, 4, white.data());
        shared.TexUvWhitePixel = {2.f / textureSize, 2.f / textureSize};
    }

    // Fills a row from left to right; the row is as high as its highest tile. At a shelfX of 2000,
    // a tile of 100 would end beyond 2048 and opens a new row below. The gap of one pixel keeps
    // neighbours out of the linear filter. `pixels` holds four bytes for each pixel.
    Tile Store(int width, int height, const uint8_t* pixels)
    {
        if (shelfX + width > textureSize)
        {
            shelfY += shelfHeight + 1;
            shelfX = shelfHeight = 0;
        }
        if (shelfY + height > textureSize || width > textureSize)
        {
            full = true; // the next frame starts with an empty texture
            // This tile has a width of 0, which AddTile skips. The caller remembers it, so it
            // isn't tried again before the restart.
            return {};
        }
        const Tile tile{shelfX, shelfY, width, height};
        shelfX += width + 1;
        shelfHeight = std::max(shelfHeight, height);
        if (width > 0 && height > 0)
            glTexSubImage2D(GL_TEXTURE_2D, 0, tile.x, tile.y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        return tile;
    }

    const Tile& Glyph(uint32_t character, bool bold, int quarterSize, int shift)
    {
        // Bit 0 is `bold`, bits 1 and 2 are the shift (0 to 3), the size starts at bit 4 and the
        // character at bit 24. The size is at most 1600, so it doesn't reach the character's bits.
        const uint64_t key = uint64_t(character) << 24 | uint64_t(quarterSize) << 4 | uint64_t(shift) << 1 | bold;
        const auto [found, isNew] = glyphs.try_emplace(key);
        if (isNew)
        {
            const GlyphImage image = DrawGlyph(character, bold, float(quarterSize) / 4, float(shift) / 4);
            std::vector<uint8_t> pixels(image.coverage.size() * 4);
            // The coverage in all four channels makes white that is already multiplied by its
            // alpha; the tint colours it later.
            for (size_t i = 0; i < pixels.size(); ++i)
                pixels[i] = image.coverage[i / 4];
            found->second = Store(image.width, image.height, pixels.data());
            found->second.left = image.left;
            found->second.top = image.top;
        }
        return found->second;
    }

    void AddTile(const Tile& tile, Vector2 corner, Vector2 size, ImU32 color)
    {
        if (tile.width == 0)
            return;
        const float unit = 1.f / textureSize;
        list.PrimReserve(6, 4);
        list.PrimRectUV(
            Im(corner), Im(corner + size), {float(tile.x) * unit, float(tile.y) * unit},
            {float(tile.x + tile.width) * unit, float(tile.y + tile.height) * unit}, color);
    }

    void AddText(
        std::string_view text, Vector2 position, float size, bool bold, const Placement& placement, ImU32 color)
    {
        // Upright glyphs are sharp only on whole pixels; their fraction of a pixel to the right is drawn into them.
        const bool upright = placement.x == Vector2(1, 0) && placement.y == Vector2(0, 1);
        // Upright text gets its offset here, before it is rounded to pixels, and Add then leaves
        // it alone. Other text is laid out without the placement, and Add moves its vertices.
        const Vector2 start = upright ? position + placement.offset : position;
        // Sizes go in quarters of a pixel, from 1 to 400 pixels, so that close sizes share tiles:
        // 12.3 becomes 49 quarters, or 12.25. The pen still moves by the exact size.
        const int quarterSize = std::clamp(int(std::lround(size * 4)), 4, 1600);
        Vector2 pen = start;
        pen.y = upright ? std::round(pen.y) : pen.y;
        while (!text.empty())
        {
            const uint32_t character = TakeCharacter(text);
            if (character == '\n')
            {
                pen = {start.x, pen.y + size};
                continue;
            }
            const float whole = std::floor(pen.x);
            // A pen at 10.6 gives the pixel 10 and a shift of 2: the glyph is drawn half a pixel
            // further right.
            const int shift = upright ? int((pen.x - whole) * 4) : 0;
            const Tile& tile = Glyph(character, bold, quarterSize, shift);
            AddTile(
                tile, Vector2((upright ? whole : pen.x) + float(tile.left), pen.y + float(tile.top)),
                Vector2(tile.width, tile.height), color);
            pen.x += Advance(character, bold) * size;
        }
    }

    void AddImage(const Rectangle& area, std::string_view wanted, ImU32 color)
    {
        const float longest = std::max(area.width, area.height);
        // The sizes grow by half: 16, 24, 36, 54, 81, 121, 181, 271. An area of 40 pixels uses the
        // drawing of 54, scaled down, so an icon that changes its size needs few drawings.
        int size = 16;
        while (float(size) < longest && size < 256)
            size += size / 2;
        const auto icon = icons.find(wanted);
        if (icon == icons.end())
        {
            // A tile with a letter, which tells objects without an icon apart.
            const size_t hash = std::hash<std::string_view>()(wanted);
            // The channels take different bits of the hash and lie between 70 and 179. The same
            // name keeps its colour while the program runs.
            const auto tone = [&](int shift) { return int(70 + (hash >> shift) % 110); };
            list.AddRectFilled(
                {area.x, area.y}, {area.x + area.width, area.y + area.height},
                IM_COL32(tone(0), tone(8), tone(16), color >> IM_COL32_A_SHIFT), longest * 0.15f);
            if (wanted.empty())
                return;
            // A character may take several bytes; its length is what TakeCharacter removes from a
            // copy.
            std::string_view rest = wanted;
            TakeCharacter(rest);
            const std::string_view letter = wanted.substr(0, wanted.size() - rest.size());
            const float textSize = longest * 0.7f;
            std::string_view first = letter;
            const float advance = Advance(TakeCharacter(first), true) * textSize;
            const Vector2 corner(area.x + (area.width - advance) / 2, area.y + (area.height - textSize) / 2);
            // Gets a placement that does nothing, since Add moves the vertices of images
            // afterwards; the real offset would count twice.
            AddText(letter, corner, textSize, true, Placement{{1, 0}, {0, 1}, {0, 0}}, color);
            return;
        }
        const auto [found, isNew] = icon->second.tiles.try_emplace(size);
        if (isNew)
            found->second = Store(size, size, DrawIcon(icon->second.shapes, size).data());
        AddTile(found->second, {area.x, area.y}, {area.width, area.height}, color);
    }

    void AddBox(const UiCommand& command)
    {
        const Rectangle& area = command.area;
        const ImVec2 low(area.x, area.y), high(area.x + area.width, area.y + area.height);
        const float radius = std::min({command.radius, area.width / 2, area.height / 2});
        const int first = list.VtxBuffer.Size;
        const float strongest = std::max(command.color.a, command.bottomColor.a);
        // Drawn in white and recoloured below, because AddRectFilled takes one colour and the box
        // may run from one to another. A box without height gets no vertices, so the division by
        // its height isn't reached.
        if (strongest > 0 && area.width > 0 && area.height > 0)
            list.AddRectFilled(low, high, Pack({1, 1, 1, 1}, 1), radius);
        for (int i = first; i < list.VtxBuffer.Size; ++i)
        {
            ImDrawVert& vertex = list.VtxBuffer[i];
            // Clamped, as the soft rim lies a little outside the area.
            const float t = std::clamp((vertex.pos.y - area.y) / area.height, 0.f, 1.f);
            const float edge = float(vertex.col >> IM_COL32_A_SHIFT) / 255; // 0 on the soft rim
            const Color &top = command.color, &bottom = command.bottomColor;
            const Color mixed{
                top.r + (bottom.r - top.r) * t, top.g + (bottom.g - top.g) * t, top.b + (bottom.b - top.b) * t,
                top.a + (bottom.a - top.a) * t};
            vertex.col = Pack(mixed, command.alpha * edge);
        }
        if (command.border > 0)
        {
            // A stroke lies half on each side of its line, so moving the line in by half the width
            // keeps the border inside the area.
            const float inset = command.border / 2;
            list.AddRect(
                {low.x + inset, low.y + inset}, {high.x - inset, high.y - inset},
                Pack(command.borderColor, command.alpha), std::max(radius - inset, 0.f), 0, command.border);
        }
    }

    void AddArc(const UiCommand& command, ImU32 color)
    {
        const float radius = command.area.width / 2;
        const ImVec2 center(command.area.x + radius, command.area.y + radius);
        const float degrees = std::min(std::abs(command.degrees), 360.f);
        const bool whole = degrees == 360;
        if (radius <= 0 || degrees == 0)
            return;
        if (whole && command.thickness <= 0)
        {
            list.AddCircleFilled(center, radius, color);
            return;
        }
        // A negative angle runs backwards: -90 from 0 covers the same as 90 from -90. Angles count
        // clockwise from the top, those of the cosine from the right, hence the 90 degrees less.
        const float first = command.degrees < 0 ? command.from - degrees : command.from;
        const float start = (first - 90) * IM_PI / 180, sweep = degrees * IM_PI / 180;
        // The outer edge of a ring stays at the radius: with a radius of 20 and a thickness of 4
        // the line runs at 18.
        const float middle = command.thickness > 0 ? radius - command.thickness / 2 : radius;
        // A pie of more than half a circle isn't convex: it is drawn as two.
        const int parts = command.thickness <= 0 && degrees > 180 ? 2 : 1;
        for (int part = 0; part < parts; ++part)
        {
            const float from = start + sweep * float(part) / float(parts), to = from + sweep / float(parts);
            // Corners grow with the root of the radius: a full turn has 62 steps at a radius of 25
            // and 125 at 100.
            const int steps = std::max(3, int((to - from) * std::sqrt(radius) * 2));
            if (command.thickness <= 0)
                list.PathLineTo(center);
            // A full ring leaves out the last point, which is the first one again; the closing
            // flag joins them.
            for (int i = 0; i <= steps - (whole ? 1 : 0); ++i)
            {
                const float angle = from + (to - from) * float(i) / float(steps);
                list.PathLineTo({center.x + middle * std::cos(angle), center.y + middle * std::sin(angle)});
            }
            if (command.thickness <= 0)
                list.PathFillConvex(color);
            else
                list.PathStroke(color, whole ? ImDrawFlags_Closed : 0, command.thickness);
        }
    }

    void Add(const UiCommand& command, const UiList& ui)
    {
        const Rectangle& clip = command.clip;
        // Each command brings its complete clip rectangle, so it is set directly instead of being
        // pushed and popped. ImGui then begins a new draw command if the rectangle has changed.
        list._CmdHeader.ClipRect = {clip.x, clip.y, clip.x + clip.width, clip.y + clip.height};
        list._OnChangedClipRect();
        const int first = list.VtxBuffer.Size;
        const ImU32 color = Pack(command.color, command.alpha);
        const float scale = glm::length(command.placement.x);
        list._FringeScale = scale > 0.01f ? 1 / scale : 1; // soft edges stay one pixel wide
        bool placed = false;
        switch (command.kind)
        {
        case UiCommand::Kind::Box:
            AddBox(command);
            break;
        case UiCommand::Kind::Image:
            AddImage(command.area, ui.Text(command), color);
            break;
        case UiCommand::Kind::Text:
            // The same test as in AddText. The two have to agree, or text would be placed twice or
            // not at all.
            placed = command.placement.x == Vector2(1, 0) && command.placement.y == Vector2(0, 1);
            AddText(
                ui.Text(command), {command.area.x, command.area.y}, command.size, command.bold, command.placement,
                color);
            break;
        case UiCommand::Kind::Arc:
            AddArc(command, color);
            break;
        }
        if (placed)
            return;
        for (int i = first; i < list.VtxBuffer.Size; ++i)
        {
            ImVec2& position = list.VtxBuffer[i].pos;
            position = Im(command.placement({position.x, position.y}));
        }
    }

    void Submit(int width, int height)
    {
        glUseProgram(program);
        glUniform2f(glGetUniformLocation(program, "size"), float(width), float(height));
        glBindVertexArray(vertexArray);
        // The vertex array remembers the index buffer but not this binding, which glBufferData
        // needs.
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, list.VtxBuffer.size_in_bytes(), list.VtxBuffer.Data, GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, list.IdxBuffer.size_in_bytes(), list.IdxBuffer.Data, GL_STREAM_DRAW);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glEnable(GL_SCISSOR_TEST);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        const GLenum indexType = sizeof(ImDrawIdx) == 2 ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT;
        for (const ImDrawCmd& command : list.CmdBuffer)
        {
            const ImVec4& clip = command.ClipRect;
            const int left = int(std::clamp(std::round(clip.x), 0.f, float(width)));
            const int right = int(std::clamp(std::round(clip.z), 0.f, float(width)));
            const int top = int(std::clamp(std::round(clip.y), 0.f, float(height)));
            const int bottom = int(std::clamp(std::round(clip.w), 0.f, float(height)));
            if (right <= left || bottom <= top || command.ElemCount == 0)
                continue;
            // OpenGL counts from the bottom: at a height of 600, a clip from 100 to 250 starts at
            // 350 and is 150 high.
            glScissor(left, height - bottom, right - left, bottom - top);
            // The base vertex lets indices of 16 bits reach beyond the first 65536 vertices.
            glDrawElementsBaseVertex(
                GL_TRIANGLES, int(command.ElemCount), indexType,
                reinterpret_cast<const void*>(uintptr_t(command.IdxOffset) * sizeof(ImDrawIdx)),
                int(command.VtxOffset));
        }
        // The depth test and face culling stay off, so whoever draws next has to turn them on if
        // needed.
        glDisable(GL_SCISSOR_TEST);
        glDisable(GL_BLEND);
    }
};

UiPainter::UiPainter() : _parts(std::make_unique<Parts>())
{
    Parts& parts = *_parts;
    // ImGui sets these at the start of its own frames. The list is used without them, so they are
    // set here.
    parts.shared.SetCircleTessellationMaxError(0.2f);
    parts.shared.CurveTessellationTol = 1;
    parts.program = MakeProgram(vertexShader, fragmentShader);
    glGenTextures(1, &parts.texture);
    glBindTexture(GL_TEXTURE_2D, parts.texture);
    glTexImage2D(
        GL_TEXTURE_2D, 0, GL_RGBA8, textureSize, textureSize, 0, GL_RGBA, GL_UNSIGNED_BYTE,
        std::vector<uint8_t>(size_t(textureSize) * textureSize * 4).data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glGenVertexArrays(1, &parts.vertexArray);
    glGenBuffers(2, parts.buffers);
    // Bound before the buffers and attributes, because it records the index buffer and, for each
    // attribute, the array buffer bound at that moment.
    glBindVertexArray(parts.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, parts.buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, parts.buffers[1]);
    SetAttribute(0, 2, sizeof(ImDrawVert), offsetof(ImDrawVert, pos));
    SetAttribute(1, 2, sizeof(ImDrawVert), offsetof(ImDrawVert, uv));
    SetByteColor(2, sizeof(ImDrawVert), offsetof(ImDrawVert, col));
    parts.StartTexture();
}

UiPainter::~UiPainter()
{
    glDeleteProgram(_parts->program);
    glDeleteTextures(1, &_parts->texture);
    glDeleteVertexArrays(1, &_parts->vertexArray);
    glDeleteBuffers(2, _parts->buffers);
}

void UiPainter::AddIcons(Icons icons)
{
    for (auto& [name, icon] : icons)
        _parts->icons[name].shapes = std::move(icon);
    _parts->full = true; // forgets the old drawings
}

void UiPainter::Draw(const UiList& ui, int width, int height)
{
    Parts& parts = *_parts;
    glActiveTexture(GL_TEXTURE0);
    // Bound before StartTexture and Add, as both store tiles in whatever texture is bound.
    glBindTexture(GL_TEXTURE_2D, parts.texture);
    if (parts.full)
        parts.StartTexture();
    ImDrawList& list = parts.list;
    list._ResetForNewFrame();
    // Set after the reset, which puts the default flags back. The offsets allowed here are the
    // ones Submit passes as the base vertex.
    list.Flags = ImDrawListFlags_AntiAliasedLines | ImDrawListFlags_AntiAliasedFill | ImDrawListFlags_AllowVtxOffset;
    list.PushTextureID(nullptr);
    for (const UiCommand& command : ui.Commands())
        parts.Add(command, ui);
    parts.Submit(width, height);
}

} // namespace Render
