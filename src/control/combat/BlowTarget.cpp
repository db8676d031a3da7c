#include "control/combat/BlowTarget.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/IDamageable.h"
#include "control/combat/WeaponReach.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/RaycastData.h"
#include "control/look/UsableThings.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/Dangers.h"
#include "creatures/Outfit.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "world/mineables/MineableObject.h"

using Sundrift::MineableObject;

void BlowTarget::FollowView()
{
    constexpr double often = 0.1; // seconds
    if (Time::Now() - _lookedForCreaturesAt >= often)
    {
        _lookedForCreaturesAt = Time::Now();
        _isForCreatures = IsAnyCreatureMeant();
    }
    if (const Ref<Collider> seen = LookedAt(); seen && HitZoneManager::IsAlive(*seen))
    {
        _seen = seen;
        _seenAt = Time::Now();
    }
    const Ref<Collider> foe = Foe();
    if (foe && Game::IsPrey(*foe) && (foe == LookedAt() || IsWithin(*foe, _reach.length)))
    {
        _prey = foe;
        _preyAt = Time::Now();
    }
}

bool BlowTarget::IsWithin(const Collider& creature, float distance) const
{
    const Vector3 way = creature.GetBounds().center - _player.GetTransform().Position();
    return glm::length(way * Vector3(1, 0, 1)) < distance;
}

Ref<Collider> BlowTarget::Fled() const
{
    constexpr double lately = 1.5; // seconds
    return _prey && Time::Now() - _preyAt < lately && HitZoneManager::IsAlive(*_prey) ? _prey : nullptr;
}

// The prey that had the outline as the player pressed the button. It runs on while he swings, and hands are late.
Ref<Collider> BlowTarget::Fleeing() const
{
    constexpr double handAndSwing = 0.75; // seconds
    constexpr float start = 1.5f;         // metres
    const bool isRecent = _prey && Time::Now() - _preyAt < handAndSwing && HitZoneManager::IsAlive(*_prey);
    return isRecent && IsWithin(*_prey, _reach.length + start) && _reach.GetsAt(*_prey) ? _prey : nullptr;
}

Ref<Collider> BlowTarget::Struck() const
{
    const Ref<Collider> target = Find();
    const Ref<Collider> fleeing = target && HitZoneManager::IsAlive(*target) && target != _prey ? nullptr : Fleeing();
    return fleeing ? fleeing : target;
}

Ref<Collider> BlowTarget::LookedAt() const
{
    const Ref<Sundrift::RaycastData> look = _player.Player()->RaycastData.Value();
    return look && look->HitObject() ? look->HitInfo().collider : nullptr;
}

// The creature that the player looks at, or did when the swing began, as the view moves in a fight; else the one that
// any blow is for, else whatever he looks at, if it can be struck. Whoever fells a tree strikes the wolf beside it, but
// lets the sleeper and the hare beside himself lie, and so does whoever opens a chest there.
Ref<Collider> BlowTarget::Find() const
{
    constexpr double swing = 0.4; // seconds
    if (_seen && Time::Now() - _seenAt < swing && HitZoneManager::IsAlive(*_seen))
        return _seen;
    if (const Ref<Collider> opponent = Opponent())
        return opponent;
    const Ref<Collider> seen = LookedAt();
    if (seen && IsOverhead(_player.Player()->RaycastData.Value()->HitInfo(), _player.GetTransform()))
        return {}; // a blow at a building reaches up there
    const auto mineable = seen ? seen->GetComponent<MineableObject>() : nullptr;
    if (seen && (seen->GetComponent<IDamageable>() || (mineable && (IsFitting(*mineable) || IsStraightAhead(*seen)))))
        return seen;
    if (seen && !_player.Player()->CanUseWeapon)
        return {}; // a click uses it
    const bool isAtOwn = seen && IsPlayersOwn(seen->GetGameObject());
    if (const Ref<Collider> prey = isAtOwn ? nullptr : Beside(Game::IsPrey, _reach.length))
        return prey;
    return mineable ? seen : Beside(Game::IsFoe, _reach.length);
}

bool BlowTarget::IsOnlyInTheWay(const Collider& thing) const
{
    return thing.GetComponent<MineableObject>() && !UsableThings::IsMarked(thing) && IsForCreatures();
}

bool BlowTarget::IsAnyCreatureMeant() const
{
    constexpr float near = 4; // metres
    constexpr float hunt = 6; // metres; while he chases the prey of a task, with any tool
    const bool isWeapon = Game::HoldsWeapon();
    const auto body = _player.GetComponent<Game::Target>();
    const Vector3 player = _player.GetTransform().Position();
    return std::ranges::any_of(
        HitZoneManager::AllSpectateObjects(),
        [&](const Ref<IHitReciver>& receiver)
        {
            const float away = receiver ? Math::Distance(receiver->GetPosition(), player) : Physics::Endless;
            if (away > hunt)
                return false;
            const auto& creature = dynamic_cast<const Component&>(*receiver);
            if (Game::IsHunted(creature))
                return true;
            if (away > near)
                return false;
            if (isWeapon)
                return Game::IsFoe(creature) || Game::IsPrey(creature);
            return body && Game::ComesFor(*body, creature);
        });
}

bool BlowTarget::IsStraightAhead(const Collider& thing) const
{
    constexpr float straight = 10; // degrees
    return UsableThings::Aside(_player.GetTransform(), AimRay(_player.GetTransform()), thing) < straight;
}

bool BlowTarget::IsFitting(const MineableObject& place) const
{
    return std::ranges::any_of(
        work, [&](const auto& setting) { return setting.ToolID == place.RequiredToolPurpose(); });
}

