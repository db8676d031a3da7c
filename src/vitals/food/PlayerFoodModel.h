/*
 * Gives LayeredStat's base and addon values their food names and adds events and a hunger state.
 * The amounts live in a Data object that the constructor shares with LayeredStat, while the hunger
 * state is a plain member beside it.
 */
#pragma once

#include "vitals/LayeredStat.h"

namespace Game::Models
{
// How full the player is, and whether they feel hungry.
class PlayerFoodModel : public LayeredStat
{
public:
    class Data : public LayeredStat::Data
    {
    public:
        Data() : LayeredStat::Data("Food", "FoodAddon") {}
    };

    PlayerFoodModel() : LayeredStat(Share<Data>()) {}
    void Describe(Fields& fields) override { LayeredStat::Describe(fields, "_foodMax", "_foodBonus"); }

    float Food() const { return Base(); }
    float FoodAddon() const { return Addon(); }
    float FoodMax() const { return Max(); }
    float FoodCurrent() const { return Current(); }
    float FoodCurrentMax() const { return CurrentMax(); }
    float FoodBonus() const { return Bonus(); }
    float FoodAddonMax() const { return GetAddonMax(AddonLevel()); }

    void AdjustFood(float adjustment);
    void AdjustFood(float adjustment, bool isOverflow); // the excess of a gain that may overflow goes to the addon
    void RefillFood();
    // Goes through AddFood, which doesn't check IsCantHunger, so addons and bonuses count even
    // while adjustments are blocked.
    void AddAddon() { AddFood(FoodAddonMax()); }
    void AddBonus() { AddFood(FoodBonus()); }

    // While set, adjustments do nothing.
    void CantHunger(bool isCantHunger) { IsCantHunger = isCantHunger; }
    bool IsCantHunger = false;

    bool IsHungering() const { return _isHungering; }
    void StartHunger();
    void StopHunger();

    Event<> OnChangeFood;
    Event<> OnAddFood;
    Event<> OnStartHungering;
    Event<> OnStopHungering;

private:
    // LayeredStat calls for this through a virtual method because it doesn't know the food events.
    void TellOfChange() override { OnChangeFood(); }
    void TellOfAdjustment(float adjustment);
    void AddFood(float amount);

    // Not part of Describe, so it starts as false and has to be worked out again from the food
    // level.
    bool _isHungering = false;
};
} // namespace Game::Models
