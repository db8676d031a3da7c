#pragma once

#include "persistence/InitableModel.h"

namespace Game::Models
{
// How a bar of the HUD offers to refill its statistic. The offer appears below a value that depends on a level, which
// rises with each final death.
class StatBarViewModel : public Core::Storage::InitableModel
{
public:
    NAMED_ENUM_IN_CLASS(ButtonAddonID, None, WatchVideo, Buy)

    class Data : public Core::Storage::DataBase
    {
    public:
        ButtonAddonID ButtonAddonIDCurrent{};
        int AddonLevel = 0;
        void Describe(Fields& fields) override;
    };

    ButtonAddonID ButtonAddonIDCurrent() const { return _data->ButtonAddonIDCurrent; }
    void SetButtonAddonType(ButtonAddonID id);
    int AddonLevel() const { return _data->AddonLevel; }
    void SetAddonLevel(int level);

    float ToShowButtonAddon() const { return GetToShowButtonAddon(AddonLevel()); }
    float GetToShowButtonAddon(int level) const; // levels beyond the last one in the list count as the last

    Event<> OnChangeAddonButtonType; // sent each time a type is set, even if it stays the same
    Event<> OnChangeAddonLevel;

    void Describe(Fields& fields) override;

protected:
    explicit StatBarViewModel(const char* thresholdsName) : _thresholdsName(thresholdsName) {}

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    const char* _thresholdsName;
    std::vector<float> _toShowButtonAddons;
};

class PlayerHealthBarViewModel : public StatBarViewModel
{
public:
    PlayerHealthBarViewModel() : StatBarViewModel("_healthToShowButtonAddons") {}
};
class PlayerFoodBarViewModel : public StatBarViewModel
{
public:
    PlayerFoodBarViewModel() : StatBarViewModel("_foodToShowButtonAddons") {}
};
class PlayerWaterBarViewModel : public StatBarViewModel
{
public:
    PlayerWaterBarViewModel() : StatBarViewModel("_waterToShowButtonAddons") {}
};
} // namespace Game::Models
