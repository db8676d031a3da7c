/*
 * Runs campfires, furnaces and looms through simulated time and checks what their cells, their
 * windows and the ground around them hold afterwards. The model tests create a station at the
 * origin, usually replace its starting contents, switch it on, run the application for some
 * seconds and compare the contents as one line of text. The window tests put a campfire in the
 * player's view instead and work it with clicks and keys. Run lengths often end just after an
 * expected change, so a different burning or cooking time shifts the expected contents.
 */
#include "control/ControlTest.h"
#include "core/ids/ItemIDs.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "crafting/craft/CraftModel.h"
#include "crafting/craft/CraftViews.h"
#include "crafting/stations/StationObjects.h"
#include "crafting/stations/Stations.h"
#include "crafting/stations/StationViews.h"
#include "engine/math/Math.h"
#include "engine/render/Light.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "items/containers/ExpandsModel.h"
#include "items/PlayerItems.h"
#include "items/service/Currencies.h"
#include "items/world/ItemPickup.h"
#include "ui/Refusals.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/food/PlayerFoodModel.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game;
using namespace Game::Models;
using testing::ElementsAre;

namespace
{
class Stations : public PlayerItems
{
protected:
    // Each station goes to the origin, unturned. Two stations in one test therefore stand in the
    // same place, which does no harm here because each is addressed through its own reference.
    template <class Model>
    static Ref<Model> Put(WorldObjectID id)
    {
        return Find<WorldObjectCreator>()
            ->Create(id, {0, 0, 0}, glm::identity<Quaternion>())
            .template GetComponent<Model>();
    }
    // In this text a count of one is left out, an empty cell before a filled one reads "-", and
    // empty cells at the end are dropped: a fire with five cells and one stack shows just "Wood
    // 10".
    static std::string Contents(StationModel& station) { return Show(station.ItemsContainer()); }
    // Clears the station first, because a new one comes with contents of its own, such as 10 wood
    // in a campfire. The order of the list then decides which cell each stack lands in, and the
    // tests rely on those positions.
    static void Fill(StationModel& station, std::initializer_list<std::pair<const char*, int>> items)
    {
        station.ItemsContainer().RemoveAllItems();
        for (const auto& [name, count] : items)
            station.ItemsContainer().AddItems(IdOf(name), count);
    }
    // Lists what lies in the scene as name and count, with the count written even when it is 1.
    // Sorting frees the expectations from the order in which the scene finds the pickups; capitals
    // sort first, so "Wood 2" precedes "food_fish_coocked 1".
    static std::vector<std::string> Pickups()
    {
        std::vector<std::string> items;
        for (const auto& pickup : SceneManager::Current().FindObjectsOfType<ItemPickup>())
            items.push_back(pickup->ItemToAdd()->Name() + " " + std::to_string(pickup->ItemToAdd()->Count()));
        std::ranges::sort(items);
        return items;
    }
};
} // namespace

// Raw fish is done by 15.5 seconds and a unit of raw chicken takes 20. The two chickens cook one
// after the other, at 20 and 40 seconds, while the fish cooks alongside them.
TEST_F(Stations, ACampfireCooksEachStackUnitByUnitAndCookedFoodMayBurn)
{
    const auto fire = Put<CampFireModel>(WorldObjectID::CampFire);
    EXPECT_EQ(Contents(*fire), "Wood 10"); // as much as its recipe takes
    EXPECT_EQ(fire->ItemsContainer().CountCells(), 5);
    std::vector<std::string> cooked;
    // Writes down each cooking event in order, which the final contents cannot tell. It is
    // subscribed before the fire is lit, so that no event is missed.
    struct Cook : Object
    {
        std::vector<std::string> items;
        void Add(const std::string& name, int count) { items.push_back(name + " " + std::to_string(count)); }
    } cook;
    Find<CampFiresModel>()->OnCookItem.Add(&cook, &Cook::Add);
    Fill(*fire, {{"Wood", 10}, {"food_meat_chicken_raw", 2}, {"food_fish_raw", 1}});
    fire->SetFire(true);
    application.Run(15.5);
    EXPECT_EQ(Contents(*fire), "Wood 9, food_meat_chicken_raw 2, food_fish_coocked");
    application.Run(5);
    EXPECT_EQ(Contents(*fire), "Wood 8, food_meat_chicken_raw, food_fish_coocked, food_meat_chicken_coocked");
    // This brings the time to 82.5 seconds. Wood was taken at 0, 20, 40, 60 and 80, which leaves 5
    // of 10. The first chicken, cooked at 20, burns 60 seconds later, at 80; the second still has
    // time left. The fish has been cooked for over a minute and stays as it is.
    application.Run(62);
    EXPECT_EQ(Contents(*fire), "Wood 5, food_meat_chicken_burned, food_fish_coocked, food_meat_chicken_coocked");
    EXPECT_THAT(
        cook.items, ElementsAre(
                        "food_fish_coocked 1", "food_meat_chicken_coocked 1", "food_meat_chicken_coocked 1",
                        "food_meat_chicken_burned 1"));
}

