#pragma once

#include "control/combat/IWeaponInteractor.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Sundrift
{
class PlayerEventHandler;
}

// Starts and stops the aim, which the player can only do with a bow or gun in hand, and not while he builds. The Aim
// activity of the player's event hub always has the same state, and can be started and stopped there, too.
class PlayerMovementFacade : public Component
{
public:
    bool Aim() const { return _aim; }
    void SetAim(bool isAiming);
    Event<bool> OnAimChanged; // raised while Aim still gives the old state
    void Reset();
    bool CanShowUI = false; // the first moments of a scene are over

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void SetAimingController(bool isEnabled);
    bool CanAim();
    void OnAimStart() { SetAim(true); }
    void OnAimStop() { SetAim(false); }
    void TellHowToAim();

    Ref<Component> aimingController; // steers the shot; runs only while aiming
    Ref<IWeaponInteractor> _weapon;
    Ref<Sundrift::PlayerEventHandler> _player;
    bool _aim = false;
    bool _wasAiming = false; // in the last frame
};
