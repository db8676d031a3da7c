/*
 * Fires shots that arrive at once, by casting rays from the middle of the view. An attack passes
 * the cooldown in TryAttackOnce and becomes one Shoot, or several in a Burst routine. Each Shoot
 * casts its rays, and each ray that meets something goes through Impact, which hurts or pushes the
 * thing and marks the surface. Start must have run before the first attack, because it works out
 * the times between shots from the fire mode.
 */
#include "control/combat/first_person/FPHitscan.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/ranged/SurfaceDatabase.h"
#include "control/combat/WeaponCoolDownModel.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "engine/time/Routine.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "ui/audio/AudioUtils.h"

namespace Sundrift
{
REGISTER_TYPE(FPHitscan)

float RayImpact::GetDamageAtDistance(float distance, float maxDistance) const
{
    // The curve takes the share of the longest distance. With the default values a hit at 120 of
    // 150 metres has the share 0.8, where the curve gives 0.5, so 15 becomes 7.5. At the full
    // distance nothing is left.
    return m_MaxDamage * m_DistanceCurve.Evaluate(distance / maxDistance);
}

float RayImpact::GetImpulseAtDistance(float distance, float maxDistance) const
{
    return m_MaxImpulse * m_DistanceCurve.Evaluate(distance / maxDistance);
}

void RayImpact::Describe(Fields& fields)
{
    fields("m_MaxDamage", m_MaxDamage);
    fields("m_MaxImpulse", m_MaxImpulse);
    fields("m_DistanceCurve", m_DistanceCurve);
}

namespace
{
Random& Chance()
{
    return Application::Current().GetRandom();
}

// Each axis is drawn by itself, so the result lies in a cube and can be up to about 1.73 times as
// long as `reach`.
Vector3 RandomVector(float reach)
{
    const float x = Chance().Range(-reach, reach), y = Chance().Range(-reach, reach), z = Chance().Range(-reach, reach);
    return {x, y, z};
}
} // namespace

void FPHitscan::Start()
{
    // By default 0.3 s for 3 shots, so 0.1 s from one to the next.
    m_BurstWait = m_BurstDuration / static_cast<float>(m_BurstLength);
    // With the default values a burst blocks the next attack for 0.3 + 0.35 = 0.65 s, full auto
    // for 60 / 450 = 0.133 s and a single shot for 0.22 s. The cast matters: in whole numbers 60 /
    // 450 would be 0. Later changes to the fields have no effect on these times.
    m_MinTimeBetweenShots = m_FireMode == FireMode::Burst      ? m_BurstDuration + m_BurstPause
                            : m_FireMode == FireMode::FullAuto ? 60 / static_cast<float>(m_RoundsPerMinute)
                                                               : m_FireDuration;
    if (m_ShellSpawnMethod == ShellSpawnMethod::OnAnimationEvent && m_AnimEventHandler)
        m_AnimEventHandler->Shell.AddListener(this, &FPHitscan::SpawnShell);
}

bool FPHitscan::TryAttackOnce(const Ref<Camera>& camera)
{
    // A reference into the model, so the assignment below is stored there. The time lies outside
    // the weapon, and another FPHitscan is measured against the same one.
    float& last = Core::Model<Game::Models::WeaponCoolDownModel>()->LastFireTime;
    const auto now = static_cast<float>(Time::Now());
    if (!IsEnabled() || now - last < m_MinTimeBetweenShots)
        return false;
    // For a burst this is the time of its first shot, which is why the minimum time includes the
    // duration of the burst.
    last = now;
    if (m_FireMode == FireMode::Burst)
        StartRoutine(Burst(camera));
    else
        Shoot(camera);
    return true;
}

bool FPHitscan::TryAttackContinuously(const Ref<Camera>& camera)
{
    // A semi-automatic weapon fires through TryAttackOnce alone. The other modes repeat as fast as
    // the cooldown there allows.
    return m_FireMode != FireMode::SemiAuto && TryAttackOnce(camera);
}

// The camera is taken by value because the routine outlives the call that started it, and a
// reference might then point to nothing.
Routine FPHitscan::Burst(Ref<Camera> camera)
{
    for (int shot = 0; shot < m_BurstLength; ++shot)
    {
        if (!IsEnabled())
            co_return; // the weapon was put away meanwhile
        Shoot(camera);
        co_await Seconds(m_BurstWait);
    }
}

void FPHitscan::Shoot(const Ref<Camera>& camera)
{
    const Vector3 place = GetTransform().Position();
    Game::AudioSystem::Instance()->PlayOnce(_audioID, place);
    if (m_MuzzleFlash)
        m_MuzzleFlash->Play();
    // Cleared once for each shot and not for each ray, so that a shot with many rays wears the
    // weapon once at most.
    anyProjectileHit = false;
    for (int ray = 0; ray < m_RayCount; ++ray)
        CastRay(*camera);
    m_Attack.Send();
    if (const Ref<AudioUtils> audio = GameController::Audio())
        audio->LastGunshot.Set(std::make_shared<Gunshot>(place, Player()));
}

void FPHitscan::CastRay(const Camera& camera)
{
    const float spread = Player()->Aim.Active() ? m_AimSpread : m_NormalSpread;
    const float pitch = Chance().Range(-spread, spread), yaw = Chance().Range(-spread, spread);
    // The deviation stands on the right, so it is applied in the camera's own axes and scatters
    // around the view wherever the player looks. Each ray draws its own: 0.8 degrees to one side
    // is about 1.4 metres at a distance of 100.
    const Quaternion view = camera.GetTransform().Rotation() * Math::FromEuler(pitch, yaw, 0);
    const Ray ray{camera.ViewportRay({0.5f, 0.5f}).origin, view * Math::Forward};
    RaycastHit hit;
    // A ray that meets nothing goes on to the tracer and the shell. Just a false from Impact, as
    // for a DamageReceiver, skips both.
    if (Physics::Raycast(ray, hit, m_MaxDistance, m_Mask) && !Impact(hit, ray.direction))
        return;
    if (m_Tracer)
        Instantiate(m_Tracer, GetTransform().TransformPoint(m_TracerOffset), Math::LookRotation(ray.direction));
    if (m_ShellSpawnMethod == ShellSpawnMethod::Auto)
        SpawnShell();
}

bool FPHitscan::Impact(const RaycastHit& hit, const Vector3& direction)
{
    if (hit.collider->GetComponent<DamageReceiver>())
        return false;
    // What can be hurt isn't pushed. The impulse is for other things, and only if they have a
    // body.
    if (hit.collider->GetComponent<IDamageable>())
        Hurt(hit, direction);
    else if (const Ref<Rigidbody> body = hit.Body())
        body->AddForceAtPosition(
            direction * m_RayImpact.GetImpulseAtDistance(hit.distance, m_MaxDistance), hit.point, ForceMode::Impulse);
    const Ref<SurfaceDatabase> surfaces = GameController::SurfaceDatabase();
    if (!surfaces || !hit.collider) // it may be gone by now
        return true;
    SurfaceData& surface = surfaces->GetSurfaceData(hit);
    // Lifts the decal slightly off the surface; in the same plane the two would flicker.
    static constexpr float above = 0.01f;
    const Vector3 place = hit.point + hit.normal * above;
    const Quaternion rotation = Math::LookRotation(hit.normal);
    surface.CreateBulletDecal(place, rotation, hit.collider->GetTransform());
    surface.CreateBulletImpactFX(place, rotation, {});
    surface.PlaySound(ItemSelectionMethod::Randomly, SoundType::BulletImpact, 1, hit.point);
    return true;
}

// Expects a collider with an IDamageable, which Impact has checked.
void FPHitscan::Hurt(const RaycastHit& hit, const Vector3& direction)
{
    targetBulletAccessed = true;
    TellHit(hit.point, direction);
    // Fetched before the damage, which may destroy the collider.
    const auto sounds = hit.collider->GetComponent<Game::AudioIdentifier>();
    // Set just around the call, so that whatever reacts to the damage while it is dealt can tell
    // that it comes from a shot.
    Player()->PlayerShootSomething = true;
    hit.collider->GetComponent<IDamageable>()->Damage(
        m_RayImpact.GetDamageAtDistance(hit.distance, m_MaxDistance), Player()->GetGameObject());
    Player()->PlayerShootSomething = false;
    if (sounds)
        sounds->PlayAny(hit.point);
    // The exchange returns the old value: the first ray that hurts sees false and wears the
    // weapon, the later ones see true.
    if (!std::exchange(anyProjectileHit, true))
        WearItem(_audioBroken);
}

void FPHitscan::SpawnShell()
{
    if (!m_ShellPrefab)
        return;
    const Transform& root = m_WeaponRoot ? *m_WeaponRoot : GetTransform();
    Rigidbody& shell = Instantiate(m_ShellPrefab);
    shell.GetTransform().SetPositionAndRotation(
        root.TransformPoint(m_ShellSpawnOffset), Math::FromEuler(RandomVector(180)));
    shell.SetAngularVelocity(RandomVector(m_ShellSpin));
    // Only the rotation is applied, since a velocity must not take on the object's position as a
    // point would.
    shell.SetVelocity(GetTransform().Rotation() * m_ShellSpawnVelocity);
}

// The times from Start and the flag for hits are left out, because they are worked out anew while
// playing.
void FPHitscan::Describe(Fields& fields)
{
    FPWeaponBase::Describe(fields);
    fields("m_FireMode", m_FireMode);
    fields("m_Mask", m_Mask);
    fields("m_MaxDistance", m_MaxDistance);
    fields("m_FireDuration", m_FireDuration);
    fields("m_BurstLength", m_BurstLength);
    fields("m_BurstDuration", m_BurstDuration);
    fields("m_BurstPause", m_BurstPause);
    fields("m_RoundsPerMinute", m_RoundsPerMinute);
    fields("m_RayCount", m_RayCount);
    fields("m_NormalSpread", m_NormalSpread);
    fields("m_AimSpread", m_AimSpread);
    fields("m_RayImpact", m_RayImpact);
    fields("_audioID", _audioID);
    fields("_audioBroken", _audioBroken);
    fields("m_MuzzleFlash", m_MuzzleFlash);
    fields("m_Tracer", m_Tracer);
    fields("m_TracerOffset", m_TracerOffset);
    fields("m_ShellPrefab", m_ShellPrefab);
    fields("m_ShellSpawnMethod", m_ShellSpawnMethod);
    fields("m_AnimEventHandler", m_AnimEventHandler);
    fields("m_WeaponRoot", m_WeaponRoot);
    fields("m_ShellSpawnOffset", m_ShellSpawnOffset);
    fields("m_ShellSpawnVelocity", m_ShellSpawnVelocity);
    fields("m_ShellSpin", m_ShellSpin);
}
} // namespace Sundrift
