#include "control/combat/ranged/AimMovementController.h"

#include "control/cameras/CameraSettings.h"
#include "control/combat/ranged/AimFillView.h"
#include "control/combat/ranged/LineOfFire.h"
#include "control/combat/ranged/ProjectileLauncher.h"
#include "control/combat/WeaponInteractor.h"
#include "control/input/PlayerInput.h"
#include "control/input/PressDispatcher.h"
#include "control/look/AimRay.h"
#include "control/movement/CharacterAiming.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "core/pools/Cachepool.h"
#include "engine/animation/Animator.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/math/Math.h"
#include "engine/physics/Physics.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioIdentifier.h"

REGISTER_TYPE(AimMovementController, Order::CharacterAiming + 1)

void AimMovementController::Awake()
{
    _launcher = GetGameObject().GetComponentInChildren<IProjectileLauncher>(true);
    _weapon = GetGameObject().GetComponentInChildren<IWeaponInteractor>(true);
    _held = GetGameObject().GetComponentInChildren<IWeaponPresenter>(true);
}

void AimMovementController::OnEnable()
{
    _aim = true;
    Listen(Core::Model<Game::Models::PressDispatcher>()->OnShot, &AimMovementController::TryFire);
    StartShootPreparation();
    SetAimBasedOnDefaultCameraRoration();
    UpdateView();
}

void AimMovementController::OnDisable()
{
    _aim = false;
    arrowInHand->SetActive(false);
    // The other camera takes over the direction in which this one looked.
    if (const Ref<FreeLookCamera> camera = cameraSettings->Current())
        camera->x.value = Math::Repeat(aimFollow->EulerAngles().y - _turned, 360);
    UpdateView();
}

void AimMovementController::Update()
{
    if (_drawn != _held->Presented()) // he has put another weapon into this cell of the hot bar
        StartShootPreparation();
    RotatePlayer(PlayerInput::Instance()->CameraInput());
    UpdateAimFillUI();
    constexpr double reach = 0.15; // seconds in which the hand takes the next arrow
    arrowInHand->SetActive(_weapon->Hold() == WeaponHold::Bow && Time::Now() - _startShootPreparationTime > reach);
}

bool AimMovementController::CanFire() const
{
    return Time::Now() - _startShootPreparationTime > _weapon->Cooldown();
}

void AimMovementController::TryFire()
{
    if (CanFire())
        Fire();
}

void AimMovementController::Fire()
{
    const auto shot = SoundOfShot();
    if (!_launcher->Launch({shot ? bulletPrefab : arrowPrefab, _weapon->Damage(), EndOfWeapon()}).Success)
        return;
    if (shot)
    {
        shot->PlayAny();
        Smoke();
    }
    else
        releaseAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
    OnProjectileFired();
    StartShootPreparation();
}

// The end of the barrel; none for bows.
Ref<Transform> AimMovementController::Muzzle() const
{
    return _drawn ? _drawn->GetTransform().Find("Model/Muzzle") : nullptr;
}

// Where the shot leaves the weapon: there, or at the point of the nocked arrow.
Vector3 AimMovementController::EndOfWeapon() const
{
    constexpr float length = 0.4f; // metres from the middle of an arrow to its point
    const Ref<Transform> muzzle = Muzzle();
    return muzzle ? muzzle->Position() : arrowInHand->GetTransform().TransformPoint({0, 0, length});
}

// The flash and the smoke stay where the gun was when it fired.
void AimMovementController::Smoke() const
{
    const Ref<Transform> muzzle = Muzzle();
    if (const auto pools = Core::Pools::Cachepool::Instance(); pools && muzzle)
        pools->GetObjectFromPool("GunSmoke", muzzle->Position(), aimFollow->Rotation(), {});
}

void AimMovementController::StartShootPreparation()
{
    _startShootPreparationTime = Time::Now();
    _drawn = _held->Presented();
    if (!SoundOfShot())
        stretchAudio.Play(ItemSelectionMethod::Randomly, m_AudioSource);
    animator->SetFloat("Hold", static_cast<float>(_weapon->Hold()));
    animator->SetTrigger(k_BowAttackTriggerName);
}

