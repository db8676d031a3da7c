#pragma once

#include "vitals/LayeredStat.h"

namespace Game::Models
{
// How much water the player has, and whether they feel thirsty.
class PlayerWaterModel : public LayeredStat
{
public:
    class Data : public LayeredStat::Data
    {
    public:
        Data() : LayeredStat::Data("Water", "WaterAddon") {}
    };

    PlayerWaterModel() : LayeredStat(Share<Data>()) {}
    void Describe(Fields& fields) override;

    float Water() const { return Base(); }
    float WaterAddon() const { return Addon(); }
    float WaterMax() const { return Max(); }
    float WaterCurrent() const { return Current(); }
    float WaterCurrentMax() const { return CurrentMax(); }
    float WaterBonus() const { return Bonus(); }
    float WaterAddonMax() const { return GetAddonMax(AddonLevel()); }
    float WaterToThirst() const { return _waterToThirst; } // the player is thirsty at this value or less

    void AdjustWater(float adjustment);
    void AdjustWater(float adjustment, bool isOverflow); // the excess of a gain that may overflow goes to the addon
    void SetWater(float value);                          // sets the base only
    void RefillWater();
    void AddAddon() { AddWater(WaterAddonMax()); }
    void AddBonus() { AddWater(WaterBonus()); }

    // While set, adjustments do nothing.
    void CantThirst(bool isCantThirst) { IsCantThirst = isCantThirst; }
    bool IsCantThirst = false;

    bool IsThirsting() const { return _isThirsting; }
    void StartThirst();
    void StopThirst();

    Event<> OnChangeWater;
    Event<> OnAddWater;
    Event<> OnStartThirsting;
    Event<> OnStopThirsting;

private:
    void TellOfChange() override { OnChangeWater(); }
    void TellOfAdjustment(float adjustment);
    void AddWater(float amount);

    float _waterToThirst = 30;
    bool _isThirsting = false;
};
} // namespace Game::Models
