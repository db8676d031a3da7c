/*
 * Chooses the cursor that goes with the object the player looks at, and passes his key presses on
 * to it. CursorFor does the choosing and keeps no state: the object's CursorIdentifier names a
 * kind, and for nearly all kinds a component must be there to back it up. Evaluate runs when
 * RaycastData changes, compares the choice with the remembered _target and _cursor, and swaps the
 * views. The key handlers work on _cursorView, so they depend on what Evaluate did last.
 * OffersItself asks the same chooser, so that both agree on what can be used.
 */
#include "base/shelter/ShelterViews.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/CursorViews.h"
#include "control/input/PlayerInput.h"
#include "control/look/MeantThings.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "core/InputModel.h"
#include "core/ModelsSystem.h"
#include "crafting/stations/StationObjects.h"
#include "engine/physics/Collider.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/LoseViewModel.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/death/tomb/TombModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/activators/ObjectsActivator.h"
#include "world/drops/DropsOnDeath.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/dungeons/DungeonGates.h"
#include "world/interactables/ClosedThing.h"
#include "world/interactables/Doors.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/IToggleInteractable.h"
#include "world/mineables/MineableObject.h"
#include "world/mineables/MineableObjectsModel.h"
#include "world/mineables/RestorableObject.h"
#include "world/time/GameTimeModel.h"
#include "world/treasure/CoastChests.h"
#include "world/treasure/DeadManChests.h"

REGISTER_TYPE(CursorIdentifier)

