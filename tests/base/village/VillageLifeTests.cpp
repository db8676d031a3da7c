/*
 * Tests what happens around houses as time passes: villagers going about their tasks, benches,
 * fires and ruins, the player reaching and using a house, the dock, the crew and the count of
 * enemies. Many tests are sweeps: HouseKinds reads the templates from disk, Settle places a house
 * for a kind and level, SetHour picks day or night, application.Run or RunFrame plays the time,
 * and the outcome is measured in world space. A new house template in a folder that is read is
 * therefore tested without a change here.
 */
#include "base/attacks/VillageAttackModel.h"
#include "base/building/BuildingHealthModel.h"
#include "base/building/ConstructionTest.h"
#include "base/shelter/ShelterAttackModeModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "base/village/crew/Crew.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "base/village/HouseBuilding.h"
#include "base/village/workers/NPCTask.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/CursorViews.h"
#include "control/input/KeyHint.h"
#include "control/look/RaycastData.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/craft/CraftViewModel.h"
#include "engine/animation/Animator.h"
#include "engine/camera/VirtualCamera.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Mesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/text/Format.h"
#include "game/ScriptedHands.h"
#include "persistence/StorageModel.h"
#include "story/quests/data/EnemiesAttackConfig.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/views/ViewsSystem.h"
#include "world/activators/ColliderTriggerModel.h"
#include "world/time/GameTimeModel.h"

#include <glm/gtx/intersect.hpp>

using namespace Game;
using namespace Game::Models;

// Names an hour of the second day, since 24 hours are added: hour 12 gives 36/24, one and a half
// days. The product comes first because 36 / 24 in whole numbers would be 1 and lose the hour.
// Going from 23 to 12 sets the time back within that day.
static void SetHour(int hour)
{
    const auto time = Core::Model<GameTimeModel>();
    time->SetEnviroTicks(time->DayDurationTicks() * (24 + hour) / 24);
}

class WholeVillage : public ConstructionTest
{
protected:
    // All kinds of houses whose templates are in this folder.
    static std::vector<std::string> HouseKinds(const std::string& folder)
    {
        // Subfolders, the template House and templates without a HouseBuilding are skipped. The
        // directory lists its files in no fixed order, so a kind can stand at a different place on
        // another machine.
        std::vector<std::string> kinds;
        for (const auto& file : std::filesystem::directory_iterator(PROJECT_FOLDER "/data/templates/" + folder))
            if (const std::string kind = file.path().stem().string();
                file.is_regular_file() && kind != "House" &&
                Assets::Current().FindTemplate(kind)->GetComponent<HouseBuilding>())
                kinds.push_back(kind);
        EXPECT_FALSE(kinds.empty());
        return kinds;
    }
    // The growing count gives each house its own records, even when a test settles the same kind
    // many times. It is raised before its value is used, so the first house is house1.
    Ref<GameObject> Settle(const std::string& kind, int level, const Vector3& position = {}, int heading = 0)
    {
        const Ref<GameObject> house =
            AddObjects(Text::Format(
                           R"([{{"template": "{0}", "HouseBuilding": {{"data": {{"_uuid": "house{1}", "level": {2}}}}},
                        "BuildingHealthModel": {{"_data": {{"_uuid": "health{1}"}}}}}}])",
                           kind, ++_count, level))
                .front();
        house->GetTransform().SetPositionAndRotation(position, Math::FromEuler(0, float(heading), 0));
        house->GetComponent<HouseBuilding>()->UUIDInitialize();
        return house;
    }

private:
    int _count = 0;
};

