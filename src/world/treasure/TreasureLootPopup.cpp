/*
 * Runs the popup of a treasure, from the rolling wheels to the dropped items. On Show the
 * controller finds the chest, fills it if it is empty, sets up a wheel for each item and rolls
 * them once per filling. The view passes button presses on as events, which the controller turns
 * into taking, doubling or drawing again. A purchase is delivered through a callback, so its
 * result goes to the filling remembered at the press, and the view is updated only if that filling
 * is still shown.
 */
#include "world/treasure/TreasureLootPopup.h"

#include "control/input/PlayerInput.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/AudioID.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "items/definitions/SavableItem.h"
#include "items/world/DropModels.h"
#include "items/world/LootObject.h"
#include "services/online/NetworkModel.h"
#include "services/purchases/PurchasesModel.h"
#include "services/purchases/WatchOffer.h"
#include "ui/audio/AudioSystem.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/time/GameTimeModel.h"

namespace Game::Views
{
REGISTER_TYPE(TreasureLootPopupView)

void TreasureLootPopupView::Awake()
{
    // Covers the wheels that are already in the list; AddSlot attaches the later ones itself.
    for (const Ref<RouletteSlotView>& slot : _slots)
        slot->Click.Add(this, &TreasureLootPopupView::OnClick);
}

// The player decides once he sees what all wheels have brought.
void TreasureLootPopupView::Update()
{
    // Checked on each update. Hidden wheels don't count, so a chest with fewer items than wheels
    // doesn't block the controls.
    _controls->SetInteractable(std::ranges::all_of(
        _slots, [](const Ref<RouletteSlotView>& slot)
        { return !slot->GetGameObject().IsActiveSelf() || slot->State() == RouletteSlotView::RollState::NOT_MOVING; }));
}

RouletteSlotView& TreasureLootPopupView::AddSlot()
{
    RouletteSlotView& slot = Instantiate(_slotPref, _slotsHolder);
    slot.Click.Add(this, &TreasureLootPopupView::OnClick);
    _slots.emplace_back(slot);
    return slot;
}

void TreasureLootPopupView::OnClick(Ref<RouletteSlotView> slot)
{
    // A wheel that isn't in the list would give the size of the list. Respin turns that away,
    // since SetUpSlots makes at least as many wheels as there are items.
    OnRespin(static_cast<std::size_t>(std::ranges::find(_slots, slot) - _slots.begin()));
}

void TreasureLootPopupView::SetDoubleGoldPrice(int price)
{
    _doubleGoldPrice->SetText(std::to_string(price));
}

void TreasureLootPopupView::SetRespinGoldPrice(int price)
{
    // Reaches only the wheels that exist now, so it has to be called after the last AddSlot.
    for (const Ref<RouletteSlotView>& slot : _slots)
        slot->SetRespinGoldPrice(price);
}

void TreasureLootPopupView::SetTakeButtonText(std::string_view text)
{
    _takeButtonText->SetText(text);
}

void TreasureLootPopupView::SetTakeX2ButtonText(std::string_view text)
{
    // Both buttons get the text, as either may be the one on offer.
    _takeX2VideoText->SetText(text);
    _takeX2GoldText->SetText(text);
}

void TreasureLootPopupView::Describe(Fields& fields)
{
    fields("_controls", _controls);
    fields("_slots", _slots);
    fields("_slotsHolder", _slotsHolder);
    fields("_slotPref", _slotPref);
    fields("_doubleGoldPrice", _doubleGoldPrice);
    fields("_takeButtonText", _takeButtonText);
    fields("_takeX2VideoText", _takeX2VideoText);
    fields("_takeX2GoldText", _takeX2GoldText);
    fields("_videoButton", _videoButton);
    fields("_goldButton", _goldButton);
    fields("_closeButton", _closeButton);
}

void TreasureLootPopupView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    list("ActionTakeAll", &TreasureLootPopupView::OnTakeAll);
    list("ActionTakeVideo", &TreasureLootPopupView::OnTakeVideo);
    list("ActionTakeGold", &TreasureLootPopupView::OnTakeGold);
    list("ActionClose", &TreasureLootPopupView::OnClose);
}

