#include "base/shelter/ShelterViews.h"
#include "control/cameras/PlayerCameras.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/LastStep.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/CursorViews.h"
#include "control/cursors/KeyAnswer.h"
#include "control/cursors/KeySight.h"
#include "control/cursors/KeySign.h"
#include "control/cursors/SignPlace.h"
#include "control/cursors/ThingCursor.h"
#include "control/cursors/TooFar.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HouseAcross.h"
#include "control/look/RaycastData.h"
#include "control/look/SeenParts.h"
#include "control/look/UsableThings.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/IController.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/PlayerActions.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "core/InputModel.h"
#include "core/ModelsSystem.h"
#include "core/update/UpdateModels.h"
#include "crafting/stations/StationObjects.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/RectTransform.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "items/world/PickUpsModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/LoseViewModel.h"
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

void CursorIdentifier::Describe(Fields& fields)
{
    fields("_cursorID", _cursorID);
    fields("_name", _name);
}

namespace Game::Controllers
{
using namespace Models;
using namespace Views;

namespace
{
bool IsDamaged(const Ref<RestorableObject>& object)
{
    const Ref<IHealth> health = object->Health();
    return health && health->Health() < health->HealthMax();
}

bool IsInHand(Sundrift::ToolPurpose work)
{
    const CellModel& hand = Core::Model<HotBarModel>()->EquipCell();
    const auto player = Core::Model<Sundrift::PlayerEventHandler>();
    const auto tools = player->GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    return hand.IsHasItem() && tools && tools->IsToolFor(work, WeaponIdOf(hand.Item().get()));
}

// None if the object lacks the component that its cursor needs.
ViewConfigID SpotCursor(const GameObject& target, bool isDamaged)
{
    using enum ViewConfigID;
    if (!target.GetComponent<ItemPickUpTimeDelayController>())
        return None;
    if (target.GetComponentInParent<ItemPickUpTimeDelayModel>()->IsHasItem())
        return isDamaged ? PickUpTimeDelayHealthCursor : PickUpTimeDelayCursor;
    return isDamaged ? PickUpTimeDelayTimerHealthCursor : PickUpTimeDelayTimerCursor;
}

ViewConfigID LootCursor(const GameObject& target, bool isDamaged)
{
    const Ref<LootObject> loot = target.GetComponent<LootObject>();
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
    if (target.GetComponent<CampFireObjectView>())
        return isDamaged ? CampFireHealthCursor : CampFireCursor;
    if (target.GetComponent<FurnaceObjectView>())
        return isDamaged ? FurnaceHealthCursor : FurnaceCursor;
    if (target.GetComponent<LoomObjectView>())
        return isDamaged ? LoomHealthCursor : LoomCursor;
    return None;
}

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
    return chest->TimeSpawnTicks() < time->RealTimeNowTick() ? ViewConfigID::OpenCoastLootCursor
                                                             : ViewConfigID::TreasureLootTimerCursor;
}

ViewConfigID DeadManLootCursor(const GameObject& target)
{
    const auto model = Core::Model<DeadManLootChestModel>();
    return target.GetComponent<TreasureLootObject>() && model->Unlock() ? ViewConfigID::DeadManLootCursor
                                                                        : ViewConfigID::None;
}

// Shown only until the player knows which tool the resource needs, or has it in hand. What has to be dug up always
// shows its shovel until then.
ViewConfigID MineableCursor(const GameObject& target, const MineableObjectsModel& known)
{
    const auto mineable = target.GetComponent<Sundrift::MineableObject>();
    if (!mineable)
        return ViewConfigID::None;
    const Sundrift::ToolPurpose purpose = mineable->RequiredToolPurpose();
    const bool isKnown = (purpose == Sundrift::ToolPurpose::CutWood && known.HasWoodTutorialShown()) ||
                         (purpose == Sundrift::ToolPurpose::BreakRocks && known.HasStoneTutorialShown());
    return isKnown || IsInHand(purpose) ? ViewConfigID::None : ViewConfigID::MineableCursor;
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
    return table && !(*shelters)[table->ShelterModelID()]->IsMaxLevel() ? ViewConfigID::ShelterCursorUpgrade
                                                                        : ViewConfigID::None;
}

ViewConfigID CursorFor(const Ref<GameObject>& target, const MineableObjectsModel& known)
{
    const Ref<CursorIdentifier> identifier = target ? target->GetComponent<CursorIdentifier>() : nullptr;
    switch (identifier ? identifier->CursorID() : CursorID::None)
    {
    case CursorID::ItemPickupCursor:
        return target->GetComponent<ItemPickup>() ? ViewConfigID::PickUpCursor : ViewConfigID::None;
    case CursorID::RestorableCursor:
        return RestorableCursor(*target);
    case CursorID::LootObjectCursor:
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
        return ViewConfigID::HouseBuildingCursorConfig;
    default:
        return ViewConfigID::None;
    }
}

// None for what has its place, as the dot.
Ref<RectTransform> SignOf(const Ref<CursorViewBase>& cursor)
{
    const auto sign = Ref(dynamic_cast<CursorViewExtended*>(cursor.Get()));
    return sign ? sign->GetComponent<RectTransform>() : nullptr;
}
} // namespace

