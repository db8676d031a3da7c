#include "control/look/RaycastManager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/OutlineManager.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/kraken/KrakenParts.h"
#include "engine/camera/Camera.h"
#include "engine/math/Cut.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "items/world/ItemPickup.h"
#include "ui/cinematic/CinematicModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/mineables/MineableObject.h"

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
REGISTER_TYPE(HitZoneManager)

void HitZoneManager::RegisterObjectGlobal(const Ref<IHitReciver>& receiver)
{
    if (std::ranges::find(_allSpectateObjects, receiver) != _allSpectateObjects.end())
        return;
    _allSpectateObjects.push_back(receiver);
    onRegister(receiver);
}

void HitZoneManager::UnregisterObjectGlobal(const Ref<IHitReciver>& receiver)
{
    if (std::erase(_allSpectateObjects, receiver) > 0)
        onUnregister(receiver);
}

bool HitZoneManager::IsAlive(const Component& target)
{
    const Ref<IHealth> health = target.GetComponent<IHitReciver>() ? target.GetComponent<IHealth>()
                                : target.GetComponent<Game::AI::Behaviours::Kraken::DamageTransmitter>()
                                    ? target.GetGameObject().GetComponentInParent<IHealth>()
                                    : nullptr;
    return health && !health->IsDead();
}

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

// The point of the camera's line of sight that is level with the player, so that nothing between them is hit. The
// camera looks over a shoulder, but the player reaches for things straight ahead.
Vector3 RaycastManager::GetRaycastStartPoint() const
{
    const Transform& camera = m_WorldCamera->GetTransform();
    const Vector3 way = GetTransform().Position() + Math::Up - camera.Position();
    return camera.Position() + camera.Forward() * glm::dot(way, camera.Forward()) +
           camera.Right() * glm::dot(way, camera.Right());
}

// Whether the player can use or strike what was hit. A tool's reach counts from his body, as he bends down and
// stretches: the line of sight passes above him, the higher the steeper he looks down.
bool RaycastManager::IsInReach(const RaycastHit& hit) const
{
    const Ref<InteractableObject> usable = hit.collider->GetComponent<InteractableObject>();
    if (usable && usable->IsEnabled())
        return hit.distance <= m_interactionRayLength;
    constexpr float lowest = 0.5f, highest = 1.8f; // metres above the ground
    Vector3 body = GetTransform().Position();
    body.y = Math::Clamp(hit.point.y, body.y + lowest, body.y + highest);
    const float tool = MeleeOrDefaultRayLength();
    const float reach = IsForHands(hit.collider->GetGameObject()) ? std::max(tool, m_interactionRayLength) : tool;
    return Math::Distance(hit.point, body) <= reach;
}

Ref<Collider> RaycastManager::FindAimed() const
{
    RaycastHit hit;
    const bool isHit = Physics::Raycast(
        AimRay(GetTransform()), hit, MeleeOrDefaultRayLength() + overhead, Layers::Visible, Triggers::Ignore);
    return isHit && IsInReach(hit) ? hit.collider : nullptr;
}

