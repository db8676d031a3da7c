/*
 * Plays short scenes in a stepped application and asks the navigation mesh and its agents what
 * came of them. The fixture lays a floor, and the tests add blocks, obstacles, terrain and agents,
 * let frames run, then check positions, paths and rays. The first question is answered even before
 * a frame has run, but later changes of the ground count only after some frames, since it is built
 * beside the game; hence the calls of Run after changes. Raycast returns true when something stops
 * the ray, so false means a free way.
 */
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/navigation/NavMeshColliders.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Terrain.h"

#include <gmock/gmock.h>

namespace
{
class Walking : public testing::Test
{
protected:
    // A height of 1 about a centre at -0.5 puts the walking surface at y = 0, from -30 to 30 along
    // x and z. The places in the tests count on that.
    Walking() { MakeBlock({0, -0.5f, 0}, {60, 1, 60}); }

    static GameObject& MakeBlock(const Vector3& position, const Vector3& size)
    {
        GameObject& block = GameObject::Make("block");
        block.GetTransform().SetPosition(position);
        block.GetTransform().SetLocalScale(size);
        block.AddComponent<BoxCollider>();
        return block;
    }
    static NavMeshAgent& MakeAgent(const Vector3& position)
    {
        GameObject& object = GameObject::Make("agent");
        object.GetTransform().SetPosition(position);
        return object.AddComponent<NavMeshAgent>();
    }

    Application application{{.isStepped = true}};
    Navigation& navigation = Navigation::Current();
};
} // namespace

TEST_F(Walking, AnAgentFindsTheWayRoundAWallBuiltAMomentAgo)
{
    NavMeshAgent& agent = MakeAgent({0, 0, -10});
    ASSERT_TRUE(agent.SetDestination({0, 0, 10}));
    EXPECT_TRUE(agent.IsPathPending());
    application.Run(1);
    EXPECT_TRUE(agent.HasPath());
    EXPECT_NEAR(agent.Position().x, 0, 0.1f);
    EXPECT_GT(agent.Velocity().z, 3);

    GameObject& wall = GameObject::Make("wall");
    auto& obstacle = wall.AddComponent<NavMeshObstacle>();
    obstacle.size = {12, 3, 0.5f};
    float widest = 0;
    for (int i = 0; i < 600; ++i)
    {
        application.RunFrame();
        const Vector3 position = agent.Position();
        // The wall reaches to 6 along x and 0.25 along z; the rest is a margin for the agent's own
        // width.
        EXPECT_FALSE(std::abs(position.z) < 0.5f && std::abs(position.x) < 6.2f) << "through the wall";
        widest = std::max(widest, std::abs(position.x));
    }
    EXPECT_LT(widest, 8.5f);
    EXPECT_LT(Math::Distance(agent.Position(), {0, 0, 10}), 0.3f);
    EXPECT_FALSE(agent.HasPath());
    EXPECT_EQ(agent.Velocity(), Vector3());

    wall.SetActive(false);
    application.Run(0.5);
    NavMeshHit hit;
    EXPECT_FALSE(navigation.Raycast({0, 0, -10}, {0, 0, 10}, hit));
}

TEST_F(Walking, WallsBuiltMovedOrRemovedDuringPlayAreSeen)
{
    // Tries a line along z at the given x. The wall is 4 wide, so about x = 0 it covers -2 to 2,
    // and about 15 it covers 13 to 17.
    const auto isFree = [&](float x)
    {
        NavMeshHit hit;
        return !navigation.Raycast({x, 0, -10}, {x, 0, 10}, hit);
    };
    EXPECT_TRUE(isFree(0));
    GameObject& wall = MakeBlock({0, 1, 0}, {4, 2, 1});
    application.Run(1);
    EXPECT_FALSE(isFree(0));
    wall.GetTransform().SetPosition({15, 1, 0});
    application.Run(1);
    EXPECT_TRUE(isFree(0));
    EXPECT_FALSE(isFree(15));
    wall.AddComponent<Rigidbody>().SetKinematic(true); // things that may move aren't part of the ground
    application.Run(1);
    EXPECT_TRUE(isFree(15));

    navigation.SetLowest(5); // the sea rises
    application.Run(1);
    EXPECT_FALSE(navigation.SamplePosition({0, 0, 0}, 1));
}

