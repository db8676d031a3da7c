#include "control/player/PlayerEventHandler.h"

#include "control/player/PlayerRespawnPoints.h"
#include "core/injection/InjectionMapper.h"
#include "engine/files/Json.h"
#include "persistence/Saves.h"
#include "vitals/PlayerHealthModel.h"

using Core::InjectionModel;
using Game::Models::PlayerHealthModel;
using Sundrift::PlayerEventHandler;

namespace
{
class PlayerHub : public Saves
{
protected:
    PlayerHub()
    {
        addModels = [this](GameObject& core)
        {
            injection = core.AddComponent<InjectionModel>();
            health = core.AddComponent<PlayerHealthModel>();
            std::string error;
            Json::Read(R"({"_data": {"_uuid": "health"}})", *health, error);
        };
        StartGame();
    }
    void StartGame()
    {
        Start();
        PutPoint();
        auto object = GameObject::MakeDetached("Player");
        hub = object->AddComponent<PlayerEventHandler>();
        std::string error;
        Json::Read(R"({"_data": {"_uuid": "player"}, "heightOffset": {"x": 0, "y": 0.5, "z": 0}})", *hub, error);
        object->GetTransform().SetPosition({7, 7, 7});
        application->Scenes().Add(std::move(object));
    }
    void PutPoint()
    {
        auto island = GameObject::MakeDetached("Island");
        island->GetTransform().SetPosition({100, 0, 0});
        auto& points = island->AddComponent<Game::Models::PlayerRespawnPoints>();
        points.SetInitPlayerPoint(island->GetTransform());
        application->Scenes().Add(std::move(island));
    }
    void Save(const Vector3& position)
    {
        hub->SetPosition(position);
        hub->SaveCurrentPlayerPosition();
    }
    Vector3 Place() const { return hub->GetTransform().Position(); }

    Ref<PlayerEventHandler> hub;
    Ref<InjectionModel> injection;
    Ref<PlayerHealthModel> health;
};

// Counts what it hears.
class Ear : public Object
{
public:
    void Hear() { ++count; }
    int count = 0;
};
} // namespace

TEST_F(PlayerHub, ThePlayerIsPutBackWhereItWas)
{
    EXPECT_EQ(Place(), Vector3(7, 7, 7)); // the first start
    EXPECT_EQ(hub->SpawnPosition(), Vector3(7, 7, 7));
    EXPECT_TRUE(Files::Exists(folder / "player"));

    Save({10, 2, 30});
    StartGame();
    EXPECT_EQ(Place(), Vector3(10, 2.5f, 30));

    Save({10.5f, 0.4f, 3}); // too close to an axis to be a place
    StartGame();
    EXPECT_EQ(Place(), Vector3(7, 7, 7));
    injection->SetSceneDependenciesInjected();
    EXPECT_EQ(Place(), Vector3(100, 0, 0));
}

TEST_F(PlayerHub, AFullSaveKeepsThePlaceAlsoAfterInit)
{
    Save({10, 2, 30});
    StartGame();
    injection->SetSceneDependenciesInjected();
    hub->Init(true);
    EXPECT_EQ(Place(), Vector3(100, 0, 0));
    hub->SetPosition({5, 5, 5});
    hub->Init(true);
    EXPECT_EQ(Place(), Vector3(5, 5, 5));

    hub->SetEnabled(false);
    hub->SetEnabled(true);
    storage->SaveAll();
    EXPECT_EQ(hub->Position(), Vector3(5, 5, 5));
}

TEST_F(PlayerHub, HealthIsMirroredBothWaysOnce)
{
    hub->Init(false); // a second start
    Ear hubEar, modelEar;
    hub->Health.OnChange.Add(&hubEar, &Ear::Hear);
    health->OnChangeHealth.Add(&modelEar, &Ear::Hear);

    health->SetHealth(70);
    EXPECT_EQ(hub->Health.Value(), 70);
    EXPECT_EQ(hubEar.count, 1);
    EXPECT_EQ(modelEar.count, 1);

    hub->Health.Set(50);
    EXPECT_EQ(health->HealthCurrent(), 50);
    EXPECT_EQ(hubEar.count, 2);
    EXPECT_EQ(modelEar.count, 2);

    health->CantRecieveDamage(true);
    hub->Health.Set(10);
    EXPECT_EQ(hub->Health.Value(), 50);
    EXPECT_EQ(health->HealthCurrent(), 50);
}
