#pragma once

#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/CoreScene.h"
#include "engine/net/HttpClient.h"

// Scenes of a test in place of the game's: their objects, in the form of a scene file's list.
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

// The game with the place where the player is.
class WorldTest : public CoreScene
{
protected:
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
    bool IsThere(std::string_view scene) const
    {
        const Ref<Scene> found = application.Scenes().Find(scene);
        return found && found->IsLoaded();
    }

    Ref<Sundrift::PlayerEventHandler> player;
    Ref<Game::Models::PlayerScenesModel> scenes;
};
