#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

#include <span>

namespace Game::Views
{
// What is shown for an id, and how.
struct ViewConfigData
{
    enum ViewConfigID ViewConfigID;
    enum ViewID ViewID;     // of the template; None for one that is named like the view
    std::string View;       // class name
    std::string Controller; // class name, or empty
    enum LayerID LayerID;
};

// Every view of the game, in the order of its ids. ViewTable.cpp tells the rules.
std::span<const ViewConfigData> ViewTable();

// The same table, for ViewsSystem and those who ask what stands on a layer.
class ViewsMapper : public Component, public Core::Providers::IMap<ViewConfigID, ViewConfigData>
{
public:
    // Throws std::out_of_range for None.
    ViewConfigData Item(ViewConfigID key) const override;
    std::span<const ViewConfigData> Datas() const { return ViewTable(); }
};
} // namespace Game::Views
