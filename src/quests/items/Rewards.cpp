#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneEvent.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemDatabase.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ItemPopups.h"
#include "items/world/DropModels.h"
#include "quests/map/Quest.h"
#include "world/interactables/RequiredItemsObject.h"
#include "world/treasure/TreasureLootModel.h"

// Components with which a stage takes items from the player, or gives them some.
namespace Game::QuestSystem::Map::Extra
{
using namespace Models;

namespace
{
// Items without room in the bag lie at the player's feet until they are taken.
void GiveToPlayer(const std::string& name, int count, const AddItemConfig& config = {})
{
    const auto result = Core::Model<InventoryOperationsModel>()->TryAddItemsToPlayer({{name, count}}, config);
    for (const auto& stack : result.notAddedItems)
        Core::Model<DropItemModel>()->DropItem(stack, {}, true);
}
} // namespace

// Reports when the player gets an item of a certain kind.
class PlayerReciveItemEvent : public Component
{
public:
    void OnEnable() override
    {
        _count = Count();
        if (_orHasItAlready && _count > 0)
            onItemRecived();
    }
    // Counts once a frame: an item that is moved within the bag is in no cell, or in two, for a moment.
    void Update() override
    {
        const int before = std::exchange(_count, Count());
        if (_count > before)
            onItemRecived();
    }
    void Describe(Fields& fields) override
    {
        fields("requiredItemId", requiredItemId);
        fields("orHasItAlready", _orHasItAlready);
        fields("onItemRecived", onItemRecived);
    }

private:
    int Count() const { return Core::Model<InventoryOperationsModel>()->GetItemCount(requiredItemId); }

    int requiredItemId = 0;
    bool _orHasItAlready = false; // also reports an item that the player has at the start
    SceneEvent onItemRecived;
    int _count = 0; // that the player has
};
REGISTER_TYPE(PlayerReciveItemEvent)

// Gives the player one item, optionally with other property values, and optionally puts it into their hand.
class ReciveItem : public Component
{
public:
    void Recive()
    {
        GiveToPlayer(itemName, 1, Config());
        if (autoEquip)
            Core::Model<InventoryOperationsModel>()->TryEquipItem(itemName);
        onRewardRecived();
    }
    void Describe(Fields& fields) override
    {
        fields("itemName", itemName);
        fields("autoEquip", autoEquip);
        fields("modifyProperties", modifyProperties);
        fields("modifiedPropertyValues", modifiedPropertyValues);
        fields("onRewardRecived", onRewardRecived);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Recive", &ReciveItem::Recive);
    }

private:
    AddItemConfig Config() const
    {
        AddItemConfig config;
        if (!modifyProperties)
            return config;
        for (const auto& value : modifiedPropertyValues)
            switch (value->Type)
            {
            case ItemProperty::Type::Int:
                config.modifiedProperties[value->Name] = value->Int.Current;
                break;
            case ItemProperty::Type::IntRange:
                config.modifiedProperties[value->Name] = value->IntRange.Current();
                break;
            case ItemProperty::Type::Float:
                config.modifiedProperties[value->Name] = value->Float.Current;
                break;
            case ItemProperty::Type::FloatRange:
                config.modifiedProperties[value->Name] = value->FloatRange.Current();
                break;
            default:
                break;
            }
        return config;
    }

    std::string itemName;
    bool autoEquip = false;
    bool modifyProperties = false;
    ItemProperty::Values modifiedPropertyValues;
    SceneEvent onRewardRecived;
};
REGISTER_TYPE(ReciveItem)

// An object of the story that the player takes. Without an empty cell, the player is told how to get a larger bag. With
// the largest bag they may take it anyway, since its items need no cell or lie at the player's feet.
class ReciveItemInteractable : public ItemsRelatedInteractableBase
{
public:
    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override { return {}; }
    bool CanUse() const override { return true; }
    void Use() override
    {
        if (Core::Model<InventoryOperationsModel>()->GetEmptyCellsCount() > 0 ||
            Core::Model<InventoryViewModel>()->IsMaxExpandLevel())
            _onItemsPlaced();
        else
            Core::Model<FullInventoryModel>()->ShowFullPopup();
    }
    void Describe(Fields& fields) override { fields("_onItemsPlaced", _onItemsPlaced); }

private:
    SceneEvent _onItemsPlaced;
};
REGISTER_TYPE(ReciveItemInteractable)

// Several places that all need items. They are emptied when the stage is left.
class RequireItemsGroup : public Component
{
public:
    void CheckCondition()
    {
        if (std::ranges::all_of(requiredItemsObjects, [](const auto& place) { return place->ItemsPlaced(); }))
            onAllItemsPlaced();
    }
    void Start() override { CheckCondition(); }
    void OnDisable() override
    {
        if (IsStageLeft(*this))
            for (const Ref<RequiredItemsObject>& place : requiredItemsObjects)
                place->SetItemsPlaced(false);
    }
    void Describe(Fields& fields) override
    {
        fields("requiredItemsObjects", requiredItemsObjects);
        fields("onAllItemsPlaced", onAllItemsPlaced);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("CheckCondition", &RequireItemsGroup::CheckCondition);
    }

private:
    std::vector<Ref<RequiredItemsObject>> requiredItemsObjects;
    SceneEvent onAllItemsPlaced;
};
REGISTER_TYPE(RequireItemsGroup)

class Reward : public Component
{
public:
    void ReceiveReward()
    {
        GiveToPlayer(rewardItemName, rewardItemCount);
        onRewardRecived();
    }
    void Describe(Fields& fields) override
    {
        fields("rewardItemName", rewardItemName);
        fields("rewardItemCount", rewardItemCount);
        fields("onRewardRecived", onRewardRecived);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ReceiveReward", &Reward::ReceiveReward);
    }

private:
    std::string rewardItemName;
    int rewardItemCount = 1;
    SceneEvent onRewardRecived;
};
REGISTER_TYPE(Reward)

// Drops a chest with half the items of a treasure group, rounded up and drawn anew each time.
class RewardBox : public Component
{
public:
    void ReceiveReward()
    {
        std::vector<std::shared_ptr<SavableItem>> items;
        std::vector<ItemConfig> left =
            (*Core::Model<TreasureLootModel>()->TreasureLootGroupProvider())[lootGroupID].items;
        Random& random = Application::Current().GetRandom();
        for (std::size_t drawn = 0; drawn < left.size(); ++drawn)
        {
            const auto index = random.Range(0, static_cast<int>(left.size()));
            const ItemConfig config = left[static_cast<std::size_t>(index)];
            left.erase(left.begin() + index);
            if (const auto item = ItemsDB::Instance().ItemDatabase().Find(config.name))
                items.push_back(Share<SavableItem>(*item, random.RangeInclusive(config.countMin, config.countMax)));
        }
        if (!items.empty())
            Core::Model<DropContainerModel>()->DropContainer(
                (dropPoint ? *dropPoint : GetTransform()).Position(), 0, items, false);
        onRewardRecived();
    }
    void Describe(Fields& fields) override
    {
        fields("onRewardRecived", onRewardRecived);
        fields("dropPoint", dropPoint);
        fields("lootGroupID", lootGroupID);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ReceiveReward", &RewardBox::ReceiveReward);
    }

private:
    SceneEvent onRewardRecived;
    Ref<Transform> dropPoint; // if there is none, this object's place
    LootGroupID lootGroupID = LootGroupID::None;
};
REGISTER_TYPE(RewardBox)
} // namespace Game::QuestSystem::Map::Extra