// The smith takes the hammer from the rack to the anvil, puts it back for the fire, and starts
// over. At night he sits on the bench with his navigation agent switched off, and it is on again
// after he has stood up.
TEST_F(ConstructionTest, AVillagerGoesFromOnePlaceOfWorkToTheNext)
{
    const auto group = AddObjects(R"([{"template": "Smith", "position": [10, 0, 10]}])").front();
    const auto villager = group->GetTransform().Find("Villager");
    const auto isAt = [&](std::string_view place)
    { return glm::distance(villager->Position(), group->GetTransform().Find(place)->Position()) < 0.05f; };
    const auto isPlaying = [&](const char* state)
    { return villager->GetGameObject().GetComponentInChildren<Animator>()->GetCurrentState().IsName(state); };
    // Polls in steps of 0.1 s and stops as soon as the condition holds, so generous limits cost no
    // time when all goes well. The last call tells success from a limit that ran out.
    const auto waitFor = [&](const auto& condition, double seconds)
    {
        for (double time = 0; time < seconds && !condition(); time += 0.1)
            application.Run(0.1);
        return condition();
    };
    const Transform& hammer = *group->GetTransform().Find("Rack/Hammer");

    SetHour(12);
    EXPECT_TRUE(waitFor([&] { return isAt("Anvil") && isPlaying("Hammer"); }, 15));
    EXPECT_EQ(hammer.Parent()->Name(), "Grip");
    EXPECT_TRUE(waitFor([&] { return isAt("Fire") && isPlaying("Stir"); }, 20));
    EXPECT_EQ(hammer.Parent()->Name(), "Rack");
    EXPECT_TRUE(waitFor([&] { return isAt("Anvil"); }, 20)); // the tasks start over

    SetHour(23);
    EXPECT_TRUE(waitFor([&] { return isAt("Rest") && isPlaying("Sit"); }, 30));
    application.Run(60);
    EXPECT_TRUE(isAt("Rest"));
    EXPECT_FALSE(villager->GetComponent<NavMeshAgent>()->IsEnabled());
    SetHour(12);
    EXPECT_TRUE(waitFor([&] { return !isAt("Rest"); }, 3));
    application.Run(0.3); // until the villager has stepped off the bench
    EXPECT_TRUE(villager->GetComponent<NavMeshAgent>()->IsEnabled());
}

// While the anvil can't be reached, the villager has to tend the fire instead of standing still or
// gliding to the roof. Once the anvil is on the ground again, he has to find his way to it.
TEST_F(ConstructionTest, AVillagerDoesHisOtherWorkUntilThereIsAWay)
{
    const auto group = AddObjects(R"([{"template": "Smith", "position": [10, 0, 10]}])").front();
    const auto villager = group->GetTransform().Find("Villager");
    const auto anvil = group->GetTransform().Find("Anvil");
    AddObjects(R"([{"position": [30, 4, 10], "BoxCollider": {"size": [8, 8, 8]}}])");
    anvil->SetPosition({30, 8, 10}); // out of reach, on a roof
    SetHour(12);
    Vector3 last = villager->Position();
    bool wasAtFire = false;
    for (int frame = 0; frame < 2400; ++frame)
    {
        application.RunFrame();
        // At 60 frames a second, 0.3 m in a frame would be 18 m/s, far beyond a walk. Such a step
        // means that he was moved without walking.
        ASSERT_LT(glm::distance(villager->Position(), last), 0.3f) << "he slides there";
        last = villager->Position();
        wasAtFire |= glm::distance(last, group->GetTransform().Find("Fire")->Position()) < 0.05f;
    }
    EXPECT_TRUE(wasAtFire);
    anvil->SetPosition({14, 0, 10});
    for (int second = 0; second < 30 && glm::distance(villager->Position(), anvil->Position()) > 0.05f; ++second)
        application.Run(1);
    EXPECT_LT(glm::distance(villager->Position(), anvil->Position()), 0.05f);
}

