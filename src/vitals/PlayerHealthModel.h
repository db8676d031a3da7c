#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// The player's health: a base up to a maximum, and an addon above it. Dead is who has neither.
class PlayerHealthModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float Health = 100;
        float HealthAddon = 0;
        int AddonLevel = 0;
        void Describe(Fields& fields) override;
    };

    void OnEnable() override;
    void Describe(Fields& fields) override;

    float HealthMax() const { return _healthMax + EquipmentBonus; }
    float HealthCurrent() const { return _data->Health + _data->HealthAddon; }
    bool IsDead() const { return HealthCurrent() == 0; }
    // Of the current level; levels beyond the last are like the last.
    float HealthAddonMax() const;
    // What exceeds the maximum goes to the addon.
    void SetHealth(float health);
    void CantRecieveDamage(bool isCantRecieveDamage) { IsCantRecieveDamage = isCantRecieveDamage; }

    bool IsCantRecieveDamage = false;
    float EquipmentBonus = 0; // adds to the maximum
    Event<> OnChangeHealth;
    Event<> OnDeath;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    float _healthMax = 100;
    std::vector<float> _addonLevels = {0};
};
} // namespace Game::Models
