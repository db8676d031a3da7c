#include "control/combat/LastStep.h"

#include "base/building/BuildingModeModel.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/cursors/KeyAnswer.h"
#include "control/cursors/KeySight.h"
#include "control/cursors/ThingCursor.h"
#include "control/cursors/TooFar.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/UsableThings.h"
#include "control/look/Workable.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "items/containers/HotBarModel.h"
#include "world/environment/CoreEnvironmentModel.h"

using namespace Game::Models;

REGISTER_TYPE(LastStep, Order::PlayerMovementFacade) // before the figure moves

namespace
{
constexpr float farther = 2.3f; // metres than the tool reaches
constexpr float toSpare = 0.2f; // metres less than that, where he stops
constexpr float ofTask = 45;    // degrees; so far beside the view, he means what a task wants struck
constexpr double swing = 1;     // seconds until the blow has fallen
constexpr double walk = 1.4;    // seconds for the way to what he wants to use
} // namespace

void LastStep::Awake()
{
    _weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _blow = GetComponent<ThirdPersonMeleeDamager>();
}

void LastStep::OnEnable()
{
    if (const auto body = GetComponent<PlayerDamageReceiver>())
        Listen(body->OnTakeDamage, &LastStep::OnHurt);
    Listen(_blow->OnStrike, &LastStep::OnStrike);
}

void LastStep::End()
{
    _thing = nullptr;
    _isOnWay = _isToUse = false;
}

bool LastStep::BeginUse(const Collider& thing)
{
    constexpr float farthest = 2.5f; // metres beyond his reach
    // Nobody pays before he has seen the price.
    if (!Game::OffersItself(thing.GetGameObject()) || Game::CostsItems(thing.GetGameObject()))
        return false;
    End();
    _isToUse = true;
    _thing = thing.GetComponent<Collider>();
    _usePress = Core::Model<PressDispatcher>()->PressCount();
    if (!IsWithin(thing, ReachOf(thing) + farthest) || !IsFreeToGo() || IsFoeNear() || !IsOpen(Way()))
    {
        End();
        return false;
    }
    _isOnWay = true;
    _nearest = Physics::Endless;
    _until = Time::Now() + walk;
    return true;
}

bool LastStep::Begin()
{
    if (_isToUse)
        End();
    if (_isOnWay)
        return true;
    const int press = Core::Model<PressDispatcher>()->PressCount();
    if (!_thing || !IsWithin(*_thing, ReachOf(*_thing)))
    {
        const bool isFree = press != _vainPress && IsFreeToGo();
        _thing = isFree ? FindSpentPrey() : nullptr;
        if (!_thing && isFree && !IsAtCreature())
            _thing = Core::Model<PressDispatcher>()->IsNewWork() ? FindMeant() : FindHeld();
    }
    if (!_thing)
        return false;
    _until = Time::Now() + swing;
    if (IsWithin(*_thing, ReachOf(*_thing)))
        return false;
    if (!IsOpen(Way()))
    {
        End();
        return false;
    }
    _isOnWay = true;
    _nearest = Physics::Endless;
    return true;
}

void LastStep::Update()
{
    constexpr double patience = 0.4; // seconds without getting nearer
    constexpr float progress = 0.02f;
    if (!_thing || !_thing->IsActiveAndEnabled() || (_isOnWay && !IsFreeToGo()))
        return End();
    if (!_isOnWay)
    {
        if (Time::Now() > _until)
            End();
        return;
    }
    const float away = UsableThings::Distance(GetTransform(), *_thing);
    if (away < _nearest - progress)
    {
        _nearest = away;
        _nearestAt = Time::Now();
    }
    const bool isThere = IsWithin(*_thing, ReachOf(*_thing) - toSpare), isLate = _isToUse && Time::Now() > _until;
    if (!isThere && !isLate && Time::Now() - _nearestAt < patience && !IsCalledOff() && IsOpen(Way()))
        return;
    if (_isToUse)
        return Use(isThere);
    _isOnWay = false;
    _until = Time::Now() + swing;
    if (!isThere)
        _vainPress = Core::Model<PressDispatcher>()->PressCount();
    OnArrive(); // or he learns why not
}

void LastStep::Use(bool isThere)
{
    const Ref<Collider> thing = _thing;
    End();
    if (isThere)
        OnReach(*thing);
    else
        Game::TellTooFar(*thing);
}

bool LastStep::IsWithin(const Collider& thing, float distance) const
{
    return UsableThings::Distance(GetTransform(), thing) <= distance;
}

// Creatures are struck in their middle.
float LastStep::ReachOf(const Collider& thing) const
{
    constexpr float half = 0.4f; // metres, of a rabbit
    if (_isToUse)
        return Game::KeySight::reach + (UsableThings::IsHouse(thing) ? UsableThings::toHouse : 0);
    return _blow->Reach().length - (HitZoneManager::IsAlive(thing) ? half : 0);
}

