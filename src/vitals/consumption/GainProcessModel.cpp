/*
 * Keeps the gains of medicine, food and drink that are still at work, and saves them. Add stores a
 * gain with its full time left, and the event after it tells the listeners. Whoever applies the
 * gains takes ShareOf for the frame first and calls UpdateValues afterwards, because the share
 * depends on the time that is left.
 */
#include "vitals/consumption/GainProcessModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerHealProcessModel, Order::Model)
REGISTER_TYPE(PlayerEatProcessModel, Order::Model)
REGISTER_TYPE(PlayerDrinkProcessModel, Order::Model)
REGISTER_TYPE_AS("PlayerHealProcessModel.Data", PlayerHealProcessModel::Data)
REGISTER_TYPE_AS("PlayerEatProcessModel.Data", PlayerEatProcessModel::Data)
REGISTER_TYPE_AS("PlayerDrinkProcessModel.Data", PlayerDrinkProcessModel::Data)

namespace
{
// A gain in the form in which it is saved: each kind has its own name for the value.
struct SavedGain : Gain
{
protected:
    void DescribeAs(Fields& fields, const char* valueName)
    {
        fields("_allTime", AllTime);
        fields("_remainingTime", RemainingTime);
        fields(valueName, Value);
        fields("_isOverflow", IsOverflow);
    }
};
struct HealData : SavedGain
{
    void Describe(Fields& fields) { DescribeAs(fields, "_healValue"); }
};
struct EatData : SavedGain
{
    void Describe(Fields& fields) { DescribeAs(fields, "_eatValue"); }
};
struct DrinkData : SavedGain
{
    void Describe(Fields& fields) { DescribeAs(fields, "_drinkValue"); }
};

template <class Saved>
void DescribeGains(Fields& fields, const char* name, std::vector<Gain>& gains)
{
    // The fields may fill this list as well as read it, so the gains are copied into the saved
    // form, described, and copied back.
    std::vector<Saved> saved(gains.size());
    for (std::size_t i = 0; i < gains.size(); ++i)
        static_cast<Gain&>(saved[i]) = gains[i];
    fields(name, saved);
    // Only the Gain part of each element is kept. Nothing is lost as long as the saved kinds add
    // no fields of their own.
    gains.assign(saved.begin(), saved.end());
}
} // namespace

void PlayerHealProcessModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    DescribeGains<HealData>(fields, "HealDatas", Gains);
}

void PlayerEatProcessModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    DescribeGains<EatData>(fields, "EatDatas", Gains);
}

void PlayerDrinkProcessModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    DescribeGains<DrinkData>(fields, "DrinkDatas", Gains);
}

float Gain::ShareOf(float deltaTime) const
{
    // A value of 30 over 10 seconds gives 1.5 for a frame of 0.5. With only 0.2 seconds left the
    // same frame gives 0.6, so the shares add up to the value and no more. The inner max keeps the
    // upper bound from falling below 0, which clamp doesn't allow.
    return AllTime > 0 ? Value / AllTime * std::clamp(deltaTime, 0.0f, std::max(RemainingTime, 0.0f)) : Value;
}

float GainProcessModel::Coming() const
{
    float sum = 0;
    // Losses count against the gains: 20 and -5 still to come make 15.
    for (const Gain& gain : Gains())
        sum += gain.Rest();
    return sum;
}

void GainProcessModel::Add(float time, float value, bool isOverflow)
{
    _data->WriteData([&] { _data->Gains.push_back({time, time, value, isOverflow}); });
}

void GainProcessModel::UpdateValues(float deltaTime)
{
    for (Gain& gain : _data->Gains)
        gain.RemainingTime -= deltaTime;
    // A gain without a time starts at 0 and goes at the first call, so it is applied in one frame
    // only.
    std::erase_if(_data->Gains, [](const Gain& gain) { return gain.RemainingTime <= 0; });
    _data->ChangeData();
}

void PlayerHealProcessModel::AddHeal(float time, float heal, bool isOverflow)
{
    // Stored before the event, so that listeners already find it among the gains.
    Add(time, heal, isOverflow);
    OnAddHeal();
}

void PlayerEatProcessModel::AddEat(float time, float eat, bool isOverflow)
{
    Add(time, eat, isOverflow);
    OnAddEat();
}

void PlayerDrinkProcessModel::AddDrink(float time, float drink, bool isOverflow)
{
    Add(time, drink, isOverflow);
    OnAddDrink();
}
} // namespace Game::Models
