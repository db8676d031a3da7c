/*
 * Shoots arrows at the player and at plain boxes, runs the simulated clock and checks damage,
 * sticking and the time until an arrow is gone. Shoot builds an arrow from a scene description,
 * subscribes to its kills and launches it towards the player's side. The later tests put their
 * boxes far to the side, so that what happens there doesn't touch the player.
 */
#include "control/combat/ranged/ShaftedProjectile.h"
#include "control/ControlTest.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/Target.h"
#include "engine/physics/Rigidbody.h"
#include "ui/audio/AudioUtils.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Sundrift;
using Game::Target;

namespace
{
class Arrows : public ControlTest, public Object
{
protected:
    // Shoots an arrow from 12 metres in front of the player, towards his chest or past him.
    Ref<ShaftedProjectile> Shoot(float aside = 0, std::string_view settings = "")
    {
        // Turned by 180 degrees it flies from z = 12 back towards z = 0, where the player or a box
        // is. The settings go straight into the component's JSON.
        const Ref<GameObject> arrow =
            AddObjects(
                R"([{"template": "EnemyArrow", "position": [)" + std::to_string(aside) +
                R"(, 1, 12], "rotation": [0, 180, 0], "ShaftedProjectile": {)" + std::string(settings) + "}}]")
                .front();
        const auto projectile = arrow->GetComponent<ShaftedProjectile>();
        // Subscribed before the launch, so that no kill is missed.
        projectile->OnKillTarget.Add(this, &Arrows::Count);
        projectile->Launch({}, 0);
        return projectile;
    }

public:
    void Count(Ref<Target>) { ++kills; }
    int kills = 0;
};
} // namespace

TEST_F(Arrows, AnArrowFliesPastOtherEnemiesHurtsThePlayerAndSticksForAWhile)
{
    // It stands at z = 8, between the arrow's start and the player.
    AddObjects(R"([{"template": "zombie_base", "position": [0, 0, 8]}])");
    const auto health = Find<Game::Models::PlayerHealthModel>();
    const float before = health->Health();
    const auto arrow = Shoot();
    application.Run(1);
    EXPECT_FLOAT_EQ(health->Health(), before - 12);
    EXPECT_TRUE(arrow->GetTransform().IsChildOf(player->GetTransform()));
    EXPECT_NEAR(arrow->GetTransform().Position().z, 0.2, 0.2);
    // Now 11 seconds have passed since the launch, and the Ref to the destroyed arrow tests false.
    application.Run(10);
    EXPECT_FALSE(arrow);

    // Less than the 12 points an arrow takes, so the next one kills.
    health->SetHealth(5);
    const auto last = Shoot();
    application.Run(1);
    EXPECT_EQ(kills, 1);
    Find<Game::Models::PlayerDeathModel>()->Revival();
    // Just 1.1 seconds after the shot: the arrow is gone because of the revival, not of its age.
    application.Run(0.1);
    EXPECT_FALSE(last) << "nobody gets up with the arrows that killed him";
}

TEST_F(Arrows, OnlyFastArrowsStickAndMissedOnesVanish)
{
    const auto wall = AddObjects(R"([
        {"name": "Wall", "position": [20, 1, 0], "BoxCollider": {"size": [4, 4, 0.5]}, "Target": {"_targetID": "Obstacle"},
         "EnemyHealthModel": {}, "DamageReceiver": {}}])")
                          .front();
    const auto health = wall->GetComponent<Game::Models::EnemyHealthModel>();
    health->SetHealth(100);
    // At this speed 12 metres take about 0.86 seconds, so the arrow is there before the second is
    // over, yet it neither hurts nor sticks.
    const auto slow = Shoot(20, R"("m_LaunchSpeed": 14)");
    application.Run(1);
    EXPECT_EQ(health->Health(), 100);
    EXPECT_FALSE(slow->GetTransform().IsChildOf(wall->GetTransform()));

    Shoot(20);
    application.Run(1);
    EXPECT_FLOAT_EQ(health->Health(), 100 - 12 * 3) << "obstacles suffer more";

    const auto missed = Shoot(40);
    // The second launch is refused with a message; the arrow still lives past 9 seconds and is
    // gone by 10.1.
    missed->Launch({}, 0);
    EXPECT_TRUE(log.Contains("Already launched this projectile!"));
    application.Run(9);
    EXPECT_TRUE(missed);
    application.Run(1.1);
    EXPECT_FALSE(missed);

    const auto own = Shoot(20, R"("owner": "Player")");
    application.Run(1);
    EXPECT_FALSE(own->GetTransform().IsChildOf(wall->GetTransform())) << "the player spares his buildings";
}

TEST_F(Arrows, ThePlayerTellsWhereHisArrowStruck)
{
    AddObjects(
        R"([{"position": [20, 1, 0], "BoxCollider": {"size": [4, 4, 0.5]}, "EnemyHealthModel": {}, "DamageReceiver": {}}])");
    const auto arrow =
        AddObjects(R"([{"template": "EnemyArrow", "position": [20, 1, 9], "rotation": [0, 180, 0]}])")[0];
    // The first argument is the shooter: the HitInfo is then found on him, not on the box, with
    // the 7 as its kickback.
    arrow->GetComponent<ShaftedProjectile>()->Launch(player->GetComponent<Target>(), 7);
    application.Run(1);
    const auto hit = player->GetComponent<Game::HitInfo>();
    ASSERT_TRUE(hit);
    // The box is 0.5 thick around z = 0, so its near face is at 0.25.
    EXPECT_NEAR(hit->HitPoint().z, 0.25f, 0.1f);
    EXPECT_LT(hit->HitDirection().z, -0.9f);
    EXPECT_EQ(hit->Kickback(), 7);
}

TEST_F(Arrows, SurfacesAreKnownByTheirColour)
{
    const auto surfaces = GameController::SurfaceDatabase();
    const auto things = AddObjects(R"([
        {"name": "Sand", "position": [100, 0, 0], "MeshRenderer": {"color": "#ecd9a4"}, "BoxCollider": {}},
        {"name": "Thing", "position": [110, 0, 0], "MeshRenderer": {"color": "#123456"}, "BoxCollider": {}},
        {"name": "Unseen", "position": [120, 0, 0], "BoxCollider": {}}])");
    const auto below = [&](float x) { return surfaces->GetSurfaceData(Ray({x, 5, 0}, {0, -1, 0}), 10)->Name(); };
    EXPECT_EQ(below(100), "Earth");
    EXPECT_EQ(below(110), "Wood");
    EXPECT_EQ(below(120), "Wood");
    // Nearly the colours of Sand and Thing above. An unknown colour still gets a surface, but
    // HasTexture tells that it isn't a real match.
    for (const auto& [colour, isKnown] :
         {std::pair(Color(0.9f, 0.83f, 0.62f), true), {Color(0.07f, 0.2f, 0.34f), false}})
        EXPECT_EQ(surfaces->GetSurfaceData(colour).HasTexture(colour), isKnown);
    EXPECT_EQ(surfaces->GetWaterSurfaceData()->Name(), "Water");
}
