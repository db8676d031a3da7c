/*
 * Plays the opening lessons from the start screen on and checks that the player gets through them
 * despite lost items, full bags, deaths, restarts, a damaged save or a trip elsewhere. A typical
 * test presses start, plays step 0 and jumps with SetStep to the lesson that it is about, which
 * saves playing those before it. It then brings about the trouble, lets the world run so that the
 * lesson can react, and checks the step, the task, the lit controls or the items. Further tests
 * cover what comes after the last lesson: eating, crafting, and the markers for coconuts and
 * bananas.
 */
#include "tutorial/TutorialPlay.h"
#include "world/markers/TokensModel.h"

#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/combat/IDamageable.h"
#include "control/player/PlayerMovementModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/stations/Stations.h"
#include "crafting/stations/StationViews.h"
#include "engine/physics/Rigidbody.h"
#include "engine/scene/Template.h"
#include "engine/ui/ScrollRect.h"
#include "game/quality/PerformanceStartCheckModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/windows/ContainerViewModels.h"
#include "items/windows/ContainerViews.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "tutorial/SimpleTutorialController.h"
#include "tutorial/spawners/TutorialSpawners.h"
#include "ui/hud/CommonViews.h"
#include "ui/quality/QualityModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/drops/DropsOnDeath.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectModel.h"

#include <fstream>

using namespace Game;
using namespace Game::Models;

TEST_F(TutorialPlay, CanBeFinishedDespiteLostItemsAndDeathsInEachStep)
{
    PressStart();
    Play(0);
    for (int step = 1; step < TutorialModel::STEPS_COUNT; ++step)
    {
        SCOPED_TRACE("step " + std::to_string(step));
        ASSERT_EQ(Step(), step);
        // The player dies with his things and again without them, so the lesson has to hand out
        // anew whatever it needs. Just the first of all these deaths offers the Resurrect button.
        ASSERT_NO_FATAL_FAILURE(DieAndComeBack());
        ThrowAllAway();
        ASSERT_NO_FATAL_FAILURE(DieAndComeBack());
        ASSERT_NO_FATAL_FAILURE(Play(step));
    }
    EXPECT_TRUE(Find<TutorialModel>()->IsComplete());
}

TEST_F(TutorialPlay, APlayerWithoutAWorkingToolGetsOneInHand)
{
    PressStart();
    Play(0);
    const auto items = Find<InventoryOperationsModel>();
    // An empty hand reads as an empty string, which shows up in the failure message and matches
    // neither tool.
    const auto inHand = []
    {
        const auto item = Find<HotBarModel>()->EquipCell().Item();
        return item ? item->Name() : "";
    };
    // Each tool is tried in two ways: thrown away with all else, and taken away while there is no
    // free cell.
    for (const auto& [step, tool] : {std::pair(1, "tool_hook"), std::pair(2, "tool_pickaxe_stone")})
    {
        SCOPED_TRACE(tool);
        Find<TutorialModel>()->SetStep(step);
        application.Run(0.5);
        ThrowAllAway();
        EXPECT_EQ(inHand(), tool) << "thrown away";
        EXPECT_EQ(items->GetItemCount(tool), 1);

        ThrowAllAway();
        FillBags();
        items->TryRemoveItem(tool);
        // Filling up a second time closes the cell that the removed tool left. Without this the
        // new tool would simply go there, and the case of no room would go untested.
        FillBags();
        application.Run(0.5);
        EXPECT_EQ(inHand(), tool) << "there is no room";
    }
    const auto worn = Find<HotBarModel>()->EquipCell().Item();
    ASSERT_TRUE(worn);
    ItemProperty::Value& durability = *worn->GetProperty(ItemProperty::Name::Durability);
    // Zero durability makes the tool a broken one. The lesson has to replace it with one of the
    // same name, so the checks below ask for both the name and the state.
    durability.Float.Current = 0;
    worn->SetProperty(durability);
    application.Run(0.5);
    EXPECT_EQ(inHand(), "tool_pickaxe_stone");
    EXPECT_FALSE(Find<HotBarModel>()->EquipCell().Item()->IsBroken());
}

TEST_F(TutorialPlay, WhoeverHuntsKeepsTheWeaponThatHeChose)
{
    PressStart();
    Play(0);
    const auto items = Find<InventoryOperationsModel>();
    items->AddItemToPlayer("weapon_knife_stone", 1);
    for (const int step : {7, 9})
    {
        // The knife is in hand before the step is set, so a lesson that equips its own weapon at
        // the start would be caught here.
        items->TryEquipItem("weapon_knife_stone");
        Find<TutorialModel>()->SetStep(step);
        application.Run(0.5);
        EXPECT_EQ(Find<HotBarModel>()->EquipCell().Item()->Name(), "weapon_knife_stone") << step;
    }
}