// On a slope, the things in front of a house stand on the ground both uphill and downhill of it.
TEST_F(WholeVillage, HasItsBenchesOnTheGroundAfterAMoveAndARestart)
{
    constexpr float rise = 0.18f;
    // Returns how many things it checked, so that later passes also notice if some have gone
    // missing. The height has to fit the slope at the thing's own z: at z = 10 it is 0.18 * 10 =
    // 1.8.
    const auto expectOnGround = [&]
    {
        int things = 0;
        for (const auto& component : SceneManager::Current().FindObjectsOfType<Component>())
        {
            if (Types::NameOf(*component) != "Game::OnGround")
                continue;
            const Transform& place = component->GetTransform();
            EXPECT_NEAR(place.Position().y, rise * place.Position().z, 0.02f)
                << place.Name() << " of " << place.Parent()->Name();
            ++things;
        }
        return things;
    };
    SetUpGround(rise);
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    std::vector<Ref<GameObject>> houses;
    for (const std::string& kind : HouseKinds("building/parts"))
        for (const int level : {1, 2, 3})
            for (const float heading : {0.0f, 90.0f, 180.0f})
            {
                const auto count = static_cast<float>(houses.size());
                // Nine houses to a row, 18 m apart. With a count of 10, x is 1 * 18 - 80 = -62 and
                // z is 1 * 18 - 60 = -42, where the slope is at 0.18 * -42 = -7.56.
                const Vector3 place(std::fmod(count, 9) * 18 - 80, 0, std::floor(count / 9) * 18 - 60);
                WorldObjectID id{};
                ASSERT_TRUE(ParseEnum(kind, id));
                // The creator is used instead of Settle because these houses have to come back
                // from the save after the restart, where nothing places them again. The name of
                // each template must therefore be a WorldObjectID, too.
                houses.emplace_back(
                    Find<WorldObjectCreator>()
                        ->Create(id, place + Vector3(0, rise * place.z, 0), Math::FromEuler(0, heading, 0))
                        .GetGameObject());
                for (int i = 0; i < level; ++i)
                {
                    houses.back()->GetComponent<HouseBuilding>()->StartBuildingProcess(false);
                    houses.back()->GetComponent<HouseBuilding>()->CompleteBuildingProcess();
                }
            }
    application.Run(0.2);
    const int things = expectOnGround();
    EXPECT_GT(things, 100);

    for (const Ref<GameObject>& house : houses)
    {
        house->SetActive(false); // moving a house in building mode also switches it off
        // 9 m further in z means 9 * 0.18 = 1.62 m more in y. The half turn brings what stood
        // uphill to the downhill side, so heights kept from before would be wrong on both sides.
        house->GetTransform().SetPosition(house->GetTransform().Position() + Vector3(0, 9 * rise, 9));
        house->GetTransform().Rotate(Math::Up, 180);
        house->SetActive(true);
    }
    application.Run(0.2);
    EXPECT_EQ(expectOnGround(), things);

    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    SetUpGround(rise);
    Find<PlayerScenesModel>()->EnvironmentLoaded();
    application.Run(0.2);
    EXPECT_EQ(expectOnGround(), things);
}

// The player stands at x = 2.4 in the ruin when full health brings the walls back. He has to end
// up more than 1.2 m from x = 2.2, which means below 1.0 or above 3.4.
TEST_F(WholeVillage, CatchesNobodyInTheHullThatIsRepairedAroundHim)
{
    for (const int level : {2, 3})
    {
        const Ref<GameObject> shipyard = Settle("Shipyard", level);
        const auto health = shipyard->GetComponent<BuildingHealthModel>();
        health->SetHealth(0);
        player->SetPosition({2.4f, 0.5f, 0});
        application.Run(1);
        health->SetHealth(health->HealthMax());
        application.Run(2);
        EXPECT_GT(std::abs(player->GetTransform().Position().x - 2.2f), 1.2f) << level;
        DestroyNow(shipyard);
    }
}

// Checks the villagers of all houses at each level, including the houses that players stake out.
TEST_F(WholeVillage, GetsToItsWorkByDayAndToItsBenchesByNight)
{
    struct Place
    {
        Ref<Transform> villager, task;
        std::string name;
    };
    std::vector<Place> places;
    int count = 0;
    for (const char* const folder : {"village", "building/parts"})
        for (const std::string& kind : HouseKinds(folder))
            for (const int level : {1, 2, 3})
                for (const int heading : {30, 60})
                {
                    const Vector3 position(float(count % 20 * 18 - 180), 0, float(count / 20 * 18 - 180));
                    ++count;
                    // Each task is paired with the villager beside it under the same parent. Tasks
                    // for day and night go into one list.
                    for (const auto& task :
                         Settle(kind, level, position, heading)->GetComponentsInChildren<AI::Arborix::NPCTask>())
                        places.push_back(
                            {task->GetTransform().Parent()->Find("Villager"), task->GetTransform(),
                             Text::Format(
                                 "{0} {1} at {2} degrees: {3}", kind, level, heading, task->GetGameObject().Name())});
                }
    ASSERT_GT(places.size(), 250u);

    SetHour(23);
    application.Run(11); // they are still on their way to the benches when the morning comes
    for (const int hour : {12, 23})
    {
        SetHour(hour);
        // A pair is struck off once the villager has been seen within 5 cm of the task. Each hour
        // gets up to 300 * 0.25 = 75 s, less if the list empties early. Work is reached at noon
        // and benches at night; what is left after both is a failure.
        for (int tries = 0; tries < 300 && !places.empty(); ++tries)
        {
            application.Run(0.25);
            std::erase_if(
                places, [](const Place& place)
                { return Math::Distance(place.villager->Position(), place.task->Position()) < 0.05f; });
        }
    }
    for (const Place& place : places)
        ADD_FAILURE() << "nobody gets to " << place.name;
}

