#pragma once

#include "base/shelter/ShelterModel.h"

namespace Game::Models
{
class SheltersModel;

// Passes the events of one shelter on to SheltersModel.
class ShelterModelEvents : public Object
{
public:
    ShelterModelEvents(const Ref<SheltersModel>& shelters, const Ref<ShelterModel>& shelter);
    void Detach();

private:
    void OnBuy();
    void OnActivate();
    void OnUpgrade();
    void OnDeath();

    Ref<SheltersModel> _shelters;
    Ref<ShelterModel> _shelter;
};

// Which shelters the player has, and which one is active. Code that listens here needn't know each shelter.
class SheltersModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        ShelterModelID ShelterActive = ShelterModelID::None;
        std::vector<ShelterModelID> Buyed;
        std::uint64_t TimeLastGetCoins = 0;
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    Event<Ref<Models::ShelterModel>> OnActivate;
    Event<Ref<Models::ShelterModel>> OnBuy;
    Event<Ref<Models::ShelterModel>> OnUpgrade;
    Event<Ref<Models::ShelterModel>> OnDeath;
    Event<Ref<Models::ShelterModel>> OnProtectedFromSkeletons; // for this night

    ShelterModelID ShelterActive() const { return _data->ShelterActive; }
    void SetShelterActive(ShelterModelID id);
    const std::vector<ShelterModelID>& Buyed() const { return _data->Buyed; }
    bool IsBuyed(ShelterModelID id) const { return std::ranges::count(Buyed(), id) > 0; }
    void AddBuyed(ShelterModelID id);

    // On the environment clock: seven o'clock of the day on which the shelter last paid.
    std::uint64_t TimeLastGetCoins() const { return _data->TimeLastGetCoins; }
    void SetTimeLastGetCoins(std::uint64_t ticks);

    Ref<Models::ShelterModel> Find(ShelterModelID id) const; // none for None

    // The shelter that upgrades and attacks concern. It may be none, or one that isn't bought yet.
    const Ref<Models::ShelterModel>& ShelterModel() const { return _shelterModel; }
    void SetShelter(const Ref<Models::ShelterModel>& shelter) { _shelterModel = shelter; }

    void ProtectedFromSkeletons();

    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    Ref<ShelterModelsProvider> _shelterModelsProvider;
    Ref<Models::ShelterModel> _shelterModel;
    std::vector<std::shared_ptr<ShelterModelEvents>> _shelterModelsActions;
};
} // namespace Game::Models
