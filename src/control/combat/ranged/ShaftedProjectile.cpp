/*
 * Flies a projectile by its velocity and finds its hit with a ray cast ahead in each physics step,
 * while its own collider is off. Awake must run before Launch, which uses the body that Awake
 * fetches. FixedUpdate waits for a hit that counts, sets m_Done, and then hands over to Stick or
 * just plays a sound. Stick hangs the projectile on what it hit and calls Hurt if that takes
 * damage, else it pushes it. Update and OnDisable end its life.
 */
#include "control/combat/ranged/ShaftedProjectile.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/ranged/Loopholes.h"
#include "core/ModelsSystem.h"
#include "creatures/damage/CreatureDamageReceiver.h"
#include "creatures/enemies/EnemyContext.h"
#include "creatures/Target.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioUtils.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

namespace Sundrift
{
using Game::Target;

REGISTER_TYPE(HitBox)
REGISTER_TYPE(ShaftedProjectile)

void ShaftedProjectile::Awake()
{
    m_Collider = GetComponent<Collider>();
    m_Rigidbody = GetComponent<Rigidbody>();
    // The ray in FixedUpdate finds the hits, so the collider stays off in flight and is switched
    // on after the hit.
    m_Collider->SetEnabled(false);
    _madeAt = Time::Now();
}

void ShaftedProjectile::Launch(const Ref<Target>& targetThatLaunched, float kickback)
{
    m_kickback = kickback;
    if (std::exchange(m_Launched, true))
        return Log::Warning("Already launched this projectile!");
    // The direction is read once, here, so the projectile must already be turned the right way.
    m_Rigidbody->SetVelocity(GetTransform().Forward() * m_LaunchSpeed);
    _from = targetThatLaunched;
}

float ShaftedProjectile::MaxDamage() const
{
    // Without a config, the flag alone changes nothing and m_MaxDamage counts.
    return m_useConfig && m_config ? m_config->AttackDamage() : m_MaxDamage;
}

bool ShaftedProjectile::IsCanHitTarget(const RaycastHit& hit) const
{
    const GameObject& object = hit.collider->GetGameObject();
    switch (owner)
    {
    case ProjectileOwner::Player:
        return !IsPlayersOwn(object);
    case ProjectileOwner::Enemy:
        return !object.GetComponentInParent<Game::AI::Behaviours::CreatureDamageReceiver>();
    }
    return true;
}

void ShaftedProjectile::FixedUpdate()
{
    if (m_Done)
        return;
    // The ray must reach further than one step of flight, or thin things are passed between two
    // rays. At the default speed of 50, a step of 0.02 seconds would cover 1 metre, within the
    // default reach of 2.
    const Ray ahead(GetTransform().Position(), GetTransform().Forward());
    std::array<RaycastHit, 8> hits;
    const auto found = std::span(hits).first(Physics::RaycastAll(ahead, hits, m_MaxDistance, m_Mask, Triggers::Ignore));
    const auto stop = std::ranges::find_if(
        found, [&](const RaycastHit& thing) { return !Loopholes::LetPass(*thing.collider, ahead); });
    // A refused target leaves m_Done unset, so the projectile flies on and looks again in the next
    // step. What lies behind that target isn't considered in this one.
    if (stop == found.end() || !IsCanHitTarget(*stop))
        return;
    const RaycastHit& hit = *stop;
    // Read before Stick, which sets the velocity to zero.
    const float speed = glm::length(m_Rigidbody->Velocity());
    const Ref<SurfaceDatabase> surfaces = GameController::SurfaceDatabase();
    // Set before Stick, as damage may switch off the thing that the projectile then hangs on, and
    // OnDisable destroys it only if this is set.
    m_Done = true;
    // With the default threshold of 20, a projectile at 50 sticks and one at 15 only makes its
    // sound. Damage is dealt through Stick alone, so a slow one does none.
    if (speed >= m_PenetrationThreeshold && surfaces)
        Stick(hit, surfaces->GetSurfaceData(hit), speed);
    else
        m_HitAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
    // Made a trigger before it is switched on, so that it doesn't push things as a solid body.
    m_Collider->SetTrigger(true);
    m_Collider->SetEnabled(true);
}

void ShaftedProjectile::Stick(const RaycastHit& hit, SurfaceData& surface, float speed)
{
    const Vector3 forward = GetTransform().Forward();
    GetTransform().SetParent(hit.collider->GetTransform());
    // The root goes in by the offset and the pivot back by as much, 0.2 each by default, so unless
    // the parent is scaled the pivot lies at the point of entry. The model then hangs on the
    // pivot, and Twang swings it about that point.
    GetTransform().SetPosition(hit.point + forward * m_PenetrationOffset);
    m_Pivot->SetLocalPosition({0, 0, -m_PenetrationOffset});
    m_Model->SetParent(m_Pivot);
    const float mass = m_Rigidbody->Mass();
    m_Rigidbody->SetVelocity({});
    m_Rigidbody->SetKinematic(true);
    // One that sticks in the player goes away as he is revived, so he doesn't come back with it in
    // him.
    if (const auto target = hit.collider->GetGameObject().GetComponentInParent<Target>();
        target && target->ID() == TargetID::Player)
        Listen(Core::Model<Game::Models::PlayerDeathModel>()->OnPreRevival, &ShaftedProjectile::Vanish);

    if (hit.collider->GetGameObject().GetComponentInParent<IDamageable>())
        Hurt(hit, speed); // which has sounds of its own
    else
    {
        surface.PlaySound(ItemSelectionMethod::RandomlyButExcludeLast, m_PenetrationType, 1, m_AudioSource);
        // The push is the projectile's momentum: a mass of 0.5 at speed 50 gives 25. The speed has
        // to be the one passed in, as the body's own is zero by now.
        if (const Ref<Rigidbody> body = hit.Body())
            body->AddForceAtPosition(forward * speed * mass, GetTransform().Position(), ForceMode::Impulse);
    }

    // Hurt runs the target's code, which may switch off this projectile or remove the collider, so
    // both are checked again from here on.
    if (IsActiveAndEnabled())
        StartRoutine(Twang());
    if (hit.collider && hit.collider->GetComponent<HitBox>())
        for (const auto& near : Physics::OverlapSphere(GetTransform().Position(), 1.5f, m_Mask))
            if (near->GetComponent<HitBox>())
                Physics::IgnoreCollision(*near, *m_Collider);
    if (hit.collider)
        Physics::IgnoreCollision(*hit.collider, *m_Collider);
}

void ShaftedProjectile::Hurt(const RaycastHit& hit, float speed)
{
    const GameObject& object = hit.collider->GetGameObject();
    const Ref<Target> target = object.GetComponentInParent<Target>();
    // The curve takes the share of speed that was lost. With the defaults, a hit at 30 has lost 1
    // - 30 / 50 = 0.4, which gives 0.75 and so 75 damage.
    float damage = MaxDamage() * m_DamageCurve.Evaluate(1 - speed / m_LaunchSpeed);
    if (owner == ProjectileOwner::Enemy && target)
        damage = Game::EnemiesAttackModificators::GetDamageForTarget(target->ID(), damage);
    targetAccessed = true;
    // The details go on the shooter's HitInfo, not the victim's, and before Damage is called, so
    // that they are up to date while it runs.
    if (const auto info = _from ? _from->GetComponent<Game::HitInfo>() : nullptr)
    {
        info->SetHitPoint(hit.point);
        info->SetHitDirection(GetTransform().Forward());
        info->SetyKickback(m_kickback);
    }
    OnHitSound(hit);
    const bool isPlayer = target && target->ID() == TargetID::Player;
    const Ref<GameObject> from = _from ? Ref(_from->GetGameObject()) : isPlayer ? Shooter : nullptr;
    // Not checked for none: Stick calls Hurt only after it has found an IDamageable here.
    object.GetComponentInParent<IDamageable>()->Damage(damage, from);
    if (!target)
        return;
    // The player's health is in a model, not on his object. It is asked after Damage, so that a
    // deadly hit is seen as one.
    const Ref<IHealth> health = isPlayer ? Core::Model<Game::Models::PlayerHealthModel>()
                                         : target->GetGameObject().GetComponentInParent<IHealth>();
    if (health && health->IsDead())
        OnKillTarget(target);
}

void ShaftedProjectile::OnHitSound(const RaycastHit& hit)
{
    if (const auto sounds = hit.collider->GetComponent<Game::AudioIdentifier>())
        sounds->PlayAny(hit.point);
}

Routine ShaftedProjectile::Twang()
{
    const auto any = [](float x, float y)
    {
        Random& random = Application::Current().GetRandom();
        // Drawn in a statement of its own, as C++ leaves open in which order the arguments of a
        // call are worked out.
        const float pitch = random.Range(-x, x);
        return Math::FromEuler(pitch, random.Range(-y, y), 0);
    };
    const double end = Time::Now() + m_TwangDuration;
    const Quaternion rest = any(m_RandomRotation.x, m_RandomRotation.y);
    float range = m_TwangRange;
    float velocity = 0;
    while (Time::Now() < end)
    {
        // Each frame turns anew from the rest pose, so the random turns don't add up.
        m_Pivot->SetLocalRotation(rest * any(range, range));
        // The time that is left serves as the smoothing time, so the swing fades out by the end.
        range = Math::SmoothDamp(range, 0, velocity, static_cast<float>(end - Time::Now()), Time::DeltaTime());
        co_await NextFrame();
    }
    m_Pivot->SetLocalRotation(rest);
}

void ShaftedProjectile::Update()
{
    // Counted from Awake, not from the launch or the hit, so a stuck projectile goes at the same
    // age as a flying one.
    if (Time::Now() - _madeAt >= _lifeSeconds)
        Vanish();
}

void ShaftedProjectile::Vanish()
{
    Destroy(GetGameObject());
}

// The object that the projectile sticks in may be used again elsewhere, and must not bring the projectile with it.
void ShaftedProjectile::OnDisable()
{
    if (m_Done)
        Destroy(GetGameObject());
}

void ShaftedProjectile::Describe(Fields& fields)
{
    fields("m_Model", m_Model);
    fields("m_Pivot", m_Pivot);
    fields("m_Mask", m_Mask);
    fields("m_MaxDistance", m_MaxDistance);
    fields("m_LaunchSpeed", m_LaunchSpeed);
    fields("m_MaxDamage", m_MaxDamage);
    fields("m_useConfig", m_useConfig);
    fields("m_config", m_config);
    fields("m_DamageCurve", m_DamageCurve);
    fields("m_PenetrationThreeshold", m_PenetrationThreeshold);
    fields("m_PenetrationOffset", m_PenetrationOffset);
    fields("m_RandomRotation", m_RandomRotation);
    fields("m_TwangDuration", m_TwangDuration);
    fields("m_TwangRange", m_TwangRange);
    fields("m_AudioSource", m_AudioSource);
    fields("m_HitAudio", m_HitAudio);
    fields("m_TwangAudio", m_TwangAudio);
    fields("m_PenetrationType", m_PenetrationType);
    fields("owner", owner);
    fields("_lifeSeconds", _lifeSeconds);
}
} // namespace Sundrift