// Shows the dot that the player aims with, and beside it the cursor for the thing that he looks at.
class CursorController : public Core::Controllers::Controller
{
public:
    void Enable() override;
    void Disable() override;

private:
    void Evaluate();
    void Hide();
    void HideCursor(); // the dot stays
    void PlaceSigns();
    // Whoever only walks past a tree or rock needs no tool for it, unless he strikes.
    bool IsGlance() const
    {
        constexpr double moment = 0.7; // seconds
        return Time::Now() - _seenAt < moment && _presses->PressCount() == _pressesBefore;
    }
    bool IsFreeForOther() const;
    bool HasOtherSign()
    {
        const Ref<Collider> beside = _dot ? _dot->Sign()->Thing() : nullptr;
        return CanInteract() && IsFreeForOther() && (beside ? !IsDoorBesideWall(*beside) : bool(FindFarAtDot()));
    }
    // Whoever strikes at his own wall doesn't mean the door round the corner.
    bool IsDoorBesideWall(const Collider& thing) const
    {
        const Ref<GameObject> wall =
            _presses->IsToolInHand() && thing.GetComponent<ManualDoorOpener>() ? FindWallAtDot() : nullptr;
        const Transform& player = _playerEventHandler->GetTransform();
        return wall && !thing.GetTransform().IsChildOf(wall->GetTransform()) &&
               UsableThings::Aside(player, AimRay(player), thing) > 0;
    }
    Ref<GameObject> FindWallAtDot() const; // or another part that he has built
    Ref<Collider> FindFarAtDot() const;
    void OnSignedClick();
    bool UseJustOffered();
    bool TellWhyNot(); // false if there is nothing to say
    bool CanInteract() const
    {
        return _cursorView && !_viewsStateModel->WindowOrPopupOpened() && !_playerHealthModel->IsDead() &&
               PlayerInput::Instance()->HaveControl();
    }
    void OnInteractionInput();
    void OnInteractionAlternativeInput();
    void OnReach(const Collider& thing);
    void LookAt(const Collider& thing);

    Injected<Sundrift::PlayerEventHandler> _playerEventHandler;
    Injected<PressDispatcher> _presses;
    Injected<ViewsSystem> _viewsSystem;
    Injected<ViewsStateModel> _viewsStateModel;
    Injected<InputModel> _inputModel;
    Injected<LoseViewModel> _loseViewModel;
    Injected<MineableObjectsModel> _mineableObjectsModel;
    Injected<PlayerHealthModel> _playerHealthModel;
    Injected<WorldCameraModel> _worldCameraModel;
    Injected<GameLateUpdateModel> _lateUpdate;
    Injected<PickUpsModel> _pickUpsModel;
    Injected<SpesialMessagesModel> _messagesModel;

