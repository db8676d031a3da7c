/*
 * Times a shot from the trigger to the end of the aim. TryAttackOnce checks the cooldown and
 * starts Shoot, which raises the aim if needed, waits, lets Spawn release the projectile and
 * lowers the aim again. The derived weapons differ in their times, spread and sounds. _shot and
 * _isShooting let BreakOff end a shot halfway when the weapon is holstered or disabled.
 */
#include "control/combat/first_person/FPShooters.h"

#include "control/combat/ranged/ShaftedProjectile.h"
#include "creatures/Target.h"
#include "engine/camera/Camera.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "engine/time/Routine.h"
#include "items/definitions/SavableItem.h"

namespace Sundrift
{
REGISTER_TYPE(FPBow)
REGISTER_TYPE(FPCrossBow)
REGISTER_TYPE(FPSpear)

void FPShooter::Awake()
{
    Player()->Aim.AddStartTryer(this, &FPShooter::CanAim);
}

// Doesn't keep the player from aiming while it isn't shown.
bool FPShooter::CanAim()
{
    if (!IsEnabled())
        return true;
    // The cooldown of the last shot holds back the aim as well as the next shot.
    if (Time::Now() < m_NextTimeCanShoot)
        return false;
    OnAimAllowed();
    return true;
}

bool FPShooter::TryAttackOnce(const Ref<Camera>& camera)
{
    if (Time::Now() < m_NextTimeCanShoot)
        return false;
    m_ReleaseAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
    // Worked out before Shoot starts, since Shoot may turn the aim on itself. With a bow's default
    // times the next shot is possible after 1 s if the player was aiming, else after 1 + 0.4 = 1.4
    // s.
    m_NextTimeCanShoot = Time::Now() + _times.betweenShots + (Player()->Aim.Active() ? 0 : _times.aiming);
    // An earlier shot that still waits to lower the aim would otherwise end the aim of this one.
    StopRoutine(_shot);
    _shot = StartRoutine(Shoot(camera));
    return true;
}

Routine FPShooter::Shoot(Ref<Camera> camera)
{
    _isShooting = true;
    Activity& aim = Player()->Aim;
    // Kept for the whole routine, because ForceStart changes what Active() says, while the waits
    // and the spread depend on the state before the shot.
    const bool wasAiming = aim.Active();
    if (!wasAiming)
        aim.ForceStart();
    // An aimed bow has a wait of 0 and shoots without a pause; from the hip it waits 0.4 s.
    if (const float wait = wasAiming ? _times.beforeWhenAiming : _times.beforeWhenNotAiming; wait > 0)
        co_await Seconds(wait);
    m_Attack.Send();
    Spawn(camera, Spread(wasAiming));
    co_await Seconds(wasAiming ? _times.afterWhenAiming : _times.aiming);
    aim.ForceStop();
    if (wasAiming && _times.aimsAgain)
        aim.ForceStart();
    _isShooting = false;
}

void FPShooter::Spawn(const Ref<Camera>& camera, float spread)
{
    if (!m_ArrowPrefab)
        return Log::Error(Name() + " has nothing to shoot");
    Random& random = Application::Current().GetRandom();
    // Each angle is drawn on its own, so the spread fills a square: a bow's 1.8 degrees allow up
    // to 1.8 up or down and also 1.8 sideways.
    const float pitch = random.Range(-spread, spread), yaw = random.Range(-spread, spread);
    const Quaternion view = camera->GetTransform().Rotation();
    const Ray ray{camera->ViewportRay({0.5f, 0.5f}).origin, view * Math::FromEuler(pitch, yaw, 0) * Math::Forward};
    RaycastHit hit;
    // If the ray meets nothing, the shot heads for the point at m_MaxDistance along it.
    const Vector3 target = Physics::Raycast(ray, hit, m_MaxDistance, m_Mask) ? hit.point : ray.At(m_MaxDistance);
    const Vector3 start = GetTransform().Position() + view * m_SpawnOffset;
    ShaftedProjectile& projectile = Instantiate(m_ArrowPrefab);
    // The projectile starts beside the line of sight, so it is turned towards the target and not
    // along the view.
    projectile.GetTransform().SetPositionAndRotation(start, Math::LookRotation(target - start));
    projectile.Launch(Player()->GetComponent<Game::Target>(), Kickback());
    // The item is handed over now, as holstering within the delay would clear CorrespondingItem().
    StartRoutine(Wear(CorrespondingItem()));
}

// Only a shot that hurts something close by wears the weapon.
Routine FPShooter::Wear(Ref<Game::SavableItem> item)
{
    co_await Seconds(0.1f);
    // The flag is shared by all projectiles. Reading it also clears it, or one hit would wear the
    // item again with each later shot.
    if (std::exchange(ShaftedProjectile::targetAccessed, false))
        WearItem(item, _audioBroken);
}

void FPShooter::BreakOff()
{
    // Leaves alone an aim without a running shot, and makes a second call harmless, as when
    // OnDisable follows On_Holster.
    if (!std::exchange(_isShooting, false))
        return;
    StopRoutine(_shot);
    if (const Ref<PlayerEventHandler> player = Player())
        player->Aim.ForceStop();
}

void FPShooter::On_Holster()
{
    BreakOff();
    FPWeaponBase::On_Holster();
}

void FPShooter::OnDisable()
{
    BreakOff();
    // Also ends a Wear that is still waiting, so that shot doesn't wear the item.
    StopAllRoutines();
}

void FPShooter::Describe(Fields& fields)
{
    FPWeaponBase::Describe(fields);
    fields("m_Mask", m_Mask);
    fields("m_MaxDistance", m_MaxDistance);
    fields("m_SpawnOffset", m_SpawnOffset);
    fields("m_AudioSource", m_AudioSource);
    fields("_audioBroken", _audioBroken);
}

void FPBow::OnAimAllowed()
{
    m_StretchAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
}

void FPBow::Describe(Fields& fields)
{
    FPShooter::Describe(fields);
    fields("_spread", _spread);
    fields("m_MinTimeBetweenShots", _times.betweenShots);
    fields("m_ArrowPrefab", m_ArrowPrefab);
    fields("m_ReleaseAudio", m_ReleaseAudio);
    fields("m_StretchAudio", m_StretchAudio);
}

void FPCrossBow::OnAimAllowed()
{
    m_StretchAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
}

void FPCrossBow::Describe(Fields& fields)
{
    FPShooter::Describe(fields);
    fields("_normalSpread", _normalSpread);
    fields("_aimSpread", _aimSpread);
    fields("m_MinTimeBetweenShots", _times.betweenShots);
    fields("m_ArrowPrefab", m_ArrowPrefab);
    fields("m_ReleaseAudio", m_ReleaseAudio);
    fields("m_StretchAudio", m_StretchAudio);
}

void FPSpear::Describe(Fields& fields)
{
    FPShooter::Describe(fields);
    fields("m_MinTimeBetweenThrows", _times.betweenShots);
    fields("m_SpearPrefab", m_ArrowPrefab);
    // Sets only the delay of an aimed throw; one from the hip keeps the 0.2 s from the
    // constructor.
    fields("m_SpawnDelay", _times.beforeWhenAiming);
    fields("m_ThrowAudio", m_ReleaseAudio);
}
} // namespace Sundrift
