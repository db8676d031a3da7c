/*
 * Tests the parts that stages are made of: groups of enemies, pieces to find, rewards, timelines
 * and rocks. Nearly every test puts one object named Part into the first of three stages, acts on
 * it, and reads from the active stage whether its trigger has fired: 10 means not yet, 20 means
 * once. Restarts in the middle of a stage show what the save keeps, and going back to a stage
 * shows what is forgotten. The path to Part is written into goOn and Call, so both work only with
 * stages built by WithPart or alike.
 */
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/combat/IDamageable.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/files/Files.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "game/ScriptedHands.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/containers/InventoryViewModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "quests/StoryTest.h"
#include "story/quests/MedallionsModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/treasure/TreasureLootModel.h"

#include <set>

using namespace Game;
using namespace Game::Models;

namespace
{
// Bound calls that fire the trigger beside the part.
constexpr const char* goOn =
    R"([{"object": "Quests/First/Stage 10/Part", "component": "QuestTrigger", "method": "ActivateTrigger"}])";

class StageParts : public StoryTest, public Object
{
public:
    // Answers the hooks of the skip checks with the ship field, which the test changes between
    // passes.
    bool Ship() { return ship; } // whether a timeline would show the ship

protected:
    // Stages of which the first has a part with a trigger.
    static Stages WithPart(const std::string& components, const std::string& children = "")
    {
        // The components are spliced between two commas, so they must not be empty or end with a
        // comma. The children are the inside of a JSON array and may be empty. Two empty stages
        // follow, so a trigger that fires has somewhere to lead.
        return {
            .first = {
                R"({"name": "Part", "QuestTrigger": {}, )" + components + R"(, "children": [)" + children + "]}",
                nothing, nothing}};
    }
    void AddPart(const std::string& components, const std::string& children = "")
    {
        AddQuests(WithPart(components, children));
    }
    void Call(std::string_view component, std::string_view method, const Constant& value = {}) const
    {
        // Goes by names, as calls bound in a scene do, and finds the part anew each time, so it
        // still works after PlayAnew has replaced the objects.
        BoundCall{At("First/Stage 10/Part"), std::string(component), std::string(method), value}();
    }
    static void FillBags()
    {
        // Puts a stack of 50 stones into each free cell of bag and hot bar until GetEmptyCell
        // finds none. Cells already in use keep what they have.
        for (ItemsContainer* const container :
             {&Find<InventoryModel>()->ItemsContainer(), &Find<HotBarModel>()->ItemsContainer()})
            while (const Ref<CellModel> cell = container->GetEmptyCell())
                cell->SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem("Stone"), 50));
    }
    bool ship = false;
    // Fetched on each call, so a test never holds on to a model from before a restart.
    Ref<QuestNotificationsModel> Line() { return Find<QuestNotificationsModel>(); }
};
} // namespace

TEST_F(StageParts, EnemiesAreKilledOneByOne)
{
    AddPart(
        std::string(R"("KillEnemiesTask": {"onKilledGroup": )") + goOn + "}",
        R"({"template": "skeleton_lite", "position": [0, 0, 60]}, {"template": "animal_wolf", "position": [5, 0, 60]})");
    for (const char* const enemy : {"skeleton_lite", "animal_wolf"})
    {
        // In the second round this shows that one death out of two isn't enough.
        EXPECT_EQ(quests->ActiveStage(), 10);
        At(std::string("First/Stage 10/Part/") + enemy)
            ->GetComponent<IDamageable>()
            ->Damage(1000, player->GetGameObject());
        application.Run(0.1);
    }
    EXPECT_EQ(quests->ActiveStage(), 20);
}

