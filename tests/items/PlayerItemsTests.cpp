/*
 * Checks the containers, the save files, the hot bar, the equipment and the operations service in
 * a running game. The fixture empties the inventory first, and a Diary turns the events that a
 * test subscribes to into short lines, whose order is compared too. Controllers are switched on by
 * hand, because the operations model does nothing without its controller. Restart doesn't save, so
 * a test calls Autosave before it unless it wants to show that something is already on disk.
 */
#include "core/CoreScene.h"

#include "core/controllers/ControllersSystem.h"
#include "engine/files/Files.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/service/ItemsOwnership.h"
#include "items/world/DropModels.h"
#include "persistence/StorageModel.h"
#include "ui/hud/ActionsLogModel.h"

using namespace Game;
using namespace Game::Models;
using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
// Writes down what the player's items tell, in short.
class Diary : public Object
{
public:
    void Listen(ItemsContainer& container)
    {
        container.OnChangeCell.Add(this, &Diary::OnChangeCell);
        container.OnPreAddItems.Add(this, &Diary::OnPreAddItems);
        container.OnAddItems.Add(this, &Diary::OnAddItems);
    }
    void Listen(ActionsLogModel& log)
    {
        log.AddListener<MessageAppendCoinData>(this, &Diary::OnCoins);
        log.AddListener<MessageInventoryGatheredData>(this, &Diary::OnGathered);
        log.AddListener<MessageInventoryAttentionData>(this, &Diary::OnMissing);
    }
    void Listen(ItemsOwnershipModel& ownership) { ownership.OnItemOwnedByPlayer.Add(this, &Diary::OnOwned); }
    void Listen(DropItemModel& drop) { drop.OnItemDrop.Add(this, &Diary::OnDrop); }

    std::vector<std::string> Take() { return std::exchange(_lines, {}); }
    // Take doesn't clear this list; it grows through the whole test.
    std::vector<std::shared_ptr<SavableItem>> dropped;

private:
    void Write(const std::string& what, int number) { _lines.push_back(what + " " + std::to_string(number)); }
    void OnChangeCell(CellModel& cell) { Write("cell", cell.Id); }
    void OnPreAddItems(SavableItem&, int count) { Write("pre", count); }
    void OnAddItems(int, int count) { Write("add", count); }
    void OnCoins(const MessageAppendCoinData& message) { Write("coins", message.CountCoins); }
    void OnGathered(const MessageInventoryGatheredData& message)
    {
        Write("gathered " + message.ItemData->Name, message.CountItems);
    }
    void OnMissing(const MessageInventoryAttentionData& message) { _lines.push_back("no " + message.ItemData->Name); }
    void OnOwned(int id, int count) { Write("owned " + ItemsDB::Instance().GetItem(id).Name, count); }
    Ref<GameObject> OnDrop(const std::shared_ptr<SavableItem>& item, const Ref<Transform>&, bool)
    {
        dropped.push_back(item);
        return GameObject::Make("Bag");
    }

    std::vector<std::string> _lines;
};

// The accessors look the models up at each call and keep nothing, so they can be used right after
// Restart. The unnamed namespace keeps this class apart from others of the same name.
class PlayerItems : public CoreScene
{
protected:
    PlayerItems() { Find<InventoryModel>()->ItemsContainer().RemoveAllItems(); }

    static ItemsContainer& Inventory() { return Find<InventoryModel>()->ItemsContainer(); }
    static ItemsContainer& HotBar() { return Find<HotBarModel>()->ItemsContainer(); }
    static InventoryOperationsModel& Operations() { return *Find<InventoryOperationsModel>(); }
    static const ItemData& Data(std::string_view name) { return ItemsDB::Instance().GetItem(name); }
    static std::shared_ptr<SavableItem> Make(std::string_view name, int count = 1)
    {
        return Share<SavableItem>(Data(name), count);
    }
    static void Enable(ControllerID id)
    {
        const auto system = Find<Core::Controllers::ControllersSystem>();
        system->Activation(id);
        system->Startup(id);
    }
    static void Autosave() { Find<Core::Storage::StorageModel>()->SaveChanged(); }
    // The counts of the first cells.
    static std::vector<int> Counts(const ItemsContainer& container, int cells)
    {
        // An empty cell counts as 0, so a position in the result is also the number of the cell.
        std::vector<int> counts;
        for (int i = 0; i < cells; ++i)
            counts.push_back(container.IsHasItemInCell(i) ? container.GetItem(i)->Count() : 0);
        return counts;
    }
    // So that nothing more fits; gaps are left free.
    static void Fill(ItemsContainer& container, int gaps = 0)
    {
        // Cells before gaps are passed over even if they hold something, and occupied ones after
        // them keep their items.
        for (int i = gaps; i < container.CountCells(); ++i)
            if (container.IsEmptyCell(i))
                container.SetItem(i, Make("tool_hook"));
    }

