#pragma once

#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "core/providers/Provider.h"

#include <span>

namespace Game::Views
{
// What is shown for an id, and how.
struct ViewConfigData
{
    enum ViewConfigID ViewConfigID;
    enum ViewID ViewID;          // of the template
    std::string_view View;       // class name
    std::string_view Controller; // class name, or empty
    enum LayerID LayerID;
};

// Every view of the game, in the order of its ids. Defined in game/, above all features.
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