bool LastStep::IsCalledOff() const
{
    if (_isToUse)
        return IsFoeNear();
    return HitZoneManager::IsAlive(*_thing) ? Game::IsAnEnemyNear(GetTransform().Position()) : IsAtCreature();
}

Vector2 LastStep::MoveInput() const
{
    constexpr float walk = 0.7f; // of the way to which a stick can be pushed
    if (!_isOnWay)
        return {0, 0};
    const Vector3 way = GetTransform().InverseTransformDirection(Math::Normalize(Way()));
    return Vector2(way.x, way.z) * walk;
}

// To where the tool reaches the thing.
Vector3 LastStep::Way() const
{
    const Vector3 way = (_thing->GetBounds().center - GetTransform().Position()) * Vector3(1, 0, 1);
    const float rest = UsableThings::Distance(GetTransform(), *_thing) - ReachOf(*_thing) + toSpare + 0.1f;
    return Math::Normalize(way) * std::max(rest, 0.1f);
}

// Whoever does anything else means that.
bool LastStep::IsFreeToGo() const
{
    const PlayerInput& input = *PlayerInput::Instance();
    const PressDispatcher& presses = *Core::Model<PressDispatcher>();
    const bool isForIt = _isToUse ? presses.PressCount() == _usePress && !input.AttackHeld() &&
                                        presses.OnPlace.IsEmpty() && !Core::Model<BuildingModeModel>()->BuildingActive()
                                  : _weapon->WeaponEquiped() && !_weapon->RangedWeaponEquiped();
    return isForIt && input.IsFree() && input.MoveInput() == Vector2(0, 0) && !input.JumpInput() && !input.AimInput() &&
           Core::Model<PlayerMovementModel>()->MovementID() == PlayerMovementID::Ground;
}

bool LastStep::IsFoeNear() const
{
    constexpr float comesSoon = 15; // metres
    const Vector3 place = GetTransform().Position();
    const auto isComing = [&](const Ref<EnemyHealthModel>& enemy)
    {
        return Math::Distance(enemy->GetTransform().Position(), place) < comesSoon &&
               Game::IsHunting(*enemy, *GetComponent<Game::Target>());
    };
    return Game::IsAnEnemyNear(place) || std::ranges::any_of(EnemyHealthModel::All(), isComing);
}

// Nobody leaves a fight or a hunt for a tree. A weapon is for whoever can be seen.
bool LastStep::IsAtCreature() const
{
    constexpr float inView = 12; // metres
    const Transform& player = GetTransform();
    const auto isAny = [](const Component& creature) { return Game::IsFoe(creature) || Game::IsPrey(creature); };
    return IsFoeNear() || Game::IsCreatureAhead(player) ||
           (Game::HoldsWeapon() && (Game::IsAnyoneToFight(player) || _blow->Target().Beside(isAny, inView)));
}

// Whether the figure can walk there, up and down no more than steps and slopes, and without swimming.
bool LastStep::IsOpen(const Vector3& way) const
{
    constexpr float stride = 0.25f, step = 0.4f; // metres
    constexpr float hip = 0.75f, body = 0.25f;
    constexpr float wade = 0.5f; // above the depth in which he swims
    const float length = glm::length(way);
    const float lowest = Core::Model<CoreEnvironmentModel>()->WaterActive
                             ? Core::Model<PlayerMovementModel>()->WaterLevel() + wade
                             : -Physics::Endless;
    const Vector3 from = GetTransform().Position();
    Vector3 place = from;
    for (float gone = 0; gone < length;)
    {
        gone = std::min(gone + stride, length);
        const Vector3 next = from + way * (gone / length);
        const Ray down{{next.x, place.y + step, next.z}, -Math::Up};
        RaycastHit ground;
        if (!Physics::Raycast(down, ground, 2 * step, Layers::Visible, Triggers::Ignore) || ground.point.y < lowest)
            return false;
        place = ground.point;
    }
    RaycastHit hit;
    const int solid = Layers::Visible & ~Layers::MaskOf({"Terrain"});
    const Vector3 line = place - from;
    return !Physics::SphereCast(
               {from + Math::Up * hip, Math::Normalize(line)}, body, hit, glm::length(line), solid, Triggers::Ignore) ||
           hit.collider == _thing;
}

void LastStep::OnStrike(const GameObject& thing)
{
    _struck = thing.GetComponent<Collider>();
    _struckPress = Core::Model<PressDispatcher>()->PressCount();
}

// What the press that is still held has struck. It may stand beside him or at his back.
Ref<Collider> LastStep::FindHeld() const
{
    const bool isThere = _struck && _struckPress == Core::Model<PressDispatcher>()->PressCount() &&
                         _struck->IsActiveAndEnabled() && Game::IsForBlows(_struck->GetGameObject()) &&
                         IsWithin(*_struck, _blow->Reach().length);
    return isThere ? _struck : nullptr;
}

