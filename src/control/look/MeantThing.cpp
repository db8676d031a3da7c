#include "control/look/MeantThing.h"

#include "base/village/HouseBuilding.h"
#include "control/combat/BlowTarget.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/SparedWall.h"
#include "control/cursors/KeySight.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/HouseAcross.h"
#include "control/look/Workable.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/world/ItemPickup.h"

namespace
{
constexpr float atBack = 90;      // degrees; a tree there stands before the camera, but he doesn't mean it
constexpr float ofTask = 30;      // degrees; so far beside the view, what a task wants comes after other things
constexpr float steepest = -0.4f; // the slope of a view that isn't lowered to something on the ground

// Whoever builds beside a house doesn't mean the house, whose name would cover the place.
bool IsToUse(GameObject& thing)
{
    const auto house = thing.GetComponentInParent<Game::HouseBuilding>();
    return Game::OffersItself(thing) &&
           !(house && house->Level() > 0 && !Core::Model<Game::Models::PressDispatcher>()->OnPlace.IsEmpty());
}

bool IsHouseToUse(GameObject& thing)
{
    const auto part = thing.GetComponent<Collider>();
    return part && UsableThings::IsHouse(*part) && IsToUse(thing);
}

bool IsToWorkAt(GameObject& thing)
{
    return Game::IsForBlows(thing) && !IsPlayersOwn(thing);
}

bool IsTaskWork(GameObject& thing)
{
    const auto part = thing.GetComponent<Collider>();
    return part && UsableThings::IsMarked(*part) && IsToWorkAt(thing);
}

bool IsForBlows(const Ref<Collider>& thing)
{
    return thing && Game::IsForBlows(thing->GetGameObject());
}
} // namespace

const MeantThing::Rule MeantThing::rules[] = {
    &MeantThing::FindTaskWork,    // unless he means something else
    &MeantThing::FindWorkAtDot,   // for the tool in his hand
    &MeantThing::FindUsableAtDot, // or what stands before that
    &MeantThing::FindUsable,      // from where he stands
    &MeantThing::FindWorkBeside,  // unless he looks at something else
    &MeantThing::FindClosed,      // which only tells why it can't be used
    &MeantThing::FindHouseAhead,  // a step away
    &MeantThing::FindOther,       // to strike, or only to see
    &MeantThing::FindBattered,    // a part of a house that he is taking down
};

MeantThing::MeantThing(const Component& player)
    : _player(player),
      _usableThings(IsToUse),
      _workableThings(IsToWorkAt, atBack),
      _suitableThings([this](GameObject& thing) { return IsToWorkAt(thing) && _view.blows->SuitsTool(thing); }, atBack)
{
}

Ref<Collider> MeantThing::Find(const View& view)
{
    _view = view;
    _usable = _usableThings.Find(Player(), view.sight, view.hands, view.layers);
    _nearSight = FindNearSight();
    _other = IsForBlows(view.aimed) ? view.aimed : _nearSight;
    for (const Rule rule : rules)
        if (const Ref<Collider> thing = (this->*rule)())
            return thing;
    return {};
}

// What a task wants struck counts on any side of him.
Ref<Collider> MeantThing::FindTaskWork()
{
    constexpr float allRound = 180, straight = 35; // degrees
    constexpr Vector3 level(1, 0, 1);
    const Ref<Collider> task =
        UsableThings(IsTaskWork).FindAhead(Player(), _view.sight, _view.tool, allRound, _view.layers);
    if (!task || IsUsedBefore(*task, _view.aimed) || IsUsedBefore(*task, _usable) || IsStruckBefore(*task, _view.aimed))
        return {};
    const Vector3 way = _nearSight ? _nearSight->GetBounds().center - Player().Position() : Vector3();
    const bool isAhead = _nearSight && Math::Angle(way * level, _view.sight.direction * level) < straight;
    return isAhead && IsStruckBefore(*task, _nearSight) ? nullptr : task;
}

// Whether he rather uses the thing than strikes what a task wants.
bool MeantThing::IsUsedBefore(const Collider& task, const Ref<Collider>& thing) const
{
    if (!thing || !Game::OffersItself(thing->GetGameObject()) || UsableThings::IsFloor(*thing) ||
        UsableThings::IsClosed(*thing))
        return false;
    const auto effort = [&](const Collider& one) { return UsableThings::Effort(Distance(one), Aside(one)); };
    return UsableThings::IsHouse(*thing) ? Aside(task) > ofTask : thing == _view.aimed || effort(*thing) < effort(task);
}

