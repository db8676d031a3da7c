#include "control/combat/ranged/ProjectileLauncher.h"

#include "control/combat/ranged/Projectiles.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/SavableItem.h"
#include "ui/audio/AudioSystem.h"

using Game::SavableItem;

REGISTER_TYPE(IProjectileLauncher)
REGISTER_TYPE(ProjectileLauncher)

LaunchProjectileResponse ProjectileLauncher::Launch(const LaunchProjectileRequest& request)
{
    if (!_canShoot)
        return {};
    _canShoot = false;
    _shotAt = Time::Now();
    _weapon = Core::Model<Game::Models::HotBarModel>()->EquipCell().Item();

    const Vector3 direction = Math::Normalize(FindTarget() - _aimFollow->Position());
    _fireTransform->SetRotation(Math::LookRotation(direction)); // otherwise shots narrowly miss near targets
    const Ref<GameObject> projectile =
        Instantiate(request.projectile, StartOf(direction), Math::LookRotation(direction));
    if (const auto damager = projectile->GetComponent<ProjectileDamager>())
    {
        damager->damage = request.damage;
        damager->from = Core::Model<Sundrift::PlayerEventHandler>()->GetGameObject();
    }
    if (const auto arrow = projectile->GetComponent<ArrowProjectile>())
        arrow->Fire();
    return {.Success = true};
}

Vector3 ProjectileLauncher::FindTarget() const
{
    // The ray starts beside the player: things between the player and the camera are no targets.
    Ray ray = Camera::Main()->ViewportRay({0.5f, 0.5f});
    const float distance = std::max(glm::dot(_aimFollow->Position() - ray.origin, ray.direction), 0.0f);
    ray.origin = ray.At(distance);
    RaycastHit hit;
    const float reach = MAX_DISTANCE - distance;
    return Physics::Raycast(ray, hit, reach, Layers::Visible, Triggers::Ignore) ? hit.point : ray.At(reach);
}

// A step ahead of the muzzle, unless something stands closer than that.
Vector3 ProjectileLauncher::StartOf(const Vector3& direction) const
{
    constexpr float step = 1, projectileRadius = 0.05f;
    RaycastHit hit;
    const Ray ray{_fireTransform->Position(), _fireTransform->Forward()};
    if (!Physics::SphereCast(ray, projectileRadius, hit, step, Layers::Visible, Triggers::Ignore))
        return ray.At(step);
    return ray.At(hit.distance) - direction * projectileRadius;
}

void ProjectileLauncher::Update()
{
    if (!_canShoot && Time::Now() - _shotAt >= shotSeconds)
        EndShot();
}

void ProjectileLauncher::OnDisable()
{
    if (!_canShoot)
        EndShot();
}

void ProjectileLauncher::EndShot()
{
    _canShoot = true;
    DecreaseDurability();
}

void ProjectileLauncher::DecreaseDurability()
{
    const Ref<SavableItem> weapon = std::exchange(_weapon, nullptr);
    Game::ItemProperty::Value* const durability = weapon ? weapon->GetProperty(DURABILITY) : nullptr;
    if (!durability)
        return;
    durability->Float.Current -= 1;
    if (durability->Float.Current <= 0)
        Game::AudioSystem::Instance()->PlayOnce(_audioBroken, GetTransform().Position());
    weapon->SetProperty(*durability);
}

void ProjectileLauncher::Describe(Fields& fields)
{
    fields("_fireTransform", _fireTransform);
    fields("_aimFollow", _aimFollow);
    fields("_audioBroken", _audioBroken);
}
