/*
 * Checks the hot bar through what the player does and sees: keys, clicks, wheel and touch go in,
 * and borders, counts, icons and progress are read from the views. The fixture fills the cells
 * through HotBarModel and runs a frame before a test begins. The tests compare the views with the
 * stored items, since a thing may be held without being used and an icon may outlast its item.
 * Eating and building are started through their models where the bar itself offers no way.
 */
#include "items/windows/CellViews.h"

#include "base/building/BuildingModeModel.h"
#include "base/building/ReplaceBuildingModel.h"
#include "control/ControlTest.h"
#include "core/ids/ViewConfigID.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/consumption/GainProcessModel.h"
#include "vitals/consumption/PlayerConsumeModel.h"

using namespace Game::Models;
using Game::Views::HotBarCellView;
using Game::Views::HotBarView;
using Kind = WindowEvent::Kind;

namespace
{
// Cell 4 stays empty on purpose, so that choosing and rolling past an empty cell can be tried.
// Cell 0 isn't filled here, but is the one chosen at the start.
class HotBarTest : public ControlTest
{
protected:
    HotBarTest()
    {
        Put(1, "tool_hatchet_stone", 1);
        Put(2, "food_banane", 3);
        Put(3, "weapon_arrow", 1);
        Put(5, "food_botabag", 1);
        application.RunFrame();
    }
    void Put(int cell, const char* name, int count) { Cells().SetCell(cell, Find<ItemsDB>()->GetItem(name).Id, count); }
    static Game::ItemsContainer& Cells() { return Find<HotBarModel>()->ItemsContainer(); }
    static Ref<HotBarView> Bar() { return SceneManager::Current().FindObjectOfType<HotBarView>(); }
    static Ref<HotBarCellView> View(int cell) { return Bar()->Cells().at(static_cast<std::size_t>(cell)); }
    // Asks for the whole hierarchy, so a part also counts as hidden when something above it is.
    static bool Shows(int cell, std::string_view part)
    {
        return View(cell)->GetTransform().Find(part)->GetGameObject().IsActiveInHierarchy();
    }
    static std::string Count(int cell)
    {
        return Shows(cell, "Count") ? View(cell)->GetTransform().Find("Count")->GetComponent<Label>()->GetText() : "";
    }
    // The numbers of the cells with a border.
    static std::string Chosen()
    {
        // Collects all borders instead of stopping at the first: "1" also proves that no other
        // cell is marked, while two borders would give "01".
        std::string cells;
        for (int i = 0; i < 6; ++i)
            if (Shows(i, "Border"))
                cells += std::to_string(i);
        return cells;
    }
    // Press and release get a frame each, so that the bar can see the key go down. The digits
    // count from 1 and the cells from 0: Digit4 stands for cell 3.
    void Tap(Key key)
    {
        Press(key);
        application.RunFrame();
        Release(key);
        application.RunFrame();
    }
};
} // namespace

TEST_F(HotBarTest, ToolsAreTakenByMouseFingerKeyAndWheel)
{
    EXPECT_EQ(Chosen(), "0");
    Click(View(1));
    EXPECT_EQ(Chosen(), "1");
    EXPECT_EQ(Find<HotBarModel>()->EquipCellId(), 1);
    Tap(Key::Digit4);
    EXPECT_EQ(Chosen(), "3");
    Tap(Key::Digit5); // an empty cell
    EXPECT_EQ(Chosen(), "3");

    const auto roll = [&](float way)
    {
        Push({.kind = Kind::MouseWheel, .movement = {0, way}});
        application.RunFrame();
        return Chosen();
    };
    // The wheel goes round: from 3 past the empty 4 to 5, then on to 0, and one step the other way
    // returns to 5.
    EXPECT_EQ(roll(-1), "5"); // skips the empty cell
    EXPECT_EQ(roll(-1), "0");
    EXPECT_EQ(roll(1), "5");
    EXPECT_EQ(Cells().GetItem(5)->GetProperty("Sips")->Int.Current, 3); // only held, not drunk

    Screen::Current().SetSize({1920, 1080});
    // The new screen size needs a frame before the cell's place is read, or the finger might land
    // beside it.
    application.RunFrame();
    const Vector2 place = View(1)->GetComponent<RectTransform>()->WorldRect().Center();
    Touch(Kind::FingerDown, place);
    application.RunFrame();
    Touch(Kind::FingerUp, place);
    application.RunFrame();
    EXPECT_EQ(Chosen(), "1");
}