// Checks each villager at each level of the house. Things without colliders count, too; tools must strike something.
TEST_F(WholeVillage, WalksRoundThingsAndDoesntWorkInTheAir)
{
    struct Edge
    {
        Vector3 from, to;
    };
    struct Worker
    {
        std::string name;
        Ref<NavMeshAgent> agent;
        std::vector<Edge> things;
        std::set<std::string> idle; // tools that haven't struck anything yet
        float closest = 9;
        Vector3 closestAt;
    };
    const std::set<std::string> tools{"Broom", "Hammer", "Ladle", "Poker", "Saw"};
    std::vector<Worker> workers;
    int count = 0;
    for (const std::string& kind : HouseKinds("village"))
        for (const int level : {1, 2, 3})
        {
            const Ref<GameObject> house =
                Settle(kind, level, {float(count % 6 * 30 - 80), 0, float(count / 6 * 30 - 80)});
            ++count;
            const auto agent = house->GetComponentInChildren<NavMeshAgent>();
            if (!agent)
                continue;
            Worker& worker = workers.emplace_back(Worker{kind + " " + std::to_string(level), agent});
            for (const auto& renderer : house->GetComponentsInChildren<MeshRenderer>())
            {
                const Transform& place = renderer->GetTransform();
                if (!renderer->GetMesh() || place.IsChildOf(agent->GetTransform()))
                    continue;
                if (tools.contains(place.Name()))
                {
                    worker.idle.insert(place.Name());
                    continue;
                }
                const Render::MeshData& mesh = renderer->GetMesh()->Data();
                // Joins each corner to the next one of its triangle, and the third back to the
                // first: indices 3, 4 and 5 give 3-4, 4-5 and 5-3, not 5-6.
                for (std::size_t i = 0; i < mesh.indices.size(); ++i)
                {
                    const Vector3 from = place.TransformPoint(mesh.positions[mesh.indices[i]]),
                                  to = place.TransformPoint(mesh.positions[mesh.indices[i % 3 == 2 ? i - 2 : i + 1]]);
                    // Keeps the sides that reach into the heights between 0.5 and 1.6 m. A side
                    // from 0 to 2 counts, though both its ends are outside; a doorstep or a high
                    // beam doesn't.
                    if (std::max(from.y, to.y) > 0.5f && std::min(from.y, to.y) < 1.6f)
                        worker.things.push_back({from, to});
                }
            }
        }
    ASSERT_GT(workers.size(), 20u);
    SetHour(12);
    for (int frame = 0; frame < 3600; ++frame)
    {
        application.RunFrame();
        for (Worker& worker : workers)
        {
            const Vector3 place = worker.agent->GetTransform().Position();
            // Distances are taken every sixth frame, as this goes through the sides of many
            // meshes. While the agent is off, as on a bench, the villager may well touch things,
            // so that time doesn't count.
            if (worker.agent->IsEnabled() && frame % 6 == 0)
                for (const Edge& edge : worker.things)
                {
                    const Vector2 from(edge.from.x, edge.from.z), way(edge.to.x - from.x, edge.to.z - from.y),
                        to = Vector2(place.x, place.z) - from;
                    // Finds the nearest point of the side, seen from above. For a side from (0, 0)
                    // to (2, 0) and a villager at (3, 1), the share is 6 / 4 = 1.5, cut to 1, and
                    // the distance to that end is 1.41. An upright side shrinks to a point; the
                    // small divisor prevents a division by zero.
                    const float share = Math::Clamp01(glm::dot(to, way) / std::max(glm::dot(way, way), 1e-6f));
                    if (const float away = glm::length(to - way * share); away < worker.closest)
                        worker.closest = away, worker.closestAt = place;
                }
            const auto& grip = worker.agent->GetComponent<AI::Arborix::NPCContext>()->GetToolHolder(
                AI::Arborix::ToolHolderType::RightHandTool);
            if (grip->ChildCount() == 0 || !worker.idle.contains(grip->Child(0)->Name()))
                continue;
            const Transform& tool = *grip->Child(0);
            const auto& points = tool.GetComponent<MeshRenderer>()->GetMesh()->Data().positions;
            // The point farthest from the tool's own origin is taken as its striking end. If a
            // solid, visible thing is within 10 cm of it in some frame, the tool has work to do
            // and leaves the list.
            const Vector3 end = tool.TransformPoint(*std::ranges::max_element(points, {}, Math::SqrMagnitude));
            if (!Physics::OverlapSphere(end, 0.1f, Layers::Visible, Triggers::Ignore).empty())
                worker.idle.erase(tool.Name());
        }
    }
    for (const Worker& worker : workers)
    {
        EXPECT_GT(worker.closest, 0.2f) << worker.name << " walks through something at " << worker.closestAt.x << " "
                                        << worker.closestAt.z;
        EXPECT_THAT(worker.idle, testing::IsEmpty()) << worker.name;
    }
}

