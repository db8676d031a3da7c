#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/Scene.h"

// Parts of a large world that come and go with the player. A scene holds sectors, each a box with a scene of its own
// for what stands in it. A RegionLoader on the player brings those near by and lets the others go.

// A box around its object. Its scene is there while a region loader wants it, and goes with the sector.
class StreamingSector : public Component
{
public:
    Bounds GetBounds() const { return {GetTransform().Position(), _size / 2.0f}; }
    void Load();
    void Unload();
    // Its scene is there, or can't be had; not while it is unloaded.
    bool IsLoaded() const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Vector3 _size{100, 100, 100};
    std::string _scene; // none: the sector is only a named place
    Ref<Scene> _loaded;
    std::shared_ptr<AsyncOperation> _loading;
};

// Knows in which sectors its object stood when it was enabled last.
class StreamingMember : public Component
{
public:
    const std::vector<Ref<StreamingSector>>& Sectors() const { return _sectors; }
    void OnEnable() override;

private:
    std::vector<Ref<StreamingSector>> _sectors;
};

// Keeps the sectors loaded that touch a box around its object.
class RegionLoader : public Component
{
public:
    const Vector3& LoadSize() const { return _loadSize; } // from side to side
    void SetLoadSize(const Vector3& size) { _loadSize = size; }
    // Everything is there, where its object stands now.
    bool IsRegionLoaded() const;

    void Update() override;
    void Describe(Fields& fields) override { fields("loadSize", _loadSize); }

private:
    Vector3 _loadSize{200, 200, 200};
};