TEST_F(Stations, AFireGoesOutWithItsFuelAndAFurnaceNeedsSomeToBeLit)
{
    const auto fire = Put<CampFireModel>(WorldObjectID::CampFire);
    Fill(*fire, {});
    fire->SetFire(true); // lights the fire for a frame, as there is no fuel
    EXPECT_TRUE(fire->IsFire());
    application.RunFrame();
    EXPECT_FALSE(fire->IsFire());

    const auto furnace = Put<FurnaceModel>(WorldObjectID::Furnance);
    Fill(*furnace, {});
    // Unlike the campfire above, which burns for one frame without fuel, a furnace refuses at
    // once, so no frame is run before the check.
    furnace->SetFire(true);
    EXPECT_FALSE(furnace->IsFire());
    Fill(*furnace, {{"Wood", 2}, {"Metal_Ore", 3}});
    // Leftover fuel is kept when the furnace is lit: 3 seconds remain, one wood adds 20, and the
    // amount becomes 23 while one of the two pieces leaves its cell.
    furnace->SetFuelAmount(3);
    furnace->SetFire(true);
    EXPECT_EQ(furnace->FuelAmount(), 23);
    EXPECT_EQ(Contents(*furnace), "Wood, Metal_Ore 3");
    application.Run(13);
    EXPECT_EQ(Contents(*furnace), "Wood, Metal_Ore 2, resource_metal_fragment");
    // Now 44 seconds have passed, and the fuel lasted 3 + 20 + 20 = 43. The three ores were done
    // at 12, 24 and 36 seconds, so the furnace went out with nothing left to smelt.
    application.Run(31); // the last wood has burnt
    EXPECT_FALSE(furnace->IsFire());
    EXPECT_EQ(Contents(*furnace), "-, -, resource_metal_fragment 3");
}

TEST_F(Stations, ABetterFuelSmeltsFasterAsLongAsItBurns)
{
    const auto furnace = Put<FurnaceModel>(WorldObjectID::Furnance);
    // The better fuel stands before the wood and is used first. Its cell is empty once the furnace
    // is lit, so the fragments gather there, ahead of the wood.
    Fill(*furnace, {{"resource_fuel", 1}, {"Wood", 5}, {"Metal_Ore", 25}});
    furnace->SetFire(true);
    // The 120 seconds of better fuel give 20 fragments and the 13 seconds of wood one more, so 21
    // of the 25 ores are gone and one wood has been taken.
    application.Run(120 + 13); // one every 6 seconds, then one in 12
    EXPECT_EQ(Contents(*furnace), "resource_metal_fragment 21, Wood 4, Metal_Ore 4");
}

TEST_F(Stations, ABoostDoublesTheSpeedOfAllThatCannotBurn)
{
    const auto loom = Put<LoomModel>(WorldObjectID::items_loom);
    EXPECT_EQ(Contents(*loom), "resource_sugarcane 10");
    loom->SetWeave(true);
    loom->Boost();
    // A rope takes 10 seconds, or 5 with the boost. The boost lasts 30 seconds, enough for 6 ropes
    // out of 10 sugarcane, and has run out half a second before the checks.
    application.Run(30.5);
    EXPECT_EQ(Contents(*loom), "resource_sugarcane 4, resource_rope 6");
    EXPECT_FALSE(loom->IsBoost());

    const auto fire = Put<CampFireModel>(WorldObjectID::CampFire);
    // Cooked pork counts as cookable because it can still turn into burned pork, but not as
    // boostable, since a boost would only spoil it sooner.
    Fill(*fire, {{"Wood", 10}, {"food_meat_chicken_raw", 1}, {"food_meat_pork_coocked", 1}});
    EXPECT_EQ(fire->CookableItemsCount(), 2);
    EXPECT_EQ(fire->BoostableItemsCount(), 1);
    fire->Boost(); // the boost starts with the fire
    application.Run(5);
    EXPECT_EQ(fire->BoostRemainingTime(), 30);
    fire->SetFire(true);
    // With the boost the chicken needs 10 seconds instead of 20. The pork keeps its normal pace.
    application.Run(10.5);
    EXPECT_EQ(Contents(*fire), "Wood 9, food_meat_chicken_coocked, food_meat_pork_coocked");
    // RemainingOf gives a fraction of the whole time, not seconds: cooked pork burns after 60, of
    // which 10.5 have passed.
    EXPECT_NEAR(fire->RemainingOf(*fire->ItemsContainer().GetItem(2)).value(), 49.5f / 60, 0.01f);
}