TEST_F(HotBarTest, FoodIsEatenOneAfterTheOther)
{
    // Whether a number is shown depends on the thing and not on the amount: the single hatchet has
    // none, the single arrow has its 1.
    EXPECT_EQ(Count(1), "");
    EXPECT_EQ(Count(2), "3");
    EXPECT_EQ(Count(3), "1");
    Tap(Key::Digit3);
    EXPECT_EQ(Cells().GetItem(2)->Count(), 2);
    EXPECT_EQ(Find<PlayerEatProcessModel>()->Gains().size(), 1u);
    EXPECT_TRUE(Shows(2, "Progress"));
    // Eating by key doesn't take the food in hand; the chosen cell stays the same.
    EXPECT_EQ(Chosen(), "0");
    Tap(Key::Digit6); // items can't be used while eating, only taken in hand
    EXPECT_EQ(Chosen(), "5");
    EXPECT_EQ(Cells().GetItem(5)->GetProperty("Sips")->Int.Current, 3);

    application.Run(2.1);
    EXPECT_FALSE(Shows(2, "Progress"));
    EXPECT_EQ(Count(2), "2");
    // The bottle is in hand by now, so each press takes a sip from it. The 5 seconds let one sip
    // end, as nothing else can be used before.
    for (const int sips : {2, 1})
    {
        Tap(Key::Digit6);
        application.Run(5);
        EXPECT_EQ(Cells().GetItem(5)->GetProperty("Sips")->Int.Current, sips);
    }
    Tap(Key::Digit6);
    // The last sip empties the cell at once, but the view must go on showing the bottle while it
    // is being drunk.
    EXPECT_TRUE(Cells().IsEmptyCell(5));
    EXPECT_TRUE(Shows(5, "Icon")); // until the bottle is empty
    application.Run(5);
    EXPECT_FALSE(Shows(5, "Icon"));

    Game::ItemsContainer& bag = Find<InventoryModel>()->ItemsContainer();
    bag.SetItem(0, Share<Game::SavableItem>(*Cells().GetItem(2)));
    // This time the food comes from the bag, so the bar must show the waiting on a cell that has
    // no part in the meal. Only the rise of the icon's alpha is checked, not its exact values.
    Find<PlayerConsumeModel>()->StartConsume(1, bag, 0);
    Put(4, "food_banane", 1);
    const auto strength = [] { return View(4)->GetTransform().Find("Icon")->GetComponent<Image>()->GetColor().a; };
    const float whileEating = strength();
    application.Run(1.1);
    EXPECT_GT(strength(), whileEating);
}

TEST_F(HotBarTest, GivesWayToBuilding)
{
    Click(View(1));
    const auto offersToMend = []
    { return Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::HotBarRepairingContainerView); };
    EXPECT_TRUE(offersToMend());
    // No frame is run between a switch and its checks, so bar and offer must vanish at once. Bar
    // looks the view up each time and gives an empty reference while it is gone.
    Find<BuildingModeModel>()->SetBuildingActive(true);
    EXPECT_FALSE(Bar());
    EXPECT_FALSE(offersToMend());
    Find<BuildingModeModel>()->SetBuildingActive(false);
    Find<ReplaceBuildingModel>()->SetReplaceBuildingActive(true);
    EXPECT_FALSE(Bar());
    Find<ReplaceBuildingModel>()->SetReplaceBuildingActive(false);
    // Both modes must be off before the bar returns, and it has to remember the cell chosen before
    // building.
    EXPECT_TRUE(Bar());
    EXPECT_EQ(Chosen(), "1");
}
