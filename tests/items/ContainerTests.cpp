/*
 * Checks the rules for stacks and cells, from a bare container up to the hot bar, inventory and
 * equipment, and what of them survives in the save files. Tests put items in, act through the
 * models and compare the text from Show() with the expected cells. SaveAndRestart() carries the
 * running state through the files, while Kill() starts again from what is already there, so a test
 * that writes a save by hand must follow it with Kill(). Models are looked up with Find again
 * after a restart, because an earlier pointer belongs to the earlier run.
 */
#include "core/ids/ItemIDs.h"
#include "items/PlayerItems.h"

#include "engine/files/Files.h"
#include "items/containers/ContainersModel.h"
#include "items/containers/ExpandsModel.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/containers/InventoryViewModel.h"
#include "ui/Refusals.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Records the events of a container.
class Notes : public Object
{
public:
    // All three events append to the same text, so the test sees their order across events as well
    // as their arguments.
    explicit Notes(ItemsContainer& container)
    {
        container.OnChangeCell.Add(this, &Notes::Change);
        container.OnPreAddItems.Add(this, &Notes::PreAdd);
        container.OnAddItems.Add(this, &Notes::Add);
    }
    std::string text;

private:
    // A comma follows the first two events and a semicolon the last, so one semicolon closes the
    // record of one stack.
    void Change(CellModel& cell) { text += "cell " + std::to_string(cell.Id) + ", "; }
    void PreAdd(SavableItem& item, int count) { text += item.Name() + " " + std::to_string(count) + ", "; }
    void Add(int itemId, int count) { text += std::to_string(itemId) + " " + std::to_string(count) + "; "; }
};
} // namespace

// Of 25 apples, 3 top up the stack of 7 in cell 3. The other 22 go to the empty cells 0, 1 and 2
// as 10, 10 and 2.
TEST_F(PlayerItems, StacksAreFilledFirstThenEmptyCellsInOrder)
{
    inventory->RemoveAllItems();
    inventory->SetItem(3, Make("food_apple", 7));
    // Made after the first stack is set, so that the notes hold only what the added apples cause.
    const auto notes = std::make_unique<Notes>(*inventory);
    operations->AddItemToPlayer("food_apple", 25);
    EXPECT_EQ(Show(*inventory), "food_apple 10, food_apple 10, food_apple 2, food_apple 10");
    // For one stack the cell changes first, then OnPreAddItems passes the item, then OnAddItems
    // passes its number, 50 for an apple. Listeners are told the part that went into that cell,
    // not the whole 25.
    EXPECT_EQ(
        notes->text, "cell 3, food_apple 3, 50 3; cell 0, food_apple 10, 50 10; "
                     "cell 1, food_apple 10, 50 10; cell 2, food_apple 2, 50 2; ");
    SaveAndRestart();
    EXPECT_EQ(Show(*inventory), "food_apple 10, food_apple 10, food_apple 2, food_apple 10");
}

