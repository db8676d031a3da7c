/*
 * Tests the life of a house in a running scene: when it may grow, how work on it is paid, timed
 * and skipped, how it falls and is repaired, both through the models and by clicks in its window.
 * The fixture starts without wood and stone. Place adds a house whose saved records go by its
 * number, so placing the same number after PlayAnew continues from the save. Time moves in two
 * ways: application.Run plays frames, while Wait makes the device clock jump, and a frame has to
 * follow before the houses react.
 */
#include "base/attacks/VillageAttackModel.h"
#include "base/building/BuildingHealthModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/HouseBuildingView.h"
#include "base/village/HouseBuildingViewModel.h"
#include "base/village/HouseViews.h"
#include "base/village/VillageBuildingModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "engine/camera/Camera.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

class Village : public CoreScene
{
protected:
    // The frames run first, so that the starting items are there before they are taken away. From
    // then on a test owns just the wood and stone that it gives, and can expect texts such as 0/6.
    Village()
    {
        application.Run(0.1);
        for (const char* const item : {"Wood", "Stone"}) // which a new game gives the player
            Find<InventoryOperationsModel>()->RemoveItemFromPlayer(item, Count(item));
    }
    void PlayAnew()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        application.Run(0.1);
    }
    // Adds a house of the game's own kinds, as the island has it. The number gives it separate records in the save.
    static Ref<HouseBuilding> Place(std::string_view kind, int level = 0, int number = 1, std::string_view more = "")
    {
        // The text in more lands beside data inside HouseBuilding, so it has to begin with a
        // comma. Doubled braces become single ones in the JSON.
        const auto added = AddObjects(Text::Format(
            R"([{{"template": "{0}", "HouseBuilding": {{"data": {{"_uuid": "house{1}", "level": {2}}}{3}}},
                "BuildingHealthModel": {{"_data": {{"_uuid": "health{1}"}}}}}}])",
            kind, number, level, more));
        return added.front()->GetComponent<HouseBuilding>();
    }
    bool CanGrow(const Ref<HouseBuilding>& house) const
    {
        return Find<VillageBuildingModel>()->CanUpgradeBuilding(house);
    }
    static void Give(const char* item, int count) { Find<InventoryOperationsModel>()->AddItemToPlayer(item, count); }
    static int Count(const char* item) { return Find<InventoryOperationsModel>()->GetItemCount(item); }
    // Moves the clock without running a frame. The product is formed before the cast, so fractions
    // such as 59.5 seconds survive.
    static void Wait(double seconds)
    {
        Device::Current().SetUtcNow(
            Device::Current().UtcNow() + TimeSpan{static_cast<std::int64_t>(seconds * TimeSpan::TicksPerSecond)});
    }

    Ref<Views::HouseBuildingView> Open(const Ref<HouseBuilding>& house)
    {
        // The target is set before the window is shown, so that it opens on this house.
        const auto window = Find<HouseBuildingViewModel>();
        window->SetTarget(house);
        window->SetShow(true);
        application.Run(0.5); // until the window has faded in
        return View();
    }
    static Ref<Views::HouseBuildingView> View()
    {
        return SceneManager::Current().FindObjectOfType<Views::HouseBuildingView>();
    }
    // A part that doesn't exist counts as unseen, like one whose parent is switched off. TextOf
    // has no such answer and needs the part to exist.
    static bool IsSeen(const Ref<Views::HouseBuildingView>& view, std::string_view path)
    {
        const Ref<Transform> part = view->GetTransform().Find(std::string("Panel/Content/") + std::string(path));
        return part && part->GetGameObject().IsActiveInHierarchy();
    }
    static std::string TextOf(const Ref<Views::HouseBuildingView>& view, std::string_view path)
    {
        return view->GetTransform()
            .Find(std::string("Panel/Content/") + std::string(path))
            ->GetComponent<Label>()
            ->GetText();
    }
};

