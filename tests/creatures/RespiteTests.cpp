/*
 * Measures how long an enemy leaves a player unhurt who has just come back to his saved game
 * beside it. The constructor saves a position once. SecondsOfPeace then restarts the game, builds
 * the floor again, puts one enemy next to that position, lets the player act and counts the
 * seconds until his health drops. The tests compare standing still, walking, striking and sitting
 * through a cinematic.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/EnemyID.h"
#include "creatures/death/INightAttacks.h"
#include "creatures/spawning/EnemiesProvider.h"
#include "creatures/spawning/Initable.h"
#include "creatures/Target.h"
#include "engine/scene/Template.h"
#include "ui/cinematic/CinematicModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// The player comes back to a saved game, beside an enemy.
class Respite : public CoreScene
{
protected:
    Respite()
    {
        Arrive();
        player->SetPosition({5, 1, 5});
        player->SaveCurrentPlayerPosition();
    }
    void Arrive()
    {
        AddObjects(R"([{"name": "Floor", "position": [0, -0.5, 0], "BoxCollider": {"size": [90, 1, 90]}},
            {"name": "Mapper", "SceneInjectionMapper": {}}])");
        player = Find<Sundrift::PlayerEventHandler>();
    }
    // How long it takes until the player is hurt.
    double SecondsOfPeace(EnemyID kind, const std::function<void()>& act)
    {
        Restart();
        // Arrive has to follow the restart: it builds the floor again and fetches the player of
        // the new game, whom the loop below uses.
        Arrive();
        application.Run(0.5);
        const GameObject& enemy = Instantiate(
            (*Find<EnemiesProvider>())[kind]->GetGameObject(), Vector3(5, 0, 8.5f), glm::identity<Quaternion>());
        enemy.GetComponent<Initable>()->Init(true);
        if (const auto skeleton = enemy.GetComponentInChildren<INightCreature>(true))
            skeleton->StayByDay();
        act();
        const auto health = Find<PlayerHealthModel>();
        // Time that passes within act isn't counted. The result is about 40 if nobody hurts him,
        // and 0 if he was already hurt during act.
        double seconds = 0;
        for (; seconds < 40 && health->Health() == health->HealthMax(); seconds += 0.1)
        {
            if (!player->GetComponent<Target>()->IsEnabled())
                enemy.GetTransform().SetPosition({5, 0, 8.5f}); // or it strolls out of his sight
            application.Run(0.1);
        }
        return seconds;
    }

    Ref<Sundrift::PlayerEventHandler> player;
};
} // namespace

TEST_F(Respite, APlayerBackBetweenEnemiesHasTimeToLookUpUntilHeWalksOrStrikes)
{
    using enum EnemyID;
    for (const EnemyID kind : {zombie_base, skeleton_lite, wolf, skeleton_archer})
    {
        SCOPED_TRACE(NameOf(kind));
        const double standing = SecondsOfPeace(kind, [] {});
        EXPECT_GT(standing, 9.5);
        // The upper bound shows that the enemy does strike in the end, as a result of about 40
        // would mean that it never did.
        EXPECT_LT(standing, 25);
    }
    const double walking = SecondsOfPeace(wolf, [this] { Tap(Key::W); });
    EXPECT_GT(walking, 4);
    EXPECT_LT(walking, 9);
    EXPECT_LT(SecondsOfPeace(wolf, [this] { Click(MouseButton::Left, {500, 400}); }), 4);
}

TEST_F(Respite, NobodyBitesAPlayerWhoCouldntMoveDuringACinematic)
{
    using enum EnemyID;
    for (const EnemyID kind : {zombie_base, skeleton_lite, wolf, skeleton_archer})
    {
        SCOPED_TRACE(NameOf(kind));
        const auto watch = [this]
        {
            Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::CinematicController);
            Click(MouseButton::Left, {500, 400}); // from now on they see him
            const auto cinematic = Find<CinematicModel>();
            cinematic->StartCinematic();
            application.Run(5);
            cinematic->EndCinematic();
        };
        // The seconds count from the end of the cinematic. A bite during its 5 seconds would give
        // 0 and fail here too.
        EXPECT_GT(SecondsOfPeace(kind, watch), 3);
    }
}