void TreasureLootPopupViewController::Show()
{
    PlayerInput::Instance()->ReleaseControl();
    _audioSystem->PlayOnce(AudioID::WindowOpen);
    Listen(View()->OnClose, &Self::Close);
    Listen(View()->OnTakeVideo, &Self::TakeVideo);
    Listen(View()->OnTakeGold, &Self::TakeGold);
    Listen(View()->OnTakeAll, &Self::TakeAll);
    Listen(View()->OnRespin, &Self::Respin);
    View()->SetIsVisibleCloseButton(false);
    Listen(_localizationModel->OnChangeLanguage, &Self::SetTexts);
    Initialize();
    SetTexts();
    // Attached after Initialize, because PrepareAdvert reads the chest's configuration, and before
    // the update below, so that a change reported by it is heard.
    Listen(_networkModel->OnInternetConnectionStateChange, &Self::PrepareAdvert);
    _networkModel->UpdateInternetConnectionStatus();
    OnChestOpen();
}

void TreasureLootPopupViewController::Hide()
{
    // The counterpart of ReleaseControl in Show; the two must stay paired.
    PlayerInput::Instance()->GainControl();
}

Ref<TreasureLootObject> TreasureLootPopupViewController::FindChest() const
{
    // The popup must be opened while the player's ray hits a part of a chest, as nothing here is
    // checked for null. The hit object may be a child, hence the search through its parents.
    return _playerEventHandler->RaycastData.Value()->HitObject()->GetComponentInParent<TreasureLootObject>();
}

// The order matters: the chest and its configuration come first, then the items, then the wheels
// that show them, and the roll last.
void TreasureLootPopupViewController::Initialize()
{
    _treasureLootObject = FindChest();
    _treasureChestConfig = (*_treasureLootModel->TreasureConfigProvider())[TreasureID()];
    InitializeLootItmes();
    SetUpDoubling();
    SetUpSlots();
    View()->SetDoubleGoldPrice(CostOf(_treasureChestConfig.X2Gold));
    // A filling that has already rolled shows its items at rest when the popup is opened again.
    if (!Filling()->Spined)
        SpinSlots();
}

void TreasureLootPopupViewController::InitializeLootItmes()
{
    // Existing items are kept, so closing and reopening the popup doesn't draw new ones.
    if (Filling()->LootItems.empty())
        GenerateItems();
}

void TreasureLootPopupViewController::SetTexts()
{
    const std::string take = _localizationModel->GetString(LocalizationKeyID::LootBoxMenu_TakeBtn);
    View()->SetTakeButtonText(take);
    View()->SetTakeX2ButtonText(take + " x2");
}

void TreasureLootPopupViewController::SetUpDoubling()
{
    // At most one of the two buttons is visible: the video if it is offered, gold otherwise, and
    // neither once the items have been doubled.
    const bool isOffered = !Filling()->DoubleUsed;
    const bool isForAdvert =
        Purchases::IsWatchOffered(*_purchasesModel, *_networkModel, _treasureChestConfig.X2Watch, false);
    View()->SetIsVisibleVideoButton(isOffered && isForAdvert);
    View()->SetIsVisibleGoldButton(isOffered && !isForAdvert);
}

void TreasureLootPopupViewController::PrepareAdvert()
{
    const auto advert = _purchasesModel->GetInfo<Purchases::IWatchPurchase>(_treasureChestConfig.X2Watch);
    if (advert && _networkModel->IsHasConnection())
        advert->Prepare();
    // Repeated on each connection change, because the connection helps to decide between video and
    // gold.
    SetUpDoubling();
}

void TreasureLootPopupViewController::SetUpSlots()
{
    const auto& items = Filling()->LootItems;
    // Wheels are added but not removed, and the surplus is hidden. With three wheels, five items
    // add two more, while two items hide the third.
    while (View()->Slots().size() < items.size())
        View()->AddSlot();
    for (std::size_t i = 0; i < View()->Slots().size(); ++i)
    {
        RouletteSlotView& slot = *View()->Slots()[i];
        slot.SetIsVisible(i < items.size());
        if (i >= items.size())
            continue;
        slot.SetIsSpecial(_treasureLootModel->IsCellSpecial(TreasureID(), static_cast<int>(i)));
        slot.SetItem(*items[i]);
    }
    // Set after the loop above, so that new wheels get the price too.
    View()->SetRespinGoldPrice(CostOf(_treasureChestConfig.Respin));
}

