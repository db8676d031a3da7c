#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
struct PoisonData
{
    float AllTime = 0;
    float RemainingTime = 0;
    float Damage = 0; // the whole amount
    void Describe(Fields& fields);
};

// The poisons in the player's body. Their damage is dealt together, at one interval.
class PlayerPoisonDamagerModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<PoisonData> Poisons; // the oldest first
        void Describe(Fields& fields) override;
    };

    const std::vector<PoisonData>& Poisons() const { return _data->Poisons; }
    bool IsHasPoison() const { return !Poisons().empty(); }
    void AddPoison(float time, float damage);
    void AddAntidote(); // removes all poisons
    // Lets time pass, and returns the damage done in it.
    float GetPoisonDamage(float deltaTime);
    void EndPoison() { OnEndPoison(); }

    int DamageCoolDown() const { return _damageCoolDown; } // seconds
    float DamageTimeDelay() const { return _damageTimeDelay; }
    void AdjustDamageTimeDelay(float value) { _damageTimeDelay += value; }
    void SetDamageTimeDelay(float value) { _damageTimeDelay = value; }

    Event<> OnAddPosion;
    Event<> OnAddAntidote;
    Event<> OnEndPoison; // after an antidote, this comes when the next damage would have been due

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    float _damageTimeDelay = 1; // seconds until the next damage
    int _damageCoolDown = 1;
};
} // namespace Game::Models
