/*
 * Plays a short story and checks what its stages switch on and off: attack mode, the dock, a door,
 * markers, travelling crew, and above all the one line that tells news and tasks. A test fills the
 * stages with AddQuests, moves the story with ActivateStage, lets time pass with application.Run
 * and then asks the models. Told samples the line, so that a whole sequence can be compared with
 * one string. The order of calls and the seconds between them are part of what is tested.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "base/village/crew/Crew.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/ControllersSystem.h"
#include "core/ids/ControllerID.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/camera/Camera.h"
#include "engine/ui/Canvas.h"
#include "quests/StoryTest.h"
#include "story/quests/MedallionsModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/messages/NotificationsModel.h"
#include "ui/messages/ObjectiveProcessView.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class StageSwitches : public StoryTest, public Object
{
public:
    std::string First() { return "first"; }
    std::string Second() { return "second"; }

protected:
    // A story whose present task the player has read long ago.
    void BeginToTell()
    {
        AddQuests({});
        Find<PlayerScenesModel>()->EnvironmentLoaded();
        application.Run(6);
    }
    void TellOfErrand(int stage) { sideQuests->ActivateStage(Quest("Errand"), stage); }
    // What the line says from now on, one thing after another.
    std::string Told(double seconds)
    {
        const auto line = Find<QuestNotificationsModel>();
        std::string told, last;
        // Looks every 0.1 seconds and adds a message that differs from the last one added. A
        // message that hides and comes back with nothing between is therefore told once, while
        // Search, An errand and Search again give three entries.
        for (double time = 0; time < seconds; time += 0.1, application.Run(0.1))
            if (line->IsShown() && line->Message() != last)
            {
                last = line->Message();
                told += (told.empty() ? "" : ", ") + last;
            }
        return told;
    }
};
} // namespace

TEST_F(StageSwitches, LastAsLongAsTheirStage)
{
    AddQuests({.first = {R"({"name": "Part", "ShelterAttack": {}, "DockConstruction": {}})", nothing, nothing}});
    // The door stands outside the quests' objects and works the other way round: its collider is
    // on in stages 10 and 30 and off in 20, the stage in its list.
    AddObjects(
        R"([{"name": "Gate", "BoxCollider": {}, "QuestDoor": {"settings": {"quest": "First", "stagesToApplyLogic": [20]}, "collider": "."}}])");
    const auto gate = application.Scenes().FindByName("Gate")->GetComponent<Collider>();
    const auto attack = Find<ShelterAttackModeModel>();
    const auto dock = Find<ConstructionDockModel>();
    EXPECT_TRUE(attack->AttackModeAvaliable());
    EXPECT_TRUE(dock->NeedBuildDock());
    EXPECT_TRUE(gate->IsEnabled());
    quests->ActivateStage(20);
    EXPECT_FALSE(attack->AttackModeAvaliable());
    EXPECT_FALSE(dock->NeedBuildDock());
    EXPECT_FALSE(gate->IsEnabled());
    quests->ActivateStage(30);
    EXPECT_TRUE(gate->IsEnabled());
}

TEST_F(StageSwitches, AMarkerGoesWhileTheShipIsAttackedOrThePlayerLooksAtIt)
{
    AddQuests({});
    const auto marked = AddObjects(
        R"([{"name": "Marked", "SphereCollider": {"radius": 0.3}, "TokenTarget": {}, "TokenTargetDisabler": {"tokenTarget": "."}},
        {"name": "Ship", "TokenTarget": {}, "UpgradeShelterToken": {"tokenTarget": "."}}])");
    const auto markers = Find<TokensModel>();
    const int all = markers->TokensCount();
    Find<ShelterAttackModeModel>()->SetAttackModeActive(true);
    EXPECT_EQ(markers->TokensCount(), all - 1);
    Find<ShelterAttackModeModel>()->SetAttackModeActive(false);
    EXPECT_EQ(markers->TokensCount(), all);

    const Vector3 chest = player->GetTransform().Position() + Vector3(0, 1, 0);
    const Transform& eye = Camera::Main()->GetTransform();
    // Puts the marker on the middle line of the view. The dot product is the depth of the player's
    // chest along that line, and 1.2 more places the marker just beyond him: with the chest 4
    // ahead of the camera it lands at 5.2.
    marked.front()->GetTransform().SetPosition(
        eye.Position() + eye.Forward() * (glm::dot(chest - eye.Position(), eye.Forward()) + 1.2f));
    application.Run(0.1);
    EXPECT_EQ(markers->TokensCount(), all - 1);
    const auto controllers = Find<Core::Controllers::ControllersSystem>();
    // Deactivation gives the marker back and activation takes it away again at once, with no frame
    // between.
    controllers->Deactivation(ControllerID::TokenTargetDisablerController);
    EXPECT_EQ(markers->TokensCount(), all);
    controllers->Activation(ControllerID::TokenTargetDisablerController);
    EXPECT_EQ(markers->TokensCount(), all - 1) << "he still looks at it";
    marked.front()->GetTransform().SetPosition({0, 50, 0});
    application.Run(0.1);
    EXPECT_EQ(markers->TokensCount(), all);
}

TEST_F(StageSwitches, AFriendArrivesAlsoWhenHisStageIsOver)
{
    AddQuests(
        {.first = {
             R"({"name": "Friend", "position": [60, 0, 0], "NPCContext": {}},
        {"name": "Part", "NPCSendOnBase": {"_npc": "Quests/First/Stage 10/Friend", "_crewMemberId": "Fisher", "_destionation": "."}})",
             nothing, nothing}});
    const auto person = At("First/Stage 10/Friend");
    BoundCall{At("First/Stage 10/Part"), "NPCSendOnBase", "Send", {}}();
    // Friend is a child of the stage that ends here, yet he must stay active until his journey is
    // over.
    quests->ActivateStage(20);
    application.Run(5);
    EXPECT_TRUE(person->IsActiveInHierarchy());
    EXPECT_TRUE(Find<CrewModel>()->MemberInTravel(CrewMemberId::Fisher));
    // Shortens the way instead of waiting for a walk of 60. From here 2.1 seconds are enough to
    // arrive, which also hides him.
    person->GetTransform().SetPosition({9, 0, 0});
    application.Run(2.1);
    EXPECT_FALSE(person->IsActiveInHierarchy());
    EXPECT_FALSE(Find<CrewModel>()->AnyMemberInTravel());
}

TEST_F(StageSwitches, AFriendWhoseWayNobodySeesJoinsUnseen)
{
    AddQuests(
        {.first = {
             R"({"name": "Part", "NPCSendOnBase": {"_crewMemberId": "Fisher", "_destionation": ".", "_arrivesUnseen": true}})",
             nothing, nothing}});
    const auto home = At("First/Stage 10/Part");
    const Transform& eye = Camera::Main()->GetTransform();
    // While the destination is 20 ahead of the camera the journey goes on, even after 5 seconds.
    // Once it is 20 behind the camera, 2.1 seconds end it.
    home->GetTransform().SetPosition(eye.Position() + eye.Forward() * 20.0f);
    BoundCall{home, "NPCSendOnBase", "Send", {}}();
    quests->ActivateStage(20);
    application.Run(5);
    EXPECT_TRUE(Find<CrewModel>()->MemberInTravel(CrewMemberId::Fisher));
    home->GetTransform().SetPosition(eye.Position() - eye.Forward() * 20.0f);
    application.Run(2.1);
    EXPECT_FALSE(Find<CrewModel>()->AnyMemberInTravel());
}

TEST_F(StageSwitches, TheLineTellsOneThingAfterAnother)
{
    AddQuests({});
    const auto line = Find<QuestNotificationsModel>();
    const auto notices = Find<NotificationsModel>();
    const auto attack = Find<ShelterAttackModeModel>();
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    Find<PlayerScenesModel>()->EnvironmentLoaded(); // the player was elsewhere
    attack->SetAttackModeActive(true);
    notices->SendNotification({static_cast<StageSwitches&>(*this), &StageSwitches::First, "flag"}, false);
    notices->SendNotification({static_cast<StageSwitches&>(*this), &StageSwitches::Second, "flag"}, false);
    EXPECT_EQ(line->Message(), "Go") << "they wait for the end of the attack";
    attack->SetAttackModeActive(false);
    quests->ActivateStage(20);
    EXPECT_EQ(line->Message(), "Search");
    // The new task comes first, and 5.1 seconds later the first notice takes its place. After 7.8
    // more that one is gone, and 0.3 later the second is there, so the line is empty for a moment
    // between them.
    application.Run(5.1); // there is time to read it
    EXPECT_EQ(line->Message(), "first");
    application.Run(7.8);
    EXPECT_FALSE(line->IsShown());
    application.Run(0.3);
    EXPECT_EQ(line->Message(), "second");
    sideQuests->ActivateQuest(Quest("Errand")); // its first stage shows no text
    EXPECT_EQ(line->Message(), "second");
    // This news breaks into the notice that has just appeared. After 8.1 seconds the notice
    // returns for a time of its own, and then the task comes back.
    sideQuests->ActivateStage(Quest("Errand"), 20);
    EXPECT_EQ(line->Message(), "An errand");
    application.Run(8.1);
    EXPECT_EQ(line->Message(), "second") << "nobody could read it";
    application.Run(8.1);
    EXPECT_EQ(line->Message(), "Search");

    const auto shown =
        SceneManager::Current().FindObjectOfType<Views::ObjectiveProcessView>()->GetComponent<CanvasGroup>();
    quests->ActivateStage(30); // one text follows another
    application.Run(1);
    EXPECT_EQ(shown->Alpha(), 1);
    line->Hide();
    application.Run(1);
    EXPECT_EQ(shown->Alpha(), 0);
    // No frame passes between Hide and Show, so the fade-out must give way and leave the line
    // visible.
    line->Hide();
    line->Show("Fight", "flag"); // as when a stage without text ends with its cinematic
    application.Run(1);
    EXPECT_EQ(shown->Alpha(), 1);
}

TEST_F(StageSwitches, NewsThatNobodyCouldReadComeAgainOnce)
{
    BeginToTell();
    // This news has had one second when the new task pushes it away. That is too short, so it
    // returns after Search, and then Search is told again as the present task.
    TellOfErrand(20);
    application.Run(1);
    quests->ActivateStage(20);
    EXPECT_EQ(Told(40), "Search, An errand, Search");

    const auto cinematic = Find<CinematicModel>();
    TellOfErrand(30);
    application.Run(1);
    // The 20 seconds under the cinematic don't count as time to read, so the news is told again
    // afterwards.
    cinematic->SetCinematicStarted(true);
    application.Run(20);
    cinematic->SetCinematicStarted(false);
    EXPECT_EQ(Told(40), "The errand is done, Search");

    const auto attack = Find<ShelterAttackModeModel>();
    attack->SetAttackModeActive(true);
    Find<NotificationsModel>()->SendNotification(
        {static_cast<StageSwitches&>(*this), &StageSwitches::First, "flag"}, true);
    application.Run(20);
    attack->SetAttackModeActive(false);
    EXPECT_EQ(Told(20), "first, Search");

    const auto health = Find<PlayerHealthModel>();
    // Death cuts the same notice short after 1 second and after 3. After 1 it comes again; after 3
    // it counts as read, and just the task returns.
    for (const double seconds : {1.0, 3.0})
    {
        Find<NotificationsModel>()->SendNotification(
            {static_cast<StageSwitches&>(*this), &StageSwitches::First, "flag"}, true);
        application.Run(seconds);
        health->KillPlayer();
        application.Run(4);
        health->RefillHealth();
        Find<PlayerDeathModel>()->PrelimRevival();
        EXPECT_EQ(Told(20), seconds < 2 ? "first, Search" : "Search");
    }
}

TEST_F(StageSwitches, NewsThatLeadToATaskAreToldBeforeIt)
{
    BeginToTell();
    // No time passes between the news and the new task, and then the news goes first. In the test
    // above a second lay between them, and the task interrupted it.
    TellOfErrand(20);
    quests->ActivateStage(20);
    EXPECT_EQ(Told(40), "An errand, Search");
}

TEST_F(StageSwitches, OldNewsDontComeAgain)
{
    BeginToTell();
    TellOfErrand(20);
    TellOfErrand(30); // the errand was short
    EXPECT_EQ(Told(40), "The errand is done, Go");

    // All twelve are collected within one frame, and just the last count is told.
    for (int i = 0; i < 12; ++i)
        Find<MedallionsModel>()->SetCollected(std::to_string(i));
    EXPECT_EQ(Told(40), "Received 12/12 medallions, Go");
}

TEST_F(StageSwitches, TheEndOfTheStoryIsToldUntilItIsRead)
{
    const auto begin = [this]
    {
        // BeginScene describes Second with stage 10 alone, so this stage is added after each
        // start, before ActivateQuest asks for it.
        Quest("Second")->stages.push_back({.num = 20, .description = "The end"});
        Find<PlayerScenesModel>()->EnvironmentLoaded();
        quests->ActivateQuest(Quest("Second"), 20);
    };
    AddQuests({});
    begin();
    EXPECT_EQ(Told(10), "The end");
    PlayAnew();
    begin();
    EXPECT_EQ(Told(10), "The end"); // there was no time to read it
    // With the 10 seconds just told, the end has been up for 20 and counts as read. The line then
    // stays empty until there is other news, also after a restart.
    application.Run(10);
    EXPECT_EQ(Told(10), "");
    TellOfErrand(20);
    EXPECT_EQ(Told(20), "An errand");
    PlayAnew();
    begin();
    EXPECT_EQ(Told(20), "");
}

TEST_F(StageSwitches, AStageWithoutTextTellsOnceThatTheShipCanGrow)
{
    // Index 2 is stage 30. The constructor has already described the quests, so it can't overwrite
    // this change.
    Quest("First")->stages[2].showPopup = false;
    AddQuests({});
    quests->ActivateStage(30);
    Find<ShelterUpgradeModel>()->StartUpgrade(); // buys the wreck
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    const auto line = Find<QuestNotificationsModel>();
    // Stage 30 may not show its text Build, so the line names the quest's item and the upgrade
    // instead, until the environment loads again.
    EXPECT_EQ(line->Message(), "Church key received. You can upgrade your ship");
    EXPECT_TRUE(line->IsShown());
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    EXPECT_FALSE(line->IsShown());
}