TEST_F(TutorialPlay, WhoeverTurnedTheWheelToHisBareHandsBreaksTheBarrelAllTheSame)
{
    PressStart();
    Play(0);
    Approach();
    // The reference turns false once the barrel's object is gone, so it serves both to end the
    // loop and as the result.
    const auto barrel = application.Scenes().FindObjectOfType<Sundrift::DropItemTutorialHandler>();
    // One turn of the wheel takes the tool out of the hand before the first blow.
    Push({.kind = WindowEvent::Kind::MouseWheel, .movement = {0, 1}});
    application.Run(0.5);
    for (int i = 0; i < 6 && barrel; ++i)
        Do("hit marker", 3);
    EXPECT_FALSE(barrel);
}

TEST_F(TutorialPlay, TheRabbitThatHasBeenChasedForAWhileSitsStill)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(7);
    application.Run(0.5);
    // The rabbit's place is read from its marker, the token with index 10. That marker must exist,
    // since the result of the search is used straight away.
    const auto rabbit = []
    { return std::ranges::find(Find<TokensModel>()->Tokens(), 10, &TokenData::configIdx)->position; };
    const auto chase = [&](double seconds) // always three metres behind it
    {
        // The player is put back behind the rabbit four times a second, so 9 seconds make 36 moves
        // and it can't shake him off.
        for (double time = 0; time < seconds; time += 0.25)
        {
            player->SetPosition(rabbit() + Vector3(0, 0.5f, 3));
            application.Run(0.25);
        }
    };
    const Vector3 start = rabbit();
    chase(9);
    const Vector3 tired = rabbit();
    // Within the first 9 seconds the rabbit must get more than 5 away from its start. During the
    // next 12 it may shift by less than 0.3, so it has to be tired by then.
    EXPECT_GT(glm::distance(start, tired), 5);
    chase(12);
    EXPECT_LT(glm::distance(rabbit(), tired), 0.3f);
}

TEST_F(TutorialPlay, AnItemAtThePlayersFeetIsTakenByTheNextClick)
{
    PressStart();
    Play(0);
    const auto barrel = application.Scenes().FindObjectOfType<Sundrift::DropItemTutorialHandler>();
    // The barrel goes first, so that the click can't land on it. The pickaxe is then dropped at
    // the player's own place, and picking it up must bring the lesson to step 2.
    barrel->GetComponent<WorldObjectModel>()->Delete();
    Find<DropItemModel>()->DropItemFloating(
        Share<SavableItem>(ItemsDB::Instance().GetItem("tool_pickaxe_stone"), 1), Place(), false, false);
    application.Run(1.5);
    Click(MouseButton::Left, {640, 360});
    application.Run(1);
    EXPECT_EQ(Step(), 2);
}

TEST_F(TutorialPlay, ALostRecordOfItIsMadeUpFromTheStory)
{
    PressStart();
    Play(0);
    const auto loseRecord = [this]
    {
        Find<Core::Storage::StorageModel>()->SaveAll();
        // The game is closed before its files are changed, so that it can't write them again. What
        // replaces them is JSON that breaks off in the middle, so it can't be read, while the rest
        // of the save stays as it was.
        Close();
        for (const auto& file : std::filesystem::directory_iterator(saveFolder))
            if (file.path().filename().string().starts_with("tutorial"))
                std::ofstream(file.path()) << "{\"Step\": ";
        Restart();
        WaitUntilLoaded();
        application.Run(1);
    };
    loseRecord();
    EXPECT_TRUE(Find<TutorialModel>()->IsTutorialNow());
    EXPECT_FALSE(Find<Views::ViewsSystem>()->IsShow(ViewConfigID::GameSparksStart));
    Play(0);
    EXPECT_EQ(Step(), 1);

    // With the record lost, the quests decide. Without progress in them the lessons were still on
    // above, while with stage 20 active they count as complete, and the controls and the story
    // line that follow them must be there.
    Find<QuestsModel>()->ActivateStage(20);
    loseRecord();
    EXPECT_TRUE(Find<TutorialModel>()->IsComplete());
    EXPECT_TRUE(Find<Views::ViewsSystem>()->IsShow(ViewConfigID::BuildingSwitchButton));
    EXPECT_TRUE(Find<QuestNotificationsModel>()->IsShown());
}

