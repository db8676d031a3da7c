/*
 * Checks how the tutorial's house guides its builder, on a small scene written as JSON and loaded
 * under the name of the Church environment. Begin sets the tutorial's step, activates the
 * construction controller and loads the scene, in this order, so that the step is in place when
 * the scene's objects appear. The tests then create building parts or move the player, and read
 * the result from the models, the ghost object and the hint view.
 */
#include "base/building/BuildingHotBarModel.h"
#include "base/building/BuildingModeModel.h"
#include "base/framework/PartBehaviour.h"
#include "control/player/PlayerMovementModel.h"
#include "control/WorldTest.h"
#include "core/ids/ControllerID.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "story/tutorial/TutorialHouseModel.h"
#include "story/tutorial/TutorialModel.h"
#include "tutorial/lessons/ConstructionLessonViews.h"
#include "ui/views/ViewsSystem.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// The site of the tutorial's house, which has a single wall for all of its walls, and the zone beside it where the
// player arrives.
constexpr const char* site = R"([
    {"name": "Ground", "layer": "Terrain", "position": [0, -0.5, 0], "BoxCollider": {"size": [200, 1, 200]}},
    {"name": "Arrival", "PlayerRespawnPoints": {"_initPlayerPoint": "."}},
    {"name": "Mapper", "SceneInjectionMapper": {"objects": [{"object": "Arrival", "component": "PlayerRespawnPoints"}]}},
    {"name": "Zone", "position": [20, 0, 0], "BoxCollider": {"isTrigger": true, "size": [6, 4, 6]}, "TutorialHousePlayerTrigger": {"triggerCollider": "."}},
    {"name": "Ghost", "active": false},
    {"name": "House", "active": false, "position": [0, 0, 10], "PartBehaviour": {"Type": "Tutorial"}, "children": [
        {"name": "Place of the wall", "position": [0, 0.6, 0], "SocketBehaviour": {"Kind": "Sockets/Wall"}}
    ]},
    {"name": "Walls", "TutorialHouseController": {"housePart": "Walls", "_partBehavior": "House", "_ghostObject": "Ghost"}}
])";

class TutorialHouse : public WorldTest
{
protected:
    using Part = TutorialHouseModel::TutorialHousePart;

    void Begin(int step)
    {
        Find<TutorialModel>()->SetIsComplete(false);
        Find<TutorialModel>()->SetStep(step);
        Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::TutorialConstructionController);
        // The source has to be replaced before the transition, as that is what makes Church come
        // from the JSON above. The second after loading gives the scene's objects time to act on
        // the step.
        application.Scenes().SetSource(
            std::make_unique<OwnScenes>(std::map<std::string, std::string>{{"Church", site}}));
        scenes->TransitionToEnvironment(EnvironmentSceneID::Church, false);
        WaitUntilLoaded();
        application.Run(1);
    }
    // Gives null when there is no hint, so the tests can use it as a condition. It searches again
    // on each call, because hints come and go between the steps.
    static Ref<Views::ConstructionTutorialView> Hint()
    {
        const auto view = SceneManager::Current().FindObjectsOfType<Views::ConstructionTutorialView>();
        return view.empty() ? nullptr : view.front();
    }
    // A failed ASSERT_TRUE leaves only this helper, not the test that calls it. The second
    // afterwards lets the tap take effect before anything is checked.
    void TapHint()
    {
        ASSERT_TRUE(Hint());
        Hint()->Click();
        application.Run(1);
    }
    bool IsGhostSeen() const
    {
        const Ref<GameObject> ghost = application.Scenes().FindByName("Ghost"); // not while it is switched off
        return ghost && ghost->IsActiveInHierarchy();
    }
};
} // namespace

TEST_F(TutorialHouse, APartIsDoneWhenAllItsPlacesAreBuiltOn)
{
    Begin(Find<TutorialModel>()->BuildWallsStep());
    const auto house = Find<TutorialHouseModel>();
    EXPECT_TRUE(IsGhostSeen());
    EXPECT_FALSE(house->IsBuilded(Part::Walls));
    const auto creator = Find<WorldObjectCreator>();
    // A foundation doesn't fill a place meant for a wall, so the part must still count as unbuilt.
    creator->Create(WorldObjectID::construction_wood_foundation_square, {0, 0, 8.5f}, {});
    application.Run(0.2);
    EXPECT_FALSE(house->IsBuilded(Part::Walls));
    // The house stands at z 10 with its only wall socket 0.6 up, at (0, 0.6, 10). The wall is
    // created 0.3 below that point, which must be close enough to fill the place and so finish the
    // part.
    creator->Create(WorldObjectID::construction_wood_wall_solid, {0, 0.3f, 10}, {});
    application.Run(0.2);
    EXPECT_TRUE(house->IsBuilded(Part::Walls));
    EXPECT_FALSE(IsGhostSeen());
}

TEST_F(TutorialHouse, AVisitorIsShownWhatToChooseForEachPart)
{
    const auto tutorial = Find<TutorialModel>();
    const auto bar = Find<BuildingHotBarModel>();
    // The step is set before OnNextStep is raised, so that whoever listens reads the new one.
    const auto nextStep = [&](int step)
    {
        tutorial->SetStep(step);
        tutorial->OnNextStep();
        application.Run(1);
    };
    Begin(tutorial->BuildFoundationStep());
    // Cell 2 differs from the foundation's cell 0, so the tap below has something to change.
    bar->SetSelectedCell(2);
    EXPECT_FALSE(Hint());
    // The zone is centred on x 20 and reaches 3 units to each side, so this puts the player in its
    // middle. Entering must bring up the hint and stop movement until the hint is tapped.
    player->SetPosition({20, 0.5f, 0});
    application.Run(1);
    EXPECT_TRUE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    TapHint();
    EXPECT_EQ(bar->SelectedCell(), 0);
    EXPECT_TRUE(Find<BuildingModeModel>()->BuildingActive());
    EXPECT_FALSE(Find<PlayerMovementModel>()->BlockPlayerMovement());
    EXPECT_FALSE(Hint());
    nextStep(tutorial->BuildWallsStep());
    TapHint();
    EXPECT_EQ(bar->SelectedCell(), 1);
    nextStep(tutorial->BuildRoofStep());
    TapHint();
    EXPECT_EQ(bar->SelectedCell(), 2);
    nextStep(tutorial->BuildDoorStep());
    // The first tap leaves a hint up and the second one ends the lesson. The door shares cell 1
    // with the walls, so its option has to be checked as well.
    TapHint();
    EXPECT_TRUE(Hint()) << "a door takes two";
    TapHint();
    EXPECT_EQ(bar->SelectedCell(), 1);
    EXPECT_EQ(bar->GetSelectedOption(1), 1);
    EXPECT_FALSE(Hint());
}