TEST_F(PlayerItems, AContainerTellsHowManyItemsItCouldNotAddOrRemove)
{
    // The result means what the call returns: for adding and removing, the count that could not be
    // handled; for splitting, the size of the new stack. The actions capture nothing, so they
    // convert to plain function pointers.
    struct Case
    {
        const char* what;
        std::vector<int> stacks; // of apples, at most 10; the others are empty
        int (*act)(ItemsContainer&, int apple);
        int result;
        std::vector<int> after;
    };
    // Removal starts at the first stack: 12 from {0, 5, 10} takes 5, then 7, and leaves 3. Asking
    // for 20 takes all 15 and returns 5. A stack of 30 from before the limit of ten is not cut
    // down: it can be taken from, but new apples go to the next cell. Stacking {3, 8, 6} gathers
    // 17 apples as 10 and 7. A split-off stack is returned to the caller and not put into the
    // empty cell beside it.
    const Case cases[] = {
        {"adding to a full one",
         {10, 10, 10},
         [](auto& c, int apple) { return c.AddItems(apple, 4); },
         4,
         {10, 10, 10}},
        {"removing over two stacks",
         {0, 5, 10},
         [](auto& c, int apple) { return c.RemoveItems(apple, 12); },
         0,
         {0, 0, 3}},
        {"removing more than there is",
         {0, 5, 10},
         [](auto& c, int apple) { return c.RemoveItems(apple, 20); },
         5,
         {0, 0, 0}},
        {"removing from an empty cell", {0, 5}, [](auto& c, int) { return c.RemoveItemsFromCell(0, 3); }, 3, {0, 5}},
        {"splitting", {10, 0}, [](auto& c, int) { return c.SplitItems(0, 4)->Count(); }, 4, {6, 0}},
        {"splitting all of it", {10, 0}, [](auto& c, int) { return c.SplitItems(0, 12)->Count(); }, 10, {0, 0}},
        {"removing from a stack of an older size",
         {30, 5},
         [](auto& c, int apple) { return c.RemoveItems(apple, 12); },
         0,
         {18, 5}},
        {"splitting it", {30, 0}, [](auto& c, int) { return c.SplitItems(0, 4)->Count(); }, 4, {26, 0}},
        {"adding to it", {30, 0}, [](auto& c, int apple) { return c.AddItems(apple, 4); }, 0, {30, 4}},
        {"stacking", {3, 8, 6}, [](auto& c, int) { return c.AutoStackItems(), 0; }, 0, {10, 7, 0}},
        {"a stack of none counts as empty",
         {2, 0},
         [](auto& c, int apple)
         {
             // The item is set to zero where it lies. From then on the container must deny having
             // apples, and the cell must take new ones: 12 become 10 and 2. The -1 stands for a
             // wrong answer, which no count can equal.
             c.GetItem(0)->SetCount(0);
             return c.IsHasItem(apple) ? -1 : c.AddItems(apple, 12);
         },
         0,
         {10, 2}},
        {"asking whether it fits",
         {10, 0},
         [](auto& c, int apple)
         {
             // Cell 0 is full and cell 1 takes ten, so one of eleven is left over and the answer
             // is false. The container itself must stay as it was.
             int left = 0;
             return c.CanAddItem(ItemsDB::Instance().GetItem(apple), 11, left) ? -1 : left;
         },
         1,
         {10, 0}},
    };
    for (const Case& test : cases)
    {
        SCOPED_TRACE(test.what);
        ItemsContainer container;
        for (const int count : test.stacks)
        {
            // The count is set once the item lies in its cell, which lets a case begin with 30
            // apples, over the limit for adding.
            container.AddCell(count > 0 ? Make("food_apple") : nullptr);
            if (count > 0)
                container.Cells().back()->Item()->SetCount(count);
        }
        EXPECT_EQ(test.act(container, IdOf("food_apple")), test.result);
        std::vector<int> after;
        for (const auto& cell : container.Cells())
            after.push_back(cell->IsHasItem() ? cell->Item()->Count() : 0);
        EXPECT_EQ(after, test.after);
    }
    // A negative count and a cell that does not exist are errors of the caller and throw, unlike a
    // lack of room or items, which is reported by the returned count.
    EXPECT_THROW(inventory->AddItems(50, -1), std::invalid_argument);
    EXPECT_THROW(inventory->RemoveItems(50, -1), std::invalid_argument);
    EXPECT_THROW((void)inventory->GetCell(99), std::out_of_range);
}

// The apples' hunger value is lowered to 3, unlike that of new ones. Moving the stack into a
// container and splitting two off must both carry the 3 along, not take the value from the item's
// definition.
TEST_F(PlayerItems, MovedStacksKeepTheirOwnValues)
{
    const auto apples = Make("food_apple", 7);
    apples->GetProperty(ItemProperty::Name::HungerChange)->Int.Current = 3; // they are old
    ItemsContainer container;
    container.AddCells(1);
    std::vector<std::shared_ptr<SavableItem>> left;
    // There is one cell and the apples take it, so the hook comes back in the list and the result
    // is false.
    EXPECT_FALSE(container.AddAllItems({apples, Make("tool_hook")}, left));
    EXPECT_EQ(container.GetItem(0)->GetProperty(ItemProperty::Name::HungerChange)->Int.Current, 3);
    // ASSERT ends the test here if the list is empty, before its first element is read.
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0]->Name(), "tool_hook");
    EXPECT_EQ(container.SplitItems(0, 2)->GetProperty(ItemProperty::Name::HungerChange)->Int.Current, 3);
}

