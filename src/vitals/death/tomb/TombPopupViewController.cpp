/*
 * Runs the window in which the player takes things out of a tomb. Show subscribes to the buttons,
 * the language and the connection, and Fill draws the tomb's whole state anew. Both take buttons
 * lead to Take: one at once, the other after a successful purchase, which also gives a bonus item.
 * Take moves what fits, then either closes the window and destroys the tomb or draws what is left.
 */
#include "base/shelter/SheltersModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/text/Format.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ItemPopups.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/store/PurchaseComplitedModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"
#include "vitals/death/BonusItemsModel.h"
#include "vitals/death/PlayerProfileModel.h"
#include "vitals/death/tomb/TombModel.h"
#include "vitals/death/tomb/TombPopupView.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
using namespace Models;
using Purchases::IPurchaseCoinInfo;
using Purchases::IWatchPurchase;

// Gives the player as many of their things back as fit. The rest stays in the tomb, which disappears when it is empty.
class TombPopupViewController : public WindowViewControllerBase<TombPopupView, TombPopupData>
{
protected:
    void Show() override;

private:
    using Self = TombPopupViewController;

    void Fill();
    void PrepareAdvert();
    std::string Text(LocalizationKeyID key) const { return _localizationModel->GetString(key); }
    void OnClose() { CloseByBackAction(*_audioSystem, *_viewsSystem, View()); }

    void OnTakeWatch();
    void OnTakeGold();
    bool HasRoom();
    bool Take();                    // true if everything was taken
    bool MoveItemsToPlayer() const; // true if all items fitted
    const Ref<TombModel>& Tomb() const { return Data()->tomb; }

    Injected<LocalizationModel> _localizationModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<GameTimeModel> _gameTimeModel;
    Injected<SheltersModel> _sheltersModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<InventoryModel> _inventoryModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<InventoryViewModel> _inventoryViewModel;
    Injected<FullInventoryModel> _fullInventoryModel;
    Injected<ItemsDB> _itemsDB;
    Injected<PlayerProfileModel> _playerProfileModel;
    Injected<NetworkModel> _networkModel;
    Injected<PurchaseComplitedModel> _purchaseComplitedModel;
    Injected<InventoryOperationsModel> _inventoryOperationsModel;
    Injected<BonusItemsModel> _bonusItemsModel;
};
REGISTER_TYPE(TombPopupViewController)

void TombPopupViewController::Show()
{
    WindowViewControllerBase::Show();
    _audioSystem->PlayOnce(AudioID::WindowOpen);
    Listen(View()->OnClose, &Self::OnClose);
    Listen(View()->OnTakeGold, &Self::OnTakeGold);
    Listen(View()->OnTakeWatch, &Self::OnTakeWatch);
    Listen(_playerScenesModel->OnPreEnvironmentChange, &Self::OnClose); // the tomb stays behind
    // The texts are looked up while Fill runs, so a new language needs a complete refill.
    Listen(_localizationModel->OnChangeLanguage, &Self::Fill);
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::PrepareAdvert);
    // Comes after the subscription, so that a change found by this call reaches PrepareAdvert.
    _networkModel->UpdateInternetConnectionStatus();
    Fill();
}

void TombPopupViewController::Fill()
{
    const TombModel::Data& life = Tomb()->Life();
    View()->SetPlayer(_playerProfileModel->PlayerName(), _playerProfileModel->PlayerAvatar());
    View()->SetTextKilledValue(std::to_string(life.PlayerKilled));
    View()->SetTextTimeAliveValue(::Text::Format(
        Text(LocalizationKeyID::LoseMenu_Day), _gameTimeModel->GetDays(life.PlayerLifeTime),
        _gameTimeModel->GetHours(life.PlayerLifeTime)));
    // The shelter may not be found. The empty name then makes the view hide the block.
    const Ref<ShelterModel> shelter = _sheltersModel->Find(life.ShelterID);
    // Levels count from 0 in the record and from 1 on the screen: a stored 2 is shown as 3.
    View()->SetShelter(
        shelter ? Text(shelter->NameKeyID()) : "",
        ::Text::Format(Text(LocalizationKeyID::LoseMenu_ShelterLvl), life.ShelterLevel + 1));
    const auto price = _purchasesModel->GetInfo<IPurchaseCoinInfo>(PurchaseID::TombTakeItemsGold);
    View()->SetTextTakeGoldButton(::Text::Format(Text(LocalizationKeyID::LoseMenu_SaveMeBtn), Tomb()->Items().size()));
    // Without price information the button stays blank instead of reading through a null pointer.
    View()->SetTextTakeGoldButtonValue(price ? std::to_string(price->CoinCost()) : "");
    const ItemData& bonus = _itemsDB->GetItem(_bonusItemsModel->GetBonusItem());
    View()->SetImageBonusItem(bonus.Icon);
    View()->SetTextBonus(Text(LocalizationKeyID::LoseMenu_Bonus) + " – " + Text(bonus.DisplayNameKeyID));

    const auto& cells = View()->TombItemCellViews();
    const std::vector<TombModel::Item>& items = Tomb()->Items();
    // Goes through all cells and not just the filled ones, because Fill runs again after a part
    // was taken and the cells that became free must disappear. With 8 cells and 3 items, cells 0
    // to 2 are filled and 3 to 7 are hidden.
    for (std::size_t i = 0; i < cells.size(); ++i)
    {
        cells[i].object->SetActive(i < items.size());
        if (i < items.size())
            cells[i].Set(items[i]->ItemData->Icon, items[i]->Count());
    }
    // With 8 cells, 11 items give "+3" and 5 items give an empty text. The comparison also keeps
    // the unsigned subtraction from wrapping round.
    View()->SetTextOtherItemsCountValue(
        items.size() >= cells.size() ? "+" + std::to_string(items.size() - cells.size()) : "");
}

