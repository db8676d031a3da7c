#include "base/building/ConstructionTest.h"
#include "core/ids/WorldObjectID.h"
#include "engine/render/Renderer.h"
#include "persistence/StorageModel.h"

TEST_F(ConstructionTest, PlantsUnderAFloorAreGoneWhileItStands)
{
    const auto grow = []
    {
        AddObjects(R"([
            {"template": "Bush", "name": "Bush", "position": [1.4, 0, 4]},
            {"template": "Mushrooms", "name": "Mushrooms", "position": [-0.5, 0, 4]},
            {"template": "TreeRest", "name": "Stump", "position": [0, 0, 3.2]},
            {"template": "Bush", "name": "Other bush", "position": [4, 0, 4]}
        ])");
    };
    const auto seen = [&]
    {
        application.Run(0.1);
        std::string names;
        for (const char* const name : {"Bush", "Mushrooms", "Stump", "Other bush"})
        {
            const Ref<GameObject> plant = SceneManager::Current().FindByName(name);
            const Ref<Collider> collider = plant->GetComponent<Collider>();
            const bool isSeen = plant->GetComponent<Renderer>()->IsActiveAndEnabled();
            EXPECT_TRUE(!collider || collider->IsActiveAndEnabled() == isSeen) << name;
            names += isSeen ? std::string(name) + ", " : "";
        }
        return names;
    };
    const std::string all = "Bush, Mushrooms, Stump, Other bush, ";
    grow();
    EXPECT_EQ(seen(), all);
    Stand("foundation_square", {0, 0, 4});
    EXPECT_EQ(seen(), "Other bush, ");

    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    SetUpGround();
    grow();
    EXPECT_EQ(seen(), all);
    const auto kind = (*Find<Game::WorldObjectsProvider>())[WorldObjectID::construction_wood_foundation_square];
    const auto creator = Find<Game::WorldObjectCreator>();
    const Game::WorldObjectModel& floor = creator->Create(1, kind, creator->Transform());
    EXPECT_EQ(seen(), "Other bush, ");
    Destroy(floor.GetGameObject());
    EXPECT_EQ(seen(), all);
}
