#pragma once

#include "items/containers/ItemsContainer.h"
#include "persistence/DataBase.h"

namespace Game
{
// A saved record with a container. It is saved after each change of the container.
class ContainerData : public Core::Storage::DataBase
{
public:
    void Describe(Fields& fields) override;
    // Call it when the record was loaded, or keeps its defaults.
    void OnLoad();

    Game::ItemsContainer ItemsContainer;

protected:
    // All other numbers in the record: fuel, seconds … Impossible values from a damaged save are reset.
    virtual std::vector<float*> Amounts() { return {}; }

private:
    void OnCellChanged(CellModel&) { ChangeData(); }
    void OnItemsAdded(int, int) { ChangeData(); }
};
} // namespace Game
