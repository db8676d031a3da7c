/*
 * Stores a landscape as grids of heights and surface shares and answers what lies at a given
 * place. The grids come either as plain numbers or from two pictures, which replace the numbers
 * when Describe reads the fields. Both grids run from the lowest z upwards, while pictures start
 * at the top, so the readers turn the rows round. Lookups scale a place in metres to the grid and
 * clamp it to the edges; heights are interpolated within a cell, surfaces taken from the nearest
 * place. A Terrain only moves world positions into the data's own space before it asks.
 */
#include "engine/physics/Terrain.h"

#include "engine/files/Bitmap.h"
#include "engine/files/Files.h"
#include "engine/math/Math.h"
#include "engine/object/Fields.h"
#include "engine/scene/Transform.h"

REGISTER_TYPE(TerrainData)
REGISTER_TYPE(Terrain)

void TerrainTree::Describe(Fields& fields)
{
    fields("position", position);
    fields("prototype", prototype);
    fields("scale", scale);
}

void TerrainData::SetHeights(int resolution, std::vector<float> heights)
{
    // HeightAt relies on this check: it needs at least one whole cell and doesn't test its
    // indices. When it throws, the old heights are still in place.
    if (resolution < 2 || heights.size() != static_cast<std::size_t>(resolution) * static_cast<std::size_t>(resolution))
        throw std::invalid_argument("a terrain needs resolution x resolution heights, and at least 2 x 2");
    _resolution = resolution;
    _heights = std::move(heights);
}

float TerrainData::HeightAt(float x, float z) const
{
    if (_heights.empty() || size.x <= 0 || size.z <= 0)
        return 0;
    const auto last = static_cast<float>(_resolution - 1);
    const float u = Math::Clamp01(x / size.x) * last, v = Math::Clamp01(z / size.z) * last;
    // The far edge belongs to the last cell, or the corners beyond it would be read. With a
    // resolution of 3 and a size of 100, x = 100 gives u = 2, column 1 and a = 1.
    const int column = std::min(static_cast<int>(u), _resolution - 2),
              row = std::min(static_cast<int>(v), _resolution - 2);
    // The place within the cell, 0..1 each way. The cell is split along the line a + b = 1, and
    // each half starts from its own corner, so both give the same height on that line. If only the
    // corner at (1, 1) is 1 and the others are 0, a = b = 0.75 gives 1 - 0.25 - 0.25 = 0.5.
    const float a = u - static_cast<float>(column), b = v - static_cast<float>(row);
    const auto at = [&](int dx, int dz)
    { return _heights[static_cast<std::size_t>((row + dz) * _resolution + column + dx)]; };
    // Uses the same two triangles as the collider.
    const float height = a + b <= 1 ? at(0, 0) + a * (at(1, 0) - at(0, 0)) + b * (at(0, 1) - at(0, 0))
                                    : at(1, 1) + (1 - a) * (at(0, 1) - at(1, 1)) + (1 - b) * (at(1, 0) - at(1, 1));
    return height * size.y;
}

float TerrainData::SurfaceAt(float x, float z, int surface) const
{
    if (alphamapResolution < 1 || surface < 0 || surface >= alphamapLayers || size.x <= 0 || size.z <= 0)
        return 0;
    const auto last = static_cast<float>(alphamapResolution - 1);
    // Adding a half rounds to the nearest place. With a resolution of 5 and a size of 100, x = 30
    // gives 1.2 + 0.5, so column 1.
    const auto column = static_cast<std::size_t>(Math::Clamp01(x / size.x) * last + 0.5f),
               row = static_cast<std::size_t>(Math::Clamp01(z / size.z) * last + 0.5f);
    // The shares of one place lie side by side. With a resolution of 5 and 3 layers, surface 2 at
    // row 2, column 1 is at (2 * 5 + 1) * 3 + 2 = 35.
    const std::size_t at =
        (row * static_cast<std::size_t>(alphamapResolution) + column) * static_cast<std::size_t>(alphamapLayers) +
        static_cast<std::size_t>(surface);
    // The array is public and may not fit the other numbers, so the index is checked here.
    return at < alphamaps.size() ? alphamaps[at] : 0;
}

void TerrainData::ReadHeightMap()
{
    const Bitmap map = ReadBitmap(Application::Current().Settings().dataFolder / _heightMap, 1);
    if (map.width != map.height)
        throw FileError("\"" + _heightMap + "\" isn't square");
    std::vector<float> heights;
    heights.reserve(map.values.size());
    // The picture's bottom row is the south edge, which has the lowest z and so comes first.
    for (int row = map.height - 1; row >= 0; --row)
        for (int column = 0; column < map.width; ++column)
            heights.push_back(static_cast<float>(*map.At(column, row)) / 65535);
    SetHeights(map.width, std::move(heights));
}