TEST_F(StageParts, AnEnemyWhoWasHurtBeforeNeverRecoversFromIt)
{
    // The share is of the full health: the enemy starts at 45 percent of it, and that is also as
    // far as he may recover.
    AddPart(R"("position": [0, 0, 60], "StageEnemy": {"enemyID": "stone_giant_appear", "healthShare": 0.45})");
    const Ref<IHealth> health = At("First/Stage 10/Part")->GetComponentInChildren<IHealth>();
    EXPECT_FLOAT_EQ(health->Health(), health->HealthMax() * 0.45f);
    health->AdjustHealth(-1);
    application.Run(0.1);
    // Counted after the blow has had time to sound, so the comparison below fails only if
    // recovering makes a sound of its own.
    const auto cries = Heard("StoneHit");
    application.Run(7); // enough time to recover
    EXPECT_FLOAT_EQ(health->Health(), health->HealthMax() * 0.45f);
    EXPECT_EQ(Heard("StoneHit"), cries);
}

TEST_F(StageParts, AThiefOnlyRunsAndIsCaughtWithBareHands)
{
    // The top of the box is at y 0.5, since its centre is at 0.2 and it is 0.6 high. Player and
    // thief are placed at that height.
    AddObjects(
        R"([{"name": "Land above the sea", "position": [0, 0.2, 0], "BoxCollider": {"size": [399, 0.6, 399]}}])");
    WalkTo({0, 0.5f, 0});
    AddPart(
        std::string(R"("KillEnemiesTask": {"onKilledGroup": )") + goOn + "}",
        R"({"name": "Loot"}, {"name": "Thief", "position": [0, 0.5, 8], "StageEnemy": {
            "enemyID": "crab_normal_chestbody", "flees": true, "loses": "Quests/First/Stage 10/Part/Loot"}})");
    constexpr float frame = 1.0f / 60;
    float seconds = 0;
    // Plays the script frame by frame until it ends or a minute is over, so a thief who is never
    // caught fails the test instead of hanging it.
    for (ScriptedHands hands("fight 40"); hands.Play(frame) && seconds < 60; seconds += frame)
        application.RunFrame(frame);
    EXPECT_EQ(quests->ActiveStage(), 20) << "after " << seconds << " seconds";
    // The loot has to lie where the thief was beaten: farther than 12 from the origin, though he
    // began only 8 away, and near the player.
    const Vector3 end = At("First/Stage 10/Part/Loot")->GetTransform().Position();
    EXPECT_GT(glm::length(end), 12) << "he has run with it";
    EXPECT_LT(glm::distance(end, player->GetTransform().Position()), 5);
    // Full health at the end shows that the thief never struck back.
    EXPECT_EQ(Find<PlayerHealthModel>()->Health(), Find<PlayerHealthModel>()->HealthMax());
}

TEST_F(StageParts, AThiefRestsLongEnoughForWhoeverActsLate)
{
    AddObjects(
        R"([{"name": "Land above the sea", "position": [0, 0.2, 0], "BoxCollider": {"size": [399, 0.6, 399]}}])");
    WalkTo({0, 0.5f, 0});
    AddPart(
        std::string(R"("KillEnemiesTask": {"onKilledGroup": )") + goOn + "}",
        R"({"name": "Thief", "position": [0, 0.5, 8], "StageEnemy": {"enemyID": "crab_normal_chestbody", "flees": true}})");
    constexpr float frame = 1.0f / 60, reach = 1.2f;
    float seconds = 0;
    // Adds the time it plays to the shared seconds, so the limit of a minute holds for the whole
    // chase and not for each line.
    const auto play = [&](const std::string& line)
    {
        for (ScriptedHands hands(line); hands.Play(frame) && seconds < 60; seconds += frame)
            application.RunFrame(frame);
    };
    while (quests->ActiveStage() == 10 && seconds < 60)
    {
        // He goes to where he has seen it, wherever it is by then, and strikes twice.
        const Vector3 seen =
            At("First/Stage 10/Part")->GetComponentInChildren<EnemyHealthModel>()->GetTransform().Position();
        // A point 1.2 short of the thief, on the line from the player to him. With the player at z
        // 0 and the thief at z 8, he runs to z 6.8.
        const Vector3 goal = seen - glm::normalize(seen - player->GetTransform().Position()) * reach;
        play(Text::Format("run {0:f1} {1:f1}", goal.x, goal.z));
        play(Text::Format("face {0:f1} {1:f1}", seen.x, seen.z));
        // These pauses run outside play, so their 0.6 seconds are added by hand.
        for (int blow = 0; blow < 2; ++blow, seconds += 0.6f)
        {
            Click();
            application.Run(0.6);
        }
    }
    EXPECT_EQ(quests->ActiveStage(), 20) << "after " << seconds << " seconds";
}