TEST_F(TutorialPlay, ItemsWithoutRoomWaitInTheChest)
{
    PressStart();
    Play(0);
    Play(1);
    Find<TutorialModel>()->SetStep(5);
    application.Run(1);
    // With no room for its contents, opening the box must still end step 5, and the things stay
    // inside for later.
    FillBags();
    UseMarked();
    Tap(Key::Escape);
    application.Run(1);
    EXPECT_EQ(Step(), 6);
    CloseAndPlayOn();
    Bag().RemoveAllItems();

    // The lesson is over, so no marker leads to the box. The player is put beside its spawner, and
    // the box is named by its path in the scene.
    player->SetPosition(TutorialLootBoxSpawner::Instance->GetTransform().Position() + Vector3(2.5f, 0.5f, 0));
    Do("use Tutorial/Loot box/Box", 15);
    application.Run(0.7);
    Press("TakeAll");
    EXPECT_TRUE(Find<InventoryOperationsModel>()->PlayerHasItem("Shoes2"));
    Tap(Key::Escape);
    // The spawner is looked up again after the restart, and a box that was emptied must stay out
    // of sight in the new game too.
    CloseAndPlayOn();
    EXPECT_FALSE(TutorialLootBoxSpawner::Instance->LootBoxObject()->IsActiveInHierarchy());
}

TEST_F(TutorialPlay, AFullBagHoldsUpNoHouseAndNothingPilesUpBeforeItsDoor)
{
    PressStart();
    Play(0);
    Play(1);
    FillBags();
    // Counts the pickups that lie in the world, to notice materials that are dropped because the
    // bag is full.
    const auto bags = [this] { return application.Scenes().FindObjectsOfType<ItemPickup>().size(); };
    for (const int step : {4, 11})
    {
        SCOPED_TRACE(step);
        const auto before = bags();
        Find<TutorialModel>()->SetStep(step);
        application.Run(1);
        // Opens the lit window and leaves it three times. Materials handed out at each visit would
        // add up before the door, and the count after the restart would be higher than before.
        for (int i = 0; i < 3; ++i)
        {
            UseMarked();
            ASSERT_EQ(Lit().size(), 1u);
            Tap(Key::Escape);
            application.Run(1);
        }
        CloseAndPlayOn();
        EXPECT_EQ(bags(), before);
        // The house can be built although the bag is still full, which leads from 4 to 5 and from
        // 11 to 12.
        Build();
        EXPECT_EQ(Step(), step + 1);
    }
}

TEST_F(TutorialPlay, MaterialsForALessonsHouseAreGivenOnce)
{
    PressStart();
    Play(0);
    Play(1);
    Find<TutorialModel>()->SetStep(4);
    application.Run(1);
    const auto items = Find<InventoryOperationsModel>();
    // The 15 wood come with the start of the lesson. Once they are gone, a visit to the house
    // gives no more, yet two presses must still finish the step, so the player isn't stuck without
    // wood.
    EXPECT_EQ(items->GetItemCount("Wood"), 15);
    items->RemoveItemFromPlayer("Wood", 15);
    UseMarked();
    EXPECT_EQ(items->GetItemCount("Wood"), 0);
    PressLit();
    PressLit();
    EXPECT_EQ(Step(), 5);
}

TEST_F(TutorialPlay, BootsThatTheGamePutsOnForAFullBagEndTheLesson)
{
    PressStart();
    Play(0);
    Play(1);
    FillBags();
    Find<TutorialModel>()->SetStep(6);
    // Opening the bag is all that the player does here. There is no drag and no press of a button,
    // and the step must still go from 6 to 7.
    Tap(Key::I);
    application.Run(1);
    EXPECT_EQ(Step(), 7);
}

TEST_F(TutorialPlay, MeatForTheFireComesAsSoonAsThereIsRoomForIt)
{
    PressStart();
    Play(0);
    Play(1);
    FillBags();
    Find<TutorialModel>()->SetStep(8);
    ItemsContainer& fire =
        SimpleTutorialController::Find()->FirePlace()->GetComponentInChildren<CampFireModel>()->ItemsContainer();
    // The fire's own cells are filled as well as the bags, so the meat has nowhere to go. The
    // fire's window may open, but the dark layer must not, because it would hold the player before
    // something that he can't do.
    Fill(fire);
    application.Run(1);
    UseMarked();
    EXPECT_TRUE(Find<CampFireViewModel>()->IsShow());
    EXPECT_FALSE(Find<Views::ViewsSystem>()->IsShow(ViewConfigID::TutorialSimpleDarkConfig)) << "nothing can be lit";
    Bag().ClearCell(7); // he throws it away
    // One free cell is enough: the lesson has to notice it while the world runs, without being
    // started again.
    application.Run(0.5);
    EXPECT_TRUE(Find<InventoryOperationsModel>()->PlayerHasItem("food_meat_chicken_raw"));
}

