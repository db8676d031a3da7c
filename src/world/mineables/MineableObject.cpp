/*
 * Turns blows on a resource into bags of loot and, at the end, into remains. OnToolHit looks up
 * what the tool takes, lowers the amount and drops an item for each whole unit passed.
 * DecreaseAllAmount calls the virtual DestroyObject once nothing is left, so a subclass decides
 * what its end looks like: MineableEnemy only switches its root off, and ResetObject can bring it
 * back.
 */
#include "world/mineables/MineableObject.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "services/statistics/StatisticsModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/mineables/ResourcesExtractionModel.h"
#include "world/objects/WorldObjectCreator.h"

namespace Sundrift
{
REGISTER_TYPE(MineableObject)
REGISTER_TYPE(MineableTree)
REGISTER_TYPE(MineableStone)
REGISTER_TYPE(MineableEnemy)

Vector3 MineableObject::DropLootPoint() const
{
    // Without a point of its own, loot appears one unit above the object.
    return _dropLootPoint ? _dropLootPoint->Position() : GetTransform().Position() + Math::Up;
}

std::optional<float> MineableObject::Extraction(const std::vector<ExtractionSetting>& settings) const
{
    // The first setting for this purpose counts. Without one the tool doesn't fit, and OnToolHit
    // leaves the amount alone.
    const auto setting = std::ranges::find(settings, _toolPurpose, &ExtractionSetting::ToolID);
    if (setting == settings.end())
        return std::nullopt;
    const int modifier = Core::Model<Game::Models::ResourcesExtractionModel>()->GetModifier(_toolPurpose);
    // A rate of 0.5 with a modifier of 2 takes 1 from the amount.
    return setting->ExtractionRate * static_cast<float>(modifier);
}

void MineableObject::OnToolHit(const Ray&, const RaycastHit&, const std::vector<ExtractionSetting>& settings)
{
    const std::optional<float> extraction = Extraction(settings);
    if (!extraction)
        return;
    // Rounding up before and after pays out only when a whole unit is passed. From 3, blows of 0.4
    // leave 2.6 and 2.2, which both still round to 3 and drop nothing; the third leaves 1.8, which
    // rounds to 2 and drops one item.
    const int before = Math::Ceil(Amount());
    DecreaseAllAmount(*extraction);
    // DestroyObject may already have run at this point, so DropLootPoint has to work after it too.
    DropLoot(before - Math::Ceil(Amount()), false);
}

void MineableObject::DecreaseAllAmount(float amount)
{
    // Listeners of the event see the new amount, which can be below zero, before DestroyObject is
    // called.
    _amountResources -= amount;
    _onAmountDecreased();
    if (_amountResources <= 0)
        DestroyObject();
}

void MineableObject::TellTool(bool isInHand) const
{
    const bool isDug = _toolPurpose == ToolPurpose::Dig;
    // A purpose that is neither Dig nor CutWood gets the pickaxe.
    const char* const icon = isDug                                  ? "tool_shovel"
                             : _toolPurpose == ToolPurpose::CutWood ? "tool_hatchet"
                                                                    : "tool_pickaxe";
    // Wood and stone share one help text. With the tool already in hand, neither source is named.
    const auto source = isDug ? LocalizationKeyID::Why_Dig_Help : LocalizationKeyID::Why_Wood_Help;
    const auto help = isInHand ? LocalizationKeyID::Why_ToolInHand_Help : source;
    Core::Model<Game::Models::SpesialMessagesModel>()->Refuse(icon, NeededTool(), help);
}

LocalizationKeyID MineableObject::NeededTool() const
{
    using enum LocalizationKeyID;
    return _toolPurpose == ToolPurpose::CutWood      ? Why_Wood
           : _toolPurpose == ToolPurpose::BreakRocks ? Why_Stone
                                                     : Why_Dig;
}

void MineableObject::OfferMoreSpace() const
{
    Core::Model<Game::Models::FullInventoryModel>()->ShowFullPopup();
}

void MineableObject::DestroyObject()
{
    // The remains come first, as they take their place from this object's transform.
    LeaveRemains();
    Destroy(_root);
    Destroyed.Send();
}

void MineableObject::LeaveRemains()
{
    // The offset is in the object's own space and turns with it, but the remains themselves stand
    // unrotated.
    if (m_DestroyedObject)
        Instantiate(
            m_DestroyedObject, GetTransform().TransformPoint(_offsetObjectDestroyed), glm::identity<Quaternion>(),
            Core::Model<Game::WorldObjectCreator>()->Transform());
}

void MineableObject::DropLoot(int count, bool isLastExtraction)
{
    // A blow that passes no whole unit ends here. This also keeps a negative count out of the
    // unsigned number for the statistics.
    if (count <= 0)
        return;
    DropItems(m_Loot.ItemName(), count);
    Core::Model<Game::Models::StatisticsModel>()->GatherResource(static_cast<std::uint32_t>(count));
    if (isLastExtraction && _bonusCount > 0 && IsBonusToolEquipped())
        DropItems(_itemName, _bonusCount);
}

void MineableObject::DropItems(const std::string& name, int count)
{
    const Game::ItemData& item = Core::Model<Game::Models::ItemsDB>()->GetItem(name);
    // With a StackSize of 10, a count of 25 makes three bags, with 25, 15 and 5 left at each step.
    // StackSize must be above zero, or the loop would not end.
    for (int left = count; left > 0; left -= item.StackSize) // a bag holds one stack
        Core::Model<Game::Models::DropItemModel>()->DropItemFloating(
            Share<Game::SavableItem>(item, left), DropLootPoint(), true, true);
}

bool MineableObject::IsBonusToolEquipped() const
{
    const Game::CellModel& cell = Core::Model<Game::Models::HotBarModel>()->EquipCell();
    // The cell is tested first, because an empty one has no item to ask for its name.
    return cell.IsHasItem() && std::ranges::find(Items, cell.Item()->Name()) != Items.end();
}

void MineableObject::Describe(Fields& fields)
{
    fields("_toolPurpose", _toolPurpose);
    fields("_root", _root);
    fields("_dropLootPoint", _dropLootPoint);
    fields("m_DestroyedObject", m_DestroyedObject);
    fields("_offsetObjectDestroyed", _offsetObjectDestroyed);
    fields("m_Loot", m_Loot);
    fields("_amountResources", _amountResources);
    fields("_itemName", _itemName);
    fields("_bonusCount", _bonusCount);
    fields("Items", Items);
    fields("_onAmountDecreased", _onAmountDecreased);
}

void MineableEnemy::DestroyObject()
{
    LeaveRemains();
    Root()->SetActive(false); // not destroyed: it goes back to its pool
    Destroyed.Send();
}

void MineableEnemy::ResetObject()
{
    // The amount is restored before the root is switched on, so whatever wakes with it finds a
    // full resource.
    SetAmount(_intialAmountResources);
    Root()->SetActive(true);
}

const std::vector<Ref<Renderer>>& MineableEnemy::GetRenderers()
{
    // A list set in the fields is used as it is. Otherwise the first call searches the root and
    // keeps what it finds, so renderers added later are not noticed.
    if (_renderers.empty())
        _renderers = Root()->GetComponentsInChildren<Renderer>();
    return _renderers;
}

void MineableEnemy::Describe(Fields& fields)
{
    MineableObject::Describe(fields);
    fields("_intialAmountResources", _intialAmountResources);
    fields("_renderers", _renderers);
}
} // namespace Sundrift
