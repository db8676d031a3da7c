/*
 * Checks in the loaded world that a player below the ground is lifted onto it, while one who
 * stands on the ground or in a cave stays put. Places are compared before and after a full save
 * and restart, or after a direct call of the correction.
 */
#include "control/player/PlayerRespawnPointsModel.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "persistence/StorageModel.h"

using namespace Game;

namespace
{
class SaveFix : public WorldTest
{
protected:
    void PlayAnew()
    {
        Find<Core::Storage::StorageModel>()->SaveAll(); // including the player's place
        Restart();
        WaitUntilLoaded();
        application.Run(1); // until the player has landed
    }
};
} // namespace

TEST_F(SaveFix, APlayerBelowTheGroundIsPutBackOnIt)
{
    application.Run(1);
    const Vector3 before = Place();
    PlayAnew();
    EXPECT_NEAR(Place().y, before.y, 0.3f) << "a player on the ground stays there";

    player->SetPosition(before + Vector3(5, -4, 5));
    Find<Models::PlayerRespawnPointsModel>()->PlayerRespawnedAndChunksAreLoaded();
    application.Run(1);
    // Keeping x shows that the player was lifted on the spot and not sent to a respawn point.
    EXPECT_NEAR(Place().x, before.x + 5, 0.1f);
    EXPECT_GT(Place().y, before.y - 1);
}

TEST_F(SaveFix, ACaveHasARoofAndNoGroundAbove)
{
    scenes->TransitionToEnvironment(EnvironmentSceneID::Waterfall, true);
    application.Run(1);
    WaitUntilLoaded();
    application.Run(1);
    const Vector3 inside = Place();
    PlayAnew();
    EXPECT_TRUE(IsThere("Waterfall"));
    // A correction that took the cave's roof for the ground would put the player on top of it.
    EXPECT_LT(glm::distance(Place(), inside), 0.5f);
}
