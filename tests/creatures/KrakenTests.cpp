/*
 * Plays the fight with a kraken in a running game and checks what a player would meet: blows,
 * wounds, sounds, spray, the cannon, the treasure and what a restart keeps. Game time passes only
 * while a test runs the application, so waits are counted in game seconds. The fixture adds a
 * coast, and Wake brings the player to it and looks up the kraken that has appeared; the helpers
 * that watch its legs need that reference. Return replaces the whole game, after which Wake has to
 * be called again before the kraken is used.
 */
#include "control/cameras/CameraSettings.h"
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "core/ids/ViewConfigID.h"
#include "creatures/health/EnemyHealthModel.h"
#include "creatures/kraken/FirstKrakenModel.h"
#include "creatures/kraken/KrakenParts.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"
#include "engine/render/Drawing.h"
#include "engine/render/Material.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "persistence/StorageModel.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/interactables/RequiredItemsObject.h"

using namespace Game;
using namespace Game::Models;
using AI::Behaviours::Kraken::KrakenLeg;

namespace
{
// The player stands on the shore, 14 metres from the kraken.
class KrakenFight : public ControlTest, public Object
{
protected:
    KrakenFight() : ControlTest(200) { AddCoast(); }
    void AddCoast()
    {
        // The treasure starts inactive and the coast's _onKilled turns it on. The coast has to
        // stay first in the list, because front() is what the fixture keeps.
        coast = AddObjects(R"([
            {"template": "KrakenCoast", "KrakenCoast": {"_onKilled": [{"object": "Treasure", "method": "SetActive", "value": true}]}},
            {"name": "Treasure", "active": false}])")
                    .front();
    }
    // Relies on the search by name passing over inactive objects: the treasure is in the scene
    // from the start, yet counts as there only once it is active.
    bool IsTreasureThere() const { return static_cast<bool>(application.Scenes().FindByName("Treasure")); }
    // Can be called again after the player has fled or the game has restarted, and then picks up
    // the new kraken. It returns void because ASSERT_TRUE needs that.
    void Wake()
    {
        player->SetPosition({0, 0.05f, 0});
        application.Run(0.2);
        kraken = coast->GetComponentInChildren<EnemyHealthModel>();
        ASSERT_TRUE(kraken);
    }
    // Closes the game and starts it again.
    void Return()
    {
        // Saving has to come before the restart, or the wounds and the death would not be there to
        // read back.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        // The floor is 1 high with its centre at -0.5, so its top is at 0, just under the player's
        // 0.05.
        AddObjects(R"([
            {"name": "Floor", "position": [0, -0.5, 0], "BoxCollider": {"size": [200, 1, 200]}},
            {"name": "Mapper", "SceneInjectionMapper": {}}])");
        // The player and the coast belong to the game that was closed, so both are fetched anew.
        player = Find<Sundrift::PlayerEventHandler>();
        AddCoast();
    }
    // An active HitBox is the sign that a leg lies on the ground. Gives the first such leg, or an
    // empty reference when all are up.
    Ref<KrakenLeg> LegOnGround() const
    {
        for (const auto& leg : kraken->GetGameObject().GetComponentsInChildren<KrakenLeg>())
            if (leg->GetTransform().Find("HitBox")->GetGameObject().IsActiveSelf())
                return leg;
        return {};
    }
    // Seconds until a leg lies on the ground, or is lifted again.
    float WaitFor(bool isOnGround)
    {
        float seconds = 0;
        // Returns 0 if the legs are already as asked. A result of 30 or more means that the time
        // ran out, which one test uses to show that no leg comes.
        for (; seconds < 30 && static_cast<bool>(LegOnGround()) != isOnGround; seconds += 0.05f)
            application.Run(0.05);
        return seconds;
    }

    Ref<GameObject> coast;
    // Empty until Wake, and false again once the kraken is destroyed.
    Ref<EnemyHealthModel> kraken;
};
} // namespace

TEST_F(KrakenFight, EachPartOfItOpensWhereItHidesThePlayer)
{
    Wake();
    for (const auto& part : kraken->GetGameObject().GetComponentsInChildren<MeshRenderer>(true))
        EXPECT_TRUE(part->Fades()) << part->GetGameObject().Name();
}