    SignPlace _signPlace;
    std::shared_ptr<Sundrift::RaycastData> _lookOfKey = Share<Sundrift::RaycastData>();
    Ref<LastStep> _steps;
    Ref<GameObject> _target;
    double _seenAt = 0;     // when he began to look at it or stopped before it, in the game's time
    int _pressesBefore = 0; // as many presses had begun when he began to look at it
    ViewConfigID _cursor{};
    Ref<DotCrosshairView> _dot;
    Ref<CursorViewBase> _cursorView; // the dot, if the thing has no cursor
    double _usedAt = -60;            // seconds, in the game's time; when the key last used something
    Ref<Collider> _offered;          // what the key last had a sign for
    double _offeredAt = -60;         // the same time
    Ref<GameObject> _reached;        // what the figure has gone to by itself, or none if the key used another since
    Ref<GameObject> _answered;       // what the dot was on when the key had no sign, if he was told of that
    bool _isOtherKey = false;        // pressed latest: the one for second uses
};
REGISTER_TYPE(CursorController)

void CursorController::Enable()
{
    Listen(_playerEventHandler->RaycastData.OnChange, &CursorController::Evaluate);
    Listen(_viewsSystem->OnHideAll, &CursorController::Hide); // a cursor that is on no layer stays otherwise
    Listen(_loseViewModel->OnRessurect, &CursorController::Evaluate);
    Listen(_inputModel->OnInput, PlayerActions::Interact, &CursorController::OnInteractionInput);
    Listen(_inputModel->OnInput, PlayerActions::InteractAlternative, &CursorController::OnInteractionAlternativeInput);
    Listen(_lateUpdate->OnLaterUpdate, &CursorController::PlaceSigns);
    _presses->IsSignShown.Add(this, &CursorController::HasOtherSign, this);
    Listen(_presses->OnUseSigned, &CursorController::OnSignedClick);
    _steps = _playerEventHandler->GetComponent<LastStep>();
    if (_steps)
        Listen(_steps->OnReach, &CursorController::OnReach);
    Evaluate();
}

void CursorController::Disable()
{
    Hide();
}

void CursorController::Evaluate()
{
    const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
    // The dead can't use anything: items that they took from their own tomb would be lost when they come back to life.
    const Ref<GameObject> target = look && !_playerHealthModel->IsDead() ? look->HitObject() : nullptr;
    const bool isSameTarget = target.Identity() == _target.Identity();
    if (!isSameTarget)
        _pressesBefore = _presses->PressCount();
    const bool isWalking = PlayerInput::Instance()->MoveInput() != Vector2(0, 0);
    if (!isSameTarget || (isWalking && _cursor != ViewConfigID::MineableCursor))
        _seenAt = Time::Now();
    const ViewConfigID due = CursorFor(target, *_mineableObjectsModel);
    const ViewConfigID cursor = due == ViewConfigID::MineableCursor && IsGlance() ? ViewConfigID::None : due;
    // Another object gets a new cursor, even of the same kind, as cursors read their target when they are shown.
    const bool isSame = cursor == _cursor && isSameTarget;
    _target = target;
    if (_cursorView && isSame)
        return;
    HideCursor();
    _cursor = cursor;
    _playerEventHandler->IsUseKeyFree = due == ViewConfigID::None;
    if (!_dot)
        _dot = _viewsSystem->Show<DotCrosshairView>(ViewConfigID::DotCrosshair);
    if (cursor == ViewConfigID::MineableCursor || cursor == ViewConfigID::BombDestroyCursor)
    {
        if (const auto messages = SceneManager::Current().FindObjectOfType<ResourceMessagesView>())
            _cursorView = _viewsSystem->Show<CursorViewBase>(cursor, messages->ContainerContent());
    }
    else if (cursor != ViewConfigID::None)
        _cursorView = _viewsSystem->Show<CursorViewBase>(cursor);
    if (!_cursorView)
        _cursorView = _dot;
    if (cursor != ViewConfigID::MineableCursor && cursor != ViewConfigID::BombDestroyCursor)
        _signPlace.Begin(SignOf(_cursorView));
    PlaceSigns();
}