void TerrainData::ReadPaint()
{
    const Bitmap map = ReadBitmap(Application::Current().Settings().dataFolder / _paint, 3);
    if (map.width != map.height || surfaces.empty())
        throw FileError("\"" + _paint + "\" isn't square, or there are no surfaces");
    // Finds the surface whose colour is closest to the dot's, so colours needn't match exactly.
    // Squared distances are enough to compare, and the first surface wins a tie. There must be at
    // least one surface.
    const auto nearestSurface = [&](const std::uint16_t* dot)
    {
        const auto distance = [&](const Color& color)
        {
            const Vector3 away(
                static_cast<float>(dot[0]) / 65535 - color.r, static_cast<float>(dot[1]) / 65535 - color.g,
                static_cast<float>(dot[2]) / 65535 - color.b);
            return glm::dot(away, away);
        };
        const auto nearest = std::min_element(
            surfaces.begin(), surfaces.end(),
            [&](const Color& a, const Color& b) { return distance(a) < distance(b); });
        return static_cast<std::size_t>(nearest - surfaces.begin());
    };
    alphamapResolution = map.width;
    alphamapLayers = static_cast<int>(surfaces.size());
    // Starts from zero, because the shares are added up below.
    alphamaps.assign(static_cast<std::size_t>(map.width * map.width) * surfaces.size(), 0);
    // Each dot also colours its neighbours a little, so that no edge looks like a staircase.
    for (int row = 0; row < map.height; ++row)
        for (int column = 0; column < map.width; ++column)
        {
            const std::size_t surface = nearestSurface(map.At(column, map.height - 1 - row));
            for (int up = -1; up <= 1; ++up)
                for (int right = -1; right <= 1; ++right)
                {
                    // At the edges, the part that would fall outside stays on the edge itself, so
                    // nothing is lost and the shares of each place still add up to 1.
                    const int x = std::clamp(column + right, 0, map.width - 1),
                              z = std::clamp(row + up, 0, map.height - 1);
                    // A dot gives 0.25 to its own place, 0.125 to each of the four beside it and
                    // 0.0625 to each corner, 1 in all. Along a straight border between two
                    // surfaces, a place next to it gets 0.75 of its own and 0.25 of the other.
                    const float share = (up == 0 ? 0.5f : 0.25f) * (right == 0 ? 0.5f : 0.25f);
                    alphamaps[static_cast<std::size_t>(z * map.width + x) * surfaces.size() + surface] += share;
                }
        }
}

void TerrainData::Describe(Fields& fields)
{
    fields("size", size);
    fields("resolution", _resolution);
    fields("heights", _heights);
    fields("alphamapResolution", alphamapResolution);
    fields("alphamapLayers", alphamapLayers);
    fields("alphamaps", alphamaps);
    fields("surfaces", surfaces);
    fields("heightMap", _heightMap);
    fields("paint", _paint);
    fields("trees", trees);
    if (!fields.IsReading())
        return;
    // Runs after all fields are read, since ReadPaint needs the surfaces. The maps overwrite the
    // heights and shares that were just read. If the height map fails with a runtime_error, the
    // paint isn't read either.
    try
    {
        if (!_heightMap.empty())
            ReadHeightMap();
        if (!_paint.empty())
            ReadPaint();
    }
    catch (const std::runtime_error& error)
    {
        fields.Fail(error.what());
    }
    // No heights with a resolution of 0 is a valid, flat terrain. Other mismatches, such as a
    // resolution of 4 with 15 heights, are emptied so that HeightAt returns 0 and doesn't read
    // past the end.
    if ((!_heights.empty() || _resolution != 0) &&
        (_resolution < 2 ||
         _heights.size() != static_cast<std::size_t>(_resolution) * static_cast<std::size_t>(_resolution)))
    {
        _resolution = 0;
        _heights.clear();
        fields.Fail("a terrain needs resolution x resolution heights, and at least 2 x 2");
    }
}

float Terrain::SampleHeight(const Vector3& position) const
{
    if (!_data)
        return 0;
    // The result doesn't include the object's own height; add its y to get a world position.
    const Vector3 local = position - GetTransform().Position();
    return _data->HeightAt(local.x, local.z);
}

void Terrain::Describe(Fields& fields)
{
    fields("data", _data);
}
