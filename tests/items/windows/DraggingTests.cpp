/*
 * Checks where a dragged thing may be dropped, from a table of single moves. For each row, Open
 * brings up the window, the two cells are filled directly, InventoryDragAndDropModel makes the
 * move, and Close clears up for the next row. A move either exchanges the contents of both cells
 * or leaves both as they were, so the same two comparisons serve every row.
 */
#include "control/ControlTest.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/stations/Stations.h"
#include "items/containers/ContainersModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "items/world/LootObject.h"
#include "ui/views/ViewsSystem.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;
using enum ContainerID;

namespace
{
// The player's things and those of a chest, a fire or another thing with a window, between which he drags.
class Dragging : public ControlTest
{
protected:
    // An empty name gives a null item, which the tests use to empty a cell.
    static std::shared_ptr<SavableItem> Make(const std::string& name, int count = 1)
    {
        return name.empty() ? nullptr : Share<SavableItem>(ItemsDB::Instance().GetItem(name), count);
    }
    // Brings up the window by its short name in the table. Loot and stations need an object in the
    // world first, and any name not listed here is taken for the loom. The check at the end makes
    // sure that there is a view to drag in before the move.
    void Open(const std::string& what)
    {
        if (what == "bag")
            Views::ViewsSystem::Instance()->Show(ViewConfigID::InventoryPlayer);
        else if (what == "find" || what == "box")
        {
            const auto objects = AddObjects(
                R"([{"name": "Loot", "LootObject": {"_countOpenStart": 2, "_isStorage": )" +
                std::string(what == "box" ? "true" : "false") + "}}]");
            const auto loot = objects.front()->GetComponent<LootObject>();
            // The cells are added and loaded before the window opens on them.
            loot->ItemsContainer().AddCells(2);
            loot->ItemsContainer().OnLoad();
            loot->Open();
        }
        else
        {
            const WorldObjectID id = what == "fire"      ? WorldObjectID::CampFire
                                     : what == "furnace" ? WorldObjectID::Furnance
                                                         : WorldObjectID::items_loom;
            // Placed in front of the player, because the window is opened as in play, with the E
            // key. The short run in between gives the station time to be noticed.
            station = Find<WorldObjectCreator>()
                          ->Create(id, InView(1.5f) - Vector3(0, 0.5f, 0), glm::identity<Quaternion>())
                          .GetGameObject();
            application.Run(0.2);
            Tap(Key::E);
        }
        application.Run(0.5);
        ASSERT_TRUE(Find<InventoryDragAndDropModel>()->View);
    }
    void Close()
    {
        Views::ViewsSystem::Instance()->HideAll();
        // station is emptied before the object goes, so a later Close after a window without a
        // station destroys nothing twice. Loot objects aren't kept in it; for them only the window
        // is hidden.
        if (const Ref<GameObject> last = std::exchange(station, nullptr))
            DestroyNow(last);
        application.Run(0.5);
    }
    static CellModel& Cell(const CellInfo& place)
    {
        return Find<ContainersModel>()->GetContainer(place.containerID)->GetCell(place.cellId);
    }
    // Name and count in one string, such as "Wood 1", or "" for an empty cell, so that one
    // comparison covers both.
    static std::string In(const CellInfo& place)
    {
        const CellModel& cell = Cell(place);
        return cell.IsEmpty() ? "" : cell.Item()->Name() + " " + std::to_string(cell.Item()->Count());
    }

    Ref<GameObject> station;
};
} // namespace

TEST_F(Dragging, AnItemGoesWhereItIsDroppedOrStays)
{
    const CellInfo bag{Inventory, 3}, loot{Loot, 0}, fire{CampFire, 0}, feet{Equipment, 2}, hand{HotBar, 0};
    // An exchange needs both things to fit: shoes can't leave the feet for a cell with wood, as
    // the wood would land on the feet. Likewise the fish stays on the fire when a hook lies in the
    // bag. A find takes nothing that is dropped into its empty cell, yet an exchange may leave the
    // player's wood there.
    const struct
    {
        const char* window;
        CellInfo from, to;
        const char *thing, *other;
        bool isMoved;
    } cases[] = {
        {"find", loot, bag, "Shoes2", "", true},
        {"find", loot, bag, "Shoes2", "Wood", true}, // they change places
        {"find", bag, loot, "Wood", "", false},
        {"box", bag, loot, "Wood", "", true},
        {"bag", bag, feet, "Shoes2", "", true},
        {"bag", bag, feet, "Wood", "", false},
        {"bag", feet, bag, "Shoes2", "Wood", false},
        {"bag", bag, {HotBar, 1}, "Wood", "tool_hook", true},
        {"bag", bag, hand, "Wood", "hand", false},
        {"bag", bag, {Inventory, 4}, "food_apple", "", true},
        {"fire", bag, fire, "food_meat_chicken_raw", "", true},
        {"fire", bag, fire, "food_meat_chicken_coocked", "", true},
        {"fire", bag, fire, "Wood", "food_fish_raw", true},
        {"fire", bag, fire, "Stone", "", false},
        {"fire", fire, bag, "food_fish_raw", "tool_hook", false},
        {"furnace", bag, {Furnace, 0}, "Metal_Ore", "", true},
        {"loom", bag, {Loom, 0}, "resource_sugarcane", "", true},
        {"loom", bag, {Loom, 0}, "Wood", "", false},
    };
    for (const auto& test : cases)
    {
        Open(test.window);
        // Set directly and not by a move, so even a find that refuses drops can be filled. Cells
        // of the player outlive the window, and a null item clears what an earlier row left.
        Cell(test.from).SetItem(Make(test.thing));
        // The first cell of the hot bar keeps its own content, so the other thing in that row is
        // never made.
        if (!(test.to == hand))
            Cell(test.to).SetItem(Make(test.other));
        // Both are read before the move, as the expected result is made from them. For shoes
        // against wood, the target must then say "Shoes2 1" and the source "Wood 1"; after a
        // refused move each must read as before.
        const std::string moved = In(test.from), there = In(test.to);
        Find<InventoryDragAndDropModel>()->Move(test.from, test.to);
        EXPECT_EQ(In(test.to), test.isMoved ? moved : there) << test.window << ": " << test.thing;
        EXPECT_EQ(In(test.from), test.isMoved ? there : moved) << test.window << ": " << test.thing;
        Close();
    }
}
