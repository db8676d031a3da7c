#pragma once

#include "engine/math/Vectors.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "ui/audio/SoundPlayer.h"

class AimFillView;
class Animator;
class AudioSource;
class GameObject;
class IProjectileLauncher;
class IWeaponInteractor;
class IWeaponPresenter;
class Transform;
namespace Game
{
class AudioIdentifier;
}
namespace Vantor3D
{
class CameraSettings;
}

// Aims and shoots while it is enabled: the view comes close over the shoulder, the figure draws its weapon and turns
// with the view, and a tap shoots once the weapon is drawn.
class AimMovementController : public Component
{
public:
    Event<> OnProjectileFired;

    bool CanFire() const;
    void Fire();

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    static constexpr const char* k_AimLayerName = "Aim Uper Body Layer";
    static constexpr const char* k_BowAttackTriggerName = "BowAttack";

    void TryFire();
    void Smoke() const;
    void StartShootPreparation();
    Ref<Transform> Muzzle() const;
    Vector3 EndOfWeapon() const;
    Ref<Game::AudioIdentifier> SoundOfShot() const; // none for weapons that are drawn like a bow
    void SetAimBasedOnDefaultCameraRoration();
    void RotatePlayer(Vector2 cameraInput);
    void Face(float heading, float pitch);
    void UpdateAimFillUI();
    void UpdateView();
    Routine BlendAimLayer();

    Ref<GameObject> aimCamera, regularCamera;
    Ref<Animator> animator;
    Ref<Transform> aimFollow; // a child of the player; gives the direction of the view and the shot
    Ref<AimFillView> aimUI;
    Ref<GameObject> arrowPrefab, bulletPrefab;
    Ref<GameObject> arrowInHand; // only for show
    Ref<Component> aimRig;       // turns the figure's upper body to the target
    Ref<Vantor3D::CameraSettings> cameraSettings;
    Ref<AudioSource> m_AudioSource;
    Sundrift::SoundPlayer releaseAudio, stretchAudio;
    float rotationPower = 3; // degrees for each unit of input

    Ref<IProjectileLauncher> _launcher;
    Ref<IWeaponInteractor> _weapon;
    Ref<IWeaponPresenter> _held;
    Ref<GameObject> _drawn; // the weapon that he aims with
    bool _aim = false;
    RoutineId _blend = 0;
    double _startShootPreparationTime = 0;
    float _turned = 0; // degrees by which the view turned as it came to the shoulder
};