bool MeantThing::IsStruckBefore(const Collider& task, const Ref<Collider>& thing) const
{
    return IsForBlows(thing) && (Aside(task) > ofTask || UsableThings::StandsBefore(Player(), *thing, task));
}

// A click strikes it, whatever else stands before it. The key still uses that. Loot, and what a task wants, he takes
// first.
Ref<Collider> MeantThing::FindWorkAtDot()
{
    const Ref<Collider>& aimed = _view.aimed;
    const bool isWork = aimed && IsToWorkAt(aimed->GetGameObject()) && _view.blows->SuitsTool(aimed->GetGameObject());
    const bool isFirst = _usable && (_usable->GetComponent<Game::ItemPickup>() || UsableThings::IsMarked(*_usable));
    return isWork && !isFirst && Core::Model<Game::Models::PressDispatcher>()->IsToolInHand() ? aimed : nullptr;
}

// He may still mean what stands before the thing at the dot, or lies on it or at his feet.
Ref<Collider> MeantThing::FindUsableAtDot()
{
    const Ref<Collider>& aimed = _view.aimed;
    if (!aimed || !Game::OffersItself(aimed->GetGameObject()) || Game::KeySight(Player()).MeansOtherThan(*aimed))
        return {};
    if (const Ref<Collider> tree = UsableThings::IsClosed(*aimed) ? FindTreeBefore() : nullptr)
        return tree;
    if (const Ref<Collider> barrel = UsableThings::IsFloor(*aimed) ? FindBarrelAtFeet() : nullptr)
        return barrel;
    if (!_usable)
        return aimed;
    if (!aimed->GetComponent<Game::ItemPickup>() && !UsableThings::IsMarked(*aimed) &&
        UsableThings::IsBeyondDoorway(Player(), *_usable, *aimed))
        return _usable;
    const bool isAnyTaskFirst = UsableThings::IsHouse(*aimed) || aimed->GetComponent<Game::ItemPickup>();
    const bool isUsableMeant = UsableThings::LiesOn(*_usable, *aimed) || StandsBefore() || IsTaskBeforeDot() ||
                               (isAnyTaskFirst && UsableThings::IsMarked(*_usable)) || IsLootAtFeet();
    return isUsableMeant ? _usable : aimed;
}

// The tree or rock through whose leaves, or past which, he sees the thing at the dot.
Ref<Collider> MeantThing::FindTreeBefore()
{
    constexpr float widest = 8; // degrees
    const Ref<Collider> tree = FindWorkable();
    const bool isBefore = tree && Distance(*tree) < Distance(*_view.aimed) && Aside(*tree) < widest;
    return isBefore ? tree : nullptr;
}

// Whoever stands before a barrel on a building site looks over it, at the ground.
Ref<Collider> MeantThing::FindBarrelAtFeet()
{
    constexpr float near = 1.2f, widest = 30; // metres, degrees
    const Ref<Collider> thing = FindWorkable();
    const bool isThere =
        thing && Game::IsBarrel(thing->GetGameObject()) && Distance(*thing) < near && Aside(*thing) < widest;
    return isThere ? thing : nullptr;
}

// Whether the usable thing stands right before him, and the line of sight only passes over it or by it, to a house or
// to something farther away. Whoever looks down means what the dot is on.
bool MeantThing::StandsBefore() const
{
    constexpr float atHand = 0.6f; // metres
    constexpr float about = 30;    // degrees; houses can be used from elsewhere, too
    constexpr float steady = 1.3f; // what is offered stays until he means another more clearly
    const Collider &thing = *_usable, &aimed = *_view.aimed;
    if (UsableThings::IsHouse(thing) || UsableThings::IsClosed(thing))
        return false;
    const float slack = _view.latest == _usable ? steady : 1;
    const float distance = Distance(thing);
    const bool isNearer = distance < Distance(aimed), isAtHand = distance < atHand * slack;
    // Below the dot is a little to the right of straight ahead.
    const float aside = std::min(Aside(thing), UsableThings::Aside(_view.sight.origin, _view.sight, thing));
    if (UsableThings::IsHouse(aimed))
        return isAtHand ? aside < about * slack : isNearer && aside == 0;
    return isNearer && isAtHand && aside == 0 && _view.sight.direction.y > steepest &&
           !aimed.GetComponent<Game::ItemPickup>() && !UsableThings::IsMarked(aimed);
}

