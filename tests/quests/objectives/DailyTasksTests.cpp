/*
 * Checks the daily tasks: four slots whose tasks are finished, rewarded, exchanged for coins and
 * replaced turn by turn, and how much of that outlives a restart. Begin turns the tasks on and
 * ends the tutorial; a test then gives items or coins, clicks in the window and reads the slots
 * through Names and Task. BeginAgain saves before it restarts and Kill doesn't, so a check after
 * Kill shows what the game had saved by itself. The last test uses a plain scene and looks at the
 * objectives of the tutorial.
 */
#include "control/WorldTest.h"
#include "core/ids/EnemyID.h"
#include "core/ids/ObjectiveID.h"
#include "core/ids/PurchaseID.h"
#include "core/ids/ViewConfigID.h"
#include "creatures/enemies/EnemiesModel.h"
#include "creatures/Target.h"
#include "engine/device/Device.h"
#include "engine/ui/Label.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"
#include "quests/objectives/daily/DailyTasks.h"
#include "quests/objectives/window/ObjectivesView.h"
#include "story/objectives/ObjectivesModel.h"
#include "story/objectives/ObjectivesViewModel.h"
#include "story/objectives/ObjectivesWindowModel.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/quests/PlayerEventObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/popups/PopupViews.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game;
using namespace Game::Models;
using Game::Views::ObjectivesView;
using Game::Views::ViewsSystem;
using testing::ElementsAre;

namespace
{
class DailyTasksTest : public CoreScene
{
protected:
    // A game after the tutorial, with the first tasks.
    void Begin()
    {
        Find<DailyTasks>()->TurnOn();
        application.Run(0.5f);
        Find<TutorialModel>()->CompleteTutorial();
        application.Run(11);
    }
    void BeginAgain()
    {
        Find<StorageModel>()->SaveChanged();
        Kill();
    }
    // Kills the game without saving, and starts it again.
    void Kill()
    {
        Restart();
        // The tasks have to be turned on again in each new game, as in Begin. The tutorial isn't
        // completed again here.
        Find<DailyTasks>()->TurnOn();
        application.Run(0.5f);
    }
    // Brings the next tasks at once, with no coins paid and no waiting for the clock.
    static void NextTurn() { Tasks().NextTier(); }

    // Looked up at each call, because a reference kept over a restart would belong to the old
    // game.
    static PlayerObjectivesModel& Tasks() { return *Find<PlayerObjectivesModel>(); }
    static ObjectivesModel& Running() { return *Find<ObjectivesModel>(); }
    static ObjectivesModel::Model Task(std::uint8_t slot)
    {
        const auto& info = Tasks().Pool().at(slot);
        return info.IsHasValue ? Running().Get(info.Value) : nullptr;
    }
    // The names of the tasks by slot; an empty slot is "".
    static std::vector<std::string> Names()
    {
        std::vector<std::string> names;
        for (std::uint8_t slot = 0; slot < Tasks().Pool().size(); ++slot)
            names.push_back(Task(slot) ? Task(slot)->ObjectiveData()->Name() : "");
        return names;
    }
    static void Give(const std::string& item, int count)
    {
        Find<InventoryOperationsModel>()->AddItemToPlayer(item, count);
    }
    static int Coins() { return Find<CoinsModel>()->Coins(); }

    // Opens the window, whose tasks are in the order of their slots.
    Ref<ObjectivesView> Open()
    {
        const auto window = ViewsSystem::Instance()->Show<ObjectivesView>(ViewConfigID::Objectives);
        application.Run(0.5f);
        return window;
    }
    void ClickTask(const Ref<ObjectivesView>& window, const std::string& name, const char* part)
    {
        // Finds the task by the text on its label, not by its name: Collect4Banana is shown as
        // "Gather bananas". Rows that are inactive or have no Text are passed over. The first
        // match is clicked and ends the search.
        const Ref<Transform> list = window->TasksContainer();
        for (int i = 0; i < list->ChildCount(); ++i)
            if (const Ref<Transform> text = list->Child(i)->Find("Text");
                text && list->Child(i)->GetGameObject().IsActiveInHierarchy() &&
                text->GetComponent<Label>()->GetText() == name)
                return Click(list->Child(i)->Find(part));
        FAIL() << "there is no task " << name;
    }
    static std::string TextOf(const Ref<ObjectivesView>& window, const char* path)
    {
        return window->GetTransform().Find(path)->GetComponent<Label>()->GetText();
    }
    static bool IsSeen(const Ref<ObjectivesView>& window, const char* path)
    {
        return window->GetTransform().Find(path)->GetGameObject().IsActiveInHierarchy();
    }

