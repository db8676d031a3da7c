#pragma once

#include "core/IHealth.h"
#include "vitals/LayeredStat.h"

namespace Game::Models
{
// The player's health. Dead is who has neither base nor addon. What death means is decided by who listens.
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
    void AdjustHealth(float adjustment, bool isOverflow); // a gain that may overflow fills the addon
    // What exceeds the maximum goes to the addon.
    void SetHealth(float health) override;
    void RefillHealth();
    void KillPlayer(); // takes the base alone
    void AddAddon();
    void AddBonus();

    // While set, adjustments and addons do nothing.
    void CantRecieveDamage(bool isCantRecieveDamage) { IsCantRecieveDamage = isCantRecieveDamage; }
    bool IsCantRecieveDamage = false;

    Event<> OnAddHealth;
    // While it tells of health that came or went with what the player wears.
    bool IsChangedByEquipment() const { return _isChangedByEquipment; }

private:
    void TellOfChange() override;
    void TellOfDeath();
    void TellOfAdjustment(float adjustment);

    bool _isChangedByEquipment = false;
};
} // namespace Game::Models