TEST_F(KrakenFight, ItRisesWarnsAndHoldsALegDownUntilItHurts)
{
    Wake();
    const auto health = Find<PlayerHealthModel>();
    const float before = health->Health();
    EXPECT_EQ(kraken->Health(), 600);
    // The same object has to be the quest line's target, not merely one with equal health.
    EXPECT_EQ(Find<QuestNotificationsModel>()->TargetEnemyHealth(), Ref<IHealth>(kraken));
    EXPECT_GT(WaitFor(true), 5);
    EXPECT_EQ(health->Health(), before) << "the first smash misses";
    EXPECT_NEAR(WaitFor(false), 5.2, 0.4);

    // The first leg has been lifted by now, so this waits for the second smash.
    WaitFor(true);
    EXPECT_EQ(health->Health(), before - 30) << "a player who stands still is hit, once";
    const auto hitBox = LegOnGround()->GetTransform().Find("HitBox")->GetComponent<IDamageable>();
    application.Run(2);
    // A leg lets go after 75 damage. 74 leaves it lying, and a second later it has been down for
    // about 3 seconds, well short of the 5.2 after which it would rise anyway. The last point
    // therefore has to be what lifts it.
    hitBox->Damage(74, player->GetGameObject());
    application.Run(1);
    EXPECT_TRUE(LegOnGround());
    hitBox->Damage(1, player->GetGameObject());
    EXPECT_LT(WaitFor(false), 0.5);
    // Damage to a leg comes off the kraken itself: 600 - 74 - 1 = 525.
    EXPECT_EQ(kraken->Health(), 525);
    EXPECT_EQ(Find<FirstKrakenModel>()->Health(), 525);
}

TEST_F(KrakenFight, TheSabreHurtsALegWhereverThePlayerStandsAtIt)
{
    Wake();
    // Slots count from zero, so slot 1 is the one chosen with the key 2.
    Find<HotBarModel>()->ItemsContainer().SetItem(
        1, Share<SavableItem>(ItemsDB::Instance().GetItem("weapon_sword_saber"), 1));
    Tap(Key::Digit2);
    for (const float place : {-6.0f, 0.0f, 6.0f}) // along the leg
    {
        // Waits out a leg that is still down, so that the next one is fresh and lies long enough
        // for both blows.
        WaitFor(false);
        // The leg has to be drawn to the same spot each time, not to where the last blows were
        // struck.
        player->SetPosition({0, 0.05f, 0});
        WaitFor(true);
        const Transform& leg = *LegOnGround()->GetTransform().Find("HitBox");
        // 1.2 to the side of the leg and some way along it; the product drops the height, which
        // puts the player on the ground.
        player->SetPosition(leg.TransformPoint({1.2f, place, 0}) * Vector3(1, 0, 1));
        player->SetRotation(Math::LookRotation(-leg.Right()));
        Find<Vantor3D::CameraSettings>()->LookAhead();
        application.Run(0.2);
        // Read anew for each place, since the rounds add up: 600, 510, 420 and at last 330.
        const float before = kraken->Health();
        // The button is held, not clicked twice: 1.2 seconds are enough for two blows and too
        // short for a third.
        Push({.kind = WindowEvent::Kind::MouseDown});
        application.Run(1.2);
        Push({.kind = WindowEvent::Kind::MouseUp});
        EXPECT_EQ(kraken->Health(), before - 2 * 45) << "after two blows at " << place;
        // Two blows make 90, more than the 75 that a leg bears.
        EXPECT_LT(WaitFor(false), 0.5);
    }
}

TEST_F(KrakenFight, TheLegThatIsHitFlashes)
{
    Wake();
    WaitFor(true);
    const Ref<KrakenLeg> struck = LegOnGround();
    struck->GetTransform().Find("HitBox")->GetComponent<IDamageable>()->Damage(1, player->GetGameObject());
    application.RunFrame();
    // The comparison works both ways: all parts of the struck leg must have one glowing material,
    // and no part of another leg may.
    for (const auto& leg : kraken->GetGameObject().GetComponentsInChildren<KrakenLeg>())
        for (const auto& part : leg->GetGameObject().GetComponentsInChildren<MeshRenderer>())
            EXPECT_EQ(part->SharedMaterials().size() == 1 && part->SharedMaterials()[0]->glow > 0, leg == struck)
                << leg->Name() << ", " << part->Name();
}

