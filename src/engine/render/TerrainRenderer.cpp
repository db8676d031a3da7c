/*
 * Turns a terrain's heights and alphamaps into coloured meshes of up to 16 x 16 cells. The first
 * Show after a Rebuild builds them; later ones just add an instance for each piece. A piece of
 * ground owns its coarser versions through `far`, and these have a hem against gaps. Heights and
 * surface colours are baked into the pieces, while the tint of the light is worked out for each
 * picture.
 */
#include "engine/render/TerrainRenderer.h"

#include "engine/math/Math.h"
#include "engine/render/Drawing.h"

REGISTER_TYPE(TerrainRenderer)

namespace
{
constexpr int pieceCells = 16; // along each side
// The steps are 1, 2 and 4, so a full piece has 16, 8 or 4 cells along each side.
constexpr int coarsestStep = 4;

// Adds a rim that hangs down from a piece's edges, to close the gaps to pieces of another detail beside it.
void AddHem(Render::MeshData& mesh, int columns, int rows)
{
    constexpr float depth = 3;
    // Each loop stops before the corner with which the next one begins, so no point comes twice.
    // For 2 x 2 cells they add 0 1, then 2 5, 8 7 and 6 3.
    std::vector<int> edge; // seen from above, anticlockwise
    for (int i = 0; i < columns; ++i)
        edge.push_back(i);
    for (int i = 0; i < rows; ++i)
        edge.push_back(i * (columns + 1) + columns);
    for (int i = columns; i > 0; --i)
        edge.push_back(rows * (columns + 1) + i);
    for (int i = rows; i > 0; --i)
        edge.push_back(i * (columns + 1));
    const auto first = static_cast<std::uint32_t>(mesh.positions.size()),
               count = static_cast<std::uint32_t>(edge.size());
    for (const int at : edge)
    {
        mesh.positions.push_back(mesh.positions[static_cast<std::size_t>(at)] - Vector3(0, depth, 0));
        mesh.colors.push_back(mesh.colors[static_cast<std::size_t>(at)]);
    }
    for (std::uint32_t i = 0; i < count; ++i)
    {
        const std::uint32_t next = (i + 1) % count, from = static_cast<std::uint32_t>(edge[i]),
                            to = static_cast<std::uint32_t>(edge[next]);
        mesh.indices.insert(mesh.indices.end(), {from, to, first + next, from, first + next, first + i});
    }
}

// The light of the place colours its ground.
Color Tint(const ShaderValues& values, Color color)
{
    if (values.Has("Terrain_ColorMultiplier"))
    {
        const Color multiplier = values.GetColor("Terrain_ColorMultiplier");
        color = {color.r * multiplier.r, color.g * multiplier.g, color.b * multiplier.b, color.a};
    }
    // Added after multiplying: 0.5 with a multiplier of 1.2 and an addition of 0.1 gives 0.7.
    const Color addition = values.GetColor("Terrain_ColorAddition");
    return {color.r + addition.r, color.g + addition.g, color.b + addition.b, color.a};
}
} // namespace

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
    // A single cell needs two heights along each side, and BuildPiece divides by their number less
    // one.
    if (!terrain || !terrain->Data() || terrain->Data()->Resolution() < 2)
        return;
    if (_pieces.empty())
        Build(*terrain->Data());
    const Color color = Tint(drawing.globalValues, ShownColor());
    for (const auto& piece : _pieces)
    {
        Render::Instance& instance = world.instances.emplace_back();
        instance.mesh = drawing.IdOf(piece);
        // Takes just the object's position: its rotation and scale don't affect the ground.
        instance.matrix[3] = Vector4(GetTransform().Position(), 1);
        instance.color = color;
        instance.castsShadow = CastsShadow();
        instance.surface = drawing.SurfaceOf(SharedMaterial());
        instance.isGround = true;
    }
}

