#pragma once

#include "engine/scene/GameObject.h"

class Random;
class TerrainData;

namespace Game::Demo
{

// Raises an island out of the sea and plants it, the same one each time. It needs a Terrain, a TerrainCollider and a
// TerrainRenderer with colours for seabed, sand, meadow, wood and rock.
class DemoIsland : public Component
{
public:
    void Awake() override;
    void Describe(Fields& fields) override;

private:
    struct Growth
    {
        Ref<GameObject> source; // a template
        int count = 0;
        float lowest = 1, highest = 10; // metres above the sea
        float steepest = 30;            // degrees
        float inWoods = 0;              // 1: only in woods, -1: only outside
        float minSize = 0.8f, maxSize = 1.25f;
        void Describe(Fields& fields);
    };

    float HeightAt(float x, float z) const; // above the sea
    float WoodsAt(float x, float z) const;  // 0..1
    float SteepnessAt(float x, float z) const;
    void MakeGround();
    void Plant(const Growth& growth, Random& random);

    float _radius = 62;
    float _height = 11;
    std::uint32_t _seed = 1;
    Vector2 _clearing{0, 0}; // nothing big grows near it
    std::vector<Growth> _growths;
    std::unique_ptr<TerrainData> _data;
};
} // namespace Game::Demo
