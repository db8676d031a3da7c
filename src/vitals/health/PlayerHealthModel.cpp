/*
 * Changes the player's health and raises the events for change, gain and death. Values are stored
 * first, so listeners read the new health.
 */
#include "vitals/health/PlayerHealthModel.h"

#include "core/Order.h"
#include "engine/object/Flag.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerHealthModel, Order::Model)
REGISTER_TYPE_AS("PlayerHealthModel.Data", PlayerHealthModel::Data)

void PlayerHealthModel::AdjustHealth(float adjustment)
{
    if (IsCantRecieveDamage)
        return;
    Adjust(adjustment);
    TellOfAdjustment(adjustment);
}

void PlayerHealthModel::AdjustHealth(float adjustment, bool isOverflow)
{
    if (IsCantRecieveDamage)
        return;
    Adjust(adjustment, isOverflow);
    TellOfAdjustment(adjustment);
}

void PlayerHealthModel::SetHealth(float health)
{
    // With a maximum of 100 and an addon maximum of 50, 120 becomes 100 and 20, and 170 becomes
    // 100 and 50.
    Store(std::clamp(health, 0.0f, HealthMax()), std::clamp(health - HealthMax(), 0.0f, HealthAddonMax()));
    OnChangeHealth();
    TellOfDeath();
}

void PlayerHealthModel::RefillHealth()
{
    Store(HealthMax(), 0);
    OnChangeHealth();
}

void PlayerHealthModel::KillPlayer()
{
    Store(0, HealthAddon());
    // Raised directly, not through TellOfDeath, and IsCantRecieveDamage doesn't prevent it.
    OnDeath();
}

void PlayerHealthModel::AddAddon()
{
    if (IsCantRecieveDamage)
        return;
    Add(HealthAddonMax());
    OnChangeHealth();
    OnAddHealth();
    TellOfDeath();
}

void PlayerHealthModel::AddBonus()
{
    if (IsCantRecieveDamage)
        return;
    Add(HealthBonus());
    OnChangeHealth();
    OnAddHealth();
}

void PlayerHealthModel::TellOfChange()
{
    // The flag needs a name: a temporary would be destroyed before the listeners run.
    const Flag changing(_isChangedByEquipment);
    OnChangeHealth();
}

void PlayerHealthModel::TellOfDeath()
{
    if (IsDead())
        OnDeath();
}

void PlayerHealthModel::TellOfAdjustment(float adjustment)
{
    OnChangeHealth();
    if (adjustment > 0)
        OnAddHealth();
    // Comes last, so death is judged by the health that remains after the other listeners have
    // run.
    TellOfDeath();
}
} // namespace Game::Models