TEST_F(Walking, OnlyThoseWhoOpenGatesPassAShutOne)
{
    // Ends before 180, where the same gate would only be seen from its other side.
    for (float heading = 0; heading < 180; heading += 15)
    {
        SCOPED_TRACE(heading);
        const Quaternion turn = Math::FromEuler(0, heading, 0);
        const Vector3 inside = turn * Vector3(0, 0, -8), outside = turn * Vector3(0, 0, 8);
        std::vector<Ref<GameObject>> objects;
        // Each wall runs from 1.2 to 61.2 off the middle. The floor's corners are about 42.4 away,
        // so there is no way round at any heading, and the obstacle of 2.4 fills the gap between
        // the walls exactly.
        for (const float side : {-1.0f, 1.0f})
            objects.emplace_back(MakeBlock(turn * Vector3(side * 31.2f, 1, 0), {60, 2, 0.3f}));
        GameObject& gate = GameObject::Make("gate");
        objects.emplace_back(gate);
        auto& obstacle = gate.AddComponent<NavMeshObstacle>();
        obstacle.size = {2.4f, 3, 0.3f};
        obstacle.isGate = true;
        for (const float side : {-1.0f, 1.0f})
        {
            GameObject& post = MakeBlock({side, 1, 0}, {0.4f, 2, 0.3f});
            // Done while the gate still stands unturned, so that the posts turn about its middle
            // with it afterwards.
            post.GetTransform().SetParent(gate.GetTransform());
        }
        for (const Ref<GameObject>& object : objects)
            object->GetTransform().SetRotation(turn);
        // A path that ends early also makes CalculatePath return true, so the status has to be
        // looked at.
        const auto hasWay = [&](bool opensGates)
        {
            NavMeshPath path;
            return navigation.CalculatePath(inside, outside, path, opensGates) &&
                   path.status == NavMeshPath::Status::Complete;
        };
        // Turns the place back by the heading: z is below 0 before the gate, 0 in it and above 0
        // behind it.
        const auto placeInGate = [&](const Ref<NavMeshAgent>& agent)
        { return (glm::inverse(turn) * agent->Position()).z; };
        application.Run(1);
        EXPECT_FALSE(hasWay(false));
        EXPECT_TRUE(hasWay(true));
        obstacle.isOpen = true;
        application.Run(0.2);
        EXPECT_TRUE(hasWay(false));

        // It shuts before the first, upon the second and behind the third. A fourth opens gates.
        std::vector<Ref<NavMeshAgent>> agents;
        for (const float start : {-6.0f, -3.0f, 0.0f, -8.0f})
        {
            agents.emplace_back(MakeAgent(turn * Vector3(0, 0, start)));
            agents.back()->opensGates = start == -8;
            agents.back()->SetDestination(outside);
        }
        for (int frame = 0; frame < 200 && placeInGate(agents[1]) < -0.1f; ++frame)
            application.RunFrame();
        obstacle.isOpen = false;
        for (int frame = 0; frame < 480; ++frame)
        {
            const Vector3 before = agents[1]->Position();
            application.RunFrame();
            EXPECT_LT(Math::Distance(agents[1]->Position(), before), 0.15f) << "it jumps aside";
        }
        EXPECT_LT(placeInGate(agents[0]), -0.4f);
        EXPECT_GT(std::abs(placeInGate(agents[1])), 0.4f) << "it stands in the gate";
        EXPECT_GT(placeInGate(agents[2]), 5);
        EXPECT_GT(placeInGate(agents[3]), 5);
        for (const auto& agent : agents)
            objects.emplace_back(agent->GetGameObject());
        // All headings share one application, so what is left standing would be in the way of the
        // next. The posts aren't listed, as they hang on the gate.
        for (const Ref<GameObject>& object : objects)
            DestroyNow(object);
    }
}

