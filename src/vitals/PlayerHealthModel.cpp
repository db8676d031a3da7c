/*
 * Keeps the player's health as two saved numbers, a base and an addon above it. SetHealth splits
 * one total between them, marks the data as changed and then raises the events; HealthAddonMax
 * gives the room that the saved level allows.
 */
#include "vitals/PlayerHealthModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "persistence/StorageModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerHealthModel, Order::Model)
REGISTER_TYPE_AS("PlayerHealthModel.Data", PlayerHealthModel::Data)

void PlayerHealthModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("Health", Health);
    fields("HealthAddon", HealthAddon);
    fields("AddonLevel", AddonLevel);
}

void PlayerHealthModel::OnEnable()
{
    Core::ModelsSystem::Instance()->Get<Core::Storage::StorageModel>()->TryProcessing(_data);
}

void PlayerHealthModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_healthMax", _healthMax);
    fields("_addonLevels", _addonLevels);
}

float PlayerHealthModel::HealthAddonMax() const
{
    // As an int, the last index of an empty list is -1, which gives 0 below. With levels {0, 25} a
    // saved level of 5 is cut to index 1 and gives 25.
    const auto last = static_cast<int>(_addonLevels.size()) - 1;
    return last < 0 ? 0 : _addonLevels[static_cast<std::size_t>(std::clamp(_data->AddonLevel, 0, last))];
}

void PlayerHealthModel::SetHealth(float health)
{
    _data->Health = std::min(health, HealthMax());
    // With a maximum of 100 and room for 25, a health of 130 becomes 100 and 25, and the remaining
    // 5 are lost.
    _data->HealthAddon = std::clamp(health - HealthMax(), 0.0f, HealthAddonMax());
    _data->ChangeData();
    OnChangeHealth();
    if (IsDead())
        OnDeath();
}
} // namespace Game::Models