void TreasureLootPopupViewController::SpinSlots()
{
    // The wheels stop one after another: the first after 0.5 seconds, the next after 0.8, then
    // 1.1.
    float stopDelay = 0.5f;
    const auto& items = Filling()->LootItems;
    for (std::size_t i = 0; i < items.size(); ++i)
    {
        // Needs a wheel for each item, which SetUpSlots has provided.
        RouletteSlotView& slot = *View()->Slots()[i];
        slot.SetItems(_treasureLootModel->GetSpinItemsList(TreasureID(), static_cast<int>(i), items[i]), items[i]);
        slot.StartSpin(stopDelay);
        stopDelay += 0.3f;
    }
    // Set when the roll starts, not when it ends, so closing the popup halfway doesn't bring a
    // second roll.
    Filling()->SetSpined(true);
}

void TreasureLootPopupViewController::TakeAll()
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    // Taking waits for a running purchase, which may still double or replace items of this
    // filling.
    if (!_purchasesModel->IsPurchasing())
        TryTakeItems();
}

Vector3 TreasureLootPopupViewController::DropChestPosition() const
{
    const Transform& player = _playerEventHandler->GetTransform();
    return player.Position() + player.Forward();
}

bool TreasureLootPopupViewController::TryTakeItems()
{
    // Copies are dropped, so the chest's own items are untouched if the drop fails. A stackable
    // item goes as one entry with its whole count; another item with a count of 3 becomes three
    // entries of one piece.
    std::vector<TreasureFilling::Item> items;
    for (const TreasureFilling::Item& item : Filling()->LootItems)
        if (item->IsCanStackable())
            items.push_back(Share<SavableItem>(*item));
        else
            for (int i = 0; i < item->Count(); ++i)
                items.push_back(Share<SavableItem>(*item->ItemData, 1));
    const auto containers = _dropContainerModel->OnDropContainer(DropChestPosition(), 0.4f, items, UseBigChestSize());
    if (!containers)
        return false; // the items weren't dropped, so they stay in the chest
    _viewsSystem->Hide(View());
    OnItemsTaken();
    // An empty list of containers still counts as success; there is just nothing to open.
    if (OpenLootBoxAfterDrop() && !containers->empty())
        containers->front()->GetComponentInChildren<LootObject>()->Open();
    return true;
}

// Prepares the next round. The empty list makes the popup draw new items, and the cleared flags
// let those be rolled and doubled again.
void TreasureLootPopupViewController::OnItemsTaken()
{
    const std::shared_ptr<TreasureFilling> filling = Filling();
    filling->ClearLootItems();
    filling->SetTimeSpawnTicks(_gameTimeModel->EndOfWait(RespawnSec()));
    filling->SetDoubleUsed(false);
    filling->SetSpined(false);
}

int TreasureLootPopupViewController::CostOf(PurchaseID id) const
{
    const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(id);
    // A purchase without a coin price counts as 0, which Buy uses to tell the two kinds apart.
    return price ? price->CoinCost() : 0;
}

void TreasureLootPopupViewController::Buy(PurchaseID id, std::function<void(const FillingPtr&)> deliver)
{
    // The callback holds all it needs: the filling is shared and so outlives a closed popup, and
    // id stays the one bought even if another chest is shown by then.
    _purchasesModel->Purchase(
        id,
        [self = Ref(this), id, filling = Filling(), deliver = std::move(deliver)](PurchaseResult result)
        {
            // Must come before deliver, whose lambdas hold a plain pointer to this controller.
            if (!self)
                return;
            // If the purchase fails, the purchases window opens only for something that costs
            // coins; a failed video just ends here.
            if (result == PurchaseResult::Successfully)
                deliver(filling);
            else if (self->CostOf(id) > 0)
                self->_viewsSystem->Show(ViewConfigID::Purchases);
        });
}

