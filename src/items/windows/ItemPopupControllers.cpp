/*
 * Runs the popups for splitting a stack, throwing an item away and a full inventory. The first
 * three controllers listen to the events of a model, open a view unless another popup is open, and
 * connect its buttons to their own methods. Closing goes through Hide, while handlers and the
 * view's state are dropped in OnHidden, which answers the view's OnHide. The split and delete
 * popups remember container, cell number and item and compare them again on apply, because the
 * container can change in between. The last controller belongs to the full inventory view itself
 * and fills in its texts and buttons.
 */
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/text/Format.h"
#include "items/containers/InventoryViewModel.h"
#include "items/containers/ItemsContainer.h"
#include "items/definitions/ItemData.h"
#include "items/windows/ExpandInventory.h"
#include "items/windows/ItemPopups.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "services/settings/RemoteSettingsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "story/tutorial/TutorialSimpleDarkViewModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewEnableController.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Game::Controllers
{
using namespace Models;

class DivideItemsController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_divideItemsModel->OnShowDividePopup, &DivideItemsController::Show);
        Listen(_divideItemsModel->OnHideDividePopup, &DivideItemsController::Hide);
    }
    void Disable() override { Hide(); }

private:
    void Show(ItemsContainer& container, CellModel& cell)
    {
        // A request for an empty cell, or one made while a popup is open, is dropped without any
        // event back to the model.
        if (cell.IsEmpty() || _viewsStateModel->PopupOpened())
            return;
        _audioSystem->PlayOnce(AudioID::WindowOpen);
        _view = _viewsSystem->Show<Views::DividePopupView>(ViewConfigID::DividePopup);
        if (!_view)
            return;
        _container = container;
        _cellId = cell.Id;
        // The shared pointer keeps the item alive and serves as its identity: Apply compares it
        // with what the cell holds by then.
        _item = cell.Item();
        _view->SetTextTitle(_localizationModel->GetString(LocalizationKeyID::DivideMenu_Name));
        _view->SetTextApplyButton(_localizationModel->GetString(LocalizationKeyID::DivideMenu_ApplyBtn));
        // The range has to be set before the numbers are read, because the part taken out is
        // derived from the slider's maximum. A stack of 5 gives a maximum of 4 and a starting
        // value of 2, so 2 stay and 3 are taken out.
        _view->SetCountItems(_item->Count());
        _view->SetValue(_item->Count() / 2);
        _view->SetIconItem(_item->ItemData->Icon);
        _view->ValueChange();
        _view->OnClose.Add(this, &DivideItemsController::Hide);
        _view->OnApply.Add(this, &DivideItemsController::Apply);
        _view->OnHide.Add(this, &DivideItemsController::OnHidden);
    }

    void Apply()
    {
        // The item may have been used, moved or thrown away in the meantime.
        const int count = _view->ValueRigth();
        // The cell number is checked before it is used, since the container may have fewer cells
        // by now. The cell must then hold the very same object, not just an equal item. The count
        // comes from the slider, whose range dates from the opening: if 6 of 10 were chosen and
        // only 5 are left, nothing is split and the popup just closes.
        if (_container && _cellId < _container->CountCells() && _container->GetItem(_cellId) == _item &&
            count <= _item->Count())
            _divideItemsModel->ItemSplitted(_container->SplitItems(_cellId, count));
        Hide();
    }

    // Only asks for the view to be hidden; the fields are cleared in OnHidden. Without a view it
    // does nothing, so Disable can call it with no popup open.
    void Hide()
    {
        if (_view)
            _viewsSystem->Hide(_view);
    }
    void OnHidden(Ref<Views::IView>)
    {
        _view->OnClose.Remove(this, &DivideItemsController::Hide);
        _view->OnApply.Remove(this, &DivideItemsController::Apply);
        _view->OnHide.Remove(this, &DivideItemsController::OnHidden);
        // This has to come before HideDividePopup, which raises OnHideDividePopup, an event that
        // Hide listens to. With _view already empty, Hide does nothing instead of hiding the view
        // again.
        _view = nullptr;
        _item = nullptr;
        _divideItemsModel->HideDividePopup();
    }

    Injected<DivideItemsModel> _divideItemsModel;
    Injected<AudioSystem> _audioSystem;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<LocalizationModel> _localizationModel;
    Ref<Views::DividePopupView> _view;
    Ref<ItemsContainer> _container;
    int _cellId = 0;
    std::shared_ptr<SavableItem> _item;
};
REGISTER_TYPE(DivideItemsController)

