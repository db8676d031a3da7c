/*
 * Keeps which refill button a bar offers and the level that selects its threshold, and announces
 * both.
 */
#include "vitals/status/StatBarViewModels.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerHealthBarViewModel, Order::Model)
REGISTER_TYPE(PlayerFoodBarViewModel, Order::Model)
REGISTER_TYPE(PlayerWaterBarViewModel, Order::Model)
REGISTER_TYPE_AS("StatBarViewModel.Data", StatBarViewModel::Data)

void StatBarViewModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ButtonAddonIDCurrent", ButtonAddonIDCurrent);
    fields("AddonLevel", AddonLevel);
}

void StatBarViewModel::SetButtonAddonType(ButtonAddonID id)
{
    // Writes only a real change, but the event below goes out regardless, since the bar redraws
    // its buttons on it.
    if (id != _data->ButtonAddonIDCurrent)
        _data->WriteData([&] { _data->ButtonAddonIDCurrent = id; });
    OnChangeAddonButtonType();
}

void StatBarViewModel::SetAddonLevel(int level)
{
    _data->WriteData([&] { _data->AddonLevel = level; });
    OnChangeAddonLevel();
}

float StatBarViewModel::GetToShowButtonAddon(int level) const
{
    // Without thresholds nothing above zero counts as low. Past this check last is at least 0, as
    // std::clamp needs; with two thresholds, level 5 gives the second.
    if (_toShowButtonAddons.empty())
        return 0;
    const int last = static_cast<int>(_toShowButtonAddons.size()) - 1;
    return _toShowButtonAddons[static_cast<std::size_t>(std::clamp(level, 0, last))];
}

void StatBarViewModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields(_thresholdsName, _toShowButtonAddons);
}
} // namespace Game::Models