// Whether a task wants the usable thing, and the dot is only on what stands beside or behind it. Whoever looks down
// means what the dot is on.
bool MeantThing::IsTaskBeforeDot() const
{
    return UsableThings::IsMarked(*_usable) && !UsableThings::IsHouse(*_usable) &&
           !UsableThings::IsMarked(*_view.aimed) && _view.sight.direction.y > steepest && Aside(*_usable) < ofTask;
}

// The dot doesn't reach his feet: he means the loot before his own things there when he looks down as far as he can.
bool MeantThing::IsLootAtFeet() const
{
    constexpr float steepest = -0.78f; // slope
    return _view.sight.direction.y < steepest && _usable->GetComponent<Game::ItemPickup>() &&
           IsPlayersOwn(_view.aimed->GetGameObject()) && Distance(*_usable) < Distance(*_view.aimed);
}

Ref<Collider> MeantThing::FindUsable()
{
    return _usable && !UsableThings::IsClosed(*_usable) && IsUsableMeant() ? _usable : nullptr;
}

Ref<Collider> MeantThing::FindClosed()
{
    return _usable && !IsForBlows(_other) && IsUsableMeant() ? _usable : nullptr;
}

// Whoever comes to a house wants the house, not a neighbour or an empty barrel that stands before it.
Ref<Collider> MeantThing::FindHouseAhead()
{
    constexpr float about = 30; // degrees
    if (IsForBlows(_other) || (_other && IsPlayersOwn(_other->GetGameObject())))
        return {};
    const auto find = [&](float farthest, LayerMask layers)
    { return UsableThings(IsHouseToUse).FindAhead(Player(), _view.sight, farthest, about, layers); };
    Ref<Collider> house = find(_view.hands + UsableThings::toHouse, _view.layers);
    if (!house)
        house = find(_view.hands, Layers::MaskOf({"Scenery"})); // its counter, say
    return house && !IsPassedOver(*house) ? house : nullptr;
}

bool MeantThing::IsUsableMeant() const
{
    return !(_other && IsStruckRather()) && !IsPassedOver(*_usable);
}

// Whether he rather wants to strike the other one. A tree or rock that the dot is on is worked on, unless the usable
// thing stands before it. His own wall is hardly ever meant, and the frame of a gate never, even where he looks through
// it.
bool MeantThing::IsStruckRather() const
{
    constexpr float hardly = 1.6f; // times as far
    const bool isForBlows = IsForBlows(_other), isAimed = _other == _view.aimed;
    const bool isFrame = _usable->GetTransform().IsChildOf(_other->GetTransform());
    if (isFrame || (!isForBlows && (!IsPlayersOwn(_other->GetGameObject()) ||
                                    UsableThings::IsBeyondDoorway(Player(), *_usable, *_other))))
        return false;
    if (isForBlows && UsableThings::IsFloor(*_usable))
        return true;
    if (isForBlows && isAimed)
        return Aside(*_usable) > 0 || Distance(*_other) < Distance(*_usable);
    const float effort = UsableThings::Effort(Distance(*_other), isAimed ? 0 : Aside(*_other));
    return effort * (isForBlows ? 1 : hardly) < UsableThings::Effort(Distance(*_usable), Aside(*_usable));
}

bool MeantThing::IsPassedOver(const Collider& thing) const
{
    constexpr float near = 5; // metres
    RaycastHit hit;
    return IsBesideHouse(thing) || Game::LooksAcrossHouse(Player(), thing) ||
           Game::KeySight(Player()).MeansOtherThan(thing) ||
           (UsableThings::IsHouse(thing) &&
            Physics::Raycast(AimRay(Player()), hit, near, Layers::Visible, Triggers::Ignore) &&
            IsForBlows(hit.collider));
}