TEST_F(Stations, GoOnWhereTheyWereAndStepOnceAFrame)
{
    const auto fire = Put<CampFireModel>(WorldObjectID::CampFire);
    Fill(*fire, {{"Wood", 10}, {"food_meat_pork_raw", 2}});
    fire->SetFire(true);
    application.Run(10);
    // The number is copied out before the restart, because the object made afterwards has to be
    // created under the same one to get its saved state back.
    const std::uint32_t number = fire->GetComponent<WorldObjectModel>()->ID;
    SaveAndRestart();
    const auto restored = Find<WorldObjectCreator>()
                              ->Create(number, (*Find<WorldObjectsProvider>())[WorldObjectID::CampFire], {})
                              .GetComponent<CampFireModel>();
    // Raw pork cooks in 30 seconds, so the fraction times 30 gives the seconds left: 20 after the
    // first 10, then 10 after ten more. A station that stepped twice a frame would already be near
    // 0 at the last check.
    const auto meat = [&] { return restored->RemainingOf(*restored->ItemsContainer().GetItem(1)).value() * 30; };
    EXPECT_NEAR(meat(), 20, 0.2);
    application.Run(10);
    EXPECT_NEAR(meat(), 10, 0.4);
}

TEST_F(Stations, WildAmountsOfADamagedSaveAreRefused)
{
    FireStationModel::Data damaged;
    damaged.FuelAmount = 1e30f;
    damaged.FuelMultiplier = 2;
    // One count is absurd and one is ordinary, to show that only the absurd one is changed. The
    // items are made with a count of 1 and get the wanted count afterwards.
    for (const int count : {2'000'000'000, 5})
    {
        damaged.ItemsContainer.AddCell(Share<SavableItem>(ItemsDB::Instance().GetItem("Wood"), 1));
        damaged.ItemsContainer.Cells().back()->Item()->SetCount(count);
    }
    // The fuel is reset to 0 while the sound multiplier is kept, and the absurd count is cut down
    // to a full stack rather than the item being dropped.
    damaged.OnLoad();
    EXPECT_EQ(damaged.FuelAmount, 0);
    EXPECT_EQ(damaged.FuelMultiplier, 2);
    EXPECT_EQ(damaged.ItemsContainer.GetItem(0)->Count(), ItemsDB::Instance().GetItem("Wood").StackSize);
    EXPECT_EQ(damaged.ItemsContainer.GetItem(1)->Count(), 5);
    EXPECT_TRUE(log.Contains("an amount that makes no sense: 2000000000"));
}

TEST_F(Stations, TheContentsOfADestroyedStationLieOnTheGround)
{
    const auto fire = Put<CampFireModel>(WorldObjectID::CampFire);
    Fill(*fire, {{"Wood", 3}, {"food_meat_pork_raw", 2}, {"food_fish_coocked", 1}});
    fire->SetFire(true);
    application.Run(15);
    // The station disappears in the frame after the blow, which is why the reference is tested for
    // null only then.
    fire->GetComponent<IHealth>()->AdjustHealth(-1000);
    application.RunFrame();
    EXPECT_FALSE(fire);
    // One of the three pieces of wood was already burning and is lost with the fire. The pork
    // needs 30 seconds, so both units are still raw after 15, and the stack on the ground keeps
    // the time it has cooked.
    EXPECT_THAT(Pickups(), ElementsAre("Wood 2", "food_fish_coocked 1", "food_meat_pork_raw 2"));
    for (const auto& pickup : SceneManager::Current().FindObjectsOfType<ItemPickup>())
        if (const auto* const time = pickup->ItemToAdd()->GetProperty(ItemProperty::Name::CookingTime))
        {
            EXPECT_NEAR(time->Float.Current, 15, 0.2);
        }
}

TEST_F(Stations, ResultsWithoutRoomLieBeforeThemUntilThePlayerComes)
{
    const auto loom = Put<LoomModel>(WorldObjectID::items_loom);
    Fill(*loom, {{"resource_sugarcane", 4}});
    // Cell 0 holds the sugarcane and a hook blocks each of the others, so the first rope has no
    // cell to go to.
    for (int i = 1; i < loom->ItemsContainer().CountCells(); ++i)
        loom->ItemsContainer().SetItem(i, Make("tool_hook"));
    loom->SetWeave(true);
    application.Run(10.5);
    EXPECT_THAT(Pickups(), ElementsAre("resource_rope 1"));
    // Three sugarcane are left, so the loom has to stop, or it would add more ropes during the
    // long wait.
    loom->SetWeave(false);
    application.Run(1300, 0.1);
    EXPECT_THAT(Pickups(), ElementsAre("resource_rope 1"));
}

TEST_F(ControlTest, ResultsWithoutRoomLieOnTheGroundAndOnThisSideOfAWall)
{
    // The wall is 0.2 deep around z = 0.9, so its near face lies at 0.8, the limit that each
    // pickup is checked against below.
    AddObjects(R"([{"layer": "Scenery", "position": [0, 0, 0.9], "BoxCollider": {"size": [9, 9, 0.2]}}])");
    const auto put = [](WorldObjectID id, const Vector3& place, float turn) -> StationModel& {
        return *Find<WorldObjectCreator>()->Create(id, place, Math::FromEuler(0, turn, 0)).GetComponent<StationModel>();
    };
    player->SetPosition({0, 0.05f, -20});
    // A second campfire stands close by for the whole test, so that things dropped from the tested
    // station could also land on a neighbour.
    put(WorldObjectID::CampFire, {1.7f, 0, 0}, 0);
    // Three kinds at four turns make 12 passes, as the direction in which a station faces may send
    // its drops towards the wall.
    for (const auto id : {WorldObjectID::CampFire, WorldObjectID::Furnance, WorldObjectID::items_loom})
        for (const float turn : {0, 90, 180, 270})
        {
            SCOPED_TRACE(testing::Message() << NameOf(id) << " " << turn);
            StationModel& station = put(id, {0, 0, 0}, turn);
            application.RunFrame();
            for (int i = 0; i < 8; ++i)
                station.OnDrop(Share<SavableItem>(ItemsDB::Instance().GetItem("Wood"), 1));
            const auto things = application.Scenes().FindObjectsOfType<ItemPickup>();
            EXPECT_EQ(things.size(), 8u);
            for (const auto& thing : things)
            {
                const Vector3 place = thing->Root()->Position();
                EXPECT_LT(place.y, 0.3f) << "on a roof or in the flames";
                EXPECT_LT(place.z, 0.8f) << "behind the wall";
                // Picking up each thing and destroying the station leaves the ground empty, so
                // that the next pass again finds exactly 8.
                thing->PickUp();
            }
            Destroy(station.GetGameObject());
            application.RunFrame();
        }
}

namespace
{
class StationWindow : public ControlTest
{
protected:
    // Places a campfire where the player is looking, a little below the line of sight, and gives
    // the game a moment to notice it before a test clicks or presses a key.
    StationWindow()
    {
        fire = Find<WorldObjectCreator>()
                   ->Create(WorldObjectID::CampFire, InView(1.5f) - Vector3(0, 0.5f, 0), glm::identity<Quaternion>())
                   .GetComponent<CampFireModel>();
        application.Run(0.2);
    }
    // Opens the window with a click on the fire.
    Ref<Views::CampFireView> Open()
    {
        Click();
        application.Run(0.5);
        const auto& views = Views::ViewsSystem::Instance()->ActiveViews();
        const auto found = views.find(ViewConfigID::CampFire);
        // An empty reference means that no campfire window is open, so tests can also use this to
        // check that a click opens nothing. A view of another type under this ID would make the
        // cast throw.
        return found == views.end() || found->second.empty()
                   ? Ref<Views::CampFireView>()
                   : Ref<Views::CampFireView>(
                         &dynamic_cast<Views::CampFireView&>(*found->second[0]), found->second[0].Identity());
    }
    static int IdOf(std::string_view name) { return ItemsDB::Instance().GetItem(name).Id; }

    // Tests of other stations read its position for their own station and then destroy it, so that
    // only one remains in front of the player.
    Ref<CampFireModel> fire;
};
} // namespace

TEST_F(StationWindow, ShowsTheFireThatIsLookedAtAndGoesWithIt)
{
    // The expansion belongs to the group of campfires and not to one fire, so the fire that
    // already stands here grows from 5 cells to 6.
    const auto expansion = Find<ExpandsModel>()->Get(ExpandGroup::camp_fire);
    expansion->ExpandCells(); // bought at another campfire
    fire->ItemsContainer().AddItems(IdOf("food_meat_pork_coocked"), 1);
    const auto window = Open();
    ASSERT_TRUE(window);
    EXPECT_EQ(fire->ItemsContainer().CountCells(), 6);
    Click(window->Section(), "Buttons/TurnOn");
    EXPECT_TRUE(fire->IsFire());

    Find<PlayerFoodModel>()->AdjustFood(-80);
    Click(window->Section()->CookCells()[2]); // the first cell belongs to the button that offers more
    Click(window->InventoryMain(), "Actions/Apply/Active");
    // The pork went into cell 1, behind the wood a new fire contains. In the window that is index
    // 2, because index 0 is the button.
    EXPECT_TRUE(fire->ItemsContainer().IsEmptyCell(1));
    application.Run(5);
    EXPECT_GT(Find<PlayerFoodModel>()->FoodCurrent(), 30);

    for (int i = 0; i < 5; ++i) // expansions beyond the last one are refused
        expansion->ExpandCells();
    EXPECT_EQ(fire->ItemsContainer().CountCells(), 8);
    EXPECT_TRUE(window->Section()->CookCells()[0]->GetGameObject().IsActiveSelf());

    // Destroying the fire must both close its window and clear the active station, or the window
    // would go on pointing to an object that is gone.
    fire->GetComponent<IHealth>()->AdjustHealth(-1000);
    application.Run(0.5);
    EXPECT_FALSE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::CampFire));
    EXPECT_FALSE(Find<CampFiresModel>()->ActiveStation);
}