TEST_F(StageParts, TheHealthOfAThiefShowsHowManyBlowsAreLeft)
{
    AddPart(
        R"("KillEnemiesTask": {})",
        R"({"name": "Thief", "position": [0, 0, 40], "StageEnemy": {"enemyID": "crab_normal_chestbody", "flees": true}})");
    const auto health = At("First/Stage 10/Part")->GetComponentInChildren<IHealth>();
    At("First/Stage 10/Part")->GetComponentInChildren<IDamageable>()->Damage(1, player->GetGameObject());
    application.Run(15); // others recover in that time
    // A damage of 1 takes a third of the health, so two more such blows are left. It has to stay
    // at two thirds, because refilled health would show a wrong number.
    EXPECT_FLOAT_EQ(health->Health(), health->HealthMax() * 2 / 3);
}

TEST_F(StageParts, EnemiesOfAStageStayDeadUntilItEnds)
{
    // Closes the object but doesn't open it, so that each use can put a name of its own in front.
    const std::string enemy = R"("position": [0, 0, 60], "StageEnemy": {"enemyID": "skeleton_lite"}})";
    AddPart(
        std::string(R"("KillEnemiesTask": {"onKilledGroup": )") + goOn + "}",
        R"({"name": "A", )" + enemy + R"(, {"name": "B", )" + enemy + R"(, {"name": "C", )" + enemy);
    // Asks the scene on each call, as every restart replaces the enemies.
    const auto living = [this] { return At("First/Stage 10/Part")->GetComponentsInChildren<IHealth>(); };
    const auto kill = [&] { living().front()->SetHealth(0); };
    kill();
    PlayAnew(); // while the body lies there
    EXPECT_EQ(living().size(), 2u);
    kill();
    application.Run(10);
    PlayAnew(); // after it has gone
    EXPECT_EQ(living().size(), 1u);
    EXPECT_EQ(quests->ActiveStage(), 10);
    kill();
    PlayAnew(); // before the quest could go on
    EXPECT_EQ(quests->ActiveStage(), 20);
    // Leaving the stage forgets its dead. Without that, going back would find an empty group and
    // end the stage at once.
    quests->ActivateStage(10);
    EXPECT_EQ(living().size(), 3u) << "the stage has begun again";
}

TEST_F(StageParts, EnemiesStandAtTheirPlacesBeforeTheirStage)
{
    const std::string enemy = R"({"position": [0, 0, 60], "StageEnemy": {"enemyID": "skeleton_lite"}})";
    // Two of these parts in one object, one for a stage of the main quest and one for a stage of a
    // side quest, as both kinds have to be watched.
    const std::string before = R"({"name": "Before", "children": [
        {"EnemiesBeforeStage": {"_stage": "Quests/First/Stage 20"}},
        {"EnemiesBeforeStage": {"_stage": "Quests/Errand/Stage 20"}}]})";
    AddQuests({.first = {before, enemy, nothing}, .errand = {nothing, enemy, nothing}});
    sideQuests->ActivateQuest(Quest("Errand"));
    PlayAnew(); // both quests have begun, but not these stages
    // Stage 10 ends below; as its child the object would go with it.
    At("First/Stage 10/Before")->GetTransform().SetParent({}, KeepWorld::Yes); // beside the quests, as in scenes
    const auto enemies = application.Scenes().FindByName("Before")->GetComponentsInChildren<IHealth>();
    // Fatal, since the elements are read by index below.
    ASSERT_EQ(enemies.size(), 2u);
    quests->ActivateStage(20);
    sideQuests->ActivateStage(Quest("Errand"), 20);
    application.Run(0.1);
    // Compares the objects themselves: the stage has to take over the enemy who already stands
    // there. A second one in his place, or beside him, would fail.
    EXPECT_THAT(At("First/Stage 20")->GetComponentsInChildren<IHealth>(), testing::ElementsAre(enemies[0]));
    EXPECT_THAT(At("Errand/Stage 20")->GetComponentsInChildren<IHealth>(), testing::ElementsAre(enemies[1]));
}

