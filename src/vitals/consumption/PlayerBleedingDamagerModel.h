#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// Bleeding weakens the player, but stops before it kills.
class PlayerBleedingDamagerModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool IsHitFromEnemy = false;
        void Describe(Fields& fields) override;
    };

    bool IsBleeding() const { return _data->IsHitFromEnemy; }
    void SetBleeding(bool value);
    Event<> OnChangeHitFrom; // also sent if the value stays the same

    float Damage() const { return _damage; }
    float LowerHealthThreshold() const { return _lowerHealthThreshold; }
    float DamageTimeDelay() const { return _damageTimeDelay; } // seconds until the next damage
    float DamageTimeDelayDefault() const { return _damageTimeDelayDefault; }
    void AdjustTimeDelay(float value) { _damageTimeDelay += value; }
    void SetTimeDelayDefault() { _damageTimeDelay = _damageTimeDelayDefault; }

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    float _damageTimeDelay = 3;
    float _damageTimeDelayDefault = 3;
    float _damage = 2;
    float _lowerHealthThreshold = 20;
};
} // namespace Game::Models