TEST_F(TutorialPlay, ADeathBeforeALitWindowGivesTheControlsBack)
{
    PressStart();
    Play(0);
    Play(1);
    Find<TutorialModel>()->SetStep(4);
    application.Run(1);
    // Gets the first death out of the way, so that the one below goes through the usual window.
    DieAndComeBack(); // the first death shows another window
    UseMarked();
    ASSERT_EQ(Lit().size(), 1u);
    // This death comes while the lit window holds the player. The hold has to end with the window,
    // or he would come back unable to move.
    ASSERT_NO_FATAL_FAILURE(DieAndComeBack());
    EXPECT_FALSE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    // The lesson must also be playable again after that death, even with its materials thrown
    // away: the dark layer returns, and two presses lead from 4 to 5.
    ThrowAllAway();
    UseMarked();
    EXPECT_TRUE(Find<Views::ViewsSystem>()->IsShow(ViewConfigID::TutorialSimpleDarkConfig));
    PressLit();
    PressLit();
    EXPECT_EQ(Step(), 5);
}

TEST_F(TutorialPlay, TheBagsButtonBeatsWhileShoesWaitInIt)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(6);
    // Keeps the largest scale of 60 frames in a row, because a single look could fall between two
    // beats.
    const auto highest = [this]
    {
        float scale = 0;
        for (int i = 0; i < 60; ++i)
        {
            application.RunFrame();
            scale = std::max(
                scale, application.Scenes().FindByName("InventoryInteractView")->GetTransform().LocalScale().x);
        }
        return scale;
    };
    application.Run(1);
    EXPECT_GT(highest(), 1.15f);
    Tap(Key::I);
    application.Run(1);
    // With the bag open the button must rest, so even the largest of the 60 readings is the plain
    // size of 1.
    EXPECT_FLOAT_EQ(highest(), 1);
}

TEST_F(TutorialPlay, TheLitButtonPutsTheBootsOnToo)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(6);
    Tap(Key::I);
    application.Run(1);
    ASSERT_TRUE(Find<Views::ViewsSystem>()->IsShow(ViewConfigID::TutorialSimpleDarkConfig));
    // Play(6) ends this lesson with a drag. The button in the window is the other way to the same
    // end, and it has to move the step from 6 to 7 as well.
    Click(Find<InventoryPlayerViewModel>()->GetApplyButton()->GetComponent<RectTransform>());
    application.Run(0.7);
    EXPECT_EQ(Step(), 7);
}

TEST_F(TutorialPlay, ALessonInTheDarkLetsThePlayerGoWhenAnEnemyComes)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(12);
    application.Run(8);
    // The banana starts the lesson about eating, which darkens the screen and holds the player.
    Find<InventoryOperationsModel>()->AddItemToPlayer("food_banane", 1);
    // Lets the world run before it looks, because the hold follows a change with some delay. The
    // three calls expect held, free while the zombie is there, and held again.
    const auto isHeld = [this]
    {
        application.Run(0.3);
        return Find<PlayerMovementModel>()->BlockPlayerMovement();
    };
    EXPECT_TRUE(isHeld());
    const Ref<GameObject> zombie = Instantiate(
        Assets::Current().FindTemplate("zombie_base"), Place() + Vector3(0, 0, 6), glm::identity<Quaternion>());
    EXPECT_FALSE(isHeld());
    // Removes the zombie at once instead of at the end of a frame, so that the next look is sure
    // to find no enemy.
    DestroyNow(*zombie);
    EXPECT_TRUE(isHeld());
}

