/*
 * Ties a part of the HUD to the two building models, whose events make it update its visibility.
 * Derived classes choose the view and its id through the template parameters.
 */
#pragma once

#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Controllers
{
// Shows a part of the HUD together with the hot bar, which is hidden while the player builds.
template <class V, ViewConfigID Id>
class HotBarHudController : public AliveHudController<V, Id>
{
public:
    void Enable() override
    {
        this->Listen(_buildingModeModel->BuildingEnabled, &HotBarHudController::OnBuildingChanged);
        this->Listen(_buildingModeModel->BuildingDisabled, &HotBarHudController::OnBuildingChanged);
        this->Listen(_replaceBuildingModel->OnReplaceBuildingActiveChanged, &HotBarHudController::OnBuildingChanged);
        this->Listen(
            _replaceBuildingModel->OnReplaceConstructionActiveChanged, &HotBarHudController::OnBuildingChanged);
        // Called after the listeners are added, so a change of mode during it isn't missed.
        AliveHudController<V, Id>::Enable();
    }

protected:
    // Leaving one mode doesn't bring the view back while another is still active, or while the
    // base refuses.
    bool IsCanShow() const override
    {
        return AliveHudController<V, Id>::IsCanShow() && !_buildingModeModel->BuildingActive() &&
               !_replaceBuildingModel->BuildingReplaceActive() && !_replaceBuildingModel->ConstructionReplaceActive();
    }

private:
    // Serves all four events without asking which one came, since IsCanShow reads the current
    // state from the models.
    void OnBuildingChanged() { this->UpdateViewVisible(); }

    Injected<Models::BuildingModeModel> _buildingModeModel;
    Injected<Models::ReplaceBuildingModel> _replaceBuildingModel;
};
} // namespace Game::Controllers
