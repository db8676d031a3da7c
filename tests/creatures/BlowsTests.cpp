/*
 * Stages fights frame by frame and measures how near the drawn meshes of striker and victim are at
 * the moment of a blow. Callbacks latch two flags, one for damage to the player and one for the
 * player's own strikes. Make() resets the player and the first flag before it places a foe, so a
 * test moves the player only afterwards. RunUntil() stops in the frame in which its condition
 * comes true, and Gap() has to follow at once, while the poses are still those of the blow.
 */
#include "control/combat/DamageReceivers.h"
#include "control/combat/ThirdPersonMeleeDamager.h"
#include "control/combat/WeaponInteractor.h"
#include "control/ControlTest.h"
#include "creatures/health/EnemyHealthModel.h"
#include "engine/animation/Animator.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "items/containers/HotBarModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "vitals/consumption/PlayerBleedingDamagerModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class Blows : public ControlTest, public Object
{
protected:
    Blows() : ControlTest(90)
    {
        player->GetComponent<PlayerDamageReceiver>()->OnTakeDamage.Add(this, &Blows::OnHurt);
        player->GetComponent<ThirdPersonMeleeDamager>()->OnStrike.Add(this, &Blows::OnStrike);
    }
    // Once set, the flag stays set until Make() clears it, so a later harmless call can't hide a
    // blow. Damage of 0 doesn't count.
    void OnHurt(float damage, Ref<GameObject>) { isHurt = isHurt || damage > 0; }
    void OnStrike(const GameObject&) { hasStruck = true; }

    // The corners and middles of all triangles that show.
    static std::vector<Vector3> PointsOf(const GameObject& object)
    {
        std::vector<Vector3> points;
        for (const Ref<MeshRenderer>& part : object.GetComponentsInChildren<MeshRenderer>())
        {
            const Ref<Mesh> mesh = part->GetMesh();
            if (!mesh)
                continue;
            const auto& [positions, normals, colors, indices, isSkin] = mesh->Data();
            const auto add = [&](const Vector3& point)
            { points.push_back(part->GetTransform().TransformPoint(point)); };
            std::ranges::for_each(positions, add);
            // Middles are added because the corners of a large triangle may be far from the spot
            // that is touched. Corners (0, 0, 0), (3, 0, 0) and (0, 3, 0) give (1, 1, 0).
            for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
                add((positions[indices[i]] + positions[indices[i + 1]] + positions[indices[i + 2]]) / 3.0f);
        }
        return points;
    }
    static float Gap(const GameObject& a, const GameObject& b)
    {
        // A squared distance, like those compared with it, so that one root at the end is enough.
        // If either object has no points, the result is sqrt(100) = 10 metres, which fails the
        // checks against `touching`.
        float least = 100;
        const std::vector<Vector3> others = PointsOf(b);
        for (const Vector3& point : PointsOf(a))
            for (const Vector3& other : others)
                least = std::min(least, Math::SqrMagnitude(point - other));
        return std::sqrt(least);
    }
    Ref<GameObject> Make(const std::string& kind, float away)
    {
        Find<PlayerHealthModel>()->RefillHealth();
        Find<PlayerBleedingDamagerModel>()->SetBleeding(false);
        player->SetPosition({0, 0.05f, 0});
        isHurt = false;
        return Instantiate(Assets::Current().FindTemplate(kind), {0, 0, away}, Math::FromEuler(0, 180, 0));
    }
    bool RunUntil(const std::function<bool()>& isDone)
    {
        // That is 15 seconds at 60 frames a second. The condition is asked once more after the
        // loop, so it must bear repeated calls.
        for (int frame = 0; frame < 900 && !isDone(); ++frame)
            application.RunFrame();
        return isDone();
    }

    // The surfaces are at least as near as their sampled points, so even meshes that meet can show
    // a gap above 0.
    static constexpr float touching = 0.25f; // metres between the nearest of these points
    bool isHurt = false, hasStruck = false;
};
} // namespace