TEST_F(PlayerItems, ANewGameBeginsWithAFewThings)
{
    Kill(); // nothing was saved yet
    // Show() writes "-" for an empty cell between items, leaves out the empty ones at the end, and
    // gives no count for a single item. The number of cells therefore needs its own check below.
    EXPECT_EQ(Show(*inventory), "Wood 12, Stone 8, food_banane 2, food_bottle_middle");
    EXPECT_EQ(Show(*hotBar), "hand, tool_hook");
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 1);
    EXPECT_EQ(inventory->CountCells(), 15);
    EXPECT_EQ(hotBar->CountCells(), 6);
}

// Loading must keep what can still be read and treat the rest as empty cells, without failing as a
// whole.
TEST_F(PlayerItems, MissingPartsOfADamagedSaveReadAsEmpty)
{
    // A cell gets its number from its place in the list: the apples are third, so they land in
    // cell 2 although the save says 7. The null cell, the unknown item 9999 and the stacks of none
    // become empty, and the list is filled up to 15 cells.
    Files::Write(saveFolder / "inventory", R"({"ItemsContainer": {"Cells": [
        {"Id": 0}, null,
        {"Id": 7, "Item": {"Id": 50, "m_CurrentInStack": 4, "m_CurrentPropertyValues": [null, 5]}},
        {"Id": 3, "Item": {"Id": 9999, "m_CurrentInStack": 1}}, {"Id": 4, "Item": {"Id": 0, "m_CurrentInStack": 0}},
        {"Id": 5, "Item": {"Id": 51, "m_CurrentInStack": 0}}]}})");
    // Eight cells are cut to the six of the hot bar, and 77, which is no cell of it, falls back to
    // cell 0.
    Files::Write(
        saveFolder / "hot_bar",
        R"({"EquipCellId": 77, "ItemsContainer": {"Cells": [{}, {}, {}, {}, {}, {}, {}, {}]}})");
    Kill();
    EXPECT_EQ(Show(*inventory), "-, -, food_apple 4");
    EXPECT_EQ(inventory->GetCell(2).Id, 2);
    // Property values that could not be read must not make the apples count as broken.
    EXPECT_FALSE(inventory->GetCell(2).Item()->IsBroken());
    EXPECT_EQ(inventory->CountCells(), 15);
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 0);
    EXPECT_EQ(hotBar->CountCells(), 6);
    EXPECT_TRUE(log.Contains("no longer exists: 9999"));
    // The unreadable save is kept in a folder of its own, so the dropped item can still be found
    // there.
    EXPECT_THAT(Files::Read(saveFolder / "damaged/inventory"), testing::HasSubstr("9999"));
    operations->AddItemToPlayer("Wood", 1);
    EXPECT_EQ(Show(*inventory), "Wood, -, food_apple 4");
}

// Values are saved with the full amount of their time. A full one takes today's number, such as 10
// of 10 becoming 20, and a worn one is converted: 30 of 40 becomes 60. Zero stays zero, and one
// sip of nine still leaves one.
TEST_F(PlayerItems, ThingsFromAnOlderVersionGetTodaysNumbersAndKeepTheirWear)
{
    const struct
    {
        const char *item, *property;
        float then, full, now;
    } things[] = {
        {"medical_bandage", "Health Change", 10, 10, 20},
        {"medical_bandage", "ConsumeTime", 77, 77, 3},
        {"tool_hatchet_stone", "Durability", 30, 40, 60},
        {"tool_hatchet_stone", "Durability", 0, 40, 0},
        {"tool_hatchet_stone", "Repair count", 4, 5, 1},
        {"food_botabag", "Sips", 8, 9, 2},
        {"food_botabag", "Sips", 1, 9, 1},
    };
    for (const auto& [name, property, then, full, now] : things)
    {
        SCOPED_TRACE(testing::Message() << name << ", " << property << ' ' << then << " of " << full);
        inventory->SetItem(0, Make(name));
        SavableItem& saved = *inventory->GetItem(0);
        ItemProperty::Value& value = *saved.GetProperty(property);
        // The table does not say whether a property counts in Int or Float, so both are filled;
        // the check after loading picks the one that the type names.
        value.Int = {static_cast<int>(then), static_cast<int>(full)};
        value.Float = {then, full};
        // A property that today's item lacks, to see that loading drops it.
        saved.CurrentPropertyValues.push_back(Share<ItemProperty::Value>("IsEpic", ItemProperty::Type::None));
        SaveAndRestart();
        const SavableItem& loaded = *inventory->GetItem(0);
        const ItemProperty::Value& today = *loaded.GetProperty(property);
        EXPECT_EQ(today.Type == ItemProperty::Type::Int ? float(today.Int.Current) : today.Float.Current, now);
        EXPECT_FALSE(loaded.HasProperty("IsEpic")) << "no new one has it";
        EXPECT_TRUE(loaded.HasProperty(ItemProperty::Name::BelongsToPlayer));
    }
}