TEST_F(KrakenFight, TheCannonTakesPowderForEachShotWhileThereIsAKraken)
{
    const auto cannon = coast->GetTransform().Find("Cannon")->GetComponent<RequiredItemsObject>();
    player->SetPosition({0, 0.05f, -30});
    application.RunFrame();
    // No kraken has come yet, so there is nothing to fire at.
    EXPECT_FALSE(cannon->CanUse());
    Wake();
    EXPECT_EQ(kraken->HealthMax(), 600) << "on the first day";
    // Six shots of 100 use up exactly 600, so the last one kills and the cannon can't be used
    // afterwards.
    for (int shot = 1; shot <= 6; ++shot)
    {
        EXPECT_TRUE(cannon->CanUse()) << shot;
        cannon->Use();
        EXPECT_EQ(kraken->Health(), 600 - shot * 100);
        EXPECT_EQ(Heard("Explosion"), shot);
        EXPECT_TRUE(cannon->GetGameObject().GetComponentInChildren<ParticleSystem>()->IsPlaying());
        application.Run(1);
    }
    EXPECT_FALSE(cannon->CanUse());
}

TEST_F(KrakenFight, ALegGoesBackThoughThePlayerStepsAside)
{
    Wake();
    for (const float wait : {0.0f, 2.0f}) // seconds for which the leg has lain on the beach
    {
        EXPECT_LT(WaitFor(true), 12);
        application.Run(wait);
        const Vector3 before = player->Position();
        player->SetPosition({0, 0.05f, -20});
        // Stepping aside neither shortens nor prolongs the stay: after a wait of 2 seconds about
        // 3.2 are left.
        EXPECT_NEAR(WaitFor(false) + wait, 5.2, 0.4);
        EXPECT_GE(WaitFor(true), 30) << "it strikes nobody out there";
        // Without this the next round would find no leg within its 12 seconds.
        player->SetPosition(before);
    }
}

TEST_F(KrakenFight, ItsLegsComeOutOfTheSea)
{
    Wake();
    for (const bool isOnGround : {true, false})
    {
        WaitFor(isOnGround);
        for (const auto& leg : kraken->GetGameObject().GetComponentsInChildren<KrakenLeg>())
        {
            // Starts far above the limit, so a leg without any visible part fails too.
            float lowest = 100;
            for (const auto& part : leg->GetGameObject().GetComponentsInChildren<MeshRenderer>())
                lowest = std::min(lowest, part->GetBounds().center.y - part->GetBounds().extents.y);
            EXPECT_LT(lowest, -1) << leg->Name() << " ends above the water";
        }
    }
}

TEST_F(KrakenFight, ItIsThereAgainAfterARestartAndItsDeathLeavesATreasureForGood)
{
    Wake();
    kraken->GetComponent<IDamageable>()->Damage(150, player->GetGameObject());
    Return();
    Wake();
    EXPECT_EQ(kraken->Health(), 450);

    EXPECT_FALSE(IsTreasureThere());
    kraken->GetComponent<IDamageable>()->Damage(450, player->GetGameObject());
    EXPECT_FALSE(Find<FirstKrakenModel>()->Active());
    // The treasure comes with the death itself, not when the body has sunk.
    EXPECT_TRUE(IsTreasureThere());
    application.Run(9);
    EXPECT_FALSE(kraken->GetGameObject().IsActiveSelf()) << "it has sunk";

    Return();
    // Wake can't be used here, as it demands a kraken.
    application.Run(0.2);
    EXPECT_FALSE(coast->GetComponentInChildren<EnemyHealthModel>());
    // The coast is added with an inactive treasure again, so only the saved death can have turned
    // it on.
    EXPECT_TRUE(IsTreasureThere());
}