TEST_F(Walking, AStepOfEveryHeightAndHeadingCanBeClimbed)
{
    struct Case
    {
        Vector3 top;
        float ground, heading, rise;
    };
    std::vector<Case> steps;
    for (const float ground : {0.0f, 0.05f, 0.1f, 0.15f})
    {
        // Four strips side by side, at x = -15, -5, 5 and 15, each with its surface at its own
        // height. Nine steps stand on each, 6 apart from z = -24 to 24.
        const float x = 200 * ground - 15;
        MakeBlock({x, ground - 0.5f, 0}, {9, 1, 60});
        for (const float heading : {0.0f, 18.0f, 45.0f})
            for (const float rise : {0.4f, 0.7f, 1.0f})
            {
                const Vector3 top(x, ground + rise, 6 * static_cast<float>(steps.size() % 9) - 24);
                // The centre lies 0.45 below the top, half the block's height, so the top is right
                // at ground + rise. At a rise of 1 the block hangs 0.1 above the ground.
                GameObject& step = MakeBlock(top - Math::Up * 0.45f, {3, 0.9f, 3});
                step.GetTransform().SetRotation(Math::FromEuler(0, heading, 0));
                step.AddComponent<NavMeshStep>();
                steps.push_back({top, ground, heading, rise});
            }
    }
    application.Run(1);
    for (const auto& [top, ground, heading, rise] : steps)
    {
        NavMeshPath path;
        navigation.CalculatePath({top.x, ground, top.z + 3}, top, path);
        EXPECT_EQ(path.status, NavMeshPath::Status::Complete)
            << "from " << ground << " up by " << rise << " towards " << heading;
    }
}

TEST_F(Walking, PathsTellWhetherTheyReachTheirTarget)
{
    MakeBlock({10, 4, 10}, {8, 8, 8}); // nothing leads up to its roof
    NavMeshPath path;
    EXPECT_TRUE(navigation.CalculatePath({-20, 0, -20}, {20, 0, 20}, path));
    EXPECT_EQ(path.status, NavMeshPath::Status::Complete);
    // The block covers 6 to 14 along both x and z and so stands on the straight line, which means
    // at least one corner between start and end.
    ASSERT_GE(path.corners.size(), 3u);
    EXPECT_LT(Math::Distance(path.corners.back(), {20, 0, 20}), 0.3f);

    // The roof is at y = 8. A path is still found, but leads only to a place on the floor, which
    // Partial tells.
    EXPECT_TRUE(navigation.CalculatePath({-20, 0, -20}, {10, 8, 10}, path));
    EXPECT_EQ(path.status, NavMeshPath::Status::Partial);
    EXPECT_LT(path.corners.back().y, 1);

    // x = 100 is far off the floor, which ends at 30. The corners found before must be gone, as
    // the same path object is used again.
    EXPECT_FALSE(navigation.CalculatePath({-20, 0, -20}, {100, 0, 0}, path));
    EXPECT_EQ(path.status, NavMeshPath::Status::Invalid);
    EXPECT_TRUE(path.corners.empty());

    EXPECT_FALSE(navigation.SamplePosition({10, 0, 10}, 3)) << "a solid has no floor inside";
    EXPECT_TRUE(navigation.SamplePosition({10, 0, 10}, 6));
    NavMeshHit hit;
    EXPECT_TRUE(navigation.Raycast({0, 0, 10}, {20, 0, 10}, hit));
    EXPECT_NEAR(hit.position.x, 5.5f, 0.4f);
}