TEST_F(StageParts, TheQuestGoesOnWhenNoEnemyIsLeft)
{
    AddPart(std::string(R"("KillEnemiesTask": {"onKilledGroup": )") + goOn + "}");
    // No time has passed and nothing was killed: a group that is empty from the start counts as
    // beaten.
    EXPECT_EQ(There(), "First/Stage 20, ");
}

TEST_F(CoreScene, EnemiesUnloadedWithTheirPlaceArentBeaten)
{
    application.Run(0.1);
    const auto quests = Find<QuestsModel>();
    quests->ActivateQuest(Assets::Current().Find<QuestSystem::Data::QuestData>("MainQuests/Anchor"), 60);
    application.Scenes().Load("Church", LoadMode::Additive);
    application.Run(0.5);
    // Makes sure that the enemies' place was there and active. Otherwise the last check would also
    // hold if it had never been loaded.
    EXPECT_TRUE(application.Scenes().FindByName("Quests/Anchor/60/Dead")->IsActiveInHierarchy());
    application.Scenes().Unload(application.Scenes().Find("Church"));
    application.Run(0.5);
    EXPECT_EQ(quests->ActiveStage(), 60);
}

TEST_F(StageParts, PiecesAreCountedAndStayFoundUntilTheStageIsLeft)
{
    const auto add = [this]
    {
        // The group's uuid is the same after a restart, where the piece found before still has to
        // count.
        AddPart(
            std::string(
                R"("QuestItemsGroup": {"_data": {"_uuid": "pieces"}, "_questItemViews": ["./A", "./B", "./C"], "_recivedAllItems": )") +
                goOn + "}",
            R"({"name": "A"}, {"name": "B"}, {"name": "C"})");
    };
    add();
    EXPECT_EQ(Line()->TargetItemsCount(), 3);
    Call("QuestItemsGroup", "ReciveQuestItem", Ref<Object>(At("First/Stage 10/Part/B")));
    EXPECT_EQ(Line()->HaveItemsCount(), 1);
    EXPECT_FALSE(At("First/Stage 10/Part/B")->IsActiveSelf());

    PlayAnew();
    EXPECT_EQ(Line()->HaveItemsCount(), 1);
    EXPECT_FALSE(At("First/Stage 10/Part/B")->IsActiveSelf());
    quests->ActivateStage(20);
    // Leaving the stage also clears the counter from the line.
    EXPECT_EQ(Line()->NotificationType(), QuestNotificationsModel::State::Default);
    quests->ActivateStage(10);
    // Entering the stage again starts the count from nothing, unlike the restart above.
    EXPECT_EQ(Line()->HaveItemsCount(), 0);

    // B is handed in twice, which must not upset the count. The stage is over once A, B and C have
    // each been given.
    for (const char* const piece : {"A", "B", "B", "C"})
        Call("QuestItemsGroup", "ReciveQuestItem", Ref<Object>(At(std::string("First/Stage 10/Part/") + piece)));
    EXPECT_EQ(quests->ActiveStage(), 20);
}

TEST_F(StageParts, NewsArentCountedAsPieces)
{
    AddPart(
        R"("QuestItemsGroup": {"_data": {"_uuid": "pieces"}, "_questItemViews": ["./A", "./B"]})",
        R"({"name": "A"}, {"name": "B"})");
    const auto isCounted = []
    {
        const auto labels = Views::ViewsSystem::Instance()->GetGameObject().GetComponentsInChildren<Label>();
        // Looks for the counter's exact text among the labels of the views, so this tests what is
        // drawn and not just the model.
        return std::ranges::any_of(labels, [](const auto& label) { return label->GetText() == "0/2"; });
    };
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    EXPECT_TRUE(isCounted());
    Find<MedallionsModel>()->SetCollected("pier");
    EXPECT_FALSE(isCounted());
    // The news is gone and the counter back after this time; the medallion test further down
    // follows the same 8.1 seconds step by step.
    application.Run(8.1);
    EXPECT_TRUE(isCounted());
}

