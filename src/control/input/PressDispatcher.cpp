#include "control/input/PressDispatcher.h"

#include "base/village/HouseBuilding.h"
#include "control/combat/IDamageable.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/cursors/KeyAnswer.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PlayerInput.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/EventSystem.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "world/interactables/Doors.h"
#include "world/mineables/MineableObject.h"

namespace Game::Models
{
REGISTER_TYPE(PressDispatcher, Order::PressDispatcher)

// All that a press can mean; the first that fits counts. In a fight blows come before whatever can be used.
const PressDispatcher::Meaning PressDispatcher::meanings[] = {
    {&PressDispatcher::IsPlacing, &PressDispatcher::OnPlace},
    {&PressDispatcher::IsShot, &PressDispatcher::OnShot},
    {&PressDispatcher::IsEcho, nullptr},
    {&PressDispatcher::IsForNearby, &PressDispatcher::OnUseNearby},
    {&PressDispatcher::IsForSign, &PressDispatcher::OnUseSigned},
    {&PressDispatcher::IsMeal, &PressDispatcher::OnConsume},
    {&PressDispatcher::IsBlow, &PressDispatcher::OnBlow},
    {&PressDispatcher::IsUse, &PressDispatcher::OnUse},
    {&PressDispatcher::IsVainShot, &PressDispatcher::OnVainShot},
};

void PressDispatcher::Awake()
{
    _player = Core::Model<Sundrift::PlayerEventHandler>();
    _weapon = _player->GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _hotBar = Core::Model<HotBarModel>();
}

void PressDispatcher::Update()
{
    constexpr double click = 0.25; // seconds; a longer press is held
    constexpr double slow = 0.5;   // seconds; hands that only want to use something hold it no longer
    constexpr float atSide = 90;   // degrees
    const Ref<PlayerInput> input = PlayerInput::Instance();
    if (input->AttackBegins())
    {
        ++_pressCount;
        _pressedAt = Time::UnscaledNow();
        _dangerSeenAt = longAgo;
        _gathered = nullptr;
        _stage = Stage::Open;
        _isForWork = false;
        _isOneTooMany = IsLeftOver();
    }
    _isForWork = _isForWork || (input->AttackHeld() && Time::UnscaledNow() - _pressedAt > slow && IsWorkAhead(atSide));
    _player->CanUseWeapon = MayStrikeThere();
    FollowView();
    if (input->AttackTap())
    {
        if (_stage == Stage::Open && input->AttackHeld() && !CanStrike())
            _stage = Stage::Late;
        else if (_stage == Stage::Open)
            Settle();
        else if (_servedAt == _pressedAt)
            _servedAt = Time::UnscaledNow(); // it has placed something, and only now another click can follow
    }
    else if (!input->AttackHeld())
    {
        if (_stage == Stage::Late && input->AttackEnds())
            Settle();
        _stage = Stage::Settled;
    }
    else if (_stage == Stage::Blow)
    {
        if (!CanStrike())
            _stage = Stage::Settled; // something has interrupted the blows
        else if (IsBlow())
            Strike();
    }
    else if (_stage == Stage::Gathering)
        Gather();
    else if (input->AttackBegins() && IsPlacing())
        Settle(); // he means the place that he sees now, wherever the view goes before he lets the button go
    else if (_stage != Stage::Settled)
    {
        const bool isHeld = Time::UnscaledNow() - _pressedAt > click;
        if (input->AttackBegins() ? IsOnlyBlow() : isHeld && IsBlow())
            Strike();
        else if (isHeld && IsAtLoot() && CanStrike())
            Gather();
    }
}

// Whoever holds the button to fell a tree first takes what lies before it.
void PressDispatcher::Gather()
{
    _stage = Stage::Gathering;
    const Ref<GameObject> object = LookedAt();
    if (object && IsBlow() && IsForBlows(*object))
        return Strike();
    if (!IsAtLoot() || object == _gathered || Meant() != &PressDispatcher::OnUse)
        return;
    _gathered = object; // it stays if he has no room for it
    _servedAt = Time::UnscaledNow();
    OnUse();
}

void PressDispatcher::FollowView()
{
    constexpr float calm = 1.7f; // a second, about 60 degrees: no hand is quieter
    constexpr float most = 0.2f; // so that a turn counts for a tenth of a second after its end
    const float turn = _turn + glm::length(PlayerInput::Instance()->CameraInput());
    _turn = std::clamp(turn - calm * Time::UnscaledDeltaTime(), 0.0f, most);
}

Event<> PressDispatcher::*PressDispatcher::Meant()
{
    const auto* const meant =
        std::ranges::find_if(meanings, [this](const Meaning& meaning) { return (this->*meaning.fits)(); });
    return meant == std::end(meanings) ? nullptr : meant->event;
}

void PressDispatcher::Settle()
{
    _stage = Stage::Settled;
    _dangerSeenAt = longAgo;
    Event<> PressDispatcher::*const event = Meant();
    const bool isInVain = !event || event == &PressDispatcher::OnBlow || event == &PressDispatcher::OnVainShot;
    if (isInVain && PlayerInput::Instance()->ViewTap())
        OnVainTouch();
    if (!event || (isInVain && IsAnsweredTouch()))
        return;
    if (event == &PressDispatcher::OnBlow)
        return Strike();
    if (event != &PressDispatcher::OnShot && event != &PressDispatcher::OnVainShot)
        _servedAt = Time::UnscaledNow();
    if (event == &PressDispatcher::OnUse && IsAtLoot() && CanStrike() && PlayerInput::Instance()->AttackHeld())
        return Gather(); // the button on the screen counts at once
    (this->*event)();
}

// Players without keys tap on the thing itself that they want to use. If nothing comes of it, they are told why, as the
// key does.
bool PressDispatcher::IsAnsweredTouch()
{
    constexpr float farthest = 30; // metres
    const std::optional<Vector2> finger = PlayerInput::Instance()->ViewTap();
    const Ref<Camera> camera = Camera::Main();
    const Ref<GameObject> object = LookedAt();
    const bool isWork =
        object && (object->GetComponent<IDamageable>() || object->GetComponent<Sundrift::MineableObject>());
    RaycastHit hit;
    return finger && camera && !isWork && !IsFighting() && !IsCreatureAhead(_player->GetTransform()) &&
           Physics::Raycast(camera->ScreenRay(*finger), hit, farthest, Layers::Visible, Triggers::Ignore) &&
           TellWhyTouchIsVain(_player->GetTransform(), hit.point);
}

void PressDispatcher::Strike()
{
    constexpr double habit = 2; // seconds that a chase lasts after each blow, as behind a rabbit
    if (PlayerInput::Instance()->MoveInput() != Vector2(0, 0))
        _chasesUntil = Time::Now() + habit;
    if (IsAtCreature() || ReachesCreature().value_or(false))
        _foughtAt = Time::Now();
    _stage = Stage::Blow;
    OnBlow();
}

// With the controls on the screen there is a button for it, and touches still strike and use things.
bool PressDispatcher::IsPlacing()
{
    return !OnPlace.IsEmpty() && !PlayerInput::Instance()->IsMobileInput();
}

// Whether it is the second of two quick clicks. It would shut the gate again that the first has opened, or strike what
// stands behind a thing that the first has taken. Or it was meant for the window that has just closed by itself, as a
// chest does when all is taken. But blows in a fight follow at once, and so does the next piece of loot.
bool PressDispatcher::IsEcho()
{
    constexpr double quick = 0.3, toWindow = 0.5; // seconds between them
    const bool isForWindow =
        !PlayerInput::Instance()->IsMobileInput() && _pressedAt - EventSystem::Current().LastClickTime() < toWindow;
    if (_pressedAt - _servedAt >= quick && !isForWindow)
        return false;
    return !IsAtLoot() && !(CanStrike() && (IsAtCreature() || IsFighting()));
}

bool PressDispatcher::IsForNearby()
{
    return _player->CanUseWeapon && IsNearbyMeant().value_or(false) && !IsFighting() && !IsAtVictim();
}

bool PressDispatcher::IsForSign()
{
    return !LookedAt() && CanStrike() && IsSignShown().value_or(false) && IsMeantForTheView() && !HasJustFought() &&
           !IsFighting() && !IsFoeAtDot() && !IsAnyoneToFight(_player->GetTransform()) && !IsWorkAhead();
}

bool PressDispatcher::IsMeal()
{
    return HoldsConsumable() && (_player->CanUseWeapon || IsFighting());
}

bool PressDispatcher::IsBlow()
{
    return CanStrike() && (_player->CanUseWeapon || IsFighting());
}

// An archer flees through his door and shuts it, whoever follows.
bool PressDispatcher::IsUse()
{
    const Ref<ManualDoorOpener> door = DoorAhead();
    const bool isMeant = door ? !IsAtBesetDoor() || door->IsOpened() // shutting it lets nobody in
                              : !IsToolInHand() || !IsFarFromDot();
    return !OnUse.IsEmpty() && isMeant;
}

bool PressDispatcher::IsVainShot()
{
    return _weapon->RangedWeaponEquiped();
}

// Whether it is a blow wherever the player looks when he lets the button go. Then the blow begins at once. In peace,
// whoever walks or turns may be on his way to something that he wants to use, and a free pointer may be dragged.
bool PressDispatcher::IsOnlyBlow()
{
    if (!IsBlow() || !Input::Current().IsPointerLocked())
        return false;
    if (IsFighting() || IsAtCreature())
        return true;
    const bool isStanding = PlayerInput::Instance()->MoveInput() == Vector2(0, 0) && _turn == 0;
    return isStanding && Meant() == &PressDispatcher::OnBlow;
}

bool PressDispatcher::HoldsConsumable() const
{
    const CellModel& cell = _hotBar->EquipCell();
    return cell.IsHasItem() && cell.Item()->IsCanConsume();
}

// Nobody strikes with a bow, a gun or a meal.
bool PressDispatcher::CanStrike()
{
    return !IsPlacing() && !_weapon->RangedWeaponEquiped() && !HoldsConsumable();
}

bool PressDispatcher::IsArmed()
{
    return IsShot() || (CanStrike() && (!IsAtCreature() || _weapon->Damage() > 0)); // bare hands hurt nobody
}

bool PressDispatcher::WouldStrike()
{
    return IsBlow() && !IsShot() && !IsForNearby() && !IsForSign();
}

// Whether a blow can be meant for what the player looks at. Otherwise a press uses that. An enemy in front of a house
// or a chest can be struck there.
bool PressDispatcher::MayStrikeThere() const
{
    const Ref<GameObject> object = LookedAt();
    if (!object || ReachesCreature().value_or(false) || (HasJustFought() && !IsPlainlyMeant(*object)) || IsFarFromDot())
        return true;
    return !_player->RaycastData.Value()->ObjectIsInteractable() &&
           (object->GetComponent<IDamageable>() || object->GetComponent<Sundrift::MineableObject>());
}

// Foes step back, and others come.
bool PressDispatcher::HasJustFought() const
{
    constexpr double fight = 2; // seconds since the latest blow at a creature
    return Time::Now() - _foughtAt < fight;
}

// Loot, or a thing in the very middle of the view, not only near it. But right after a hit, the click is one too many
// for whoever has just fallen before that thing.
bool PressDispatcher::IsPlainlyMeant(const GameObject& thing) const
{
    constexpr float reach = 5;
    constexpr double habit = 1.2; // seconds
    RaycastHit hit;
    return thing.GetComponent<ItemPickup>() ||
           (Time::Now() - _hitCreatureAt >= habit &&
            Physics::Raycast(AimRay(_player->GetTransform()), hit, reach, Layers::Visible, Triggers::Include) &&
            &hit.collider->GetGameObject() == &thing);
}

bool PressDispatcher::IsToolInHand() const
{
    return _weapon->WeaponEquiped() && !PlayerInput::Instance()->IsMobileInput();
}

// Whether the dot is at somebody whom his weapon is for. Prey within reach of a blow is struck anyway.
bool PressDispatcher::IsAtVictim() const
{
    return IsToolInHand() && (IsFoeAtDot() || (_weapon->RangedWeaponEquiped() && IsPreyAtDot()));
}

// With a tool in hand, a click uses a thing only where the dot is on it, or on nothing else that counts. Whoever holds
// a bow or a gun rather means to shoot, and whoever holds the button near a tree works on that.
bool PressDispatcher::IsFarFromDot() const
{
    constexpr float widest = 30, atSide = 90; // degrees
    constexpr float narrower = 4;             // times, as the camera stands farther away
    constexpr float atFeet = 0.9f;            // metres; nobody can put the dot on a chest there
    constexpr float beside = 35;              // degrees; the figure takes the last step to a rock there
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<Collider> thing = look && Camera::Main() ? look->HitInfo().collider : nullptr;
    const bool isHouse = thing && UsableThings::IsHouse(*thing);
    if (!thing || thing->GetComponent<ItemPickup>() ||
        (!look->ObjectIsInteractable() && !OffersItself(thing->GetGameObject())))
        return false;
    const Transform& player = _player->GetTransform();
    if (IsAtVictim() || (_isForWork && IsToolInHand()))
        return true;
    const bool isLarge = isHouse || thing->GetComponent<ManualDoorOpener>();
    if (IsToolInHand() && (_weapon->RangedWeaponEquiped() || IsOtherAtDot(*thing) || IsAnyoneToFight(player) ||
                           (isLarge && IsWorkAhead(beside))))
        return !(isLarge ? IsRightAtDot(*thing) : IsAtDot(*thing));
    const bool isAtFeet = thing->GetComponent<LootObject>() && UsableThings::Distance(player, *thing) < atFeet;
    if (isAtFeet || !look->ObjectIsInteractable())
        return false;
    const Ray sight{{}, Camera::Main()->GetTransform().Forward()};
    const float aside = UsableThings::Aside(player, sight, *thing);
    // What stands close beside him may be far aside of his way, and yet beside the dot on the picture.
    const float onPicture = UsableThings::Aside(Camera::Main()->GetTransform().Position(), sight, *thing) * narrower;
    return (aside < atSide ? std::min(aside, onPicture) : aside) > widest;
}

// Give or take what a hand shakes. In peace, things right before him may also lie below the dot.
bool PressDispatcher::IsAtDot(const Collider& thing) const
{
    constexpr float reach = 3, step = 0.1f; // metres before the player
    constexpr float blunt = 0.1f;           // metres aside for each metre from the camera, about 6 degrees
    constexpr float below = 18;             // degrees
    const Transform& player = _player->GetTransform();
    const Ray sight = AimRay(player);
    // Below the dot is a little to the right of straight ahead. The middle of the thing counts: what touches him at his
    // side reaches before him.
    constexpr Vector3 level(1, 0, 1);
    const auto aside = [&](const Vector3& from)
    { return Math::Angle(sight.direction * level, (thing.GetBounds().center - from) * level); };
    if (std::min(aside(player.Position()), aside(sight.origin)) < below && !IsAnyoneToFight(player))
        return true;
    const float toPlayer = glm::distance(sight.origin, Camera::Main()->GetTransform().Position());
    const Bounds bounds = thing.GetBounds();
    for (float way = 0; way < reach; way += step)
    {
        const Vector3 place = sight.At(way);
        if (glm::distance(place, glm::clamp(place, bounds.Min(), bounds.Max())) < blunt * (toPlayer + way))
            return true;
    }
    return false;
}

// A part that he has built, or something for blows. The frame of a gate is the gate.
bool PressDispatcher::IsOtherAtDot(const Collider& thing) const
{
    constexpr float near = 4.5f; // metres
    RaycastHit hit;
    if (!Physics::Raycast(AimRay(_player->GetTransform()), hit, near, Layers::Visible, Triggers::Ignore))
        return false;
    GameObject& seen = hit.collider->GetGameObject();
    return (IsBuilt(seen) || IsForBlows(seen)) && !thing.GetTransform().IsChildOf(seen.GetTransform());
}

// Whether a tree, a rock or a barrel stands about below the dot, perhaps beyond his reach.
bool PressDispatcher::IsWorkAhead(float widest) const
{
    constexpr float nearby = 5, farthest = 9; // metres, the latter for what a task wants
    const Transform& player = _player->GetTransform();
    const auto isMeant = [&](GameObject& thing)
    {
        const auto part = thing.GetComponent<Collider>();
        return part && IsForBlows(thing) &&
               (UsableThings::Distance(player, *part) < nearby || UsableThings::IsMarked(*part));
    };
    return bool(UsableThings(isMeant).FindAhead(player, AimRay(player), farthest, widest, Layers::MaskOf({"Default"})));
}

// Houses and doors are so large that whoever means one has the dot on it. But before a door, it may also be beside it,
// as it is a little to the right of straight ahead. Building sites have no walls yet.
bool PressDispatcher::IsRightAtDot(const Collider& part) const
{
    constexpr float reach = 10; // metres, across the widest site
    const Transform& player = _player->GetTransform();
    const Ray sight = AimRay(player);
    const auto house = part.GetGameObject().GetComponentInParent<HouseBuilding>();
    if (!house && UsableThings::Aside(player, sight, part) == 0 && !IsAnyoneToFight(player))
        return true;
    const Ref<Transform> whole = house ? Ref(house->GetTransform()) : part.GetTransform().Parent(); // with its frame
    const Triggers sites = house ? Triggers::Include : Triggers::Ignore;
    RaycastHit hit;
    return whole && Physics::Raycast(sight, hit, reach, Layers::Visible, sites) &&
           hit.collider->GetTransform().IsChildOf(*whole);
}

// Whether blows come first, whatever the player looks at. The keys still use things.
bool PressDispatcher::IsFighting()
{
    const bool isChasing = Time::Now() < _chasesUntil && PlayerInput::Instance()->MoveInput() != Vector2(0, 0) &&
                           IsCreatureAhead(_player->GetTransform());
    return isChasing || IsAtBesetDoor() || IsInDanger();
}

// Creatures search their ways for it, so while a button is held, the answer holds for a moment.
bool PressDispatcher::IsInDanger()
{
    constexpr double moment = 0.25; // seconds
    if (Time::UnscaledNow() - _dangerSeenAt >= moment)
    {
        _isInDanger = Game::IsInDanger(*_player->GetComponent<Target>());
        _dangerSeenAt = Time::UnscaledNow();
    }
    return _isInDanger;
}

bool PressDispatcher::IsAtCreature() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<Collider> part = look ? look->HitInfo().collider : nullptr;
    return part && HitZoneManager::IsAlive(*part);
}

