#include "control/look/RaycastManager.h"

#include "base/village/HouseBuilding.h"
#include "control/combat/DamageReceivers.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/SparedWall.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/KeyAnswer.h"
#include "control/cursors/ThingCursor.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/OutlineManager.h"
#include "control/look/Workable.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/time/Time.h"
#include "items/world/ItemPickup.h"
#include "ui/cinematic/CinematicModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/mineables/MineableObject.h"
#include "world/mineables/RestorableObject.h"

namespace
{
constexpr float overhead = 1.5f; // metres between the player and his line of sight, at most
constexpr float behind = 90;     // degrees; a tree at his back stands before the camera, but he doesn't mean it

// Whether a hand opens it, takes it or works at it, whatever tool it holds. All else is for blows.
bool IsForHands(const GameObject& thing)
{
    const Ref<CursorIdentifier> cursor = thing.GetComponent<CursorIdentifier>();
    return cursor && cursor->CursorID() != CursorID::None && cursor->CursorID() != CursorID::MinableCursor &&
           cursor->CursorID() != CursorID::DestroyableCursor;
}

// Whether he sees it before the camera though it lies at his back: barrels and buried things are low.
bool IsSeenBehind(GameObject& thing)
{
    return Game::IsBarrel(thing) || Game::IsBuried(thing);
}

// Trees, rocks and barrels, and what a blow sets in motion.
bool IsForBlows(const Component& thing)
{
    const bool isMoved = thing.GetComponent<IDamageable>() && !thing.GetComponent<IHitReciver>() &&
                         !Game::OffersItself(thing.GetGameObject()) && !IsPlayersOwn(thing.GetGameObject());
    return isMoved || thing.GetComponent<Sundrift::MineableObject>() || Game::IsBarrel(thing.GetGameObject());
}

// Parts of a house show their health once a blow has reached them, so that whoever takes one down sees it give way.
bool ShowsHealth(const Collider& thing)
{
    const auto part = thing.GetGameObject().GetComponentInParent<RestorableObject>(); // stairs have slopes below them
    const Ref<IHealth> health = part ? part->GetComponent<IHealth>() : thing.GetComponent<IHealth>();
    return health && !health->IsDead() && IsBattered(thing.GetGameObject()) &&
           Core::Model<Game::Models::PressDispatcher>()->OnPlace.IsEmpty();
}

// Whoever builds beside a house doesn't mean the house, whose name would cover the place.
bool IsToUse(GameObject& thing)
{
    const auto house = thing.GetComponentInParent<Game::HouseBuilding>();
    return Game::OffersItself(thing) &&
           !(house && house->Level() > 0 && !Core::Model<Game::Models::PressDispatcher>()->OnPlace.IsEmpty());
}

bool IsToWorkAt(GameObject& thing)
{
    return IsForBlows(thing.GetTransform()) && !IsPlayersOwn(thing);
}

bool IsWantedWork(GameObject& thing)
{
    const auto part = thing.GetComponent<Collider>();
    return part && UsableThings::IsMarked(*part) && IsToWorkAt(thing);
}
} // namespace

REGISTER_TYPE(RaycastManager, Order::LookRay)

RaycastManager::RaycastManager() : _usableThings(IsToUse), _workableThings(IsToWorkAt) {}

void RaycastManager::OnEnable()
{
    _weaponInteractor = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _cinematicModel = Core::Model<Game::Models::CinematicModel>();
    _playerHealthModel = Core::Model<Game::Models::PlayerHealthModel>();
}

float RaycastManager::MeleeOrDefaultRayLength() const
{
    return _weaponInteractor && _weaponInteractor->WeaponEquiped() ? _weaponInteractor->HitZoneLength()
                                                                   : m_interactionRayLength;
}

// He takes a small step to what stands still, as he strikes.
float RaycastManager::WorkReach() const
{
    constexpr float step = 0.4f; // metres
    return MeleeOrDefaultRayLength() + step;
}

// The point of the camera's line of sight that is level with the player, so that nothing between them is hit. The
// camera looks over a shoulder, but the player reaches for things straight ahead.
Vector3 RaycastManager::GetRaycastStartPoint() const
{
    const Transform& camera = m_WorldCamera->GetTransform();
    const Vector3 way = GetTransform().Position() + Math::Up - camera.Position();
    return camera.Position() + camera.Forward() * glm::dot(way, camera.Forward()) +
           camera.Right() * glm::dot(way, camera.Right());
}