// Takes the highest town hall level that still has an attack and lets no defence ask for a higher
// one. If level 2 were the last with an attack, a tower that needs a level 3 hall would fail here.
TEST_F(Village, ItsBestDefencesCanBeBuiltBeforeTheLastAttack)
{
    int last = 0; // the level of the town hall at that time
    for (int level = 1; level <= 3; ++level)
        if (Find<VillageAttackModel>()->HasEnemiesAttackConfigForLevel(level))
            last = level;
    ASSERT_GT(last, 0);
    for (const auto type : {HouseBuildingType::Fence, HouseBuildingType::Gate, HouseBuildingType::Tower})
        for (const HouseLevelInfo& level : Find<VillageBuildingModel>()->GetHouseBuildingInfo(type)->houseLevelInfos)
            for (const RequiredBuilding& house : level.requiredBuildings)
                if (house.type == HouseBuildingType::TownHall)
                {
                    EXPECT_LE(house.level, last) << NameOf(type);
                }
}

TEST_F(Village, AHouseIsFinishedWhileTheGameIsClosed)
{
    // The fraction tells cutting off from rounding: cut to 60, the time is over after 60.5
    // seconds; rounded to 61, it wouldn't be.
    const auto place = [] { return Place("CottageA", 0, 1, R"(, "buildingTimeSec": 60.9)"); };
    place()->StartBuildingProcess(true);
    const DateTime start = Device::Current().UtcNow();
    // Each call starts the game from the save of the call before. The clock goes back to the
    // moment when work began, so that seconds counts from there and not from the previous call.
    const auto levelAfter = [&](double seconds)
    {
        PlayAnew();
        Device::Current().SetUtcNow(start);
        Wait(seconds);
        const Ref<HouseBuilding> house = place();
        application.RunFrame();
        return house->Level();
    };
    EXPECT_EQ(levelAfter(59.5), 0);
    EXPECT_EQ(Find<VillageBuildingModel>()->AllCitizensCount(), 0);
    EXPECT_EQ(levelAfter(60.5), 1); // the time counts in whole seconds
    EXPECT_EQ(Find<VillageBuildingModel>()->AllCitizensCount(), 2);
    // This start loads a house that is already finished. It must not grow a second time, nor add
    // its two citizens again.
    EXPECT_EQ(levelAfter(70), 1);
    EXPECT_EQ(Find<VillageBuildingModel>()->AllCitizensCount(), 2);
}

// The clock goes back by a day while the game is closed, so the work seems to have begun in the
// future. A plain difference would leave more than a day to wait, yet 46 seconds must do.
TEST_F(Village, AClockThatWasSetBackMakesNobodyWaitLonger)
{
    Place("CottageA")->StartBuildingProcess(true);
    const DateTime start = Device::Current().UtcNow();
    PlayAnew();
    Device::Current().SetUtcNow(start - TimeSpan{TimeSpan::TicksPerDay});
    const Ref<HouseBuilding> house = Place("CottageA");
    Wait(46);
    application.RunFrame();
    EXPECT_EQ(house->Level(), 1);
}

TEST_F(Village, AHouseNeedsATownHallAndAVillagerToGrow)
{
    const Ref<HouseBuilding> forge = Place("Forge", 0, 1);
    Give("Wood", 50);
    Give("Stone", 50);
    EXPECT_FALSE(CanGrow(forge)); // it needs a town hall and a free villager

    const Ref<HouseBuilding> hall = Place("TownHall", 1, 2);
    EXPECT_EQ(Find<VillageBuildingModel>()->FreeCitizensCount(), 3);
    EXPECT_TRUE(CanGrow(forge));

    // The hall brings three villagers and these workplaces take one each, which leaves none.
    // Destroying the first workplace frees one again after a frame.
    const auto busy = {Place("WatchTower", 1, 3), Place("WatchTower", 1, 4), Place("Alchemy", 1, 5)};
    EXPECT_EQ(Find<VillageBuildingModel>()->FreeCitizensCount(), 0);
    EXPECT_FALSE(CanGrow(forge));
    Destroy((*busy.begin())->GetGameObject());
    application.RunFrame();
    EXPECT_TRUE(CanGrow(forge));

    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Stone", 21);
    EXPECT_FALSE(CanGrow(forge));
    EXPECT_TRUE(Find<VillageBuildingModel>()->IsUpgradeUnlocked(forge)); // only the price is missing

    Give("Stone", 50);
    Find<TutorialModel>()->SetIsComplete(false);
    EXPECT_FALSE(CanGrow(forge));
    Find<VillageBuildingModel>()->BuildingsAvailableInTutorial.insert(HouseBuildingType::Forge);
    EXPECT_TRUE(CanGrow(forge));

    // With false, time alone doesn't finish the work: the caller has to complete or break it.
    // Breaking leaves the level as it was and lets the house grow anew.
    forge->StartBuildingProcess(false);
    EXPECT_FALSE(CanGrow(forge));
    Wait(1e6);
    application.RunFrame();
    EXPECT_EQ(forge->Level(), 0); // work is completed only by the component that started it
    forge->BreakBuildingProcess();
    EXPECT_EQ(forge->Level(), 0);
    EXPECT_TRUE(CanGrow(forge));
}