TEST_F(StageParts, APieceThatIsNewSinceTheSaveIsStillToBeFound)
{
    const auto part = [](const std::string& pieces, const std::string& views)
    {
        // Allowed in a lambda that captures nothing because WithPart is static.
        return WithPart(
            R"("QuestItemsGroup": {"_data": {"_uuid": "pieces"}, "_questItemViews": [)" + pieces + "]}", views);
    };
    AddQuests(part(R"("./A", "./B")", R"({"name": "A"}, {"name": "B"})"));
    Call("QuestItemsGroup", "ReciveQuestItem", Ref<Object>(At("First/Stage 10/Part/A")));
    // Starts the same group from the save but with a third piece. What was saved is the found A,
    // not that the set had two pieces, so the count becomes 1 of 3.
    PlayAnew(part(R"("./A", "./B", "./C")", R"({"name": "A"}, {"name": "B"}, {"name": "C"})"));
    EXPECT_EQ(Line()->HaveItemsCount(), 1);
    EXPECT_EQ(Line()->TargetItemsCount(), 3);
    EXPECT_TRUE(At("First/Stage 10/Part/C")->IsActiveSelf());
}

TEST_F(StageParts, ItemsAreBroughtAsThePageOnQuestsShows)
{
    const std::string page = Files::Read(PROJECT_FOLDER "/docs/quests.md");
    // Cuts out the first code block below that heading; the 4 skips the three backticks and the
    // line break. The page is thus part of the test: its heading, the object's name "Signal fire"
    // and the item it asks for have to fit the lines below.
    const std::size_t begin = page.find("```\n", page.find("### What is brought")) + 4;
    AddQuests({.first = {page.substr(begin, page.find("```", begin) - begin), nothing, nothing}});
    const Transform& here = player->GetTransform();
    // Within reach and straight ahead, so that the key press goes to the fire.
    At("First/Stage 10/Signal fire")->GetTransform().SetPosition(here.Position() + here.Forward() * 1.2f);
    Find<InventoryOperationsModel>()->AddItemToPlayer("resource_fuel_wood", 5);
    application.Run(0.2);
    Tap(Key::E);
    application.Run(1);
    EXPECT_EQ(quests->ActiveStage(), 20);
}

TEST_F(StageParts, ARockIsDugAwayNowOrWasBefore)
{
    const auto rock = [](const std::string& state)
    {
        // The state is spliced into the rock's component. The check beside it fires the trigger
        // when the rock is used up, or when it finds it so.
        return R"({"name": "Rock", "template": "Rock2", "position": [0, 0, 4], "MinebleFractureObject": {)" + state +
               R"(}, "QuestTrigger": {}, "MinebleFractureDepletedCheck": {"minebleFractureObject": ".",
                   "OnDepleted": [{"object": ".", "component": "QuestTrigger", "method": "ActivateTrigger"}]}})";
    };
    AddQuests({.first = {rock(""), rock(R"("_autoInit": false)"), nothing}}); // the second rock is used up
    EXPECT_EQ(quests->ActiveStage(), 10);
    quests->ActivateStage(30);
    quests->ActivateStage(10); // the stage listens again
    // The 1000 is enough to break the rock with one blow. The trigger fires within this call, as
    // the next check comes before any time is run.
    At("First/Stage 10/Rock")
        ->GetComponent<MinebleFractureObject>()
        ->OnToolHit({{0, 0.4f, 0}, {0, 0, 1}}, {}, {{Sundrift::ToolPurpose::BreakRocks, 1000}});
    EXPECT_EQ(quests->ActiveStage(), 20);
    // The second rock has nothing left to dig, so its stage ends without a blow, but only once
    // time runs.
    application.Run(0.1);
    EXPECT_EQ(quests->ActiveStage(), 30);
}

