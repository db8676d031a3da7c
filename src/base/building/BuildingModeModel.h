#pragma once

#include "engine/scene/Component.h"
#include "items/service/InventoryOperationsModel.h"

namespace Game::Models
{
// Whether the player is building. Never saved.
class BuildingModeModel : public Component
{
public:
    bool BuildingActive() const { return _buildingActive; }
    void SetBuildingActive(bool isActive); // raises the event even if nothing changes, to start building anew
    Event<> BuildingEnabled;
    Event<> BuildingDisabled;

    // Whether the button that switches building mode is hidden.
    bool HideSwitchButton() const { return _hideSwitchButton; }
    void SetHideSwitchButton(bool isHidden);
    Event<> OnHideSwitchButtonChanged;

    void PlacePartButtonPressed() { OnPlacePartButtonPressed(); }
    Event<> OnPlacePartButtonPressed;
    void HighlightPlaceButton(bool isHighlighted) { OnHighlightPlaceButton(isHighlighted); }
    Event<bool> OnHighlightPlaceButton;

    // The price of a part; during the tutorial one of each item. Empty while nobody answers.
    InventoryOperationsModel::Items GetConstructionPrice(const SavableItem& construction, bool isTutorial) const
    {
        return OnGetConstructionPrice(construction, isTutorial).value_or(InventoryOperationsModel::Items());
    }
    Hook<InventoryOperationsModel::Items(const SavableItem&, bool)> OnGetConstructionPrice;

private:
    bool _buildingActive = false;
    bool _hideSwitchButton = false;
};
} // namespace Game::Models
