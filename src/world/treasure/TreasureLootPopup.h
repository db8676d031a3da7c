#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Injected.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "world/treasure/RouletteViews.h"
#include "world/treasure/TreasureLootModel.h"
#include "world/treasure/TreasureLootObject.h"

class CanvasGroup;

namespace Game
{
class AudioSystem;
}
namespace Game::Models
{
class DropContainerModel;
class GameTimeModel;
class LocalizationModel;
class NetworkModel;
class PurchasesModel;
} // namespace Game::Models
namespace Sundrift
{
class PlayerEventHandler;
}

namespace Game::Views
{
class ViewsSystem;

// Shows the items of a treasure, each on its wheel.
class TreasureLootPopupView : public ViewBase, public IBackView
{
public:
    Event<> OnTakeAll;
    Event<> OnTakeVideo; // take everything doubled, for an advert
    Event<> OnTakeGold;  // take everything doubled, for coins
    Event<> OnClose;
    Event<std::size_t> OnRespin; // the wheel's number
    void Back() override { OnClose(); }

    const std::vector<Ref<RouletteSlotView>>& Slots() const { return _slots; }
    RouletteSlotView& AddSlot();
    void SetIsVisibleVideoButton(bool isVisible) { _videoButton->SetActive(isVisible); }
    void SetIsVisibleGoldButton(bool isVisible) { _goldButton->SetActive(isVisible); }
    void SetIsVisibleCloseButton(bool isVisible) { _closeButton->SetActive(isVisible); }
    void SetDoubleGoldPrice(int price);
    void SetRespinGoldPrice(int price);
    void SetTakeButtonText(std::string_view text);
    void SetTakeX2ButtonText(std::string_view text);

    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void OnClick(Ref<RouletteSlotView> slot);

    Ref<CanvasGroup> _controls; // all buttons
    std::vector<Ref<RouletteSlotView>> _slots;
    Ref<Transform> _slotsHolder;
    Ref<RouletteSlotView> _slotPref;
    Ref<Label> _doubleGoldPrice;
    Ref<Label> _takeButtonText, _takeX2VideoText, _takeX2GoldText;
    Ref<GameObject> _videoButton, _goldButton, _closeButton;
};

// Lets the player turn single wheels again, have all items doubled, and take them. The wheels need time to run, so the
// popup doesn't stop time but holds the player still. Each kind of treasure derives its own controller.
class TreasureLootPopupViewController : public ViewControllerBase<TreasureLootPopupView>
{
protected:
    void Show() override;
    void Hide() override;

    virtual Ref<TreasureLootObject> FindChest() const; // the chest looked at; none for a treasure without a chest
    virtual enum TreasureID TreasureID() const { return _treasureLootObject->TreasureID(); }
    virtual std::shared_ptr<TreasureFilling> Filling() const { return _treasureLootObject->Filling(); }
    virtual float RespawnSec() const { return _treasureLootObject->RespawnSec(); }
    virtual void GenerateItems() { _treasureLootObject->GenerateItems(); }
    virtual bool OpenLootBoxAfterDrop() const { return true; }
    virtual bool UseBigChestSize() const { return false; }
    virtual Vector3 DropChestPosition() const;
    virtual void OnChestOpen() {}
    virtual void InitializeLootItmes(); // called before the items are shown
    virtual void OnItemsTaken();

    const Ref<TreasureLootObject>& Chest() const { return _treasureLootObject; }

private:
    using Self = TreasureLootPopupViewController;
    using FillingPtr = std::shared_ptr<TreasureFilling>;

    void Initialize();
    void SetTexts();
    void SetUpDoubling();
    void SetUpSlots();
    void SpinSlots();
    void PrepareAdvert();

    void TakeAll();
    void TakeVideo();
    void TakeGold();
    void Respin(std::size_t index);
    void Close();
    bool TryTakeItems();

    // Allows one purchase at a time. It applies to this filling, even if another chest is open once it is paid. The
    // store opens if the player has too few coins.
    void Buy(PurchaseID id, std::function<void(const FillingPtr&)> deliver);
    void Double(const FillingPtr& filling, enum TreasureID kind);
    void Replace(const FillingPtr& filling, std::size_t index, const TreasureFilling::Item& item);
    bool IsShowing(const FillingPtr& filling) const;
    TreasureFilling::Item DrawAnother(std::size_t index) const; // none if there is no other item
    int CostOf(PurchaseID id) const;

    Injected<AudioSystem> _audioSystem;
    Injected<ViewsSystem> _viewsSystem;
    Injected<Models::LocalizationModel> _localizationModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::NetworkModel> _networkModel;
    Injected<Models::TreasureLootModel> _treasureLootModel;
    Injected<Models::DropContainerModel> _dropContainerModel;

    Ref<TreasureLootObject> _treasureLootObject;
    TreasureChestConfig _treasureChestConfig;
};
} // namespace Game::Views