    using StorageModel = Core::Storage::StorageModel;
};
} // namespace

TEST_F(DailyTasksTest, ATaskIsDoneAndItsRewardTakenOnce)
{
    Begin();
    EXPECT_THAT(Names(), ElementsAre("BuildCampfire", "Collect4Banana", "CraftWoodenSpear", "Break5BlueBarrel"));
    const auto notices = Find<NotificationContainerViewModel>();
    application.Run(5);
    ASSERT_FALSE(notices->IsHasCurrent());

    // The task wants 4 bananas. Notices come at 1, at 2 and when it is done, but not at 3. The
    // last gift makes 5, one more than needed. The 4 seconds between the gifts let the earlier
    // notice go, so that a new one can be told from it.
    Give("food_banane", 1);
    EXPECT_TRUE(notices->IsHasCurrent()) << "the first step";
    EXPECT_EQ(notices->DataCurrent()->ViewConfigID, ViewConfigID::NotificationObjectiveView);
    application.Run(4);
    EXPECT_FALSE(notices->IsHasCurrent());
    Give("food_banane", 1);
    EXPECT_TRUE(notices->IsHasCurrent()) << "half way";
    application.Run(4);
    Give("food_banane", 1);
    EXPECT_FALSE(notices->IsHasCurrent());
    Give("food_banane", 2);
    EXPECT_TRUE(notices->IsHasCurrent()) << "done";

    const int coins = Coins();
    const auto window = Open();
    ClickTask(window, "Set up a campfire", "Reward"); // the task isn't done yet
    EXPECT_EQ(Coins(), coins);
    ClickTask(window, "Gather bananas", "Reward");
    EXPECT_EQ(Coins(), coins + 5);
    EXPECT_THAT(Names(), ElementsAre("BuildCampfire", "", "CraftWoodenSpear", "Break5BlueBarrel"));

    Kill(); // the reward and the task's state were saved together
    EXPECT_EQ(Coins(), coins + 5);
    // The slot emptied by the reward is closed up at the next start: the later tasks move forward
    // and the gap is now at the end.
    EXPECT_THAT(Names(), ElementsAre("BuildCampfire", "CraftWoodenSpear", "Break5BlueBarrel", ""));
}

TEST_F(DailyTasksTest, TheNextTasksTakeNoEarnedRewardAway)
{
    Begin();
    Give("food_banane", 4);
    Find<CoinsModel>()->SetCoins(40);
    Click(Open(), "Panel/Content/Get/Gold");
    // The next tasks cost 30, and the finished banana task, whose reward wasn't taken, pays its 5
    // on the way out: 40 - 30 + 5 = 15.
    EXPECT_EQ(Coins(), 40 - 30 + 5);
    const auto names = Names();
    EXPECT_EQ(names.front(), "CraftStoneKnife");

    Kill(); // a purchase is saved at once
    EXPECT_EQ(Coins(), 15);
    EXPECT_EQ(Names(), names);
}

TEST_F(DailyTasksTest, TheyGoOnAfterARestart)
{
    Begin();
    NextTurn();
    Give("Wood", 30);
    const auto names = Names();
    ASSERT_THAT(names, ElementsAre("CraftStoneKnife", "Collect250Wood", "BuildLoom", "Kill3Zombie"));
    for (int i = 0; i < 3; ++i)
    {
        BeginAgain();
        EXPECT_EQ(Names(), names);
        // Still four after each start: the loaded tasks must not be added to a second set.
        EXPECT_EQ(Running().ObjectiveModels().size(), 4u);
        // The count goes on from where it was saved: 30, 40 and 50 in the three rounds, with 10
        // more wood given at the end of each.
        EXPECT_EQ(Task(1)->GetCurrentInt(), 30 + i * 10);
        Give("Wood", 10);
    }
    // After three restarts the task must still hear of kills, not just show its old state.
    for (int i = 0; i < 3; ++i)
        Find<EnemiesModel>()->TargetKillAnimal({}, EnemyID::zombie_base);
    EXPECT_TRUE(Task(3)->IsComplete());
}

