/*
 * Makes world objects from templates and gets them ready for use. The provider finds a template by
 * the name of its kind and remembers the outcome, even a failed one. The ways to create an object
 * differ in its place, its number and how its records are renamed, but they all end in Finish.
 * That sets the type, scene and number, renames and initializes the records, and registers the
 * object last; an exception during the setup destroys the object and goes on to the caller.
 */
#include "world/objects/WorldObjectCreator.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game
{
using Models::WorldObjectsModel;

REGISTER_TYPE(WorldObjectsProvider, Order::Model)
REGISTER_TYPE(WorldObjectCreator, Order::Model)

namespace
{
// Part of the save format: a record's id begins with the object's number plus this one.
constexpr std::uint32_t firstNumberInNames = 46;

// With id 4, a record called "bag" becomes "50bag", as 4 + 46 = 50. The number is put before
// whatever name is there, so this may run only once for each record.
DataProcessing Numbered(std::uint32_t id)
{
    return [id](const Uniques& records)
    {
        for (const auto& record : records)
        {
            record->SetUUID(std::to_string(id + firstNumberInNames) + record->UUID());
            record->SetUUIDPrefix(id);
        }
    };
}

// A game that was killed may have written records of an object that its saved list doesn't contain. Then the object's
// number is given out again, and the old records have to go.
void ForgetEarlier(const Uniques& records)
{
    const auto storage = Core::Model<Core::Storage::StorageModel>();
    for (const auto& record : records)
        if (storage->IsHasSave(*record))
            storage->Clear(*record);
}

// Initializes one component after the other, as each may read the final ids of its own records only. The model comes
// first and moves the object into place, so that anything the others switch on starts there.
void InitializeRecords(const WorldObjectModel& model, const DataProcessing& dataProcessing)
{
    std::vector<Ref<IData>> all = model.GetGameObject().GetComponentsInChildren<IData>(true);
    // Only the model moves to the front; the others keep the order in which they were found.
    std::ranges::stable_partition(all, [&](const Ref<IData>& data) { return data.Get() == &model; });
    for (const Ref<IData>& data : all)
    {
        dataProcessing(data->Uniques());
        data->UUIDInitialize();
    }
}

// Keeps the saved files: the next attempt may succeed.
void DestroyHalfMade(const WorldObjectModel& model)
{
    // The records are reached through the model, so their tracking has to end before the object is
    // destroyed.
    const auto storage = Core::Model<Core::Storage::StorageModel>();
    for (const auto& record : model.AllRecords())
        storage->Untracking(*record);
    DestroyNow(model.GetGameObject());
}
} // namespace

Ref<WorldObjectModel> WorldObjectsProvider::operator[](WorldObjectID worldObjectID)
{
    const std::string name(NameOf(worldObjectID));
    // A failed search leaves an empty entry behind. The next request for that kind then skips the
    // search and the log and throws at once. None is not searched for or logged, but throws as
    // well.
    const auto [known, isNew] = _data.try_emplace(worldObjectID);
    if (isNew)
        try
        {
            if (worldObjectID != WorldObjectID::None)
                known->second = Assets::Current().FindTemplate(name)->GetComponent<WorldObjectModel>();
        }
        catch (const std::exception&)
        {
            Log::Exception("There is no template of world objects of kind " + name + ": ");
        }
    if (!known->second)
        throw std::out_of_range("there is no world object of kind " + name);
    return known->second;
}

void WorldObjectCreator::Describe(Fields& fields)
{
    fields("_worldObjectsModel", _worldObjectsModel);
    fields("_worldObjectsProvider", _worldObjectsProvider);
    fields("_transform", _transform);
}

Ref<Transform> WorldObjectCreator::Transform()
{
    // Without a root set from outside, the creator's own transform becomes the root and stays it
    // until SetDefaultObjectsRoot replaces it.
    if (!_transform)
        _transform = GetTransform();
    return _transform;
}

WorldObjectModel& WorldObjectCreator::Create(
    WorldObjectID worldObjectID, const Vector3& position, const Quaternion& rotation,
    const Ref<class Transform>& parent)
{
    const Ref<WorldObjectModel> source = (*_worldObjectsProvider)[worldObjectID];
    return Create(source, position, rotation, source->GetTransform().LocalScale(), parent);
}

WorldObjectModel& WorldObjectCreator::Create(
    const Ref<WorldObjectModel>& source, const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
    const Ref<class Transform>& parent)
{
    GameObject& object = Instantiate(source->GetGameObject(), position, rotation, parent ? parent : Transform());
    object.GetTransform().SetLocalScale(localScale);
    // Construction items get their numbers from a separate generator, so the kind has to be known
    // before the number is drawn.
    const std::uint32_t id = WorldObjectsModel::IsConstructionItem(source->WorldObjectID())
                                 ? _worldObjectsModel->GetGenerateIdConstruction()
                                 : _worldObjectsModel->GetGenerateId();
    return Finish(
        object, WorldObjectCreationType::World, id,
        [rename = Numbered(id)](const Uniques& records)
        {
            // Renaming comes first, so that ForgetEarlier looks for saves under the final ids and
            // not under those of the template.
            rename(records);
            ForgetEarlier(records);
        });
}

WorldObjectModel& WorldObjectCreator::Create(
    std::uint32_t id, const Ref<WorldObjectModel>& source, const Ref<class Transform>& parent)
{
    // Unlike for a new object, earlier records are kept here, as they are what is to be loaded. No
    // position is passed: WorldObjectController takes it from the record.
    return Finish(Instantiate(source->GetGameObject(), parent), WorldObjectCreationType::World, id, Numbered(id));
}

WorldObjectModel& WorldObjectCreator::CreateAsSpawnable(
    WorldObjectID worldObjectID, const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
    const DataProcessing& dataProcessing, const Ref<class Transform>& parent)
{
    GameObject& object = Instantiate((*_worldObjectsProvider)[worldObjectID]->GetGameObject(), position, rotation);
    object.GetTransform().SetLocalScale(localScale);
    object.GetTransform().SetParent(parent ? parent : Transform());
    // The number is 0 for spawned objects, so it can't tell them apart; the names that
    // dataProcessing gives their records have to.
    return Finish(object, WorldObjectCreationType::Spawner, 0, dataProcessing);
}

DataProcessing WorldObjectCreator::SpawnedBy(std::string spawnerId)
{
    // With the spawner id "7", the record "bag" becomes "bag.7". The ending is stored in the
    // function itself, so it may be used after this call has returned.
    return [ending = "." + spawnerId](const Uniques& records)
    {
        for (const auto& record : records)
            record->SetUUID(record->UUID() + ending);
    };
}

WorldObjectModel& WorldObjectCreator::Finish(
    GameObject& object, WorldObjectCreationType type, std::uint32_t id, const DataProcessing& dataProcessing)
{
    WorldObjectModel& model = *object.GetComponent<WorldObjectModel>();
    try
    {
        // Type, scene and number have to be set before the records are initialized, as
        // WorldObjectController reads the creation type when the data is ready.
        model.SetCreationType(type);
        model.EnvironmentSceneID = Core::Model<Models::PlayerScenesModel>()->ActiveEnvironmentSceneID();
        model.ID = id;
        InitializeRecords(model, dataProcessing);
    }
    catch (...)
    {
        DestroyHalfMade(model);
        throw;
    }
    // Reached only when the setup has succeeded, so a half-made object isn't registered. The list
    // chosen here has to match the one from which WorldObjectController removes the object by its
    // type.
    if (type == WorldObjectCreationType::World)
        _worldObjectsModel->AddSavable(model);
    else
        _worldObjectsModel->AddSpawned(model);
    return model;
}
} // namespace Game