// Each fire of a house at a fifth of its health has to be close to the house and visible from
// outside. Both are measured with rays against the triangles of the meshes, so parts without
// colliders count, too.
TEST_F(WholeVillage, BurnsWhereThereIsSomethingToBurnAndWhereItIsSeen)
{
    for (const std::string& kind : HouseKinds("village"))
        for (int level = 1; level <= 3; ++level)
        {
            const Ref<GameObject> house = Settle(kind, level);
            application.Run(2); // until it stands there
            const auto health = house->GetComponent<BuildingHealthModel>();
            health->SetHealth(health->HealthMax() * 0.2f);
            application.Run(1); // until it no longer shakes
            const Ref<Transform> look = house->GetTransform().Find(std::to_string(level) + "/Look/Whole");
            // Gives the distance to the nearest triangle along a ray, or 100 if it meets none. The
            // direction must have length 1, or hit wouldn't be in metres. Hits behind the start
            // are left out.
            const auto distance = [&](const Vector3& from, const Vector3& way)
            {
                float least = 100;
                for (const auto& part : look->GetGameObject().GetComponentsInChildren<MeshRenderer>())
                    if (const Ref<Mesh> mesh = part->GetMesh())
                        for (std::size_t i = 0; i < mesh->Data().indices.size(); i += 3)
                        {
                            const auto corner = [&](std::size_t at) {
                                return part->GetTransform().TransformPoint(
                                    mesh->Data().positions[mesh->Data().indices[at]]);
                            };
                            Vector2 ignored;
                            float hit = 0;
                            if (glm::intersectRayTriangle(
                                    from, way, corner(i), corner(i + 1), corner(i + 2), ignored, hit) &&
                                hit > 0)
                                least = std::min(least, hit);
                        }
                return least;
            };
            const auto fires =
                house->GetTransform().Find("Damage")->GetGameObject().GetComponentsInChildren<ParticleSystem>();
            EXPECT_EQ(fires.size(), 3u);
            for (const auto& fire : fires)
            {
                SCOPED_TRACE(kind + " " + std::to_string(level) + ", " + fire->Name());
                const Vector3 place = fire->GetTransform().Position();
                // Something has to be within 30 cm below the fire or behind it, so it may burn on
                // a roof as well as at a wall.
                EXPECT_LT(std::min(distance(place, -Math::Up), distance(place, -Math::Forward)), 0.3f)
                    << "it hangs in the air";
                float free = 0;
                // Tries eight headings, tilted by 20 degrees, and one clear view is enough. A ray
                // that hits nothing returns the start value 100 unchanged, which is why the exact
                // comparison below works.
                for (int degrees = 0; degrees < 360; degrees += 45)
                    free = std::max(
                        free, distance(place, Math::FromEuler(-20, static_cast<float>(degrees), 0) * Math::Forward));
                EXPECT_EQ(free, 100) << "it is hidden";
            }
            Destroy(*house);
        }
}

