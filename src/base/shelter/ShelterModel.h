#pragma once

#include "core/providers/Provider.h"
#include "persistence/DataBase.h"

NAMED_ENUM(ShelterModelID, None, Ship)

namespace Game::Models
{
// One shelter that the player can buy and raise level by level.
class ShelterModel : public Component
{
public:
    Event<> OnBuy;
    Event<> OnPreUpgrade; // the level is raised, but not yet on disk
    Event<> OnUpgrade;

    // While an upgrade waits to be written. The autosave announces it afterwards.
    bool IsChangeLevel() const { return _isChangeLevel; }
    void SetIsChangeLevel(bool value) { _isChangeLevel = value; }
    void Upgraded()
    {
        OnUpgrade();
        _isChangeLevel = false;
    }

private:
    bool _isChangeLevel = false;
};

class ShelterModelsProvider : public Core::Providers::Provider<ShelterModelID, Ref<ShelterModel>>
{
};

// Which shelter the player has.
class SheltersModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        ShelterModelID ShelterActive = ShelterModelID::None;
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    Event<Ref<ShelterModel>> OnBuy;
    Event<Ref<ShelterModel>> OnDeath;

    ShelterModelID ShelterActive() const { return _data->ShelterActive; }
    void SetShelterActive(ShelterModelID id);

    void OnEnable() override;
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};

// The attacks of each night on the shelter.
class StartNightInfoModel : public Component
{
public:
    Event<> OnStartNight;
    Event<> OnEndNight;
};
} // namespace Game::Models
