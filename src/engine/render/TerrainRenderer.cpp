#include "engine/render/TerrainRenderer.h"

#include "engine/physics/Mesh.h"
#include "engine/render/Drawing.h"

REGISTER_TYPE(TerrainRenderer)

void TerrainRenderer::SetColors(std::vector<Color> colors)
{
    _colors = std::move(colors);
    Rebuild();
}

Bounds TerrainRenderer::LocalBounds() const
{
    const Ref<Terrain> terrain = GetComponent<Terrain>();
    if (!terrain || !terrain->Data())
        return {};
    return {terrain->Data()->size * 0.5f, terrain->Data()->size * 0.5f};
}

void TerrainRenderer::Show(Drawing& drawing, Render::World& world)
{
    const Ref<Terrain> terrain = GetComponent<Terrain>();
    if (!terrain || !terrain->Data() || terrain->Data()->Resolution() < 2)
        return;
    if (!_mesh)
        Build(*terrain->Data());
    Render::Instance& instance = world.instances.emplace_back();
    instance.mesh = drawing.IdOf(_mesh);
    instance.matrix[3] = Vector4(GetTransform().Position(), 1);
    instance.color = ShownColor();
    instance.castsShadow = CastsShadow();
}

void TerrainRenderer::Build(const TerrainData& data)
{
    Render::MeshData mesh;
    const int side = data.Resolution(), cells = data.alphamapResolution;
    const auto colorAt = [&](float x, float z) // shares of the size
    {
        if (cells < 1 || data.alphamapLayers < 1 || _colors.empty())
            return Color{0.42f, 0.58f, 0.30f, 1};
        const auto cell = [&](float share)
        { return std::min(static_cast<std::size_t>(share * static_cast<float>(cells)), std::size_t(cells) - 1); };
        const std::size_t layers = static_cast<std::size_t>(data.alphamapLayers),
                          first = (cell(z) * std::size_t(cells) + cell(x)) * layers;
        Color sum{0, 0, 0, 1};
        for (std::size_t i = 0; i < std::min(layers, _colors.size()) && first + i < data.alphamaps.size(); ++i)
        {
            const float share = data.alphamaps[first + i];
            sum.r += _colors[i].r * share;
            sum.g += _colors[i].g * share;
            sum.b += _colors[i].b * share;
        }
        return sum;
    };
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column)
        {
            const float x = static_cast<float>(column) / static_cast<float>(side - 1),
                        z = static_cast<float>(row) / static_cast<float>(side - 1);
            const float height = data.Heights()[static_cast<std::size_t>(row * side + column)];
            mesh.positions.push_back(Vector3(x, height, z) * data.size);
            mesh.colors.push_back(colorAt(x, z));
        }
    // The diagonals of the collider.
    for (int row = 0; row + 1 < side; ++row)
        for (int column = 0; column + 1 < side; ++column)
        {
            const auto at = static_cast<std::uint32_t>(row * side + column), up = at + static_cast<std::uint32_t>(side);
            mesh.indices.insert(mesh.indices.end(), {at, up, at + 1, at + 1, up, up + 1});
        }
    _mesh = std::make_unique<Mesh>(std::move(mesh));
}

void TerrainRenderer::Describe(Fields& fields)
{
    Renderer::Describe(fields);
    fields("colors", _colors);
    if (fields.IsReading())
        Rebuild();
}
