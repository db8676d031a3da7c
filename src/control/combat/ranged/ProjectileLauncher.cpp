#include "control/combat/ranged/ProjectileLauncher.h"

#include "control/combat/ranged/DrawnShot.h"
#include "control/combat/ranged/LineOfFire.h"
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

    const Ray way = FindWay();
    const Ref<GameObject> projectile = Instantiate(request.projectile, way.origin, Math::LookRotation(way.direction));
    const Ref<GameObject> shooter = Core::Model<Sundrift::PlayerEventHandler>()->GetGameObject();
    Place(*projectile, *shooter, way);
    if (const auto drawn = projectile->GetComponentInChildren<DrawnShot>())
    {
        RaycastHit hit;
        const bool isHit = FindInLineOfFire(way, MAX_DISTANCE, hit);
        drawn->Begin(request.weapon, way, isHit ? hit.distance : MAX_DISTANCE);
    }
    if (const auto damager = projectile->GetComponent<ProjectileDamager>())
    {
        damager->damage = request.damage;
        damager->from = shooter;
    }
    if (const auto arrow = projectile->GetComponent<ArrowProjectile>())
        arrow->Fire();
    return {.Success = true};
}

// The shot flies along the line of sight, past everything that the player sees past. If a wall is between him and that
// line, it flies from the muzzle to what he sees.
Ray ProjectileLauncher::FindWay() const
{
    // The line starts beside the player: things between the player and the camera are no targets.
    Ray sight = Camera::Main()->ViewportRay({0.5f, 0.5f});
    sight.origin = sight.At(std::max(glm::dot(_aimFollow->Position() - sight.origin, sight.direction), 0.0f));
    const Vector3 muzzle = _fireTransform->Position(), aside = sight.origin - muzzle;
    if (!Physics::Raycast({muzzle, aside}, glm::length(aside), Layers::Visible, Triggers::Ignore))
        return sight;
    RaycastHit hit;
    const Vector3 target = FindInLineOfFire(sight, MAX_DISTANCE, hit) ? hit.point : sight.At(MAX_DISTANCE);
    return {muzzle, Math::Normalize(target - muzzle)};
}

// Lets it fly through the openings on its way. It starts a step ahead of the player, unless something stands so close
// that its point would already be in it or behind it.
void ProjectileLauncher::Place(const GameObject& projectile, const GameObject& shooter, const Ray& way) const
{
    constexpr float step = 1, radius = 0.05f;
    const Ref<Collider> point = projectile.GetComponent<Collider>();
    const float length = point ? point->Center().z : 0;
    if (const Ref<Collider> body = shooter.GetComponent<Collider>(); body && point)
        Physics::IgnoreCollision(*body, *point); // before a near wall it starts inside the player
    std::array<RaycastHit, 16> hits;
    const std::size_t count = Physics::RaycastAll(way, hits, MAX_DISTANCE, Layers::Visible, Triggers::Ignore);
    for (const RaycastHit& hit : std::span(hits).first(count))
        if (point && Loopholes::LetPass(*hit.collider, way))
            Physics::IgnoreCollision(*hit.collider, *point);
    RaycastHit hit;
    const float free = step + length + radius;
    const float start = FindInLineOfFire(way, free, hit) ? hit.distance : free;
    projectile.GetTransform().SetPosition(way.At(start - length - radius));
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
