#pragma once

#include "world/objects/WorldObjectModel.h"

namespace Game
{
namespace Models
{
class WorldObjectsModel;
}

// The template of each kind of world object: the one that is named like the kind.
class WorldObjectsProvider : public Component
{
public:
    // Throws if there is none; the first time that is logged.
    Ref<WorldObjectModel> operator[](WorldObjectID worldObjectID);

private:
    std::map<WorldObjectID, Ref<WorldObjectModel>> _data; // those asked for
};

// The one place where world objects are made:
//     _worldObjectCreator->Create(WorldObjectID::CampFire, position, rotation)
// What comes back is registered, and its records are loaded. If that fails, nothing is left of it, and the error
// reaches the caller.
class WorldObjectCreator : public Component
{
public:
    // A new numbered object, which is there again after each load of its scene. Without a parent it stands under the
    // default root.
    WorldObjectModel& Create(
        WorldObjectID worldObjectID, const Vector3& position, const Quaternion& rotation,
        const Ref<class Transform>& parent = {});
    WorldObjectModel& Create(
        const Ref<WorldObjectModel>& source, const Vector3& position, const Quaternion& rotation,
        const Vector3& localScale, const Ref<class Transform>& parent = {});
    // The saved object of this number.
    WorldObjectModel& Create(std::uint32_t id, const Ref<WorldObjectModel>& source, const Ref<class Transform>& parent);
    // An object of a spawner, which isn't listed; dataProcessing renames its records, see SpawnedBy.
    WorldObjectModel& CreateAsSpawnable(
        WorldObjectID worldObjectID, const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
        const DataProcessing& dataProcessing, const Ref<class Transform>& parent = {});

    // The rule of every spawner: the records are named after it.
    static DataProcessing SpawnedBy(std::string spawnerId);

    // The default root.
    Ref<class Transform> Transform();
    void SetDefaultObjectsRoot(const Ref<class Transform>& root) { _transform = root; }

    void Describe(Fields& fields) override;

private:
    WorldObjectModel& Finish(GameObject& object, WorldObjectCreationType type, std::uint32_t id, const DataProcessing&);

    Ref<Models::WorldObjectsModel> _worldObjectsModel;
    Ref<WorldObjectsProvider> _worldObjectsProvider;
    Ref<class Transform> _transform;
};
} // namespace Game