Color TerrainRenderer::ColorAt(const TerrainData& data, float x, float z) const
{
    const std::vector<Color>& colors = _colors.empty() ? data.surfaces : _colors;
    if (data.alphamapResolution < 1 || data.alphamapLayers < 1 || colors.empty())
        return {0.42f, 0.58f, 0.30f, 1};
    // Broad and fine patches vary the light around 1: with an unevenness of 0.07, noises of 0.8
    // and 0.6 give 1 + 0.07 * 0.4 = 1.028.
    const float light =
        1 + _unevenness * (Math::PerlinNoise(x / 13, z / 13) + Math::PerlinNoise(x / 2.3f, z / 2.3f) - 1);
    Color sum{0, 0, 0, 1};
    // Layers without a colour add nothing. The sum isn't divided by the shares, so these have to
    // add up to 1 for the colours to keep their brightness.
    for (int i = 0; i < std::min(data.alphamapLayers, static_cast<int>(colors.size())); ++i)
    {
        const float share = data.SurfaceAt(x, z, i) * light;
        const Color& color = colors[static_cast<std::size_t>(i)];
        sum.r += color.r * share;
        sum.g += color.g * share;
        sum.b += color.b * share;
    }
    return sum;
}

void TerrainRenderer::Build(const TerrainData& data)
{
    // Neighbours share the points on their border. A resolution of 33 means 32 cells, so the
    // pieces start at 0 and 16.
    for (int row = 0; row + 1 < data.Resolution(); row += pieceCells)
        for (int column = 0; column + 1 < data.Resolution(); column += pieceCells)
            _pieces.push_back(BuildPiece(data, column, row));
}

std::unique_ptr<Mesh> TerrainRenderer::BuildPiece(
    const TerrainData& data, int firstColumn, int firstRow, int step) const
{
    Render::MeshData mesh;
    // The number of cells is rounded up and the last point held at the terrain's edge. With 20
    // heights along a side, the piece from 16 has 3 cells left: a step of 2 makes 2 columns of
    // them, with points at 16, 18 and 19.
    const int side = data.Resolution(), columns = (std::min(pieceCells, side - 1 - firstColumn) + step - 1) / step,
              rows = (std::min(pieceCells, side - 1 - firstRow) + step - 1) / step, width = columns + 1;
    for (int i = 0; i <= rows; ++i)
        for (int k = 0; k <= columns; ++k)
        {
            const int row = std::min(firstRow + i * step, side - 1),
                      column = std::min(firstColumn + k * step, side - 1);
            const float x = data.size.x * static_cast<float>(column) / static_cast<float>(side - 1),
                        z = data.size.z * static_cast<float>(row) / static_cast<float>(side - 1);
            const float height = data.Heights()[static_cast<std::size_t>(row * side + column)];
            mesh.positions.emplace_back(x, height * data.size.y, z);
            mesh.colors.push_back(ColorAt(data, x, z));
        }
    // Uses the same diagonals as the collider.
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column + 1 < width; ++column)
        {
            const auto at = static_cast<std::uint32_t>(row * width + column),
                       up = at + static_cast<std::uint32_t>(width);
            // The same triangles in reverse order, so that they face down.
            if (_isRoof)
                mesh.indices.insert(mesh.indices.end(), {at, at + 1, up, at + 1, up + 1, up});
            else
                mesh.indices.insert(mesh.indices.end(), {at, up, at + 1, at + 1, up, up + 1});
        }
    // Pieces of full detail meet exactly in their shared points, so just the coarser ones need a
    // hem.
    if (step > 1)
        AddHem(mesh, columns, rows);
    auto piece = std::make_unique<Mesh>(std::move(mesh));
    // Each call makes the next coarser version: step 1 makes 2, and 2 makes 4. A roof gets none.
    if (step < coarsestStep && !_isRoof)
        piece->far = BuildPiece(data, firstColumn, firstRow, step * 2);
    return piece;
}

void TerrainRenderer::Describe(Fields& fields)
{
    Renderer::Describe(fields);
    fields("colors", _colors);
    fields("unevenness", _unevenness);
    fields("isRoof", _isRoof);
    // These values are baked into the pieces, so freshly read ones need new pieces.
    if (fields.IsReading())
        Rebuild();
}
