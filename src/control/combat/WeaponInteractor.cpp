/*
 * Carries a change of held item from the player's event hub to the hand and to the weapon's
 * numbers. The controller turns the item into an id; the interactor looks that id up in the table,
 * then gives the model to the presenter and the numbers to the settings, which also answer its
 * later queries about damage and reach. Both partners are fetched in Awake, so nothing can be
 * equipped before that. Whatever yields no usable entry ends as empty hands.
 */
#include "control/combat/WeaponInteractor.h"

#include "control/cameras/UpdateFollow.h"
#include "control/combat/FPManager.h"
#include "control/combat/HeldWeapon.h"
#include "control/combat/ThirdPersonToolsProvider.h"
#include "control/combat/WeaponSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "core/ids/ItemIDs.h"
#include "engine/log/Log.h"
#include "engine/scene/Template.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"

REGISTER_TYPE(ThirdPersonToolsProvider)
REGISTER_TYPE(SimpleWeaponPresenter)
REGISTER_TYPE(WeaponInteractor)
REGISTER_TYPE(WeaponController)

void ToolData::Describe(Fields& fields)
{
    fields("model", model);
    fields("attackSpeed", attackSpeed);
    fields("cooldown", cooldown);
    fields("hitZoneRadius", hitZoneRadius);
    fields("hitZoneLength", hitZoneLength);
    fields("damage", damage);
    fields("extractionSettings", extractionSettings);
    fields("rightHand", rightHand);
    fields("isRanged", isRanged);
    fields("hold", hold);
    fields("blow", blow);
}

void SimpleWeaponPresenter::Present(const PresentWeaponRequest& request)
{
    // Templates are compared, not instances. The same template again leaves the hand and its
    // follower alone, and onPresent isn't raised.
    if (weaponInstance && _model == request.model)
        return; // it stays in the hand, only its wear has changed
    if (weaponInstance)
        Destroy(weaponInstance);
    // Cleared before the return below, so that Presented() gives none once the hands are empty.
    weaponInstance = nullptr;
    _model = request.model;
    if (!request.model)
        return;
    weaponInstance = Instantiate(request.model, toolRoot);
    updateFollow->toFollow = request.RightHand ? rightHand : leftHand;
    onPresent();
}

void SimpleWeaponPresenter::Describe(Fields& fields)
{
    fields("toolRoot", toolRoot);
    fields("rightHand", rightHand);
    fields("leftHand", leftHand);
    fields("updateFollow", updateFollow);
    fields("onPresent", onPresent);
}

void WeaponInteractor::Awake()
{
    weaponPresenter = GetComponent<IWeaponPresenter>();
    weaponSettings = GetComponent<IWeaponSettings>();
}

void WeaponInteractor::Describe(Fields& fields)
{
    fields("thirdPersonToolsProvider", thirdPersonToolsProvider);
}

void WeaponInteractor::Equip(PlayerWeaponID id)
{
    const ToolData* tool = nullptr;
    // Empty hands skip the lookup, so they log no error. An unknown id does log one, and then
    // counts as empty hands too.
    if (id != PlayerWeaponID::None)
        try
        {
            const ToolData& entry = thirdPersonToolsProvider->Find(id);
            // Without a model the whole entry is dropped, its damage and cooldown included.
            tool = entry.model ? &entry : nullptr; // the table may have gaps
        }
        catch (const std::out_of_range&)
        {
            Log::Error("Can`t get weapon for id: " + std::string(NameOf(id)));
        }
    Equip(tool);
}

void WeaponInteractor::Equip(const ToolData* tool)
{
    _weaponEquiped = tool != nullptr;
    _hold = tool ? tool->hold : WeaponHold::Bow;
    if (!tool)
    {
        weaponPresenter->Present({});
        constexpr float arm = 1.4f; // metres, with a step forward
        // Fields that aren't named here take their defaults, not the values of the weapon held
        // before.
        weaponSettings->SetSettings({.HitZoneLength = arm});
        return;
    }
    weaponPresenter->Present({tool->model, tool->rightHand});
    weaponSettings->SetSettings(
        {.IsRange = tool->isRanged,
         .Damage = tool->damage,
         .Speed = tool->attackSpeed,
         .Cooldwon = tool->cooldown,
         .HitZoneRadius = tool->hitZoneRadius,
         .HitZoneLength = tool->hitZoneLength,
         .Extraction = tool->extractionSettings,
         .Blow = tool->blow});
}

bool WeaponInteractor::RangedWeaponEquiped() const
{
    return weaponSettings->RangedWeaponEquiped();
}

bool WeaponInteractor::MeleeWeaponEquiped() const
{
    return weaponSettings->MeleeWeaponEquiped();
}

float WeaponInteractor::Damage() const
{
    return weaponSettings->Damage();
}

float WeaponInteractor::Cooldown() const
{
    return weaponSettings->Cooldwon();
}

float WeaponInteractor::HitZoneRadius() const
{
    return weaponSettings->HitZoneRadius();
}

float WeaponInteractor::HitZoneLength() const
{
    return weaponSettings->HitZoneLength();
}

void WeaponController::Awake()
{
    weaponSelect = GetComponent<IWeaponInteractor>();
    _weaponPresenter = GetComponent<IWeaponPresenter>();
    _manager = GetComponent<Sundrift::FPManager>();
}

void WeaponController::Start()
{
    // Awake has already found the components that a request needs.
    Player->ChangeEquippedItem.SetTryer(this, &WeaponController::Try_ChangeEquippedItem);
}

void WeaponController::Describe(Fields& fields)
{
    fields("Player", Player);
}

bool WeaponController::Try_ChangeEquippedItem(Ref<Game::SavableItem> item, bool)
{
    // No item at all isn't broken: null goes on to Equip, clears the hands and returns true.
    const bool isBroken = item && item->ItemData && item->IsBroken();
    if (isBroken)
        Player->Aim.ForceStop();
    // A broken item is refused, yet the hands don't keep the former one: Equip gets null, and the
    // caller gets false.
    Equip(isBroken ? nullptr : item);
    return !isBroken;
}

void WeaponController::Equip(const Ref<Game::SavableItem>& item)
{
    const PlayerWeaponID id = GetPlayerWeaponID(item);
    weaponSelect->Equip(id);
    // Must follow the interactor's Equip, which replaces the instance that Presented() returns;
    // earlier, the manager would get the former model.
    if (_manager)
        _manager->SetEquipped(item, id, _weaponPresenter->Presented());
}

PlayerWeaponID WeaponController::GetPlayerWeaponID(const Ref<Game::SavableItem>& item)
{
    return Game::WeaponIdOf(item);
}