// At health 0 the search in the house no longer finds the villager, so he is fetched beforehand to
// be looked at later. A repair to 50 is enough to bring him back to his hammer.
TEST_F(WholeVillage, LeavesARuinUntilItIsRepaired)
{
    const Ref<GameObject> house = Settle("Tools", 1);
    const auto health = house->GetComponent<BuildingHealthModel>();
    SetHour(12);
    application.Run(1);
    const auto villager = house->GetComponentInChildren<AI::Arborix::NPCContext>();
    health->SetHealth(0);
    EXPECT_FALSE(house->GetComponentInChildren<AI::Arborix::NPCContext>());
    application.Run(1);
    health->SetHealth(50);
    application.Run(2);
    const auto& hand = villager->GetToolHolder(AI::Arborix::ToolHolderType::RightHandTool);
    ASSERT_EQ(hand->ChildCount(), 1) << "he is at work again";
    EXPECT_EQ(hand->Child(0)->Name(), "Hammer");
}

// The slope is y = 0.15 * z, so the house at z = 20 stands 3 m up. The villager moves about, so
// his height is compared with the slope at his own z.
TEST_F(WholeVillage, StandsOnTheGroundBeforeAHouseOnASlope)
{
    constexpr float rise = 0.15f;
    SetUpGround(rise);
    const auto house = Settle("construction_building_tools", 1, {0, 20 * rise, 20});
    const Transform& villager = house->GetComponentInChildren<AI::Arborix::NPCContext>()->GetTransform();
    for (int second = 0; second < 25; ++second)
    {
        application.Run(1);
        EXPECT_NEAR(villager.Position().y, villager.Position().z * rise, 0.1f) << second;
    }
}

// The player walks up to each house from all sides, as far as possible.
TEST_F(WholeVillage, AHouseCanBeUsedFromEverySide)
{
    const Ref<FreeLookCamera> camera = SceneManager::Current().FindObjectOfType<FreeLookCamera>();
    const auto isOffered = [this]
    {
        const auto look = player->RaycastData.Value();
        const auto cursor = look ? look->HitObject()->GetComponent<CursorIdentifier>() : nullptr;
        return cursor && cursor->CursorID() == CursorID::HouseBuildingCursor;
    };
    for (const std::string& kind : HouseKinds("village"))
        for (const int level : {1, 2, 3})
        {
            const Ref<GameObject> house = Settle(kind, level);
            application.Run(0.1);
            for (const int heading : {0, 90, 180, 270})
            {
                const Vector3 ahead = Math::FromEuler(0, float(heading), 0) * Math::Forward;
                player->SetPosition(-8.0f * ahead);
                camera->x.value = float(heading);
                application.Run(0.5);
                Press(Key::W);
                application.Run(0.5);
                // The position along the way runs from -8 towards 0, the middle of the house. The
                // walk ends within 1 m of it, or when a tenth of a second brings 10 cm or less, as
                // at a wall. The start value -9 lets the first round pass.
                float before = -9, now = -8;
                while (now < -1 && now > before + 0.1f) // until something stops the player
                {
                    application.Run(0.1);
                    before = std::exchange(now, glm::dot(Place(), ahead));
                }
                Release(Key::W);
                EXPECT_TRUE(isOffered()) << kind << " " << level << ", towards " << heading << " degrees, at "
                                         << Place().x << " " << Place().z;
            }
            DestroyNow(house);
        }
}

// The script finds the house by the name that it is given here. 1200 frames of 1/60 s leave the
// hands 20 s to get there and use it.
TEST_F(WholeVillage, ScriptedHandsUseAHouseToo)
{
    Settle("TownHall", 1, {0, 0, 14}, 180)->SetName("Hall");
    ScriptedHands hands("use Hall");
    for (int frame = 0; frame < 1200 && hands.Play(1 / 60.0f); ++frame)
        application.RunFrame();
    EXPECT_TRUE(Views::ViewsSystem::Instance()->IsShow(ViewConfigID::HouseBuildingConfig));
}