TEST_F(DailyTasksTest, TiersComeFirstAndThenDifferentStacks)
{
    Begin();
    const auto offer = [] { return Find<ObjectivesWindowModel>()->SelectedObjectivesData(); };
    // The first slot shows which tier is on. Three turns use up the tiers, and after them the
    // required objectives count as completed.
    for (const char* first : {"BuildCampfire", "CraftStoneKnife", "Craft2Bandage"})
    {
        EXPECT_EQ(Names().front(), first);
        EXPECT_FALSE(Find<ObjectivesWindowModel>()->RequiredObjectivesCompleated());
        NextTurn();
    }
    EXPECT_TRUE(Find<ObjectivesWindowModel>()->RequiredObjectivesCompleated());
    for (int turn = 0; turn < 30; ++turn)
    {
        std::set<const void*> stacks;
        // A composite stack stands for the stacks within it, so it is taken first. The set
        // compares addresses, and 4 entries mean that no two of the offered tasks come from the
        // same stack.
        for (const auto& entry : offer())
            stacks.insert((entry->CompoziteStack() ? entry->CompoziteStack() : entry->Stack()).Get());
        EXPECT_EQ(stacks.size(), 4u);
        EXPECT_EQ(Names().front(), "BuyShelter");
        EXPECT_EQ(Running().ObjectiveModels().size(), 4u);
        NextTurn();
    }
}

TEST_F(DailyTasksTest, AnotherTaskCostsCoinsOnce)
{
    Begin();
    // Another task costs 5, so 7 leaves 2, too little to pay a second time.
    Find<CoinsModel>()->SetCoins(7);
    Give("food_banane", 1);
    const auto window = Open();
    ClickTask(window, "Gather bananas", "Reroll"); // this task isn't replaced
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::QuestionPopupConfig));
    ClickTask(window, "Smash blue barrels", "Reroll");
    ASSERT_TRUE(ViewsSystem::Instance()->IsShow(ViewConfigID::QuestionPopupConfig));
    application.Run(0.5f);
    Click(application.Scenes().FindObjectOfType<Views::QuestionPopupView>(), "Panel/Buttons/OkButton");
    EXPECT_EQ(Coins(), 2);
    const auto names = Names();
    EXPECT_THAT(
        names, ElementsAre("BuildCampfire", "Collect4Banana", "CraftWoodenSpear", testing::Not("Break5BlueBarrel")));
    EXPECT_NE(names.back(), "");
    EXPECT_EQ(Task(1)->GetCurrentInt(), 1) << "the others keep their progress";

    // Nothing calls SaveChanged here, so the new task and the lower sum must have been saved by
    // the exchange or in this second.
    application.Run(1);
    Kill();
    EXPECT_EQ(Coins(), 2);
    EXPECT_EQ(Names(), names);
}

TEST_F(WorldTest, TheTasksButtonWorksAfterADeathInTheirWindow)
{
    Find<DailyTasks>()->TurnOn();
    application.Run(1);
    const auto click = [this](const char* button)
    {
        Click(application.Scenes().FindByName(button)->GetComponent<RectTransform>());
        application.Run(1);
    };
    const auto isOpen = [] { return ViewsSystem::Instance()->IsShow(ViewConfigID::Objectives); };
    click("ObjectiveButtonView");
    EXPECT_TRUE(isOpen());
    // The player dies with the window open. Within 12 seconds it must be closed, and after the new
    // start the same button has to open it again.
    Find<PlayerHealthModel>()->KillPlayer();
    application.Run(12);
    EXPECT_FALSE(isOpen());
    click("PlayAgain");
    click("ObjectiveButtonView");
    EXPECT_TRUE(isOpen());
}

