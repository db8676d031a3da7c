#include "base/village/VillageBuildingModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/text/Format.h"
#include "items/service/Currencies.h"
#include "services/store/CoinsInfoView.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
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
        UpdateCoins();
        _people = _villageBuildingModel->AllCitizensCount();
        UpdateCitizens();
    }

private:
    void OnAddCoins() { _viewsSystem->Show(ViewConfigID::Purchases); }
    void UpdateCoins() { View()->SetDisplayedCoinsValue(_coinsModel->Coins()); }
    std::string FreeAndAll() const
    {
        return Text::Format(
            "{0}/{1}", _villageBuildingModel->FreeCitizensCount(), _villageBuildingModel->AllCitizensCount());
    }
    // What the two numbers are, once the film about the town hall is over.
    Routine TellOfFirstPeople()
    {
        using enum LocalizationKeyID;
        do
            co_await Seconds(0.5f);
        while (_cinematicModel->CinematicStarted());
        _messagesModel->Hint(
            "people", _localizationModel->GetString(Text_Neighbours) + ": " + FreeAndAll(),
            _localizationModel->GetString(Text_Neighbours_Help));
    }
    void UpdateCitizens()
    {
        const int people = _villageBuildingModel->AllCitizensCount();
        if (std::exchange(_people, people) == 0 && people > 0)
            StartRoutine(TellOfFirstPeople());
        View()->SetTextCitizensValue(FreeAndAll());
        View()->SetCitizensActive(people > 0); // none before there is a town hall
    }

    Injected<VillageBuildingModel> _villageBuildingModel;
    Injected<ViewsSystem> _viewsSystem;
    Injected<CoinsModel> _coinsModel;
    Injected<Models::CinematicModel> _cinematicModel;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::SpesialMessagesModel> _messagesModel;
    int _people = 0;
};
REGISTER_TYPE(CoinsInfoViewController)
} // namespace Game::Views
