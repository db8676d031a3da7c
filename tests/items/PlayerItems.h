#pragma once

#include "core/CoreScene.h"

#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "persistence/StorageModel.h"

// The player's belongings in the running game.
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
        application.RunFrame(0); // after which the controllers run
        operations = Find<Game::Models::InventoryOperationsModel>();
        inventory = Find<Game::Models::InventoryModel>()->ItemsContainer();
        hotBar = Find<Game::Models::HotBarModel>()->ItemsContainer();
    }
    // The process is gone and comes back to what is on disk.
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
    // "food_apple 7, -, hand", without the empty cells at the end.
    static std::string Show(const Game::ItemsContainer& container)
    {
        std::string text;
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
    // Leaves no empty cell.
    static void Fill(Game::ItemsContainer& container)
    {
        for (const auto& cell : container.Cells())
            if (cell->IsEmpty())
                cell->SetItem(Make("tool_hook"));
    }

    Ref<Game::Models::InventoryOperationsModel> operations;
    Ref<Game::ItemsContainer> inventory;
    Ref<Game::ItemsContainer> hotBar;
};