TEST_F(Walking, AHundredAgentsArriveAndStopShortOfTheirTarget)
{
    for (int i = 0; i < 12; ++i)
        MakeBlock({static_cast<float>(i % 4 * 12 - 18), 1, static_cast<float>(i / 4 * 12 - 12)}, {5, 2, 3});
    std::vector<Ref<NavMeshAgent>> agents;
    for (int i = 0; i < 100; ++i)
    {
        // Ten rows of ten, 0.5 apart in a row and 5 from row to row; i / 10 has to be divided as
        // integers, or each agent would get its own z.
        agents.emplace_back(MakeAgent({static_cast<float>(i % 10) / 2 - 28, 0, static_cast<float>(i / 10 * 5 - 23)}));
        agents.back()->stoppingDistance = 2;
        EXPECT_TRUE(agents.back()->SetDestination({25, 0, 25}));
    }
    application.Run(6);
    // Comparing the ids counts each pair once: 4950 in all, of which fewer than 10 may overlap on
    // the way.
    int pairsInEachOther = 0;
    for (const auto& a : agents)
        for (const auto& b : agents)
            pairsInEachOther +=
                a->InstanceId() < b->InstanceId() && Math::Distance(a->Position(), b->Position()) < 0.4f;
    EXPECT_LT(pairsInEachOther, 10);
    application.Run(30);
    for (const auto& agent : agents)
    {
        EXPECT_FALSE(agent->IsPathPending());
        EXPECT_LE(agent->RemainingDistance(), 2);
        EXPECT_EQ(agent->Velocity(), Vector3());
        EXPECT_LT(Math::Distance(agent->Position(), {25, 0, 25}), 2.1f);
    }
}

TEST_F(Walking, AgentsWaitBesideATakenPlace)
{
    std::vector<Ref<NavMeshAgent>> agents;
    for (int i = 0; i < 5; ++i)
        agents.emplace_back(MakeAgent({0, 0, static_cast<float>(-i)}));
    std::vector<Vector3> places(agents.size());
    // The first pass notes where the agents have settled. The second lets just as many frames go
    // by and expects them there still, though the target has been set again in every frame.
    for (const bool isLater : {false, true})
    {
        for (int frame = 0; frame < 600; ++frame)
        {
            for (const auto& agent : agents)
                agent->SetDestination({0, 0, 10}); // hunters set their target again in each frame
            application.RunFrame();
        }
        for (std::size_t i = 0; i < agents.size(); ++i)
        {
            const Vector3 place = agents[i]->Position();
            EXPECT_LT(Math::Distance(place, {0, 0, 10}), 2);
            EXPECT_TRUE(!isLater || Math::Distance(place, places[i]) < 0.1f) << "they come to rest";
            for (std::size_t other = 0; other < i; ++other)
                EXPECT_GT(Math::Distance(place, agents[other]->Position()), 0.6f);
            places[i] = place;
        }
    }
    // The first agent started nearest to the target. Once it is sent away, another must move up,
    // though nobody sets the others' target anew any more.
    agents.front()->SetDestination({0, 0, -20});
    application.Run(6);
    const auto isThere = [](const auto& agent) { return Math::Distance(agent->Position(), {0, 0, 10}) < 0.6f; };
    EXPECT_TRUE(std::ranges::any_of(agents, isThere)) << "the next takes it";
}

TEST_F(Walking, AStoppedSwitchedOffOrMovedAgentBehaves)
{
    NavMeshAgent& agent = MakeAgent({0, 0, 0});
    agent.SetDestination({0, 0, 20});
    application.Run(1);
    // Without speed left over it can be expected to stay in exactly the same place; the path is
    // kept for later.
    agent.SetVelocity({});
    agent.isStopped = true;
    const Vector3 held = agent.Position();
    application.Run(1);
    EXPECT_EQ(agent.Position(), held);
    EXPECT_TRUE(agent.HasPath());

    agent.isStopped = false;
    agent.GetTransform().SetPosition({-20, 0, 0}); // as a cutscene may do
    // No new target is given, so it has to go on to the old one from its new place.
    application.Run(10);
    EXPECT_LT(Math::Distance(agent.Position(), {0, 0, 20}), 0.3f);

    agent.SetEnabled(false);
    EXPECT_FALSE(agent.SetDestination({0, 0, 20}));
    EXPECT_FALSE(agent.IsOnNavMesh());
    agent.SetEnabled(true);
    EXPECT_TRUE(agent.SetDestination({0, 0, 20}));
}

