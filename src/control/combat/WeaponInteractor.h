#pragma once

#include "control/combat/IWeaponInteractor.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class GameObject;
class IWeaponSettings;
class ThirdPersonToolsProvider;
class Transform;
struct ToolData;
namespace Game
{
class SavableItem;
}
namespace Sundrift
{
class FPManager;
class PlayerEventHandler;
} // namespace Sundrift
namespace Vantor3D
{
class UpdateFollow;
}

struct PresentWeaponRequest
{
    Ref<GameObject> model; // a template, or none
    bool RightHand = true;
};

class IWeaponPresenter
{
public:
    virtual ~IWeaponPresenter() = default;
    virtual void Present(const PresentWeaponRequest& request) = 0;
    virtual const Ref<GameObject>& Presented() const = 0; // the model in the hand, or none
};

// Shows the held item: its model is a child of the tool root, which follows one of the hands.
class SimpleWeaponPresenter : public Component, public IWeaponPresenter
{
public:
    void Present(const PresentWeaponRequest& request) override;
    const Ref<GameObject>& Presented() const override { return weaponInstance; }
    void Describe(Fields& fields) override;

private:
    Ref<Transform> toolRoot, rightHand, leftHand;
    Ref<Vantor3D::UpdateFollow> updateFollow;
    SceneEvent onPresent;
    Ref<GameObject> weaponInstance;
    Ref<GameObject> _model; // the template of the model that is shown
};

// Looks up a weapon and hands its looks to the presenter and its numbers to the settings, both on its object.
class WeaponInteractor : public Component, public IWeaponInteractor
{
public:
    void Equip(PlayerWeaponID id) override;
    bool WeaponEquiped() const override { return _weaponEquiped; }
    WeaponHold Hold() const override { return _hold; }
    bool RangedWeaponEquiped() const override;
    bool MeleeWeaponEquiped() const override;
    float Damage() const override;
    float Cooldown() const override;
    float HitZoneRadius() const override;
    float HitZoneLength() const override;

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    void Equip(const ToolData* tool);

    Ref<ThirdPersonToolsProvider> thirdPersonToolsProvider;
    Ref<IWeaponPresenter> weaponPresenter;
    Ref<IWeaponSettings> weaponSettings;
    bool _weaponEquiped = false;
    WeaponHold _hold = WeaponHold::Bow;
};

// Puts an item into the player's hands when its event hub asks for it. Broken items are refused.
class WeaponController : public Component
{
public:
    bool Try_ChangeEquippedItem(Ref<Game::SavableItem> item, bool instantly);
    void Equip(const Ref<Game::SavableItem>& item);
    static PlayerWeaponID GetPlayerWeaponID(const Ref<Game::SavableItem>& item);

    void Awake() override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    Ref<Sundrift::PlayerEventHandler> Player;
    Ref<IWeaponInteractor> weaponSelect;
    Ref<IWeaponPresenter> _weaponPresenter;
    Ref<Sundrift::FPManager> _manager; // or none
};
