/*
 * Gives melee weapons other uses at the moment of the blow. A tool passes the hit on to the
 * resource in view, a restoring tool trades items for health, and a shovel picks another message
 * when it swings at ground to dig. The first two do their work in On_Hit, while the shovel decides
 * earlier, in TryAttackOnce, and gathers through the On_Hit that it inherits.
 */
#include "control/combat/first_person/FPTools.h"

#include "control/look/RaycastData.h"
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "ui/audio/AudioSystem.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/hud/HudModels.h"
#include "world/mineables/MineableObject.h"

namespace Sundrift
{

REGISTER_TYPE(FPTool)
REGISTER_TYPE(FPToolRestore)
REGISTER_TYPE(FPToolShovel)

void FPTool::On_Hit()
{
    FPMelee::On_Hit();
    const Ref<GameObject> object = HitObject();
    const auto mineable = object ? object->GetComponent<MineableObject>() : nullptr;
    // With an empty cell nothing is gathered, though the blow of the base class has already been
    // dealt.
    if (!mineable || !Core::Model<Game::Models::HotBarModel>()->EquipCell().IsHasItem())
        return;
    Core::Model<Game::Models::HintsModel>()->CheckHintIsNeeded(mineable);
    // Read before OnToolHit, so that the check for wear doesn't depend on what the hit does to the
    // object.
    const ToolPurpose purpose = mineable->RequiredToolPurpose();
    const Ref<RaycastData> look = Player()->RaycastData.Value();
    mineable->OnToolHit(look->CameraRay(), look->HitInfo(), _extractionSettings);
    // The resource hears of every hit that gets this far, but the tool wears only if one of its
    // settings fits the purpose.
    if (std::ranges::any_of(_extractionSettings, [&](const auto& setting) { return setting.ToolID == purpose; }))
        OnDecreaseDurability();
}

void FPTool::Describe(Fields& fields)
{
    FPMelee::Describe(fields);
    fields("_extractionSettings", _extractionSettings);
}

void FPToolRestore::On_Hit()
{
    const Ref<GameObject> object = HitObject();
    const auto restorable = object ? object->GetComponent<RestorableObject>() : nullptr;
    const Ref<IHealth> health = restorable ? restorable->Health() : nullptr;
    // Checked before TryPay, so that nobody pays for a thing that is whole already. Such a blow
    // also makes no sound here and sends no m_Hit.
    if (!health || health->Health() >= health->HealthMax())
        return;
    const bool isPaid = TryPay(restorable->ID());
    // Must be set before OnHitSound, which reads it. An unpaid blow leaves it empty and so gets
    // the ordinary sound of a melee hit.
    AudioIDOnHit = isPaid ? restorable->AudioIDRestorable() : AudioID{};
    OnHitSound(*object, HitPoint());
    if (isPaid)
    {
        // With a full health of 200 and _healPercent 10, each paid blow restores 200 / 100 * 10 =
        // 20.
        restorable->Restore(health->HealthMax() / 100 * _healPercent);
        if (isDecreaseDurability)
            OnDecreaseDurability();
    }
    // Sent for unpaid blows too.
    m_Hit.Send();
}

bool FPToolRestore::TryPay(RestorableID id) const
{
    const auto cost = std::ranges::find(_costs, id, &Cost::_id);
    // A thing without an entry in _costs can't be repaired, and the player gets no message about
    // it.
    if (cost == _costs.end())
        return false;
    const auto items = Core::Model<Game::Models::InventoryOperationsModel>();
    Game::Models::InventoryOperationsModel::Items price;
    for (const ItemCost& item : cost->_oneHealCost)
        price.push_back({item._name, item._count});
    // The whole price is checked before anything is taken, so a failed payment costs nothing.
    if (items->PlayerHasItems(price, false))
    {
        items->RemoveItemsFromPlayer(price);
        return true;
    }
    // Names each item of the price, not just those that are short.
    for (const ItemCost& item : cost->_oneHealCost)
        Core::Model<Game::Models::ActionsLogModel>()->SendMessage(
            Game::MessageInventoryAttentionData{Game::Models::ItemsDB::Instance().GetItem(item._name)});
    return false;
}

void FPToolRestore::OnHitSound(const GameObject& object, const Vector3& point)
{
    if (AudioIDOnHit == AudioID{})
        FPMelee::OnHitSound(object, point);
    else
        Game::AudioSystem::Instance()->PlayOnce(AudioIDOnHit, point);
}

void FPToolRestore::ItemCost::Describe(Fields& fields)
{
    fields("_name", _name);
    fields("_count", _count);
}

void FPToolRestore::Cost::Describe(Fields& fields)
{
    fields("_id", _id);
    fields("_oneHealCost", _oneHealCost);
}

void FPToolRestore::Describe(Fields& fields)
{
    FPMelee::Describe(fields);
    fields("_healValue", _healValue);
    fields("_healPercent", _healPercent);
    fields("_costs", _costs);
    fields("isDecreaseDurability", isDecreaseDurability);
}

bool FPToolShovel::TryAttackOnce(const Ref<Camera>&)
{
    if (!IsReady())
        return false;
    // Reach is tested first, because HitObject() may give none.
    const auto place = HasTargetInReach() ? HitObject()->GetComponent<MineableObject>() : nullptr;
    // m_Dig takes the place of m_MeleeAttack; the swing and its cooldown handling are the same for
    // both.
    if (place && place->RequiredToolPurpose() == ToolPurpose::Dig)
        m_Dig.Send();
    else
        m_MeleeAttack.Send(HasTargetInReach());
    Swing();
    return true;
}
} // namespace Sundrift