namespace Game::Controllers
{
using namespace Models;
using namespace Views;

namespace
{
bool IsDamaged(const Ref<RestorableObject>& object)
{
    const Ref<IHealth> health = object->Health();
    // A thing without health counts as whole, and so does one at full health: 50 of 50 is not
    // damaged, 49 of 50 is.
    return health && health->Health() < health->HealthMax();
}

// None if the object lacks the component that its cursor needs.
ViewConfigID SpotCursor(const GameObject& target, bool isDamaged)
{
    using enum ViewConfigID;
    if (!target.GetComponent<ItemPickUpTimeDelayController>())
        return None;
    // The model must be on the same object as the controller or above it; it is used without a
    // check. Whether it has an item chooses between the pick-up cursor and the timer, and damage
    // between the plain form and the one with health.
    if (target.GetComponentInParent<ItemPickUpTimeDelayModel>()->IsHasItem())
        return isDamaged ? PickUpTimeDelayHealthCursor : PickUpTimeDelayCursor;
    return isDamaged ? PickUpTimeDelayTimerHealthCursor : PickUpTimeDelayTimerCursor;
}

ViewConfigID LootCursor(const GameObject& target, bool isDamaged)
{
    const Ref<LootObject> loot = target.GetComponent<LootObject>();
    // Damage comes first: a damaged container shows its health even when it can't be opened. An
    // undamaged one needs IsCanOpen.
    if (isDamaged && loot)
        return ViewConfigID::OpenLootHealthCursor;
    return loot && loot->IsCanOpen() ? ViewConfigID::OpenLootCursor : ViewConfigID::None;
}

ViewConfigID DoorCursor(const GameObject& target, bool isDamaged)
{
    if (!target.GetComponent<ManualDoorOpener>())
        return ViewConfigID::None;
    return isDamaged ? ViewConfigID::OpenDoorHealthCursor : ViewConfigID::OpenDoorCursor;
}

ViewConfigID StationCursor(const GameObject& target, bool isDamaged)
{
    using enum ViewConfigID;
    // The component decides, not the CursorID, so one function serves all stations. If an object
    // had two of these components, the earlier check would win.
    if (target.GetComponent<CampFireObjectView>())
        return isDamaged ? CampFireHealthCursor : CampFireCursor;
    if (target.GetComponent<FurnaceObjectView>())
        return isDamaged ? FurnaceHealthCursor : FurnaceCursor;
    if (target.GetComponent<LoomObjectView>())
        return isDamaged ? LoomHealthCursor : LoomCursor;
    return None;
}

// Tries the more special uses first and falls back to the plain repair cursor, which needs damage.
// Each kind has a form with health, so a damaged furnace still shows that it is a furnace.
ViewConfigID RestorableCursor(const GameObject& target)
{
    const Ref<RestorableObject> restorable = target.GetComponent<RestorableObject>();
    if (!restorable)
        return ViewConfigID::None;
    const bool isDamaged = IsDamaged(restorable);
    if (const ViewConfigID station = StationCursor(target, isDamaged); station != ViewConfigID::None)
        return station;
    if (const ViewConfigID spot = SpotCursor(target, isDamaged); spot != ViewConfigID::None)
        return spot;
    // Unlike the steps around it, this one ends the search even with None. An undamaged container
    // that can't be opened gets no cursor, and isn't tried as a door.
    if (target.GetComponent<LootObject>())
        return LootCursor(target, isDamaged);
    if (const ViewConfigID door = DoorCursor(target, isDamaged); door != ViewConfigID::None)
        return door;
    return isDamaged ? ViewConfigID::RestorableCursor : ViewConfigID::None;
}

ViewConfigID CoastLootCursor(const GameObject& target)
{
    const auto chest = target.GetComponent<CoastLootObject>();
    if (!chest)
        return ViewConfigID::None;
    const auto time = Core::Model<GameTimeModel>();
    // The spawn time must have passed: for a chest due at tick 100, tick 100 still shows the timer
    // and tick 101 the cursor to open it.
    return chest->TimeSpawnTicks() < time->RealTimeNowTick() ? ViewConfigID::OpenCoastLootCursor
                                                             : ViewConfigID::TreasureLootTimerCursor;
}

ViewConfigID DeadManLootCursor(const GameObject& target)
{
    const auto model = Core::Model<DeadManLootChestModel>();
    // Unlock is called only for an object that has the component, as && stops before it otherwise.
    return target.GetComponent<TreasureLootObject>() && model->Unlock() ? ViewConfigID::DeadManLootCursor
                                                                        : ViewConfigID::None;
}

// Shown only until the player knows which tool the resource needs.
ViewConfigID MineableCursor(const GameObject& target, const MineableObjectsModel& known)
{
    const auto mineable = target.GetComponent<Sundrift::MineableObject>();
    if (!mineable)
        return ViewConfigID::None;
    // Wood has a tutorial of its own; each other purpose goes by the stone one.
    const bool isKnown = mineable->RequiredToolPurpose() == Sundrift::ToolPurpose::CutWood
                             ? known.HasWoodTutorialShown()
                             : known.HasStoneTutorialShown();
    return isKnown ? ViewConfigID::None : ViewConfigID::MineableCursor;
}

ViewConfigID RequiredItemsCursor(const GameObject& target)
{
    const auto interactable = target.GetComponent<ItemsRelatedInteractableBase>();
    return interactable && interactable->CanUse() ? ViewConfigID::RequiredItemsCursorViewConfig : ViewConfigID::None;
}

ViewConfigID QuestItemCursor(const GameObject& target)
{
    const auto thing = target.GetComponent<ClosedThing>();
    return thing && thing->Avaliable() ? ViewConfigID::QuestRequiredItemsCursorViewConfig : ViewConfigID::None;
}

ViewConfigID ShelterCursor(const GameObject& target)
{
    const auto table = target.GetComponent<TableUpgradeShelterView>();
    const auto shelters = Core::Model<ShelterModelsProvider>();
    // The shelter is looked up only if there is a table, as the table gives its ID. At the highest
    // level nothing is left to upgrade, so there is no cursor.
    return table && !(*shelters)[table->ShelterModelID()]->IsMaxLevel() ? ViewConfigID::ShelterCursorUpgrade
                                                                        : ViewConfigID::None;
}

ViewConfigID CursorFor(const Ref<GameObject>& target, const MineableObjectsModel& known)
{
    // Looking at nothing and looking at an object without an identifier both become
    // CursorID::None, which ends in the default case. In the cases below the target therefore
    // exists.
    const Ref<CursorIdentifier> identifier = target ? target->GetComponent<CursorIdentifier>() : nullptr;
    switch (identifier ? identifier->CursorID() : CursorID::None)
    {
    case CursorID::ItemPickupCursor:
        return target->GetComponent<ItemPickup>() ? ViewConfigID::PickUpCursor : ViewConfigID::None;
    case CursorID::RestorableCursor:
        return RestorableCursor(*target);
    case CursorID::LootObjectCursor:
        // Passes false, as damage is looked at only for things whose identifier says
        // RestorableCursor. The same goes for the spots, doors and stations below.
        return LootCursor(*target, false);
    case CursorID::MinableCursor:
        return MineableCursor(*target, known);
    case CursorID::DestroyableCursor:
        return target->GetComponent<Sundrift::DestroyableObject>() ? ViewConfigID::DestroyableCursor
                                                                   : ViewConfigID::None;
    case CursorID::ActivateObjectsCursor:
        return target->GetComponent<ObjectsActivator>() ? ViewConfigID::ActivateObjectsCursor : ViewConfigID::None;
    case CursorID::PickupTimeDelayCursor:
        return SpotCursor(*target, false);
    case CursorID::OpenDoorCursor:
        return DoorCursor(*target, false);
    case CursorID::CoastLootCursor:
        return CoastLootCursor(*target);
    case CursorID::DeadManLootCursor:
        return DeadManLootCursor(*target);
    case CursorID::ProgressCursor:
        // Searched in the parents too, so the identifier may be on a part of the entrance.
        return target->GetComponentInParent<DungeonEnter>() ? ViewConfigID::ProgressCursor : ViewConfigID::None;
    case CursorID::BombDestroyCursor:
        return target->GetComponentInParent<BombDestroyEnter>() ? ViewConfigID::BombDestroyCursor : ViewConfigID::None;
    case CursorID::Furnace:
    case CursorID::LoomCursor:
        return StationCursor(*target, false);
    case CursorID::ToggleInteractableCursor:
        return target->GetComponent<IToggleInteractable>() ? ViewConfigID::ToggleInteractableCursor
                                                           : ViewConfigID::None;
    case CursorID::TombCursor:
        return target->GetComponent<TombInteractable>() ? ViewConfigID::TombCursor : ViewConfigID::None;
    case CursorID::ItemsRelatedInteractableCursor:
        return RequiredItemsCursor(*target);
    case CursorID::QuestItemRelatedInteractableCursor:
        return QuestItemCursor(*target);
    case CursorID::TableUpgradeCurcor:
        return ShelterCursor(*target);
    case CursorID::HouseBuildingCursor:
        // The one kind that is shown on the word of the identifier, without a component to back it
        // up.
        return ViewConfigID::HouseBuildingCursorConfig;
    default:
        return ViewConfigID::None;
    }
}
} // namespace

// Shows the dot that the player aims with, and beside it the cursor of the thing that he looks at.
class CursorController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Disable() override { HideAll(); }

private:
    void Evaluate();
    void SpeakAnew();
    void HideAll();
    void Hide(Ref<CursorViewBase>& view);
    // Both keys are ignored while a window or popup is open, when the player is dead, or when he
    // has no control.
    bool CanInteract() const
    {
        return !_viewsStateModel->WindowOrPopupOpened() && !_playerHealthModel->IsDead() &&
               PlayerInput::Instance()->HaveControl();
    }
    void OnInteractionInput();
    bool TakeLoot();
    void OnInteractionAlternativeInput();

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<ViewsSystem> _viewsSystem;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<InputModel> _inputModel;
    Injected<LoseViewModel> _loseViewModel;
    Injected<LocalizationModel> _localizationModel;
    Injected<PlayerDeathModel> _playerDeathModel;
    Injected<MineableObjectsModel> _mineableObjectsModel;
    Injected<PlayerHealthModel> _playerHealthModel;