Ref<Game::AudioIdentifier> AimMovementController::SoundOfShot() const
{
    return _drawn ? _drawn->GetComponent<Game::AudioIdentifier>() : nullptr;
}

// What is under the dot stays there as the camera moves to the player's shoulder.
void AimMovementController::SetAimBasedOnDefaultCameraRoration()
{
    constexpr float nearest = 3, farthest = 60; // metres; a wall right before him doesn't turn the view
    const Ray sight = AimRay(GetTransform());
    RaycastHit hit;
    const Vector3 seen = sight.At(FindInLineOfFire(sight, farthest, hit) ? std::max(hit.distance, nearest) : farthest);
    const auto camera = aimCamera->GetComponent<ChaseCamera>();
    for (int i = 0; i < 4; ++i) // the camera turns with the view
    {
        camera->Move(0);
        const Vector3 angles = Math::ToEuler(Math::LookRotation(seen - camera->GetTransform().Position()));
        Face(angles.y, Math::DeltaAngle(0, angles.x));
    }
    _turned = aimFollow->EulerAngles().y - cameraSettings->Current()->Heading();
}

void AimMovementController::RotatePlayer(Vector2 cameraInput)
{
    const Vector2 turn = cameraInput * rotationPower;
    Face(aimFollow->EulerAngles().y + turn.x, Math::DeltaAngle(0, aimFollow->LocalEulerAngles().x) - turn.y);
}

// The body turns sideways; only the aim goes up and down.
void AimMovementController::Face(float heading, float pitch)
{
    constexpr float steepest = 60;
    GetTransform().SetRotation(Math::FromEuler(0, heading, 0));
    aimFollow->SetLocalEulerAngles({std::clamp(pitch, -steepest, steepest), 0, 0});
}

void AimMovementController::UpdateAimFillUI()
{
    const double drawn = Time::Now() - _startShootPreparationTime;
    aimUI->SetFill(static_cast<float>(drawn) / _weapon->Cooldown());
}

void AimMovementController::UpdateView()
{
    aimCamera->SetActive(_aim);
    regularCamera->SetActive(!_aim);
    aimUI->GetGameObject().SetActive(_aim);
    aimRig->SetEnabled(_aim);
    GetComponent<CharacterAiming>()->SetEnabled(!_aim); // RotatePlayer turns the figure now
    StopRoutine(_blend);
    if (GetGameObject().IsActiveInHierarchy())
        _blend = StartRoutine(BlendAimLayer());
    else
        animator->SetLayerWeight(animator->GetLayerIndex(k_AimLayerName), 0);
}

// Raises the arms, or lets them sink, also those of a dead player.
Routine AimMovementController::BlendAimLayer()
{
    constexpr float weightPerSecond = 5;
    const int layer = animator->GetLayerIndex(k_AimLayerName);
    const float target = _aim ? 1 : 0;
    float weight = animator->GetLayerWeight(layer);
    while (weight != target)
    {
        weight = Math::MoveTowards(weight, target, weightPerSecond * Time::CappedUnscaledDeltaTime());
        animator->SetLayerWeight(layer, weight);
        co_await NextFrame();
    }
}

void AimMovementController::Describe(Fields& fields)
{
    fields("aimCamera", aimCamera);
    fields("regularCamera", regularCamera);
    fields("animator", animator);
    fields("aimFollow", aimFollow);
    fields("aimUI", aimUI);
    fields("arrowPrefab", arrowPrefab);
    fields("bulletPrefab", bulletPrefab);
    fields("arrowInHand", arrowInHand);
    fields("aimRig", aimRig);
    fields("cameraSettings", cameraSettings);
    fields("m_AudioSource", m_AudioSource);
    fields("releaseAudio", releaseAudio);
    fields("stretchAudio", stretchAudio);
    fields("rotationPower", rotationPower);
}
