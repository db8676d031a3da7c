/*
 * Puts the counters for coins and citizens on the HUD and keeps them in step with their models.
 * The first class only ties the view to its config and takes its behaviour from
 * AliveHudController. The second listens to the models while the view is shown and passes their
 * values to it.
 */
#include "base/village/VillageBuildingModel.h"
#include "core/ids/ViewConfigID.h"
#include "engine/text/Format.h"
#include "items/service/Currencies.h"
#include "services/store/CoinsInfoView.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"

namespace Game::Controllers
{
class CoinsInfoController : public AliveHudController<Views::CoinsInfoView, ViewConfigID::CoinsInfo>
{
};
REGISTER_TYPE(CoinsInfoController)
} // namespace Game::Controllers

namespace Game::Views
{
using Models::CoinsModel;
using Models::VillageBuildingModel;

// Keeps the counter up to date; the counter's button opens the store.
class CoinsInfoViewController : public ViewControllerBase<CoinsInfoView>
{
protected:
    void Show() override
    {
        Listen(View()->OnAddCoins, &CoinsInfoViewController::OnAddCoins);
        Listen(_coinsModel->OnChange, &CoinsInfoViewController::UpdateCoins);
        Listen(_villageBuildingModel->OnCitizensCountChanged, &CoinsInfoViewController::UpdateCitizens);
        // The events tell only of later changes, so both counters are filled once by hand.
        // Otherwise they would show old values until something changed.
        UpdateCoins();
        UpdateCitizens();
    }

private:
    void OnAddCoins() { _viewsSystem->Show(ViewConfigID::Purchases); }
    void UpdateCoins() { View()->SetDisplayedCoinsValue(_coinsModel->Coins()); }
    void UpdateCitizens()
    {
        // The free citizens come first: 3 free out of 8 gives "3/8".
        View()->SetTextCitizensValue(Text::Format(
            "{0}/{1}", _villageBuildingModel->FreeCitizensCount(), _villageBuildingModel->AllCitizensCount()));
        View()->SetCitizensActive(
            !_villageBuildingModel->ActiveBuildings().empty()); // there is no village in this place
    }

    Injected<VillageBuildingModel> _villageBuildingModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<CoinsModel> _coinsModel;
};
REGISTER_TYPE(CoinsInfoViewController)
} // namespace Game::Views
