#pragma once

#include "control/cameras/CameraSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "engine/math/Math.h"
#include "engine/net/HttpClient.h"
#include "vitals/health/PlayerHealthModel.h"

// Gives the game a test's own scenes, each as the list of objects of a scene file.
class OwnScenes : public SceneFiles
{
public:
    OwnScenes(std::map<std::string, std::string> scenes)
        : SceneFiles(Application::Current().Settings().dataFolder),
          _scenes(std::move(scenes))
    {
    }
    std::string slow; // the scene that can't be read yet

    bool IsReady(const std::string& name) override
    {
        return name != slow && (_scenes.contains(name) || SceneFiles::IsReady(name));
    }
    std::vector<std::unique_ptr<GameObject>> Make(const std::string& name) override
    {
        const auto own = _scenes.find(name);
        if (own == _scenes.end())
            return SceneFiles::Make(name);
        const JsonDocument document(own->second);
        return ObjectReader(name).Read(document.Root());
    }

private:
    std::map<std::string, std::string> _scenes;
};

// The game with the scene that the player is in.
class WorldTest : public CoreScene
{
protected:
    static constexpr double slowFrame = 1.0 / 30; // fewer frames for the long walks of these tests

    explicit WorldTest(bool skipsTutorial = true) : CoreScene(World::Yes, skipsTutorial) { WaitUntilLoaded(); }

    void WaitUntilLoaded()
    {
        HttpClient::Current().standIn = [](const HttpRequest&) { return std::optional<HttpReply>(); }; // no answer
        player = Find<Sundrift::PlayerEventHandler>();
        scenes = Find<Game::Models::PlayerScenesModel>();
        for (int frame = 0; frame < 1200 && scenes->SceneLoading(); ++frame)
            application.RunFrame();
        EXPECT_FALSE(scenes->SceneLoading());
    }
    Vector3 Place() const { return player->GetTransform().Position(); }
    // Holds the key to walk, and turns the player to the goal.
    testing::AssertionResult WalkTo(float x, float z)
    {
        Press(Key::W);
        const auto camera = Find<Vantor3D::CameraSettings>();
        float away = 0, nearest = 1000;
        for (int framesWithoutProgress = 0; framesWithoutProgress < 60 && !scenes->SceneLoading();)
        {
            const Vector3 way = Vector3(x, 0, z) - Place() * Vector3(1, 0, 1);
            away = glm::length(way);
            if (away < 0.7f)
                break;
            framesWithoutProgress = away < nearest - 0.01f ? 0 : framesWithoutProgress + 1;
            nearest = std::min(nearest, away);
            Find<Game::Models::PlayerHealthModel>()->RefillHealth(); // guards hit a player who doesn't fight
            player->SetRotation(Math::LookRotation(way));
            camera->LookAhead();
            application.RunFrame(slowFrame);
        }
        Release(Key::W);
        application.RunFrame();
        if (away < 0.7f || scenes->SceneLoading())
            return testing::AssertionSuccess();
        return testing::AssertionFailure() << "stuck at " << Place().x << ", " << Place().y << ", " << Place().z;
    }
    bool IsThere(std::string_view scene) const
    {
        const Ref<Scene> found = application.Scenes().Find(scene);
        return found && found->IsLoaded();
    }

    Ref<Sundrift::PlayerEventHandler> player;
    Ref<Game::Models::PlayerScenesModel> scenes;
};
