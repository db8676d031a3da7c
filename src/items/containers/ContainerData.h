#pragma once

#include "items/containers/ItemsContainer.h"
#include "persistence/DataBase.h"

namespace Game
{
// A saved record with a container, which is saved after each change of that.
class ContainerData : public Core::Storage::DataBase
{
public:
    void Describe(Fields& fields) override;
    // Once the record was loaded, or keeps its defaults.
    void OnLoad();

    Game::ItemsContainer ItemsContainer;

private:
    void OnCellChanged(CellModel&) { ChangeData(); }
    void OnItemsAdded(int, int) { ChangeData(); }
};
} // namespace Game
