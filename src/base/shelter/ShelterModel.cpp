#include "base/shelter/ShelterModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ShelterModel, Order::Model)
REGISTER_TYPE(ShelterModelsProvider, Order::Model)
REGISTER_TYPE(SheltersModel, Order::Model)
REGISTER_TYPE_AS("SheltersModel.Data", SheltersModel::Data)
REGISTER_TYPE(StartNightInfoModel, Order::Model)

void SheltersModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ShelterActive", ShelterActive);
}

void SheltersModel::SetShelterActive(ShelterModelID id)
{
    _data->WriteData([&] { _data->ShelterActive = id; });
}

void SheltersModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}
} // namespace Game::Models
