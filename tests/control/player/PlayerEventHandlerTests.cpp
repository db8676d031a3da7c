/*
 * Checks how the player's object keeps its place over restarts, mirrors its health with the health
 * model and takes pushes. StartGame builds a whole application on the same save folder, loads the
 * core scene and fetches the models anew, so calling it again within a test acts as the next start
 * of the game. The place tests save or write a place, start again and compare. They tell three
 * sources apart by their coordinates: the save, the scene's own place and the respawn point of a
 * small island, which comes into play once the scene dependencies are reported as injected.
 */
#include "control/player/PlayerEventHandler.h"

#include "control/player/PlayerRespawnPoints.h"
#include "core/CoreScene.h"
#include "core/EditorGameSettings.h"
#include "core/injection/InjectionMapper.h"
#include "engine/log/Log.h"
#include "engine/scene/SceneFiles.h"
#include "persistence/Saves.h"
#include "vitals/health/PlayerHealthModel.h"

using Core::InjectionModel;
using Game::Models::PlayerHealthModel;
using Sundrift::PlayerEventHandler;

namespace
{
class PlayerHub : public Saves
{
protected:
    PlayerHub() { StartGame(); }
    void StartGame()
    {
        // The old application has to be gone before the next one opens the same save folder. The
        // Refs fetched below replace those that pointed into it.
        application.reset();
        application.emplace(
            ApplicationSettings{.dataFolder = PROJECT_FOLDER "/data", .saveFolder = folder, .isStepped = true});
        application->Scenes().SetSource(std::make_unique<SceneFiles>(application->Settings().dataFolder));
        EditorGameSettings::Instance()->skipsTutorial = true;
        const auto load = application->Scenes().Load("CoreScene");
        // Loading moves on with the frames, and a stepped application runs them only when told to.
        while (!load->IsDone())
            application->RunFrame();
        StayInCoreScene();
        hub = Core::Model<PlayerEventHandler>();
        injection = Core::Model<InjectionModel>();
        health = Core::Model<PlayerHealthModel>();
        storage = Core::Model<Core::Storage::StorageModel>();

        // Takes the part of a world scene. Its point lies 100 metres from the scene's own place,
        // so a test can see which of the two was used.
        GameObject& island = GameObject::Make("Island");
        island.GetTransform().SetPosition({100, 0, 0});
        island.AddComponent<Game::Models::PlayerRespawnPoints>().SetInitPlayerPoint(island.GetTransform());
    }
    void Save(const Vector3& position)
    {
        hub->SetPosition(position);
        hub->SaveCurrentPlayerPosition();
    }
    Vector3 Place() const { return hub->GetTransform().Position(); }

    const Vector3 scenePlace{0, 1, 0};
    LogCapture log;
    Ref<PlayerEventHandler> hub;
    Ref<InjectionModel> injection;
    Ref<PlayerHealthModel> health;
};

// Counts how often an event was raised.
class Ear : public Object
{
public:
    void Hear() { ++count; }
    int count = 0;
};

class Faulty : public Object
{
public:
    void Fail() { throw std::runtime_error("a fault of its own"); }
};
} // namespace

TEST_F(PlayerHub, ThePlayerIsPutBackWhereItWas)
{
    EXPECT_EQ(Place(), scenePlace); // the first start
    EXPECT_EQ(hub->SpawnPosition(), scenePlace);
    EXPECT_TRUE(Files::Exists(folder / "player"));

    Save({10, 2, 30});
    StartGame();
    // A saved place comes back half a metre higher: y is 2 in the save and 2.5 after the start.
    EXPECT_EQ(Place(), Vector3(10, 2.5f, 30));

    // Also where a coordinate is close to zero, or he would come back beyond a wall.
    for (const Vector3& place : {Vector3(10.5f, 0.4f, -0.2f), Vector3(0.9f, 4, 30), Vector3(-0.1f, 4, 0), Vector3()})
    {
        // Vector3() is the origin, which must count as a real place too: it returns as (0, 0.5,
        // 0), while a missing save would give (0, 1, 0).
        Save(place);
        StartGame();
        EXPECT_EQ(Place(), place + Vector3(0, 0.5f, 0));
    }

    for (const char* const nowhere :
         {R"("Position":{"x":10.5,"y":0.4,"z":3.0})", R"("Position":{"x":10.5,"y":3000.0,"z":3.0})",
          R"("Position":{"x":10.5,"y":4.0,"z":3.0},"Rotation":{"x":0,"y":0,"z":0,"w":0})"})
    {
        // The first two saves have no rotation, the second also a height of 3000, and the third
        // has a rotation of all zeros. Each is turned down in two stages: the player first stands
        // at the scene's own place, then at the island's point once the dependencies are injected.
        Files::Write(folder / "player", std::string(R"({"_uuid":"player",)") + nowhere + "}");
        StartGame();
        EXPECT_EQ(Place(), scenePlace);
        injection->SetSceneDependenciesInjected();
        EXPECT_EQ(Place(), Vector3(100, 0, 0));
    }
    EXPECT_TRUE(Files::Exists(folder / "damaged" / "player")); // the save with a place beyond the end of the world
}

