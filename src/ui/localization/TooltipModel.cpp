/*
 * Finds an item's tooltip by building the name of its key and asking LocalizationModel for the
 * text in the current language.
 */
#include "ui/localization/TooltipModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "ui/localization/LocalizationModel.h"

namespace Game::Models
{
REGISTER_TYPE(TooltipModel, Order::Model)

bool TooltipModel::TryGetLocalizedItemTooltipText(std::string_view itemName, std::string& answer) const
{
    answer.clear();
    LocalizationKeyID key{};
    // An item "Axe" needs the key "Axe_tooltip"; a name that no key has ends here, before any
    // lookup.
    if (!ParseEnum(std::string(itemName) + "_tooltip", key))
        return false;
    answer = Core::Model<LocalizationModel>()->GetString(key);
    return true;
}

bool TooltipModel::TryGetLocalizedQuestItemTooltipText(LocalizationKeyID name, std::string& answer) const
{
    return TryGetLocalizedItemTooltipText(NameOf(name), answer);
}
} // namespace Game::Models
