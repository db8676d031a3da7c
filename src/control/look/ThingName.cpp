/*
 * Finds the name of a thing by asking the part and its parents for one kind of component after
 * another. NameOfThing tries creature, loot, house, item and cursor in this order, and NameOfItem
 * does the item step through the item database. The order decides for objects that are several
 * things at once.
 */
#include "control/look/ThingName.h"

#include "base/placement/BuildingPiece.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingInfo.h"
#include "base/village/VillageBuildingModel.h"
#include "control/cursors/CursorIdentifier.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/DangerNames.h"
#include "creatures/health/EnemyHealthModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "world/objects/WorldObjectModel.h"

namespace Game
{
namespace
{
using enum LocalizationKeyID;

LocalizationKeyID NameOfItem(const GameObject& part)
{
    // A pickup without item data doesn't end the search; the other components may still lead to an
    // item.
    if (const auto loot = part.GetComponentInParent<ItemPickup>();
        loot && loot->ItemToAdd() && loot->ItemToAdd()->ItemData)
        return loot->ItemToAdd()->ItemData->DisplayNameKeyID;
    const auto& items = Models::ItemsDB::Instance();
    Ref<const ItemData> item;
    // Only the first component that is found is looked up. If a building piece's id isn't in the
    // database, the plant and the world object aren't tried, and the result is None.
    if (const auto piece = part.GetComponentInParent<Sundrift::Building::BuildingPiece>())
        item = items.TryGetItem(piece->ItemId());
    else if (const auto plant = part.GetComponentInParent<ItemPickUpTimeDelayModel>())
        item = items.TryGetItem(plant->ItemName());
    else if (const auto object = part.GetComponentInParent<WorldObjectModel>())
        item = items.TryGetItem(NameOf(object->WorldObjectID()));
    return item ? item->DisplayNameKeyID : None;
}
} // namespace

LocalizationKeyID NameOfThing(const GameObject& part)
{
    if (const auto creature = part.GetComponentInParent<Models::EnemyHealthModel>())
    {
        // The part may be any limb, so the search goes up to the creature and down again to its
        // damage receiver. A creature without one has no name, and nothing further is tried.
        const auto body = creature->GetGameObject().GetComponentInChildren<AI::Behaviours::CreatureDamageReceiver>();
        return body ? NameOfDanger(*body) : None;
    }
    // Loot without a name of its own falls through to the next steps, unlike creatures and houses,
    // which end the search either way.
    if (const auto loot = part.GetComponentInParent<LootObject>(); loot && loot->NameKeyID() != None)
        return loot->NameKeyID();
    if (const auto house = part.GetComponentInParent<HouseBuilding>())
    {
        const auto info = Core::Model<Models::VillageBuildingModel>()->GetHouseBuildingInfo(house->Type());
        return info ? info->DisplayNameKeyID : None;
    }
    if (const LocalizationKeyID item = NameOfItem(part); item != None)
        return item;
    // The cursor comes last, so its name counts only where no item gave one.
    const auto cursor = part.GetComponentInParent<CursorIdentifier>();
    return cursor ? cursor->ThingName() : None;
}
} // namespace Game
