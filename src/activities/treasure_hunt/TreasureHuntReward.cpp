/*
 * Hands the player the treasure of a finished dig and keeps offering it until its list of items is
 * empty. The reward controller fills the chest model when the treasure is found and opens the
 * popup after a short delay; the popup's controller shows the items from that same model. Because
 * the items live in a stored record and not in the popup, closing it loses nothing, and a revival
 * or a newly loaded scene can bring it back.
 */
#include "activities/ShownView.h"
#include "activities/treasure_hunt/TreasureHuntLootChestModel.h"
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "activities/treasure_hunt/TreasureHuntPlace.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/Order.h"
#include "core/update/CoroutineModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/treasure/TreasureLootPopup.h"

namespace Game::Models
{
REGISTER_TYPE(TreasureHuntLootChestModel, Order::Model)
REGISTER_TYPE_AS("TreasureHuntLootChestModel.Data", TreasureHuntLootChestModel::Data)

void TreasureHuntLootChestModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
    _data->OnLoad(0);
}

void TreasureHuntLootChestModel::SetLootItems(const std::vector<TreasureFilling::Item>& items)
{
    // The new items replace the old ones; without this, a second treasure would be added to what
    // is left of the first.
    _data->ClearLootItems();
    for (const TreasureFilling::Item& item : items)
        _data->AddLootItem(item);
}

void TreasureHuntLootChestModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_treasureID", _treasureID);
}
} // namespace Game::Models

namespace Game::Views
{
using namespace Models;

// Shows the treasure that was dug up. Its wheels turn each time it is opened.
class TreasureHuntLootPopupViewController : public TreasureLootPopupViewController
{
protected:
    // The treasure has no chest object in the scene, so its identity and contents come from
    // _chestModel instead.
    Ref<TreasureLootObject> FindChest() const override { return {}; }
    enum TreasureID TreasureID() const override { return _chestModel->TreasureID(); }
    std::shared_ptr<TreasureFilling> Filling() const override { return _chestModel->Filling(); }
    float RespawnSec() const override { return 0; }
    void GenerateItems() override { _chestModel->SetLootItems(_treasureLootModel->GetLootItems(TreasureID())); }
    bool OpenLootBoxAfterDrop() const override { return false; }
    void InitializeLootItmes() override
    {
        TreasureLootPopupViewController::InitializeLootItmes();
        // Comes after the base class has set up the items, and clears the mark that the wheels
        // have turned, so that they turn at each opening.
        Filling()->SetSpined(false);
    }
    void OnChestOpen() override
    {
        int digged = 0;
        for (int i = 0; _placesProvider && i < _placesProvider->Count(); ++i)
            digged += _treasureHuntModel->IsHoleUsed(i);
        _treasureHuntModel->OnChestOpen(digged - 1);
    }

private:
    Injected<TreasureHuntLootChestModel> _chestModel;
    Injected<TreasureHuntModel> _treasureHuntModel;
    Injected<TreasureLootModel> _treasureLootModel;
    Injected<TreasureHuntPlacesProvider, Again> _placesProvider;
};
REGISTER_TYPE(TreasureHuntLootPopupViewController)
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;

// Opens the popup of the treasure, and opens it again after a death, a journey or the end of the game interrupted it.
class TreasureHuntRewardController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = TreasureHuntRewardController;
        Listen(_treasureHuntModel->OnGetTreasure, &Self::OnFound);
        Listen(_playerDeathModel->OnRevival, &Self::OpenSoon);
        Listen(_playerDeathModel->OnRevivalPrelim, &Self::OpenSoon);
        Listen(_playerHealthModel->OnDeath, &Self::Close);
        Listen(_playerScenesModel->OnPreEnvironmentChange, &Self::Close);
        Listen(_playerScenesModel->OnEnvironmentLoaded, &Self::OpenSoon);
    }
    // Also cancels an opening that is still waiting, which could otherwise show the popup after
    // the controller has been disabled.
    void Disable() override { Close(); }

private:
    void OnFound()
    {
        // The items are stored before OpenSoon, which opens nothing while the list is empty.
        _chestModel->SetLootItems(_treasureLootModel->GetLootItems(_chestModel->TreasureID()));
        OpenSoon();
    }

    void OpenSoon()
    {
        // Several events may ask for the popup in quick succession, such as the two that concern a
        // revival. Each request drops the pending one and starts the delay again, so a single
        // opening remains.
        _coroutineModel->BreakeCoroutine(_opening);
        _opening = _chestModel->LootItems().empty() ? 0 : _coroutineModel->InitCoroutine(Open());
    }

    Routine Open()
    {
        co_await Seconds(0.3f);
        // The routine is past its wait and no longer needs cancelling. As the wait comes first,
        // OpenSoon has already stored the id by the time it is cleared here.
        _opening = 0;
        _popup.Show(*_viewsSystem);
    }

    void Close()
    {
        // Handles both stages: an opening still in its delay is cancelled, and a popup already on
        // screen is hidden. The items stay in _chestModel for the next OpenSoon.
        _coroutineModel->BreakeCoroutine(std::exchange(_opening, 0));
        _popup.Hide(*_viewsSystem);
    }

    Injected<TreasureHuntModel> _treasureHuntModel;
    Injected<TreasureHuntLootChestModel> _chestModel;
    Injected<TreasureLootModel> _treasureLootModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<CoroutineModel> _coroutineModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    Views::ShownView _popup{ViewConfigID::TreasureHuntLootPopup};
    // The id of the routine that waits to open the popup, or 0 when none is waiting.
    int _opening = 0;
};
REGISTER_TYPE(TreasureHuntRewardController)
} // namespace Game::Controllers
