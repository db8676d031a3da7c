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

protected:
    // All others that it holds: fuel, seconds … Wild ones of a damaged save are refused.
    virtual std::vector<float*> Amounts() { return {}; }

private:
    void OnCellChanged(CellModel&) { ChangeData(); }
    void OnItemsAdded(int, int) { ChangeData(); }
};
} // namespace Game
