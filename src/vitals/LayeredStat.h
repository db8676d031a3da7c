#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// A statistic of the player's body in two layers: a base up to a maximum, and an addon above it, which is lost first.
// Health, food and water derive from it; they name its operations and report the changes.
class LayeredStat : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        explicit Data(const char* baseName = "Base", const char* addonName = "Addon")
            : _baseName(baseName),
              _addonName(addonName)
        {
        }
        float Base = 100;
        float Addon = 0;
        int AddonLevel = 0;
        void Describe(Fields& fields) override;

    private:
        const char* _baseName;
        const char* _addonName;
    };

    float Max() const { return _max + _equipmentBonus; }
    float Current() const { return _data->Base + _data->Addon; }
    float CurrentMax() const { return std::max(Current(), Max()); }
    float Bonus() const { return _bonus; } // the addon's capacity, except for bought addons

    // Bought addons grow with the level. Levels beyond the last one in the list count as the last.
    int AddonLevel() const { return _data->AddonLevel; }
    void SetAddonLevel(int level);
    const std::vector<float>& AddonLevels() const { return _addonLevels; }
    float GetAddonMax(int level) const;

    // Adds to the maximum. If the maximum falls, the excess is lost; if it rises, the addon fills the base.
    void SetEquipmentBonus(float bonus);
    float EquipmentBonus() const { return _equipmentBonus; }

    Event<> OnChangeAddonLevel;
    Event<> OnChangeEquipmentBonus;

    // Adds to the value, within the limits. Returns the rest: above 0 if it was too much, below 0 if too little.
    static float AdjustValue(float& current, float adjustment, float min, float max);

protected:
    explicit LayeredStat(std::shared_ptr<Data> data) : _data(std::move(data)) {}
    void Describe(Fields& fields, const char* maxName, const char* bonusName);

    float Base() const { return _data->Base; }
    float Addon() const { return _data->Addon; }
    // A loss takes the addon first; a gain goes to the base alone.
    void Adjust(float adjustment);
    // A gain that is too much for the base goes to the addon as a whole if it may overflow; else the excess is
    // lost.
    void Adjust(float adjustment, bool isOverflow);
    // Fills the base, and then the addon with the rest, up to the same amount.
    void Add(float amount);
    void Store(float base, float addon);
    virtual void TellOfChange() = 0;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data;
    float _max = 100;
    std::vector<float> _addonLevels = {0};
    float _bonus = 0;
    float _equipmentBonus = 0;
};
} // namespace Game::Models
