#include "control/combat/ranged/Projectiles.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/ranged/LineOfFire.h"
#include "control/combat/ranged/SurfaceDatabase.h"
#include "control/look/HitZoneManager.h"
#include "control/player/PlayerEventHandler.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "creatures/Outfit.h"
#include "engine/audio/AudioSource.h"
#include "engine/camera/Camera.h"
#include "engine/camera/Cameras.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioUtils.h"
#include "world/environment/CoreEnvironmentModel.h"

REGISTER_TYPE(ProjectileDamager)
REGISTER_TYPE(ArrowProjectile)

namespace
{
Ref<IDamageable> FindDamageable(const GameObject& hit)
{
    if (const Ref<IDamageable> damageable = hit.GetComponentInParent<IDamageable>())
        return damageable;
    if (!hit.GetComponentInParent<IHealth>())
        return {};
    // Some creatures have their IDamageable on an object beside the one that is hit.
    const Ref<Transform> parent = hit.GetTransform().Parent();
    return (parent ? parent->GetGameObject() : hit).GetComponentInChildren<IDamageable>();
}

// What the player's shots hurt: none of his own things.
Ref<IDamageable> FindVictim(const GameObject& hit)
{
    const Ref<IDamageable> damageable = FindDamageable(hit);
    return damageable && !IsPlayersOwn(hit) ? damageable : nullptr;
}
} // namespace

void ArrowProjectile::Awake()
{
    _rigidbody = GetComponent<Rigidbody>();
    _collider = GetComponent<Collider>();
    _madeAt = Time::Now();
}

void ArrowProjectile::Fire()
{
    FixedUpdate();
    _rigidbody->AddForce(GetTransform().Forward() * MULTIPLIER, ForceMode::Impulse);
    Cameras::Current().Shake(Camera::Main()->GetTransform().Forward() * _kick, 0.2f);
}

// It meets what the line of fire shows, so that the player hits what he aims at. Contacts only add what moves into it:
// they tell nothing of a head that reaches out of a creature's collider, and too much where it passes an edge closely.
void ArrowProjectile::FixedUpdate()
{
    if (_isStuck)
        return;
    _flight = {GetTransform().TransformPoint(_collider->Center()), GetTransform().Forward()};
    RaycastHit hit;
    const float step = glm::length(_rigidbody->Velocity()) * Time::FixedDeltaTime();
    if (!FindInLineOfFire(_flight, step, hit) || Ignores(*hit.collider))
        return;
    Stick(hit); // first, as the hit may be the creature's end
    if (const auto damager = GetComponent<ProjectileDamager>())
        damager->Hurt(hit.collider->GetGameObject());
}

void ArrowProjectile::Update()
{
    if (Time::Now() - _madeAt >= lifeSeconds)
        Destroy(GetGameObject());
    if (_isStuck)
        return;
    if (const Vector3 velocity = _rigidbody->Velocity(); Math::SqrMagnitude(velocity) >= 1e-10f)
        GetTransform().SetRotation(Math::LookRotation(velocity));
}

// The object that the arrow sticks in may be used again elsewhere, and must not bring the arrow with it.
void ArrowProjectile::OnDisable()
{
    if (_isStuck)
        Destroy(GetGameObject());
}

void ArrowProjectile::OnCollisionEnter(const Collision& collision)
{
    if (_isStuck || Ignores(*collision.collider))
        return;
    // By now the arrow has begun to slide along or bounce off, so the way that it came tells where it hit.
    RaycastHit hit;
    if (!collision.collider->Raycast(_flight, hit))
        hit.point = _flight.origin;
    hit.collider = collision.collider;
    Stick(hit);
}

void ArrowProjectile::Knock(const RaycastHit& hit) const
{
    constexpr float seaLevel = -0.1f; // the sea covers what lies deeper
    const Ref<Sundrift::SurfaceDatabase> surfaces = Sundrift::GameController::SurfaceDatabase();
    const auto play = [&](Sundrift::SurfaceData& surface)
    {
        surface.PlaySound(
            ItemSelectionMethod::RandomlyButExcludeLast, Sundrift::SoundType::ArrowPenetration, 1,
            GetComponent<AudioSource>());
    };
    if (hit.point.y < seaLevel && Core::Model<Game::Models::CoreEnvironmentModel>()->WaterActive)
        play(*surfaces->GetWaterSurfaceData());
    else if (const auto sounds = hit.collider->GetComponent<Game::AudioIdentifier>())
        sounds->PlayAny(hit.point);
    else
        play(surfaces->GetSurfaceData(hit));
}

bool ArrowProjectile::Ignores(const Collider& thing) const
{
    return Layers::Contains(_ignoreLayers, thing.GetGameObject().Layer());
}

void ArrowProjectile::Stick(const RaycastHit& hit)
{
    _isStuck = true;
    _rigidbody->SetConstraints(BodyConstraints::FreezeAll);
    if (!StickInFigure(*hit.collider))
        StickAt(hit.point, hit.collider->GetTransform());
    _collider->SetEnabled(false);
    if (!FindVictim(hit.collider->GetGameObject())) // whom it hurts cries out instead
        Knock(hit);
}

// A creature's collider is wider than its flanks, and stands still while the creature moves its limbs or falls. So the
// arrow sticks in the part that it would meet, or if it would pass the creature closely, in the middle.
bool ArrowProjectile::StickInFigure(const Collider& creature)
{
    const auto figure = creature.GetComponent<IHitReciver>()
                            ? creature.GetGameObject().GetComponentInChildren<Game::FigureOutfit>()
                            : nullptr;
    if (!figure)
        return false;
    const Vector3 toMiddle = Math::Normalize(creature.GetBounds().center - _flight.origin);
    for (const Ray& way : {_flight, Ray(_flight.origin, toMiddle)})
        if (const auto touch = figure->Raycast(way))
        {
            StickAt(way.At(touch->distance), *touch->joint);
            return true;
        }
    return false;
}

void ArrowProjectile::StickAt(const Vector3& point, Transform& thing)
{
    const Quaternion rotation = Math::LookRotation(_flight.direction);
    GetTransform().SetPositionAndRotation(point - rotation * _collider->Center(), rotation);
    GetTransform().SetParent(thing);
}

void ArrowProjectile::Describe(Fields& fields)
{
    fields("_ignoreLayers", _ignoreLayers);
    fields("_kick", _kick);
}

namespace
{
// While this exists, objects that are hit can tell that the player has shot them.
class PlayerShot
{
public:
    explicit PlayerShot(Ref<Sundrift::PlayerEventHandler> player) : _player(std::move(player)) { Set(true); }
    ~PlayerShot() { Set(false); }
    PlayerShot(const PlayerShot&) = delete;
    PlayerShot& operator=(const PlayerShot&) = delete;

private:
    void Set(bool isShooting) const
    {
        if (_player)
            _player->PlayerShootSomething = isShooting;
    }
    Ref<Sundrift::PlayerEventHandler> _player;
};
} // namespace

void ProjectileDamager::OnCollisionEnter(const Collision& collision)
{
    // One shot can touch several things at once. Only the one in which it sticks is hurt.
    if (const auto arrow = GetComponent<ArrowProjectile>(); !arrow || !arrow->IsStuck())
        Hurt(collision.collider->GetGameObject());
}

void ProjectileDamager::Hurt(const GameObject& object)
{
    Log::Info(object.Name());
    const Ref<IDamageable> victim = FindVictim(object);
    if (!victim)
        return;
    const PlayerShot shot(from ? from->GetComponent<Sundrift::PlayerEventHandler>() : nullptr);
    victim->Damage(damage, from);
}
