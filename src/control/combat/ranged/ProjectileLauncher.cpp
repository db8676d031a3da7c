#include "control/combat/ranged/ProjectileLauncher.h"

#include "control/combat/ranged/Loopholes.h"
#include "control/combat/ranged/Projectiles.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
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
        Instantiate(request.projectile, _fireTransform->Position(), Math::LookRotation(direction));
    const Ref<GameObject> shooter = Core::Model<Sundrift::PlayerEventHandler>()->GetGameObject();
    Place(*projectile, *shooter);
    if (const auto damager = projectile->GetComponent<ProjectileDamager>())
    {
        damager->damage = request.damage;
        damager->from = shooter;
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
    const float reach = MAX_DISTANCE - distance;
    std::array<RaycastHit, 16> hits;
    const std::size_t count = Physics::RaycastAll(ray, hits, reach, Layers::Visible, Triggers::Ignore);
    for (const RaycastHit& hit : std::span(hits).first(count))
        if (!Loopholes::LetPass(*hit.collider, ray))
            return hit.point;
    return ray.At(reach);
}

// Lets it fly through the openings on its way. It starts a step ahead of the muzzle, unless something stands so close
// that its point would already be in it or behind it.
void ProjectileLauncher::Place(const GameObject& projectile, const GameObject& shooter) const
{
    constexpr float step = 1, radius = 0.05f;
    const Ray way{_fireTransform->Position(), _fireTransform->Forward()};
    const Ref<Collider> point = projectile.GetComponent<Collider>();
    const float length = point ? point->Center().z : 0;
    if (const Ref<Collider> body = shooter.GetComponent<Collider>(); body && point)
        Physics::IgnoreCollision(*body, *point); // before a near wall it starts inside the player
    float free = step + length + radius;
    std::array<RaycastHit, 16> hits;
    const std::size_t count = Physics::RaycastAll(way, hits, MAX_DISTANCE, Layers::Visible, Triggers::Ignore);
    for (const RaycastHit& hit : std::span(hits).first(count))
        if (!Loopholes::LetPass(*hit.collider, way))
            free = std::min(free, hit.distance);
        else if (point)
            Physics::IgnoreCollision(*hit.collider, *point);
    projectile.GetTransform().SetPosition(way.At(free - length - radius));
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
