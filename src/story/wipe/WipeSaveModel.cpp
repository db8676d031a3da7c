#include "story/wipe/WipeSaveModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "persistence/StorageModel.h"

namespace Game::Models
{
REGISTER_TYPE(WipeSaveModel, Order::Model)
REGISTER_TYPE_AS("WipeSaveModel.Data", WipeSaveModel::Data)

void WipeSaveModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("tryPerformAction", tryPerformAction);
}

void WipeSaveModel::SetTryPerformAction(bool value)
{
    _data->WriteData([&] { _data->tryPerformAction = value; });
}

void WipeSaveModel::OnEnable()
{
    const Ref<Core::Storage::StorageModel> storage = Core::Model<Core::Storage::StorageModel>();
    const bool hadRecord = !Inited() && storage->IsHasSave(*_data);
    if (hadRecord)
        _data->tryPerformAction = false; // the value that counts if the record is damaged
    InitableModel::OnEnable();
    if (hadRecord && !storage->IsHasSave(*_data))
        storage->Save(*_data); // the damaged record was set aside, but the next start has to find one
}
} // namespace Game::Models