TEST_F(StationWindow, TheKeysOfTheCursorOpenAndSwitch)
{
    Press(Key::F);
    application.Run(0.1);
    EXPECT_TRUE(fire->IsFire());
    Press(Key::E);
    application.Run(0.1);
    EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::CampFire));
}

TEST_F(StationWindow, OnlyAWorkingStationTakesCoinsForSpeed)
{
    const auto loom =
        Find<WorldObjectCreator>()
            ->Create(WorldObjectID::items_loom, fire->GetTransform().Position(), glm::identity<Quaternion>())
            .GetComponent<LoomModel>();
    DestroyNow(fire->GetGameObject());
    application.Run(0.2);
    Tap(Key::E);
    application.Run(0.5);
    const auto window = SceneManager::Current().FindObjectOfType<Views::LoomView>();
    ASSERT_TRUE(window);
    const Ref<CoinsModel> coins = Find<CoinsModel>();
    // The successful case comes last on purpose: its boost outlasts the 4 seconds between cases
    // and would spoil the checks that expect none.
    const struct
    {
        bool isWorking, isFilled;
    } cases[] = {{false, true}, {true, false}, {true, true}};
    for (const auto& [isWorking, isFilled] : cases)
    {
        SCOPED_TRACE(testing::Message() << isWorking << isFilled);
        coins->SetCoins(1000);
        loom->ItemsContainer().RemoveAllItems();
        if (isFilled)
            loom->ItemsContainer().AddItems(IdOf("resource_sugarcane"), 5);
        loom->SetWorking(isWorking);
        application.Run(4); // until he can be told the same again
        RefusalReader reader;
        Click(window->Section()->ContainerBoostButton()->Child(0));
        EXPECT_EQ(reader.Last(), isWorking && isFilled ? "" : "Nothing to speed up");
        EXPECT_EQ(coins->Coins() < 1000, isWorking && isFilled);
        EXPECT_EQ(loom->IsBoost(), isWorking && isFilled);
    }
    // The loom is still boosted from the last case, so a further click is refused for another
    // reason.
    RefusalReader reader;
    Click(window->Section()->ContainerBoostButton()->Child(0));
    EXPECT_EQ(reader.Last(), "Already sped up");
}