class DeleteItemController : public ViewEnableController<Views::QuestionPopupView>
{
public:
    void Enable() override { Listen(_deleteItemModel->OnShowDeletePopup, &DeleteItemController::Ask); }
    void Disable() override { Hide(); }

private:
    // The method has the same name as the enum and hides it inside this class, so the return type
    // needs the word enum.
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::QuestionPopupConfig; }
    // Nothing is left to decide here, as Ask checks the conditions before it calls
    // UpdateViewVisible.
    bool IsCanShow() const override { return true; }

    void Ask(ItemsContainer& container, int cellId)
    {
        const auto item = container.GetItem(cellId);
        // An empty cell gives no item to ask about, and a question that is already open keeps the
        // item it was opened for.
        if (!item || View() || _viewsStateModel->PopupOpened())
            return;
        _container = container;
        _cellId = cellId;
        _item = item;
        // Comes after the fields are set, because OnShowView reads _item for the description.
        UpdateViewVisible();
    }

    void OnShowView() override
    {
        View()->OnClose.Add(this, &DeleteItemController::Close);
        View()->OnApply.Add(this, &DeleteItemController::Apply);
        View()->OnHide.Add(this, &DeleteItemController::OnHidden);
        const auto text = [this](LocalizationKeyID key) { return _localizationModel->GetString(key); };
        View()->SetTextTitle(text(LocalizationKeyID::DeleteItemPopup_Title));
        // A stack of 3 adds " x3" to the name in bold; a single item gets the name alone.
        View()->SetTextDescription(::Text::Format(
            "{0}\n<b>{1}{2}</b>", text(LocalizationKeyID::DeleteItemPopup_Description),
            text(_item->ItemData->DisplayNameKeyID), _item->Count() > 1 ? " x" + std::to_string(_item->Count()) : ""));
        View()->SetTextBackButton(text(LocalizationKeyID::DeleteItemPopup_BackBtn));
        View()->SetTextOkButton(text(LocalizationKeyID::DeleteItemPopup_OkBtn));
        View()->SetIsDanger(true);
    }
    void OnHidden(Ref<Views::IView> view)
    {
        // The handlers are taken off the view that is passed in. As this casts to a reference,
        // another type of view would throw std::bad_cast.
        auto& popup = dynamic_cast<Views::QuestionPopupView&>(*view);
        popup.OnClose.Remove(this, &DeleteItemController::Close);
        popup.OnApply.Remove(this, &DeleteItemController::Apply);
        popup.OnHide.Remove(this, &DeleteItemController::OnHidden);
        popup.SetIsDanger(false); // the next question may be harmless
        _item = nullptr;
    }

    void Apply()
    {
        // The cell is cleared only if it still holds the same object. The count isn't compared, so
        // a stack that has shrunk or grown since the question was asked is still thrown away.
        if (_container && _cellId < _container->CountCells() && _container->GetItem(_cellId) == _item)
            _container->ClearCell(_cellId);
        Hide();
    }
    void Close() { Hide(); }

    Injected<DeleteItemModel> _deleteItemModel;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<LocalizationModel> _localizationModel;
    Ref<ItemsContainer> _container;
    int _cellId = 0;
    std::shared_ptr<SavableItem> _item;
};
REGISTER_TYPE(DeleteItemController)

class FullInventoryController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_fullInventoryModel->OnShowFullPopup, &FullInventoryController::Show);
        Listen(_fullInventoryModel->OnHideFullPopup, &FullInventoryController::Hide);
    }
    void Disable() override { Hide(); }