// What a press opens depends on the level: an unbuilt house shows its own window, a built workshop
// its crafting. Its own window is then reached with F, which also closes it.
TEST_F(ConstructionTest, AWorkshopOpensItsCraftingAndItsOwnWindow)
{
    const auto isOpen = [](ViewConfigID window) { return Views::ViewsSystem::Instance()->IsShow(window); };
    const auto house = AddObjects(R"([{"template": "Tools", "position": [0, 0, 3.8], "rotation": [0, 180, 0]}])")
                           .front()
                           ->GetComponent<HouseBuilding>();
    application.Run(0.5);
    PressPlace();
    EXPECT_TRUE(isOpen(ViewConfigID::HouseBuildingConfig)); // the house isn't built yet
    Tap(Key::Escape);
    application.Run(0.5);

    house->StartBuildingProcess(false);
    house->CompleteBuildingProcess();
    player->SetPosition({0, 0, 0.6f}); // the wall is farther away than the sign was
    application.Run(1.5);
    PressPlace();
    EXPECT_TRUE(isOpen(ViewConfigID::Craft));
    EXPECT_EQ(Find<CraftViewModel>()->CategorySelected(), CraftViewModel::CategoryID::Tools);
    Tap(Key::Escape);
    application.Run(0.5);
    EXPECT_FALSE(isOpen(ViewConfigID::HouseBuildingConfig));
    Tap(Key::F);
    application.Run(0.5);
    EXPECT_TRUE(isOpen(ViewConfigID::HouseBuildingConfig));
    EXPECT_FALSE(isOpen(ViewConfigID::Craft));
    Tap(Key::F);
    application.Run(0.5);
    EXPECT_FALSE(isOpen(ViewConfigID::HouseBuildingConfig));

    // During an attack the house can't be used.
    const auto countKeys = [this]
    {
        application.Run(0.1);
        return SceneManager::Current()
            .FindObjectOfType<Views::CursorViewExtended>()
            ->GetGameObject()
            .GetComponentsInChildren<KeyHint>()
            .size();
    };
    EXPECT_EQ(countKeys(), 2u);
    Find<VillageAttackModel>()->SetAttackModeActive(true);
    EXPECT_EQ(countKeys(), 0u);
    Find<VillageAttackModel>()->SetAttackModeActive(false);
    EXPECT_EQ(countKeys(), 2u);
}

// The dock shows a ghost while it is needed and asks for completion when the third foundation
// stands. After the cutscene the built dock is there and the foundations are gone. The tutorial
// has to be incomplete, or the dock would stand already.
TEST_F(ConstructionTest, ADockIsBuiltOfPartsAndStays)
{
    Find<TutorialModel>()->SetIsComplete(false);
    const auto dock = AddObjects(R"([{"template": "Dock", "position": [0, 0.5, 20]}])").front();
    const auto isSeen = [&](const char* part)
    { return dock->GetTransform().Find(part)->GetGameObject().IsActiveSelf(); };
    int requests = 0;
    // Answers the dock's request by completing the upgrade within the same call, and counts how
    // often it is asked. Two foundations must give no request, three a single one.
    struct Counter : Object
    {
        explicit Counter(int& count) : count(count) {}
        void Count()
        {
            ++count;
            Find<ShelterUpgradeModel>()->CompleteUpgrad(); // at once
        }
        int& count;
    };
    const auto counter = Create<Counter>(requests);
    Find<ShelterUpgradeModel>()->OnPreCompleateUpgrade.Add(counter.get(), &Counter::Count);
    EXPECT_FALSE(isSeen("Built"));
    EXPECT_FALSE(isSeen("Ghost"));

    Find<ConstructionDockModel>()->SetNeedBuildDock(true);
    EXPECT_TRUE(isSeen("Ghost"));
    application.RunFrame();
    Stand("foundation_square", {0, 0.2f, 18});
    Stand("foundation_square", {0, 0.2f, 15});
    application.Run(0.2);
    EXPECT_EQ(requests, 0);
    Stand("foundation_square", {0, 0.2f, 12});
    application.Run(0.2);
    EXPECT_EQ(requests, 1);
    EXPECT_FALSE(Find<ConstructionDockModel>()->NeedBuildDock());
    EXPECT_TRUE(isSeen("Finished"));

    application.Run(4); // until the cutscene has ended
    EXPECT_TRUE(isSeen("Built"));
    EXPECT_EQ(Standing(WorldObjectID::construction_wood_foundation_square), 0u);
    const auto& kind = *Assets::Current().FindTemplate("construction_wood_foundation_square");
    EXPECT_TRUE(kind.GetComponent<PartBehaviour>()); // the template is still there

    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    EXPECT_TRUE(Find<ConstructionDockModel>()->DockBuilded());
}

