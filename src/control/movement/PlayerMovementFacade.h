#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class GameObject;
class IWeaponInteractor;

// Aims and stops aiming, which the player can only do with a bow or gun in hand.
class PlayerMovementFacade : public Component
{
public:
    bool Aim() const { return _aim; }
    void SetAim(bool isAiming);
    Event<bool> OnAimChanged; // while Aim still tells the old state
    void Reset();

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void SetAimingController(bool isEnabled);

    Ref<Component> aimingController; // steers the shot; runs only while aiming
    Ref<GameObject> aimButton;       // on the screen
    Ref<IWeaponInteractor> _weapon;
    bool _aim = false;
    bool _wasAiming = false; // in the last frame
};
