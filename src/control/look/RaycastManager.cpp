#include "control/look/RaycastManager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/LastStep.h"
#include "control/combat/SparedWall.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/cursors/CursorIdentifier.h"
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
#include "ui/cinematic/CinematicModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace
{
constexpr float overhead = 1.5f; // metres between the player and his line of sight, at most

// Whether a hand opens it, takes it or works at it, whatever tool it holds. All else is for blows.
bool IsForHands(const GameObject& thing)
{
    const Ref<CursorIdentifier> cursor = thing.GetComponent<CursorIdentifier>();
    return cursor && cursor->CursorID() != CursorID::None && cursor->CursorID() != CursorID::MinableCursor &&
           cursor->CursorID() != CursorID::DestroyableCursor;
}
} // namespace

REGISTER_TYPE(RaycastManager, Order::LookRay)

void RaycastManager::OnEnable()
{
    _weaponInteractor = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _lastStep = GetComponent<LastStep>();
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
    constexpr float step = 0.6f; // metres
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
bool RaycastManager::IsInReach(const RaycastHit& hit, float toHouse) const
{
    const float away = ReachTo(hit, GetTransform());
    const float tool = Game::IsForBlows(hit.collider->GetGameObject()) ? WorkReach() : MeleeOrDefaultRayLength();
    const Ref<InteractableObject> usable = hit.collider->GetComponent<InteractableObject>();
    if (usable && usable->IsEnabled())
        return away <= m_interactionRayLength;
    if (toHouse > 0 && UsableThings::IsHouse(*hit.collider))
        return UsableThings::Distance(GetTransform(), *hit.collider) <= m_interactionRayLength + toHouse;
    if (HitZoneManager::IsAlive(*hit.collider) && !meleeDamager->Reach().GetsAt(*hit.collider))
        return false;
    if (IsOverhead(hit, GetTransform()) && ShowsHealth(*hit.collider))
        return away <= overheadReach;
    return away <= (IsForHands(hit.collider->GetGameObject()) ? std::max(tool, m_interactionRayLength) : tool);
}

RaycastHit RaycastManager::FindAtDot() const
{
    RaycastHit hit;
    const bool isHit = Physics::Raycast(
        AimRay(GetTransform()), hit, std::max(MeleeOrDefaultRayLength() + overhead, overheadReach), Layers::Visible,
        Triggers::Ignore);
    return isHit ? hit : RaycastHit();
}

// Whether it is a part that he has built, and he stands at it or two steps away.
bool RaycastManager::IsAtHouse(const RaycastHit& dot) const
{
    constexpr float near = 4.5f; // metres
    return dot.collider && Game::IsBuilt(dot.collider->GetGameObject()) && ReachTo(dot, GetTransform()) < near;
}

// The part of a building that a blow would damage from here, if one has reached it before. Its middle may be out of
// reach.
RaycastHit RaycastManager::FindBattered() const
{
    RaycastHit hit;
    const bool isMet =
        Physics::Raycast(AimRay(GetTransform()), hit, overheadReach, Layers::Visible, Triggers::Ignore) &&
        ShowsHealth(*hit.collider) && ReachesBuilding(hit, GetTransform(), MeleeOrDefaultRayLength());
    return isMet ? hit : RaycastHit();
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

bool RaycastManager::Cast(const Ref<Collider>& target, float length)
{
    if (!target)
    {
        _ray.direction = m_WorldCamera->GetTransform().Forward();
        return Physics::Raycast(_ray, _hitInfo, length, m_LayerMask) && !_meantThing.IsPassedOver(*_hitInfo.collider);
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
    if (target->Raycast(_ray, _hitInfo, m_interactionRayLength))
        return true;
    _hitInfo = {
        .point = bounds.center, .collider = target}; // nothing may be in the middle of what stands about a house
    return UsableThings::IsHouse(*target);
}

// Whether the tool in his hand is for it.
bool RaycastManager::IsWork(const Ref<Collider>& thing) const
{
    return thing && Game::IsForBlows(thing->GetGameObject()) &&
           meleeDamager->Target().SuitsTool(thing->GetGameObject());
}

void RaycastManager::Update()
{
    if (!Camera::Main()) // another one shows where he died
        return Player()->RaycastData.Set(nullptr);
    const RaycastHit dot = FindAtDot();
    const Ref<Collider> aimed = dot.collider && IsInReach(dot) ? dot.collider : nullptr;
    const bool isCreature = aimed && HitZoneManager::IsAlive(*aimed);
    Ref<Collider> target = isCreature ? aimed : FindEnemy();
    const bool isHunting = !target && AimsAtCreature();
    if (!target && !isHunting)
    {
        const Ref<Sundrift::RaycastData> latest = Player()->RaycastData.Value();
        target = _meantThing.Find(
            {.sight = {GetRaycastStartPoint(), m_WorldCamera->GetTransform().Forward()},
             .aimed = aimed,
             .isAtHouse = IsAtHouse(dot),
             .latest = latest ? latest->HitInfo().collider : nullptr,
             .hands = m_interactionRayLength,
             .tool = WorkReach(),
             .radius = m_interactionRadius,
             .layers = m_LayerMask,
             .blows = &meleeDamager->Target()});
        if (const Ref<Collider> thing = _lastStep ? _lastStep->Thing() : nullptr;
            thing && !IsWork(target)) // a blow at it falls
            target = thing;
    }
    _ray.origin = GetRaycastStartPoint();
    const float farthest = std::max(m_interactionRayLength, MeleeOrDefaultRayLength()) + overhead;
    const bool isInReach = !isHunting && Cast(target, target == aimed ? overheadReach + overhead : farthest) &&
                           IsInReach(_hitInfo, UsableThings::toHouse) &&
                           !meleeDamager->Target().IsOnlyInTheWay(*_hitInfo.collider);
    // Whoever takes a wall down sees its health, not the door beside it.
    const bool isAside = isInReach && target != aimed && meleeDamager->IsTakingDownHouse() &&
                         Game::OffersItself(_hitInfo.collider->GetGameObject());
    const RaycastHit battered = isHunting || (isInReach && !isAside) ? RaycastHit() : FindBattered();
    if (battered.collider)
    {
        _hitInfo = battered;
        _ray = AimRay(GetTransform());
    }
    if (isInReach || battered.collider)
    {
        _raycastData->SetData(_hitInfo, _ray);
        Player()->RaycastData.SetForce(_raycastData.get());
    }
    else
        Player()->RaycastData.Set(nullptr);
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    if (const Ref<GameObject> foe = Foe())
        return UpdateOutline(foe->GetComponent<IOutlineTarget>());
    const Ref<GameObject> seen = look ? look->HitObject() : nullptr;
    const Ref<IOutlineTarget> wall = !seen || Game::IsBuilt(*seen) ? FindWallToStrike() : nullptr;
    UpdateOutline(wall || !seen ? wall : seen->GetComponent<IOutlineTarget>());
}

// The part of his house that a click would damage, or none. Bare hands only mean one that they have struck before.
Ref<IOutlineTarget> RaycastManager::FindWallToStrike() const
{
    const Ref<GameObject> wall = FindStruckBuilding(GetTransform(), meleeDamager->Reach().length);
    const bool isMeant = wall && (_weaponInteractor->WeaponEquiped() || IsBattered(*wall)) &&
                         Core::Model<Game::Models::PressDispatcher>()->WouldStrike();
    return isMeant ? wall->GetComponentInParent<IOutlineTarget>() : nullptr;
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
