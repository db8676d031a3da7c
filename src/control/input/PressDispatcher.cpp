#include "control/input/PressDispatcher.h"

#include "control/combat/IWeaponInteractor.h"
#include "control/input/PlayerInput.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Target.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "engine/ui/EventSystem.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "items/world/ItemPickup.h"
#include "world/interactables/Doors.h"

namespace Game::Models
{
REGISTER_TYPE(PressDispatcher, Order::PressDispatcher)

// All that a press can mean; the first that fits counts. In a fight blows come before whatever can be used.
const PressDispatcher::Meaning PressDispatcher::meanings[] = {
    {&PressDispatcher::IsPlacing, &PressDispatcher::OnPlace},
    {&PressDispatcher::IsShot, &PressDispatcher::OnShot},
    {&PressDispatcher::IsEcho, nullptr},
    {&PressDispatcher::IsForNearby, &PressDispatcher::OnUseNearby},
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
    const Ref<PlayerInput> input = PlayerInput::Instance();
    if (input->AttackBegins())
    {
        ++_pressCount;
        _pressedAt = Time::UnscaledNow();
        _stage = Stage::Open;
    }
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
    else if (input->AttackBegins() && IsPlacing())
        Settle(); // he means the place that he sees now, wherever the view goes before he lets the button go
    else if (
        _stage != Stage::Settled &&
        (input->AttackBegins() ? IsOnlyBlow() : Time::UnscaledNow() - _pressedAt > click && IsBlow()))
        Strike();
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
    Event<> PressDispatcher::*const event = Meant();
    if (!event)
        return;
    if (event == &PressDispatcher::OnBlow)
        return Strike();
    if (event != &PressDispatcher::OnShot && event != &PressDispatcher::OnVainShot)
        _servedAt = Time::UnscaledNow();
    (this->*event)();
}

void PressDispatcher::Strike()
{
    constexpr double habit = 2; // seconds that a chase lasts after each blow, as behind a rabbit
    if (PlayerInput::Instance()->MoveInput() != Vector2(0, 0))
        _chasesUntil = Time::Now() + habit;
    _stage = Stage::Blow;
    OnBlow();
}

// With the controls on the screen there is a button for it, and touches still strike and use things.
bool PressDispatcher::IsPlacing()
{
    return !OnPlace.IsEmpty() && !PlayerInput::Instance()->IsMobileInput();
}

// Whether it is the second of two quick clicks. It would shut the gate again that the first has opened, or strike what
// stands behind a thing that the first has taken. Or it was meant for the window that has just closed. But blows in a
// fight follow at once, and so does the next piece of loot.
bool PressDispatcher::IsEcho()
{
    constexpr double quick = 0.3, toWindow = 0.5; // seconds between them
    const bool isForWindow =
        !PlayerInput::Instance()->IsMobileInput() && _pressedAt - EventSystem::Current().LastClickTime() < toWindow;
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    return (_pressedAt - _servedAt < quick || isForWindow) &&
           !(look && look->HitObject() && look->HitObject()->GetComponent<ItemPickup>()) &&
           !(CanStrike() && (IsAtCreature() || IsFighting()));
}

bool PressDispatcher::IsForNearby()
{
    return _player->CanUseWeapon && IsNearbyMeant().value_or(false) && !IsFighting();
}

bool PressDispatcher::IsMeal()
{
    return HoldsConsumable() && (_player->CanUseWeapon || IsFighting());
}

bool PressDispatcher::IsBlow()
{
    return CanStrike() && (_player->CanUseWeapon || IsFighting());
}

// Whoever strikes at those who scratch at his door doesn't let them in. Shutting it lets nobody in.
bool PressDispatcher::IsUse()
{
    return !OnUse.IsEmpty() && (!IsAtBesetDoor() || DoorAhead()->IsOpened());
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

// Whether blows come first, whatever the player looks at. The keys still use things.
bool PressDispatcher::IsFighting()
{
    const bool isChasing = Time::Now() < _chasesUntil && PlayerInput::Instance()->MoveInput() != Vector2(0, 0) &&
                           IsCreatureAhead(_player->GetTransform());
    return isChasing || IsAtBesetDoor() || IsInDanger(*_player->GetComponent<Target>());
}

bool PressDispatcher::IsAtCreature() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<Collider> part = look ? look->HitInfo().collider : nullptr;
    return part && HitZoneManager::IsAlive(*part);
}

Ref<ManualDoorOpener> PressDispatcher::DoorAhead() const
{
    const Ref<Sundrift::RaycastData> look = _player->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    return object ? object->GetComponent<ManualDoorOpener>() : nullptr;
}

bool PressDispatcher::IsAtBesetDoor() const
{
    const Ref<ManualDoorOpener> door = DoorAhead();
    return door && IsBeset(*door, _player->GetTransform());
}
} // namespace Game::Models
