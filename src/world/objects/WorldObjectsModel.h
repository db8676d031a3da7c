#pragma once

#include "core/events/UniqueAction.h"
#include "core/RefList.h"
#include "world/objects/WorldObjectModel.h"

namespace Game::Models
{
// The saved numbers of one kind, and the scene of each.
struct WorldObjectSavableData
{
    enum WorldObjectID WorldObjectID = {};
    std::vector<std::uint32_t> Ids;
    std::vector<EnvironmentSceneID> Environments;
    bool operator==(const WorldObjectSavableData&) const = default;
    void Describe(Fields& fields);
};

// The saved list of all numbered objects of a family.
class WorldObjectsSavableData : public Core::Storage::DataBase
{
public:
    std::vector<WorldObjectSavableData> WorldObjects;
    std::uint32_t Index = 0; // the last number given
    void Describe(Fields& fields) override;
};

class WorldObjectSavableDataNew
{
public:
    WorldObjectSavableDataNew(enum WorldObjectID worldObjectID, EnvironmentSceneID environment)
        : _worldObjectID(worldObjectID),
          _environment(environment)
    {
    }
    enum WorldObjectID WorldObjectID() const { return _worldObjectID; }
    EnvironmentSceneID Environment() const { return _environment; }

private:
    enum WorldObjectID _worldObjectID;
    EnvironmentSceneID _environment;
};

// By number, and so in the order in which they were created.
using UIntWorldObjectSavableDataNewDictinary = std::map<std::uint32_t, WorldObjectSavableDataNew>;

// What the saved list says, by number.
class WorldObjectsRuntimeData
{
public:
    const UIntWorldObjectSavableDataNewDictinary& WorldObjects() const { return _worldObjects; }
    void SetData(UIntWorldObjectSavableDataNewDictinary data) { _worldObjects = std::move(data); }

private:
    UIntWorldObjectSavableDataNewDictinary _worldObjects;
};

// Knows every object that was put into the world, and keeps the saved lists that say which numbered objects there are
// and in which scene each lives. Construction parts and buildings are a family of their own, with their own numbers.
class WorldObjectsModel : public Component
{
public:
    using Objects = std::map<WorldObjectID, Core::RefList<WorldObjectModel>>;

    // The numbered ones of the present scene, in the order they were added. A kind is absent until its first object.
    Objects SaveableObjectModels;
    // Those of spawners. Some may be gone with their scene.
    Objects CreatedWorldObjectsModels;

    Core::UniqueAction<WorldObjectID, Ref<WorldObjectModel>> OnAddAction;
    Core::UniqueAction<WorldObjectID, Ref<WorldObjectModel>> OnRemoveAction;
    Core::IUniqueEvent<WorldObjectID, Ref<WorldObjectModel>>& OnAdd = OnAddAction;
    Core::IUniqueEvent<WorldObjectID, Ref<WorldObjectModel>>& OnRemove = OnRemoveAction;
    Event<Ref<WorldObjectModel>> OnSpawned;
    Event<Ref<WorldObjectModel>> OnRemoveSpawned;

    void AddSavable(const Ref<WorldObjectModel>& model);
    void RemoveSavable(const Ref<WorldObjectModel>& model);
    void AddSpawned(const Ref<WorldObjectModel>& model);
    void RemoveSpawnable(const Ref<WorldObjectModel>& model);

    static bool IsConstructionItem(WorldObjectID worldObjectID);
    // The next number of the family.
    std::uint32_t GetGenerateId();
    std::uint32_t GetGenerateIdConstruction();
    std::uint32_t Index() const { return _data->Index; }
    std::uint32_t ConstructionIndex() const { return _constructionData->Index; }
    void SetIndex(std::uint32_t index);
    void SetConstructionIndex(std::uint32_t index);

    const std::shared_ptr<WorldObjectsSavableData>& RegularSaveData() const { return _data; }
    const std::shared_ptr<WorldObjectsSavableData>& ConstructionsSaveData() const { return _constructionData; }
    WorldObjectsRuntimeData& RegularRuntimeData() { return _regularObjectsData; }
    WorldObjectsRuntimeData& ConstructionsRuntimeData() { return _constructionObjectsData; }
    // Brings the runtime data up to date: all objects that live in the present scene, and all that don't.
    void UpdateRuntimeData();

    // Saved objects that don't stand in the present scene: they live in another one, or couldn't be created.
    UIntWorldObjectSavableDataNewDictinary NotCreatedSavableWordlObjectIds;
    UIntWorldObjectSavableDataNewDictinary NotCreatedSavableConstructionWordlObjectIds;
    EnvironmentSceneID InitializedEnvironment = {}; // the present scene
    // The scene that was present is gone. Now its objects are no longer created, and those of this one are to be.
    void BeginEnvironment(EnvironmentSceneID environment);

    // After each time the objects of a scene were created.
    void __InitializeConstruction();
    bool __IsConstructionInitialized = false;
    Event<> __OnConstructionInitialized;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<WorldObjectsSavableData> _data = Share<WorldObjectsSavableData>();
    std::shared_ptr<WorldObjectsSavableData> _constructionData = Share<WorldObjectsSavableData>();
    WorldObjectsRuntimeData _regularObjectsData;
    WorldObjectsRuntimeData _constructionObjectsData;
    // The numbers behind SaveableObjectModels; they are still known when the objects are gone with their scene.
    std::map<std::uint32_t, WorldObjectID> _regularIds;
    std::map<std::uint32_t, WorldObjectID> _constructionIds;
};
} // namespace Game::Models
