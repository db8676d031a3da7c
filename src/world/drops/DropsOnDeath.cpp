/*
 * Drops things into the world when an object breaks, a creature dies or a storage box is removed.
 * Breakable objects listen for the death of a health component, put a replacement in their place
 * if they have one and then call DropAll, which each kind fills in its own way: from cell settings
 * or from the loot of a treasure. Blueprints, and a barrel's coins, go to models of their own
 * instead of being dropped as items. The creature and box droppers don't share that base and
 * listen to events of their own.
 */
#include "world/drops/DropsOnDeath.h"

#include "core/ModelsSystem.h"
#include "core/player/EntityEventHandler.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/CoinObjectsModel.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/audio/AudioSystem.h"
#include "world/objects/DroppedThings.h"

namespace Sundrift
{
using namespace Game;

REGISTER_TYPE(DroperItemsOnDeath)

namespace
{
constexpr float scatter = 2; // metres that coins and blueprints fly

void DropBlueprints(int count, const Vector3& place)
{
    Core::Model<Models::BlueprintObjectsModel>()->SpawnAtPosition(count, place, place + Math::Up, scatter);
}
} // namespace

Ref<IHealth> BreakableObject::Health()
{
    // Searched for on first use and then kept, so it doesn't matter who asks first. If nothing is
    // found, the field stays empty and the next call searches again.
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    return _health;
}

void BreakableObject::OnEnable()
{
    // The result is used at once, so the object needs a health component that the search can find
    // by the time it is enabled.
    Listen(Health()->OnDeath, &BreakableObject::OnDeath);
}

void BreakableObject::OnDeath()
{
    // The sound belongs to the replacement: without a replacement object the break is silent, but
    // DropAll still runs.
    if (_replacementObject)
    {
        AudioSystem::Instance()->PlayOnce(_destroySound);
        const Transform& place = _rootObject->GetTransform();
        // The replacement takes the root object's position, rotation and parent, so it stands
        // exactly where the root stood.
        Instantiate(_replacementObject, place.Position(), place.Rotation(), place.Parent());
    }
    DropAll();
}

void BreakableObject::Describe(Fields& fields)
{
    fields("_rootObject", _rootObject);
    fields("_replacementObject", _replacementObject);
    fields("_destroySound", _destroySound);
    fields("_renderers", _renderers);
}

void DroperItemsOnDeath::Describe(Fields& fields)
{
    // The base has to describe its own fields here, or the replacement and its sound would be left
    // out.
    BreakableObject::Describe(fields);
    fields("_cellsSettings", _cellsSettings);
    fields("_deathObjectSpawn", _deathObjectSpawn);
}

void DroperItemsOnDeath::DropAll()
{
    for (const CellSpawnSettings& settings : _cellsSettings)
    {
        // A rule may yield no item; the others are still tried.
        const auto item = settings.GenerateItem(Models::ItemsDB::Instance().ItemDatabase());
        if (!item)
            continue;
        // This item only stands for a blueprint drop: the number comes from the blueprint model,
        // not from the item's count. Blueprints start at this object's own position, while other
        // items float out at _deathObjectSpawn. Only a bag that was really made is reported
        // through onSpawnLoot.
        if (item->Name() == "blueprint_base")
            DropBlueprints(Core::Model<Models::BlueprintObjectsModel>()->CountToDrop(), GetTransform().Position());
        else if (
            const Ref<GameObject> bag = Core::Model<Models::DropItemModel>()->DropItemFloating(
                item, _deathObjectSpawn->GetTransform().Position(), false, false))
            onSpawnLoot(bag);
    }
}

// A barrel that holds a treasure.
class BarrelDropItemsOnDeath : public BreakableObject
{
public:
    void Describe(Fields& fields) override
    {
        BreakableObject::Describe(fields);
        fields("_treasureID", _treasureID);
    }

private:
    void DropAll() override
    {
        // Read once so that everything in the barrel comes out at the same point.
        const Vector3 place = GetTransform().Position();
        // Here the item's name chooses the way out and its count is the number to spawn: an item
        // named "coins" with a count of 5 asks for 5 coins, passing the treasure's name along.
        // Anything else is dropped as a floating item, and the bag is not reported to anyone.
        for (const auto& item : Core::Model<Models::TreasureLootModel>()->GetLootItems(_treasureID))
            if (item->Name() == "blueprints")
                DropBlueprints(item->Count(), place);
            else if (item->Name() == "coins")
                Core::Model<Models::CoinObjectsModel>()->SpawnAtPosition(
                    item->Count(), place, place + Math::Up, scatter, NameOf(_treasureID));
            else
                Core::Model<Models::DropItemModel>()->DropItemFloating(item, place, false, false);
    }