TEST_F(Blows, OfCreaturesTouchThePlayerWhomTheyHurt)
{
    const GameObject& figure = player->GetTransform().Find("Figure")->GetGameObject();
    for (const char* const kind :
         {"zombie_base", "skeleton_super_lite", "skeleton_lite", "animal_wolf", "animal_boar", "animal_bear", "wolf",
          "tiger", "crab_normal", "crab_boss", "zuzado_warrior", "zuzado_boss", "troll", "stone_giant"})
        for (const float away : {3.5f, 5.5f}) // some dash from afar
        {
            const Ref<GameObject> creature = Make(kind, away);
            EXPECT_TRUE(RunUntil([&] { return isHurt; })) << kind;
            EXPECT_LT(Gap(*creature, figure), touching) << kind << " from " << away << " metres";
            DestroyNow(creature);
        }
}

TEST_F(Blows, OfAnimalsBelowARockTouchThePlayerOnIt)
{
    const GameObject& figure = player->GetTransform().Find("Figure")->GetGameObject();
    // The box is 2.6 high around y = 0 and 6 deep around z = -3, so its top is at 1.3 and its
    // front edge at z = 0.
    AddObjects(R"([{"position": [0, 0, -3], "layer": "Scenery", "BoxCollider": {"size": [4, 2.6, 6]}}])");
    for (const char* const kind : {"crab_normal", "animal_wolf", "animal_boar", "animal_bear"})
    {
        const Ref<GameObject> creature = Make(kind, 3);
        // This has to follow Make(), which puts the player back on the ground. The new place is
        // just above the rock and 0.3 behind its edge, within reach from below.
        player->SetPosition({0, 1.35f, -0.3f});
        EXPECT_TRUE(RunUntil([&] { return isHurt; })) << kind;
        EXPECT_LT(Gap(*creature, figure), touching) << kind;
        DestroyNow(creature);
    }
}

TEST_F(Blows, OfThePlayerSpareWhomTheBladeDoesNotPass)
{
    Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem("weapon_knife_stone").Id, 1);
    Tap(Key::Digit2);
    for (const auto& [heading, isStruck] : {std::pair(-45.0f, false), {15.0f, true}, {45.0f, false}})
    {
        const Ref<GameObject> foe = Make("zombie_base", 1.4f), neighbour = Make("zombie_base", 0);
        // Make() put the neighbour on the player's own spot, and it is moved before a frame runs.
        // At 45 degrees it ends up 0.92 to the side and 0.92 ahead, at 15 degrees 0.34 and 1.26.
        neighbour->GetTransform().SetPosition(Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1.3f));
        for (const Ref<GameObject>& zombie : {foe, neighbour})
        {
            // Without mind and agent the zombies keep their places, so that only the angle decides
            // who is struck.
            zombie->GetTransform().Find("Mind")->GetGameObject().SetActive(false);
            zombie->GetComponent<NavMeshAgent>()->SetEnabled(false);
        }
        application.Run(0.6);
        Click();
        application.Run(0.6);
        const auto isHurt = [](const GameObject& zombie)
        {
            const auto health = zombie.GetComponent<EnemyHealthModel>();
            return health->Health() < health->HealthMax();
        };
        EXPECT_TRUE(isHurt(*foe));
        EXPECT_EQ(isHurt(*neighbour), isStruck) << "at " << heading << " degrees";
        DestroyNow(foe);
        DestroyNow(neighbour);
    }
}

TEST_F(Blows, OfCreaturesMissWhoeverStepsAsideInTime)
{
    for (const char* const kind :
         {"zombie_base", "skeleton_lite", "animal_wolf", "animal_bear", "crab_normal", "zuzado_warrior", "zuzado_boss",
          "troll", "stone_giant"})
        for (const float aside : {0.0f, 1.4f, -1.4f})
        {
            const Ref<GameObject> creature = Make(kind, 5);
            const auto animator = creature->GetComponentInChildren<Animator>();
            // The next state is the one being blended in, so this catches the attack at its very
            // start.
            ASSERT_TRUE(RunUntil([&] { return animator->GetNextState(0).IsName("Attack"); })) << kind;
            application.Run(0.3); // to see it coming
            player->SetPosition(Place() + creature->GetTransform().Right() * aside);
            application.Run(0.45);
            // The pass with 0 metres is the control: the same blow must hit a player who stays, or
            // a miss would prove nothing.
            EXPECT_EQ(isHurt, aside == 0) << kind << ", " << aside << " metres aside";
            DestroyNow(creature);
        }
}

