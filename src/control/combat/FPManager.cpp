/*
 * Changes the item in the player's hands in steps spread over time. A request goes through
 * Try_ChangeEquippedItem to Schedule, which holsters the old model and notes a time. Update waits
 * for it, then Equip puts the old model away and Load finds the new one, at once or through an
 * asynchronous load, and hands it to Show. Attacks and aiming wait for the same time plus the time
 * for drawing. Where other code shows the item, SetEquipped only records it and raises the same
 * two events.
 */
#include "control/combat/FPManager.h"

#include "control/combat/first_person/FPHitscan.h"
#include "control/combat/first_person/WeaponAssets.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/IWeaponInteractor.h"
#include "control/player/PlayerMovementModel.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "engine/text/Format.h"
#include "engine/time/Routine.h"
#include "items/definitions/SavableItem.h"

namespace Sundrift
{
using Game::Models::WeaponAssetsLoadingModel;

REGISTER_TYPE(FPManager)

void FPManager::Awake()
{
    const Ref<PlayerEventHandler> player = Player();
    if (!player)
        return;
    // With an interactor on the same object, changes aren't taken here. While _shown is empty, the
    // attack and aim tryers below let everything pass.
    if (!GetComponent<IWeaponInteractor>())
        player->ChangeEquippedItem.SetTryer(this, &FPManager::Try_ChangeEquippedItem);
    player->AttackOnce.SetTryer(this, &FPManager::OnTry_AttackOnce);
    player->AttackContinuously.SetTryer(this, &FPManager::OnTry_AttackContinuously);
    player->Aim.AddStartTryer(this, &FPManager::TryStart_Aim);
    Listen(player->Aim.OnStop, &FPManager::OnStop_Aim);
}

void FPManager::SetEquipped(Ref<Game::SavableItem> item, PlayerWeaponID id, const Ref<GameObject>& object)
{
    _itemCurrent = std::move(item);
    _objectCurrent = object;
    onPreEquipeWeapon(id);
    if (id != PlayerWeaponID::None && object)
        onChangeEquipedItem(object);
}

bool FPManager::IsPlayerInWater()
{
    return Core::Model<Game::Models::PlayerMovementModel>()->MovementID() == Game::Models::PlayerMovementID::Water;
}

bool FPManager::Try_ChangeEquippedItem(Ref<Game::SavableItem> item, bool instantly)
{
    if (item && item->ItemData && item->IsBroken())
    {
        Schedule({}, instantly);
        Player()->Aim.ForceStop();
        return false;
    }
    // While a change is waiting, _itemCurrent is still the old item. If he holds A, asks for B and
    // then for A again, the last request must go through too, or B would be drawn.
    if (m_WaitingToEquip || item != _itemCurrent)
        Schedule(std::move(item), instantly);
    return true;
}

void FPManager::Schedule(Ref<Game::SavableItem> item, bool instantly)
{
    const bool isHeld = _itemCurrent && _itemCurrent->ItemData;
    if (!m_WaitingToEquip && isHeld && _shown)
        _shown->On_Holster();
    m_WaitingToEquip = true;
    // Each request starts the wait again: with 0.5 seconds, one at 10.0 and another at 10.3 lead
    // to a change after 10.8. Empty hands have nothing to holster and don't wait.
    m_NextTimeCanEquip = Time::Now() + (isHeld && !instantly ? m_HolsterTime : 0);
    Player()->EquippedItem.Set(item);
    _itemTo = std::move(item);
}

void FPManager::Update()
{
    if (!m_WaitingToEquip || Time::Now() <= m_NextTimeCanEquip)
        return;
    // Cleared before Equip, since a load that ends at once checks the flag and would otherwise
    // give its model back.
    m_WaitingToEquip = false;
    Equip();
}

void FPManager::Equip()
{
    equipStartTime = Time::Now();
    ++_processWeapon;
    // Comes before Load, which overwrites the _shownID under which the old model is parked.
    Release();
    _itemCurrent = std::exchange(_itemTo, nullptr);
    if (!_itemCurrent || !_itemCurrent->ItemData)
        return;
    const PlayerWeaponID id = Game::WeaponIdOf(_itemCurrent);
    onPreEquipeWeapon(id);
    if (id != PlayerWeaponID::None)
        Load(id);
}

void FPManager::Load(PlayerWeaponID id)
{
    _shownID = id;
    if (_staticWeapons && _staticWeapons->Contains(id))
    {
        // Taken out of the pool while in use; Release puts it back. If none is parked, or its
        // object is gone, a new one is made.
        const auto parked = _weaponPool.extract(id);
        return Show(parked && parked.mapped() ? parked.mapped() : Instantiate((*_staticWeapons)[id], GetTransform()));
    }
    const Ref<AssetReference> asset = _weapons ? _weapons->Find(id) : nullptr;
    if (!asset)
        return;
    const Ref<FPManager> self = *this;
    WeaponAssetsLoadingModel::WeaponPool().InstantiateAsync(
        asset, GetTransform(),
        [self, wish = _processWeapon](const Ref<GameObject>& made)
        {
            if (!made)
                return;
            const auto object = made->GetComponent<FPObject>();
            // If wish is 4 and another Equip has since made _processWeapon 5, or a change is
            // waiting, the model goes back unseen.
            if (self && wish == self->_processWeapon && !self->m_WaitingToEquip && object)
                self->Show(object);
            else
                WeaponAssetsLoadingModel::WeaponPool().ReleaseInstance(made);
        });
}

void FPManager::Show(const Ref<FPObject>& object)
{
    _shown = object;
    m_EquippedWeapon = dynamic_cast<FPWeaponBase*>(object.Get());
    if (m_EquippedWeapon)
        m_EquippedWeapon->HitInfo = _hitInfo;
    object->GetGameObject().SetActive(true);
    object->On_Draw(_itemCurrent);
    _objectCurrent = object->GetGameObject();
    if (m_FPCamera)
        m_FPCamera->fieldOfView = static_cast<float>(object->TargetFOV());
    onChangeEquipedItem(_objectCurrent);
    Log::Info("equip time: " + Text::ToString(static_cast<float>(Time::Now() - equipStartTime)));
}

void FPManager::Release()
{
    const Ref<FPObject> object = std::exchange(_shown, nullptr);
    m_EquippedWeapon = nullptr;
    if (!object)
        return;
    _objectCurrent = nullptr;
    // Loaded models return to the loader's pool; static ones are kept here, switched off, for the
    // next Load.
    if (WeaponAssetsLoadingModel::WeaponPool().ContainsInstance(object->GetGameObject()))
        return WeaponAssetsLoadingModel::WeaponPool().ReleaseInstance(object->GetGameObject());
    object->GetGameObject().SetActive(false);
    _weaponPool.try_emplace(_shownID, object);
}

bool FPManager::OnTry_Attack(bool continuously)
{
    const double now = Time::Now();
    // With a change due at 10.5 and 0.7 seconds for drawing, no attack starts before 11.2.
    if (!_itemCurrent || !_itemCurrent->ItemData || !m_EquippedWeapon || IsPlayerInWater() ||
        now < m_NextTimeCanEquip + m_DrawTime || now <= m_EquippedWeapon->LastDrawTime() + m_DrawTime)
        return false;
    if (!(continuously ? m_EquippedWeapon->TryAttackContinuously(m_WorldCamera)
                       : m_EquippedWeapon->TryAttackOnce(m_WorldCamera)))
        return false;
    // Only an attack that the weapon has accepted ends the run.
    if (const auto run = Core::Model<Game::Models::PlayerRunModel>(); run->IsRun())
    {
        run->RunStop();
        run->RunTogglePassive();
    }
    return true;
}

bool FPManager::TryStart_Aim()
{
    if (!_shown)
        return true;
    if (Time::Now() <= m_NextTimeCanEquip + m_DrawTime || Core::Model<Game::Models::PlayerRunModel>()->IsRun())
        return false;
    // Only a hitscan weapon narrows the view; the slower walk goes with any model shown.
    if (dynamic_cast<FPHitscan*>(_shown.Get()))
        SetFOV(m_AimFOV);
    Player()->SetMovementSpeedFactor(m_AimSpeedMultiplier);
    return true;
}

void FPManager::OnStop_Aim()
{
    if (!_shown)
        return;
    SetFOV(m_NormalFOV);
    Player()->SetMovementSpeedFactor(1);
}

void FPManager::SetFOV(float target)
{
    // Two routines with different targets would pull the view to and fro.
    StopRoutine(m_FOVSetter);
    if (m_WorldCamera)
        m_FOVSetter = StartRoutine(MoveFOV(target));
}

Routine FPManager::MoveFOV(float target)
{
    // MoveTowards ends on the target itself, so the exact comparison is met. From 75 to 45 degrees
    // at 30 a second takes one second.
    while (m_WorldCamera && m_WorldCamera->fieldOfView != target)
    {
        m_WorldCamera->fieldOfView =
            Math::MoveTowards(m_WorldCamera->fieldOfView, target, m_FOVSetSpeed * Time::DeltaTime());
        co_await NextFrame();
    }
}

void FPManager::Describe(Fields& fields)
{
    fields("m_WorldCamera", m_WorldCamera);
    fields("m_FPCamera", m_FPCamera);
    fields("m_TokenCamera", m_TokenCamera);
    fields("_hitInfo", _hitInfo);
    fields("_staticWeapons", _staticWeapons);
    fields("_weapons", _weapons);
    fields("m_NormalFOV", m_NormalFOV);
    fields("m_AimFOV", m_AimFOV);
    fields("m_FOVSetSpeed", m_FOVSetSpeed);
    fields("m_AimSpeedMultiplier", m_AimSpeedMultiplier);
    fields("m_DrawTime", m_DrawTime);
    fields("m_HolsterTime", m_HolsterTime);
    fields("weaponPoolLimit", weaponPoolLimit);
}
} // namespace Sundrift
