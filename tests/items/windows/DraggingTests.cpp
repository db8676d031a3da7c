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
            Find<WorldObjectCreator>()->Create(id, InView(1.5f) - Vector3(0, 0.5f, 0), glm::identity<Quaternion>());
            application.Run(0.2);
            Tap(Key::E);
        }
        application.Run(0.5);
        ASSERT_TRUE(Find<InventoryDragAndDropModel>()->View);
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
        return reader.Last();
    }
};
} // namespace

TEST_F(Dragging, EachDragMovesSomethingOrSaysWhyNot)
{
    const std::string things[] = {"",          "food_apple",     "food_meat_chicken_raw", "food_meat_chicken_coocked",
                                  "Wood",      "tool_hatchet_stone", "Shoes2",            "equipment_sailor_head",
                                  "Metal_Ore", "items_campfire", "weapon_bomb_small",     "resource_sugarcane"};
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
        std::vector<CellInfo> places{{Inventory, 0}, {Inventory, 1}, {HotBar, 0}, {HotBar, 1}, {own, 0}, {own, own == Equipment ? 2 : 1}};
        std::map<std::string, std::set<std::string>> refusals;
        for (const bool isFull : {false, true})
        {
            for (const ContainerID id : {Inventory, HotBar})
                for (const auto& cell : Find<ContainersModel>()->GetContainer(id)->Cells())
                    if (id != HotBar || cell->Id > 0)
                        cell->SetItem(isFull ? Make("tool_hook") : nullptr);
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
                            EXPECT_EQ(why == "This place stays free", isHand);
                            if (!why.empty())
                                refusals[why].insert(thing + " > " + (other.empty() ? "nothing" : other));
                        }
        }
        if (std::getenv("SHOW"))
            for (const auto& [why, cases] : refusals)
                std::cout << window << ": " << why << " (" << cases.size() << ") " << *cases.begin() << "\n";
        Views::ViewsSystem::Instance()->HideAll();
        application.Run(0.5);
    }
}
