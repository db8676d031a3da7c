#include "items/world/LootObject.h"

#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"

namespace Game
{
REGISTER_TYPE(LootObject)
REGISTER_TYPE_AS("LootObject.Data", LootObject::Data)

void LootObject::LoadData()
{
    if (std::exchange(_isLoaded, true))
        return;
    Core::ModelsSystem::Instance()->Get<Core::Storage::StorageModel>()->TryProcessing(_data);
    _data->OnLoad();
}

void LootObject::Close()
{
    _isEmpty = ItemsContainer().GetEmptyCellsCount() == ItemsContainer().CountCells();
    OnClose();
}

void LootObject::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_countOpenStart", _countOpenStart);
}
} // namespace Game
