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
    void SetBuildingActive(bool isActive); // tells it also when nothing changes: off and on begins anew
    Event<> BuildingEnabled;
    Event<> BuildingDisabled;

    // Of the button that switches it.
    bool HideSwitchButton() const { return _hideSwitchButton; }
    void SetHideSwitchButton(bool isHidden);
    Event<> OnHideSwitchButtonChanged;

    void PlacePartButtonPressed() { OnPlacePartButtonPressed(); }
    Event<> OnPlacePartButtonPressed;
    void HighlightPlaceButton(bool isHighlighted) { OnHighlightPlaceButton(isHighlighted); }
    Event<bool> OnHighlightPlaceButton;

    // What a part costs; during the tutorial one of each. Nothing while nobody answers.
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
