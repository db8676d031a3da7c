/*
 * Checks how figures look and move: the flash and sound of a hit, the jolt of the head, feet that
 * hold the ground, a recoil that ends where it began, and outfits. The tests place templates in
 * the scene, advance it in small steps and read back transforms, materials, played sounds or the
 * log. Where a creature's own will would disturb a measurement, its navigation, behaviour tree or
 * Mind object is switched off first, so that the test alone moves it.
 */
#include "control/combat/IDamageable.h"
#include "control/ControlTest.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "creatures/Outfit.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/behaviour_tree/BehaviourTree.h"
#include "engine/math/Math.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "vitals/death/PlayerProfileModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class Figures : public ControlTest
{
protected:
    // Whether the object is shown in the colour of a hit. That applies to all of its meshes or to none.
    static bool IsLit(const Ref<GameObject>& object)
    {
        const Ref<Material> flash = Assets::Current().Find<Material>("Glow/Hit");
        // Materials are compared by identity, so a renderer counts only while it shares the flash
        // asset itself, not a copy in the same colour.
        return std::ranges::any_of(
            object->GetComponentsInChildren<MeshRenderer>(),
            [&](const auto& renderer) { return renderer->SharedMaterial() == flash; });
    }
};
} // namespace

TEST_F(Figures, EachBlowIsSeenAndHeard)
{
    const auto hitTwice = [this](const Ref<GameObject>& thing)
    {
        thing->GetTransform().SetPosition({20, 0, 20}); // out of the player's way
        application.Run(0.5);
        for (int blow = 1; blow <= 2; ++blow)
        {
            SCOPED_TRACE(thing->Name() + ", blow " + std::to_string(blow));
            EXPECT_FALSE(IsLit(thing));
            // The length of the list is compared, so a blow has to add a sound even while earlier
            // ones are still listed.
            const std::size_t heard = Audio::Current().Sounds().size();
            thing->GetComponentInChildren<IDamageable>()->Damage(2, player->GetGameObject());
            EXPECT_GT(Audio::Current().Sounds().size(), heard);
            application.RunFrame();
            EXPECT_TRUE(IsLit(thing));
            // Long enough for the flash to end, which the first check of the second blow demands.
            application.Run(0.5);
        }
        DestroyNow(thing);
    };
    for (const char* const name : {"zombie_base", "skeleton_lite", "wolf", "crab_normal", "stone_giant", "animal_boar"})
        hitTwice(Ref<GameObject>(Instantiate(Assets::Current().FindTemplate(name))));
    for (const auto id : {WorldObjectID::loot_container_barrel, WorldObjectID::brokable_door})
        hitTwice(Ref<GameObject>(Find<WorldObjectCreator>()->Create(id, {}, {1, 0, 0, 0}).GetGameObject()));
}