// Whether the player can use or strike what was hit.
bool RaycastManager::IsInReach(const RaycastHit& hit) const
{
    const float away = ReachTo(hit, GetTransform());
    const float tool = IsForBlows(*hit.collider) ? WorkReach() : MeleeOrDefaultRayLength();
    const Ref<InteractableObject> usable = hit.collider->GetComponent<InteractableObject>();
    if (usable && usable->IsEnabled())
        return away <= m_interactionRayLength;
    if (HitZoneManager::IsAlive(*hit.collider) && !meleeDamager->Reach().GetsAt(*hit.collider))
        return false;
    if (IsOverhead(hit, GetTransform()) && ShowsHealth(*hit.collider))
        return away <= overheadReach;
    return away <= (IsForHands(hit.collider->GetGameObject()) ? std::max(tool, m_interactionRayLength) : tool);
}

Ref<Collider> RaycastManager::FindAimed() const
{
    RaycastHit hit;
    const bool isHit = Physics::Raycast(
        AimRay(GetTransform()), hit, std::max(MeleeOrDefaultRayLength() + overhead, overheadReach), Layers::Visible,
        Triggers::Ignore);
    return isHit && IsInReach(hit) ? hit.collider : nullptr;
}

// The part of a building that a blow would damage from here, if one has reached it before. Its middle may be out of
// reach.
bool RaycastManager::FindBattered()
{
    _ray = AimRay(GetTransform());
    return Physics::Raycast(_ray, _hitInfo, overheadReach, Layers::Visible, Triggers::Ignore) &&
           ShowsHealth(*_hitInfo.collider) && ReachesBuilding(_hitInfo, GetTransform(), MeleeOrDefaultRayLength());
}

Ref<Collider> RaycastManager::FindEnemy() const
{
    Ref<Collider> nearest;
    float nearestDistance = Physics::Endless;
    for (const Ref<Collider>& target : meleeDamager->Reach().Found())
    {
        if (!target || !target->GetComponent<IEnemyDamageReciver>() || !meleeDamager->Reach().GetsAt(*target))
            continue;
        const Vector3 way = target->GetTransform().Position() - GetTransform().Position();
        if (const float distance = glm::dot(way, way); distance < nearestDistance)
        {
            nearest = target;
            nearestDistance = distance;
        }
    }
    return nearest;
}

// What the player means, if it is no creature: what the dot is on, else what he can use from where he stands, else what
// he can strike, or only see.
Ref<Collider> RaycastManager::FindThing(const Ref<Collider>& aimed)
{
    const Ray sight{GetRaycastStartPoint(), m_WorldCamera->GetTransform().Forward()};
    const Ref<Collider> usable = _usableThings.Find(GetTransform(), sight, m_interactionRayLength, m_LayerMask);
    if (const Ref<Collider> wanted = FindWanted(aimed, usable, sight))
        return wanted;
    if (aimed && Game::OffersItself(aimed->GetGameObject()))
        return ChooseAtDot(aimed, usable, sight);
    const Ref<Collider> other = aimed && IsForBlows(*aimed) ? aimed : FindNearSight(sight);
    const bool isUsableMeant =
        usable && !(other && IsMeantBefore(*other, *usable, sight, other == aimed)) && !IsPassedOver(*usable);
    if (isUsableMeant && !UsableThings::IsClosed(*usable))
        return usable;
    if (const Ref<Collider> workable = IsInMidView(other, aimed, sight) ? nullptr : FindWorkable(sight))
        return workable;
    if (isUsableMeant && !(other && IsForBlows(*other)))
        return usable;
    if (other)
        return other;
    return aimed && ShowsHealth(*aimed) ? aimed : nullptr;
}

// The dot is on something to use. He may still mean what stands before that, or lies on it or at his feet.
Ref<Collider> RaycastManager::ChooseAtDot(const Ref<Collider>& aimed, const Ref<Collider>& usable, const Ray& sight)
{
    if (const Ref<Collider> tree = UsableThings::IsClosed(*aimed) ? FindBefore(*aimed, sight) : nullptr)
        return tree;
    if (const Ref<Collider> barrel = UsableThings::IsFloor(*aimed) ? FindBarrelAtFeet(sight) : nullptr)
        return barrel;
    if (!usable)
        return aimed;
    const bool isAnyTaskFirst = UsableThings::IsHouse(*aimed) || aimed->GetComponent<Game::ItemPickup>();
    const bool isUsableMeant = UsableThings::LiesOn(*usable, *aimed) || StandsBefore(*usable, *aimed, sight) ||
                               (isAnyTaskFirst && UsableThings::IsMarked(*usable)) ||
                               IsLootAtFeet(*usable, *aimed, sight);
    return isUsableMeant ? usable : aimed;
}