    Diary diary;
};
} // namespace

// ---- Containers ----

TEST_F(PlayerItems, StacksAreFilledBeforeEmptyCells)
{
    Inventory().SetItem(3, Make("food_apple", 7));
    diary.Listen(Inventory());
    // 3 of the 25 top up cell 3, and the other 22 fill cells 0, 1 and 2 with 10, 10 and 2. The 0
    // returned is the number left without room.
    EXPECT_EQ(Inventory().AddItems(Data("food_apple").Id, 25), 0);
    EXPECT_THAT(Counts(Inventory(), 5), ElementsAre(10, 10, 2, 10, 0));
    EXPECT_THAT(
        diary.Take(), ElementsAre(
                          "cell 3", "pre 3", "add 3", "cell 0", "pre 10", "add 10", "cell 1", "pre 10", "add 10",
                          "cell 2", "pre 2", "add 2"));

    Fill(Inventory());
    // Throws away the events of Fill, so that the next Take shows the failed add alone.
    diary.Take();
    EXPECT_EQ(Inventory().AddItems(Data("food_coconut").Id, 4), 4);
    EXPECT_THAT(diary.Take(), IsEmpty());
    // Cells are emptied from the front: 10 from cell 0 and 2 from cell 1. The second call wants 25
    // of the 20 left and returns the 5 it couldn't take.
    EXPECT_EQ(Inventory().RemoveItems(Data("food_apple").Id, 12), 0);
    EXPECT_THAT(Counts(Inventory(), 4), ElementsAre(0, 8, 2, 10));
    EXPECT_EQ(Inventory().RemoveItems(Data("food_apple").Id, 25), 5);
    EXPECT_THROW(Inventory().AddItems(Data("food_apple").Id, -1), std::invalid_argument);
    EXPECT_THROW(Inventory().GetCell(99), std::out_of_range);
}

TEST_F(PlayerItems, StacksAreSplitMergedAndMeasured)
{
    const ItemData& apple = Data("food_apple");
    for (const auto& [cell, count] : {std::pair(0, 3), std::pair(1, 8), std::pair(2, 6)})
        Inventory().SetItem(cell, Make("food_apple", count));
    Inventory().AutoStackItems();
    EXPECT_THAT(Counts(Inventory(), 3), ElementsAre(10, 7, 0));

    EXPECT_EQ(Inventory().SplitItems(0, 4)->Count(), 4);
    // Asking for more than the cell holds takes all 7 and leaves it empty; splitting an empty cell
    // throws.
    EXPECT_EQ(Inventory().SplitItems(1, 12)->Count(), 7);
    EXPECT_THAT(Counts(Inventory(), 2), ElementsAre(6, 0));
    EXPECT_THROW(Inventory().SplitItems(1, 1), std::logic_error);

    // Cell 0 has room for 4 more and cell 1 is empty, so 14 apples fit and the fifteenth is left.
    Fill(Inventory(), 2);
    int left = 0;
    EXPECT_TRUE(Inventory().CanAddItem(apple, 14, left));
    EXPECT_EQ(left, 0);
    EXPECT_FALSE(Inventory().CanAddItem(apple, 15, left));
    EXPECT_EQ(left, 1);
}

TEST_F(PlayerItems, ValuesOfStacksThatArePlacedAreKept)
{
    const auto worn = Make("tool_hatchet");
    worn->GetProperty("Durability")->Float.Current = 5;
    const auto apples = Make("food_apple", 12);
    // The constructor cuts the count to the stack size of 10; SetCount doesn't, which is how the
    // stack gets too large here.
    apples->SetCount(12);
    apples->GetProperty("Hunger Change")->Int.Current = 1;
    Fill(Inventory(), 2);
    std::vector<std::shared_ptr<SavableItem>> left;
    // The two free cells take the hatchet and 10 apples. The 2 apples over come back first, then
    // the hook.
    EXPECT_FALSE(Inventory().AddAllItems({worn, apples, Make("tool_hook")}, left));
    // The very object is placed, not a copy, so its worn durability stays with it.
    EXPECT_EQ(Inventory().GetItem(0), worn);
    EXPECT_EQ(Inventory().GetItem(1)->GetProperty("Hunger Change")->Int.Current, 1);
    ASSERT_EQ(left.size(), 2u);
    EXPECT_EQ(left[0]->Count(), 2);
}

