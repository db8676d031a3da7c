/*
 * Stores the player's stamina and boost time through WriteData, and raises events after each
 * write. The equipment bonus is kept outside the stored data, and it moves the maximum that
 * adjustments are clamped to.
 */
#include "vitals/stamina/PlayerStaminaModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerStaminaModel, Order::Model)
REGISTER_TYPE(PlayerStaminaRegenerateModel, Order::Model)
REGISTER_TYPE_AS("PlayerStaminaModel.Data", PlayerStaminaModel::Data)

void PlayerStaminaModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Stamina", Stamina);
    fields("BoostRemainingTime", BoostRemainingTime);
}

void PlayerStaminaModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_staminaMax", _staminaMax);
    fields("_boostDuration", _boostDuration);
    fields("_boostMultiplier", _boostMultiplier);
}

void PlayerStaminaModel::SetStamina(float stamina)
{
    _data->WriteData([&] { _data->Stamina = stamina; });
    OnChangeStamina();
}

void PlayerStaminaModel::AdjustStamina(float adjustment)
{
    if (!IsCantLoseStamina)
        SetStamina(StaminaMultiplier() * std::clamp(Stamina() + adjustment, 0.0f, StaminaMax()));
}

void PlayerStaminaModel::SetEquipmentPercentageBonus(float percentageBonus)
{
    // Replaces the earlier bonus and is based on the plain maximum: 20 percent of 100 gives a
    // maximum of 120.
    _equipmentBonus = percentageBonus / 100 * _staminaMax;
    // Cuts stamina that no longer fits. The event is raised even if the value stays the same, so
    // regeneration notices a raised maximum.
    SetStamina(std::min(Stamina(), StaminaMax()));
}

float PlayerStaminaModel::StaminaMultiplier() const
{
    // The curve is read backwards, from the full duration down to 0.
    return IsBoost() ? _boostMultiplier.Evaluate(BoostRemainingTime()) : 1;
}

void PlayerStaminaModel::Boost()
{
    // A second boost restarts the time and doesn't add to it.
    _data->WriteData([this] { _data->BoostRemainingTime = _boostDuration; });
    OnBeginBoost();
}

void PlayerStaminaModel::BoostProcessing(float deltaTime)
{
    // Call this only during a boost: with no time left, each call would raise OnEndBoost again.
    _data->WriteData([&] { _data->BoostRemainingTime = std::max(BoostRemainingTime() - deltaTime, 0.0f); });
    if (!IsBoost())
        OnEndBoost();
}
} // namespace Game::Models