    TreasureID _treasureID = TreasureID::None;
};
REGISTER_TYPE(BarrelDropItemsOnDeath)

// Counts smashed barrels.
class BarrelObjectDeath : public Component
{
public:
    // Needs a health component on this same object, since it doesn't search the parents as
    // BreakableObject does.
    void OnEnable() override { Listen(GetComponent<IHealth>()->OnDeath, &BarrelObjectDeath::OnDeath); }

private:
    void OnDeath() { Core::Model<Models::StatisticsModel>()->BarrelDestroy(); }
};
REGISTER_TYPE(BarrelObjectDeath)

// Lets a creature drop an item for each of its rules when it dies.
class DropLootOnDeath : public EntityBehaviour
{
public:
    // Added by hand, so OnDisable must remove it with the same object and method; otherwise the
    // listener would outlast the time the component is enabled.
    void OnEnable() override { Entity()->Death.AddListener(this, &DropLootOnDeath::OnDeath); }
    void OnDisable() override { Entity()->Death.RemoveListener(this, &DropLootOnDeath::OnDeath); }
    void Describe(Fields& fields) override { fields("_cellsSettings", _cellsSettings); }

private:
    void OnDeath()
    {
        // Each rule is rolled on its own, so one death can give several items or none.
        for (const CellSpawnSettings& settings : _cellsSettings)
            if (const auto item = settings.GenerateItem(Models::ItemsDB::Instance().ItemDatabase()))
                PutIntoWorld(item, GetTransform().Position());
    }

    std::vector<CellSpawnSettings> _cellsSettings;
};
REGISTER_TYPE(DropLootOnDeath)

// Spills the contents of a storage box when the box is removed.
class LootObjectDeathBoxDropper : public Component
{
public:
    void OnEnable() override
    {
        // Tied to the removal of the world object, not to a death event, so the box spills
        // whenever that object announces its deletion.
        Listen(
            GetGameObject().GetComponentInParent<WorldObjectModel>()->OnPreDelete,
            &LootObjectDeathBoxDropper::OnPreDelete);
    }
    void Describe(Fields& fields) override { fields("_lootObject", _lootObject); }

private:
    void OnPreDelete()
    {
        // The data is loaded first because the container is read on the next line. This runs
        // before the deletion, while the position can still be read.
        _lootObject->LoadData();
        Spill(_lootObject->ItemsContainer(), GetTransform().Position(), GetGameObject());
    }

    Ref<LootObject> _lootObject;
};
REGISTER_TYPE(LootObjectDeathBoxDropper)

Ref<IHealth> DestroyableObject::Health()
{
    // Keeps the first health component found, so later calls don't search again.
    if (!_health)
        _health = GetGameObject().GetComponentInParent<IHealth>();
    return _health;
}
REGISTER_TYPE(DestroyableObject)

void DropItemTutorialHandler::OnSpawnLoot(const Ref<GameObject>& bag)
{
    Log::Info("Spawned Loot " + bag->Name());
    // A bag without the delay component is only logged.
    if (const auto delay = bag->GetComponent<DestroyItemTimeDelay>())
        delay->RemoveComponentAndSaveIt();
}
REGISTER_TYPE(DropItemTutorialHandler)
} // namespace Sundrift