TEST_F(DailyTasksTest, TheClockGoesOnWhileTheGameIsClosed)
{
    Begin();
    const float turn = Tasks().TimeReset();
    application.Run(60);
    EXPECT_EQ(Tasks().ReminingTime(), turn) << "it stands while there are tasks of the first tiers";
    // Three turns lead past the first tiers, and from here on the clock runs.
    for (int i = 0; i < 3; ++i)
        NextTurn();
    application.Run(60);
    EXPECT_NEAR(Tasks().ReminingTime(), turn - 60, 1);

    const auto sleep = [this](float seconds)
    {
        Find<StorageModel>()->SaveChanged();
        // The time is read before the restart and set after it, but before TurnOn, so that the
        // tasks begin with the later clock and see the whole gap.
        const DateTime later = Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds);
        Restart();
        Device::Current().SetUtcNow(later);
        Find<DailyTasks>()->TurnOn();
        application.Run(0.5f);
    };
    sleep(3600);
    EXPECT_NEAR(Tasks().ReminingTime(), turn - 3660, 2);
    const auto names = Names();
    // Of the turn, turn - 3660 seconds are left, so this sleep ends 600 after its end. Because
    // tasks are still open, they stay and get the bonus time instead of being replaced.
    sleep(turn - 3660 + 600);
    EXPECT_NEAR(Tasks().ReminingTime(), Tasks().BonusTime(), 2) << "there are open tasks";
    EXPECT_EQ(Names(), names);
    // The bonus is missed by 600 too. It isn't given twice: new tasks come, with a full turn.
    sleep(Tasks().BonusTime() + 600);
    EXPECT_NEAR(Tasks().ReminingTime(), turn, 2) << "that was once";
    EXPECT_NE(Names(), names);
}

TEST_F(DailyTasksTest, AClockThatWasSetBackMakesNoTurnLonger)
{
    Begin();
    for (int i = 0; i < 3; ++i)
        NextTurn();
    // Moves the end of the turn 31 days ahead, which is what a clock set back by as much would
    // look like. The next start must cut the rest down to one full turn.
    Tasks().SetNextTierTime(Tasks().NextTierTime() + TimeSpan::FromSeconds(31 * 24 * 3600.0).ticks);
    BeginAgain();
    EXPECT_NEAR(Tasks().ReminingTime(), Tasks().TimeReset(), 2);
}

TEST_F(DailyTasksTest, WhileTheyAreOffOnlyTheTutorialsRewardsAreThere)
{
    application.Run(0.5f);
    // Begin isn't used, since it would turn the tasks on. The tutorial is started and completed by
    // hand, and two of its rewards, 3 and 6, are put in place.
    Find<TutorialModel>()->SetIsStart(true);
    Find<TutorialModel>()->CompleteTutorial();
    Find<ObjectivesViewModel>()->SetIsHas(3, true);
    Find<ObjectivesViewModel>()->SetIsHas(6, true);
    application.Run(20);
    EXPECT_TRUE(Running().ObjectiveModels().empty());
    EXPECT_FALSE(ViewsSystem::Instance()->IsShow(ViewConfigID::ObjectiveButton));

    const auto window = Open();
    for (const char* button : {"Free", "Watch", "Gold"})
        EXPECT_FALSE(IsSeen(window, (std::string("Panel/Content/Get/") + button).c_str()));
    const int coins = Coins();
    const int bluePrints = Find<BluePrintsModel>()->BluePrints();
    // Taking reward 3 gives 20 coins and no blueprints, and leaves reward 6 waiting. Kill doesn't
    // save, so the coins must have been saved by the taking. Kill also turns the tasks on, which
    // is why they are checked before this.
    Click(window, "Panel/Content/Tasks/Content/Reward3/Take");
    Kill();
    EXPECT_EQ(Coins(), coins + 20);
    EXPECT_EQ(Find<BluePrintsModel>()->BluePrints(), bluePrints);
    EXPECT_TRUE(Find<ObjectivesViewModel>()->IsHas(6));
}

namespace
{
class OldObjectivesTest : public CoreScene
{
protected:
    OldObjectivesTest() : CoreScene(World::No, false) {}
};
} // namespace

TEST_F(OldObjectivesTest, GoOnceWhenTheTutorialIsOver)
{
    application.Run(0.5f);
    // Finds the model at each call, so it also works after the restart below.
    const auto count = [] { return Find<ObjectivesModel>()->ObjectiveModels().size(); };
    Find<ObjectivesModel>()->CreateAndAddObjective(ObjectiveID::TutorialMineStone);
    Find<PlayerEventObjectivesModel>()->Save(0);
    // Completing the tutorial removes the mining objective and ends the one set by Save(0).
    Find<TutorialModel>()->CompleteTutorial();
    EXPECT_EQ(count(), 0u);
    EXPECT_FALSE(Find<PlayerEventObjectivesModel>()->IsObjectiveNow());
    // An objective added after the tutorial is there to stay. If the clearing ran at each start
    // with a completed tutorial, the count after the restart would be 0 instead of 1.
    Find<ObjectivesModel>()->CreateAndAddObjective(ObjectiveID::Collect250Wood);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    application.Run(0.5f);
    EXPECT_EQ(count(), 1u);
}