TEST_F(TutorialPlay, TheBagScrollsUnlessAHandShowsADrag)
{
    PressStart();
    Play(0);
    const auto scroll = [this]
    {
        application.Run(1);
        const auto list = application.Scenes().FindObjectOfType<Views::InventoryMainView>()->ScrollRect();
        const Vector2 middle = list->GetComponent<RectTransform>()->WorldRect().Center();
        const float before = list->NormalizedPosition().y;
        // The pointer has to be over the list for the wheel to reach it. The height is turned over
        // as in Drag.
        Push({.kind = WindowEvent::Kind::MouseMove, .position = {middle.x, Screen::Current().Size().y - middle.y}});
        // Turns towards the farther end, so that there is room to move: from 1 the list goes down
        // by -3, from 0 up by 3. The result is the distance covered, whatever the direction.
        Push({.kind = WindowEvent::Kind::MouseWheel, .movement = {0, before > 0.5f ? -3 : 3}});
        application.Run(0.5);
        return std::abs(list->NormalizedPosition().y - before);
    };
    Tap(Key::I);
    EXPECT_GT(scroll(), 0.3f);
    Tap(Key::I);

    Find<TutorialModel>()->SetStep(6);
    Bag().AddCells(15); // as if all rows were bought
    // The shoes are put in the last row on purpose, where the list has to be scrolled to reach
    // them.
    Bag().GetCell(28).SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem("Shoes2"), 1));
    Tap(Key::I);
    // While the hand shows the drag, the wheel must not move the list, or the cell would slide
    // away from under the hand. The list has to bring the shoes into view by itself, which the
    // next check confirms.
    EXPECT_FLOAT_EQ(scroll(), 0);
    const auto list = application.Scenes().FindObjectOfType<Views::InventoryMainView>()->ScrollRect();
    const auto boots = Find<DragItemViewModel>()->From()->GetComponent<RectTransform>();
    EXPECT_TRUE(list->GetComponent<RectTransform>()->Contains(boots->WorldRect().Center()))
        << "they lie in the last row";
    Drag();
    EXPECT_EQ(Step(), 7);
}

TEST_F(TutorialPlay, MeatEatenFromTheHotBarIsEatenToo)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(8);
    application.Run(0.5);
    EXPECT_EQ(Task(), "Go to the campfire");
    // The cooked meat skips the work at the fire, and the task must change to eating at once.
    // Cells count from 0 and keys from 1, so cell 3 belongs to the key 4.
    HotBar().GetCell(3).SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem("food_meat_chicken_coocked"), 1));
    application.Run(0.5);
    EXPECT_EQ(Task(), "Eat the meat");
    Tap(Key::Digit4);
    EXPECT_EQ(Step(), 9);
}

TEST_F(TutorialPlay, TheHandStaysAtItsButtonAsLongAsThereIsSomethingToOpen)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(5);
    application.Run(1);
    const auto hand = Find<DragItemViewModel>();
    // Stands the player beside a thing and turns him to it, since the button for opening shows for
    // what he faces.
    const auto look = [&](GameObject& thing)
    {
        const Vector3 place = thing.GetTransform().Position();
        player->SetPosition(place + Vector3(1.7f, 0.3f, 0));
        Do("face " + std::to_string(place.x) + " " + std::to_string(place.z), 3);
        application.Run(0.5);
    };
    GameObject& box = *TutorialLootBoxSpawner::Instance->LootBoxObject();
    look(box);
    ASSERT_TRUE(hand->IsShow());
    ASSERT_TRUE(hand->ClickPosition()) << "the button that opens it";
    application.Run(0.5); // the hand is on its way back from the button
    // Moves the button itself by 90 and 40. A hand that had kept the old place would return there,
    // so both of its parts must be within 1 of the new one.
    const Vector3 place = hand->ClickPosition()->Position() + Vector3(90, 40, 0);
    hand->ClickPosition()->SetPosition(place); // signs move with what they are for
    application.Run(0.1);
    const auto view = Find<Views::ViewsSystem>()->ActiveViews().at(ViewConfigID::DragItemConfig).front();
    // The view is known here by its interface alone. The cast reaches the component behind it, and
    // throws if there is none.
    const Transform& pointer = dynamic_cast<const Component&>(*view).GetTransform();
    for (const char* const part : {"Hand", "Circle"})
        EXPECT_NEAR(Math::Distance(pointer.Find(part)->Position(), place), 0, 1) << part;
    // With the box gone there is nothing left to open, so the hand must go as well, although no
    // lesson step has ended.
    Destroy(box);
    application.Run(0.5);
    EXPECT_FALSE(hand->IsShow());
}

TEST_F(TutorialPlay, TheLessonAboutEatingEndsWithTheNumberOfACell)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(12);
    application.Run(8);
    HotBar().GetCell(3).SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem("food_banane"), 1));
    application.Run(0.5);
    ASSERT_EQ(Lit().size(), 1u);
    // Uses the number key instead of the lit control. The lesson has to end all the same: the cell
    // is empty, nothing stays lit, and the player can move.
    Tap(Key::Digit4);
    application.Run(0.5);
    EXPECT_TRUE(HotBar().IsEmptyCell(3));
    EXPECT_TRUE(Lit().empty());
    EXPECT_FALSE(Find<PlayerMovementModel>()->BlockPlayerMovement());
}

