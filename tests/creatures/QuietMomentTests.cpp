/*
 * Checks that the film of a finished town hall, and the card that announces a new friend, wait
 * while a wolf fights the player, and what ends that wait. The constructor sets the wolf on him,
 * so each test starts in the middle of a fight. FinishTownHall makes the film due, Fight lets time
 * pass without killing him, and IsFilm tells whether the film runs. The wait then ends by the
 * wolf's death, by a time limit, by skipping the building time, or by a new life after death.
 */
#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "control/WorldTest.h"
#include "core/ids/EnemyID.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/spawning/Initable.h"
#include "engine/device/Device.h"
#include "engine/scene/Template.h"
#include "ui/cinematic/CinematicModel.h"
#include "ui/Refusals.h"
#include "vitals/death/LoseViewModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// A wolf is after the player.
class QuietMoment : public WorldTest
{
protected:
    QuietMoment() { MeetWolf(); }
    void MeetWolf()
    {
        player->SetPosition({30, 6, -40});
        Find<PlayerHealthModel>()->RefillHealth();
        application.Run(0.5);
        const GameObject& body = Instantiate(
            (*Find<EnemiesProvider>())[EnemyID::wolf]->GetGameObject(), Place() + Vector3(0, 0, 3), Quaternion());
        body.GetComponent<Initable>()->Init(true);
        wolf = body.GetComponentInChildren<EnemyHealthModel>();
        Fight(3);
    }
    // Health is refilled before each tenth of a second, so the wolf can go on biting without
    // killing him. A player who is already dead isn't brought back by it.
    void Fight(double seconds) const
    {
        for (double time = 0; time < seconds; time += 0.1, application.Run(0.1))
            if (!Find<PlayerHealthModel>()->IsDead())
                Find<PlayerHealthModel>()->RefillHealth();
    }
    bool IsFilm() const { return Find<CinematicModel>()->CinematicStarted(); }
    void BuildTownHall() const
    {
        Find<VillageBuildingModel>()->Townhall()->StartBuildingProcess(true);
        application.Run(0.1);
    }
    void FinishTownHall() const
    {
        BuildTownHall();
        // The device's clock jumps an hour ahead, but no frame runs here, so the game takes notice
        // only in the test's next Fight or Run.
        Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan{3600 * TimeSpan::TicksPerSecond});
    }

    Ref<EnemyHealthModel> wolf;
};
} // namespace

TEST_F(QuietMoment, TheFilmOfTheTownHallWaitsForTheEndOfAFight)
{
    FinishTownHall();
    Fight(5);
    EXPECT_EQ(Find<VillageBuildingModel>()->Townhall()->Level(), 1) << "only its film waits";
    EXPECT_FALSE(IsFilm());
    wolf->SetHealth(0);
    application.Run(1);
    EXPECT_FALSE(IsFilm()) << "he is still striking";
    application.Run(1);
    EXPECT_TRUE(IsFilm());
}

TEST_F(QuietMoment, AFilmDoesntWaitForEver)
{
    FinishTownHall();
    Fight(19);
    EXPECT_FALSE(IsFilm());
    // 19 seconds are still a wait and 19 + 3 = 22 are not, so the limit lies between the two.
    Fight(3);
    EXPECT_TRUE(IsFilm());
}

TEST_F(QuietMoment, WhoeverSkipsTheWaitSeesTheFilmAtOnce)
{
    BuildTownHall();
    Find<VillageBuildingModel>()->Townhall()->CompleteBuildingProcess();
    application.Run(0.1);
    EXPECT_TRUE(IsFilm());
}

TEST_F(QuietMoment, AFilmComesAfterADeath)
{
    FinishTownHall();
    Fight(1);
    Find<PlayerHealthModel>()->SetHealth(0);
    // This is longer than the 22 seconds after which a living player sees the film, so that limit
    // doesn't hold for a dead one.
    application.Run(30);
    EXPECT_FALSE(IsFilm());
    Find<LoseViewModel>()->PlayAgain();
    application.Run(4);
    EXPECT_TRUE(IsFilm());
}

TEST_F(QuietMoment, AFriendWhoSmellsTheFishIsAnnouncedAfterTheFight)
{
    HintReader cards;
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find(roots, "Quests", [](const auto& root) { return root->Name(); });
    const auto cooked = (*quests)->GetTransform().Find("RealFish/50");
    BoundCall{cooked->GetGameObject(), "NPCSendOnBase", "Send", {}}();
    Fight(5);
    EXPECT_EQ(cards.Last(), "");
    wolf->SetHealth(0);
    application.Run(2);
    EXPECT_EQ(cards.Last(), "A new friend: The smell of your fish drew him to your jetty.");
}