    // What the last Evaluate settled on. It is kept with _cursor so that an unchanged view isn't
    // built again.
    Ref<GameObject> _target;
    ViewConfigID _cursor{};
    Ref<CursorViewBase> _dot;
    Ref<CursorViewBase> _cursorView; // none if the thing has no cursor
};
REGISTER_TYPE(CursorController)

void CursorController::Enable()
{
    Listen(_playerEventHandler->RaycastData.OnChange, &CursorController::Evaluate);
    Listen(_viewsSystem->OnHideAll, &CursorController::HideAll); // a cursor that is on no layer stays otherwise
    Listen(_localizationModel->OnChangeLanguage, &CursorController::SpeakAnew);
    Listen(_loseViewModel->OnRessurect, &CursorController::Evaluate);
    Listen(_playerDeathModel->OnPreRevival, &CursorController::Evaluate); // in the other ways
    Listen(_inputModel->OnInput, PlayerActions::Interact, &CursorController::OnInteractionInput);
    Listen(_inputModel->OnInput, PlayerActions::InteractAlternative, &CursorController::OnInteractionAlternativeInput);
    // Shows the dot and the cursor at once, for what the player already looks at, instead of
    // waiting for the first change.
    Evaluate();
}

void CursorController::Evaluate()
{
    const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
    // The dead can't use anything: items that they took from their own tomb would be lost when they come back to life.
    const Ref<GameObject> target = look && !_playerHealthModel->IsDead() ? look->HitObject() : nullptr;
    const ViewConfigID cursor = CursorFor(target, *_mineableObjectsModel);
    // Kept from one call to the next and made again only after HideAll has dropped it. A dead
    // player doesn't get a new one; the calls on revival bring it back.
    if (!_dot && !_playerHealthModel->IsDead())
        _dot = _viewsSystem->Show<CursorViewBase>(ViewConfigID::DotCrosshair);
    // Another object gets a new cursor, even of the same kind, as cursors read their target when they are shown.
    const bool isSame = cursor == _cursor && target.Identity() == _target.Identity();
    // Replaced only after the comparison above, which needs the old target.
    _target = target;
    // Set before the early return below, so that it is right again after HideAll has cleared it,
    // even if the target is the same.
    _playerEventHandler->IsUseKeyFree = cursor == ViewConfigID::None;
    // The same choice without a view isn't enough to stop here: after HideAll, or when the
    // messages view was absent, the cursor still has to be shown.
    if (isSame && (_cursorView || cursor == ViewConfigID::None))
        return;
    Hide(_cursorView);
    _cursor = cursor;
    // These two are placed in the container of the resource messages. If the scene has no such
    // view, nothing is shown, and as _cursorView stays empty the next Evaluate tries again.
    if (cursor == ViewConfigID::MineableCursor || cursor == ViewConfigID::BombDestroyCursor)
    {
        if (const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>())
            _cursorView = _viewsSystem->Show<CursorViewBase>(cursor, messages->ContainerContent());
    }
    else if (cursor != ViewConfigID::None)
        _cursorView = _viewsSystem->Show<CursorViewBase>(cursor);
}

