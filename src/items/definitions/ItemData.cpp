/*
 * Binds the members of item definitions, recipes and costs to their names in the data, so a string
 * changed here no longer matches existing data.
 */
#include "items/definitions/ItemData.h"

#include "core/ids/WorldObjectID.h"
#include "engine/object/Fields.h"

namespace Game
{
void RequiredItem::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("Amount", Amount);
}

void Recipe::Describe(Fields& fields)
{
    fields("Duration", Duration);
    fields("RequiredItems", RequiredItems);
    fields("CategoryID", CategoryID);
    fields("CraftCount", CraftCount);
}

// Bag_Pickup stands until Describe reads another object. The leading :: is needed, because inside
// the class the member WorldObjectID hides the enum of the same name.
ItemData::ItemData() : WorldObjectID(::WorldObjectID::Bag_Pickup) {}

void ItemData::Describe(Fields& fields)
{
    fields("Name", Name);
    fields("DisplayNameKeyID", DisplayNameKeyID);
    fields("DescriptionKeyID", DescriptionKeyID);
    fields("WorldObjectID", WorldObjectID);
    fields("Id", Id);
    fields("Category", Category);
    fields("Icon", Icon);
    fields("StackSize", StackSize);
    fields("PropertyValues", PropertyValues);
    fields("IsBuildable", IsBuildable);
    fields("IsCraftable", IsCraftable);
    fields("Recipe", Recipe);
    fields("IsUnlockable", IsUnlockable);
    fields("UnlockablesItems", UnlockablesItems);
    fields("ItemRarity", ItemRarity);
}
} // namespace Game