// ---- Save files ----

TEST_F(PlayerItems, WhatThePlayerHasSurvivesARestart)
{
    const auto hatchet = Make("tool_hatchet");
    hatchet->GetProperty("Durability")->Float.Current = 42;
    HotBar().SetItem(2, hatchet);
    Find<HotBarModel>()->Equp(2);
    Inventory().SetItem(4, Make("Wood", 17));
    const auto lost = Make("Stone", 3);
    lost->Id = 9999; // an item that a later version no longer has
    Inventory().SetItem(5, lost);
    Autosave();

    Restart();
    EXPECT_EQ(Inventory().CountCells(), 15);
    // Cell 5 comes back empty: an item whose Id is unknown is left out on loading, and the other
    // cells keep their places.
    EXPECT_THAT(Counts(Inventory(), 7), ElementsAre(0, 0, 0, 0, 17, 0, 0));
    EXPECT_EQ(Inventory().GetItem(4)->Name(), "Wood");
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 2);
    EXPECT_EQ(HotBar().GetItem(2)->GetProperty("Durability")->Float.Current, 42);
    EXPECT_EQ(HotBar().GetItem(0)->Name(), "hand");
}

TEST_F(PlayerItems, DamagedSavesAreMended)
{
    Autosave();
    // Wrong here are the equipped cell, which doesn't exist, the number of cells, three instead of
    // 6, and the Wood in the place of the hands. On loading, the Wood moves to cell 1 and the
    // hands are equipped.
    Files::Write(saveFolder / "hot_bar", R"({"EquipCellId": 77, "ItemsContainer": {"Cells": [
        {"Id": 9, "Item": {"Id": 10, "m_CurrentInStack": 5}}, {"Id": 1}, {"Item": {"Id": 0}}]}})");
    Files::Write(saveFolder / "inventory_expansion", R"({"ExpandCountLevel": -3, "ForeverExpandedCountLevel": 99999})");
    Restart();
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 0);
    EXPECT_EQ(HotBar().CountCells(), 6);
    EXPECT_EQ(HotBar().GetItem(0)->Name(), "hand");
    EXPECT_EQ(HotBar().GetItem(1)->Name(), "Wood") << "it gave way to the hands";
    EXPECT_EQ(HotBar().GetItem(1)->Count(), 5);
    // The negative level takes no cells away, and the huge one counts as three steps of 5 cells.
    EXPECT_EQ(Inventory().CountCells(), 15 + 3 * 5);
}

TEST_F(PlayerItems, BoughtCellsAreOnDiskAtOnceAndOutliveAResetOfTheGame)
{
    InventoryViewModel& expansion = *Find<InventoryViewModel>();
    // The first round buys 5 cells for good, the second 5 that a reset takes away. Autosave isn't
    // called before the restart, so the 25 cells show that each purchase writes itself to disk.
    for (int i = 0; i < 2; ++i)
    {
        Inventory().AddCells(expansion.CellsExpanded());
        i == 0 ? expansion.ExpandCellsForever() : expansion.ExpandCellsOnce();
    }
    Restart();
    EXPECT_EQ(Inventory().CountCells(), 25);

    Find<InventoryModel>()->Reset(); // as a revival does
    EXPECT_EQ(Inventory().CountCells(), 20);
    Find<InventoryViewModel>()->Reset();
    Autosave();
    Find<Core::Storage::StorageModel>()->ClearTracked();
    Restart();
    EXPECT_EQ(Inventory().CountCells(), 20);
    EXPECT_EQ(Inventory().GetItem(0)->Name(), "tool_hook") << "a new game has its first items";
}

// ---- Hot bar and equipment ----

TEST_F(PlayerItems, AToolThatBreaksGivesWayToTheHands)
{
    for (const int repairsLeft : {1, 0})
    {
        SCOPED_TRACE(repairsLeft);
        HotBar().SetItem(1, Make("tool_hatchet"));
        Find<HotBarModel>()->Equp(1);
        SavableItem& tool = *HotBar().GetItem(1);
        tool.GetProperty("Repair count")->Int.Current = repairsLeft;
        tool.GetProperty("Durability")->Float.Current = 0;
        // Writing Current changes the number in place; SetProperty hands it to the item as a
        // change, and the hot bar is back on the hands when it returns.
        tool.SetProperty(*tool.GetProperty("Durability"));
        EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 0);
        // A tool with a repair left stays in its cell, broken; one without disappears.
        EXPECT_EQ(HotBar().IsHasItemInCell(1), repairsLeft > 0);
    }
}