// Cursors read their words when they are shown.
void CursorController::SpeakAnew()
{
    // Evaluate would return early for the same target and cursor if the old view were still held.
    Hide(_cursorView);
    Evaluate();
}

void CursorController::HideAll()
{
    Hide(_cursorView);
    Hide(_dot);
    // While the cursors are hidden the key doesn't count as free, although no thing claims it. The
    // next Evaluate sets it anew.
    if (_playerEventHandler)
        _playerEventHandler->IsUseKeyFree = false;
}

void CursorController::Hide(Ref<CursorViewBase>& view)
{
    // The member is emptied before the views system is called, so if that leads back into this
    // class, the same view isn't hidden twice.
    if (const Ref<CursorViewBase> last = std::exchange(view, nullptr); last && _viewsSystem)
        _viewsSystem->Hide(last);
}

void CursorController::OnInteractionInput()
{
    if (!CanInteract())
        return;
    // The key goes to the cursor first, if someone listens to it, then to loot nearby, and at last
    // to an explanation of why nothing happened. A cursor without listeners doesn't use up the
    // key. While ShelterCursorBuy is shown, the two later steps are both left out.
    if (_cursorView && !_cursorView->OnInteract.IsEmpty())
        _cursorView->Interact();
    else if (!_viewsSystem->IsShow(ViewConfigID::ShelterCursorBuy) && !TakeLoot()) // the ship's price takes the key
        _playerEventHandler->GetComponent<MeantThings>()->TellWhyNot();
}

// Takes what lies beside the player or behind him: for a moment he looks at it.
bool CursorController::TakeLoot()
{
    const Ref<Collider> loot = _playerEventHandler->GetComponent<MeantThings>()->Loot();
    if (!loot)
        return false;
    const auto look = Share<Sundrift::RaycastData>();
    look->SetData({.collider = loot}, {});
    // Listeners to RaycastData.OnChange include Evaluate, which makes the loot the target and
    // shows its cursor. The Interact below relies on that having happened, as it uses whatever
    // _cursorView holds then.
    _playerEventHandler->RaycastData.SetForce(look.get());
    if (_cursorView)
        _cursorView->Interact();
    // Finding loot is enough to count the key as used, even if it got no cursor, so TellWhyNot
    // isn't called as well.
    return true;
}

void CursorController::OnInteractionAlternativeInput()
{
    // Has no second choice: without a cursor this key does nothing.
    if (CanInteract() && _cursorView)
        _cursorView->InteractAlternative();
}
} // namespace Game::Controllers

// Tells whether the thing can be used right now, by the cursor it would get, without showing one.
// It can be asked about things that the player isn't looking at.
bool Game::OffersItself(GameObject& thing)
{
    using enum ViewConfigID;
    if (!thing.GetComponent<CursorIdentifier>())
    {
        // Things without an identifier never get a cursor from CursorFor, so their own switch
        // decides.
        const auto usable = thing.GetComponent<InteractableObject>();
        return usable && usable->IsEnabled();
    }
    switch (Controllers::CursorFor(Ref(thing), *Core::Model<Models::MineableObjectsModel>()))
    {
    // These cursors don't count as an offer: there is none, or it shows a state such as a running
    // timer or damage. A new cursor of that sort has to be added here, as the default case answers
    // yes.
    case None:
    case MineableCursor:
    case DestroyableCursor:
    case RestorableCursor:
    case ProgressCursor:
    case PickUpTimeDelayTimerCursor:
    case PickUpTimeDelayTimerHealthCursor:
    case TreasureLootTimerCursor:
        return false;
    case BombDestroyCursor:
        // Once the bomb is planted there is nothing more to do here. The parent needs no check, as
        // CursorFor gives this cursor only when it has found one.
        return !thing.GetComponentInParent<BombDestroyEnter>()->BombPlanted();
    default:
        return true;
    }
}
