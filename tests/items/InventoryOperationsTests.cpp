/*
 * Drives the operations service in a running game and checks where items end up: on a stack, in a
 * free cell, on the ground or in a currency balance. Small listeners subscribe to the events of
 * the models and collect what arrives; their Take hands that out and starts afresh, so a check
 * covers what happened since the previous Take. The fixture adds a message listener to
 * PlayerItems, which supplies the containers, the restarts and the text form of a container.
 */
#include "items/PlayerItems.h"

#include "control/scenes/PlayerScenesModel.h"
#include "items/service/Currencies.h"
#include "items/service/ItemsOwnership.h"
#include "items/world/DropModels.h"
#include "ui/hud/ActionsLogModel.h"

using namespace Game;
using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// Records the messages to the player.
class Messages : public Object
{
public:
    explicit Messages(ActionsLogModel& log)
    {
        // No message type is named here: it follows from the parameter of the handler, so changing
        // that parameter changes what is heard.
        log.AddListener(this, &Messages::Gather);
        log.AddListener(this, &Messages::Bonus);
        log.AddListener(this, &Messages::Lose);
        log.AddListener(this, &Messages::Lack);
        log.AddListener(this, &Messages::Coins);
        log.AddListener(this, &Messages::Blueprints);
    }
    std::vector<std::string> Take() { return std::exchange(_lines, {}); }

private:
    void Write(const std::string& what, int count, const std::string& name)
    {
        _lines.push_back(what + " " + std::to_string(count) + " " + name);
    }
    void Gather(const MessageInventoryGatheredData& m) { Write("gathered", m.CountItems, m.ItemData->Name); }
    void Bonus(const MessageInventoryGatheredBonusData& m) { Write("bonus", m.CountItems, m.ItemData->Name); }
    void Lose(const MessageInventoryDroppedData& m) { Write("lost", m.CountItems, m.ItemData->Name); }
    void Lack(const MessageInventoryAttentionData& m) { _lines.push_back("lacks " + m.ItemData->Name); }
    void Coins(const MessageAppendCoinData& m) { Write("gained", m.CountCoins, "coins"); }
    void Blueprints(const MessageAppendBlueprintData& m) { Write("gained", m.CountBlueprints, "blueprints"); }
    std::vector<std::string> _lines;
};

// Records the items that are dropped into the world.
class Ground : public Object
{
public:
    // The event expects an object back from its listener, so Drop puts an empty detached one into
    // the current scene and keeps the item itself for the checks.
    explicit Ground(DropItemModel& model) { model.OnItemDrop.Add(this, &Ground::Drop); }
    std::vector<std::shared_ptr<SavableItem>> items;

private:
    Ref<GameObject> Drop(const std::shared_ptr<SavableItem>& item, const Ref<Transform>&, bool)
    {
        items.push_back(item);
        return SceneManager::Current().Add(GameObject::MakeDetached("Dropped"));
    }
};

// Adds up the counts whatever the item's Id, so a report in two parts, such as 5 and 7, reads as
// 12.
class Collected : public Object
{
public:
    explicit Collected(ItemsOwnershipModel& model) { model.OnItemOwnedByPlayer.Add(this, &Collected::Count); }
    int Take() { return std::exchange(_count, 0); }

private:
    void Count(int, int count) { _count += count; }
    int _count = 0;
};

class InventoryOperations : public PlayerItems
{
protected:
    // Members are built after the base class, whose constructor has already run the first frame,
    // so the log can be found here.
    Messages messages{*Find<ActionsLogModel>()};
    using Config = InventoryOperationsModel::ItemConfig;
    using Priority = InventoryOperationsModel::AddedItemDestinationPriority;
};
} // namespace

TEST_F(InventoryOperations, CoinsGoToTheBalanceAndAreOnDiskWithTheNextSave)
{
    const std::string before = Show(*inventory) + Show(*hotBar);
    operations->AddItemToPlayer("coins", 50);
    operations->AddItemToPlayer("blueprints", 2);
    // A new game begins with 50 coins and 3 blueprints, which makes 100 and 5.
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 100);
    EXPECT_THAT(messages.Take(), ElementsAre("gained 50 coins", "gained 2 blueprints"));
    EXPECT_EQ(Show(*inventory) + Show(*hotBar), before);
    EXPECT_TRUE(Find<CoinsModel>()->IsFirstStart());
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Kill();
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 100);
    EXPECT_EQ(Find<BluePrintsModel>()->BluePrints(), 5);
    EXPECT_FALSE(Find<CoinsModel>()->IsFirstStart());

    Find<Core::Storage::StorageModel>()->ClearForNewGame();
    Kill();
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 100);
    EXPECT_EQ(Find<BluePrintsModel>()->BluePrints(), 5);
}