TEST_F(StationWindow, ADoubleClickBuysOneSlot)
{
    TakeAdvertsAway();
    Find<CoinsModel>()->SetCoins(1000);
    const auto crafts = Find<CraftModel>();
    const auto window = Open();
    // Clicks twice without a pause, then returns the cells of the fire and the craft slots
    // together. Seeing both numbers shows that exactly one was bought and that the other kind did
    // not change.
    const auto buy = [&](const Ref<Transform>& button)
    {
        for (int click = 0; click < 2; ++click)
            Click(button);
        application.Run(1);
        return std::pair(fire->ItemsContainer().CountCells(), crafts->CountCraftCellsAtLevel());
    };
    EXPECT_EQ(buy(window->Section()->ContainerExpandLootCell()), std::pair(6, 2));
    EXPECT_EQ(buy(window->Section()->ContainerExpandLootCell()), std::pair(7, 2));
    Views::ViewsSystem::Instance()->Hide(window);
    const auto craftWindow = Views::ViewsSystem::Instance()->Show<Views::CraftView>(ViewConfigID::Craft);
    application.Run(1);
    EXPECT_EQ(buy(craftWindow->AddSlotContainer()), std::pair(7, 3));
}

TEST_F(StationWindow, WhatItCannotWorkOnLooksUselessOnlyInTheBag)
{
    // Cooked fish does not burn, so a fire can do nothing with it, while raw fish can be cooked.
    // It lands in cell 1, behind the wood, which the window shows at index 2.
    fire->ItemsContainer().AddItems(IdOf("food_fish_coocked"), 1);
    Find<InventoryModel>()->ItemsContainer().RemoveAllItems();
    for (const char* const fish : {"food_fish_coocked", "food_fish_raw"})
        Find<InventoryModel>()->ItemsContainer().AddItems(IdOf(fish), 1);
    const auto window = Open();
    ASSERT_TRUE(window);
    const auto color = [](const Ref<Views::CellView>& cell)
    { return cell->GetTransform().Find("Icon")->GetComponent<Image>()->GetColor(); };
    const auto& bag = window->InventoryMain()->InventoryCells();
    EXPECT_NE(color(bag[0]), color(bag[1]));
    // Inside the fire the cooked fish has the same colour as the usable raw fish in the bag, so it
    // is not dimmed there.
    EXPECT_EQ(color(window->Section()->CookCells()[2]), color(bag[1]));
}

