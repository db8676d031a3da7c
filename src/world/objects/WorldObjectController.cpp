/*
 * Keeps the saved record of a world object and its transform in step. Once the model's data is
 * ready, an object of creation type World takes its place from the record, or keeps the one it was
 * created with if nothing was saved. From then on the transform leads, and its values are copied
 * into the record when the storage packs its data or the object is disabled. Deletion stops this
 * copying, clears the records and takes the object out of the registry; running out of health
 * leads to such a deletion.
 */
#include "world/objects/WorldObjectController.h"

#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "engine/log/Log.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "persistence/StorageModel.h"
#include "services/analytics/AnalyticsModel.h"
#include "world/objects/WorldObjectsModel.h"

namespace Game
{
using Core::Storage::StorageModel;

REGISTER_TYPE(WorldObjectController)
REGISTER_TYPE(WorldObjectDeath)

namespace
{
// An object at the origin is a mistake in most cases: its creator forgot to set a position.
void ReportIfAtZero(const WorldObjectModel& model)
{
    // All three axes have to be less than 1 from zero: (0.5, 0, -0.9) is reported, (0, 3, 0)
    // isn't.
    const Vector3 position = model.GetTransform().Position();
    if (std::abs(position.x) >= 1 || std::abs(position.y) >= 1 || std::abs(position.z) >= 1)
        return;
    Core::Model<Models::AnalyticsModel>()->SendSpawnObjectInZero(model.WorldObjectID());
    Log::Error(Text::Format("Null coorditane spawn {0}", NameOf(model.WorldObjectID())));
}

// A damaged save may hold any number. An object beyond all places counts as one without a place.
void RefuseNonsense(WorldObjectModel& model)
{
    constexpr float endOfTheWorld = 2000, largest = 100;
    const auto isWithin = [](const Vector3& vector, float limit) {
        return std::max({std::abs(vector.x), std::abs(vector.y), std::abs(vector.z)}) <= limit;
    };
    const bool isSomewhere = isWithin(model.Position(), endOfTheWorld), isSized = isWithin(model.Scale(), largest);
    // A rotation has length 1. The margin allows for rounding, while a quaternion of zeros, with
    // length 0, is refused.
    const bool isTurn = std::abs(glm::length(model.Rotation()) - 1) < 0.1f;
    if (isSomewhere && isSized && isTurn)
        return;
    // Comes before the setters, which replace the damaged values. Each part is judged alone, so a
    // bad scale leaves a good position as it was.
    Core::Model<StorageModel>()->KeepCopy(*model.Data(), "a place that makes no sense");
    if (!isSomewhere)
        model.SetPosition({});
    if (!isSized)
        model.SetScale({1, 1, 1});
    if (!isTurn)
        model.SetRotation(glm::identity<Quaternion>());
}
} // namespace

void WorldObjectController::Awake()
{
    // Not with Listen: an object that is switched off can be deleted, too.
    _worldObjectModel->OnDataInitialize.Add(this, &WorldObjectController::OnDataInitialize);
    _worldObjectModel->OnDelete.Add(this, &WorldObjectController::OnDelete);
}

void WorldObjectController::OnEnable()
{
    Listen(Core::Model<StorageModel>()->OnPackData, &WorldObjectController::WritePlace);
}

void WorldObjectController::OnDisable()
{
    WritePlace();
}

void WorldObjectController::OnDataInitialize()
{
    WorldObjectModel& model = *_worldObjectModel;
    if (model.WorldObjectCreationType() == WorldObjectCreationType::None)
        Log::Error("None Spawn System");
    // Comes before the return below, as OnDelete clears the records of spawned objects, too.
    _records = model.AllRecords();
    if (model.WorldObjectCreationType() != WorldObjectCreationType::World)
        return;
    if (Core::Storage::LoadRecord(model.Data()))
    {
        RefuseNonsense(model);
        model.GetTransform().SetPositionAndRotation(model.Position(), model.Rotation());
        model.GetTransform().SetLocalScale(model.Scale());
    }
    else
        model.Data()->ChangeData(); // an object with the default position has to be saved, too
    // Before this point WritePlace does nothing; otherwise disabling the object early could
    // replace the saved place with the one it was instantiated at.
    _isPlaced = true;
    WritePlace();
    ReportIfAtZero(model);
}

void WorldObjectController::WritePlace()
{
    if (!_isPlaced || !_worldObjectModel)
        return;
    const Transform& transform = GetTransform();
    if (_worldObjectModel->Position() != transform.Position())
        _worldObjectModel->SetPosition(transform.Position());
    if (_worldObjectModel->Rotation() != transform.Rotation())
        _worldObjectModel->SetRotation(transform.Rotation());
    if (_worldObjectModel->Scale() != transform.LocalScale())
        _worldObjectModel->SetScale(transform.LocalScale());
}

void WorldObjectController::OnDelete()
{
    // If the object is disabled after its deletion, OnDisable must not write a place into the
    // cleared records.
    _isPlaced = false;
    const auto storage = Core::Model<StorageModel>();
    // Goes through the records kept at the start and those found now, so a record of a component
    // that came or went in between is covered.
    for (const Uniques& records : {_records, _worldObjectModel->AllRecords()})
        for (const auto& record : records)
        {
            storage->Clear(*record);
            storage->Untracking(*record);
        }
    const auto registry = Core::Model<Models::WorldObjectsModel>();
    if (_worldObjectModel->WorldObjectCreationType() == WorldObjectCreationType::World)
        registry->RemoveSavable(_worldObjectModel);
    else
        registry->RemoveSpawnable(_worldObjectModel);
}

void WorldObjectDeath::OnEnable()
{
    if (!_health)
        _health = GetComponent<IHealth>();
    Listen(_health->OnDeath, &WorldObjectDeath::OnDeath);
}

void WorldObjectDeath::Describe(Fields& fields)
{
    fields("_worldObjectModel", _worldObjectModel);
    fields("_effect", _effect);
}

void WorldObjectDeath::OnDeath()
{
    if (_effect)
        Instantiate(_effect, GetTransform().Position(), GetTransform().Rotation());
    // Comes before Destroy, as the controller's OnDelete still reads the model.
    _worldObjectModel->Delete();
    Destroy(GetGameObject());
}
} // namespace Game