TEST_F(PlayerItems, OnlyEquipmentThatWorksCounts)
{
    InventoryEquipmentModel& equipment = *Find<InventoryEquipmentModel>();
    EXPECT_EQ(equipment.GetSlotIdByCategory(EquipmentCategory::Shoes), 2);
    EXPECT_EQ(equipment.GetSlotCategory(3), EquipmentCategory::None);
    equipment.ItemsContainer().SetItem(0, Make("equipment_sailor_head"));
    equipment.ItemsContainer().SetItem(1, Make("equipment_sailor_chest"));
    SavableItem& hat = *equipment.ItemsContainer().GetItem(0);
    // A durability below 0 counts as broken too. The hat keeps its slot but drops out of the list
    // of working equipment.
    hat.GetProperty("Durability")->Float.Current = -5;
    hat.SetProperty(*hat.GetProperty("Durability"));
    EXPECT_EQ(equipment.GetAllEquipedItems().size(), 2u);
    EXPECT_EQ(equipment.GetNotBrokenEquipedItems().size(), 1u);
    const ContainersModel& containers = *Find<ContainersModel>();
    EXPECT_EQ(containers.GetContainerID(equipment.ItemsContainer()), ContainerID::Equipment);
    EXPECT_FALSE(containers.GetContainer(ContainerID::Loot));
    // Containers are told apart by identity, so one that the model doesn't hold gives None.
    ItemsContainer chest;
    EXPECT_EQ(containers.GetContainerID(chest), ContainerID::None);
}

// ---- The service ----

TEST_F(PlayerItems, CoinsGoToTheBalanceAndSurviveAReset)
{
    Enable(ControllerID::InventoryOperationsController);
    diary.Listen(*Find<ActionsLogModel>());
    diary.Listen(Inventory());
    diary.Listen(HotBar());
    const int before = Find<CoinsModel>()->Coins();
    EXPECT_TRUE(Find<CoinsModel>()->IsFirstStart());
    Operations().AddItemToPlayer("coins", 50);
    EXPECT_THAT(diary.Take(), ElementsAre("coins 50"));
    // The balance is in its file without an Autosave. The single line taken above also shows that
    // no cell changed, since the diary listens to both containers.
    EXPECT_THAT(Files::Read(saveFolder / "coins"), testing::HasSubstr("\"Coins\":" + std::to_string(before + 50)));

    Find<Core::Storage::StorageModel>()->ClearTracked(); // a reset of the game
    Restart();
    EXPECT_EQ(Find<CoinsModel>()->Coins(), before + 50);
    EXPECT_FALSE(Find<CoinsModel>()->IsFirstStart());
}

TEST_F(PlayerItems, WhatDoesntFitIsGivenBackOrDroppedWithItsValues)
{
    Enable(ControllerID::InventoryOperationsController);
    Fill(HotBar());
    Fill(Inventory(), 1);
    diary.Listen(*Find<ActionsLogModel>());
    diary.Listen(*Find<DropItemModel>());
    // Cell 0 takes 10 apples, and the other 25 come back as 10, 10 and 5 with the changed
    // property. The coin goes to the balance, so it isn't among them.
    const auto result = Operations().TryAddItemsToPlayer(
        {{"food_apple", 35}, {"coins", 1}}, {.modifiedProperties = {{"Hunger Change", 3}}});
    EXPECT_FALSE(result.allAdded);
    ASSERT_EQ(result.notAddedItems.size(), 3u); // 10 fitted
    EXPECT_EQ(result.notAddedItems[2]->Count(), 5);
    EXPECT_EQ(result.notAddedItems[2]->GetProperty("Hunger Change")->Int.Current, 3);
    EXPECT_THAT(diary.Take(), ElementsAre("gathered food_apple 10", "coins 1"));
    EXPECT_THAT(diary.dropped, IsEmpty());

    Operations().AddItemToPlayer("food_apple", 12);
    ASSERT_EQ(diary.dropped.size(), 2u);
    EXPECT_EQ(diary.dropped[0]->Count() + diary.dropped[1]->Count(), 12);
    // The diary doesn't listen to messages about lost items, so an empty list means that nothing
    // was gathered.
    EXPECT_THAT(diary.Take(), IsEmpty());
    EXPECT_THROW(Operations().AddItemToPlayer("no such thing", 1), std::out_of_range);
    // 3 is an int, but Durability holds a float. A modified value must have the property's own
    // type, as the 3 for "Hunger Change" has above.
    EXPECT_THROW(
        Operations().AddItemToPlayer("tool_hatchet", 1, {}, {.modifiedProperties = {{"Durability", 3}}}),
        std::bad_variant_access);
}

