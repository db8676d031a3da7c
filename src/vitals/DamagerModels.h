#pragma once

#include "persistence/InitableModel.h"

// Take the player's health bit by bit while the body lacks something. Their controllers decide when time runs.
namespace Game::Models
{
class DamagerModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float RemainingTimeHealthDecrease = 5; // seconds to the next damage
        void Describe(Fields& fields) override;
    };

    float RemainingTimeHealthDecrease() const { return _data->RemainingTimeHealthDecrease; }
    void SetRemainingTimeHealthDecrease(float seconds);
    float TimeHealthDecrease() const { return _timeHealthDecrease; }
    float HealthAdjustment() const { return _healthAdjustment; }
    // False if the interval is too short; then no damage is dealt.
    bool IsWorking() const;
    void Describe(Fields& fields) override;

protected:
    explicit DamagerModel(std::shared_ptr<Data> data) : _data(std::move(data)) {}

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data;
    float _timeHealthDecrease = 5;
    float _healthAdjustment = 5;
};

// Hunger and thirst. After a long frame they deal all the damage that fell due in it.
class StarvationDamagerModel : public DamagerModel
{
public:
    void ProcessDamage(float deltaTime);
    Event<> OnDamage;

protected:
    using DamagerModel::DamagerModel;
};

class PlayerHungerDamagerModel : public StarvationDamagerModel
{
public:
    class Data : public DamagerModel::Data
    {
    };
    PlayerHungerDamagerModel() : StarvationDamagerModel(Share<Data>()) {}
};

class PlayerThirstDamagerModel : public StarvationDamagerModel
{
public:
    class Data : public DamagerModel::Data
    {
    };
    PlayerThirstDamagerModel() : StarvationDamagerModel(Share<Data>()) {}
};

// Cold. It deals damage at most once a frame.
class PlayerColdDamagerModel : public DamagerModel
{
public:
    class Data : public DamagerModel::Data
    {
    };
    PlayerColdDamagerModel() : DamagerModel(Share<Data>()) {}
    void HealthDecrease() { OnHealthDecrease(); }
    Event<> OnHealthDecrease;
};
} // namespace Game::Models