TEST_F(StageParts, ATimelinePlaysBeforeTheQuestGoesOn)
{
    AddPart(
        R"("TimelineDirector": {"timeline": "ShipGrows/Flight", "playsOnEnable": false, "references": [{"name": "Camera", "object": "./Eye"}]},
           "QuestTriggerFacade": {"questTrigger": ".", "useTimeline": true, "playableDirector": "."})",
        R"({"name": "Eye"})");
    const auto cinematic = Find<CinematicModel>();
    // Starts the timeline instead of firing the trigger, which waits for the end.
    Call("QuestTriggerFacade", "ActivateTrigger");
    EXPECT_TRUE(cinematic->CinematicStarted());
    application.Run(3);
    Call("QuestTriggerFacade", "ActivateTrigger"); // a second call must not fire it again
    // 5.2 seconds in all since the first call. The timeline must be over by then, so the second
    // call hasn't started it again either.
    application.Run(2.2);
    EXPECT_FALSE(cinematic->CinematicStarted());
    EXPECT_EQ(quests->ActiveStage(), 20);

    quests->ActivateStage(10);
    Call("QuestTriggerFacade", "ActivateTrigger");
    application.Run(1);
    quests->ActivateStage(30);
    EXPECT_FALSE(cinematic->CinematicStarted()) << "the stage is over before its timeline";
    // Longer than the whole timeline, so a trigger that still fired at its end would be seen.
    application.Run(6);
    EXPECT_EQ(quests->ActiveStage(), 30);
}

TEST_F(StageParts, ATimelineIsSkippedWhenTheShipIsAsItShows)
{
    const struct
    {
        const char* check;
        // A reference into the model, so that adding an answer changes the real hook and not a
        // copy.
        Hook<bool()>& answer;
    } cases[] = {
        {"ShelterUpgradeTimelineSkipCheck", Find<ShelterUpgradeModel>()->OnGetUpgradedInThisChapter},
        {"TutorialShelterUpgradeTimelineSkipCheck", Find<ShelterUpgradeModel>()->OnGetIsConstructed}};
    for (const auto& [check, answer] : cases)
    {
        answer.Add(this, &StageParts::Ship);
        for (const bool isAsShown : {false, true})
        {
            SCOPED_TRACE(check);
            ship = isAsShown;
            // The pass before may have left the story at 20, and the part only matters in stage
            // 10.
            quests->ActivateStage(10);
            AddPart(
                R"("TimelineDirector": {"timeline": "ShipGrows/Flight", "playsOnEnable": false}, ")" +
                std::string(check) +
                R"(": {}, "QuestTriggerFacade": {"questTrigger": ".", "useTimeline": true, "playableDirector": ".",
                    "skipTimelineChecks": ["."]})");
            Call("QuestTriggerFacade", "ActivateTrigger");
            // No time is run between call and check: a skipped timeline fires the trigger at once,
            // a played one leaves the stage as it is.
            EXPECT_EQ(quests->ActiveStage(), isAsShown ? 20 : 10);
            // Removes these quests right away, or the next pass would build a second set beside
            // them and the paths would be ambiguous.
            DestroyNow(root);
        }
    }
}

