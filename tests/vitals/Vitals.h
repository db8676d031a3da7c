#pragma once

#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"

#include "persistence/StorageModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

// The player's vitals in the core scene.
class Vitals : public CoreScene
{
protected:
    Vitals() { Begin(); }

    void Begin()
    {
        application.RunFrame(0); // the controllers run from the next frame on
        // A death would stop the game's time; other tests check what follows a death.
        Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::LoseController);
        health = Find<Game::Models::PlayerHealthModel>();
        food = Find<Game::Models::PlayerFoodModel>();
        water = Find<Game::Models::PlayerWaterModel>();
    }
    void Restart()
    {
        CoreScene::Restart();
        Begin();
    }
    // Saves as the autosave does, and starts the game again.
    void SaveAndRestart()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
    }
    void SetHealth(float base, float addon)
    {
        health->SetHealth(health->HealthMax() + addon);
        health->KillPlayer();
        health->AdjustHealth(base);
    }

    Ref<Game::Models::PlayerHealthModel> health;
    Ref<Game::Models::PlayerFoodModel> food;
    Ref<Game::Models::PlayerWaterModel> water;
};
