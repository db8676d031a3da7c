#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/Scene.h"

// Parts of a large world that are loaded around the player. A scene holds sectors, each a box with a separate scene for
// its objects. A RegionLoader on the player loads the sectors nearby and unloads the others.

// A box around its object. Its scene is loaded while a region loader wants it, and unloaded with the sector.
class StreamingSector : public Component
{
public:
    Bounds GetBounds() const { return {GetTransform().Position(), _size / 2.0f}; }
    void Load();
    void Unload();
    // Whether its scene is loaded, or can't be; false while it is unloaded.
    bool IsLoaded() const;

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    Vector3 _size{100, 100, 100};
    std::string _scene; // empty: the sector is only a named place
    Ref<Scene> _loaded;
    std::shared_ptr<AsyncOperation> _loading;
};

// Remembers the sectors in which its object was when it was last enabled.
class StreamingMember : public Component
{
public:
    const std::vector<Ref<StreamingSector>>& Sectors() const { return _sectors; }
    void OnEnable() override;

private:
    std::vector<Ref<StreamingSector>> _sectors;
};

// Keeps all sectors loaded that touch a box around its object.
class RegionLoader : public Component
{
public:
    const Vector3& LoadSize() const { return _loadSize; } // full width, height and depth
    void SetLoadSize(const Vector3& size) { _loadSize = size; }
    // Whether all sectors around the object's present place are loaded.
    bool IsRegionLoaded() const;

    void Update() override;
    void Describe(Fields& fields) override { fields("loadSize", _loadSize); }

private:
    Vector3 _loadSize{200, 200, 200};
};
