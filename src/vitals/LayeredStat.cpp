/*
 * Does the arithmetic of a statistic with a base and an addon. The operations change local copies
 * through AdjustValue, pass on the rest it returns, and hand both layers to Store together. Adjust
 * and Add don't call TellOfChange, whereas SetEquipmentBonus does when it changes the layers.
 */
#include "vitals/LayeredStat.h"

namespace Game::Models
{
void LayeredStat::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields(_baseName, Base);
    fields(_addonName, Addon);
    fields("AddonLevel", AddonLevel);
    if (fields.IsReading())
        AddonLevel = std::max(AddonLevel, 0);
}

void LayeredStat::Describe(Fields& fields, const char* maxName, const char* bonusName)
{
    fields("_data", _data);
    fields(maxName, _max);
    fields("_addonLevels", _addonLevels);
    fields(bonusName, _bonus);
    if (fields.IsReading() && _addonLevels.empty())
    {
        fields.Fail("_addonLevels needs a level");
        // GetAddonMax takes the last index as the size minus one, so the list must not be empty.
        _addonLevels = {0};
    }
}

// From 90 with +30 and a maximum of 100, current becomes 100 and 20 is returned; from 10 with -30
// and a minimum of 0, it becomes 0 and -20 is returned.
float LayeredStat::AdjustValue(float& current, float adjustment, float min, float max)
{
    const float wanted = current + adjustment;
    current = std::clamp(wanted, min, max);
    return wanted - current;
}

void LayeredStat::Store(float base, float addon)
{
    // Checked before either layer is written, so a failed call changes nothing. std::clamp doesn't
    // stop such a value, as its comparisons with it are false.
    if (std::isnan(base) || std::isnan(addon))
        throw std::invalid_argument("a statistic of the player can't become no number");
    _data->Base = base;
    _data->Addon = addon;
    _data->ChangeData();
}

void LayeredStat::Adjust(float adjustment)
{
    float base = Base();
    float addon = Addon();
    // With an addon of 20 and a base of 50, a loss of 30 empties the addon and passes -10 on to
    // the base, which becomes 40.
    if (adjustment < 0)
        adjustment = AdjustValue(addon, adjustment, 0, _bonus);
    AdjustValue(base, adjustment, 0, Max());
    Store(base, addon);
}

void LayeredStat::Adjust(float adjustment, bool isOverflow)
{
    // With a base of 90, a maximum of 100 and enough bonus, a gain of 30 adds all 30 to the addon,
    // not just the excess of 20.
    if (adjustment >= 0 && isOverflow && Base() + adjustment > Max())
        Store(Max(), std::clamp(Addon() + adjustment, 0.0f, _bonus));
    else if (adjustment < 0 || Current() < Max())
        Adjust(adjustment);
}

void LayeredStat::Add(float amount)
{
    float base = Base();
    float addon = Addon();
    // The addon's limit here is the amount, not _bonus. Adding 50 to a base of 80 of 100 leaves a
    // rest of 30, so an addon of 30 ends at 50 instead of 60.
    if (const float rest = AdjustValue(base, amount, 0, Max()); rest > 0)
        AdjustValue(addon, rest, 0, amount);
    Store(base, addon);
}

void LayeredStat::SetAddonLevel(int level)
{
    _data->AddonLevel = level;
    _data->ChangeData();
    OnChangeAddonLevel();
}

float LayeredStat::GetAddonMax(int level) const
{
    // A negative level must become 0 before the cast, which would make it huge. In a list of
    // three, level 7 gives the last entry.
    return _addonLevels[std::min(static_cast<std::size_t>(std::max(level, 0)), _addonLevels.size() - 1)];
}

void LayeredStat::SetEquipmentBonus(float bonus)
{
    _equipmentBonus = bonus;
    if (Base() > Max())
    {
        Store(Max(), Addon());
        TellOfChange();
    }
    else if (Base() < Max() && Addon() > 0)
    {
        float base = Base();
        float addon = Addon();
        const float gap = Max() - base;
        // If the maximum is 120, the base 100 and the addon 15, the gap is 20. The addon falls to
        // 0 and -5 is missing, so the base gains 15 and becomes 115.
        const float missing = AdjustValue(addon, -gap, 0, _bonus);
        AdjustValue(base, gap + missing, 0, Max());
        Store(base, addon);
        TellOfChange();
    }
    OnChangeEquipmentBonus();
}
} // namespace Game::Models
