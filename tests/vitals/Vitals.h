#pragma once

#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"

#include "persistence/StorageModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"

// The player's body in the core scene.
class Vitals : public CoreScene
{
protected:
    Vitals() { Begin(); }

    void Begin()
    {
        application.RunFrame(0); // after which the controllers run
        // A death would end the test's time; what follows one has tests of its own.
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
    // The autosave, then the game anew.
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