Ref<GameObject> PressDispatcher::LookedAt() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    return look ? look->HitObject() : nullptr;
}

bool PressDispatcher::IsAtLoot() const
{
    const Ref<GameObject> object = LookedAt();
    return object && object->GetComponent<ItemPickup>();
}

Ref<ManualDoorOpener> PressDispatcher::DoorAhead() const
{
    const Ref<GameObject> object = LookedAt();
    return object ? object->GetComponent<ManualDoorOpener>() : nullptr;
}

// Whoever strikes at those who scratch at his door doesn't let them in.
bool PressDispatcher::IsAtBesetDoor() const
{
    const Ref<ManualDoorOpener> door = DoorAhead();
    return door && IsBeset(*door, _player->GetTransform());
}

bool PressDispatcher::IsMeantForTheView() const
{
    constexpr double habit = 3; // seconds
    return Time::Now() - _usedUpAt >= habit && _otherPress != _pressCount &&
           !IsAnEnemyNear(_player->GetTransform().Position());
}

bool PressDispatcher::IsNewWork() const
{
    return !IsLeftOver() && (!_isOneTooMany || _isForWork) &&
           (_otherPress != _pressCount || _usedUpPress == _pressCount);
}

bool PressDispatcher::IsLeftOver() const
{
    constexpr double swing = 1; // seconds
    return Time::Now() - _usedUpAt < swing;
}

void PressDispatcher::NoteHitCreature()
{
    _foughtAt = _hitCreatureAt = Time::Now();
}

void PressDispatcher::NoteUsedUp(const GameObject& thing)
{
    _usedUp = thing.GetTransform().GetGameObject();
    _usedUpAt = Time::Now();
    _usedUpPress = _pressCount;
}
} // namespace Game::Models