// The prey of a task that he has chased until it sits there, at any side.
Ref<Collider> LastStep::FindSpentPrey() const
{
    const auto isMeant = [](const Component& creature) { return Game::IsHunted(creature) && Game::IsSpent(creature); };
    return Game::IsAnEnemyNear(GetTransform().Position())
               ? nullptr
               : _blow->Target().Beside(isMeant, _blow->Reach().length + farther);
}

// What the blow would reach anyway needs no step.
Ref<Collider> LastStep::FindMeant() const
{
    const BlowTarget& target = _blow->Target();
    const Transform& player = GetTransform();
    const Ref<Collider> struck = target.Find();
    const Ref<Game::SavableItem> item = Core::Model<HotBarModel>()->EquipCell().Item().get();
    if (Game::WeaponIdOf(item) == PlayerWeaponID::tool_fishing_rod)
        return {};
    const float farthest = _blow->Reach().length + farther;
    RaycastHit dot;
    const bool isSeen = Physics::Raycast(AimRay(player), dot, farthest, Layers::Visible, Triggers::Ignore);
    if (const Ref<Collider> task = FindTaskWork(struck, isSeen ? dot.collider : nullptr))
        return task;
    const bool isSpared = struck == target.LookedAt() && Core::Model<PressDispatcher>()->IsFarFromDot(); // his chest
    if (struck && !isSpared && (target.SuitsTool(struck->GetGameObject()) || target.IsStraightAhead(*struck)))
        return {};
    if (isSeen && Game::IsForBlows(dot.collider->GetGameObject()) && target.SuitsTool(dot.collider->GetGameObject()))
        return UsableThings::Distance(player, *dot.collider) < farthest ? dot.collider : nullptr;
    if (isSeen && Game::IsBuilt(dot.collider->GetGameObject()))
        return {};
    const Ref<Collider> work = FindWork(farthest);
    const auto isNearer = [&](const Collider& other)
    { return UsableThings::Distance(player, other) < UsableThings::Distance(player, *work); };
    const bool isOther = isSeen && Game::OffersItself(dot.collider->GetGameObject());
    return work && !(isOther && isNearer(*dot.collider)) ? work : nullptr;
}

// What a task wants struck, if it is a step away and he faces it. It comes before the trees around it, unless he
// strikes or looks at something that stands before it.
Ref<Collider> LastStep::FindTaskWork(const Ref<Collider>& struck, const Ref<Collider>& seen) const
{
    constexpr float stepAway = 1; // metres beyond his reach
    const Transform& player = GetTransform();
    const auto isMeant = [](GameObject& thing)
    {
        const auto part = thing.GetComponent<Collider>();
        return part && UsableThings::IsMarked(*part) && Game::IsForBlows(thing);
    };
    const float reach = _blow->Reach().length;
    const Ref<Collider> task =
        UsableThings(isMeant).FindAhead(player, AimRay(player), reach + stepAway, ofTask, Layers::MaskOf({"Default"}));
    if (!task || IsWithin(*task, reach) || !_blow->Target().SuitsTool(task->GetGameObject()))
        return {};
    const auto isOther = [&](const Ref<Collider>& thing)
    {
        return thing && thing != task &&
               (Game::IsBuilt(thing->GetGameObject()) || Game::OffersItself(thing->GetGameObject()) ||
                (Game::IsForBlows(thing->GetGameObject()) && UsableThings::StandsBefore(player, *thing, *task)));
    };
    return isOther(struck) || isOther(seen) ? nullptr : task;
}

// What the tool is for, about where he looks, or at any side if it is only a step away and in his picture. Whoever has
// just struck in vain from here isn't only swinging it about.
Ref<Collider> LastStep::FindWork(float farthest) const
{
    constexpr float atHand = 1.5f, stepAway = 1; // metres; the latter beyond his reach
    constexpr float atBack = 100;                // degrees
    const Transform& player = GetTransform();
    const Ray sight = AimRay(player);
    const float ahead = _blow->HasMissedHere() ? 60 : 20; // degrees
    const auto isMeant = [&](GameObject& thing)
    {
        const auto part = thing.GetComponent<Collider>();
        if (!part || !Game::IsForBlows(thing) || !_blow->Target().SuitsTool(thing))
            return false;
        // The dot is a little to the right of straight ahead.
        const float aside =
            std::min(UsableThings::Aside(player, sight, *part), UsableThings::Aside(sight.origin, sight, *part));
        const bool isInPicture = Camera::Main()->Sees(part->GetBounds());
        if (IsWithin(*part, atHand))
            return aside < atBack || isInPicture;
        if (IsWithin(*part, _blow->Reach().length + stepAway) &&
            (UsableThings::IsMarked(*part) || (isInPicture && aside < atBack)))
            return true;
        return aside < (UsableThings::IsMarked(*part) ? std::max(ahead, ofTask) : ahead);
    };
    return UsableThings(isMeant).FindAhead(player, sight, farthest, 180, Layers::MaskOf({"Default"}));
}