namespace
{
// How fast a creature's feet move while they are on the ground, as a share of how fast they would on legs that don't
// step.
float Slide(GameObject& creature, float speed, float turn)
{
    std::vector<Ref<MeshRenderer>> feet;
    for (const auto& skin : creature.GetComponentsInChildren<MeshRenderer>())
        if (const std::string name = skin->Name(); name == "Foot" || name == "Tip" || name == "Shin")
            feet.push_back(skin);
    // A shin with a foot below it isn't what touches the ground, so it is dropped. Shins without a
    // foot stay and count as the end of their leg.
    std::erase_if(feet, [](const auto& skin) { return skin->GetTransform().Find("Foot"); });
    const auto sole = [](const MeshRenderer& skin)
    {
        // The middle of the underside of the mesh's own box, carried into the world, so the point
        // stays fixed to the foot however the leg is turned.
        const Bounds bounds = skin.LocalBounds();
        return skin.GetTransform().TransformPoint(bounds.center - Vector3(0, bounds.extents.y, 0));
    };
    constexpr float frame = 1.0f / 60;
    Transform& body = creature.GetTransform();
    // On a straight path the four seconds lead from twice the speed before the origin to as far
    // behind it: at 5.2 metres a second from -10.4 to 10.4.
    body.SetPosition({3, 0, speed * -2}); // far figures move their joints less often
    std::vector<Vector3> soles(feet.size());
    float slid = 0, carried = 0;
    for (float time = 0; time < 4; time += frame)
    {
        body.SetRotation(Math::FromEuler(0, turn * time, 0));
        body.SetPosition(body.Position() + body.Forward() * (speed * frame));
        Application::Current().RunFrame(frame);
        std::size_t lowest = 0;
        const std::vector<Vector3> before = soles;
        // The lowest sole is taken for the one that bears the weight. The comparison is always
        // with a position of this frame, since lowest is either the current index or one already
        // passed.
        for (std::size_t i = 0; i < feet.size(); ++i)
            if ((soles[i] = sole(*feet[i])).y < soles[lowest].y)
                lowest = i;
        const float standing = 0.045f * feet[lowest]->GetTransform().LossyScale().y; // metres above the ground
        // The first second is left out because the gait is still starting, and at the very first
        // frame there is no earlier position to compare with. Frames in which even the lowest foot
        // is in the air, as in a gallop, say nothing about sliding.
        if (time < 1 || soles[lowest].y > standing)
            continue;
        const Vector3 way = soles[lowest] - before[lowest], arm = soles[lowest] - body.Position();
        slid += std::hypot(way.x, way.z);
        // A leg that doesn't step would be dragged along by the speed of the body and by its turn,
        // which grows with the distance from the middle. At 1 metre a second without a turn that
        // is 1/60 metre a frame; at 300 degrees a second and 0.2 metres out it is about 1.05
        // metres a second.
        carried += std::hypot(speed, glm::radians(turn) * std::hypot(arm.x, arm.z)) * frame;
    }
    // 0 means that feet stay put, 1 that they are dragged along stiffly. If no frame was counted
    // the result is 0 / 0, and a check for "less than" fails on that too.
    return slid / carried;
}
} // namespace

TEST_F(Figures, NobodyJumpsBackOutOfABlow)
{
    struct Case
    {
        const char* creature;
        bool isKilled; // else the player sees the rest of the blow from afar, where figures aren't posed in each frame
    };
    for (const Case& test :
         {Case{"zombie_base", true}, {"zombie_base", false}, {"animal_wolf", true}, {"animal_wolf", false}})
    {
        SCOPED_TRACE(std::string(test.creature) + (test.isKilled ? ", killed" : ", from afar"));
        const Ref<GameObject> creature = Instantiate(Assets::Current().FindTemplate(test.creature));
        creature->GetTransform().SetPosition(Place() + Vector3(0, 0, 4));
        const Ref<Transform> figure = creature->GetTransform().Find("Model/Figure");
        // How far the figure has moved level with the ground from its rest position below the
        // model; height is masked out.
        const auto step = [&] { return glm::length(figure->LocalPosition() * Vector3(1, 0, 1)); };
        float last = 0;
        // Goes on while the step is short or still growing. With 0.14, 0.2, 0.25 and 0.24 in turn
        // it ends at 0.24, the first frame on the way back. After 1200 frames it gives up, and the
        // assertion below reports a step that was never reached.
        for (int i = 0; i < 1200 && (step() < 0.15f || step() >= last); ++i) // until it begins to step back
        {
            last = step();
            // The player has to outlast the blows for as long as the wait takes.
            Find<PlayerHealthModel>()->RefillHealth();
            application.RunFrame();
        }
        ASSERT_GE(step(), 0.15f);
        if (test.isKilled)
            creature->GetComponent<IDamageable>()->Damage(1000, player->GetGameObject());
        else
            player->SetPosition(Place() + Vector3(0, 0, -32));
        last = step();
        for (int i = 0; i < 90; ++i)
        {
            application.RunFrame();
            // The limit is for a single frame: a figure that was put back at once from 0.15 or
            // more would break it, while a smooth return over the 90 frames passes and has to end
            // at exactly 0.
            EXPECT_LT(std::abs(step() - last), 0.12f) << i;
            last = step();
        }
        EXPECT_EQ(last, 0);
        // Undoes the move by -32, so that the next creature starts from the same place.
        if (!test.isKilled)
            player->SetPosition(Place() + Vector3(0, 0, 32));
        DestroyNow(creature);
    }
}

