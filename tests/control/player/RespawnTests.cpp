/*
 * Checks where the player reappears after a death, depending on tutorial, home, attack and scene.
 * The fixture lays out a start, a shelter and three gates along the x axis and links them to the
 * game, so the rounded x after playing again tells which point was chosen. The single test changes
 * one condition after another without resetting the earlier ones, so its checks depend on their
 * order.
 */
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/SheltersModel.h"
#include "control/ControlTest.h"
#include "control/player/PlayerRespawnPoints.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/injection/InjectionSystem.h"
#include "story/tutorial/TutorialModel.h"
#include "vitals/death/LoseViewModel.h"

using namespace Game::Models;

namespace
{
// A gate of the test's scene.
class ReturnGate : public Component, public Game::IReturnGate
{
public:
    bool isActive = false;
    bool Active() const override { return isActive; }
    Ref<Transform> PlayerSpawnPosition() const override { return GetTransform(); }
    // Lets the scene text below set the state of a gate; without an entry it stays closed.
    void Describe(Fields& fields) override { fields("isActive", isActive); }
};
// The scene text finds the component by this name, so it must be registered before the fixture
// adds its objects.
REGISTER_TYPE(ReturnGate)

class Respawn : public ControlTest
{
protected:
    Respawn()
    {
        // Each point has an x of its own. The closed gate at 1 is the nearest to 0, so it would
        // win there if closed gates counted.
        AddObjects(R"([{
            "name": "Points",
            "PlayerRespawnPoints": {
                "_initPlayerPoint": "Points/Start", "_pointShelter": "Points/Shelter",
                "_teleports": ["Points/Closed gate", "Points/Far gate", "Points/Near gate"]
            },
            "children": [
                {"name": "Start", "position": [50, 0.1, 0]}, {"name": "Shelter", "position": [90, 0.1, 0]},
                {"name": "Closed gate", "position": [1, 0.1, 0], "ReturnGate": {}},
                {"name": "Far gate", "position": [-40, 0.1, 0], "ReturnGate": {"isActive": true}},
                {"name": "Near gate", "position": [-20, 0.1, 0], "ReturnGate": {"isActive": true}}
            ]
        }])");
        Core::InjectionLinks links;
        links.Add(application.Scenes().FindObjectOfType<PlayerRespawnPoints>());
        Find<Core::InjectionSystem>()->UpdateLinks(links);
    }
    float PlaceAfterDeathAt(float x)
    {
        // Nobody really dies: the player is set down, a moment passes, and the lose view's
        // PlayAgain is called directly. Rounding absorbs small shifts, so 49.9 still counts as 50.
        player->SetPosition({x, 0.1f, 0});
        application.Run(0.1);
        Find<LoseViewModel>()->PlayAgain();
        return std::round(Place().x);
    }
};
} // namespace

TEST_F(Respawn, TheWayBackDependsOnHomeAndDanger)
{
    const auto scenes = Find<PlayerScenesModel>();
    // The home is active from the start, so the first check shows that an unfinished tutorial
    // outweighs it.
    Find<SheltersModel>()->SetShelterActive(ShelterModelID::Ship);
    Find<TutorialModel>()->SetIsComplete(false);
    EXPECT_EQ(PlaceAfterDeathAt(0), 50) << "a beginner starts anew";
    Find<TutorialModel>()->CompleteTutorial();
    EXPECT_EQ(PlaceAfterDeathAt(0), 90) << "home";
    Find<ShelterAttackModeModel>()->StartAttackMode();
    // From 0 the open gates are 20 and 40 metres away and the start 50.
    EXPECT_EQ(PlaceAfterDeathAt(0), -20) << "the nearest open gate";
    // From 30 the start is 20 metres away and the nearest open gate 50.
    EXPECT_EQ(PlaceAfterDeathAt(30), 50) << "the start is nearer";
    Find<ShelterAttackModeModel>()->FinishAttackMode();
    scenes->SetActiveEnvironmentSceneID(EnvironmentSceneID::Church);
    // The attack is over and the home still set, yet another scene leads to the gate as an attack
    // does.
    EXPECT_EQ(PlaceAfterDeathAt(0), -20) << "no shelter here";
}