TEST_F(InventoryOperations, ItemsWithoutRoomAreDroppedInWholeStacks)
{
    Ground ground(*Find<DropItemModel>());
    Fill(*inventory);
    Fill(*hotBar);
    hotBar->SetItem(5, Make("food_apple", 6));
    // The one open stack holds 6 apples, so 4 of the 27 fit and the other 23 fall as 10, 10 and 3.
    operations->AddItemToPlayer("food_apple", 27, {}, {.belongsToPlayer = true});
    EXPECT_EQ(hotBar->GetItem(5)->Count(), 10);
    std::vector<int> counts;
    for (const auto& item : ground.items)
    {
        counts.push_back(item->Count());
        EXPECT_TRUE(item->HasProperty(ItemProperty::Name::BelongsToPlayer));
    }
    EXPECT_THAT(counts, ElementsAre(10, 10, 3));
    EXPECT_THAT(
        messages.Take(),
        ElementsAre("gathered 4 food_apple", "lost 10 food_apple", "lost 10 food_apple", "lost 3 food_apple"));

    // The Try form drops nothing and hands the rest back with the changed properties on it.
    // Hatchets don't stack, so 2 of them make two entries, while the coin needs no cell and isn't
    // among them.
    const auto result = operations->TryAddItemsToPlayer(
        {{"tool_hatchet", 2}, {"coins", 1}}, {.modifiedProperties = {{"Durability", 30.0f}}});
    EXPECT_FALSE(result.allAdded);
    ASSERT_EQ(result.notAddedItems.size(), 2u);
    EXPECT_EQ(result.notAddedItems[1]->GetProperty(ItemProperty::Name::Durability)->Float.Current, 30);
    EXPECT_EQ(ground.items.size(), 3u); // what happens to the rest is up to the caller
}

TEST_F(InventoryOperations, AnItemInTheHandsCellIsDroppedWhenAllIsFull)
{
    Fill(*inventory);
    Fill(*hotBar);
    // This takes the place of the hands, which belong in cell 0. With no free cell to move to, the
    // hatchet stays there through the restart and falls once the environment is loaded.
    hotBar->SetItem(0, Make("tool_hatchet"));
    SaveAndRestart();
    EXPECT_EQ(hotBar->GetItem(0)->Name(), "tool_hatchet"); // without a world, nothing can be dropped

    Ground ground(*Find<DropItemModel>());
    Find<PlayerScenesModel>()->OnEnvironmentLoaded();
    EXPECT_EQ(hotBar->GetItem(0)->Name(), "hand");
    ASSERT_EQ(ground.items.size(), 1u);
    EXPECT_EQ(ground.items[0]->Name(), "tool_hatchet");
}

TEST_F(InventoryOperations, InventoryAndHotBarCountAsOne)
{
    inventory->RemoveAllItems();
    inventory->SetItem(0, Make("food_apple", 4));
    hotBar->SetItem(3, Make("food_apple", 8));
    // 2 apples top up the stack of 8 in cell 3, and the other 3 open cell 1, the first free one
    // after the hands. With the 4 in the inventory that makes 17. displayAsExtraItem turns the
    // message from gathered into bonus.
    operations->AddItemToPlayer("food_apple", 5, {}, {.priority = Priority::HotBar, .displayAsExtraItem = true});
    EXPECT_EQ(Show(*hotBar), "hand, food_apple 3, -, food_apple 10");
    EXPECT_EQ(operations->GetItemCount("food_apple"), 17);
    EXPECT_EQ(operations->GetEmptyCellsCount(), 14 + 3);
    // The inventory gives first: its 4 apples go, then 2 of the 3 in cell 1 of the hot bar.
    operations->RemoveItemFromPlayer("food_apple", 6);
    EXPECT_EQ(Show(*inventory), "");
    EXPECT_EQ(operations->GetItemCount("food_apple"), 11);
    EXPECT_TRUE(operations->TryRemoveItem("food_apple"));
    EXPECT_FALSE(operations->TryRemoveItem("Wood"));
    EXPECT_THAT(messages.Take(), ElementsAre("bonus 5 food_apple", "lost 6 food_apple", "lost 1 food_apple"));

    const InventoryOperationsModel::Items cost{{"food_apple", 10}, {"Wood", 1}, {"Stone", 1}};
    EXPECT_FALSE(operations->PlayerHasItems(cost, true));
    EXPECT_THAT(messages.Take(), ElementsAre("lacks Wood")); // only the first missing item is named

    const ItemData& hatchet = ItemsDB::Instance().GetItem("tool_hatchet");
    // TryRemoveItem took the last apple from cell 1, so 15 cells are free in the inventory and 4
    // in the hot bar, one for each hatchet.
    EXPECT_TRUE(operations->CanAddItemToPlayer(hatchet, 15 + 4));
    EXPECT_FALSE(operations->CanAddItemToPlayer(hatchet, 15 + 5));
}

