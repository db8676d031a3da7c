/*
 * Chooses one target in each frame and passes it on to the event hub, the outline and the weapon.
 * Update casts the aim ray, then tries a living creature at the dot, the nearest enemy in the
 * melee reach, the thing that MeantThings puts first, and at last the collider at the dot. The
 * result goes into the shared _raycastData, which CanUseWeapon reads back through the hub, so the
 * hub must be set before it is called.
 */
#include "control/look/RaycastManager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/look/AimRay.h"
#include "control/look/HitZoneManager.h"
#include "control/look/MeantThings.h"
#include "control/look/OutlineManager.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "ui/cinematic/CinematicModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/Remark.h"
#include "world/mineables/MineableObject.h"

REGISTER_TYPE(RaycastManager, Order::LookRay)

void RaycastManager::OnEnable()
{
    _weaponInteractor = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _things = GetComponent<MeantThings>();
    _cinematicModel = Core::Model<Game::Models::CinematicModel>();
    _playerHealthModel = Core::Model<Game::Models::PlayerHealthModel>();
}

float RaycastManager::MeleeOrDefaultRayLength() const
{
    // The weapon's own length counts only while one is equipped. Bare hands reach as far as they
    // do for using things.
    return _weaponInteractor && _weaponInteractor->WeaponEquiped() ? _weaponInteractor->HitZoneLength()
                                                                   : m_interactionRayLength;
}

Ref<Collider> RaycastManager::FindEnemy() const
{
    Ref<Collider> nearest;
    float nearestDistance = Physics::Endless;
    for (const Ref<Collider>& target : meleeDamager->Reach().Found())
    {
        if (!target || !target->GetComponent<IEnemyDamageReciver>())
            continue;
        const Vector3 way = target->GetTransform().Position() - GetTransform().Position();
        // Squared distances are enough to compare, and save the root: 2 metres count as 4, 3
        // metres as 9.
        if (const float distance = glm::dot(way, way); distance < nearestDistance)
        {
            nearest = target;
            nearestDistance = distance;
        }
    }
    return nearest;
}

void RaycastManager::Update()
{
    if (!Camera::Main()) // another one shows where he died
        return Player()->RaycastData.Set(nullptr);
    constexpr float farthest = 6;   // metres; beyond them he means nothing
    constexpr float toSpare = 0.6f; // metres; few people walk up to a tree as closely as the blade needs
    const Ray sight = AimRay(GetTransform());
    RaycastHit hit;
    if (!Physics::Raycast(sight, hit, farthest, Layers::Visible, Triggers::Ignore))
        hit = {};
    _things->hands = m_interactionRayLength;
    // Bare hands with the default length of 1.5 give 1.5 + 0.6 = 2.1 metres. These three values
    // are renewed before Find, as the weapon in hand may have changed since the last frame.
    _things->tool = MeleeOrDefaultRayLength() + toSpare;
    _things->work = meleeDamager->ExtractionSettings();
    _things->Find(sight, hit);
    // A creature right at the dot wins over a nearer enemy beside it.
    const bool isAtCreature = hit.collider && HitZoneManager::IsAlive(*hit.collider) && hit.distance <= _things->tool;
    Ref<Collider> target = isAtCreature ? hit.collider : FindEnemy();
    const MeantThings::Thing* const meant = target ? nullptr : _things->InReach();
    if (meant)
        target = meant->part;
    // The last resort goes without the spare length: with bare hands, a wall 1.8 metres away is
    // within the 2.1 of tool, but beyond the 1.5 that count here.
    if (!target && hit.collider && hit.distance <= MeleeOrDefaultRayLength() &&
        (Layers::Contains(m_LayerMask, hit.collider->GetGameObject().Layer()) ||
         Game::IsBuilt(hit.collider->GetGameObject())))
        target = hit.collider;
    if (target)
    {
        // The ray struck something else or nothing, so a hit is made up for the target. Only its
        // point and collider are filled in; if the dot is on the target, the real hit stays.
        if (hit.collider != target)
            hit = {.point = meant ? meant->place : target->GetBounds().center, .collider = target};
        _raycastData->SetData(hit, sight);
        Player()->RaycastData.SetForce(_raycastData.get());
    }
    else
        Player()->RaycastData.Set(nullptr);
    UpdateOutline(target ? target->GetComponent<IOutlineTarget>() : nullptr);
    Player()->CanUseWeapon = CanUseWeapon();
}

void RaycastManager::UpdateOutline(const Ref<IOutlineTarget>& target)
{
    const bool canUseIt = !_cinematicModel->CinematicStarted() && !_playerHealthModel->IsDead();
    m_outlineManager->SetOutline(canUseIt ? target : nullptr);
}

// An enemy in front of a house or a chest can be struck there.
bool RaycastManager::ReachesCreature() const
{
    return std::ranges::any_of(
        meleeDamager->Reach().Found(),
        [](const Ref<Collider>& target) { return target && HitZoneManager::IsAlive(*target); });
}

bool RaycastManager::CanUseWeapon()
{
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    // With no target a blow may go into the air, and a creature in reach outweighs even a usable
    // thing that is looked at.
    if (!object || ReachesCreature())
        return true;
    if (look->ObjectIsInteractable())
        return false;
    return object->GetComponent<IDamageable>() || object->GetComponent<Sundrift::MineableObject>() ||
           object->GetComponent<Game::Remark>(); // a vain blow is answered
}

void RaycastManager::Describe(Fields& fields)
{
    fields("m_interactionRayLength", m_interactionRayLength);
    fields("m_LayerMask", m_LayerMask);
    fields("m_outlineManager", m_outlineManager);
    fields("meleeDamager", meleeDamager);
}
