#include "items/info/Sources.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/localization/TooltipModel.h"
#include "ui/messages/SpesialMessagesModel.h"

namespace Game
{
std::string SourceOf(const ItemData& item)
{
    std::string source;
    Core::Model<Models::TooltipModel>()->TryGetLocalizedItemTooltipText(item.Name, source);
    return source;
}

MaybeRefusal WhyOnlyElsewhere(const ItemData& item)
{
    using enum LocalizationKeyID;
    if (item.Name == "weapon_bomb_small")
        return Refusal{item.Icon, Why_Bomb, Quest_Optional_Waterfall_50};
    return {};
}

void TellSource(const ItemData& item)
{
    Core::Model<Models::SpesialMessagesModel>()->Refuse(
        item.Icon, Core::Model<Models::LocalizationModel>()->GetString(item.DisplayNameKeyID), SourceOf(item));
}

Ref<const ItemData> FirstMissing(const std::vector<RequiredItem>& price)
{
    const auto pockets = Core::Model<Models::InventoryOperationsModel>();
    for (const auto& [name, amount] : price)
        if (const ItemData& item = Models::ItemsDB::Instance().GetItem(name); pockets->GetItemCount(item.Id) < amount)
            return item;
    return {};
}
} // namespace Game
