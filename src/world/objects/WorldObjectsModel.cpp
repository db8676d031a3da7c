/*
 * Tracks which numbered objects stand in the present scene and which are only known from the
 * saves. AddSavable moves a number from the map of objects not created to the map of present ones,
 * and RemoveSavable drops it from there. UpdateRuntimeData joins both maps into the list to be
 * saved, and BeginEnvironment makes that joined list the new map of objects not created. Ordinary
 * objects and construction parts take the same path, with separate maps and counters.
 */
#include "world/objects/WorldObjectsModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(WorldObjectsModel, Order::Model)
REGISTER_TYPE(WorldObjectsSavableData)

void WorldObjectSavableData::Describe(Fields& fields)
{
    fields("WorldObjectID", WorldObjectID);
    fields("Ids", Ids);
    fields("Environments", Environments);
}

void WorldObjectsSavableData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("WorldObjects", WorldObjects);
    fields("Index", Index);
}

void WorldObjectsModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_constructionData", _constructionData);
}

// The model must have its ID before this call, as the number is the key in both maps. Listeners
// are called last and find the lists up to date.
void WorldObjectsModel::AddSavable(const Ref<WorldObjectModel>& model)
{
    const WorldObjectID kind = model->WorldObjectID();
    const bool isConstruction = IsConstructionItem(kind);
    SaveableObjectModels[kind].Add(model);
    (isConstruction ? _constructionIds : _regularIds).insert_or_assign(model->ID, kind);
    (isConstruction ? NotCreatedSavableConstructionWordlObjectIds : NotCreatedSavableWordlObjectIds).erase(model->ID);
    OnAddAction.Invoke(kind, model);
}

void WorldObjectsModel::RemoveSavable(const Ref<WorldObjectModel>& model)
{
    const WorldObjectID kind = model->WorldObjectID();
    const auto objects = SaveableObjectModels.find(kind);
    if (objects == SaveableObjectModels.end())
        return;
    // The number is dropped only if the model was really in the list, and the next
    // UpdateRuntimeData then leaves it out. Listeners are told in either case.
    if (objects->second.Remove(model))
        (IsConstructionItem(kind) ? _constructionIds : _regularIds).erase(model->ID);
    OnRemoveAction.Invoke(kind, model);
}

void WorldObjectsModel::AddSpawned(const Ref<WorldObjectModel>& model)
{
    CreatedWorldObjectsModels[model->WorldObjectID()].Add(model);
    OnSpawned(model);
}

void WorldObjectsModel::RemoveSpawnable(const Ref<WorldObjectModel>& model)
{
    const auto objects = CreatedWorldObjectsModels.find(model->WorldObjectID());
    if (objects == CreatedWorldObjectsModels.end())
        return;
    objects->second.Remove(model);
    OnRemoveSpawned(model);
}

// Goes by the name of the id, and the search is case-sensitive.
bool WorldObjectsModel::IsConstructionItem(WorldObjectID worldObjectID)
{
    return NameOf(worldObjectID).find("construction") != std::string_view::npos;
}

// Counts up before it returns, so an Index of 0 gives 1 as the first number. 0 itself is left for
// spawned objects.
std::uint32_t WorldObjectsModel::GetGenerateId()
{
    SetIndex(Index() + 1);
    return Index();
}

std::uint32_t WorldObjectsModel::GetGenerateIdConstruction()
{
    SetConstructionIndex(ConstructionIndex() + 1);
    return ConstructionIndex();
}

void WorldObjectsModel::SetIndex(std::uint32_t index)
{
    _data->WriteData([&] { _data->Index = index; });
}

void WorldObjectsModel::SetConstructionIndex(std::uint32_t index)
{
    _constructionData->WriteData([&] { _constructionData->Index = index; });
}

void WorldObjectsModel::BeginEnvironment(EnvironmentSceneID environment)
{
    // Has to run while InitializedEnvironment still names the previous scene, because the objects
    // there are marked with it. If 7 stood in that scene and 9 waits for another, both are in the
    // map of objects not created afterwards, each with its own scene.
    UpdateRuntimeData();
    NotCreatedSavableWordlObjectIds = _regularObjectsData.WorldObjects();
    NotCreatedSavableConstructionWordlObjectIds = _constructionObjectsData.WorldObjects();
    SaveableObjectModels.clear();
    _regularIds.clear();
    _constructionIds.clear();
    InitializedEnvironment = environment;
}

void WorldObjectsModel::UpdateRuntimeData()
{
    const auto merge = [this](UIntWorldObjectSavableDataNewDictinary objects, const auto& ids)
    {
        // The map is a copy, so the model's own stays as it was. If a number is in both, emplace
        // keeps the entry that is already there.
        for (const auto& [id, kind] : ids)
            objects.emplace(id, WorldObjectSavableDataNew(kind, InitializedEnvironment));
        return objects;
    };
    _regularObjectsData.SetData(merge(NotCreatedSavableWordlObjectIds, _regularIds));
    _constructionObjectsData.SetData(merge(NotCreatedSavableConstructionWordlObjectIds, _constructionIds));
}

void WorldObjectsModel::__InitializeConstruction()
{
    // Set before the event, so that listeners already find it true.
    __IsConstructionInitialized = true;
    __OnConstructionInitialized();
}
} // namespace Game::Models