// Follows one house through its window. Building takes 6 wood and 4 stone from 10 and 4, and
// skipping takes 30 of 40 coins. The second skip finds only 10 coins, so the purchases open and
// the work goes on.
TEST_F(Village, AHouseIsPaidBuiltAndSkippedInItsWindow)
{
    const Ref<HouseBuilding> house = Place("Tools");
    Ref<Views::HouseBuildingView> view = Open(house);
    EXPECT_FALSE(IsSeen(view, "Buttons/Build"));
    EXPECT_EQ(TextOf(view, "Wanted/Price/Cells/1/Text"), "<color=bad-text>0/6</color>");

    Give("Wood", 10);
    Give("Stone", 4);
    ASSERT_TRUE(IsSeen(view, "Buttons/Build")); // the open window updates itself
    EXPECT_EQ(TextOf(view, "Wanted/Price/Cells/1/Text"), "10/6");
    const Vector2 pressed =
        view->GetTransform().Find("Panel/Content/Buttons/Build")->GetComponent<RectTransform>()->WorldRect().Center();
    Click(view, "Panel/Content/Buttons/Build");
    EXPECT_TRUE(house->IsBuildingProcess());
    EXPECT_EQ(Count("Wood"), 4);
    EXPECT_EQ(Count("Stone"), 0);
    EXPECT_FALSE(IsSeen(view, "Buttons/Build"));
    EXPECT_FALSE(IsSeen(view, "Wanted/Price")); // the price disappears once it is paid
    Find<CoinsModel>()->SetCoins(40);
    application.Run(1);
    // The rectangle counts y from the bottom and the mouse from the top, hence the flip: on a
    // screen 1080 high, y = 200 becomes 880. A second press on the same spot must not skip the
    // work and spend coins.
    Click(MouseButton::Left, {pressed.x, Screen::Current().Size().y - pressed.y}); // impatient, and still there
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 40);

    // Run(1), the jump of 4 and Run(0.6) take about 5.6 of the 20 seconds. Of the 14.4 that are
    // left, the timer shows whole seconds.
    Wait(4);
    application.Run(0.6);
    EXPECT_EQ(TextOf(view, "Wanted/Timer"), "00:00:14"); // of 20 seconds; some have passed
    Click(view, "Panel/Content/Buttons/Skip");
    application.Run(1);
    EXPECT_EQ(house->Level(), 1);
    EXPECT_EQ(Find<CoinsModel>()->Coins(), 10);
    EXPECT_FALSE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::HouseBuildingConfig));

    house->StartBuildingProcess(true);
    view = Open(house);
    Click(view, "Panel/Content/Buttons/Skip"); // too expensive
    application.Run(0.5);
    EXPECT_TRUE(house->IsBuildingProcess());
    EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::Purchases));
}

