#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

#include <span>

namespace Game::Views
{
// The view that an id stands for, and how it is shown.
struct ViewConfigData
{
    enum ViewConfigID ViewConfigID;
    enum ViewID ViewID;     // of the template; None if it is named like the view
    std::string View;       // class name
    std::string Controller; // class name, or empty
    enum LayerID LayerID;
};

// Every view of the game, in the order of its ids. ViewTable.cpp contains the rules.
std::span<const ViewConfigData> ViewTable();

// The same table, for ViewsSystem and for code that asks what belongs to a layer.
class ViewsMapper : public Component, public Core::Providers::IMap<ViewConfigID, ViewConfigData>
{
public:
    // Throws std::out_of_range for None.
    ViewConfigData Item(ViewConfigID key) const override;
    std::span<const ViewConfigData> Datas() const { return ViewTable(); }
};
} // namespace Game::Views
