/*
 * Checks that the marker of the main target stands where the ship was activated first, and that
 * its place and health outlast a restart. The ship is looked up anew for each activation, because
 * the second one comes after the restart.
 */
#include "base/shelter/MainTarget.h"
#include "base/shelter/SheltersModel.h"
#include "core/CoreScene.h"
#include "persistence/StorageModel.h"

using namespace Game::Models;

TEST_F(CoreScene, TheMainTargetStandsWhereAShelterWasActivated)
{
    const auto marker = [&]
    { return application.Scenes().FindObjectOfType<Game::Views::MainTargetView>()->GetTransform().Position(); };
    const auto activateAt = [&](const Vector3& place)
    {
        const auto ship = (*application.Scenes().FindObjectOfType<ShelterModelsProvider>())[ShelterModelID::Ship];
        ship->SetLevelData(place);
        ship->Activate();
    };
    activateAt({3, 4, 5});
    EXPECT_EQ(marker(), Vector3(3, 4, 5));
    application.Scenes().FindObjectOfType<MainTargetHealthModel>()->AdjustHealth(-1200);
    Find<Core::Storage::StorageModel>()->SaveChanged();

    Restart();
    application.RunFrame();
    EXPECT_EQ(marker(), Vector3(3, 4, 5));
    // Taking off 1200 leaves -200, so the health began at 1000 and isn't cut off at zero.
    EXPECT_EQ(application.Scenes().FindObjectOfType<MainTargetHealthModel>()->Health(), -200);
    activateAt({7, 8, 9});
    EXPECT_EQ(application.Scenes().FindObjectOfType<MainTargetModel>()->Position(), Vector3(7, 8, 9));
    EXPECT_EQ(marker(), Vector3(3, 4, 5)) << "with a shelter from the start it keeps its place";
}
