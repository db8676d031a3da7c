#include "control/ControlTest.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/stations/Stations.h"
#include "engine/input/Screen.h"
#include "engine/ui/RectTransform.h"
#include "items/containers/ContainersModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/windows/CellViews.h"
#include "items/windows/InventoryDragAndDropModel.h"
#include "items/world/LootObject.h"
#include "ui/Refusals.h"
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
    static std::shared_ptr<SavableItem> Make(const std::string& name, int count = 1)
    {
        return name.empty() ? nullptr : Share<SavableItem>(ItemsDB::Instance().GetItem(name), count);
    }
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
            loot->ItemsContainer().AddCells(2);
            loot->ItemsContainer().OnLoad();
            loot->Open();
        }
        else
        {
            const WorldObjectID id = what == "fire"      ? WorldObjectID::CampFire
                                     : what == "furnace" ? WorldObjectID::Furnance
                                                         : WorldObjectID::items_loom;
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
        if (const Ref<GameObject> last = std::exchange(station, nullptr))
            DestroyNow(last);
        application.Run(0.5);
    }
    static CellModel& Cell(const CellInfo& place)
    {
        return Find<ContainersModel>()->GetContainer(place.containerID)->GetCell(place.cellId);
    }
    static std::string In(const CellInfo& place)
    {
        const CellModel& cell = Cell(place);
        return cell.IsEmpty() ? "" : cell.Item()->Name() + " " + std::to_string(cell.Item()->Count());
    }
    // Returns what the player is told.
    static std::string Drag(const CellInfo& from, const CellInfo& to)
    {
        RefusalReader reader;
        Find<SpesialMessagesModel>()->Forget();
        Find<InventoryDragAndDropModel>()->Move(from, to);
        const std::string why = reader.Last();
        return why.empty() ? "" : why + ". " + reader.Remedy();
    }
    // Fills the bag and the bottom bar, or empties them.
    static void Fill(const std::string& item)
    {
        for (const ContainerID id : {Inventory, HotBar})
            for (const auto& cell : Find<ContainersModel>()->GetContainer(id)->Cells())
                if (id != HotBar || cell->Id > 0)
                    cell->SetItem(Make(item));
    }

    Ref<GameObject> station;
};
} // namespace

TEST_F(Dragging, EachDragMovesSomethingOrSaysWhyNot)
{
    const std::string things[] = {
        "",
        "food_apple",
        "food_meat_chicken_raw",
        "food_meat_chicken_coocked",
        "Wood",
        "tool_hatchet_stone",
        "Shoes2",
        "equipment_sailor_head",
        "Metal_Ore",
        "items_campfire",
        "weapon_bomb_small",
        "resource_sugarcane"};
    const auto canBeIn = [](const CellInfo& place, const std::string& thing)
    {
        return place.containerID != Equipment || thing.empty() ||
               thing == (place.cellId == 0 ? "equipment_sailor_head" : "Shoes2");
    };
    const std::pair<const char*, ContainerID> windows[] = {{"bag", Equipment}, {"find", Loot},       {"box", Loot},
                                                           {"fire", CampFire}, {"furnace", Furnace}, {"loom", Loom}};
    for (const auto& [window, own] : windows)
    {
        Open(window);
        std::vector<CellInfo> places{{Inventory, 0}, {Inventory, 1}, {HotBar, 0},
                                     {HotBar, 1},    {own, 0},       {own, own == Equipment ? 2 : 1}};
        for (const bool isFull : {false, true})
        {
            Fill(isFull ? "tool_hook" : "");
            for (const CellInfo& from : places)
                for (const CellInfo& to : places)
                    for (const std::string& thing : things)
                        for (const std::string& other : things)
                        {
                            const bool isHand = from == CellInfo{HotBar, 0} || to == CellInfo{HotBar, 0};
                            if (from == to || thing.empty() || thing == other || (isFull && other.empty()) ||
                                !canBeIn(from, thing) || !canBeIn(to, other))
                                continue;
                            if (!(from == CellInfo{HotBar, 0}))
                                Cell(from).SetItem(Make(thing));
                            if (!(to == CellInfo{HotBar, 0}))
                                Cell(to).SetItem(Make(other));
                            const std::string before = In(from), there = In(to);
                            const std::string why = Drag(from, to);
                            const bool isMoved = In(to) == before && In(from) == there;
                            ASSERT_TRUE(isMoved || (In(from) == before && In(to) == there)) << "something is lost";
                            EXPECT_EQ(why.empty(), isMoved)
                                << window << ": " << before << " onto '" << there << "' " << why;
                            EXPECT_EQ(why.starts_with("This slot stays free"), isHand);
                        }
        }
        Close();
    }
}