TEST_F(PlayerHub, AFullSaveKeepsThePlaceAlsoAfterInit)
{
    Save({10, 2, 30});
    StartGame();
    injection->SetSceneDependenciesInjected();
    hub->Init(true);
    // Injection and the first Init after a start end at the island's point in spite of the saved
    // place. A later Init leaves the player where he has moved since.
    EXPECT_EQ(Place(), Vector3(100, 0, 0));
    hub->SetPosition({5, 5, 5});
    hub->Init(true);
    EXPECT_EQ(Place(), Vector3(5, 5, 5));

    hub->SetEnabled(false);
    hub->SetEnabled(true);
    storage->SaveAll();
    // Reads the hub's own Position, not the transform, to show that switching the hub off and on
    // before a full save doesn't lose the value.
    EXPECT_EQ(hub->Position(), Vector3(5, 5, 5));
}

TEST_F(PlayerHub, QuittingSavesThePlayersPlace)
{
    Save({10, 2, 30});
    // The order matters: the round without a world must leave the saved x of 10 alone, and only
    // the second may replace it with 50. StartGame gives each round a fresh injection model, so
    // the second starts without a world as well until it is reported.
    for (const bool isWorldThere : {false, true})
    {
        if (isWorldThere)
            injection->SetSceneDependenciesInjected();
        hub->SetPosition({50, 2, 30});
        application->Quit();
        StartGame();
        EXPECT_EQ(Place(), Vector3(isWorldThere ? 50 : 10, 2.5f, 30));
    }
}

TEST_F(PlayerHub, HealthIsMirroredBothWaysOnce)
{
    // A repeated Init must not subscribe again, or each change below would be counted more than
    // once.
    hub->Init(false); // a second start
    Ear hubEar, modelEar;
    hub->Health.OnChange.Add(&hubEar, &Ear::Hear);
    health->OnChangeHealth.Add(&modelEar, &Ear::Hear);

    health->SetHealth(70);
    EXPECT_EQ(hub->Health.Value(), 70);
    EXPECT_EQ(hubEar.count, 1);
    EXPECT_EQ(modelEar.count, 1);

    // The change now starts on the other side. Each count rises by just one, so the mirrored value
    // doesn't come back as a second change.
    hub->Health.Set(50);
    EXPECT_EQ(health->HealthCurrent(), 50);
    EXPECT_EQ(hubEar.count, 2);
    EXPECT_EQ(modelEar.count, 2);

    health->CantRecieveDamage(true);
    hub->Health.Set(10);
    // The model refuses the damage, and the hub's value goes back from 10 to 50 so that both sides
    // still agree.
    EXPECT_EQ(hub->Health.Value(), 50);
    EXPECT_EQ(health->HealthCurrent(), 50);
}

TEST_F(PlayerHub, HealthIsMirroredAgainAfterAListenerFailed)
{
    Faulty faulty;
    // The listener throws in the middle of mirroring, once for a change from each side, and the
    // exception reaches the caller. If a guard against echoes stayed set after that, the changes
    // below would no longer cross over.
    for (const bool hurts : {false, true})
    {
        health->OnChangeHealth.Add(&faulty, &Faulty::Fail);
        if (hurts)
            EXPECT_THROW(hub->Health.Set(60), std::runtime_error);
        else
            EXPECT_THROW(health->SetHealth(80), std::runtime_error);
        health->OnChangeHealth.Remove(&faulty, &Faulty::Fail);

        health->SetHealth(50);
        EXPECT_EQ(hub->Health.Value(), 50);
        hub->Health.Set(30);
        EXPECT_EQ(health->HealthCurrent(), 30);
    }
    // The same with a listener on the hub's event, which is raised while the model's change is
    // being passed on.
    hub->Health.OnChange.Add(&faulty, &Faulty::Fail);
    EXPECT_THROW(health->SetHealth(80), std::runtime_error);
    hub->Health.OnChange.Remove(&faulty, &Faulty::Fail);
    hub->Health.Set(70);
    EXPECT_EQ(health->HealthCurrent(), 70);
}

TEST_F(PlayerHub, ABlastPushesThePlayerAwayButNeverDown)
{
    hub->AddImpact({1, -1, 0}, 30);
    application->Run(2);
    EXPECT_NEAR(Place().x, 1.4f, 0.2f);
    // The downward part of the push is turned upwards: y ends near 1 + 1.4 = 2.4 instead of below
    // 1.
    EXPECT_NEAR(Place().y, scenePlace.y + 1.4f, 0.2f);
    hub->AddImpact({1, 0, 0}, 30);
    // No frame runs between push and reset, so nothing of the push may be left and the places must
    // be exactly equal.
    hub->ResetImpact();
    const Vector3 before = Place();
    application->Run(1);
    EXPECT_EQ(Place(), before);
}
