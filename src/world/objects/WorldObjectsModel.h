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
    std::uint32_t Index = 0; // the last number given out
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

// Sorted by number, which is the order of creation.
using UIntWorldObjectSavableDataNewDictinary = std::map<std::uint32_t, WorldObjectSavableDataNew>;

// The contents of the saved list, by number.
class WorldObjectsRuntimeData
{
public:
    const UIntWorldObjectSavableDataNewDictinary& WorldObjects() const { return _worldObjects; }
    void SetData(UIntWorldObjectSavableDataNewDictinary data) { _worldObjects = std::move(data); }

private:
    UIntWorldObjectSavableDataNewDictinary _worldObjects;
};

// Knows every object that was put into the world, and keeps the saved lists of the numbered objects with the scene of
// each. Construction parts and buildings have a list and numbers of their own.
class WorldObjectsModel : public Component
{
public:
    using Objects = std::map<WorldObjectID, Core::RefList<WorldObjectModel>>;

    // The numbered objects of the present scene, in the order they were added. A kind is absent until its first object.
    Objects SaveableObjectModels;
    // The objects made by spawners. Some may have been destroyed with their scene.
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
    // The next free number for ordinary objects, and for construction parts.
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
    // Sorts all saved objects into those of the present scene and those of others.
    void UpdateRuntimeData();

    // Saved objects that don't stand in the present scene: they live in another one, or couldn't be created.
    UIntWorldObjectSavableDataNewDictinary NotCreatedSavableWordlObjectIds;
    UIntWorldObjectSavableDataNewDictinary NotCreatedSavableConstructionWordlObjectIds;
    EnvironmentSceneID InitializedEnvironment = {}; // the present scene
    // Called when the previous scene is gone: its objects count as not created, and those of this scene come next.
    void BeginEnvironment(EnvironmentSceneID environment);

    // Called each time the objects of a scene have been created.
    void __InitializeConstruction();
    bool __IsConstructionInitialized = false;
    Event<> __OnConstructionInitialized;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<WorldObjectsSavableData> _data = Share<WorldObjectsSavableData>();
    std::shared_ptr<WorldObjectsSavableData> _constructionData = Share<WorldObjectsSavableData>();
    WorldObjectsRuntimeData _regularObjectsData;
    WorldObjectsRuntimeData _constructionObjectsData;
    // The numbers of the SaveableObjectModels; still known after the objects were destroyed with their scene.
    std::map<std::uint32_t, WorldObjectID> _regularIds;
    std::map<std::uint32_t, WorldObjectID> _constructionIds;
};
} // namespace Game::Models
