/*
 * Tells the player which material is missing from a price and where to get it. FirstMissing and
 * TellMissing both rest on FindMissing, so they agree on the material as long as the pockets don't
 * change between the calls. SourceOf supplies the sentence about the source to TellMissing and
 * TellSource.
 */
#include "items/info/Sources.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/localization/TooltipModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
namespace
{
// Returns an iterator into the caller's vector, so the vector must outlive it. Entries are checked
// one by one in the order of the price: having exactly the amount is enough, and an empty price
// gives end().
auto FindMissing(const std::vector<RequiredItem>& price)
{
    const auto pockets = Core::Model<Models::InventoryOperationsModel>();
    return std::ranges::find_if(
        price, [&](const RequiredItem& item) { return pockets->GetItemCount(item.Name) < item.Amount; });
}
} // namespace

std::string SourceOf(const ItemData& item)
{
    std::string source;
    // The result of the lookup is ignored; source starts out empty.
    Core::Model<Models::TooltipModel>()->TryGetLocalizedItemTooltipText(item.Name, source);
    return source;
}

void TellSource(const ItemData& item)
{
    Core::Model<Models::SpesialMessagesModel>()->Refuse(
        item.Icon, Core::Model<Models::LocalizationModel>()->GetString(item.DisplayNameKeyID), SourceOf(item));
}

Ref<const ItemData> FirstMissing(const std::vector<RequiredItem>& price)
{
    const auto found = FindMissing(price);
    return found == price.end() ? Ref<const ItemData>() : Models::ItemsDB::Instance().GetItem(found->Name);
}

std::string TellMissing(const std::vector<RequiredItem>& price)
{
    const auto found = FindMissing(price);
    if (found == price.end())
        return "";
    const ItemData& item = Models::ItemsDB::Instance().GetItem(found->Name);
    return Text::Format(
        "{0} {1}/{2}. {3}", Core::Model<Models::LocalizationModel>()->GetString(item.DisplayNameKeyID),
        Core::Model<Models::InventoryOperationsModel>()->GetItemCount(item.Id), found->Amount, SourceOf(item));
}
} // namespace Game
