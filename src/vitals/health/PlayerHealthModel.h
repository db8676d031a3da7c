#pragma once

#include "core/IHealth.h"
#include "vitals/LayeredStat.h"

namespace Game::Models
{
// The player's health. They are dead when both base and addon are used up. Listeners decide what follows.
class PlayerHealthModel : public LayeredStat, public IHealth
{
public:
    class Data : public LayeredStat::Data
    {
    public:
        Data() : LayeredStat::Data("Health", "HealthAddon") {}
    };

    PlayerHealthModel() : LayeredStat(Share<Data>()) {}
    void Describe(Fields& fields) override { LayeredStat::Describe(fields, "_healthMax", "_healthBonus"); }

    bool IsDead() const override { return HealthCurrent() == 0; }
    float Health() const override { return Base(); }
    float HealthAddon() const { return Addon(); }
    float HealthMax() const override { return Max(); }
    float HealthCurrent() const { return Current(); }
    float HealthCurrentMax() const { return CurrentMax(); }
    float HealthBonus() const { return Bonus(); }
    float HealthAddonMax() const { return GetAddonMax(AddonLevel()); }

    void AdjustHealth(float adjustment) override;
    void AdjustHealth(float adjustment, bool isOverflow); // the excess of a gain that may overflow goes to the addon
    // Any excess over the maximum goes to the addon.
    void SetHealth(float health) override;
    void RefillHealth();
    void KillPlayer(); // removes the base, but not the addon
    void AddAddon();
    void AddBonus();

    // While set, adjustments and addons do nothing.
    void CantRecieveDamage(bool isCantRecieveDamage) { IsCantRecieveDamage = isCantRecieveDamage; }
    bool IsCantRecieveDamage = false;

    Event<> OnAddHealth;
    // True while listeners are told of a change that comes from putting on or taking off equipment.
    bool IsChangedByEquipment() const { return _isChangedByEquipment; }

private:
    void TellOfChange() override;
    void TellOfDeath();
    void TellOfAdjustment(float adjustment);

    bool _isChangedByEquipment = false;
};
} // namespace Game::Models