// The dot doesn't reach his feet: he means the loot before his own things there when he looks down as far as he can.
bool RaycastManager::IsLootAtFeet(const Collider& thing, const Collider& aimed, const Ray& sight) const
{
    constexpr float steepest = -0.78f; // slope
    return sight.direction.y < steepest && thing.GetComponent<Game::ItemPickup>() &&
           IsPlayersOwn(aimed.GetGameObject()) &&
           UsableThings::Distance(GetTransform(), thing) < UsableThings::Distance(GetTransform(), aimed);
}

// What a task wants struck, if it is within his reach on any side, and he neither has the dot on something else nor
// stands right before it.
Ref<Collider> RaycastManager::FindWanted(const Ref<Collider>& aimed, const Ref<Collider>& usable, const Ray& sight)
{
    constexpr float allRound = 180, about = 30, straight = 35; // degrees
    constexpr Vector3 level(1, 0, 1);
    const Ref<Collider> wanted =
        UsableThings(IsWantedWork).FindAhead(GetTransform(), sight, WorkReach(), allRound, m_LayerMask);
    if (!wanted)
        return {};
    const auto distance = [&](const Collider& thing) { return UsableThings::Distance(GetTransform(), thing); };
    const auto aside = [&](const Collider& thing) { return UsableThings::Aside(GetTransform(), sight, thing); };
    const auto effort = [&](const Collider& thing) { return UsableThings::Effort(distance(thing), aside(thing)); };
    const auto isUseMeant = [&](const Ref<Collider>& thing)
    {
        if (!thing || !Game::OffersItself(thing->GetGameObject()) || UsableThings::IsFloor(*thing) ||
            UsableThings::IsClosed(*thing))
            return false;
        return UsableThings::IsHouse(*thing) ? aside(*wanted) > about
                                             : thing == aimed || effort(*thing) < effort(*wanted);
    };
    const auto isWorkMeant = [&](const Ref<Collider>& thing)
    { return thing && IsForBlows(*thing) && (aside(*wanted) > about || distance(*thing) < distance(*wanted)); };
    const Ref<Collider> ahead = FindNearSight(sight);
    const Vector3 way = ahead ? ahead->GetBounds().center - GetTransform().Position() : Vector3();
    const bool isAtWork = ahead && Math::Angle(way * level, sight.direction * level) < straight && isWorkMeant(ahead);
    const bool isOtherMeant = isUseMeant(aimed) || isUseMeant(usable) || isWorkMeant(aimed) || isAtWork;
    return isOtherMeant ? nullptr : wanted;
}

// Whoever stands before a barrel on a building site looks over it, at the ground.
Ref<Collider> RaycastManager::FindBarrelAtFeet(const Ray& sight)
{
    constexpr float near = 1.2f, widest = 30; // metres, degrees
    const Ref<Collider> thing = FindWorkable(sight);
    const bool isThere = thing && Game::IsBarrel(thing->GetGameObject()) &&
                         UsableThings::Distance(GetTransform(), *thing) < near &&
                         UsableThings::Aside(GetTransform(), sight, *thing) < widest;
    return isThere ? thing : nullptr;
}

// Whether it is a building site or a house across which he looks at something else, also beyond his reach: at a rock
// to strike, at what a task wants, or at a finished house.
bool RaycastManager::IsPassedOver(const Collider& thing) const
{
    constexpr float near = 5; // metres
    RaycastHit hit;
    return Game::LooksAcrossHouse(GetTransform(), thing) ||
           (UsableThings::IsHouse(thing) &&
            Physics::Raycast(AimRay(GetTransform()), hit, near, Layers::Visible, Triggers::Ignore) &&
            IsForBlows(*hit.collider));
}

// The tree or rock through whose leaves, or past which, he sees the thing.
Ref<Collider> RaycastManager::FindBefore(const Collider& thing, const Ray& sight)
{
    constexpr float widest = 8; // degrees
    const Ref<Collider> tree = FindWorkable(sight);
    const bool isBefore =
        tree && UsableThings::Distance(GetTransform(), *tree) < UsableThings::Distance(GetTransform(), thing) &&
        UsableThings::Aside(GetTransform(), sight, *tree) < widest;
    return isBefore ? tree : nullptr;
}