// The window names one obstacle at a time, in a fixed order: the tutorial, the missing hall, the
// villagers, the goods. Wood is missing from the start, yet it is named last, once the others are
// settled.
TEST_F(Village, WhoeverCantBuildReadsWhatComesFirst)
{
    const Ref<HouseBuilding> forge = Place("Forge");
    const auto first = [&]
    {
        const Ref<Views::HouseBuildingView> view = Open(forge);
        EXPECT_FALSE(IsSeen(view, "Buttons/Build"));
        return TextOf(view, "First");
    };
    Find<TutorialModel>()->SetIsComplete(false);
    EXPECT_TRUE(first().starts_with("Do this first"));
    Find<TutorialModel>()->SetIsComplete(true);
    EXPECT_EQ(first(), "Build this first: Town hall, Level 1");
    Place("TownHall", 1, 2);
    const auto towers = {Place("WatchTower", 1, 3), Place("WatchTower", 1, 4), Place("WatchTower", 1, 5)};
    EXPECT_TRUE(first().starts_with("Everybody is busy"));
    for (const Ref<HouseBuilding>& tower : towers)
        Destroy(tower->GetGameObject());
    application.RunFrame();
    EXPECT_TRUE(first().starts_with("Wood: Gather sticks"));
}

TEST_F(Village, AFinishedHouseSaysSo)
{
    EXPECT_FALSE(IsSeen(Open(Place("CottageB", 1)), "Wanted/Finished"));
    const Ref<HouseBuilding> house = Place("CottageB", 3, 2);
    // A damaged house shows the price of its repair under Wanted/Price, so the health is set
    // before the window opens.
    house->GetComponent<BuildingHealthModel>()->SetHealth(400);
    const Ref<Views::HouseBuildingView> view = Open(house);
    EXPECT_TRUE(IsSeen(view, "Wanted/Finished"));
    EXPECT_FALSE(IsSeen(view, "Wanted/Price"));
}

// A ring of boxes stands 2.8 m from the centre and one box 0.54 m from it, where the tower will
// be. The ring must stay put. A check by a square, say 2.5 m to each side, would also take the box
// at heading 45, which stands at (1.98, 1.98).
TEST_F(Village, OnlyWhatItsWallsHaveClosedInIsPutBeforeARoundTower)
{
    std::map<const WorldObjectModel*, Vector3> boxes; // all around the tower, and one where it will stand
    const auto put = [&](const Vector3& place)
    {
        const WorldObjectModel& box = Find<WorldObjectCreator>()->Create(
            WorldObjectID::items_box_wooden_small, place, glm::identity<Quaternion>());
        boxes.emplace(&box, place);
    };
    for (float heading = 0; heading < 360; heading += 15)
        put(Math::FromEuler(0, heading, 0) * Vector3(0, 0, 2.8f));
    put({0.2f, 0, 0.5f});
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    Place("Alchemy", 1);
    application.Run(0.5);
    for (const auto& [box, place] : boxes)
    {
        const Vector3 now = box->GetTransform().Position();
        if (glm::length(place) > 1)
        {
            EXPECT_LT(Math::Distance(now, place), 0.01f) << place.x << ", " << place.z;
        }
        else
            EXPECT_GT(glm::length(now), 2.5f);
    }
}

// A health of -10 is shown as 0 after the restart, and the house is still a ruin. Without the
// goods, a click on Restore changes nothing; 6 wood and 2 stone bring back the full 150.
TEST_F(Village, AFallenHouseStaysARuinUntilItIsRepaired)
{
    Ref<HouseBuilding> house = Place("CottageB", 1);
    house->GetComponent<BuildingHealthModel>()->SetHealth(-10);
    PlayAnew();
    house = Place("CottageB", 1);
    const auto isSeen = [&](std::string_view look)
    { return house->GetTransform().Find("1/Look")->Find(look)->GetGameObject().IsActiveInHierarchy(); };
    EXPECT_TRUE(isSeen("Ruin"));
    EXPECT_FALSE(isSeen("Whole"));

    const Ref<Views::HouseBuildingView> view = Open(house);
    EXPECT_EQ(TextOf(view, "House/Health/Text"), "0/150");
    EXPECT_EQ(TextOf(view, "Wanted/Price/Cells/1/Text"), "<color=bad-text>0/6</color>"); // half of 12
    EXPECT_FALSE(IsSeen(view, "Wanted/Price/Houses/1"));
    Click(view, "Panel/Content/Buttons/Restore");
    EXPECT_TRUE(isSeen("Ruin"));
    Give("Wood", 6);
    Give("Stone", 2);
    Click(view, "Panel/Content/Buttons/Restore");
    EXPECT_EQ(house->GetComponent<BuildingHealthModel>()->Health(), 150);
    EXPECT_TRUE(isSeen("Whole"));
    EXPECT_FALSE(isSeen("Ruin"));
    EXPECT_EQ(Count("Wood"), 0);
}

