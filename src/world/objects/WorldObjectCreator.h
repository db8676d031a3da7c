#pragma once

#include "world/objects/WorldObjectModel.h"

namespace Game
{
namespace Models
{
class WorldObjectsModel;
}

// Finds the template of each kind of world object: the one with the same name as the kind.
class WorldObjectsProvider : public Component
{
public:
    // Throws if there is none; the first failure is logged.
    Ref<WorldObjectModel> operator[](WorldObjectID worldObjectID);

private:
    std::map<WorldObjectID, Ref<WorldObjectModel>> _data; // those requested so far
};

// The one place where world objects are made:
//     _worldObjectCreator->Create(WorldObjectID::CampFire, position, rotation)
// The returned object is registered, and its records are loaded. If that fails, the half-made object is destroyed and
// the caller gets the exception.
class WorldObjectCreator : public Component
{
public:
    // Makes a new numbered object, which is restored whenever its scene loads. Without a parent it goes under the
    // default root.
    WorldObjectModel& Create(
        WorldObjectID worldObjectID, const Vector3& position, const Quaternion& rotation,
        const Ref<class Transform>& parent = {});
    WorldObjectModel& Create(
        const Ref<WorldObjectModel>& source, const Vector3& position, const Quaternion& rotation,
        const Vector3& localScale, const Ref<class Transform>& parent = {});
    // Restores the saved object with this number.
    WorldObjectModel& Create(std::uint32_t id, const Ref<WorldObjectModel>& source, const Ref<class Transform>& parent);
    // Makes an object for a spawner. It isn't saved in the lists; dataProcessing renames its records, see SpawnedBy.
    WorldObjectModel& CreateAsSpawnable(
        WorldObjectID worldObjectID, const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
        const DataProcessing& dataProcessing, const Ref<class Transform>& parent = {});

    // Every spawner names the records of its objects after itself.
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