TEST_F(PlayerItems, InventoryAndHotBarCountAsOne)
{
    Enable(ControllerID::InventoryOperationsController);
    Inventory().SetItem(0, Make("Wood", 4));
    HotBar().SetItem(3, Make("Wood", 2));
    // The priority sends all 5 to the stack of 2 in the hot bar, although the inventory has a
    // stack of Wood as well.
    Operations().AddItemToPlayer("Wood", 5, {}, {.priority = AddedItemDestinationPriority::HotBar});
    EXPECT_EQ(HotBar().GetItem(3)->Count(), 7);
    EXPECT_EQ(Operations().GetItemCount("Wood"), 11);
    EXPECT_EQ(Operations().GetEmptyCellsCount(), 14 + 4);

    diary.Listen(*Find<ActionsLogModel>());
    EXPECT_FALSE(Operations().PlayerHasItems({{"Wood", 11}, {"Stone", 1}, {"coins", 1}}, true));
    EXPECT_THAT(diary.Take(), ElementsAre("no Stone"));
    // The inventory gives its 4 first, then the hot bar 2 of its 7.
    Operations().RemoveItemsFromPlayer({{"Wood", 6}});
    EXPECT_EQ(Inventory().IsHasItemInCell(0), false);
    EXPECT_EQ(HotBar().GetItem(3)->Count(), 5);
    EXPECT_FALSE(Operations().TryRemoveItem("Stone"));

    // The model passes its calls on to the controller, so with the controller off nothing is added
    // and even the count is 0.
    Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::InventoryOperationsController);
    Operations().AddItemToPlayer("Wood", 5);
    EXPECT_EQ(Operations().GetItemCount("Wood"), 0) << "nobody answers";
    EXPECT_EQ(HotBar().GetItem(3)->Count(), 5);
}

TEST_F(PlayerItems, EquippingBringsTheItemIntoTheHotBar)
{
    Enable(ControllerID::InventoryOperationsController);
    Inventory().SetItem(7, Make("tool_hatchet"));
    HotBar().SetItem(1, Make("Wood"));
    Operations().TryEquipItem("tool_hatchet");
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 2);
    EXPECT_TRUE(Inventory().IsEmptyCell(7));

    Fill(HotBar());
    Inventory().SetItem(7, Make("tool_pickaxe"));
    // No cell is free, so the pickaxe trades places with the Wood in cell 1, the first after the
    // hands, though cell 2 is the equipped one.
    Operations().TryEquipItem("tool_pickaxe");
    EXPECT_EQ(Find<HotBarModel>()->EquipCell().Item()->Name(), "tool_pickaxe");
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 1);
    EXPECT_EQ(Inventory().GetItem(7)->Name(), "Wood");
    Operations().TryEquipItem("tool_shovel"); // the player has none
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 1);
}

TEST_F(PlayerItems, EachGainIsReportedOnce)
{
    // Put in before the ownership controller starts, so these 20 aren't reported.
    Inventory().SetItem(0, Make("Wood", 20));
    Enable(ControllerID::InventoryOperationsController);
    Enable(ControllerID::ItemsOwnershipController);
    diary.Listen(*Find<ItemsOwnershipModel>());
    Operations().AddItemToPlayer("Wood", 5);   // onto the stack
    Operations().AddItemToPlayer("Stone", 60); // two new stacks
    EXPECT_THAT(diary.Take(), ElementsAre("owned Wood 5", "owned Stone 50", "owned Stone 10"));

    // Cell 2 holds the second Stone stack, of 10. It moves as the same object and must not count
    // as a new gain.
    const auto stone = Inventory().GetItem(2);
    Inventory().ClearCell(2);
    HotBar().SetItem(3, stone); // moved, or put back from a chest
    Operations().AddItemToPlayer("Wood", 3, {}, {.belongsToPlayer = true});
    EXPECT_THAT(diary.Take(), IsEmpty());
}
