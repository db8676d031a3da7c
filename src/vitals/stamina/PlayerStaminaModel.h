/*
 * Holds the stamina with its limits, boost and events, and the separate setting for how fast it
 * comes back. Stamina and the remaining boost time sit in a shared Data object that the storage
 * base class reaches through DataBase(). Controllers drive the model: they call AdjustStamina and
 * BoostProcessing each frame and listen to its events to know when to stop.
 */
#pragma once

#include "engine/math/Curve.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// The stamina that running and jumping use up. A boost multiplies it for a while.
class PlayerStaminaModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float Stamina = 100;
        float BoostRemainingTime = 0;
        void Describe(Fields& fields) override;
    };

    float Stamina() const { return _data->Stamina; }
    float StaminaMax() const { return _staminaMax + _equipmentBonus; }
    bool IsHasStamina() const { return Stamina() > 0; }
    // Exact comparison works after a refill, or after a clamp at the top with a multiplier of 1,
    // because the maximum itself is stored.
    bool IsFullStamina() const { return Stamina() == StaminaMax(); }
    void AdjustStamina(float adjustment);
    void RefillStamina() { SetStamina(StaminaMax()); }
    void SetEquipmentPercentageBonus(float percentageBonus);

    // While set, adjustments do nothing.
    void CantLoseStamina(bool isCantLoseStamina) { IsCantLoseStamina = isCantLoseStamina; }
    bool IsCantLoseStamina = false;

    float BoostDuration() const { return _boostDuration; }
    float BoostRemainingTime() const { return _data->BoostRemainingTime; }
    bool IsBoost() const { return BoostRemainingTime() > 0; }
    float StaminaMultiplier() const;
    void Boost();
    void BoostProcessing(float deltaTime);

    Event<> OnChangeStamina;
    Event<> OnBeginBoost;
    Event<> OnEndBoost;

    void Describe(Fields& fields) override;

private:
    // The return type is written in full because this method's name hides the class name DataBase.
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    // Doesn't limit the value, so callers must do that first.
    void SetStamina(float stamina);

    std::shared_ptr<Data> _data = Share<Data>();
    float _staminaMax = 100;
    float _boostDuration = 10;
    Curve _boostMultiplier = Curve::Constant(1); // by the boost's remaining time
    // An amount of stamina, not a percentage. It isn't described, so it has to be set again after
    // loading.
    float _equipmentBonus = 0;
};

// The rate at which stamina returns, kept apart from the stamina itself.
class PlayerStaminaRegenerateModel : public Component
{
public:
    float RegeneratePerSecond() const { return _regeneratePerSecond; }
    // At 10 a second, a frame of 0.02 s gives 0.2.
    float GetRegeneration(float time) const { return _regeneratePerSecond * time; }
    void Describe(Fields& fields) override { fields("_regeneratePerSecond", _regeneratePerSecond); }

private:
    float _regeneratePerSecond = 10;
};
} // namespace Game::Models
