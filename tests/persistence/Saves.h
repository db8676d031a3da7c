/*
 * Runs a storage on a folder of its own, where calling Start() again acts as a restart of the
 * game. The fixture Saves begins with an empty folder and removes it at the end.
 */
#pragma once

#include "core/ModelsSystem.h"
#include "engine/files/Files.h"
#include "persistence/StorageModel.h"
#include "ProjectFolder.h"

#include <gmock/gmock.h>
#include <unistd.h>

// A game with only the storage, which can be restarted on its save folder.
struct SavedGame
{
    void Start(bool isStepped = true)
    {
        application.reset();
        application.emplace(
            ApplicationSettings{.dataFolder = PROJECT_FOLDER "/data", .saveFolder = folder, .isStepped = isStepped});
        auto core = GameObject::MakeDetached("Core");
        core->AddComponent<Core::ModelsSystem>();
        storage = core->AddComponent<Core::Storage::StorageModel>();
        application->Scenes().Add(std::move(core));
    }

    // The process id keeps test processes that run side by side apart.
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / ("saves " + std::to_string(getpid()));
    std::optional<Application> application;
    Ref<Core::Storage::StorageModel> storage;
};

class Saves : public testing::Test, protected SavedGame
{
protected:
    Saves()
    {
        std::filesystem::remove_all(folder);
        Start();
    }
    ~Saves() override
    {
        // The application is closed first, so that it can't write into the folder after its
        // removal.
        application.reset();
        std::filesystem::remove_all(folder);
    }
};