TEST_F(StageParts, ItemsAreGivenAndNoticed)
{
    const auto items = Find<InventoryOperationsModel>();
    AddPart(
        std::string(R"("Reward": {"rewardItemName": "Wood", "rewardItemCount": 7},
           "RewardBox": {"lootGroupID": "MidResources"},
           "PlayerReciveItemEvent": {"requiredItemId": )") +
        std::to_string(ItemsDB::Instance().GetItem("resource_rope").Id) +
        R"(, "orHasItAlready": true, "onItemRecived": )" + goOn + "}");
    // Compared as a difference, so wood the player may already have doesn't matter.
    const int wood = items->GetItemCount("Wood");
    Call("Reward", "ReceiveReward");
    EXPECT_EQ(items->GetItemCount("Wood"), wood + 7);
    // The wood must not set off an event that waits for rope.
    EXPECT_EQ(quests->ActiveStage(), 10);
    items->AddItemToPlayer("resource_rope", 2);
    application.RunFrame();
    EXPECT_EQ(quests->ActiveStage(), 20);
    quests->ActivateStage(10);
    application.Run(0.1);
    EXPECT_EQ(quests->ActiveStage(), 20) << "the player has it already";
}

TEST_F(StageParts, AnItemIsNoticedHoweverItGetsIntoBagOrHotBar)
{
    const ItemData& rod = ItemsDB::Instance().GetItem("tool_fishing_rod");
    ItemsContainer& bag = Find<InventoryModel>()->ItemsContainer();
    ItemsContainer& hotBar = Find<HotBarModel>()->ItemsContainer();
    const auto make = [&] { return Share<SavableItem>(rod, 1); };
    // Without orHasItAlready, so the rods left over from one way don't satisfy the next; each has
    // to be noticed as new.
    AddPart(
        R"("PlayerReciveItemEvent": {"requiredItemId": )" + std::to_string(rod.Id) + R"(, "onItemRecived": )" + goOn +
        "}");
    std::vector<std::shared_ptr<SavableItem>> left;
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"given", [&] { Find<InventoryOperationsModel>()->AddItemToPlayer(rod.Name, 1); }},
        {"picked up", [&] { bag.GetEmptyCell()->SetItem(make()); }},
        {"dragged into the hot bar", [&] { hotBar.GetEmptyCell()->SetItem(make()); }},
        {"all taken", [&] { bag.AddAllItems({make()}, left); }}};
    for (const auto& [way, get] : ways)
    {
        SCOPED_TRACE(way);
        quests->ActivateStage(10);
        get();
        application.RunFrame();
        EXPECT_EQ(quests->ActiveStage(), 20);
    }
    bag.RemoveAllItems();
    // Put in before the stage begins, so for the event this rod is old.
    bag.GetCell(0).SetItem(make());
    quests->ActivateStage(10);
    // Holds on to the item while its cell is emptied, so that the very same one goes into the hot
    // bar.
    const std::shared_ptr<SavableItem> moved = bag.GetCell(0).Item();
    bag.GetCell(0).SetItem(nullptr);
    hotBar.GetEmptyCell()->SetItem(moved);
    // Removing and adding fall between two frames, so the number of rods is the same as before.
    // Counting the hot bar alone would take the move for a new rod.
    application.RunFrame();
    EXPECT_EQ(quests->ActiveStage(), 10) << "he has some, but no new one";
}

TEST_F(StageParts, ARewardWithoutRoomWaitsAtThePlayersFeet)
{
    AddPart(
        R"("Reward": {"rewardItemName": "resource_rope", "rewardItemCount": 4}, "ReciveItem": {"itemName": "tool_pickaxe"})");
    FillBags();
    Call("Reward", "ReceiveReward");
    Call("ReciveItem", "Recive");
    // 1500 seconds in steps of a quarter, which makes 6000 frames.
    application.Run(1500, 0.25); // items that were thrown away would have disappeared
    std::vector<std::string> lying;
    for (const auto& pickup : application.Scenes().FindObjectsOfType<ItemPickup>())
    {
        lying.push_back(std::to_string(pickup->ItemToAdd()->Count()) + " " + pickup->ItemToAdd()->Name());
        EXPECT_LT(glm::distance(pickup->GetTransform().Position(), player->GetTransform().Position()), 3);
    }
    // The whole scene is searched, so this also rules out further piles: the ropes lie as one pile
    // of four. The order isn't fixed.
    EXPECT_THAT(lying, testing::UnorderedElementsAre("4 resource_rope", "1 tool_pickaxe"));
}

TEST_F(StageParts, StoryItemsAreTakenEvenWithTheLargestBagFull)
{
    AddPart(std::string(R"("ReciveItemInteractable": {"_onItemsPlaced": )") + goOn + "}");
    const auto find = At("First/Stage 10/Part")->GetComponent<ItemsRelatedInteractableBase>();
    FillBags();
    find->Use();
    EXPECT_EQ(quests->ActiveStage(), 10) << "the player is told how to get a larger one";
    EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::InventoryIsFillPopup));
    // Goes on to the largest bag, since only there is the item taken without room.
    while (!Find<InventoryViewModel>()->IsMaxExpandLevel())
        Find<InventoryViewModel>()->ExpandCellsForever();
    // Fills the cells that were just gained, as the old ones are still full.
    FillBags();
    find->Use();
    EXPECT_EQ(quests->ActiveStage(), 20);
}

