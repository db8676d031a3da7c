/*
 * Adds to the respawning loop of the base class what finds need: another maker for the object, a
 * test for room and removal when the environment changes. The base calls HasRoom and
 * CreateInstance from its routine. CreateInstance first asks the optional creator, such as
 * LootCreator, and falls back to the plain world object if that declines.
 */
#include "world/spawners/AutoRespawner.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "creatures/Target.h"
#include "engine/physics/Collider.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/ItemPickup.h"
#include "world/objects/DroppedThings.h"

namespace Game
{

REGISTER_TYPE(AutoRespawner)
REGISTER_TYPE_AS("AutoRespawner.Data", AutoRespawner::Data)
REGISTER_TYPE(WorldObjectCreatorBase)
REGISTER_TYPE(LootCreator)

void AutoRespawner::Describe(Fields& fields)
{
    RespawningSpawner::Describe(fields);
    fields("_data", _data);
    fields("_alternativeWordlObjectCreator", _alternativeWordlObjectCreator);
}

void AutoRespawner::OnEnable()
{
    // DeleteInstance unhooks the spawner before it deletes, so leaving starts no new wait, and the
    // time already elapsed lets the object appear on the next visit.
    Listen(Core::Model<Models::PlayerScenesModel>()->OnPreEnvironmentChange, &AutoRespawner::DeleteInstance);
    RespawningSpawner::OnEnable();
}

WorldObjectModel& AutoRespawner::CreateInstance()
{
    Ref<WorldObjectModel> model;
    Transform& place = GetTransform();
    if (!_alternativeWordlObjectCreator ||
        !_alternativeWordlObjectCreator->TryCreateInstance(
            place.Position(), place.Rotation(), place.LocalScale(), WorldObjectCreator::SpawnedBy(Id()), place, model))
        model = RespawningSpawner::CreateInstance();
    // With this component gone, its delay can't end the object before the player takes it.
    if (const auto delay = model->GetComponent<DestroyItemTimeDelay>())
        delay->RemoveComponentAndSaveIt();
    return *model;
}

// Nothing solid appears in what the player has built. Finds hover above a floor.
bool AutoRespawner::HasRoom() const
{
    // The form comes from the provider's entry, since the base asks before the object exists. With
    // a creator set there is no form, and the place counts as free.
    const Ref<Collider> form =
        _alternativeWordlObjectCreator
            ? Ref<Collider>()
            : (*Core::Model<WorldObjectsProvider>())[WorldObjectID()]->GetGameObject().GetComponent<Collider>();
    if (!form)
        return true;
    // The spawner's scale applies to the form: an extent of 0.5 at scale 2 tests 1 to each side.
    const Bounds room = form->GetBounds();
    const Transform& place = GetTransform();
    return !IsBuiltIn(place.TransformPoint(room.center), room.extents * place.LossyScale(), place.Rotation());
}

void LootCreator::Describe(Fields& fields)
{
    fields("_itemName", _itemName);
    fields("_count", _count);
}

bool LootCreator::TryCreateInstance(
    const Vector3& position, const Quaternion& rotation, const Vector3& localScale,
    const DataProcessing& dataProcessing, const Ref<Transform>& parent, Ref<WorldObjectModel>& model)
{
    const auto item = Models::ItemsDB::Instance().TryGetItem(_itemName);
    // An unknown item name leaves model untouched, and AutoRespawner then makes its own world
    // object.
    if (!item)
        return false;
    model = Core::Model<WorldObjectCreator>()->CreateAsSpawnable(
        WorldObjectID::bag_pickup_floating, position, rotation, localScale, dataProcessing, parent);
    model->GetGameObject().GetComponentInChildren<ItemPickup>(true)->SetItemToAdd(Share<SavableItem>(*item, _count));
    return true;
}
} // namespace Game