// Whoever holds a spade at a buried thing digs it up, wherever he looks.
Ref<Collider> MeantThing::FindWorkBeside()
{
    const Ref<Collider> atDot = FindWorkNearDot(), thing = atDot ? atDot : FindWorkable();
    if (!thing || (Game::IsBuried(thing->GetGameObject()) && _view.blows->SuitsTool(thing->GetGameObject())))
        return thing;
    const bool isAtWall = _other && IsPlayersOwn(_other->GetGameObject());
    const bool isAside = IsBesideHouse(*thing) || (isAtWall && Aside(*thing) > UsableThings::widest);
    return IsInMidView() || isAside ? nullptr : thing;
}

// Whoever has the dot on his house may still mean the tree right before it, if he holds an axe, but not the rock beside
// his steps.
bool MeantThing::IsBesideHouse(const Collider& thing) const
{
    constexpr float widest = 16; // degrees
    if (!_view.isAtHouse || &thing == _view.aimed.Get() || !Game::IsForBlows(thing.GetGameObject()))
        return false;
    return Aside(thing) > widest || !_view.blows->SuitsTool(thing.GetGameObject());
}

// Whether he looks at the other one or at his own wall, and not only past it. Nobody means a plant that he has just
// picked.
bool MeantThing::IsInMidView() const
{
    RaycastHit hit;
    return (_view.aimed && IsPlayersOwn(_view.aimed->GetGameObject())) ||
           (_other && !Game::NeedsTime(_other->GetGameObject()) &&
            (_other == _view.aimed || _other->Raycast(_view.sight, hit, _view.hands)));
}

// What the tool in his hand is for, within his reach, that his picture shows right beside the dot. It may stand at his
// side, with something else before him.
Ref<Collider> MeantThing::FindWorkNearDot() const
{
    constexpr float widest = 10; // degrees
    constexpr Vector3 level(1, 0, 1);
    const Ref<Camera> camera = Camera::Main();
    const auto isNearDot = [&](GameObject& thing)
    {
        const auto part = thing.GetComponent<Collider>();
        const Vector3 way = part ? part->GetBounds().center - camera->GetTransform().Position() : Vector3();
        return part && Math::Angle(_view.sight.direction * level, way * level) < widest && IsToWorkAt(thing) &&
               _view.blows->SuitsTool(thing);
    };
    return UsableThings(isNearDot).FindAhead(Player(), _view.sight, _view.tool, atBack, _view.layers);
}

// What the tool in his hand is for comes first.
Ref<Collider> MeantThing::FindWorkable()
{
    const Ref<Collider> thing = FindWorkableAmong(_suitableThings);
    return thing ? thing : FindWorkableAmong(_workableThings);
}

// The tree or rock that stands nearest before him, however high he looks, or else the barrel or the buried thing at his
// feet, also at his back: those are low, so he sees them before the camera.
Ref<Collider> MeantThing::FindWorkableAmong(UsableThings& things) const
{
    const Ray ahead{_view.sight.origin, _view.sight.direction * Vector3(1, 0, 1)};
    const Ref<Collider> thing = things.Find(Player(), ahead, _view.tool, _view.layers);
    const bool isMeant = thing && (Game::IsBarrel(thing->GetGameObject()) || Game::IsBuried(thing->GetGameObject()) ||
                                   UsableThings::Aside(Player(), ahead, *thing) <= atBack);
    return isMeant ? thing : nullptr;
}

Ref<Collider> MeantThing::FindOther()
{
    return _other;
}

Ref<Collider> MeantThing::FindBattered()
{
    return _view.aimed && ShowsHealth(*_view.aimed) ? _view.aimed : nullptr;
}

Ref<Collider> MeantThing::FindNearSight() const
{
    const Vector3 from = _view.sight.At(_view.radius), to = _view.sight.At(_view.hands - _view.radius);
    std::array<Ref<Collider>, 10> near;
    const std::size_t count = Physics::OverlapCapsule(from, to, _view.radius, near, _view.layers);
    Ref<Collider> best;
    float least = Physics::Endless;
    for (const Ref<Collider>& thing : std::span(near).first(count))
    {
        if (thing->GetComponent<IEnemyDamageReciver>() || Game::OffersItself(thing->GetGameObject()) ||
            Aside(*thing) > atBack || IsBesideHouse(*thing))
            continue;
        if (const float angle = Math::Angle(_view.sight.direction, thing->GetTransform().Position() - from);
            angle < least)
        {
            best = thing;
            least = angle;
        }
    }
    return best;
}
