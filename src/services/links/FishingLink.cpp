/*
 * Sends the player to a partner's page and pays a reward once after a long enough visit. A click
 * travels from the view through its view controller to MoreGamesModel, whose event reaches
 * FishingLinkController. That controller notes the time, opens the link and, when the game is
 * active again, compares the time away with the required pause. The payment goes through
 * PurchasesModel, and only its success sets the stored flag, which in turn hides the coins on the
 * button.
 */
#include "services/links/FishingLink.h"

#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/UpdateModels.h"
#include "engine/device/Device.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Models
{
REGISTER_TYPE(MoreGamesModel, Order::Model)
REGISTER_TYPE_AS("MoreGamesModel.Data", MoreGamesModel::Data)
REGISTER_TYPE(FishingLinkViewModel, Order::Model)

void MoreGamesModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("isNetharborRewardReceived", isNetharborRewardReceived);
}

void MoreGamesModel::SetIsNetharborRewardReceived(bool isReceived)
{
    _data->isNetharborRewardReceived = isReceived;
    // Called after the write, so that whatever reacts to it finds the new value.
    _data->ChangeData();
}

void MoreGamesModel::SetNetharborRewardRecieved(bool isReceived)
{
    SetIsNetharborRewardReceived(isReceived);
    // Raised last, because listeners such as UpdateCoins read the flag back from the model.
    OnLastRewardReceivedChanged();
}

void MoreGamesModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("googlePlayNetharborLink", googlePlayNetharborLink);
    fields("appStoreNetharborLink", appStoreNetharborLink);
    fields("rewardPauseTime", rewardPauseTime);
}
} // namespace Game::Models

namespace Game::Views
{
REGISTER_TYPE(FishingLinkView)

class FishingLinkViewController : public ViewControllerBase<FishingLinkView>
{
protected:
    void Show() override
    {
        Listen(_moreGamesModel->OnLastRewardReceivedChanged, &FishingLinkViewController::UpdateCoins);
        Listen(View()->OnClick, &FishingLinkViewController::OnClick);
        // The event reports only later changes, so the present state has to be applied once here.
        UpdateCoins();
    }

private:
    void UpdateCoins() { View()->ShowCoins(!_moreGamesModel->IsNetharborRewardReceived()); }
    void OnClick()
    {
        _fishingLinkViewModel->Click();
        _moreGamesModel->ClickNetharborLink();
    }

    Injected<Models::MoreGamesModel> _moreGamesModel;
    Injected<Models::FishingLinkViewModel> _fishingLinkViewModel;
};
REGISTER_TYPE(FishingLinkViewController)
} // namespace Game::Views

namespace Game::Controllers
{
// Opens the page and gives the coins. The button is hidden in this version.
class FishingLinkController : public ViewEnableController<Views::FishingLinkView>
{
public:
    void Enable() override
    {
        using Self = FishingLinkController;
        Listen(_viewsSystem->OnEndShow, ViewConfigID::Settings, &Self::UpdateViewVisible);
        Listen(_viewsSystem->OnEndHide, ViewConfigID::Settings, &Self::UpdateViewVisible);
        Listen(_moreGamesModel->OnNetharborLinkClicked, &Self::OnClick);
        Listen(_applicationCallbacksModel->ApplicationPause, &Self::OnPause);
        Listen(_applicationCallbacksModel->ApplicationFocus, &Self::OnFocus);
        UpdateViewVisible();
    }
    void Disable() override { Hide(); }

protected:
    // The method has the same name as its type and hides it in this class, so the return type
    // needs the word enum.
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::FishingLinkConfig; }
    bool IsCanShow() const override { return false; }

private:
    void OnClick()
    {
        // Noted before the link opens, so the time is already there when the game loses and
        // regains focus.
        _clickTime = Device::Current().LocalNow();
        Device::Current().OpenLink(_moreGamesModel->NetharborLink());
    }
    void OnPause(bool isPaused)
    {
        if (!isPaused)
            ComeBack();
    }
    void OnFocus(bool hasFocus)
    {
        if (hasFocus)
            ComeBack();
    }
    void ComeBack()
    {
        // Coming back can raise both the pause and the focus event. The first one takes the time,
        // and the second finds none and stops. A short visit uses up the click as well: with a
        // pause of 10 seconds, a return after 6 pays nothing, and the player must click again.
        const auto clickTime = std::exchange(_clickTime, std::nullopt);
        if (!clickTime || _isPaying || _moreGamesModel->IsNetharborRewardReceived() ||
            (Device::Current().LocalNow() - *clickTime).TotalSeconds() < _moreGamesModel->RewardPauseTime())
            return;
        // Set before the call, since the callback that clears it might run inside Purchase. Until
        // then, another visit can't start a second payment.
        _isPaying = true;
        _purchasesModel->Purchase(
            PurchaseID::OpenNetharborLink,
            [self = Ref<FishingLinkController>(*this)](PurchaseResult result)
            {
                // The result may come when the controller no longer exists.
                if (!self)
                    return;
                self->_isPaying = false;
                if (result == PurchaseResult::Successfully)
                    self->_moreGamesModel->SetNetharborRewardRecieved(true);
            });
    }

    std::optional<DateTime> _clickTime; // local time; set while the player is away
    bool _isPaying = false;
    Injected<Models::MoreGamesModel> _moreGamesModel;
    Injected<Models::ApplicationCallbacksModel> _applicationCallbacksModel;
    Injected<Models::PurchasesModel> _purchasesModel;
};
REGISTER_TYPE(FishingLinkController)
} // namespace Game::Controllers
