#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Slider.h"
#include "game/startup/LoadingScene.h"
#include "persistence/StorageModel.h"
#include "ProjectFolder.h"
#include "ui/popups/NoSpacePopups.h"

#include <gmock/gmock.h>
#include <unistd.h>

// The game from its first scene on, as a player starts it.
class Startup : public testing::Test
{
protected:
    Startup() { Start(); }
    ~Startup() override
    {
        application.reset();
        std::filesystem::remove_all(folder);
    }
    void Start()
    {
        application.reset();
        application.emplace(ApplicationSettings{.dataFolder = PROJECT_FOLDER "/data", .saveFolder = folder, .isStepped = true});
        Files::MakeFolder(folder);
        application->Scenes().SetSource(std::make_unique<SceneFiles>(PROJECT_FOLDER "/data"));
        application->Scenes().Load(0);
    }
    // The scenes that are there after at most so many seconds, once one of them is as wanted.
    bool RunUntil(std::string_view scene, double seconds)
    {
        for (double time = 0; time < seconds && !IsThere(scene); time += 1.0 / 60)
            application->RunFrame();
        return IsThere(scene);
    }
    bool IsThere(std::string_view scene)
    {
        const Ref<Scene> found = application->Scenes().Find(scene);
        return found && found->IsLoaded();
    }
    static void Touch(WindowEvent::Kind kind)
    {
        WindowEvent event;
        event.kind = kind;
        event.position = {600, 400};
        Input::Current().Push(event);
    }

    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / ("startup " + std::to_string(getpid()));
    LogCapture log;
    std::optional<Application> application;
};

TEST_F(Startup, TheIntroIsSkippedByHoldingForTwoSecondsAndPlaysOnce)
{
    ASSERT_TRUE(RunUntil("Intro", 1));
    Touch(WindowEvent::Kind::MouseDown);
    application->Run(1.5);
    Touch(WindowEvent::Kind::MouseUp);
    application->Run(1);
    Touch(WindowEvent::Kind::MouseDown);
    application->Run(1.9);
    EXPECT_TRUE(IsThere("Intro"));
    EXPECT_TRUE(RunUntil("LoadingScene", 0.3));

    Start();
    EXPECT_TRUE(RunUntil("LoadingScene", 0.5));
}