TEST_F(TutorialPlay, LeadsFromTheStartScreenToTheFirstQuestThoughTheGameIsClosedInEachStep)
{
    PressStart();
    for (int step = 0; step < TutorialModel::STEPS_COUNT; ++step)
    {
        SCOPED_TRACE("step " + std::to_string(step));
        ASSERT_EQ(Step(), step);
        // The game is closed before anything in the step is done, and it has to come back at the
        // same step. The step is then played in the loaded game, so its markers and lit controls
        // must have been restored too.
        CloseAndPlayOn();
        ASSERT_EQ(Step(), step);
        ASSERT_NO_FATAL_FAILURE(Play(step));
    }
    EXPECT_TRUE(Find<TutorialModel>()->IsComplete());
    application.Run(3);
    const auto story = Find<QuestNotificationsModel>();
    EXPECT_TRUE(story->IsShown());
    EXPECT_EQ(story->Message(), "Another wreck, by the jetty, could take you home. Find it");
}

TEST_F(TutorialPlay, TheFirstScreenClosedTheSpeedOfTheDeviceIsCheckedOnce)
{
    // The quality is set by hand beforehand, so that a change made by the speed check would show
    // at the end.
    Find<QualityModel>()->SetQuality(QualityID::High);
    PressStart();
    // Nothing is measured while the first screen is still open. The check comes within 4 seconds
    // after Play(0) has closed it.
    EXPECT_FALSE(Find<PerformanceStartCheckModel>()->PerformanceChecked());
    Play(0);
    application.Run(4);
    EXPECT_TRUE(Find<PerformanceStartCheckModel>()->PerformanceChecked());
    EXPECT_EQ(Find<QualityModel>()->QualityID(), QualityID::High) << "it is fast enough";
}

TEST_F(TutorialPlay, GoesOnAfterADeathInMidLesson)
{
    PressStart();
    Play(0);
    Play(1);
    for (const int step : {3, 7, 9})
    {
        SCOPED_TRACE("step " + std::to_string(step));
        Find<TutorialModel>()->SetStep(step);
        application.Run(1);
        // The same text after the death shows that the lesson goes on where it was, and the play
        // that follows shows that it can still be finished.
        const std::string task = Task();
        Find<PlayerHealthModel>()->SetHealth(0);
        application.Run(4);
        if (step != 3) // only after the first death the player may get up at once
            application.Run(20);
        Press(step == 3 ? "Resurrect" : "PlayAgain");
        application.Run(4);
        EXPECT_FALSE(Find<PlayerHealthModel>()->IsDead());
        EXPECT_EQ(Task(), task);
        ASSERT_NO_FATAL_FAILURE(Play(step));
        // Asks for a larger number rather than for the very next one, because a step whose items
        // are already in the bag is passed over.
        EXPECT_GT(Step(), step);
    }
}

TEST_F(TutorialPlay, WaitsWhileThePlayerIsElsewhere)
{
    PressStart();
    Play(0);
    for (const int step : {4, 7})
    {
        SCOPED_TRACE("step " + std::to_string(step));
        Find<TutorialModel>()->SetStep(step);
        application.Run(1);
        const std::string task = Task();
        scenes->TransitionToEnvironment(EnvironmentSceneID::Waterfall, true);
        WaitUntilLoaded();
        application.Run(1);
        // Elsewhere the lesson has to hide both its task and its marker, so the one token left
        // isn't the lesson's. After the return the same task must be back, and it must still be
        // possible to finish it.
        EXPECT_EQ(Task(), "");
        EXPECT_EQ(Find<TokensModel>()->TokensCount(), 1) << "only the way out is marked";
        scenes->TransitionToEnvironment(EnvironmentSceneID::MainIsland, true);
        WaitUntilLoaded();
        application.Run(1);
        EXPECT_EQ(Task(), task);
        ASSERT_NO_FATAL_FAILURE(Play(step));
        EXPECT_GT(Step(), step);
    }
}

TEST_F(TutorialPlay, CountsGatheredItemsAndAsksForNoneThatAreThere)
{
    PressStart();
    const auto items = Find<InventoryOperationsModel>();
    items->AddItemToPlayer("Wood", 3);
    items->AddItemToPlayer("Stone", 7);
    // With 7 stones in the bag, the step for stone is passed over within this very call, and the
    // model already says 3. The 3 wood are counted too: 3 of 5 fill the bar to 0.6.
    Find<TutorialModel>()->SetStep(2);
    EXPECT_EQ(Step(), 3);
    EXPECT_EQ(Find<TaskViewModel>()->Count(), "3/5");
    EXPECT_FLOAT_EQ(Find<TaskViewModel>()->FillAmount(), 0.6f);
}

