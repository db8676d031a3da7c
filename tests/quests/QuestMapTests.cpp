#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "quests/StoryTest.h"
#include "ui/cinematic/CinematicModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
std::string Zone(int z)
{
    return R"({"name": "Zone", "layer": "Player Zone", "position": [0, 1, )" + std::to_string(z) +
           R"(], "BoxCollider": {"isTrigger": true, "size": [4, 4, 2]}, "EnterZoneTrigger": {}})";
}
// Done before it begins.
constexpr const char* doneAtOnce = R"({"name": "Done", "QuestTrigger": {},
    "StageBegins": {"onBegin": [{"object": ".", "component": "QuestTrigger", "method": "ActivateTrigger"}]}})";

class QuestMap : public StoryTest, public Object
{
public:
    void OnStage() { told += std::to_string(quests->ActiveStage()) + " "; }
    std::string told;
};
} // namespace

TEST_F(QuestMap, ZonesLeadThroughTheStagesAndARestartGoesOnThere)
{
    AddQuests({.first = {Zone(10), Zone(20), Zone(30)}});
    EXPECT_EQ(There(), "First/Stage 10, ");
    WalkTo({0, 0, 20});
    EXPECT_EQ(There(), "First/Stage 10, ") << "the second zone isn't there yet";
    WalkTo({0, 0, 10});
    EXPECT_EQ(There(), "First/Stage 20, ");

    PlayAnew();
    EXPECT_EQ(There(), "First/Stage 20, ");
    quests->OnActivateStage.Add(this, &QuestMap::OnStage);
    WalkTo({0, 0, 20});
    WalkTo({0, 0, 30});
    EXPECT_EQ(There(), "Second/Stage 10, ");
    EXPECT_EQ(told, "30 10 ");
}

TEST_F(QuestMap, AStageThatIsDoneWhenItBeginsMovesOnAfterTheSwitch)
{
    quests->OnActivateStage.Add(this, &QuestMap::OnStage);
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
    WalkTo({0, 0, 10});
    PlayAnew();
    EXPECT_EQ(There(), "First/Stage 10, Errand/Stage 20, ");
    WalkTo({0, 0, 20});
    EXPECT_EQ(There(), "First/Stage 10, ");
    EXPECT_TRUE(sideQuests->IsQuestCompleated(Quest("Errand")));
    EXPECT_EQ(sideQuests->GetQuestStage(Quest("Errand")), 30);
}

TEST_F(QuestMap, ATriggerOutsideTheListOfStagesMovesNothing)
{
    AddQuests({});
    AddObjects(R"([{"name": "Lost", "QuestTrigger": {}}])").front()->GetComponent<Component>();
    const auto stage = At("First/Stage 10");
    stage->GetTransform().SetParent(At("Second")->GetTransform());
    stage->SetActive(true);
    EXPECT_EQ(quests->ActiveStage(), 10);
}

namespace
{
class ShipRoad : public StoryTest
{
protected:
    ShipRoad()
    {
        AddQuests({.first = {nothing, nothing, R"({"name": "Ship", "template": "ShipUpgrade"})"}});
        quests->ActivateStage(30);
        Pay(); // the wreck
        EXPECT_EQ(Ship()->Level(), 0);
        EXPECT_EQ(There(), "First/Stage 30, ");
        Pay();
        EXPECT_EQ(Ship()->Level(), 1);
        EXPECT_TRUE(Find<CinematicModel>()->CinematicStarted());
        EXPECT_EQ(There(), "First/Stage 30, ") << "its scene plays first";
    }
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
    application.Run(5);
    EXPECT_FALSE(Find<CinematicModel>()->CinematicStarted());
    EXPECT_EQ(There(), "Second/Stage 10, ");
    EXPECT_EQ(quests->GetChapter(), 1);
    EXPECT_EQ(Ship()->Level(), 1);
}

TEST_F(ShipRoad, WhoClosesTheGameDuringTheSceneGoesOn)
{
    PlayAnew();
    EXPECT_EQ(There(), "Second/Stage 10, ");
    EXPECT_EQ(Ship()->Level(), 1);
    EXPECT_FALSE(Find<CinematicModel>()->CinematicStarted());
}

TEST_F(ShipRoad, ASaveWithAHigherShipGoesOnInItsChapter)
{
    quests->ActivateStage(10);
    PlayAnew();
    EXPECT_EQ(There(), "Second/Stage 10, ");
}