TEST_F(InventoryOperations, UnknownNamesFailAndUnknownCurrenciesAreNotGiven)
{
    EXPECT_ANY_THROW(operations->AddItemToPlayer("Wooden", 1));
    EXPECT_ANY_THROW(operations->AddItemToPlayer("food_apple", -1));
    // GetItem gives a reference to the shared definition, so the cast changes the bottle for the
    // whole game. It becomes a currency without a balance: the call logs the error and reports
    // failure, but returns no item to place elsewhere.
    const_cast<ItemData&>(ItemsDB::Instance().GetItem("bottle_with_treasure")).Category = "Currency";
    const auto result = operations->TryAddItemsToPlayer({{"bottle_with_treasure", 5}});
    EXPECT_FALSE(result.allAdded);
    EXPECT_THAT(result.notAddedItems, IsEmpty());
    EXPECT_TRUE(log.Contains("Not handled exeption"));
}

TEST_F(InventoryOperations, AnItemIsTakenInHandByWayOfTheHotBar)
{
    const auto model = Find<HotBarModel>();
    hotBar->SetItem(1, Make("food_apple", 2));
    inventory->SetItem(0, Make("tool_hook"));
    operations->TryEquipItem("tool_hook");
    EXPECT_EQ(Show(*hotBar), "hand, food_apple 2, tool_hook");
    EXPECT_EQ(model->EquipCellId(), 2);
    EXPECT_TRUE(inventory->IsEmptyCell(0));

    Fill(*hotBar);
    inventory->SetItem(0, Make("tool_hatchet"));
    // With no free cell the hatchet changes places with the apples in cell 1, not with the hook in
    // the equipped cell 2. Cell 0 keeps the hands.
    operations->TryEquipItem("tool_hatchet");
    EXPECT_EQ(model->EquipCellId(), 1);
    EXPECT_EQ(hotBar->GetItem(1)->Name(), "tool_hatchet");
    EXPECT_EQ(inventory->GetItem(0)->Name(), "food_apple");
}

TEST_F(InventoryOperations, EachItemIsReportedAsCollectedOnce)
{
    Collected collected(*Find<ItemsOwnershipModel>());
    inventory->RemoveAllItems();
    operations->AddItemToPlayer("food_apple", 5); // a new stack
    EXPECT_EQ(collected.Take(), 5);
    operations->AddItemToPlayer("food_apple", 12); // fills that stack and begins another one
    EXPECT_EQ(collected.Take(), 12);
    operations->AddItemToPlayer("food_apple", 1, {}, {.belongsToPlayer = true});
    EXPECT_EQ(collected.Take(), 0);

    // The full stack is moved through the cells themselves, without the operations service, and
    // must not count as a second gain.
    const auto moved = inventory->GetItem(0);
    inventory->ClearCell(0);
    hotBar->SetItem(4, moved);
    EXPECT_EQ(collected.Take(), 0);

    // Leaves 5 in the stack, so the 3 found apples fit and AddToCell returns 0 for the rest. They
    // are new to the player and do count.
    hotBar->RemoveItemsFromCell(4, 5);
    const auto found = Make("food_apple"); // dragged from a chest onto that stack
    found->SetCount(3);
    EXPECT_EQ(hotBar->AddToCell(4, *found), 0);
    EXPECT_EQ(collected.Take(), 3);
}