TEST_F(StationWindow, AFurnaceIsOnlyLitWithFuel)
{
    const auto furnace =
        Find<WorldObjectCreator>()
            ->Create(WorldObjectID::Furnance, fire->GetTransform().Position(), glm::identity<Quaternion>())
            .GetComponent<FurnaceModel>();
    furnace->ItemsContainer().RemoveAllItems(); // a new furnace contains some wood
    DestroyNow(fire->GetGameObject());
    application.Run(0.2);
    const auto isSeen = [](const char* name) { return bool(SceneManager::Current().FindByName(name)); };
    EXPECT_TRUE(isSeen("FurnaceCursorView"));
    EXPECT_FALSE(isSeen("FurnaceCursorView/Switch"));

    Tap(Key::E);
    application.Run(0.5);
    const auto window = SceneManager::Current().FindObjectOfType<Views::FurnaceView>();
    ASSERT_TRUE(window);
    const auto canLight = [&]
    { return window->Section()->TurnOnButton()->GetComponent<Selectable>()->IsInteractable(); };
    EXPECT_FALSE(canLight());
    furnace->ItemsContainer().AddItems(IdOf("Wood"), 1);
    application.RunFrame();
    EXPECT_TRUE(canLight());
    // Lighting takes the only wood out of its cell. The switch must therefore depend on the fire
    // as well as on fuel, or a burning furnace could not be put out.
    Click(window->Section(), "Buttons/TurnOn");
    EXPECT_TRUE(furnace->IsFire());
    Tap(Key::E);
    application.Run(0.5);
    EXPECT_TRUE(isSeen("FurnaceCursorView/Switch")) << "to put it out";
}