void CursorController::PlaceSigns()
{
    const Ref<Camera>& camera = _worldCameraModel->WorldCamera;
    if (!camera)
        return;
    const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
    const Ref<Collider> thing = look ? look->HitInfo().collider : nullptr;
    const Transform& player = _playerEventHandler->GetTransform();
    if (thing)
        _signPlace.Follow(SeenBounds(*thing), player.Position(), *camera);
    const bool hasKey = !PlayerInput::Instance()->IsMobileInput() && !_playerEventHandler->Aim.Active();
    const bool isForKey = hasKey && CanInteract(), isForOther = isForKey && IsFreeForOther();
    if (_dot)
        _dot->Sign()->Show(isForOther ? KeySight(player).FindForKey() : nullptr, player.Position(), *camera);
    if (const Ref<Collider> offered = isForOther ? _dot ? _dot->Sign()->Thing() : nullptr : isForKey ? thing : nullptr)
    {
        _offered = offered;
        _offeredAt = Time::Now();
    }
}

// Whoever walks past a thing presses the key when its sign has just gone.
bool CursorController::UseJustOffered()
{
    constexpr double late = 0.8; // seconds
    const Transform& player = _playerEventHandler->GetTransform();
    if (!_offered || Time::Now() - _offeredAt > late || !OffersItself(_offered->GetGameObject()))
        return false;
    if (UsableThings::Distance(player, *_offered) > KeySight::reach)
        return _steps && _steps->BeginUse(*_offered);
    OnReach(*Ref(_offered));
    return true;
}

// Whether what he looks at leaves the key to other things: its sign, if any, only shows something. The wreck takes the
// key, too.
bool CursorController::IsFreeForOther() const
{
    using enum ViewConfigID;
    const bool isUseless = _cursor == None || _cursor == MineableCursor || _cursor == DestroyableCursor ||
                           _cursor == ViewConfigID::RestorableCursor;
    return isUseless && !_viewsSystem->IsShow(ShelterCursorBuy);
}

void CursorController::Hide()
{
    HideCursor();
    if (const Ref<CursorViewBase> dot = std::exchange(_dot, nullptr); dot && _viewsSystem)
        _viewsSystem->Hide(dot);
}

void CursorController::HideCursor()
{
    _signPlace.End();
    if (const Ref<CursorViewBase> last = std::exchange(_cursorView, nullptr); last && last != _dot && _viewsSystem)
        _viewsSystem->Hide(last);
    if (_playerEventHandler)
        _playerEventHandler->IsUseKeyFree = false;
}

// The key does only what a sign on the screen says.
void CursorController::OnInteractionInput()
{
    constexpr double hasty = 1; // seconds in which a second press only makes sure of the first
    if (!CanInteract() || (_target && _target.Identity() == _reached.Identity() && Time::Now() - _usedAt < hasty))
        return;
    _isOtherKey = false;
    if (IsFreeForOther())
    {
        if (Time::Now() - _usedAt < hasty)
            return;
        const Ref<Collider> thing = _dot ? _dot->Sign()->Thing() : nullptr;
        if (!thing)
        {
            if (!UseJustOffered() && !TellWhyNot())
                _cursorView->Interact();
            return;
        }
        LookAt(*thing);
    }
    if (_steps)
        _steps->End();
    _reached = nullptr;
    _usedAt = Time::Now();
    _messagesModel->NoteSuccess(); // or it tells at once why not
    _cursorView->Interact();
}

Ref<GameObject> CursorController::FindWallAtDot() const
{
    RaycastHit hit;
    const Ray sight = AimRay(_playerEventHandler->GetTransform());
    const bool isWall = Physics::Raycast(sight, hit, KeySight::far, Layers::Visible, Triggers::Ignore) &&
                        IsBuilt(hit.collider->GetGameObject());
    return isWall ? Ref(hit.collider->GetGameObject()) : nullptr;
}

// What he could use if he stepped closer, if he has the dot on it, give or take what a hand shakes.
Ref<Collider> CursorController::FindFarAtDot() const
{
    constexpr float about = 4; // degrees
    const Transform& player = _playerEventHandler->GetTransform();
    const Ref<Collider> thing = FindWallAtDot() ? nullptr : KeySight(player).FindFarther(about);
    return thing && UsableThings::IsHouse(*thing) && !LooksAtHouse(player, *thing) ? nullptr : thing;
}