TEST_F(Village, ADamagedHouseTellsItsHealthInShortFigures)
{
    const Ref<HouseBuilding> house = Place("CottageB", 1);
    // Float noise has to go, but a real decimal has to stay: 116.999985 becomes 117, neither 116
    // nor a long fraction, and 37.5 is kept.
    for (const auto& [health, text] : {std::pair(116.999985f, "117/150"), {37.5f, "37.5/150"}})
    {
        house->GetComponent<BuildingHealthModel>()->SetHealth(health);
        EXPECT_EQ(TextOf(Open(house), "House/Health/Text"), text);
    }
}

// The window holds two prices: Cells has that of the repair, 3 wood, and Next that of the upgrade,
// 15 treated wood, 40 stone and 10 metal fragments. Next appears when the last goods for it arrive
// and goes once it is paid, while the repair can still be bought.
TEST_F(Village, ADamagedHouseShowsThePriceOfEachButton)
{
    Place("TownHall", 2, 2);
    const Ref<HouseBuilding> shop = Place("Tools", 2);
    shop->GetComponent<BuildingHealthModel>()->SetHealth(200); // of 250
    Give("Wood", 20);
    Give("Stone", 50);
    Give("resource_treated_wood", 15);
    const Ref<Views::HouseBuildingView> view = Open(shop);
    EXPECT_EQ(TextOf(view, "Wanted/Price/Cells/1/Text"), "20/3");
    EXPECT_FALSE(IsSeen(view, "Wanted/Price/Next")) << "nobody can build yet";
    Give("resource_metal_fragment", 10);
    ASSERT_TRUE(IsSeen(view, "Buttons/Restore"));
    ASSERT_TRUE(IsSeen(view, "Buttons/Build"));
    EXPECT_EQ(TextOf(view, "Wanted/Price/Cells/1/Text"), "20/3");
    EXPECT_EQ(TextOf(view, "Wanted/Price/Next/Cells/1/Text"), "15/15");
    EXPECT_EQ(TextOf(view, "Wanted/Price/Next/Cells/2/Text"), "50/40");
    EXPECT_EQ(TextOf(view, "Wanted/Price/Next/Cells/3/Text"), "10/10");

    application.RunFrame(); // until the buttons have made room for each other
    Click(view, "Panel/Content/Buttons/Build");
    EXPECT_EQ(Count("Wood"), 20);
    EXPECT_EQ(Count("Stone"), 10);
    ASSERT_TRUE(IsSeen(view, "Buttons/Restore"));
    EXPECT_TRUE(IsSeen(view, "Wanted/Price/Cells/1")) << "a repair still costs";
    EXPECT_FALSE(IsSeen(view, "Wanted/Price/Next"));
    const auto restore = view->GetTransform().Find("Panel/Content/Buttons/Restore")->GetComponent<Selectable>();
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Wood", 20);
    EXPECT_FALSE(restore->IsInteractable()) << "it would do nothing";
    Give("Wood", 20);
    Click(restore);
    EXPECT_EQ(Count("Wood"), 17);
}

// The price is the level's own, times the missing share of health, times one half, in whole items:
// 10 wood at 50 of 100 gives 2.5, hence 3. With nothing missing there is still an entry, with
// amount 0, while level 0 gives an empty list.
TEST_F(Village, RepairsCostAPartOfTheLevelsPrice)
{
    const auto village = Find<VillageBuildingModel>();
    const auto wood = [&](float missing)
    { return village->GetRestoreItems(HouseBuildingType::Fence, 1, missing, 100)[0].Amount; };
    EXPECT_EQ(wood(50), 3); // 10 * 0.5 * 0.5
    EXPECT_EQ(wood(100), 5);
    EXPECT_EQ(wood(0), 0);
    EXPECT_TRUE(village->GetRestoreItems(HouseBuildingType::Fence, 0, 50, 100).empty());
}

