#include "engine/physics/Terrain.h"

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
    const int column = std::min(static_cast<int>(u), _resolution - 2),
              row = std::min(static_cast<int>(v), _resolution - 2);
    const float a = u - static_cast<float>(column), b = v - static_cast<float>(row);
    const auto at = [&](int dx, int dz)
    { return _heights[static_cast<std::size_t>((row + dz) * _resolution + column + dx)]; };
    // The two triangles that the collider has too.
    const float height = a + b <= 1 ? at(0, 0) + a * (at(1, 0) - at(0, 0)) + b * (at(0, 1) - at(0, 0))
                                    : at(1, 1) + (1 - a) * (at(0, 1) - at(1, 1)) + (1 - b) * (at(1, 0) - at(1, 1));
    return height * size.y;
}

void TerrainData::Describe(Fields& fields)
{
    fields("size", size);
    fields("resolution", _resolution);
    fields("heights", _heights);
    fields("alphamapResolution", alphamapResolution);
    fields("alphamapLayers", alphamapLayers);
    fields("alphamaps", alphamaps);
    fields("trees", trees);
    if (fields.IsReading() && (!_heights.empty() || _resolution != 0) &&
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
    const Vector3 local = position - GetTransform().Position();
    return _data->HeightAt(local.x, local.z);
}

void Terrain::Describe(Fields& fields)
{
    fields("data", _data);
}