private:
    void Show()
    {
        // The own view is checked too, so that a second request can't overwrite _view while its
        // handlers are still attached.
        if (_view || _viewsStateModel->PopupOpened() || _playerHealthModel->IsDead())
            return;
        if (_tutorialModel->IsTutorialNow())
            _tutorialSimpleDarkViewModel->SetShow(true);
        _view = _viewsSystem->Show<Views::InventoryIsFillPopupView>(ViewConfigID::InventoryIsFillPopup);
        if (!_view)
            return;
        _view->OnBack.Add(this, &FullInventoryController::Back);
        _view->OnExpand.Add(this, &FullInventoryController::Expand);
        _view->OnHide.Add(this, &FullInventoryController::OnHidden);
    }
    void Expand()
    {
        Hide(); // first, since the store may open
        _expandInventoryModel->ExpandInventory();
    }
    void Back()
    {
        // Tells the model that the player turned the offer down. When the popup is closed through
        // Hide alone, by the model or by Disable, this callback isn't triggered here.
        _expandInventoryModel->TriggerNotExpandedCallback();
        Hide();
    }
    void Hide()
    {
        if (_view)
            _viewsSystem->Hide(_view);
    }
    void OnHidden(Ref<Views::IView>)
    {
        if (_tutorialModel->IsTutorialNow())
            _tutorialSimpleDarkViewModel->SetShow(false);
        _view->OnBack.Remove(this, &FullInventoryController::Back);
        _view->OnExpand.Remove(this, &FullInventoryController::Expand);
        _view->OnHide.Remove(this, &FullInventoryController::OnHidden);
        _view = nullptr;
    }

    Injected<FullInventoryModel> _fullInventoryModel;
    Injected<ExpandInventoryModel> _expandInventoryModel;
    Injected<TutorialModel> _tutorialModel;
    Injected<TutorialSimpleDarkViewModel> _tutorialSimpleDarkViewModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Ref<Views::InventoryIsFillPopupView> _view;
};
REGISTER_TYPE(FullInventoryController)
} // namespace Game::Controllers

namespace Game::Views
{
// Keeps the buttons and texts of the popup up to date while FullInventoryController, which opens
// it, handles the clicks.
class InventoryIsFillPopupViewController : public ViewControllerBase<InventoryIsFillPopupView>
{
protected:
    void Show() override
    {
        // Listening starts before the status is requested, so that a change found by that request
        // reaches UpdateButtons. The direct calls below fill in the view even if nothing changes.
        Listen(_networkModel->OnInternetConnectionStateChange, &InventoryIsFillPopupViewController::UpdateButtons);
        _networkModel->UpdateInternetConnectionStatus();
        Listen(_localizationModel->OnChangeLanguage, &InventoryIsFillPopupViewController::UpdateTexts);
        UpdateButtons();
        UpdateTexts();
    }

private:
    void UpdateButtons()
    {
        using Models::RemoteSettings::InventoryRemoteSettings;
        const bool canExpand = !_inventoryViewModel->IsMaxExpandLevel();
        // The remote setting takes the place where PurchaseButton passes isOnlyCoins. Below the
        // highest level exactly one button is visible, for the advert if it is offered and
        // otherwise for coins; at the highest level both are hidden.
        const bool isWatch = Purchases::IsWatchOffered(
            *_purchasesModel, *_networkModel, PurchaseID::InventoryExpandWatch,
            _remoteSettingsModel->Get<InventoryRemoteSettings>(RemoteSettingID::Inventory).IsBuySlotsGold);
        View()->SetIsVisibleExpandGoldButton(canExpand && !isWatch);
        View()->SetIsVisibleExpandWatchButton(canExpand && isWatch);
        View()->SetCountCoin(Purchases::CoinCostText(*_purchasesModel, PurchaseID::PlayerInventoryExpandGold));
    }
    void UpdateTexts()
    {
        View()->SetTextMessageText(_localizationModel->GetString(
            _inventoryViewModel->IsMaxExpandLevel() ? LocalizationKeyID::InventoryMenu_Full
                                                    : LocalizationKeyID::NotEnoughSpacePopUp_Text));
        View()->SetTextBackButton(_localizationModel->GetString(LocalizationKeyID::NotEnoughSpacePopUp_BackBtn));
        const std::string& expand = _localizationModel->GetString(LocalizationKeyID::InventoryMenu_ExpandOnceBtn);
        // Both buttons can share one text, as at most one of them is visible.
        View()->SetTextExpandGoldButton(expand);
        View()->SetTextExpandWatchButton(expand);
    }

    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::RemoteSettingsModel> _remoteSettingsModel;
    Injected<Models::NetworkModel> _networkModel;
    Injected<Models::InventoryViewModel> _inventoryViewModel;
};
REGISTER_TYPE(InventoryIsFillPopupViewController)
} // namespace Game::Views