TEST_F(Dragging, WhatCannotBeMovedSaysWhatIsMissing)
{
    const struct
    {
        const char* window;
        CellInfo from, to;
        const char *thing, *other, *why;
        bool isFull = false;
    } cases[] = {
        {"find", {Loot, 0}, {Inventory, 3}, "Shoes2", "equipment_doctor_shoes", "", true},
        {"find", {Inventory, 3}, {Loot, 0}, "Wood", "", "Nothing goes in here. To swap"},
        {"bag", {Inventory, 0}, {Equipment, 2}, "Wood", "", "It doesn't belong there. This slot is for: Feet"},
        {"bag", {Equipment, 2}, {Inventory, 3}, "Shoes2", "Wood", "This slot is taken. Drop it"},
        {"bag", {Equipment, 2}, {Inventory, 3}, "Shoes2", "Wood", "This slot is taken. Your inventory is full.", true},
        {"bag", {Inventory, 0}, {Inventory, 1}, "food_apple", "food_apple", "This slot is taken. Apple: at most 10"},
        {"fire", {Inventory, 0}, {CampFire, 0}, "Stone", "", "It doesn't belong there. Put raw meat or fish in it."},
        {"fire", {CampFire, 0}, {HotBar, 1}, "food_fish_raw", "tool_hook", "This slot is taken. Your inventory", true},
        {"loom",
         {Inventory, 0},
         {Loom, 0},
         "Wood",
         "",
         "It doesn't belong there. This slot is for: Sugar cane, Cotton"},
    };
    for (const auto& test : cases)
    {
        Open(test.window);
        Fill(test.isFull ? "tool_hook" : "");
        Cell(test.from).SetItem(Make(test.thing));
        Cell(test.to).SetItem(Make(test.other, test.other == std::string_view(test.thing) ? 10 : 1));
        const std::string why = Drag(test.from, test.to);
        EXPECT_EQ(why.substr(0, std::string_view(test.why).size()), test.why) << test.window;
        EXPECT_EQ(why.empty(), std::string_view(test.why).empty()) << why;
        Close();
    }
}

TEST_F(Dragging, WhatIsLetGoBesideTheSlotsOfAFireGoesIntoIt)
{
    using enum WindowEvent::Kind;
    Open("fire");
    const auto placeOf = [this](const CellInfo& cell)
    {
        for (const auto& view : application.Scenes().FindObjectsOfType<Views::CellView>())
            if (view->ContainerId == static_cast<int>(cell.containerID) && view->Id == cell.cellId)
            {
                const Vector2 center = view->GetComponent<RectTransform>()->WorldRect().Center();
                return Vector2(center.x, Screen::Current().Size().y - center.y);
            }
        return Vector2();
    };
    const Vector2 begin = placeOf({Inventory, 0}), fire = placeOf({CampFire, 0});
    const struct
    {
        const char* thing;
        Vector2 end;
        const char *inFire, *inBag;
    } cases[] = {
        {"food_fish_raw", fire + Vector2(0, -60), "food_fish_raw 1", ""},  // its picture
        {"food_fish_raw", fire + Vector2(50, 250), "food_fish_raw 1", ""}, // what is told of it
        {"Stone", fire + Vector2(0, -60), "", "Stone 1"},
        {"food_fish_raw", begin + Vector2(0, -50), "", "food_fish_raw 1"},
    };
    for (const auto& test : cases)
    {
        Fill("");
        for (int i = 0; i < 2; ++i)
            Cell({CampFire, i}).SetItem(nullptr);
        Cell({Inventory, 0}).SetItem(Make(test.thing));
        Push({.kind = MouseDown, .position = begin});
        Push({.kind = MouseMove, .position = begin + Vector2(20, 0)});
        application.RunFrame();
        Push({.kind = MouseMove, .position = test.end});
        application.RunFrame();
        Push({.kind = MouseUp, .position = test.end});
        application.RunFrame();
        EXPECT_EQ(In({CampFire, 0}) + In({CampFire, 1}), test.inFire) << test.thing;
        EXPECT_EQ(In({Inventory, 0}), test.inBag) << test.thing;
    }
}