// One expansion adds five cells to the first 15, and at most three levels count together. The one
// for a single life ends with the resets, taking 25 cells to 20; the permanent one stays.
TEST_F(PlayerItems, TheInventoryGrowsForOneLifeOrForever)
{
    EXPECT_TRUE(Find<InventoryModel>()->ExpandForever());
    EXPECT_TRUE(Find<InventoryModel>()->ExpandOnce());
    Kill(); // right after the purchase
    EXPECT_EQ(inventory->CountCells(), 25);
    Find<InventoryViewModel>()->Reset();
    Find<InventoryModel>()->Reset();
    EXPECT_EQ(inventory->CountCells(), 20);

    // With the permanent level from before, these two make three levels and 30 cells, so the next
    // purchase is refused.
    Find<InventoryModel>()->ExpandOnce();
    Find<InventoryModel>()->ExpandForever();
    EXPECT_TRUE(Find<InventoryViewModel>()->IsMaxExpandLevel());
    EXPECT_FALSE(Find<InventoryModel>()->ExpandForever());
    EXPECT_EQ(inventory->CountCells(), 30);
    EXPECT_EQ(Find<InventoryViewModel>()->TotalExpandedCountLevel(), 3);

    // A new game brings back the first items but does not take the added cells.
    Find<Core::Storage::StorageModel>()->ClearForNewGame();
    Kill();
    EXPECT_EQ(inventory->CountCells(), 30);
    EXPECT_EQ(Show(*inventory), "Wood 12, Stone 8, food_banane 2, food_bottle_middle");

    // Levels far outside the range, even negative ones, must be brought back to it on loading: a
    // total of 3 here, and the maximum of 2 for the barrel below.
    Files::Write(
        saveFolder / "inventory_expansion", R"({"ExpandCountLevel": 1000000, "ForeverExpandedCountLevel": -4})");
    Files::Write(
        saveFolder / "expansions",
        R"({"Expands": [{"ExpandGroupID": 1, "ExpandModel": {"_expandLevel": 1000000, "_expandLevelMax": 2}}]})");
    Kill();
    EXPECT_EQ(Find<InventoryViewModel>()->TotalExpandedCountLevel(), 3);
    EXPECT_EQ(Find<ExpandsModel>()->Get(ExpandGroup::loot_container_barrel)->ExpandLevel(), 2);
}

// Cell 0 belongs to the hand. An item found there on loading moves to a free cell of the hot bar,
// or to the inventory when the hot bar is full.
TEST_F(PlayerItems, TheHandTakesTheFirstCellWithoutLosingItsItem)
{
    hotBar->SetItem(0, Make("tool_hatchet"));
    SaveAndRestart();
    EXPECT_EQ(Show(*hotBar), "hand, tool_hatchet");

    const auto mark = Share<ItemProperty::Value>(ItemProperty::Name::RepairTimeLeft, ItemProperty::Type::Float);
    mark->Float = {500, 500};
    hotBar->GetItem(0)->CurrentPropertyValues.push_back(mark);
    // The values were edited directly, so the cell has to be told of the change.
    hotBar->GetCell(0).Change();
    SaveAndRestart();
    EXPECT_TRUE(hotBar->GetItem(0)->HasProperty(mark->Name)); // the same hand as before, not a new one

    Fill(*hotBar);
    hotBar->SetItem(0, Make("tool_hatchet"));
    SaveAndRestart();
    EXPECT_EQ(hotBar->GetItem(0)->Name(), "hand");
    EXPECT_EQ(inventory->GetItem(4)->Name(), "tool_hatchet");
}