TEST_F(Figures, FeetStayWhereTheyAreSetDown)
{
    struct Case
    {
        const char* kind;
        float walk, run; // metres a second
        float turn;      // degrees a second
    };
    for (const Case& test :
         {Case{"animal_boar", 1, 5.2f, 280}, Case{"deer", 1.2f, 7, 160}, Case{"bear", 1.2f, 4.8f, 160},
          Case{"rabbit", 1.2f, 6, 160}, Case{"animal_chicken", 0.6f, 5.6f, 300}, Case{"crab_normal", 1.2f, 2.8f, 300},
          Case{"zombie_base", 1, 3.6f, 280}, Case{"zuzado_warrior", 1.2f, 4.4f, 300}, Case{"troll", 1.2f, 3.5f, 120},
          Case{"Villager", 1.3f, 1.3f, 300}})
    {
        // Made inactive so that the parts which steer it are switched off before they ever run.
        // The agent is required of each kind listed; the tree and the Mind object are optional.
        GameObject& creature = InstantiateInactive(Assets::Current().FindTemplate(test.kind));
        creature.GetComponent<NavMeshAgent>()->SetEnabled(false);
        if (const auto tree = creature.GetComponent<BehaviourTree>())
            tree->SetEnabled(false);
        if (const auto mind = creature.GetTransform().Find("Mind"))
            mind->GetGameObject().SetActive(false);
        creature.SetActive(true);
        EXPECT_LT(Slide(creature, test.walk, 0), 0.5f) << test.kind << " walks";
        EXPECT_LT(Slide(creature, test.run, 0), 0.5f) << test.kind << " runs";
        EXPECT_LT(Slide(creature, 0, test.turn), 0.5f) << test.kind << " turns";
        // A bend of 50 degrees a second adds sideways motion to the run, hence the wider limit.
        EXPECT_LT(Slide(creature, test.run, 50), 0.6f) << test.kind << " runs round a bend";
        DestroyNow(creature);
    }
}

// Also the heavy, whom a blow doesn't interrupt.
TEST_F(Figures, EachBlowJoltsTheHead)
{
    for (const char* const kind :
         {"zombie_base", "troll", "stone_giant", "wolf", "bear", "animal_boar", "animal_chicken", "skeleton_lite"})
    {
        GameObject& creature = Instantiate(Assets::Current().FindTemplate(kind), {0, 0, 9}, {1, 0, 0, 0});
        application.Run(3); // some rise out of the ground first
        const Transform& figure = *creature.GetTransform().Find("Model/Figure");
        // The listed kinds have one of two skeletons, and the head hangs at a different path in
        // each.
        Ref<Transform> head = figure.Find("Hips/Torso/Head");
        if (!head)
            head = figure.Find("Body/Neck/Head");
        // Measured relative to the figure, so a creature that merely turns round as a whole
        // doesn't count as jolted.
        const auto look = [&] { return figure.InverseTransformDirection(head->Forward()); };
        const Vector3 before = look();
        creature.GetComponentInChildren<IDamageable>()->Damage(1, {});
        application.Run(0.08);
        EXPECT_GT(Math::Angle(before, look()), 10) << kind;
        DestroyNow(creature);
    }
}

