#include "items/containers/ContainerData.h"

namespace Game
{
void ContainerData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ItemsContainer", ItemsContainer);
}

void ContainerData::OnLoad()
{
    ItemsContainer.OnLoad();
    for (auto* const event : {&ItemsContainer.OnAddCell, &ItemsContainer.OnChangeCell})
    {
        event->Remove(this, &ContainerData::OnCellChanged); // it may be loaded again
        event->Add(this, &ContainerData::OnCellChanged);
    }
    ItemsContainer.OnAddItems.Remove(this, &ContainerData::OnItemsAdded);
    ItemsContainer.OnAddItems.Add(this, &ContainerData::OnItemsAdded);
}
} // namespace Game