TEST_F(Walking, AnAgentKeepsItsFeetOnRealGroundAndAFelledTreeIsNoLongerInTheWay)
{
    constexpr int side = 41;
    std::vector<float> heights;
    for (int i = 0; i < side * side; ++i)
        heights.push_back(0.5f + 0.5f * std::sin(static_cast<float>(i % side) * 0.3f)); // waves of 2 m along x
    auto& data = Assets::Current().FindOrMake<TerrainData>("waves");
    data.size = {40, 2, 40};
    data.SetHeights(side, heights);
    GameObject& ground = GameObject::Make("ground");
    ground.GetTransform().SetPosition({100, 0, 0});
    ground.AddComponent<TerrainCollider>().SetData(data);
    GameObject& tree = MakeBlock({120, 3, 20}, {3, 6, 30});
    NavMeshAgent& agent = MakeAgent({105, 1, 20});
    ASSERT_TRUE(agent.SetDestination({135, 1, 20}));
    NavMeshHit hit;
    EXPECT_TRUE(navigation.Raycast({105, 1, 20}, {135, 1, 20}, hit));
    // At x = 5 on the terrain the ground is about 2 high, while the agent was put at 1. This gives
    // it the time to get onto the ground before its feet are measured.
    application.Run(0.2);
    for (int i = 0; i < 600; ++i)
    {
        application.RunFrame();
        const Vector3 feet = agent.Position() - ground.GetTransform().Position();
        EXPECT_NEAR(feet.y, data.HeightAt(feet.x, feet.z), 0.15f) << "at " << feet.x;
    }
    Destroy(&tree);
    application.Run(2);
    EXPECT_FALSE(navigation.Raycast({105, 1, 20}, {135, 1, 20}, hit));
}

// A leap moves the object itself, in a straight line to where its target stood.
TEST_F(Walking, LeapsFollowSteepGround)
{
    auto& data = Assets::Current().FindOrMake<TerrainData>("slope");
    data.size = {40, 32, 40};
    // The rows go along z: 0 at z = 0 and 1, or 32 m, at z = 40, which is a rise of 0.8 for each
    // metre.
    data.SetHeights(2, {0, 0, 1, 1});
    GameObject& ground = GameObject::Make("ground");
    ground.GetTransform().SetPosition({100, 0, 0});
    ground.AddComponent<TerrainCollider>().SetData(data);
    constexpr float rise = 0.8f;
    for (float heading = 0; heading < 360; heading += 30)
    {
        const Vector3 way = Math::FromEuler(0, heading, 0) * Vector3(0, 0, 7);
        Transform& body = MakeAgent({120, 20 * rise, 20}).GetTransform();
        application.Run(0.2);
        for (int frame = 0; frame < 40; ++frame)
        {
            // The goal lies on the slope as well. With heading 0 it is at z = 27 and y = 16 + 5.6
            // = 21.6, so the straight line stays on the ground and the agent mustn't pull the body
            // off it.
            const Vector3 goal = Vector3(120, 20 * rise, 20) + way + Math::Up * way.z * rise;
            body.SetPosition(Math::MoveTowards(body.Position(), goal, 11 * Time::DeltaTime()));
            application.RunFrame();
            EXPECT_NEAR(body.Position().y, body.Position().z * rise, 0.2f) << heading;
        }
    }
}

