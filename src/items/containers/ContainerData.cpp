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
    constexpr float most = 1e6f;
    std::vector<std::string> refused = ItemsContainer.OnLoad();
    for (float* const amount : Amounts())
        if (!(std::abs(*amount) <= most))
            refused.push_back("an amount that makes no sense: " + std::to_string(std::exchange(*amount, 0.0f)));
    for (const std::string& what : refused)
        Core::Model<Core::Storage::StorageModel>()->KeepCopy(*this, what);
    for (auto* const event : {&ItemsContainer.OnAddCell, &ItemsContainer.OnChangeCell})
    {
        event->Remove(this, &ContainerData::OnCellChanged); // the record may be loaded again
        event->Add(this, &ContainerData::OnCellChanged);
    }
    ItemsContainer.OnAddItems.Remove(this, &ContainerData::OnItemsAdded);
    ItemsContainer.OnAddItems.Add(this, &ContainerData::OnItemsAdded);
}
} // namespace Game