// Whether it stands right before him, and the line of sight only passes over it or by it, to a house or to something
// farther away. Whoever looks down means what the dot is on.
bool RaycastManager::StandsBefore(const Collider& thing, const Collider& aimed, const Ray& sight)
{
    constexpr float atHand = 0.6f, steepest = -0.4f; // metres, slope
    constexpr float about = 30;                      // degrees; houses can be used from elsewhere, too
    constexpr float steady = 1.3f;                   // what is offered stays until he means another more clearly
    if (UsableThings::IsHouse(thing) || UsableThings::IsClosed(thing))
        return false;
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const float slack = look && look->HitInfo().collider.Get() == &thing ? steady : 1;
    const float distance = UsableThings::Distance(GetTransform(), thing);
    const bool isNearer = distance < UsableThings::Distance(GetTransform(), aimed),
               isAtHand = distance < atHand * slack;
    // Below the dot is a little to the right of straight ahead.
    const float aside = std::min(
        UsableThings::Aside(GetTransform().Position(), sight, thing), UsableThings::Aside(sight.origin, sight, thing));
    if (UsableThings::IsHouse(aimed))
        return isAtHand ? aside < about * slack : isNearer && aside == 0;
    return isNearer && isAtHand && aside == 0 && sight.direction.y > steepest &&
           !aimed.GetComponent<Game::ItemPickup>() && !UsableThings::IsMarked(aimed);
}

// Whether he looks at that or at his own wall, and not only past it. Nobody means a plant that he has just picked.
bool RaycastManager::IsInMidView(const Ref<Collider>& thing, const Ref<Collider>& aimed, const Ray& sight) const
{
    RaycastHit hit;
    return (aimed && IsPlayersOwn(aimed->GetGameObject())) ||
           (thing && !Game::NeedsTime(thing->GetGameObject()) &&
            (thing == aimed || thing->Raycast(sight, hit, m_interactionRayLength)));
}

// The tree or rock that stands nearest before him, however high he looks, or else the barrel or the buried thing at his
// feet, also at his back.
Ref<Collider> RaycastManager::FindWorkable(const Ray& sight)
{
    const Ray ahead{sight.origin, sight.direction * Vector3(1, 0, 1)};
    const Ref<Collider> thing = _workableThings.Find(GetTransform(), ahead, WorkReach(), m_LayerMask);
    const bool isMeant =
        thing && (IsSeenBehind(thing->GetGameObject()) || UsableThings::Aside(GetTransform(), ahead, *thing) <= behind);
    return isMeant ? thing : nullptr;
}

// Whether he rather wants to strike the other one. A tree or rock that the dot is on is worked on, unless the thing
// stands before it. His own wall is hardly ever meant, and the frame of a gate never, even where he looks through it.
bool RaycastManager::IsMeantBefore(const Collider& other, const Collider& usable, const Ray& sight, bool isAimed) const
{
    constexpr float hardly = 1.6f; // times as far
    const bool isForBlows = IsForBlows(other), isFrame = usable.GetTransform().IsChildOf(other.GetTransform());
    if (isFrame || (!isForBlows && !IsPlayersOwn(other.GetGameObject())))
        return false;
    const auto distance = [&](const Collider& thing) { return UsableThings::Distance(GetTransform(), thing); };
    const auto aside = [&](const Collider& thing) { return UsableThings::Aside(GetTransform(), sight, thing); };
    if (isForBlows && UsableThings::IsFloor(usable))
        return true;
    if (isForBlows && isAimed)
        return aside(usable) > 0 || distance(other) < distance(usable);
    const float effort = UsableThings::Effort(distance(other), isAimed ? 0 : aside(other));
    return effort * (isForBlows ? 1 : hardly) < UsableThings::Effort(distance(usable), aside(usable));
}

Ref<Collider> RaycastManager::FindNearSight(const Ray& sight)
{
    const Vector3 from = sight.At(m_interactionRadius);
    const Vector3 to = sight.At(m_interactionRayLength - m_interactionRadius);
    const std::size_t count = Physics::OverlapCapsule(from, to, m_interactionRadius, _targetColliders, m_LayerMask);
    Ref<Collider> best;
    float bestAngle = Physics::Endless;
    for (const Ref<Collider>& target : std::span(_targetColliders.data(), count))
    {
        if (target->GetComponent<IEnemyDamageReciver>() || Game::OffersItself(target->GetGameObject()) ||
            UsableThings::Aside(GetTransform(), sight, *target) > behind)
            continue;
        if (const float angle = Math::Angle(sight.direction, target->GetTransform().Position() - from);
            angle < bestAngle)
        {
            best = target;
            bestAngle = angle;
        }
    }
    return best;
}

