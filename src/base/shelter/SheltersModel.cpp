/*
 * Keeps the saved record of bought shelters and of the active one, and gathers the events of all
 * shelters in one place. OnEnable loads the record and then makes one ShelterModelEvents for each
 * shelter. That object hears its shelter, updates the record where needed, and raises the matching
 * event of SheltersModel. OnDisable undoes the subscriptions.
 */
#include "base/shelter/SheltersModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(SheltersModel, Order::Model)
REGISTER_TYPE_AS("SheltersModel.Data", SheltersModel::Data)

ShelterModelEvents::ShelterModelEvents(const Ref<SheltersModel>& shelters, const Ref<ShelterModel>& shelter)
    : _shelters(shelters),
      _shelter(shelter)
{
    shelter->OnBuy.Add(this, &ShelterModelEvents::OnBuy);
    shelter->OnActivate.Add(this, &ShelterModelEvents::OnActivate);
    shelter->OnUpgrade.Add(this, &ShelterModelEvents::OnUpgrade);
    shelter->OnDeath.Add(this, &ShelterModelEvents::OnDeath);
}

void ShelterModelEvents::Detach()
{
    // Mirrors the constructor: an event added there needs its removal here, or the shelter would
    // go on calling this object.
    _shelter.Remove(&ShelterModel::OnBuy, this, &ShelterModelEvents::OnBuy);
    _shelter.Remove(&ShelterModel::OnActivate, this, &ShelterModelEvents::OnActivate);
    _shelter.Remove(&ShelterModel::OnUpgrade, this, &ShelterModelEvents::OnUpgrade);
    _shelter.Remove(&ShelterModel::OnDeath, this, &ShelterModelEvents::OnDeath);
}

void ShelterModelEvents::OnBuy()
{
    // Recorded before the event is passed on, so listeners already find the shelter in Buyed.
    _shelters->AddBuyed(_shelter->ShelterID());
    _shelters->OnBuy(_shelter);
}

void ShelterModelEvents::OnActivate()
{
    // The same order as in OnBuy: whoever hears OnActivate can rely on ShelterActive.
    _shelters->SetShelterActive(_shelter->ShelterID());
    _shelters->OnActivate(_shelter);
}

void ShelterModelEvents::OnUpgrade()
{
    // Nothing to record, as the level isn't part of this model's data.
    _shelters->OnUpgrade(_shelter);
}

void ShelterModelEvents::OnDeath()
{
    _shelters->OnDeath(_shelter);
}

void SheltersModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ShelterActive", ShelterActive);
    fields("Buyed", Buyed);
    fields("TimeLastGetCoins", TimeLastGetCoins);
}

void SheltersModel::SetShelterActive(ShelterModelID id)
{
    _data->WriteData([&] { _data->ShelterActive = id; });
}

void SheltersModel::AddBuyed(ShelterModelID id)
{
    // The id is added without looking for an earlier one; IsBuyed only asks for a count above 0,
    // so a repeated id doesn't change its answer.
    _data->WriteData([&] { _data->Buyed.push_back(id); });
}

void SheltersModel::SetTimeLastGetCoins(std::uint64_t ticks)
{
    _data->TimeLastGetCoins = ticks;
    // Data names Instantly as its usual save time; this change asks for Deffered instead.
    _data->OnDataChanged(*_data, Core::Storage::DataBase::SaveTime::Deffered); // together with the coins
}

Ref<Models::ShelterModel> SheltersModel::Find(ShelterModelID id) const
{
    return id == ShelterModelID::None ? Ref<Models::ShelterModel>() : (*_shelterModelsProvider)[id];
}

void SheltersModel::ProtectedFromSkeletons()
{
    // Without an active shelter no event is raised, so listeners get a shelter that exists.
    if (const auto shelter = Find(ShelterActive()))
        OnProtectedFromSkeletons(shelter);
}

void SheltersModel::OnEnable()
{
    if (Core::Storage::LoadRecord(_data))
    {
        if (NameOf(ShelterActive()).empty()) // only in a damaged save
            _data->ShelterActive = IsBuyed(ShelterModelID::Ship) ? ShelterModelID::Ship : ShelterModelID::None;
        // The reference isn't saved but found again from the id, so this has to follow the repair
        // above. Without a saved record it stays empty until SetShelter.
        _shelterModel = Find(ShelterActive());
    }
    for (const Ref<Models::ShelterModel>& shelter : *_shelterModelsProvider)
        _shelterModelsActions.push_back(Share<ShelterModelEvents>(this, shelter));
}

void SheltersModel::OnDisable()
{
    // The exchange leaves the member empty, so the next OnEnable starts a new list and each
    // shelter is heard once, not twice.
    for (const auto& events : std::exchange(_shelterModelsActions, {}))
        events->Detach();
}

void SheltersModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_shelterModelsProvider", _shelterModelsProvider);
}
} // namespace Game::Models
