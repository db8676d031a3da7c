#pragma once

#include "control/player/PlayerEventHandler.h"
#include "core/ids/ItemIDs.h"

class Camera;
namespace Game
{
class HitInfo;
class PlayerWeaponProvider;
class StaticPlayerWeaponProvider;
} // namespace Game

namespace Sundrift
{
class FPObject;
class FPWeaponBase;

// Tells which item the player holds, as soon as its model is there.
//
// Where nothing else puts items into the player's hands, it does so for a first-person view: it draws and puts away an
// FPObject for each item, and passes attacks on to it. Until it shows one, it doesn't interfere.
class FPManager : public PlayerBehaviour
{
public:
    // None for empty hands.
    const Ref<Game::SavableItem>& ItemCurrent() const { return _itemCurrent; }
    const Ref<Game::SavableItem>& ItemTo() const { return _itemTo; } // waits to be shown
    const Ref<GameObject>& ObjectCurrent() const { return _objectCurrent; }
    const Ref<FPWeaponBase>& currentWeapon() const { return m_EquippedWeapon; }
    const std::map<PlayerWeaponID, Ref<FPObject>>& WeaponPool() const { return _weaponPool; }
    const Ref<Camera>& WorldCamera() const { return m_WorldCamera; }
    const Ref<Game::HitInfo>& HitInfo() const { return _hitInfo; }
    static bool IsPlayerInWater();

    Event<PlayerWeaponID> onPreEquipeWeapon;           // None too
    Event<const Ref<GameObject>&> onChangeEquipedItem; // the model; not for empty hands
    // For code that shows the item by itself. Also called when the same item has only worn.
    void SetEquipped(Ref<Game::SavableItem> item, PlayerWeaponID id, const Ref<GameObject>& object);

    bool Try_ChangeEquippedItem(Ref<Game::SavableItem> item, bool instantly);
    bool OnTry_Attack(bool continuously);

    // How many models of a first-person view may wait for use; the developers' menu sets it.
    void SetPoolLimit(int limit) { weaponPoolLimit = limit; }

    int weaponPoolLimit = 0;

    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    bool OnTry_AttackOnce() { return !_shown || OnTry_Attack(false); }
    bool OnTry_AttackContinuously() { return !_shown || OnTry_Attack(true); }
    bool TryStart_Aim();
    void OnStop_Aim();

    void Schedule(Ref<Game::SavableItem> item, bool instantly);
    void Equip();
    void Load(PlayerWeaponID id);
    void Show(const Ref<FPObject>& object);
    void Release();
    void SetFOV(float target);
    Routine MoveFOV(float target);

    Ref<Camera> m_WorldCamera, m_FPCamera, m_TokenCamera;
    Ref<Game::HitInfo> _hitInfo;
    Ref<Game::StaticPlayerWeaponProvider> _staticWeapons;
    Ref<Game::PlayerWeaponProvider> _weapons; // those that aren't static
    float m_NormalFOV = 75;                   // degrees
    float m_AimFOV = 45;
    float m_FOVSetSpeed = 30;
    float m_AimSpeedMultiplier = 0.6f;
    float m_DrawTime = 0.7f; // seconds
    float m_HolsterTime = 0.5f;

    Ref<Game::SavableItem> _itemCurrent, _itemTo;
    Ref<GameObject> _objectCurrent;
    Ref<FPObject> _shown; // by this manager
    PlayerWeaponID _shownID = PlayerWeaponID::None;
    Ref<FPWeaponBase> m_EquippedWeapon; // the same object, if it is a weapon
    std::map<PlayerWeaponID, Ref<FPObject>> _weaponPool;
    bool m_WaitingToEquip = false;
    double m_NextTimeCanEquip = 0;
    int _processWeapon = 0; // number of the latest request; what is loaded for earlier ones is dropped
    RoutineId m_FOVSetter = 0;
    double equipStartTime = 0;
};
} // namespace Sundrift
