#include "items/containers/ContainerData.h"

#include "core/ModelsSystem.h"
#include "persistence/StorageModel.h"

namespace Game
{
void ContainerData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ItemsContainer", ItemsContainer);
}

void ContainerData::OnLoad()
{
    for (const int id : ItemsContainer.OnLoad())
        Core::ModelsSystem::Instance()->Get<Core::Storage::StorageModel>()->KeepCopy(
            *this, "an item that no longer exists: " + std::to_string(id));
    for (auto* const event : {&ItemsContainer.OnAddCell, &ItemsContainer.OnChangeCell})
    {
        event->Remove(this, &ContainerData::OnCellChanged); // it may be loaded again
        event->Add(this, &ContainerData::OnCellChanged);
    }
    ItemsContainer.OnAddItems.Remove(this, &ContainerData::OnItemsAdded);
    ItemsContainer.OnAddItems.Add(this, &ContainerData::OnItemsAdded);
}
} // namespace Game