TEST_F(Blows, OfAFullBarrelSpareWhoeverBacksOffWhenItsCarrierStops)
{
    for (const bool backsOff : {false, true})
    {
        const Ref<GameObject> creature = Make("skeleton_kamikadze", 14);
        const auto animator = creature->GetComponentInChildren<Animator>();
        const Ref<Transform> fuse = creature->GetTransform().Find("Model/Figure/Hips/Torso/Barrel/Look/Fuse");
        EXPECT_FALSE(fuse->GetGameObject().IsActiveInHierarchy());
        ASSERT_TRUE(RunUntil([&] { return fuse->GetGameObject().IsActiveInHierarchy(); }));
        // It starts 14 metres away, so the fuse has to burn before it has come 3 metres nearer.
        EXPECT_GT(Math::Distance(creature->GetTransform().Position(), Place()), 11) << "it is seen and heard in time";
        EXPECT_TRUE(fuse->GetComponent<Light>()) << "also by night, and behind the player";
        ASSERT_TRUE(RunUntil([&] { return animator->GetNextState(0).IsName("Attack"); }));
        application.Run(0.5); // to see it coming
        if (backsOff)
            Press(Key::S);
        // The creature is checked first because the fuse is a part of it and mustn't be used once
        // it is gone.
        EXPECT_TRUE(RunUntil([&] { return !creature || !fuse->GetGameObject().IsActiveInHierarchy(); }));
        Release(Key::S);
        EXPECT_EQ(isHurt, !backsOff);
        if (creature)
            DestroyNow(creature);
        application.Run(1);
    }
}

TEST_F(Blows, OfThePlayerTouchWhatTheyHit)
{
    const auto held = player->GetGameObject().GetComponentInChildren<SimpleWeaponPresenter>();
    for (const char* const weapon :
         {"weapon_knife_stone", "tool_hatchet", "weapon_mace_bone", "weapon_sword_saber", "weapon_spear_stone"})
    {
        Find<HotBarModel>()->ItemsContainer().SetCell(1, Find<ItemsDB>()->GetItem(weapon).Id, 1);
        Tap(Key::Digit2);
        int hits = 0;
        for (const char* const kind : {"zombie_base", "animal_wolf", "zuzado_boss"})
            for (float away = 1.2f; away < 4; away += 0.35f)
            {
                const Ref<GameObject> foe = Make(kind, away);
                foe->GetTransform().Find("Mind")->GetGameObject().SetActive(false);
                foe->GetComponent<NavMeshAgent>()->SetEnabled(false);
                application.Run(0.6); // until the next blow is possible
                // Cleared after the wait and just before the click, as Make() leaves this flag
                // alone.
                hasStruck = false;
                Click();
                // Single frames, so that the loop ends with the weapon where it was when it
                // struck.
                for (int frame = 0; frame < 40 && !hasStruck; ++frame)
                    application.RunFrame();
                hits += hasStruck;
                if (hasStruck)
                {
                    EXPECT_LT(Gap(*held->Presented(), *foe), touching) << weapon << ", " << kind << " at " << away;
                }
                DestroyNow(foe);
            }
        // Eight distances from 1.2 to 3.65 metres and three kinds make at least 24 swings. From 7
        // to 19 of them must strike: too few would leave Gap() little to measure, too many would
        // mean that distance hardly matters.
        EXPECT_GT(hits, 6) << weapon;
        EXPECT_LT(hits, 20) << weapon;
    }
}