bool RaycastManager::Cast(const Ref<Collider>& target, float length)
{
    if (!target)
    {
        _ray.direction = m_WorldCamera->GetTransform().Forward();
        return Physics::Raycast(_ray, _hitInfo, length, m_LayerMask) && !IsPassedOver(*_hitInfo.collider);
    }
    const Bounds bounds = target->GetBounds();
    const auto meets = [&](const Vector3& place)
    {
        _ray.direction = Math::Normalize(place - _ray.origin);
        return target->Raycast(_ray, _hitInfo, length);
    };
    // The middle of a wide thing, as a building site, may be out of reach.
    constexpr float stretched = 0.9f; // of the reach
    const Vector3 feet = GetTransform().Position() * Vector3(1, 0, 1) + Vector3(0, bounds.center.y, 0);
    const Vector3 near = feet + Math::Normalize(bounds.center - feet) * (stretched * m_interactionRayLength);
    const auto reaches = [&](const Vector3& place) { return meets(place) && IsInReach(_hitInfo); };
    if (reaches(bounds.center) || reaches(near) || meets(bounds.center))
        return true;
    _ray.origin -= _ray.direction * m_interactionRayLength; // the player may stand inside it
    return target->Raycast(_ray, _hitInfo, m_interactionRayLength);
}

void RaycastManager::Update()
{
    const Ref<Collider> aimed = FindAimed();
    const bool isCreature = aimed && HitZoneManager::IsAlive(*aimed);
    Ref<Collider> target = isCreature ? aimed : FindEnemy();
    const bool isHunting = !target && AimsAtCreature();
    if (!target && !isHunting)
        target = FindThing(aimed);
    _ray.origin = GetRaycastStartPoint();
    const float farthest = std::max(m_interactionRayLength, MeleeOrDefaultRayLength()) + overhead;
    const bool isInReach =
        !isHunting && Cast(target, target == aimed ? overheadReach + overhead : farthest) && IsInReach(_hitInfo);
    if (isInReach || (!isHunting && FindBattered()))
    {
        _raycastData->SetData(_hitInfo, _ray);
        Player()->RaycastData.SetForce(_raycastData.get());
    }
    else
        Player()->RaycastData.Set(nullptr);
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const Ref<GameObject> foe = Foe(), marked = foe || !look ? foe : look->HitObject();
    UpdateOutline(marked ? marked->GetComponent<IOutlineTarget>() : nullptr);
}

// Whom a blow would strike, or who has just hurt the player.
Ref<GameObject> RaycastManager::Foe() const
{
    const bool canStrike = !_weaponInteractor->RangedWeaponEquiped();
    const Ref<Collider> foe = canStrike ? meleeDamager->Target().Foe() : nullptr;
    return foe ? Ref(foe->GetGameObject()) : meleeDamager->Target().Attacker();
}

// Whether he aims a bow or a gun at a creature, or close to it. Then no bush before him lays its sign over the prey.
bool RaycastManager::AimsAtCreature()
{
    constexpr float close = 12, farthest = 60; // degrees, metres
    constexpr double steady = 1;               // seconds; prey runs to and fro
    if (!Player()->Aim.Active())
        return false;
    const int walls = Layers::MaskOf({"Terrain", "Scenery"});
    const Ray sight = AimRay(GetTransform());
    const auto isSeen = [&](const Ref<IHitReciver>& creature)
    {
        const Vector3 way = creature ? creature->GetPosition() - sight.origin : Vector3();
        const float distance = glm::length(way);
        if (distance == 0 || distance > farthest || Math::Angle(sight.direction, way) > close)
            return false;
        RaycastHit hit;
        const bool isHit =
            Physics::Raycast({sight.origin, way / distance}, hit, distance, Layers::Visible, Triggers::Ignore);
        const bool isWall = isHit && (IsPlayersOwn(hit.collider->GetGameObject()) ||
                                      Layers::Contains(walls, hit.collider->GetGameObject().Layer()));
        return !isWall;
    };
    if (std::ranges::any_of(HitZoneManager::AllSpectateObjects(), isSeen))
        _huntsUntil = Time::Now() + steady;
    return Time::Now() < _huntsUntil;
}

void RaycastManager::UpdateOutline(const Ref<IOutlineTarget>& target)
{
    const bool canUseIt = !_cinematicModel->CinematicStarted() && !_playerHealthModel->IsDead();
    m_outlineManager->SetOutline(canUseIt ? target : nullptr);
}

void RaycastManager::Describe(Fields& fields)
{
    fields("m_WorldCamera", m_WorldCamera);
    fields("m_interactionRayLength", m_interactionRayLength);
    fields("m_LayerMask", m_LayerMask);
    fields("m_outlineManager", m_outlineManager);
    fields("meleeDamager", meleeDamager);
    fields("m_interactionRadius", m_interactionRadius);
}