TEST_F(KrakenFight, ItsBarLeavesTheTasksLineWithIt)
{
    Wake();
    const auto line = Find<QuestNotificationsModel>();
    const auto view = Views::ViewsSystem::Instance()->Show(ViewConfigID::QuestObjective);
    const auto bar = dynamic_cast<Component&>(*view).GetTransform().Find("Body/Progress");
    // Shows a task and then changes its text, since either step could bring the bar back or hide
    // it.
    const auto isShownWith = [&](const char* task)
    {
        line->Show(task, "");
        line->ChangeMessage(std::string(task) + ", and get some wood"); // as when the bag changes
        return bar->GetGameObject().IsActiveSelf();
    };
    EXPECT_TRUE(isShownWith("Defeat the kraken"));
    kraken->GetComponent<IDamageable>()->Damage(600, player->GetGameObject());
    // Asked right after the death, while the body is still sinking.
    EXPECT_FALSE(isShownWith("Sail home"));
    application.Run(9); // it has sunk
    EXPECT_FALSE(isShownWith("Rest"));
}

TEST_F(KrakenFight, ItIsHealedAfterThePlayerFleesAndACannonHurtsIt)
{
    Wake();
    const auto cannon = coast->GetTransform().Find("Cannon")->GetComponent<RequiredItemsObject>();
    cannon->Use();
    EXPECT_EQ(kraken->Health(), 500);
    player->SetPosition({0, 0.05f, -90});
    application.Run(0.5);
    // Kept apart because Wake overwrites the fixture's reference.
    const Ref<EnemyHealthModel> leaving = kraken;
    EXPECT_TRUE(leaving) << "it sinks";
    // The sinking kraken still exists but is no longer under the coast, so a search there can't
    // take it for a new one.
    EXPECT_FALSE(coast->GetComponentInChildren<EnemyHealthModel>());
    EXPECT_FALSE(Find<QuestNotificationsModel>()->TargetEnemyHealth());
    Wake(); // the player comes back at once
    EXPECT_EQ(kraken->Health(), 600);
    // The old one goes at once when a new one rises, so there are never two.
    EXPECT_FALSE(leaving);

    player->SetPosition({0, 0.05f, -90});
    application.Run(5);
    EXPECT_TRUE(kraken);
    application.Run(8);
    EXPECT_FALSE(kraken) << "it has sunk";
    Wake();
}

TEST_F(KrakenFight, ItsSprayStaysOnTheSeaAndIsGoneBeforeIt)
{
    const auto spray = [] { return Drawing::Current().Look().world.particles; };
    const auto expectLow = [&]
    {
        // Starts below the sea, so an empty list fails the first check: spray has to be there, and
        // low.
        float highest = -1;
        for (const Render::Particle& spot : spray())
            highest = std::max(highest, spot.position.y);
        EXPECT_GT(highest, 0);
        EXPECT_LT(highest, 2);
    };
    Wake();
    application.Run(2);
    expectLow();
    kraken->GetComponent<IDamageable>()->Damage(600, player->GetGameObject());
    for (int second = 0; second < 5; ++second)
    {
        application.Run(1);
        expectLow();
    }
    // 6.4 seconds after the death the spray has ended while the body is still there.
    application.Run(1.4);
    EXPECT_TRUE(kraken->GetGameObject().IsActiveSelf());
    EXPECT_TRUE(spray().empty());
}

TEST_F(KrakenFight, IsHeardFromTheFirstRoarToTheLastCry)
{
    const auto heard = [](std::string_view name)
    {
        // Counts by the start of the clip's name, over all sounds so far, so the second roar makes
        // 2.
        return std::ranges::count_if(
            Audio::Current().Sounds(), [&](const PlayedSound& sound) { return sound.clip->Name().starts_with(name); });
    };
    Wake();
    EXPECT_EQ(heard("KrakenRoar"), 1);
    WaitFor(true);
    EXPECT_EQ(heard("KrakenGroan"), 1);
    EXPECT_EQ(heard("KrakenSmash"), 1);
    LegOnGround()->GetTransform().Find("HitBox")->GetComponent<IDamageable>()->Damage(1, player->GetGameObject());
    EXPECT_EQ(heard("AnimalHit"), 1);
    coast->GetTransform().Find("Cannon")->GetComponent<RequiredItemsObject>()->Use();
    EXPECT_EQ(heard("Explosion"), 1);
    // More than the 499 that are left after the hit and the shot; the surplus does no harm.
    kraken->GetComponent<IDamageable>()->Damage(600, player->GetGameObject());
    application.Run(2);
    EXPECT_EQ(heard("KrakenRoar"), 2);
}
