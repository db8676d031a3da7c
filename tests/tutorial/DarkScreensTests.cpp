/*
 * Checks that a screen darkened by a tutorial lesson always becomes light again, even if the
 * player has lost what the lesson asks for. Each round brings a lesson to a dark screen, does some
 * of its deeds as shown, takes the player's means away and then presses only the lit controls
 * until the darkness lifts. All of it runs twice: once with empty pockets, and once with pockets
 * so full that nothing more fits in. Loops that wait for the interface have a limit, so a stuck
 * window fails the test instead of hanging it.
 */
#include "tutorial/TutorialPlay.h"

#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "crafting/stations/Stations.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "items/service/InventoryOperationsModel.h"
#include "tutorial/SimpleTutorialController.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;
using namespace Game::Models;

namespace
{
enum class Pockets
{
    Empty,
    Full,
};

// A player whose means are gone when a lesson has darkened the screen, and who only presses what is lit.
class DarkScreens : public TutorialPlay, public testing::WithParamInterface<Pockets>
{
protected:
    static bool IsDark() { return Views::ViewsSystem::Instance()->IsShow(ViewConfigID::TutorialSimpleDarkConfig); }
    static Ref<Views::IView> Window() { return Find<ViewsStateModel>()->TopView(); }

    // The opening lessons are played only at step 0; afterwards the step is set directly, so later
    // calls can jump to any step without playing those between.
    void Begin(int step)
    {
        if (Step() == 0)
        {
            PressStart();
            Play(0);
            Play(1);
        }
        Find<TutorialModel>()->SetStep(step);
        application.Run(1);
    }
    void OpenWindow(int step)
    {
        // The window of step 6 is opened by a key, those of the other steps by using the marked
        // object.
        step == 6 ? Tap(Key::I) : UseMarked();
        for (int i = 0; i < 2 && !Window(); ++i)
            UseMarked(); // the first presses took the wood and stone that had dropped out of full pockets
        application.Run(1);
    }
    void CloseWindows()
    {
        for (int i = 0; i < 5 && Window(); ++i)
        {
            // The cast to a reference throws if the window isn't a component, so such a view can't
            // go unnoticed.
            Click(dynamic_cast<Component&>(*Window()), "Panel/CloseButton");
            application.Run(0.5);
        }
        EXPECT_FALSE(Window());
    }
    void LeavePopups() // such as the store
    {
        for (int i = 0; i < 5 && Find<ViewsStateModel>()->PopupOpened(); ++i)
        {
            Tap(Key::Escape);
            application.Run(0.5);
        }
    }
    void DoAsShown()
    {
        // A shown drag comes first, because a click on a lit control wouldn't carry it out.
        if (Window() && Find<DragItemViewModel>()->IsShow())
            return Drag();
        if (const auto lit = Lit(); !lit.empty())
            Click(lit.back());
        application.Run(0.7);
        LeavePopups();
    }
    void TakeAllAway()
    {
        ThrowAllAway();
        const auto fire = SimpleTutorialController::Find()->FirePlace()->GetComponentInChildren<CampFireModel>(true);
        // The campfire is emptied too: what lies or burns in it could still finish the lesson.
        fire->ItemsContainer().RemoveAllItems();
        fire->SetFuelAmount(0);
    }
    void TakeMeansAway()
    {
        TakeAllAway();
        // Adjusting by the negative balance leaves exactly 0 coins, so nothing can be bought.
        Find<CoinsModel>()->Adjust(-Find<CoinsModel>()->Coins());
        // Every free cell gets one spear, until GetEmptyCell finds none and ends the loop. This
        // comes after everything was thrown away, so the pockets hold nothing but spears.
        if (GetParam() == Pockets::Full)
            for (ItemsContainer* const container : {&Bag(), &HotBar()})
                while (const auto cell = container->GetEmptyCell())
                    cell->SetItem(Share<SavableItem>(ItemsDB::Instance().GetItem("weapon_spear_stone"), 1));
        application.Run(0.2);
    }
    // Goes over the lit controls up to eight times and succeeds as soon as a round ends without
    // darkness.
    testing::AssertionResult ComesToLight()
    {
        for (int i = 0; i < 8; ++i)
        {
            for (const Ref<TutorialHilight>& control : Lit())
            {
                // The list was made at the start of the round, and an earlier click may have
                // removed or disabled a control in it.
                if (control && control->IsActiveAndEnabled())
                    Click(control);
                application.Run(0.6);
                LeavePopups();
            }
            if (!IsDark())
                return testing::AssertionSuccess();
        }
        return testing::AssertionFailure() << Task() << ": " << Lit().size() << " lit controls don't help";
    }
};
INSTANTIATE_TEST_SUITE_P(
    , DarkScreens, testing::Values(Pockets::Empty, Pockets::Full),
    [](const auto& test) { return test.param == Pockets::Empty ? "EmptyPockets" : "FullPockets"; });
} // namespace

// Each step is robbed before its first deed, then after its first, and so on.
TEST_P(DarkScreens, LiftInEachStepWhenNothingLitHelps)
{
    // A step is robbed after 0, 1, 2 and 3 deeds, but only as long as it is still the current one;
    // a deed that completes it ends its rounds.
    for (const int step : {4, 5, 6, 8, 11})
        for (int deeds = 0; deeds < 4 && (deeds == 0 || Step() == step); ++deeds)
        {
            SCOPED_TRACE("step " + std::to_string(step) + " after " + std::to_string(deeds) + " deeds");
            // Clears what the last round left, such as the spears that filled the pockets.
            TakeAllAway();
            if (deeds == 0)
                Begin(step);
            OpenWindow(step);
            if (Step() != step) // the house is done meanwhile
                break;
            EXPECT_TRUE(IsDark()) << "also when the window is opened again";
            // Stops early if the deeds themselves lift the darkness.
            for (int i = 0; i < deeds && IsDark(); ++i)
                DoAsShown();
            TakeMeansAway();
            EXPECT_TRUE(ComesToLight());
            CloseWindows();
        }
}

TEST_P(DarkScreens, LiftInTheLessonsAfterTheStepsToo)
{
    Begin(12);
    application.Run(8);
    const auto views = Views::ViewsSystem::Instance();
    const auto items = Find<InventoryOperationsModel>();
    const auto controllers = Find<Core::Controllers::ControllersSystem>();
    for (const ControllerID lesson :
         {ControllerID::UseBananaTutorialController, ControllerID::CraftPickaxeTutorialController})
        for (int deeds = 0; deeds < 3; ++deeds)
        {
            SCOPED_TRACE(
                std::string(NamesOf(lesson).NameOf(static_cast<int>(lesson))) + " after " + std::to_string(deeds) +
                " deeds");
            TakeAllAway();
            // Hands out fresh means before each round, since the last one took them all away.
            for (const auto& [item, count] : {std::pair("food_banane", 1), std::pair("Wood", 5), std::pair("Stone", 6)})
                items->AddItemToPlayer(item, count);
            controllers->Deactivation(lesson); // begins it anew
            controllers->Activation(lesson);
            if (lesson == ControllerID::CraftPickaxeTutorialController)
                views->Show(ViewConfigID::Craft);
            application.Run(1);
            EXPECT_TRUE(IsDark());
            for (int i = 0; i < deeds; ++i)
                DoAsShown();
            TakeMeansAway();
            EXPECT_TRUE(ComesToLight());
            CloseWindows();
            // Closing the windows must not bring the darkness back.
            EXPECT_FALSE(IsDark());
        }
}