// A click at what is out of reach does what its sign would promise there.
void CursorController::OnSignedClick()
{
    const Ref<Collider> far = _dot && !_dot->Sign()->Thing() ? FindFarAtDot() : nullptr;
    if (!far)
        return OnInteractionInput();
    _isOtherKey = false;
    UseOrTellTooFar(*far, 0);
}

// Until the next look.
void CursorController::LookAt(const Collider& thing)
{
    _lookOfKey->SetData(
        {.point = thing.GetBounds().center, .collider = thing.GetComponent<Collider>()},
        AimRay(_playerEventHandler->GetTransform()));
    _playerEventHandler->RaycastData.SetForce(_lookOfKey.get());
}

// The figure stands before what it went to.
void CursorController::OnReach(const Collider& thing)
{
    LookAt(thing);
    if (!CanInteract() || IsFreeForOther())
        return;
    _reached = _target;
    _usedAt = Time::Now();
    if (_isOtherKey)
        return OnInteractionAlternativeInput();
    _messagesModel->NoteSuccess();
    _cursorView->Interact();
}

bool CursorController::TellWhyNot()
{
    constexpr double hasty = 1; // seconds; he pressed for what then came by itself, unless he looks at another thing
    if (_cursor == ViewConfigID::RestorableCursor)
        _messagesModel->Refuse("shield", LocalizationKeyID::Why_OwnWall, LocalizationKeyID::Why_OwnWall_Help);
    return _cursor == ViewConfigID::RestorableCursor ||
           (Time::Now() - _pickUpsModel->LatestAt() < hasty && !FindFarAtDot()) ||
           TellWhyNothingIsUsed(_playerEventHandler->GetTransform(), _answered);
}

// Few things have a second use. For the others, the player reads which key is theirs.
void CursorController::OnInteractionAlternativeInput()
{
    if (!CanInteract())
        return;
    _isOtherKey = true;
    if (!_cursorView->OnInteractAlternative.IsEmpty())
    {
        if (_steps)
            _steps->End();
        return _cursorView->InteractAlternative();
    }
    const Ref<Sundrift::RaycastData> look = _playerEventHandler->RaycastData.Value();
    const Ref<Collider> thing = !IsFreeForOther() ? look ? look->HitInfo().collider : nullptr
                                : _dot            ? _dot->Sign()->Thing()
                                                  : nullptr;
    if (thing)
        TellOfKey(*thing);
    else
        TellWhyNot();
}
} // namespace Game::Controllers

bool Game::OffersItself(GameObject& thing)
{
    using enum ViewConfigID;
    if (!thing.GetComponent<CursorIdentifier>())
        return false;
    switch (Controllers::CursorFor(Ref(thing), *Core::Model<Models::MineableObjectsModel>()))
    {
    case None:
    case MineableCursor:
    case DestroyableCursor:
    case RestorableCursor:
    case ProgressCursor:
    case PickUpTimeDelayTimerCursor:
    case PickUpTimeDelayTimerHealthCursor:
    case TreasureLootTimerCursor:
        return false;
    case OpenLootCursor:
        return !thing.GetComponent<LootObject>()->IsUsedUp(); // it opens for whoever looks right at it
    case BombDestroyCursor:
        return !thing.GetComponentInParent<BombDestroyEnter>()->BombPlanted();
    default:
        return true;
    }
}

bool Game::NeedsTime(GameObject& thing)
{
    using enum ViewConfigID;
    const ViewConfigID cursor = Controllers::CursorFor(Ref(thing), *Core::Model<Models::MineableObjectsModel>());
    return cursor == PickUpTimeDelayTimerCursor || cursor == PickUpTimeDelayTimerHealthCursor ||
           cursor == TreasureLootTimerCursor;
}

bool Game::CostsItems(const GameObject& thing)
{
    const auto taker = thing.GetComponent<ItemsRelatedInteractableBase>();
    return thing.GetComponentInParent<BombDestroyEnter>() ||
           (taker && taker->CanUse() && !taker->RequiredItems().empty());
}
