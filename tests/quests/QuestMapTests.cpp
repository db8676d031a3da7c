/*
 * Checks how the story moves from stage to stage and from quest to quest, also across restarts. A
 * test lists the objects of each stage as JSON, and AddQuests numbers the stages 10, 20, 30.
 * Walking into zones, bound calls or payments for the ship then fire triggers. There() tells which
 * stages are active, and told keeps the order in which switches were announced.
 */
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "quests/StoryTest.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/cinematic/CinematicModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
std::string Zone(int z)
{
    // The box is 2 deep, so a zone at 10 reaches from z 9 to 11 and doesn't touch the one at 20.
    return R"({"name": "Zone", "layer": "Player Zone", "position": [0, 1, )" + std::to_string(z) +
           R"(], "BoxCollider": {"isTrigger": true, "size": [4, 4, 2]}, "EnterZoneTrigger": {}})";
}
// A stage that is completed as soon as it begins.
constexpr const char* doneAtOnce = R"({"name": "Done", "QuestTrigger": {},
    "StageBegins": {"onBegin": [{"object": ".", "component": "QuestTrigger", "method": "ActivateTrigger"}]}})";

class QuestMap : public StoryTest, public Object
{
public:
    // Notes the stage that is active at the moment of the event, not one passed along with it.
    void OnStage() { told += std::to_string(quests->ActiveStage()) + " "; }
    std::string told;
};
} // namespace

TEST_F(QuestMap, ZonesLeadThroughTheStagesAndARestartGoesOnThere)
{
    // The zones belong to their stages, so one does nothing until its stage is active. Walking to
    // 20 too early must therefore change nothing.
    AddQuests({.first = {Zone(10), Zone(20), Zone(30)}});
    EXPECT_EQ(There(), "First/Stage 10, ");
    WalkTo({0, 0, 20});
    EXPECT_EQ(There(), "First/Stage 10, ") << "the second zone isn't there yet";
    WalkTo({0, 0, 10});
    EXPECT_EQ(There(), "First/Stage 20, ");

    PlayAnew();
    EXPECT_EQ(There(), "First/Stage 20, ");
    // Subscribed only now, so told holds the moves to 30 and to the next quest but not the earlier
    // one to 20.
    quests->OnActivateStage.Add(this, &QuestMap::OnStage);
    WalkTo({0, 0, 20});
    WalkTo({0, 0, 30});
    EXPECT_EQ(There(), "Second/Stage 10, ");
    EXPECT_EQ(told, "30 10 ");
}

TEST_F(QuestMap, TheStoryBeginsWhenTheTutorialIsOver)
{
    const auto tutorial = Find<TutorialModel>();
    // Has to come before AddQuests, which in the other tests starts the first quest at once.
    tutorial->SetIsComplete(false);
    AddQuests({});
    EXPECT_EQ(There(), "");
    tutorial->CompleteTutorial();
    EXPECT_EQ(There(), "First/Stage 10, ");
}

TEST_F(QuestMap, AStageThatIsDoneWhenItBeginsMovesOnAfterTheSwitch)
{
    quests->OnActivateStage.Add(this, &QuestMap::OnStage);
    // No time is run here: both stages finish while the quests are being added, and each switch is
    // announced once and in order.
    AddQuests({.first = {doneAtOnce, doneAtOnce, nothing}});
    EXPECT_EQ(There(), "First/Stage 30, ");
    EXPECT_EQ(told, "20 30 ");
}

TEST_F(QuestMap, ASideQuestEndsWithItsLastStage)
{
    AddQuests({.errand = {Zone(10), Zone(20), nothing}});
    EXPECT_EQ(There(), "First/Stage 10, ");
    sideQuests->ActivateQuest(Quest("Errand"));
    EXPECT_EQ(There(), "First/Stage 10, Errand/Stage 10, ");
    // The restart comes in the middle of the side quest, so its stage has to be restored along
    // with that of the main quest.
    WalkTo({0, 0, 10});
    PlayAnew();
    EXPECT_EQ(There(), "First/Stage 10, Errand/Stage 20, ");
    WalkTo({0, 0, 20});
    EXPECT_EQ(There(), "First/Stage 10, ");
    EXPECT_TRUE(sideQuests->IsQuestCompleated(Quest("Errand")));
    // The third stage is empty: reaching it completes the side quest, which then drops out of
    // There() but keeps 30 as its stage.
    EXPECT_EQ(sideQuests->GetQuestStage(Quest("Errand")), 30);
}