TEST_F(TutorialPlay, GivesTheCoinsMissingForOneSkip)
{
    PressStart();
    Play(0);
    Play(1);
    const auto coins = Find<CoinsModel>();
    // A player with 3 coins is brought up to 30, while one with 500 neither gets nor loses any.
    for (const auto& [before, after] : {std::pair(3, 30), std::pair(500, 500)})
    {
        // Goes back to 3 first, so that step 4 is entered afresh in both rounds.
        Find<TutorialModel>()->SetStep(3);
        Find<TutorialModel>()->SetStep(4);
        // Adjust takes a difference: to reach 500 from 30 it is given 470.
        coins->Adjust(before - coins->Coins());
        UseMarked();
        PressLit();
        EXPECT_EQ(coins->Coins(), after);
        // Calls off the building, so that the second round finds the town hall ready for another
        // start.
        Find<VillageBuildingModel>()->Townhall()->BreakBuildingProcess();
        Tap(Key::Escape);
        application.Run(1);
    }
}

TEST_F(TutorialPlay, AGameThatIsBeyondItOnlyAsksForAName)
{
    // The flag is on for the first restart and off for the second, so the second one loads a save
    // that was made with the lessons skipped, but starts like any other game.
    skipsTutorial = true;
    CloseAndPlayOn();
    skipsTutorial = false;
    CloseAndPlayOn();
    EXPECT_TRUE(Find<Views::ViewsSystem>()->IsShow(ViewConfigID::GameSparksStart));
    PressStart();
    // The screen for the name was answered once, so it must not come back after another restart.
    CloseAndPlayOn();
    const auto views = Find<Views::ViewsSystem>();
    EXPECT_FALSE(views->IsShow(ViewConfigID::GameSparksStart));
    EXPECT_FALSE(views->IsShow(ViewConfigID::TutorialDark));
    EXPECT_TRUE(views->IsShow(ViewConfigID::BuildingSwitchButton));
    EXPECT_TRUE(Find<TutorialModel>()->IsComplete());
    // A banana starts the lesson about eating just for those who played the others. Here nothing
    // may light up.
    Find<InventoryOperationsModel>()->AddItemToPlayer("food_banane", 1);
    application.Run(1);
    EXPECT_TRUE(Lit().empty());
}

TEST_F(TutorialPlay, TeachesToEatOnceItWasPlayedToItsEnd)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(12);
    application.Run(8);
    const auto items = Find<InventoryOperationsModel>();
    items->AddItemToPlayer("food_banane", 1);
    application.Run(0.5);
    EXPECT_EQ(Lit().size(), 1u) << "the bag's button";
    Tap(Key::I);
    application.Run(1);
    // Clicks a cell that lies under the dark layer. It must not become selected, so that the
    // player can only follow the lit control.
    Click(application.Scenes().FindObjectOfType<Views::InventoryMainView>()->InventoryCells()[0]);
    EXPECT_TRUE(Find<InventoryPlayerViewModel>()->SelectedCell.Reseted()) << "the dark covers the water";
    PressLit();
    const auto lit = Lit();
    ASSERT_EQ(lit.size(), 2u) << "the banana and the button that uses it";
    // The order of the lit controls isn't fixed, so the one with a Button is picked: index 0 if
    // the first has it, otherwise 1.
    Click(lit[lit[0]->GetComponent<Button>() ? 0 : 1]);
    application.Run(3);
    EXPECT_FALSE(items->PlayerHasItem("food_banane"));
    Tap(Key::Escape);
    // The lesson is given once: a second banana lights nothing, neither now nor after a restart,
    // so the game has to save that it was done.
    items->AddItemToPlayer("food_banane", 1);
    application.Run(1);
    EXPECT_TRUE(Lit().empty());
    CloseAndPlayOn();
    EXPECT_TRUE(Lit().empty());
}

