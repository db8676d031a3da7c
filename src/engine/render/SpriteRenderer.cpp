/*
 * Turns icons and lines of text into flat meshes of small coloured rectangles, without a texture.
 * Show builds the mesh through MakeMesh and Make when there is none, and otherwise just adds an
 * instance to the picture. A changed sprite or text drops the mesh through Change. Tint and
 * placement belong to the instance, so several renderers can share a mesh.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/files/Files.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Drawing.h"
#include "engine/render/Glyphs.h"
#include "engine/render/Icons.h"

REGISTER_TYPE(SpriteRenderer)
REGISTER_TYPE(TextRenderer)

namespace
{
constexpr int dots = 128; // per metre

// A rectangle of dots, counted from the upper left corner of a square of one metre.
void AddDots(Render::MeshData& mesh, int x, int y, int width, int height, const Color& color)
{
    // Dot 0 lies at -0.5, dot 64 at 0 and dot 128 at 0.5. Rows count downwards, hence the minus
    // for y.
    const auto place = [](int value) { return static_cast<float>(value) / dots - 0.5f; };
    const float left = place(x), right = place(x + width), top = -place(y), bottom = -place(y + height);
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vector3& corner :
         {Vector3(left, bottom, 0), Vector3(left, top, 0), Vector3(right, top, 0), Vector3(right, bottom, 0)})
    {
        mesh.positions.push_back(corner);
        mesh.colors.push_back(color);
    }
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
        mesh.indices.push_back(first + corner);
}

// Calls it with the start and end of each stretch of equal dots in a row.
template <class Same, class Call>
void ForEachStretch(int width, Same same, Call call)
{
    // `x` goes one past the last dot to close the last stretch. A row of A A B B B gives (0, 2)
    // and (2, 5): the end no longer belongs to the stretch.
    for (int start = 0, x = 1; x <= width; ++x)
        if (x == width || !same(start, x))
        {
            call(start, x);
            start = x;
        }
}

const Render::Icons& AllIcons()
{
    static const Render::Icons icons = []
    {
        Render::Icons all;
        for (const auto& file : Files::List(Application::Current().Settings().dataFolder / "icons"))
            all.merge(Render::ReadIcons(Files::Read(file)));
        return all;
    }();
    return icons;
}
} // namespace

void FlatRenderer::Show(Drawing& drawing, Render::World& world)
{
    if (!_mesh)
        _mesh = MakeMesh();
    // An unknown icon or an empty text gives an empty mesh. It is kept all the same, so it isn't
    // built again for the next picture.
    if (_mesh->Data().positions.empty())
        return;
    Render::Instance& instance = world.instances.emplace_back();
    instance.mesh = drawing.IdOf(_mesh);
    instance.matrix = GetTransform().LocalToWorld();
    if (facesCamera)
    {
        // The first three columns of the inverse view are the camera's axes in the world. They
        // replace the object's axes but take over their lengths, so scale and position stay.
        const Matrix4 eye = glm::inverse(world.camera.view);
        for (int axis = 0; axis < 3; ++axis)
            instance.matrix[axis] = eye[axis] * glm::length(Vector3(instance.matrix[axis]));
    }
    instance.color = ShownColor();
    instance.glow = isPaint ? 0.0f : 1.0f;
    instance.castsShadow = false;
}

std::shared_ptr<Mesh> FlatRenderer::MakeMesh() const
{
    return std::make_shared<Mesh>(Make());
}

void FlatRenderer::Describe(Fields& fields)
{
    Renderer::Describe(fields);
    fields("facesCamera", facesCamera);
    fields("isPaint", isPaint);
}

void SpriteRenderer::SetSprite(std::string_view sprite)
{
    if (_sprite == sprite)
        return;
    _sprite = sprite;
    Change();
}

// All renderers of the same icon share its mesh, as hundreds of bags may lie about.
std::shared_ptr<Mesh> SpriteRenderer::MakeMesh() const
{
    // The pointers are weak: a mesh lives as long as something uses it, and is made anew when it
    // is wanted after that.
    static std::map<std::string, std::weak_ptr<Mesh>> made;
    std::weak_ptr<Mesh>& known = made[_sprite];
    std::shared_ptr<Mesh> mesh = known.lock();
    if (!mesh)
        known = mesh = FlatRenderer::MakeMesh();
    return mesh;
}

Render::MeshData SpriteRenderer::Make() const
{
    Render::MeshData mesh;
    const auto icon = AllIcons().find(_sprite);
    if (icon == AllIcons().end())
        return mesh;
    const std::vector<std::uint8_t> pixels = Render::DrawIcon(icon->second, dots);
    for (int y = 0; y < dots; ++y)
    {
        const std::uint8_t* const row = pixels.data() + std::ptrdiff_t{y} * dots * 4;
        // Equal neighbours in a row become one rectangle; otherwise an icon could need 128 x 128
        // of them.
        ForEachStretch(
            dots, [&](int a, int b) { return std::equal(row + a * 4, row + a * 4 + 4, row + b * 4); },
            [&](int from, int to)
            {
                const std::uint8_t* const pixel = row + from * 4;
                const auto alpha = static_cast<float>(pixel[3]);
                // The colours come multiplied by alpha, and the division undoes it: 100 at an
                // alpha of 200 becomes 0.5. Dots below half opacity are left out, the others
                // become fully opaque.
                if (alpha > 127)
                    AddDots(mesh, from, y, to - from, 1, {pixel[0] / alpha, pixel[1] / alpha, pixel[2] / alpha, 1});
            });
    }
    return mesh;
}

void SpriteRenderer::Describe(Fields& fields)
{
    FlatRenderer::Describe(fields);
    fields("sprite", _sprite);
    // The sprite may just have been read, and the old mesh would still show the previous one.
    Change();
}

void TextRenderer::SetText(std::string_view text)
{
    if (_text == text)
        return;
    _text = text;
    Change();
}

Render::MeshData TextRenderer::Make() const
{
    Render::MeshData mesh;
    float pen = 0;
    for (std::string_view rest = _text; !rest.empty();)
    {
        const std::uint32_t character = Render::TakeCharacter(rest);
        const Render::GlyphImage glyph = Render::DrawGlyph(character, true, dots, 0);
        for (int y = 0; y < glyph.height; ++y)
        {
            const std::uint8_t* const row = glyph.coverage.data() + std::ptrdiff_t{y} * glyph.width;
            ForEachStretch(
                glyph.width, [&](int a, int b) { return (row[a] > 127) == (row[b] > 127); },
                [&](int from, int to)
                {
                    if (row[from] > 127)
                        AddDots(mesh, static_cast<int>(pen) + glyph.left + from, glyph.top + y, to - from, 1, {});
                });
        }
        pen += Render::Advance(character, true) * dots;
    }
    // Dot 0 is at -0.5, so a line of 256 dots reaches from -0.5 to 1.5. Moved by 0.5 - 1, it
    // reaches from -1 to 1.
    for (Vector3& position : mesh.positions)
        position.x += 0.5f - pen / dots / 2;
    return mesh;
}

void TextRenderer::Describe(Fields& fields)
{
    FlatRenderer::Describe(fields);
    fields("text", _text);
    Change();
}
