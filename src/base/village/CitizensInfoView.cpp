/*
 * Writes the free citizens and all citizens into a label, as in "3/8", and does so again when the
 * count changes. The view only holds the label, while its controller reads the numbers from the
 * village model. A second controller decides about visibility and refuses it.
 */
#include "base/village/VillageBuildingModel.h"
#include "core/ids/ViewConfigID.h"
#include "engine/object/Injected.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Views
{
// How many people of the village are free, of all.
class CitizensInfoView : public ViewBase
{
public:
    void SetCountText(std::string_view text) { _countText->SetText(text); }
    void Describe(Fields& fields) override { fields("_countText", _countText); }

private:
    Ref<Label> _countText;
};
REGISTER_TYPE(CitizensInfoView)

class CitizensInfoViewController : public ViewControllerBase<CitizensInfoView>
{
protected:
    // The event reports only later changes, so the label gets its first text from a direct call.
    void Show() override
    {
        Listen(_villageBuildingModel->OnCitizensCountChanged, &CitizensInfoViewController::UpdateCount);
        UpdateCount();
    }

private:
    void UpdateCount()
    {
        View()->SetCountText(Text::Format(
            "{0}/{1}", _villageBuildingModel->FreeCitizensCount(), _villageBuildingModel->AllCitizensCount()));
    }

    Injected<Models::VillageBuildingModel> _villageBuildingModel;
};
REGISTER_TYPE(CitizensInfoViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// The number stands beside the coins, so this view is never shown.
class ActivateCitizensInfoViewController : public ViewEnableController<Views::CitizensInfoView>
{
public:
    // The answer of IsCanShow is fixed, so asking once is enough and there is no event to listen
    // to.
    void Enable() override { UpdateViewVisible(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::CitizensInfoViewConfig; }
    bool IsCanShow() const override { return false; }
};
REGISTER_TYPE(ActivateCitizensInfoViewController)
} // namespace Game::Controllers
