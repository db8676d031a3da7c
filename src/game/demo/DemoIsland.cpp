/*
 * Builds an island from noise when the object awakes: first the terrain with its painted layers,
 * then the plants. HeightAt() is the single source of the shape; painting, steepness and planting
 * all query it, so plants match the ground without reading the finished terrain. Heights are
 * relative to the shore at 0, with the sea floor below.
 */
#include "game/demo/DemoIsland.h"

#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Terrain.h"
#include "engine/scene/Template.h"

namespace Game::Demo
{
REGISTER_TYPE(DemoIsland, -100) // others stand on it

namespace
{
constexpr float seaDepth = 5;
constexpr float cell = 1;

// Eases between the limits with a flat start and end: a share of 0.25 becomes 0.0625 * 2.5 =
// 0.156, and 0.5 stays 0.5.
float Smooth(float from, float to, float value)
{
    const float share = Math::InverseLerp(from, to, value);
    return share * share * (3 - 2 * share);
}
} // namespace

void DemoIsland::Awake()
{
    MakeGround();
    // One generator serves all growths in turn, so changing the count or limits of one also moves
    // the plants of those after it.
    Random random(_seed);
    for (const Growth& growth : _growths)
        Plant(growth, random);
}

float DemoIsland::HeightAt(float x, float z) const
{
    const auto noise = [&](float scale, float shift)
    { return Math::PerlinNoise(x / scale + shift + 50, z / scale - shift + 50) - 0.5f; };
    const float coast = _radius * (0.8f + 0.45f * noise(38, 3.3f) + 0.12f * noise(11, 7.7f));
    const float inland = coast - std::sqrt(x * x + z * z);
    // Outside the coast the floor sinks by 0.16 per unit and levels off at -5, about 31 units out.
    if (inland < 0)
        return std::max(inland * 0.16f, -seaDepth);
    const float beach = std::min(inland * 0.11f, 1.1f);
    const float hills = Smooth(9, 34, inland) * (_height * (0.42f + 1.5f * noise(31, 1.1f)) + 1.2f * noise(9, 5.5f));
    // Hills vanish within 5 units of the clearing's centre and are back to full height at 15,
    // leaving level ground between.
    const float clearing = Smooth(5, 15, glm::distance(Vector2(x, z), _clearing));
    return beach + std::max(hills, 0.0f) * clearing + 0.25f * noise(5, 2.2f) * Smooth(4, 12, inland);
}

float DemoIsland::WoodsAt(float x, float z) const
{
    return Smooth(0.42f, 0.62f, Math::PerlinNoise(x / 21 + 80, z / 21 + 20));
}

float DemoIsland::SteepnessAt(float x, float z) const
{
    // Compares points 1.4 apart on each axis, hence the division below: a rise of 1.4 gives 45
    // degrees.
    const Vector2 slope(HeightAt(x + 0.7f, z) - HeightAt(x - 0.7f, z), HeightAt(x, z + 0.7f) - HeightAt(x, z - 0.7f));
    return glm::degrees(std::atan(glm::length(slope) / 1.4f));
}

void DemoIsland::MakeGround()
{
    // Samples stand on both edges, so there is one more than there are cells: radius 40 gives 101
    // samples over a length of 100.
    const int side = static_cast<int>(_radius * 2.5f / cell) + 1;
    const float length = static_cast<float>(side - 1) * cell, top = _height * 2;
    _data = std::make_unique<TerrainData>();
    _data->size = {length, seaDepth + top, length};
    _data->alphamapResolution = side;
    _data->alphamapLayers = 5;
    std::vector<float> heights;
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column)
        {
            const float x = static_cast<float>(column) * cell - length / 2,
                        z = static_cast<float>(row) * cell - length / 2;
            const float height = HeightAt(x, z);
            // The terrain stores heights as shares of its full range. With _height 10 the range is
            // 25, so the shore at 0 becomes 0.2.
            heights.push_back(Math::Clamp01((height + seaDepth) / (seaDepth + top)));

            const float spread = (Math::PerlinNoise(x / 4 + 9, z / 4 + 9) - 0.5f) * 0.9f;
            const float dry = Smooth(-0.5f, 0.35f, height), green = Smooth(0.95f, 1.35f, height + spread * 0.6f);
            const float rock = Smooth(33, 43, SteepnessAt(x, z) + spread * 12) * green;
            const float woods = Math::Clamp01(WoodsAt(x, z) + spread * 0.5f);
            // The number and order of these shares must agree with alphamapLayers.
            for (const float share :
                 {1 - dry, dry * (1 - green), green * (1 - rock) * (1 - woods), green * (1 - rock) * woods, rock})
                _data->alphamaps.push_back(share);
        }
    _data->SetHeights(side, std::move(heights));
    // Centres the terrain on the origin and lowers it by the sea depth, so stored heights match
    // HeightAt() again.
    GetTransform().SetPosition({-length / 2, -seaDepth, -length / 2});
    GetComponent<Terrain>()->SetData(_data);
    GetComponent<TerrainCollider>()->SetData(_data);
}

void DemoIsland::Plant(const Growth& growth, Random& random)
{
    if (!growth.source)
        return;
    int planted = 0;
    // Limits the attempts to 60 per wanted plant, so conditions that hardly any spot meets end
    // with fewer plants instead of an endless loop.
    for (int tries = 0; planted < growth.count && tries < growth.count * 60; ++tries)
    {
        const float x = random.Range(-_radius, _radius), z = random.Range(-_radius, _radius);
        const float height = HeightAt(x, z);
        if (height < growth.lowest || height > growth.highest || SteepnessAt(x, z) > growth.steepest)
            continue;
        // The sign picks woods or open land, the size how strictly. At WoodsAt() 0.8, a value of 1
        // rejects 20% of spots, -1 rejects 80%, and 0 rejects none.
        if (random.Value() < (growth.inWoods > 0 ? 1 - WoodsAt(x, z) : WoodsAt(x, z)) * std::abs(growth.inWoods))
            continue;
        if (glm::distance(Vector2(x, z), _clearing) < 7)
            continue;
        const Quaternion turn = Math::FromEuler(random.Range(-4.0f, 4.0f), random.Range(0.0f, 360.0f), 0);
        // Sunk slightly, so that a tilted plant does not show a gap beneath it.
        GameObject& plant = Instantiate(growth.source, {x, height - 0.05f, z}, turn);
        const float size = random.Range(growth.minSize, growth.maxSize);
        plant.GetTransform().SetLocalScale({size, size * random.Range(0.9f, 1.1f), size});
        ++planted;
    }
}

void DemoIsland::Growth::Describe(Fields& fields)
{
    fields("template", source);
    fields("count", count);
    fields("lowest", lowest);
    fields("highest", highest);
    fields("steepest", steepest);
    fields("inWoods", inWoods);
    fields("minSize", minSize);
    fields("maxSize", maxSize);
}

void DemoIsland::Describe(Fields& fields)
{
    fields("radius", _radius);
    fields("height", _height);
    fields("seed", _seed);
    fields("clearing", _clearing);
    fields("growths", _growths);
}
} // namespace Game::Demo