TEST_F(PlayerItems, AWornOutToolVanishesAndOneThatCanBeRepairedIsPutAway)
{
    const auto model = Find<HotBarModel>();
    // The tool is equipped before its durability drops to zero, since the reaction concerns the
    // tool in use. SetProperty then passes the change through the item.
    const auto breakTool = [&](int repairs)
    {
        const auto tool = Make("tool_hatchet_stone");
        tool->GetProperty(ItemProperty::Name::RepairCount)->Int.Current = repairs;
        hotBar->SetItem(2, tool);
        model->Equp(2);
        ItemProperty::Value& durability = *tool->GetProperty(ItemProperty::Name::Durability);
        durability.Float.Current = 0;
        tool->SetProperty(durability);
    };
    // With a repair left the hatchet stays in cell 2 and only the hand is taken instead; with none
    // left it is gone and a hint says why.
    breakTool(1);
    EXPECT_EQ(model->EquipCellId(), 0);
    EXPECT_EQ(Show(*hotBar), "hand, -, tool_hatchet_stone");
    HintReader hints;
    breakTool(0);
    EXPECT_EQ(model->EquipCellId(), 0);
    EXPECT_EQ(Show(*hotBar), "hand");
    EXPECT_EQ(hints.Last(), "Stone hatchet: Worn out. It can't be repaired again.");

    hotBar->SetItem(4, Make("tool_hook"));
    model->Equp(4);
    SaveAndRestart();
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 4);
}

TEST_F(PlayerItems, WornEquipmentCountsUntilItBreaks)
{
    const auto wear = [](int slot, const char* name, int repairs)
    {
        const auto item = Make(name);
        item->GetProperty(ItemProperty::Name::RepairCount)->Int.Current = repairs;
        Find<InventoryEquipmentModel>()->ItemsContainer().SetItem(slot, item);
        return item;
    };
    // Changes the value in place and then reports it through SetProperty. With no repairs left the
    // item leaves its slot.
    const auto wearOut = [](SavableItem& item)
    {
        ItemProperty::Value& durability = *item.GetProperty(ItemProperty::Name::Durability);
        durability.Float.Current = 0;
        item.SetProperty(durability);
    };
    auto equipment = Find<InventoryEquipmentModel>();
    EXPECT_EQ(equipment->GetSlotIdByCategory(EquipmentCategory::Shoes), 2);
    EXPECT_EQ(equipment->GetSlotCategory(1), EquipmentCategory::Chest);
    EXPECT_EQ(equipment->GetSlotCategory(9), EquipmentCategory::None);
    wear(0, "equipment_sailor_head", 1);
    wearOut(*wear(1, "equipment_sailor_chest", 1));
    wearOut(*wear(2, "equipment_sailor_shoes", 0));
    // The broken chest piece must still be in its slot after loading, yet not be counted among the
    // items that help.
    SaveAndRestart();
    equipment = Find<InventoryEquipmentModel>();
    EXPECT_EQ(Show(equipment->ItemsContainer()), "equipment_sailor_head, equipment_sailor_chest");
    ASSERT_EQ(equipment->GetNotBrokenEquipedItems().size(), 1u);
    EXPECT_EQ(equipment->GetNotBrokenEquipedItems()[0]->Name(), "equipment_sailor_head");

    // Containers are found by ID and IDs by container; one that is not registered gives None, and
    // loot gives null while no chest is open.
    const auto containers = Find<ContainersModel>();
    EXPECT_EQ(containers->GetContainerID(equipment->ItemsContainer()), ContainerID::Equipment);
    EXPECT_EQ(containers->GetContainer(ContainerID::HotBar), hotBar);
    ItemsContainer unknown;
    EXPECT_EQ(containers->GetContainerID(unknown), ContainerID::None);
    EXPECT_FALSE(containers->GetContainer(ContainerID::Loot)); // no chest is open
}

// A holder takes one kind of item at a time, so stone is refused while wood is in it. Taking 9
// from the last 2 gives 2 and empties it, after which taking gives 0.
TEST_F(PlayerItems, AHolderLetsGoOfItsItemWithTheLast)
{
    const ItemData& wood = ItemsDB::Instance().GetItem("Wood");
    ItemHolder holder;
    int added = 0;
    EXPECT_TRUE(holder.TryAddItem(wood, 5, added));
    EXPECT_FALSE(holder.TryAddItem(ItemsDB::Instance().GetItem("Stone"), 1, added));
    EXPECT_EQ(holder.TakeFromStack(3), 3);
    EXPECT_EQ(holder.CurrentItem()->Count(), 2);
    EXPECT_EQ(holder.TakeFromStack(9), 2);
    EXPECT_FALSE(holder.HasItem());
    EXPECT_EQ(holder.TakeFromStack(1), 0);
}