TEST_F(StationWindow, ABurntOutCampfireOffersNoLightUntilItHasFuel)
{
    const auto hasSwitch = [] { return bool(SceneManager::Current().FindByName("CampFireCursorView/Switch")); };
    fire->SetFire(true);
    // One second uses part of a log that has already left its cell, so about 19 seconds of burning
    // remain after the cells are emptied.
    application.Run(1);
    fire->SetFire(false);
    fire->ItemsContainer().RemoveAllItems();
    application.RunFrame();
    EXPECT_TRUE(hasSwitch()) << "a log is still half unburnt";
    fire->SetFire(true);
    RefusalReader reader;
    application.Run(60);
    EXPECT_FALSE(fire->IsFire());
    EXPECT_FALSE(hasSwitch());
    const auto flares = Heard("TurnOnFire");
    // The model itself would burn for a frame without fuel. The key has to be refused before that,
    // which the unchanged number of sounds shows.
    Tap(Key::F);
    EXPECT_EQ(Heard("TurnOnFire"), flares) << "nor does the key light it for a moment";
    EXPECT_EQ(reader.Last(), "No fuel");

    application.Run(4); // until he can be told the same again
    const auto window = Open();
    ASSERT_TRUE(window);
    const auto light = window->Section()->TurnOnButton()->GetComponent<Selectable>();
    EXPECT_FALSE(light->IsInteractable());
    // The button cannot be used, yet a click on it still tells the player why.
    Click(window->Section()->TurnOnButton()->GetTransform());
    EXPECT_EQ(reader.Last(), "No fuel");
    fire->ItemsContainer().AddItems(IdOf("Wood"), 1);
    application.RunFrame();
    EXPECT_TRUE(light->IsInteractable());
}

TEST_F(StationWindow, AQuickClickThatClosesItDoesNothingBehindIt)
{
    const auto window = Open();
    ASSERT_TRUE(window);
    const Ref<Transform> close = window->GetTransform().Find("Panel/CloseButton");
    const Vector2 place = close->GetComponent<RectTransform>()->WorldRect().Center();
    // Window events count y from the top and the rectangle from the bottom, hence the subtraction.
    for (const auto kind : {WindowEvent::Kind::MouseDown, WindowEvent::Kind::MouseUp}) // within one frame
        Push({.kind = kind, .position = {place.x, Screen::Current().Size().y - place.y}});
    // A click on the fire opens its window, so one that also reached the world would open it
    // again. The wait leaves time for that to show.
    application.Run(1);
    EXPECT_FALSE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::CampFire));
}

TEST_F(StationWindow, ABlowInAFightOpensNone)
{
    // The wolf stands behind the player, at negative z, so the fire is still what he looks at and
    // only the fight keeps the click from opening it.
    const auto wolf = AddObjects(R"([{"template": "animal_wolf", "position": [0, 0, -5]}])").front();
    EXPECT_FALSE(Open());
    wolf->GetComponent<IHealth>()->SetHealth(0);
    application.Run(1);
    EXPECT_FALSE(Open()) << "one blow more than it needed";
    Press(Key::E);
    application.Run(0.1);
    EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::CampFire)) << "the key was meant";
}

TEST_F(Stations, AFireShinesAndGlowsOnItsOwnAccount)
{
    const auto fire = AddObjects(
        R"([{"template": "BeachFire", "CampFireObjectView": {"_halo": "./Halo"}, "children": [{"name": "Halo", "active": false}]}])")
        [0];
    const auto look = fire->GetComponent<CampFireObjectView>();
    const auto light = fire->GetTransform().Find("Fire")->GetComponent<Light>();
    const auto flames = fire->GetTransform().Find("Fire")->GetComponent<ParticleSystem>();
    application.RunFrame(); // the fire is out at first
    // Despite their names these two are setters. They switch the light and the halo on without
    // lighting the fire, so the flames must stay still.
    look->IsActiveLigthFire(true);
    look->IsActiveHalo(true);
    application.Run(2);
    EXPECT_GT(light->intensity, 0);
    EXPECT_FALSE(flames->IsPlaying());
    EXPECT_TRUE(fire->GetTransform().Find("Halo")->GetGameObject().IsActiveSelf());
    look->IsActiveLigthFire(false);
    // The light is expected to be exactly 0 and not merely dim after these 2 seconds.
    application.Run(2);
    EXPECT_EQ(light->intensity, 0);
}