void TombPopupViewController::PrepareAdvert()
{
    // Runs at each reported change of the connection, so the advert can still be prepared if the
    // connection returns while the window is open.
    const auto advert = _purchasesModel->GetInfo<IWatchPurchase>(PurchaseID::TombExitVideoInter);
    if (advert && _networkModel->IsHasConnection())
        advert->Prepare();
}

void TombPopupViewController::OnTakeWatch()
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    // The things are handed over first, and the purchase follows only if nothing was left behind.
    // Its result isn't waited for, so a failure takes nothing back.
    if (Take() && !_purchaseComplitedModel->AnyPurchaseComplited())
        _purchasesModel->Purchase(PurchaseID::TombExitVideoInter);
}

void TombPopupViewController::OnTakeGold()
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    // If the purchase isn't possible, the purchases window opens and the tomb stays as it is.
    if (!_purchasesModel->IsCanPurchase(PurchaseID::TombTakeItemsGold))
    {
        _viewsSystem->Show(ViewConfigID::Purchases);
        return;
    }
    // Checked before paying, so that the player can make room first. Once the inventory can't be
    // expanded further, the purchase goes on even without an empty cell, and Take moves what it
    // can.
    if (!HasRoom() && !_inventoryViewModel->IsMaxExpandLevel())
        return _fullInventoryModel->ShowFullPopup();
    // The result may arrive later, so the callback holds a Ref and tests it before it uses the
    // controller.
    _purchasesModel->Purchase(
        PurchaseID::TombTakeItemsGold,
        [self = Ref(this)](PurchaseResult result)
        {
            if (!self || result != PurchaseResult::Successfully)
                return;
            // Must come before Take, which can destroy the tomb whose transform is used here. The
            // bonus is also read before ReceiveBonus marks it as received.
            self->_inventoryOperationsModel->AddItemToPlayer(
                self->_bonusItemsModel->GetBonusItem(), 1, self->Tomb()->GetTransform());
            self->_bonusItemsModel->ReceiveBonus();
            self->Take();
        });
}

bool TombPopupViewController::HasRoom()
{
    // Counts empty cells only, so space left in a partly filled stack doesn't count as room.
    return _inventoryModel->ItemsContainer().GetEmptyCellsCount() +
               _hotBarModel->ItemsContainer().GetEmptyCellsCount() >
           0;
}

bool TombPopupViewController::Take()
{
    if (MoveItemsToPlayer())
    {
        // Held in a local Ref, so that DestroyTomb doesn't depend on the window's data after Hide.
        const Ref<TombModel> tomb = Tomb();
        _viewsSystem->Hide(View());
        tomb->DestroyTomb();
        return true;
    }
    // Some items may have moved even though not all did, so the window is drawn again before the
    // popup appears.
    Fill();
    if (!_inventoryViewModel->IsMaxExpandLevel())
        _fullInventoryModel->ShowFullPopup();
    return false;
}

// Moves the most important items first, until one doesn't fit. Tools and weapons go back into the hot bar.
bool TombPopupViewController::MoveItemsToPlayer() const
{
    // Loops over a copy, since RemoveTombItem changes the tomb's own list. The copied pointers
    // also keep each item alive while it is in use.
    for (const TombModel::Item& item : std::vector(Tomb()->Items()))
    {
        // Each place returns what it couldn't take, and the next one is offered that. Of 10
        // pieces, the first takes 6 and the second 3, so 1 stays in the tomb and the loop ends.
        int rest = item->Count();
        for (const Ref<ItemsContainer>& place : Models::InventoryOperationsModel::PlacesFor(*item->ItemData))
            rest = place->AddItemsData(*item, rest);
        if (rest > 0)
        {
            // Leaves just the remainder in the tomb, or the pieces already moved would exist
            // twice. The count changes in place, so ChangeItems has to report it.
            item->SetCount(rest);
            Tomb()->ChangeItems();
            return false;
        }
        // Removed one by one, so an early end leaves in the tomb exactly what wasn't moved.
        Tomb()->RemoveTombItem(item);
    }
    return true;
}
} // namespace Game::Views