bool TreasureLootPopupViewController::IsShowing(const FillingPtr& filling) const
{
    // Compares the records themselves, so a popup that now shows another chest doesn't count.
    return _viewsSystem->IsShown(View()) && Filling() == filling;
}

void TreasureLootPopupViewController::TakeVideo()
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    // The kind of treasure is remembered at the press, because the popup may show another chest
    // when the result arrives.
    if (!_purchasesModel->IsPurchasing())
        Buy(_treasureChestConfig.X2Watch,
            [this, kind = TreasureID()](const FillingPtr& filling) { Double(filling, kind); });
}

void TreasureLootPopupViewController::TakeGold()
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    if (!_purchasesModel->IsPurchasing())
        Buy(_treasureChestConfig.X2Gold,
            [this, kind = TreasureID()](const FillingPtr& filling) { Double(filling, kind); });
}

void TreasureLootPopupViewController::Double(const FillingPtr& filling, enum TreasureID kind)
{
    // Items in special cells keep their count; the others go from 3 to 6, for example.
    for (std::size_t i = 0; i < filling->LootItems.size(); ++i)
        if (!_treasureLootModel->IsCellSpecial(kind, static_cast<int>(i)))
            filling->LootItems[i]->SetCount(filling->LootItems[i]->Count() * 2); // may be more than a stack
    // Recorded before the check below, so the paid doubling holds even if the popup has been
    // closed.
    filling->SetDoubleUsed(true);
    if (!IsShowing(filling))
        return;
    // The buttons and wheels are refreshed before taking, because a failed drop leaves the popup
    // open with the doubled items.
    SetUpDoubling();
    SetUpSlots();
    TryTakeItems();
}

TreasureFilling::Item TreasureLootPopupViewController::DrawAnother(std::size_t index) const
{
    static constexpr int attempts = 20; // the drawn group may be exhausted while another still has an item
    // The names include the item that is to be replaced, so the ordinary draw passes over it as
    // well.
    std::vector<std::string> names;
    for (const TreasureFilling::Item& item : Filling()->LootItems)
        names.push_back(item->Name());
    // Each try picks a group anew, so an exhausted one can be followed by one that still has
    // items. If every try fails, Respin plays the error sound and sells nothing.
    for (int i = 0; i < attempts; ++i)
        if (const auto item = _treasureLootModel->GetCellRespinLootItem(TreasureID(), static_cast<int>(index), names))
            return item;
    return nullptr;
}

void TreasureLootPopupViewController::Respin(std::size_t index)
{
    _audioSystem->PlayOnce(AudioID::PickUp);
    if (index >= Filling()->LootItems.size() || _purchasesModel->IsPurchasing())
        return;
    // Drawn before the purchase, so the player is not charged when there is nothing to replace the
    // item with.
    const TreasureFilling::Item another = DrawAnother(index);
    if (!another)
        return _audioSystem->PlayOnce(AudioID::Error);
    Buy(_treasureChestConfig.Respin, [=, this](const FillingPtr& filling) { Replace(filling, index, another); });
}

void TreasureLootPopupViewController::Replace(
    const FillingPtr& filling, std::size_t index, const TreasureFilling::Item& item)
{
    // Fetched before the replacement overwrites its place; the shared pointer keeps the old item
    // alive for the strip.
    const TreasureFilling::Item old = filling->LootItems.at(index);
    filling->ReplaceLootItem(index, item);
    if (!IsShowing(filling))
        return;
    auto strip = _treasureLootModel->GetSpinItemsList(TreasureID(), static_cast<int>(index), item);
    // The old item joins the strip and is also passed as the first one, so the wheel starts from
    // what the player last saw.
    strip.push_back(old);
    RouletteSlotView& slot = *View()->Slots()[index];
    slot.SetItems(std::move(strip), item, old);
    slot.StartSpin(0.5f);
}

// Takes nothing: the items stay in the filling and are there when the popup is opened again.
void TreasureLootPopupViewController::Close()
{
    _audioSystem->PlayOnce(AudioID::Button);
    _viewsSystem->Hide(View());
}
} // namespace Game::Views