TEST_F(StageParts, ABoxHoldsHalfTheItemsOfItsGroup)
{
    AddPart(R"("RewardBox": {"lootGroupID": "MidResources"})");
    const std::size_t all =
        (*Find<TreasureLootModel>()->TreasureLootGroupProvider())[LootGroupID::MidResources].items.size();
    Call("RewardBox", "ReceiveReward");
    const auto box = application.Scenes().FindObjectOfType<LootObject>();
    ASSERT_TRUE(box);
    std::set<int> kinds;
    // Collects ids in a set, so several cells with the same kind count once.
    for (const auto& cell : box->ItemsContainer().Cells())
        if (cell->IsHasItem())
            kinds.insert(cell->Item()->Id);
    // Half, rounded up: a group of 5 gives 3 kinds, one of 4 gives 2.
    EXPECT_EQ(kinds.size(), (all + 1) / 2);
}

TEST_F(StageParts, AMedallionIsTakenOnceAndTheLineTellsOfItForAWhile)
{
    const char* const medallion = R"([{"name": "Medallion", "CollectableItem": {"collectableID": "pier"}}])";
    AddQuests({});
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    EXPECT_EQ(Line()->Message(), "Go");
    const auto found = AddObjects(medallion).front();
    application.Run(0.1);
    found->GetComponent<ItemsRelatedInteractableBase>()->Use();
    EXPECT_EQ(Line()->Message(), "Received 1/12 medallions");
    // The news is still shown after 4.9 seconds and gone after 5.1. The line then stays hidden for
    // a while, and after 8.1 it is back with the stage's own message.
    application.Run(4.9);
    EXPECT_TRUE(Line()->IsShown());
    application.Run(0.2);
    EXPECT_FALSE(Line()->IsShown());
    application.Run(3);
    EXPECT_TRUE(Line()->IsShown());
    EXPECT_EQ(Line()->Message(), "Go");

    PlayAnew();
    // A new object with the same id: it hides itself because the save says that this medallion has
    // been taken.
    const auto again = AddObjects(medallion).front();
    application.Run(0.1);
    EXPECT_FALSE(again->IsActiveSelf());
}

TEST_F(StageParts, AMedallionIsHeardAlsoRightAfterAStage)
{
    AddQuests({});
    // Index 1 is Stage 20, the second in the list.
    Quest("First")->stages.at(1).playUpdateQuestSound = true;
    quests->ActivateStage(20);
    EXPECT_EQ(Heard("ObjectiveCompleate"), 1);
    Find<MedallionsModel>()->SetCollected("pier");
    // No time passes between the two, so the second sound must not be swallowed because the first
    // has just begun.
    EXPECT_EQ(Heard("ObjectiveCompleate"), 2);
}

TEST_F(StageParts, AnEventFiresATriggerAtOnceOrAfterItsTimeline)
{
    AddPart(R"("EventTrigger": {})");
    Call("EventTrigger", "ActivateTrigger");
    EXPECT_EQ(quests->ActiveStage(), 20);
    // Takes away the first set of quests, so that the path leads to the new part with the
    // timeline.
    DestroyNow(root);
    quests->ActivateStage(10);
    AddPart(R"("TimelineDirector": {"timeline": "ShipGrows/Flight", "playsOnEnable": false},
        "EventTrigger": {"useTimeline": true, "playableDirector": "."})");
    Call("EventTrigger", "ActivateTrigger");
    EXPECT_TRUE(At("First/Stage 10/Part")->GetComponent<TimelineDirector>()->IsPlaying());
    EXPECT_EQ(quests->ActiveStage(), 10);
    // Called by hand instead of letting the timeline run out: this call is what fires the trigger,
    // whatever the clock says.
    Call("EventTrigger", "TimeLineEnded");
    EXPECT_EQ(quests->ActiveStage(), 20);
}