// After the restart, both houses are made again under the numbers 1 and 2, in the order in which
// they were first created. Each has to find its own level: 1 for the one that was built, 0 for the
// other.
TEST_F(Village, HousesThatThePlayerStakedOutKeepTheirOwnLevels)
{
    constexpr WorldObjectID kind = WorldObjectID::construction_building_tools;
    const auto creator = Find<WorldObjectCreator>();
    const auto first = creator->Create(kind, {}, glm::identity<Quaternion>()).GetComponent<HouseBuilding>();
    creator->Create(kind, {20, 0, 0}, glm::identity<Quaternion>());
    first->StartBuildingProcess(false);
    first->CompleteBuildingProcess();

    PlayAnew();
    std::vector<int> levels;
    for (const std::uint32_t number : {1, 2})
    {
        const auto again = Find<WorldObjectCreator>();
        WorldObjectModel& object = again->Create(number, (*Find<WorldObjectsProvider>())[kind], again->Transform());
        levels.push_back(object.GetComponent<HouseBuilding>()->Level());
    }
    EXPECT_EQ(levels, (std::vector{1, 0}));
}

// The token's colour shows whether the player can pay for the next level.
TEST_F(Village, ATokenFloatsOverAHouseThatIsNear)
{
    // Empty while no token is on show, so a comparison of results covers both visibility and
    // colour.
    const auto colour = []() -> std::optional<Color>
    {
        const auto icon = SceneManager::Current().FindObjectOfType<SpriteRenderer>();
        return icon && icon->GetGameObject().IsActiveInHierarchy() ? std::optional(icon->GetColor()) : std::nullopt;
    };
    const Ref<HouseBuilding> house = Place("Tools");
    const Vector3 eye = Camera::Main()->GetTransform().Position();
    house->GetTransform().SetPosition(eye + Vector3(22.1f, 0, 0)); // tokens are seen up to 22 m away
    application.RunFrame();
    EXPECT_FALSE(colour());
    house->GetTransform().SetPosition(eye + Vector3(21.9f, 0, 0));
    application.RunFrame();
    const std::optional<Color> locked = colour();
    ASSERT_TRUE(locked);
    Give("Wood", 6);
    Give("Stone", 4);
    EXPECT_NE(colour(), locked);
    const auto cinematic = Find<CinematicModel>();
    for (const bool isCinematic : {true, false})
    {
        cinematic->SetCinematicStarted(isCinematic);
        application.RunFrame();
        EXPECT_NE(colour().has_value(), isCinematic);
    }
    house->GetGameObject().SetActive(false);
    EXPECT_FALSE(colour());
}

// The forge must leave the flight switched off. For the hall it is on at once, the cinematic is
// under way a second later, and both are over 5 seconds after that.
TEST_F(Village, OnlyTheTownHallHasACutscene)
{
    const auto cutscene = AddObjects(R"([{"template": "HallCutscene"}])").front();
    const Ref<GameObject> flight = cutscene->GetTransform().Find("Flight")->GetGameObject();
    const auto grow = [](const Ref<HouseBuilding>& house)
    {
        house->StartBuildingProcess(true);
        house->CompleteBuildingProcess();
    };
    grow(Place("Forge", 0, 1));
    EXPECT_FALSE(flight->IsActiveSelf());
    grow(Place("TownHall", 0, 2)); // the hall was added after the controller had started
    EXPECT_TRUE(flight->IsActiveSelf());
    application.Run(1);
    EXPECT_TRUE(Find<CinematicModel>()->CinematicStarted());
    application.Run(5);
    EXPECT_FALSE(flight->IsActiveSelf());
    EXPECT_FALSE(Find<CinematicModel>()->CinematicStarted());
}