Ref<Collider> RaycastManager::FindEnemy() const
{
    Ref<Collider> nearest;
    float nearestDistance = Physics::Endless;
    for (const Ref<Collider>& target : meleeDamager->TargetColliders())
    {
        if (!target || !target->GetComponent<IEnemyDamageReciver>())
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

Ref<Collider> RaycastManager::FindInteractable()
{
    const Vector3 forward = m_WorldCamera->GetTransform().Forward();
    const Vector3 from = GetRaycastStartPoint() + forward * m_interactionRadius;
    const Vector3 to = from + forward * (m_interactionRayLength - 2 * m_interactionRadius);
    const std::size_t count = Physics::OverlapCapsule(from, to, m_interactionRadius, _targetColliders, m_LayerMask);

    Ref<Collider> best;
    float bestAngle = Physics::Endless;
    for (const Ref<Collider>& target : std::span(_targetColliders.data(), count))
    {
        if (target->GetComponent<IEnemyDamageReciver>())
            continue;
        if (const float angle = Math::Angle(forward, target->GetTransform().Position() - from); angle < bestAngle)
        {
            best = target;
            bestAngle = angle;
        }
    }
    const auto near = std::span(_targetColliders.data(), count);
    const Ref<Collider> loot = best ? LootBefore(*best, near) : nullptr;
    return loot || !best ? loot : UsablePart(best, near);
}

namespace
{
// Whether the sight meets what shows of the loot before anything solid.
bool IsAimedAt(const Game::ItemPickup& loot, const Ray& sight)
{
    constexpr float shake = 0.05f; // metres, as bags are small
    const auto isMet = [&](const Ref<Renderer>& part)
    {
        const Bounds bounds = part->GetBounds();
        const auto touch = Cut({bounds.center, bounds.extents + shake}, sight);
        return touch && !Physics::Raycast(sight, touch->first, Layers::Visible, Triggers::Ignore);
    };
    return std::ranges::any_of(loot.GetGameObject().GetComponentsInChildren<Renderer>(), isMet);
}
} // namespace

// Loot that the player means rather than the thing, which is larger and stands nearer to the middle of the view. He
// can't look at what lies at his feet before his own things: he means it when he looks down as far as he can.
Ref<Collider> RaycastManager::LootBefore(const Collider& thing, std::span<const Ref<Collider>> near) const
{
    constexpr float steepest = -0.78f;
    if (thing.GetComponent<Game::ItemPickup>())
        return {};
    const Ray sight = AimRay(GetTransform());
    const Vector3 chest = GetTransform().Position() + Math::Up;
    const bool looksDown = sight.direction.y < steepest && IsPlayersOwn(thing.GetGameObject());
    for (const Ref<Collider>& part : near)
    {
        const auto loot = part->GetComponent<Game::ItemPickup>();
        if (!loot)
            continue;
        const Vector3 way = part->GetBounds().center - chest;
        const bool isAtFeet =
            looksDown && glm::dot(way, sight.direction * Vector3(1, 0, 1)) > 0 &&
            !Physics::Raycast({chest, way}, glm::length(way) - Game::bagRadius, Layers::Visible, Triggers::Ignore);
        if (isAtFeet || IsAimedAt(*loot, sight))
            return part;
    }
    return {};
}

// A gate's leaf hangs in its frame, and both have their origin at the foot of the gate. A player who looks at the leaf,
// or through the open gate, means the part that can be used.
Ref<Collider> RaycastManager::UsablePart(const Ref<Collider>& whole, std::span<const Ref<Collider>> near) const
{
    const auto isUsable = [](const Ref<Collider>& part) { return bool(part->GetComponent<InteractableObject>()); };
    if (isUsable(whole))
        return whole;
    const Ray sight{GetRaycastStartPoint(), m_WorldCamera->GetTransform().Forward()};
    Ref<Collider> aimed, usable;
    float nearest = m_interactionRayLength;
    RaycastHit hit;
    for (const Ref<Collider>& part : near)
    {
        if (!part->GetTransform().IsChildOf(whole->GetTransform()))
            continue;
        if (isUsable(part))
            usable = part;
        if (part->Raycast(sight, hit, nearest))
        {
            aimed = part;
            nearest = hit.distance;
        }
    }
    const Ref<Collider>& meant = aimed ? aimed : usable;
    return meant && isUsable(meant) ? meant : whole;
}

// Whether something else is meant, as it stands in the middle of the view before the thing: what can be used, or a tree
// or rock before the player's own wall or box.
bool RaycastManager::IsHidden(const Collider& thing, const Ref<Collider>& aimed) const
{
    const auto isBefore = [&]
    {
        const Ref<InteractableObject> usable = aimed->GetComponent<InteractableObject>();
        return (usable && usable->IsEnabled()) ||
               (aimed->GetComponent<Sundrift::MineableObject>() && IsPlayersOwn(thing.GetGameObject()));
    };
    if (!aimed || aimed.Get() == &thing || !isBefore())
        return false;
    const Ray sight = AimRay(GetTransform());
    const auto distance = [&](const Collider& collider) // on the ground
    {
        RaycastHit hit;
        const Vector3 place = collider.Raycast(sight, hit) ? hit.point : collider.GetBounds().center;
        return glm::dot(place - sight.origin, sight.direction * Vector3(1, 0, 1));
    };
    return distance(thing) > distance(*aimed);
}

bool RaycastManager::Cast(const Ref<Collider>& target, float length)
{
    if (!target)
    {
        _ray.direction = m_WorldCamera->GetTransform().Forward();
        return Physics::Raycast(_ray, _hitInfo, length, m_LayerMask);
    }
    const Vector3 way = target->GetBounds().center - _ray.origin;
    _ray.direction = way == Vector3() ? way : glm::normalize(way);
    if (target->Raycast(_ray, _hitInfo, length))
        return true;
    _ray.origin -= _ray.direction * m_interactionRayLength; // the player may stand inside it
    return target->Raycast(_ray, _hitInfo, m_interactionRayLength);
}

void RaycastManager::Update()
{
    const Ref<Collider> aimed = FindAimed();
    const bool isCreature = aimed && HitZoneManager::IsAlive(*aimed);
    Ref<Collider> target = isCreature ? aimed : FindEnemy();
    if (!target)
    {
        target = FindInteractable();
        if (target && IsHidden(*target, aimed))
            target = aimed;
    }
    _ray.origin = GetRaycastStartPoint();
    if (Cast(target, std::max(m_interactionRayLength, MeleeOrDefaultRayLength()) + overhead) && IsInReach(_hitInfo))
    {
        _raycastData->SetData(_hitInfo, _ray);
        Player()->RaycastData.SetForce(_raycastData.get());
        UpdateOutline(_hitInfo.collider->GetComponent<IOutlineTarget>());
    }
    else
    {
        Player()->RaycastData.Set(nullptr);
        UpdateOutline(nullptr);
    }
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