TEST_F(QuestMap, ATriggerThatLeadsNowhereMovesNothing)
{
    AddQuests({});
    // Hangs a new trigger below the given place and fires it. The stage text is spliced in after a
    // component, so it has to begin with a comma.
    const auto fire = [this](std::string_view place, const std::string& stage)
    {
        const auto trigger = AddObjects(R"([{"name": "Lost", "QuestTrigger": {})" + stage + "}]").front();
        trigger->GetTransform().SetParent(At(place)->GetTransform());
        BoundCall{trigger, "QuestTrigger", "ActivateTrigger", {}}();
    };
    fire("First", R"(, "QuestStage": {})"); // the quest has no such stage
    EXPECT_EQ(There(), "First/Stage 10, First/Lost, ");
    EXPECT_TRUE(log.Contains("isn't listed in its quest"));
    quests->ActivateQuest(Quest("Second"), 10);
    fire("Second/Stage 10", "");
    EXPECT_EQ(There(), "Second/Stage 10, ") << "the last stage of the last quest lasts";
}

namespace
{
class ShipRoad : public StoryTest
{
protected:
    // Takes each test to the moment after the second payment, with the ship at level 1 and its
    // scene still playing. The checks are EXPECT because GoogleTest's fatal ASSERT macros can't be
    // used in a constructor.
    ShipRoad()
    {
        AddQuests({.first = {nothing, nothing, R"({"name": "Ship", "template": "ShipUpgrade"})"}});
        quests->ActivateStage(30);
        Pay(); // for the wreck
        EXPECT_EQ(Ship()->Level(), 0);
        EXPECT_EQ(There(), "First/Stage 30, ");
        // Stores the wreck before the second payment. No explicit save follows that payment, so
        // the test with Kill shows what it leaves behind by itself.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Pay();
        EXPECT_EQ(Ship()->Level(), 1);
        EXPECT_TRUE(Find<CinematicModel>()->CinematicStarted());
        EXPECT_EQ(There(), "First/Stage 30, ") << "its scene plays first";
    }
    // Looked up on each call, so it also gives the current model after a restart.
    static Ref<ShelterModel> Ship() { return (*Find<ShelterModelsProvider>())[ShelterModelID::Ship]; }
    void Pay()
    {
        Find<ShelterUpgradeModel>()->StartUpgrade();
        application.Run(0.3);
    }
};
} // namespace

TEST_F(ShipRoad, OnePaymentGivesOneLevelAndTheNextChapter)
{
    // Long enough for the scene to end, which is what lets the quest go on.
    application.Run(5);
    EXPECT_FALSE(Find<CinematicModel>()->CinematicStarted());
    EXPECT_EQ(There(), "Second/Stage 10, ");
    EXPECT_EQ(quests->GetChapter(), 1);
    EXPECT_EQ(Ship()->Level(), 1);
}

TEST_F(QuestMap, BuyingTheWreckLeadsToTheNextStage)
{
    const Stages stages{
        .first = {
            nothing, R"({"name": "Wreck", "QuestTrigger": {},
        "ShelterIsBought": {"onBought": [{"object": ".", "component": "QuestTrigger", "method": "ActivateTrigger"}]}})",
            nothing}};
    // The stage stays at 20 until the wreck is bought. After the restart it is bought already, and
    // the stage has to notice that without another purchase.
    AddQuests(stages);
    quests->ActivateStage(20);
    application.Run(0.1);
    EXPECT_EQ(There(), "First/Stage 20, ");
    Find<ShelterUpgradeModel>()->StartUpgrade();
    application.Run(0.3);
    EXPECT_EQ(There(), "First/Stage 30, ");
    quests->ActivateStage(20); // as in a save from before this stage
    PlayAnew();
    EXPECT_EQ(There(), "First/Stage 30, ");
}

TEST_F(ShipRoad, AGameKilledDuringTheSceneGoesOn)
{
    Kill();
    EXPECT_EQ(There(), "Second/Stage 10, ");
    EXPECT_EQ(Ship()->Level(), 1);
    EXPECT_FALSE(Find<CinematicModel>()->CinematicStarted());
}

TEST_F(ShipRoad, ASaveWithAHigherShipGoesOnInItsChapter)
{
    // Puts the quest back while the ship keeps level 1, so that the two disagree. On the restart
    // the ship's level decides.
    quests->ActivateStage(10);
    PlayAnew();
    EXPECT_EQ(There(), "Second/Stage 10, ");
}
