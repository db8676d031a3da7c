/*
 * Switches a list of objects on or off by the state of their part and the building mode. This is
 * decided on enabling and whenever the mode begins or ends.
 */
#include "base/building/BuildingModeModel.h"
#include "base/framework/PartBehaviour.h"
#include "core/ModelsSystem.h"

namespace Game
{
// Shows objects of a placed part, such as the outline of a house's ground, only while somebody builds.
class DisableBuildingPreview : public Component
{
public:
    void UpdatePreviewVisisble()
    {
        // A part that isn't placed yet shows its objects whatever the mode is.
        Show(
            _partBehaviour->CurrentState != Framewright::Runtimes::StateType::Placed ||
            BuildingMode()->BuildingActive());
    }

    void OnEnable() override
    {
        Listen(BuildingMode()->BuildingEnabled, &DisableBuildingPreview::UpdatePreviewVisisble);
        Listen(BuildingMode()->BuildingDisabled, &DisableBuildingPreview::UpdatePreviewVisisble);
        UpdatePreviewVisisble();
    }
    // Without the listeners the objects could stay hidden for good, so they are left visible.
    void OnDisable() override { Show(true); }
    void Describe(Fields& fields) override
    {
        fields("buildingPreviews", _buildingPreviews);
        fields("partBehaviour", _partBehaviour);
    }

private:
    static Ref<Models::BuildingModeModel> BuildingMode() { return Core::Model<Models::BuildingModeModel>(); }
    void Show(bool isShown)
    {
        // Empty entries in the list are allowed and skipped.
        for (const Ref<GameObject>& preview : _buildingPreviews)
            if (preview)
                preview->SetActive(isShown);
    }

    std::vector<Ref<GameObject>> _buildingPreviews;
    Ref<Framewright::Runtimes::PartBehaviour> _partBehaviour;
};
REGISTER_TYPE(DisableBuildingPreview)
} // namespace Game
