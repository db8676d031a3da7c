/*
 * Turns the lessons into moves that a test can call, done with simulated mouse, keys and scripted
 * hands. Play(step) carries out one whole lesson from smaller moves such as UseMarked, PressLit
 * and Drag, which read from the game where the marker, the lit control or the drag hand is at that
 * moment. The game needs time to answer such input, so the moves let the world run for a while.
 * PressStart comes before the first Play, and a move that finds nothing to press or drag fails
 * with the name of the button or the current task.
 */
#pragma once

#include "control/WorldTest.h"
#include "engine/ui/Selectable.h"
#include "game/ScriptedHands.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"
#include "story/tutorial/TutorialHilight.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/hud/HudModels.h"
#include "ui/messages/TaskViewModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/markers/TokensModel.h"

// Plays like a new player who follows the task line: goes to the marked place, and presses the highlighted control.
class TutorialPlay : public WorldTest
{
protected:
    TutorialPlay() : WorldTest(false) {}

    static int Step() { return Find<Game::Models::TutorialModel>()->Step(); }
    static std::string Task()
    {
        // No task on the screen reads as an empty string, so tests can compare the text without
        // asking first whether it shows.
        return Find<Game::Models::TaskViewModel>()->IsShow() ? Find<Game::Models::TaskViewModel>()->Message() : "";
    }
    void CloseAndPlayOn()
    {
        // Saving comes before the restart, so that the new game finds the present step and items.
        // Look models up again afterwards.
        Find<Core::Storage::StorageModel>()->SaveAll();
        Restart();
        WaitUntilLoaded();
        application.Run(1);
    }
    void PressStart()
    {
        application.Run(1);
        Press("StartButton");
        application.Run(1);
    }
    void Press(std::string_view button)
    {
        const auto object = application.Scenes().FindByName(button);
        // A failed ASSERT leaves just this method, and the test goes on. Where it must stop, wrap
        // the call in ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(object) << button;
        Click(object->GetComponent<RectTransform>());
    }
    std::vector<Ref<Game::TutorialHilight>> Lit() const
    {
        auto lit = application.Scenes().FindObjectsOfType<Game::TutorialHilight>();
        std::erase_if(lit, [](const auto& control) { return !control->IsActiveAndEnabled(); });
        return lit;
    }
    void PressLit()
    {
        // More than one lit control would leave open which to press, and none means that the
        // lesson hasn't got this far. The wait afterwards lets the next control light up.
        ASSERT_EQ(Lit().size(), 1u) << Task();
        Click(Lit().front());
        application.Run(0.7);
    }
    // Drags an item as the hand on the screen shows it.
    void Drag()
    {
        const auto hand = Find<Game::Models::DragItemViewModel>();
        ASSERT_TRUE(hand->IsShow()) << Task();
        const auto place = [](const Ref<Transform>& cell)
        {
            const Vector2 middle = cell->GetComponent<RectTransform>()->WorldRect().Center();
            // The cell's height is turned over for the mouse, which counts from the other edge: on
            // a screen 720 high, a middle at 100 becomes 620.
            return Vector2(middle.x, Screen::Current().Size().y - middle.y);
        };
        const Vector2 from = place(hand->From()), to = place(hand->To());
        Push({.kind = WindowEvent::Kind::MouseDown, .position = from});
        application.Run(0.3);
        // Ten moves, one in each frame, carry the item a tenth of the way at a time, and the last
        // lands exactly on the target.
        for (int i = 1; i <= 10; ++i)
        {
            Push({.kind = WindowEvent::Kind::MouseMove, .position = from + (to - from) * (static_cast<float>(i) / 10)});
            application.RunFrame();
        }
        Push({.kind = WindowEvent::Kind::MouseUp, .position = to});
        application.Run(0.7);
    }
    // Puts the player close to the marked place, to save the time for the walk.
    void Approach()
    {
        // Without a marker the player stays where he is. The offset keeps him beside the marked
        // thing rather than inside it.
        if (const Game::TokenData* const marker = Game::ScriptedHands::FindMarker(player->GetTransform().Position()))
            player->SetPosition(marker->position + Vector3(2.5f, 0.5f, 0));
        application.Run(0.2);
    }
    void Do(std::string_view deed, double seconds)
    {
        constexpr float frame = 1.0f / 60;
        Game::ScriptedHands hands(deed);
        // Ends when the hands have finished or the time is up, and doesn't tell which. Callers
        // judge by the step, the task or what is lit.
        for (double time = 0; time < seconds && hands.Play(frame); time += frame)
            application.RunFrame(frame);
    }
    void UseMarked()
    {
        Approach();
        Do("use marker", 15);
        application.Run(0.7);
    }
    void HitUntil(int step)
    {
        // The marker is looked up anew in each round, for it can move or pass to another thing. At
        // most 12 rounds keep a stuck lesson from hanging the test.
        for (int i = 0; i < 12 && Step() < step; ++i)
        {
            Approach();
            Do("hit marker", 5);
        }
    }
    void Build()
    {
        UseMarked();
        // The second control lights up after the first has been pressed, so each press looks for
        // its own.
        PressLit();
        PressLit();
        application.Run(9); // and see it
    }
    void EndLessonsWithMaterialsForAPickaxe()
    {
        PressStart();
        Play(0);
        const auto items = Find<Game::Models::InventoryOperationsModel>();
        // The materials are in the bag before the last lesson begins, and its 8 seconds are the
        // same that Play(12) takes: 7 and then 1.
        items->AddItemToPlayer("Wood", 5);
        items->AddItemToPlayer("Stone", 6);
        Find<Game::Models::TutorialModel>()->SetStep(12);
        application.Run(8);
    }
    void Play(int step)
    {
        SCOPED_TRACE(Task());
        switch (step)
        {
        case 0:
            // Clicks until the first screen has given way to step 1, and gives up after ten.
            for (int i = 0; i < 10 && Step() == 0; ++i)
            {
                Click(MouseButton::Left, {600, 300});
                application.Run(0.7);
            }
            break;
        case 4:
        case 11:
            Build();
            break;
        case 5:
            UseMarked();
            PressLit();
            break;
        case 6:
            Tap(Key::I);
            application.Run(1);
            Drag();
            Tap(Key::Escape);
            break;
        case 8:
            UseMarked();
            Drag();
            PressLit(); // lights the fire
            PressLit(); // speeds it up
            application.Run(15);
            PressLit(); // good
            break;
        case 10:
        {
            // The lesson has two halves under the same step number, so the change of the task's
            // text tells that the blows are done and the chest can be opened.
            const std::string task = Task();
            for (int i = 0; i < 6 && Task() == task; ++i)
            {
                Approach();
                Do("hit marker", 3);
            }
            Tap(Key::Escape); // the last click came too late for a blow, and opened the chest
            application.Run(1);
            UseMarked();
            Press("TakeAll");
            Tap(Key::Escape);
            break;
        }
        case 12:
            application.Run(7);
            break;
        default:
            // Of the steps up to 12, this serves 1, 2, 3, 7 and 9. For step 7 it hits until the
            // model says 8.
            HitUntil(step + 1);
        }
        application.Run(1);
    }
    static Game::ItemsContainer& Bag() { return Find<Game::Models::InventoryModel>()->ItemsContainer(); }
    static Game::ItemsContainer& HotBar() { return Find<Game::Models::HotBarModel>()->ItemsContainer(); }
    static void Fill(Game::ItemsContainer& container)
    {
        // Fills just the cells that are empty, one spear in each, and leaves the other items
        // alone.
        while (const auto cell = container.GetEmptyCell())
            cell->SetItem(Share<Game::SavableItem>(Game::Models::ItemsDB::Instance().GetItem("weapon_spear_stone"), 1));
    }
    static void FillBags()
    {
        Fill(Bag());
        Fill(HotBar());
    }
    void ThrowAllAway()
    {
        Bag().RemoveAllItems();
        PutToolsAway();
        // Gives the lesson time to notice the loss and hand out what it needs.
        application.Run(0.1);
    }
    void DieAndComeBack()
    {
        Find<Game::Models::PlayerHealthModel>()->SetHealth(0);
        application.Run(4, 0.1);
        const auto isThere = [this](const char* button)
        {
            const auto found = application.Scenes().FindByName(button);
            return found && found->IsActiveInHierarchy();
        };
        const bool isFirst = isThere("Resurrect"); // only after the first death the player may get up at once
        // After a later death the button comes with a delay, so this looks once a second for up to
        // a minute. If it still isn't there, Press fails with its name.
        for (int i = 0; i < 60 && !isFirst && !isThere("PlayAgain"); ++i)
            application.Run(1, 0.1);
        application.Run(1, 0.1);
        Press(isFirst ? "Resurrect" : "PlayAgain");
        application.Run(4, 0.1);
        ASSERT_FALSE(Find<Game::Models::PlayerHealthModel>()->IsDead());
        // Otherwise Approach could lead to the tomb instead of the lesson's own marker.
        Find<Game::Models::TokensModel>()->HideToken("Tomb"); // the tomb can wait
    }
};