TEST_F(Figures, ACreatureStaysWhereItIsHowOftenItIsStruck)
{
    for (const char* const kind : {"animal_wolf", "animal_bear", "crab_normal", "animal_chicken", "zombie_base"})
    {
        GameObject& creature = Instantiate(Assets::Current().FindTemplate(kind), {0, 0, 9}, {1, 0, 0, 0});
        creature.GetTransform().Find("Mind")->GetGameObject().SetActive(false);
        if (const auto tree = creature.GetComponent<BehaviourTree>())
            tree->SetEnabled(false);
        // The topmost joint of the figure. Its position relative to its parent shows a shift of
        // the pose, not a walk of the creature.
        const Transform& body = *creature.GetTransform().Find("Model/Figure")->Child(0);
        application.Run(1);
        const Vector3 before = body.LocalPosition();
        // A recoil that took the pushed pose for its new rest would add up over six blows, to more
        // than the 3 centimetres allowed.
        for (int blow = 0; blow < 6; ++blow)
        {
            creature.GetComponentInChildren<IHealth>()->AdjustHealth(-0.5f);
            application.Run(0.4);
        }
        EXPECT_LT(Math::Distance(body.LocalPosition(), before), 0.03f) << kind;
        DestroyNow(creature);
    }
}

TEST_F(Figures, ACreatureThatAppearsHurtDoesntFlash)
{
    // It starts with 60 percent of its health, and this first drop below the maximum mustn't be
    // taken for a blow.
    const Ref<GameObject> lair =
        AddObjects(
            R"([{"name": "Lair", "position": [20, 0, 20], "StageEnemy": {"enemyID": "wolf", "healthShare": 0.6}}])")
            .front();
    application.RunFrame();
    EXPECT_FALSE(IsLit(lair));
}

TEST_F(Figures, AVillagerDoesntFlashWhenTheHouseIsHit)
{
    for (const char* const kind : {"Tools", "WatchTower"})
    {
        const auto house = AddObjects(
                               std::string(R"([{"position": [20, 0, 20], "template": ")") + kind +
                               R"(", "HouseBuilding": {"data": {"level": 1}}}])")
                               .front();
        application.Run(0.5);
        house->GetComponent<IDamageable>()->Damage(2, player->GetGameObject());
        application.RunFrame();
        // The search covers everything below the house, so one lit villager in it would fail the
        // test.
        EXPECT_FALSE(IsLit(house)) << kind;
        DestroyNow(house);
    }
}

TEST_F(Figures, ThePlayerLooksAsChosenAlsoTheNextTime)
{
    const auto head = [this]
    {
        // Looked up anew at each call, because the player found before Restart belongs to the
        // scene that has ended.
        player = Find<Sundrift::PlayerEventHandler>();
        return player->GetTransform().Find("Figure/Hips/Torso/Head")->GetComponent<MeshRenderer>()->GetMesh()->Name();
    };
    EXPECT_EQ(head(), "CastawayManHead");
    Find<PlayerProfileModel>()->SetPlayerGender(false);
    EXPECT_EQ(head(), "CastawayWomanHead");
    application.Run(60); // until the autosave
    Restart();
    EXPECT_EQ(head(), "CastawayWomanHead");
}

TEST_F(Figures, OutfitsFitTheirWearers)
{
    // Earlier messages mustn't count, since the test passes on the absence of one.
    log.Clear();
    for (const char* const folder : {"creatures/figures", "creatures/rigs", "village"})
        for (const auto& file :
             std::filesystem::directory_iterator(PROJECT_FOLDER "/data/templates/" + std::string(folder)))
        {
            if (!file.is_regular_file())
                continue;
            const Ref<GameObject> made = Assets::Current().FindTemplate(file.path().stem().string());
            // Instantiating is enough to have the outfit put on, and a misfit is then logged. The
            // argument true also finds outfits on parts that are inactive.
            if (made->GetComponentInChildren<FigureOutfit>(true))
                DestroyNow(Ref<GameObject>(Instantiate(made)));
        }
    EXPECT_FALSE(log.Contains("can't wear"));
}
