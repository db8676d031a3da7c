#include "control/combat/ThirdPersonMeleeDamager.h"

#include "control/combat/DamageReceivers.h"
#include "control/combat/HeldWeapon.h"
#include "control/look/AimRay.h"
#include "control/look/RaycastData.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "creatures/enemies/Dangers.h"
#include "engine/physics/Collider.h"
#include "items/containers/HotBarModel.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/HudModels.h"
#include "world/mineables/MineableObject.h"

using Game::AudioSystem;
using Game::Models::HintsModel;
using Game::Models::HotBarModel;
using Sundrift::MineableObject;

REGISTER_TYPE(ThirdPersonMeleeDamager, Order::MeleeDamager)

namespace
{
// The item that is selected in the hot bar, or none.
Ref<Game::SavableItem> HeldItem()
{
    const Game::CellModel& cell = Core::Model<HotBarModel>()->EquipCell();
    return cell.IsHasItem() ? cell.Item().get() : nullptr;
}
} // namespace

void ThirdPersonMeleeDamager::Update()
{
    const Vector3 origin = GetTransform().Position() + shiftPosition;
    const Vector3 forward = GetTransform().Forward();
    const Vector3 from = origin + forward * hitZoneRadius;
    const Vector3 to = from + forward * (hitZoneLength - 2 * hitZoneRadius);
    _collidersCount = Physics::OverlapCapsule(from, to, hitZoneRadius, _targetColliders, layerMask);
}

void ThirdPersonMeleeDamager::DoDamageInZone()
{
    const bool hasHit = DamageTargets();
    AudioSystem::Instance()->PlayOnce(AudioID::Whoosh02);
    if (hasHit || TryUseTool() || DamageBuilding())
        DecreaseDurability();
}

bool ThirdPersonMeleeDamager::DamageTargets()
{
    bool hasHit = false;
    for (const Ref<Collider>& target : TargetColliders())
    {
        if (!target || Spares(target->GetGameObject()))
            continue;
        const Ref<IDamageable> damageable = target->GetComponent<IDamageable>();
        if (!damageable)
            continue;
        const Ref<GameObject> object = target->GetGameObject();
        OnStrike(*object);
        damageable->Damage(DamageTo(*object), Player()->GetGameObject());
        Core::Model<HintsModel>()->TryShowMinableToolHint(object);
        hasHit = true;
    }
    return hasHit;
}

// The player's own things are only hit if the player looks at them and no enemy is near.
bool ThirdPersonMeleeDamager::Spares(const GameObject& object)
{
    if (object.GetComponent<DamageReceiver>())
        return true;
    if (!IsPlayersOwn(object))
        return false;
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    return !look || look->HitObject().Get() != &object || Game::IsAnEnemyNear(GetTransform().Position());
}

bool ThirdPersonMeleeDamager::DamageBuilding()
{
    RaycastHit hit;
    if (!Physics::Raycast(AimRay(GetTransform()), hit, hitZoneLength, Layers::MaskOf({"Scenery"}), Triggers::Ignore))
        return false;
    const GameObject& object = hit.collider->GetGameObject();
    const Ref<IDamageable> building = object.GetComponentInParent<IDamageable>();
    if (!building || object.GetComponentInParent<DamageReceiver>() || Game::IsAnEnemyNear(GetTransform().Position()))
        return false;
    OnStrike(object);
    building->Damage(DamageTo(object), Player()->GetGameObject());
    return true;
}

// Bare hands hurt only the player's own buildings: a new life may begin without tools, within closed walls.
float ThirdPersonMeleeDamager::DamageTo(const GameObject& object) const
{
    constexpr float bareHands = 3;
    return IsPlayersOwn(object) ? std::max(damage, bareHands) : damage;
}

bool ThirdPersonMeleeDamager::TryUseTool()
{
    const Ref<Sundrift::RaycastData> look = Player()->RaycastData.Value();
    const Ref<GameObject> object = look ? look->HitObject() : nullptr;
    const Ref<Game::SavableItem> item = HeldItem();
    if (!object || !item || !item->ItemData)
        return false;

    const Ref<MineableObject> mineable = object->GetComponent<MineableObject>();
    Core::Model<HintsModel>()->CheckHintIsNeeded(mineable);
    if (!mineable)
        return false;
    const Sundrift::ToolPurpose purpose = mineable->RequiredToolPurpose();
    const auto sounds = object->GetComponent<Game::AudioIdentifier>();
    OnStrike(*object);
    mineable->OnToolHit(look->CameraRay(), look->HitInfo(), extractionSettings);
    if (sounds)
        sounds->PlayAny(look->HitInfo().point);
    return std::ranges::any_of(extractionSettings, [&](const auto& setting) { return setting.ToolID == purpose; });
}

void ThirdPersonMeleeDamager::DecreaseDurability()
{
    Game::WearItem(HeldItem(), GetTransform().Position(), audioBroken);
}

void ThirdPersonMeleeDamager::Describe(Fields& fields)
{
    fields("damage", damage);
    fields("hitZoneRadius", hitZoneRadius);
    fields("hitZoneLength", hitZoneLength);
    fields("shiftPosition", shiftPosition);
    fields("layerMask", layerMask);
    fields("audioBroken", audioBroken);
    fields("extractionSettings", extractionSettings);
}

void ThirdPersonMeleeDamager::Methods(MethodList& list)
{
    Component::Methods(list);
    list("DoDamageInZone", &ThirdPersonMeleeDamager::DoDamageInZone);
}