TEST_F(Walking, RaysEndOnTheGroundAlsoWhereTheMeshEnds)
{
    constexpr int side = 81;
    std::vector<float> heights;
    for (int i = 0; i < side * side; ++i) // hills of 8 m, here and there too steep to walk on
        heights.push_back(
            0.5f +
            0.25f * (std::sin(static_cast<float>(i % side) * 0.6f) + std::sin(static_cast<float>(i / side) * 0.5f)));
    auto& data = Assets::Current().FindOrMake<TerrainData>("hills");
    data.size = {80, 8, 80};
    data.SetHeights(side, heights);
    GameObject& ground = GameObject::Make("ground");
    ground.GetTransform().SetPosition({100, 0, 0});
    ground.AddComponent<TerrainCollider>().SetData(data);
    Random& random = application.GetRandom();
    int stopped = 0, wrong = 0;
    for (int i = 0; i < 3000; ++i)
    {
        const Vector3 place(random.Range(2.0f, 78.0f), 0, random.Range(2.0f, 78.0f));
        const Vector3 above = ground.GetTransform().Position() + place + Math::Up * data.HeightAt(place.x, place.z);
        const std::optional<Vector3> start = navigation.SamplePosition(above, 2);
        if (!start)
            continue;
        const Vector3 way = Math::FromEuler(0, random.Range(0.0f, 360.0f), 0) * Vector3(0, 0, 9);
        NavMeshHit hit;
        stopped += navigation.Raycast(*start, *start + way, hit);
        const Vector3 end = hit.position - ground.GetTransform().Position();
        // hit.position is also used for rays that nothing stopped, so it must hold their end too.
        wrong += std::abs(end.y - data.HeightAt(end.x, end.z)) > 0.4f;
    }
    // More than 1000 rays must have ended early, or the test would say little about the edge of
    // the mesh.
    EXPECT_GT(stopped, 1000);
    EXPECT_LT(wrong, 30);
}

TEST_F(Walking, GroundComesAndGoesWithItsSceneWhileAgentsWalkOn)
{
    NavMeshAgent& agent = MakeAgent({-25, 0, 0});
    agent.SetDestination({25, 0, 0});
    application.Run(1);
    SceneManager& scenes = application.Scenes();
    Scene& chunk = scenes.MakeScene("chunk");
    // From x = 30 to 60, so it joins the floor's edge and a path can cross over.
    scenes.MoveToScene(MakeBlock({45, -0.5f, 0}, {30, 1, 30}), chunk);
    EXPECT_FALSE(navigation.SamplePosition({50, 0, 0}, 1)) << "it is built beside the game";
    application.Run(1);
    EXPECT_TRUE(navigation.SamplePosition({50, 0, 0}, 1));
    EXPECT_FALSE(navigation.IsBuilding());
    NavMeshPath path;
    EXPECT_TRUE(agent.CalculatePath({50, 0, 0}, path));
    EXPECT_EQ(path.status, NavMeshPath::Status::Complete);

    scenes.Unload(chunk);
    application.Run(1);
    EXPECT_FALSE(navigation.SamplePosition({50, 0, 0}, 1));
    application.Run(13);
    EXPECT_LT(Math::Distance(agent.Position(), {25, 0, 0}), 0.3f);
}

TEST_F(Walking, TilesEndWhereTheWorldDoes)
{
    GameObject& giant = MakeBlock({0, 20, 0}, {1e9f, 1, 1e9f});
    giant.AddComponent<NavMeshObstacle>().size = {1, 1, 1};
    // Tiles all over a block of a billion metres, or out to one at 1e12, would be far too many, so
    // the mesh has to stop at some limit. The giant's underside is at y = 19.5, high above the way
    // that is asked for.
    MakeBlock({1e12f, 0, 0}, {1, 1, 1});
    application.Run(0.5);
    NavMeshPath path;
    EXPECT_TRUE(navigation.CalculatePath({0, 0, -10}, {0, 0, 10}, path));
}