TEST_F(TutorialPlay, AMarkerRollsWithTheNearestCoconutAndTheFirstOfTwoKeepsIt)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(12);
    application.Run(8);
    ASSERT_TRUE(Find<TutorialModel>()->IsComplete());
    const Vector3 middle = glm::round(Place()); // whole numbers, for exactly equal distances
    const auto drop = [&](float aside) -> Transform&
    {
        GameObject& coconut =
            Find<WorldObjectCreator>()->Create(WorldObjectID::food_coconut, middle, {}).GetGameObject();
        // Neither physics nor the resting logic may move the coconuts. The distances then depend
        // just on the places that the test sets.
        coconut.GetComponent<Rigidbody>()->SetKinematic(true);
        coconut.GetComponent<Resting>()->SetEnabled(false); // stays at this height
        coconut.GetTransform().SetPosition(middle + Vector3(aside, 0, 0));
        return coconut.GetTransform();
    };
    const auto isMarked = [&](const Transform& coconut)
    {
        // The player goes back to the middle before each look, because the nearest coconut is
        // judged from where he stands.
        player->SetPosition(middle + Vector3(0, 0.5f, 0));
        application.Run(1);
        const Vector3 way = Find<TokensModel>()->Find("coconat_token")->position - coconut.Position();
        return glm::length(way) < 0.6f;
    };
    // At 3 and -3 both coconuts are equally far away, and the marker must stay with the first
    // instead of jumping between them.
    Transform& first = drop(3);
    Transform& second = drop(-3);
    EXPECT_TRUE(isMarked(first));
    const auto distance = [this](const Transform& coconut) { return glm::distance(coconut.Position(), Place()); };
    EXPECT_EQ(distance(first), distance(second));
    // The marker has to follow its coconut from 3 to 2. When the other comes within 1, that one is
    // nearer and takes the marker over.
    first.SetPosition(middle + Vector3(2, 0, 0));
    EXPECT_TRUE(isMarked(first)) << "it rolls";
    second.SetPosition(middle + Vector3(-1, 0, 0));
    EXPECT_TRUE(isMarked(second));
}

TEST_F(TutorialPlay, AMarkerLeadsToTheNearestPlantWithBananas)
{
    PressStart();
    Play(0);
    Find<TutorialModel>()->SetStep(12);
    application.Run(8);
    const auto plant = [this](const char* name) { return application.Scenes().FindByName(name); };
    const auto isMarked = [&](const char* name)
    {
        application.Run(0.1);
        const TokenData* const marker = Find<TokensModel>()->Find("banana_token");
        // A missing marker counts as not marked. The plant is looked up by name each time, and a
        // marker within 0.6 of it is taken to be on it.
        return marker && glm::distance(marker->position, plant(name)->GetTransform().Position()) < 0.6f;
    };
    player->SetPosition(plant("BananaPlant 1")->GetTransform().Position() + Vector3(-1, 0.5f, 0));
    EXPECT_TRUE(isMarked("BananaPlant 1"));
    // The plant has no bananas while they grow again, so the marker must move on to another one,
    // though the player still stands beside the first.
    plant("BananaPlant 1")->GetComponent<ItemPickUpTimeDelayModel>()->StartSpawn();
    EXPECT_TRUE(isMarked("BananaPlant 4"));
    // With a banana in the bag there is nothing to look for, so the marker has to leave the plant.
    Find<InventoryOperationsModel>()->AddItemToPlayer("food_banane", 1);
    EXPECT_FALSE(isMarked("BananaPlant 4"));
}

TEST_F(TutorialPlay, TeachesToCraftAtTheToolmakersAndHoldsNobodyUpElsewhere)
{
    EndLessonsWithMaterialsForAPickaxe();
    const auto views = Find<Views::ViewsSystem>();
    // Having the materials isn't enough to darken the screen. The lesson waits until the window
    // for crafting is open, so a player who is busy elsewhere isn't held up.
    EXPECT_FALSE(views->IsShow(ViewConfigID::TutorialSimpleDarkConfig));
    views->Show(ViewConfigID::Craft);
    application.Run(1);
    EXPECT_TRUE(views->IsShow(ViewConfigID::TutorialSimpleDarkConfig));
    PressLit();
    EXPECT_EQ(Lit().size(), 2u) << "the pickaxe and the button";
}

TEST_F(TutorialPlay, TeachesNoCraftingToWhoeverHasSpentTheMaterials)
{
    EndLessonsWithMaterialsForAPickaxe();
    // The stones are spent after the lessons have ended but before the window opens, so the lesson
    // has to look at the bag when the window opens and not rely on what was there earlier.
    Find<InventoryOperationsModel>()->RemoveItemFromPlayer("Stone", 6);
    const auto views = Find<Views::ViewsSystem>();
    views->Show(ViewConfigID::Craft);
    application.Run(1);
    EXPECT_FALSE(views->IsShow(ViewConfigID::TutorialSimpleDarkConfig));
}
