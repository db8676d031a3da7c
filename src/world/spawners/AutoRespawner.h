#pragma once

#include "world/objects/WorldObjectCreator.h"
#include "world/spawners/RespawningSpawner.h"

namespace Game
{
// Makes the object for a spawner that needs more than a plain world object.
class WorldObjectCreatorBase : public Component
{
public:
    // Returns false if the spawner has to make its own kind of object.
    virtual bool TryCreateInstance(
        const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
        const DataProcessing& dataProcessing, const Ref<Transform>& parent, Ref<WorldObjectModel>& model) = 0;
};

// A bag with an item.
class LootCreator : public WorldObjectCreatorBase
{
public:
    bool TryCreateInstance(
        const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
        const DataProcessing& dataProcessing, const Ref<Transform>& parent, Ref<WorldObjectModel>& model) override;
    void Describe(Fields& fields) override;

private:
    std::string _itemName;
    int _count = 1;
};

// Brings back barrels, chests and other finds. The object lasts until it is taken; each visit finds it fresh.
class AutoRespawner : public RespawningSpawner
{
public:
    class Data : public RespawningSpawner::Data
    {
    };

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<RespawningSpawner::Data> Record() const override { return _data; }
    WorldObjectModel& CreateInstance() override;
    bool HasRoom() const override;

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<WorldObjectCreatorBase> _alternativeWordlObjectCreator;
};
} // namespace Game