bool BlowTarget::SuitsTool(const GameObject& thing) const
{
    const auto place = thing.GetComponent<MineableObject>();
    return !place || IsFitting(*place);
}

// Those who rest wait while he means something else.
Ref<Collider> BlowTarget::Opponent() const
{
    Ref<Collider> opponent = NearestFoe();
    if (!opponent)
        opponent = Beside(Game::IsStirring, _reach.length);
    if (opponent)
        return opponent;
    const Ref<Collider> resting = Beside(Game::IsMarkedAlive, _reach.length);
    return resting && MeansThing() ? nullptr : resting;
}

// Whether the dot is on something that he can use, or that he has the tool for.
bool BlowTarget::MeansThing() const
{
    const Ref<Collider> seen = LookedAt();
    if (!seen || !IsStraightAhead(*seen))
        return false;
    const auto mineable = seen->GetComponent<MineableObject>();
    return mineable ? IsFitting(*mineable)
                    : Game::OffersItself(seen->GetGameObject()) &&
                          !Core::Model<Game::Models::PressDispatcher>()->IsFarFromDot();
}

Ref<Collider> BlowTarget::Foe() const
{
    const Ref<Collider> target = Find();
    return target && HitZoneManager::IsAlive(*target) ? target : nullptr;
}

// A foe is thinner than its collider, which the line of sight meets.
std::optional<BlowAim> BlowTarget::Aim() const
{
    constexpr float height = 0.95f; // metres
    constexpr float near = 0.7f;    // metres; a claw beside the hand would turn the blow away from the body
    const Vector3 hand = _player.GetTransform().Position() + Math::Up * height;
    const auto aimAt = [&](const Vector3& place) { return BlowAim{place, _reach.length - WeaponReach::step}; };
    const Ref<Collider> target = Struck();
    if (!target)
        return {};
    const Ray way{hand, target->GetBounds().center - hand};
    const auto figure = target->GetGameObject().GetComponentInChildren<Game::FigureOutfit>();
    if (const auto touch = figure ? figure->Raycast(way) : std::nullopt)
    {
        const float least = near / std::max(glm::length(way.direction), near);
        Vector3 place = way.At(std::max(touch->distance, least));  // both are shares of the way
        place.y = std::min(place.y, target->GetBounds().center.y); // into a wolf's neck, not onto it
        return aimAt(place);
    }
    const bool isSeen = LookedAt() == target && !target->IsTrigger();
    return aimAt(isSeen ? _player.Player()->RaycastData.Value()->HitInfo().point : target->SpineNear(hand));
}

Ref<Collider> BlowTarget::NearestFoe() const
{
    const Vector3 player = _player.GetTransform().Position();
    Ref<Collider> nearest;
    float least = Physics::Endless;
    for (const Ref<Collider>& foe : _reach.Found())
        if (const float away = foe ? Math::Distance(foe->GetBounds().center, player) : least;
            away < least && HitZoneManager::IsAlive(*foe) && _reach.GetsAt(*foe))
        {
            nearest = foe;
            least = away;
        }
    return nearest;
}

void BlowTarget::NoteHurt(const Ref<GameObject>& by)
{
    const auto creature = by ? Game::AI::Behaviours::CreatureDamageReceiver::Of(*by) : nullptr;
    _attacker = creature ? Ref(creature->GetGameObject()) : nullptr;
    _hurtAt = Time::Now();
}

Ref<GameObject> BlowTarget::Attacker() const
{
    constexpr double memory = 3; // seconds
    const bool isRecent = _attacker && Time::Now() - _hurtAt < memory;
    const Ref<IHealth> health = isRecent ? _attacker->GetComponentInParent<IHealth>() : nullptr;
    return health && !health->IsDead() ? _attacker : nullptr;
}

// Whoever stands still turns to a foe at his side as he strikes. To the one who has just hurt him, whom a task marks or
// who lies at his feet, he turns also behind his back. Others there he has to notice himself.
Ref<Collider> BlowTarget::Beside(bool (*isMeant)(const Component& creature), float farthest) const
{
    constexpr float widest = 120;               // degrees to each side
    constexpr float atFeet = 1.4f, tallest = 3; // metres
    constexpr float snout = 0.8f;               // metres from the middle of those who bite
    const Ref<Camera> camera = Camera::Main();
    if (!camera || PlayerInput::Instance()->MoveInput() != Vector2(0, 0))
        return {};
    constexpr Vector3 level(1, 0, 1);
    const Vector3 ahead = camera->GetTransform().Forward() * level, player = _player.GetTransform().Position();
    const Ref<GameObject> attacker = Attacker();
    Ref<Collider> nearest;
    float least = farthest;
    for (const Ref<IHitReciver>& receiver : HitZoneManager::AllSpectateObjects())
    {
        if (!receiver || Math::Distance(receiver->GetPosition(), player) > farthest + tallest)
            continue;
        const auto& creature = dynamic_cast<const Component&>(*receiver);
        const Vector3 way = creature.GetTransform().Position() - player;
        const bool isAttacker = attacker.Get() == &creature.GetGameObject();
        const float away = glm::length(way) - (isAttacker ? snout : 0);
        const bool isBehind =
            !isAttacker && away > atFeet && Math::Angle(ahead, way * level) > widest && !Game::IsHunted(creature);
        if (away >= least || isBehind || !isMeant(creature))
            continue;
        if (const auto body = creature.GetComponent<Collider>(); body && _reach.GetsAt(*body))
        {
            nearest = body;
            least = away;
        }
    }
    return nearest;
}
