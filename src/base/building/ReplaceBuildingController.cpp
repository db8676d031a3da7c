/*
 * Carries out the moving of built things, in two parallel flows: one for pieces put down from the
 * hot bar, one for parts of constructions. Each begins by holding the price and hiding the thing,
 * and ends when its active flag in ReplaceBuildingModel is lowered. The handler of that change is
 * the common way out for success, failure and cancelling: it shows the thing again, restores the
 * interface and returns what is left of the deposit. A successful placement must therefore move
 * the thing and spend the deposit before lowering the flag.
 */
#include "base/building/BuildingModeModel.h"
#include "base/building/BuildingProcessModel.h"
#include "base/building/DemolitionProcess.h"
#include "base/building/ReplaceBuildingModel.h"
#include "base/framework/BuilderBehaviour.h"
#include "base/placement/PlacementModel.h"
#include "base/placement/PlayerBuilder.h"
#include "control/player/PlayerMovementModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/AudioID.h"
#include "core/ids/PurchaseID.h"
#include "engine/object/Flag.h"
#include "engine/object/Injected.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "services/purchases/PurchasesModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/objects/WorldObjectModel.h"

namespace Game::Controllers
{
using namespace Models;
using Framewright::Runtimes::BuilderBehaviour;
using Framewright::Runtimes::PartBehaviour;
using Sundrift::Building::BuildingPiece;
using Sundrift::Building::PlayerBuilder;

// Moves things that were built: a thing is hidden while the player aims its preview, and then appears there. If the
// move is cancelled, it appears where it was, and the player gets the price back.
class ReplaceBuildingController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        using Self = ReplaceBuildingController;
        // Fetched before the listeners are added, as the handlers for pieces use it without a
        // test.
        _playerBuilder = _playerEventHandler->GetComponent<PlayerBuilder>();
        Listen(_replaceBuildingModel->OnReplaceBuilding, &Self::BeginPiece);
        Listen(_replaceBuildingModel->OnPlaceReplacedBuilding, &Self::PlacePiece);
        Listen(_replaceBuildingModel->OnReplaceBuildingActiveChanged, &Self::OnPieceActiveChanged);
        Listen(_replaceBuildingModel->OnReplaceConstruction, &Self::BeginPart);
        Listen(_replaceBuildingModel->OnPlaceReplacedConstruction, &Self::PlacePart);
        Listen(_replaceBuildingModel->OnReplaceConstructionActiveChanged, &Self::OnPartActiveChanged);
        Listen(_playerHealthModel->OnDeath, &Self::BreakOff);
        Listen(_playerScenesModel->OnPreEnvironmentChange, &Self::BreakOff);
        Listen(_playerMovementModel->OnChangeMovementID, &Self::OnChangeMovement);
        Listen(_hotBarModel->OnChangeEquipItem, &Self::OnChangeEquipItem);
    }

