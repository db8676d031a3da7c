#pragma once

#include "engine/physics/Terrain.h"
#include "engine/render/Shown.h"

class Material;
class Mesh;

// Grass, flowers and pebbles on the Terrain of its object or of one above. They can only be seen, and only near the
// camera, so there can be a great many. Each kind grows on the surfaces set for it, always at the same places. Plants
// that can be touched or gathered are separate objects.
class GroundCover : public Shown
{
public:
    struct Plant
    {
        Ref<Mesh> mesh;
        Ref<Material> material;    // may be none
        std::vector<int> surfaces; // indices of the terrain's surfaces
        float density = 1;         // per square metre
        float distance = 40;       // up to which the plant shows
        float minSize = 0.8f, maxSize = 1.2f;
        float patches = 0;  // 0: evenly spread; 1: only in patches
        float minSlope = 0; // degrees; grows only on ground at least this steep
        void Describe(Fields& fields);
    };

    void Show(Drawing& drawing, Render::World& world) override;
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    friend class GroundCoverGap;
    void Regrow(const Vector3& place, float radius);
    struct Tuft
    {
        Vector3 position;
        Vector2 turn; // cosine and sine
        float size;
    };
    struct Field // a square of one plant
    {
        bool isGrown = false;
        std::vector<Tuft> tufts;
    };

    void Show(
        std::size_t plant, const Vector3& eye, const Vector3& ahead, const TerrainData& data, Drawing& drawing,
        Render::World& world);
    void Grow(std::size_t plant, int column, int row, const TerrainData& data, Field& field) const;

    std::vector<Plant> _plants;
    std::vector<std::vector<Field>> _fields; // for each plant
};

// A floor: no plants grow through it, wherever it is moved.
class GroundCoverGap : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void Describe(Fields& fields) override { fields("size", _size); }

private:
    friend class GroundCover;
    void Tell() const;
    bool Holds(const Vector3& place) const;

    Vector2 _size{1, 1}; // along x and z
    Matrix4 _toldPlace;
};
