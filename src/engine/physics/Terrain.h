#pragma once

#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

// A tree that stands on a terrain; its position is a share 0..1 of the terrain's size.
struct TerrainTree
{
    Vector3 position;
    int prototype = 0;
    float scale = 1;

    void Describe(Fields& fields);
};

// A landscape given by heights on a square grid, with its plants and surfaces. Designers paint both as PNG maps under
// data/, north (z) up: `heightMap` in grey, from black at the terrain's foot to white size.y above it; `paint` in the
// colours of `surfaces`, where each dot has one surface.
class TerrainData : public Asset
{
public:
    // `resolution` heights along each side, each 0..1 of size.y; rows start at the lowest z, and x grows along a row.
    void SetHeights(int resolution, std::vector<float> heights);
    int Resolution() const { return _resolution; }
    const std::vector<float>& Heights() const { return _heights; }
    // Metres above the terrain's foot, at a place on it in metres; places outside get the height of the nearest edge.
    float HeightAt(float x, float z) const;
    // How much of a surface shows there, 0..1.
    float SurfaceAt(float x, float z, int surface) const;
    void Describe(Fields& fields) override;

    Vector3 size{100, 30, 100};
    // The share of each surface: alphamapLayers numbers for each of alphamapResolution² places.
    int alphamapResolution = 0;
    int alphamapLayers = 0;
    std::vector<float> alphamaps;
    std::vector<Color> surfaces; // the colour of each
    std::vector<TerrainTree> trees;
    Color wavingGrassTint; // of the grass that grows everywhere and sways

private:
    void ReadHeightMap();
    void ReadPaint();

    std::string _heightMap;
    std::string _paint;
    int _resolution = 0;
    std::vector<float> _heights;
};

// Puts a TerrainData into the world, with its lowest corner at the object's position. Rotation and scale have no
// effect. A TerrainCollider makes it solid.
class Terrain : public Component
{
public:
    Ref<TerrainData> Data() const { return _data; }
    void SetData(Ref<TerrainData> data) { _data = std::move(data); }
    // Above the terrain's foot, at the x and z of a world position; 0 without data.
    float SampleHeight(const Vector3& position) const;
    void Describe(Fields& fields) override;

private:
    Ref<TerrainData> _data;
};