private:
    // The coins are only set aside here. They are spent when the thing is put down, and otherwise
    // go back through ReturnPrice.
    void HoldPrice()
    {
        const auto price = _purchasesModel->GetInfo<Purchases::IPurchaseCoinInfo>(PurchaseID::ReplaceBuildingGold);
        _coinsModel->HoldDeposit(price->CoinCost());
    }
    void ReturnPrice()
    {
        // This runs after a successful move too. SpendDeposit has come first there, and an amount
        // of zero sends no message.
        if (const int coins = _coinsModel->ReturnDeposit())
            _actionsLogModel->SendMessage(MessageAppendCoinData{coins});
    }
    // The player has died or is leaving the scene, and can't put anything down.
    void BreakOff()
    {
        CancelPiece();
        // Raised just while the flag of the move is lowered, so that OnPartActiveChanged doesn't
        // open building mode again for a player who can't use it.
        const Flag breakingOff(_isBrokenOff);
        _replaceBuildingModel->SetReplaceConstructionActive(false);
    }

    // ---- A piece that was put down ----

    void BeginPiece()
    {
        HoldPrice();
        _replaceBuildingModel->SetReplaceBuildingActive(true);
        _buildingModeModel->SetBuildingActive(false);
        _buildingModeModel->SetHideSwitchButton(true);
        const Ref<BuildingPiece>& piece = _replaceBuildingModel->Building;
        const Ref<const ItemData> item = _itemsDB->TryGetItem(piece->ItemId());
        if (!item)
            return;
        piece->GetGameObject().SetActive(false);
        // An earlier preview is removed before the one for the moved piece is made.
        _playerBuilder->HidePreview();
        _playerBuilder->ShowPreview(*item);
    }
    void PlacePiece()
    {
        // A copy and not a reference, because the piece is still needed after CancelPiece,
        // whatever the model holds by then.
        const Ref<BuildingPiece> piece = _replaceBuildingModel->Building;
        const bool isPlaced = piece && _playerBuilder->IsPreviewExists() && _playerBuilder->CanPlace();
        if (isPlaced)
        {
            // The place is read from the preview while the move is still active; CancelPiece then
            // shows the piece where it now stands.
            Put(*piece, _playerBuilder->PreviewPiece()->GetTransform());
            _coinsModel->SpendDeposit();
        }
        else
            _audioSystem->PlayOnce(AudioID::Error);
        // A refused place ends the move as well: the piece reappears where it was, and the price
        // is returned.
        CancelPiece();
        if (isPlaced)
            if (const auto demolition = piece->GetComponent<DemolitionProcessModel>())
                demolition->PlaceAnew(); // only an active piece can find out what it stands on
    }
    void CancelPiece() { _replaceBuildingModel->SetReplaceBuildingActive(false); }
    void OnPieceActiveChanged()
    {
        if (_replaceBuildingModel->BuildingReplaceActive())
            return;
        if (const Ref<BuildingPiece>& piece = _replaceBuildingModel->Building)
            piece->GetGameObject().SetActive(true);
        // With the move over, the builder decides again whether the held item needs a preview.
        _playerBuilder->UpdatePreviewVisible();
        _buildingModeModel->SetHideSwitchButton(false);
        ReturnPrice();
    }
    void OnChangeMovement()
    {
        if (_playerMovementModel->MovementID() == PlayerMovementID::Water)
            CancelPiece();
    }
    void OnChangeEquipItem()
    {
        // An item that can be put down needs the preview for itself, so taking one in hand ends
        // the move. Other items don't disturb it.
        if (HeldPlaceable(*_hotBarModel))
            CancelPiece();
    }

    // ---- A part of a construction ----

    void BeginPart()
    {
        HoldPrice();
        // Must come before StartBuild, since the button for new parts checks this flag when
        // building starts.
        _replaceBuildingModel->SetReplaceConstructionActive(true);
        _buildingModeModel->SetBuildingActive(false);
        _buildingModeModel->SetHideSwitchButton(true);
        const Ref<PartBehaviour>& part = _replaceBuildingModel->ConstructionpPartBehaviour;
        // The sockets are taken again in OnPartActiveChanged, at the new place or, after a
        // cancelled move, at the old one.
        part->FreeSockets();
        part->GetGameObject().SetActive(false);
        _buildingProcessModel->SelectBuildItem(part->Id);
        _buildingProcessModel->StartBuild();
    }
    void PlacePart()
    {
        const Ref<PartBehaviour>& part = _replaceBuildingModel->ConstructionpPartBehaviour;
        const BuilderBehaviour& builder = *BuilderBehaviour::Instance();
        if (part && builder.PreviewExists() && builder.AllowPlacement())
        {
            // The bounds must be read before Put, while the part is still at its old place;
            // afterwards the gap would be at the new one.
            Framewright::Runtimes::BuildManager::Instance()->LeaveGap(part->GetBounds());
            const Transform& place = builder.CurrentPreview()->GetTransform();
            Put(*part, place);
            part->GetTransform().SetLocalScale(place.LocalScale()); // a wall under a roof is lower
            // Things that stood on the part must check their support. Their check waits until the
            // move has ended, so the part is back in the world by then.
            DemolitionProcessController::OnHouseGone();
            _coinsModel->SpendDeposit();
        }
        else
            _audioSystem->PlayOnce(AudioID::Error);
        _replaceBuildingModel->SetReplaceConstructionActive(false);
    }
    void OnPartActiveChanged()
    {
        if (_replaceBuildingModel->ConstructionReplaceActive())
            return;
        if (const Ref<PartBehaviour>& part = _replaceBuildingModel->ConstructionpPartBehaviour)
        {
            // Shown again before its sockets are taken, the reverse of the order in BeginPart.
            part->GetGameObject().SetActive(true);
            part->OccupySockets();
        }
        // Building mode is switched off in either case, and comes back only if neither death nor a
        // change of scene broke the move off.
        _buildingModeModel->SetBuildingActive(false);
        if (!_isBrokenOff)
            _buildingModeModel->SetBuildingActive(true);
        _buildingModeModel->SetHideSwitchButton(false);
        ReturnPrice();
    }

    static void Put(const Component& moved, const Transform& place)
    {
        // Goes through the WorldObjectModel instead of setting the transform, so anything moved
        // here must have that component.
        moved.GetComponent<WorldObjectModel>()->MoveTo(place.Position(), place.Rotation());
    }

    Injected<ReplaceBuildingModel> _replaceBuildingModel;
    Injected<BuildingModeModel> _buildingModeModel;
    Injected<BuildingProcessModel> _buildingProcessModel;
    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<PlayerScenesModel> _playerScenesModel;
    Injected<PlayerMovementModel> _playerMovementModel;
    Injected<HotBarModel> _hotBarModel;
    Injected<ItemsDB> _itemsDB;
    Injected<CoinsModel> _coinsModel;
    Injected<PurchasesModel> _purchasesModel;
    Injected<ActionsLogModel> _actionsLogModel;
    Injected<AudioSystem> _audioSystem;
    Ref<PlayerBuilder> _playerBuilder;
    // True only inside BreakOff.
    bool _isBrokenOff = false;
};
REGISTER_TYPE(ReplaceBuildingController)
} // namespace Game::Controllers
