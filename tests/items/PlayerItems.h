/*
 * Gives tests the player's items in a game whose controllers run. Begin runs one frame and then
 * looks up the operations service and both containers. Kill repeats this after the restart, so
 * tests should call Kill or SaveAndRestart and not Restart alone, which would leave the three
 * references as they were. The static helpers make items and show or fill a container.
 */
#pragma once

#include "core/CoreScene.h"

#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"

// The player's items in the running game.
class PlayerItems : public CoreScene
{
protected:
    PlayerItems()
    {
        Begin();
        PutToolsAway();
    }

    void Begin()
    {
        application.RunFrame(0); // the controllers run from the next frame on
        operations = Find<Game::Models::InventoryOperationsModel>();
        inventory = Find<Game::Models::InventoryModel>()->ItemsContainer();
        hotBar = Find<Game::Models::HotBarModel>()->ItemsContainer();
    }
    // Kills the game without saving, and starts it again.
    void Kill()
    {
        Restart();
        Begin();
    }
    void SaveAndRestart()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Kill();
    }

    static std::shared_ptr<Game::SavableItem> Make(std::string_view name, int count = 1)
    {
        return Share<Game::SavableItem>(Game::Models::ItemsDB::Instance().GetItem(name), count);
    }
    static int IdOf(std::string_view name) { return Game::Models::ItemsDB::Instance().GetItem(name).Id; }
    // A container's items, like "food_apple 7, -, hand", without the empty cells at the end.
    static std::string Show(const Game::ItemsContainer& container)
    {
        std::string text;
        // Marks the end of the last filled cell. For 7 apples, a gap, the hands and a free cell,
        // text grows to "food_apple 7, -, hand, -" while length stops at 21, which cuts off the
        // last part.
        std::size_t length = 0;
        for (const auto& cell : container.Cells())
        {
            text += text.empty() ? "" : ", ";
            text += cell->IsEmpty() ? "-" : cell->Item()->Name();
            if (cell->IsHasItem() && cell->Item()->Count() > 1)
                text += " " + std::to_string(cell->Item()->Count());
            if (cell->IsHasItem())
                length = text.size();
        }
        return text.substr(0, length);
    }
    // Fills all empty cells.
    static void Fill(Game::ItemsContainer& container)
    {
        // Each cell gets an item of its own, as cells that share one object would change together.
        for (const auto& cell : container.Cells())
            if (cell->IsEmpty())
                cell->SetItem(Make("tool_hook"));
    }

    Ref<Game::Models::InventoryOperationsModel> operations;
    Ref<Game::ItemsContainer> inventory;
    Ref<Game::ItemsContainer> hotBar;
};