TEST_F(ConstructionTest, TheDockStandsAsSoonAsTheTutorialIsOver)
{
    Find<TutorialModel>()->SetIsComplete(false);
    AddObjects(R"([{"template": "Dock", "position": [0, 0.5, 20]}])");
    EXPECT_FALSE(Find<ConstructionDockModel>()->DockBuilded());
    Find<TutorialModel>()->CompleteTutorial();
    EXPECT_TRUE(Find<ConstructionDockModel>()->DockBuilded());
}

// Friends show up while the player is near, nothing attacks and they aren't travelling. After the
// quests are done, these conditions are switched one by one. TreeMan stays away throughout.
TEST_F(CoreScene, FriendsAreThereWhenThePlayerIsNearAndNothingAttacks)
{
    application.Run(0.1);
    const auto crew = AddObjects(R"([{"name": "Crew", "children": [
        {"name": "TreeMan"}, {"name": "Fisher"}, {"name": "Jumper"}, {"name": "Near", "ColliderTriggerModel": {}}
    ], "CrewController": {"treeMan": "./TreeMan", "fisher": "./Fisher", "jumper": "./Jumper", "colliderTriggerModel": "./Near",
        "_activatorLayer": ["Water"]}},
        {"name": "Feet", "layer": "Water", "SphereCollider": {}}, {"name": "Bird", "SphereCollider": {}}])");
    const auto there = [&]
    {
        std::string names;
        for (const char* const name : {"Fisher", "Jumper", "TreeMan"})
            if (crew[0]->GetTransform().Find(name)->GetGameObject().IsActiveSelf())
                names += std::string(name) + " ";
        return names;
    };
    const auto quest = [](const char* name) { return Assets::Current().Find<QuestSystem::Data::QuestData>(name); };
    Find<SideQuestsModel>()->CompleateQuest(quest("SideQuests/RealFish"));
    Find<SideQuestsModel>()->CompleateQuest(quest("SideQuests/Rescue"));
    EXPECT_EQ(there(), "");
    // The trigger is called directly, without physics. Bird isn't on Water, the layer named in
    // _activatorLayer, and must not count; Feet is on it and does.
    ColliderTriggerModel& near = *crew[0]->GetTransform().Find("Near")->GetComponent<ColliderTriggerModel>();
    near.OnTriggerEnter(*crew[2]->GetComponent<Collider>());
    EXPECT_EQ(there(), "");
    near.OnTriggerEnter(*crew[1]->GetComponent<Collider>());
    EXPECT_EQ(there(), "Fisher Jumper ");

    Find<ShelterAttackModeModel>()->SetAttackModeActive(true);
    EXPECT_EQ(there(), "");
    Find<ShelterAttackModeModel>()->SetAttackModeActive(false);
    Find<CrewModel>()->SetMemberTraveling(CrewMemberId::Fisher, true);
    EXPECT_EQ(there(), "Jumper ");
    Find<CrewModel>()->SetMemberTraveling(CrewMemberId::Fisher, false);
    near.OnTriggerExit(*crew[1]->GetComponent<Collider>());
    EXPECT_EQ(there(), "");
}

// Three waves of 3, 4 and 5 enemies, each split into two groups, so the groups have to be added
// up: 12 in total. For 1 the first wave is left out, 4 + 5 = 9. For 3, the number of waves, and
// for -1 the answer is 0.
TEST(EnemiesAttackConfig, CountsTheEnemiesThatAreLeft)
{
    EnemiesAttack::EnemiesAttackConfig config;
    for (const int count : {3, 4, 5})
        config.Waves.push_back({{{.Count = count - 1}, {.Count = 1}}});
    EXPECT_EQ(config.EnemiesTotal(), 12);
    EXPECT_EQ(config.GetEnemiesLeft(1), 9);
    EXPECT_EQ(config.GetEnemiesLeft(3), 0);
    EXPECT_EQ(config.GetEnemiesLeft(-1), 0);
}
