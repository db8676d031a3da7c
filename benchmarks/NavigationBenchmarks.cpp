/*
 * Times the navigation mesh on hilly ground: agents that walk, single path searches, building the
 * mesh, and carving an obstacle into it. Each benchmark makes a World, which owns the application,
 * the terrain and the blocks, and whose random generator starts from the same seed. Benchmarks
 * that need places draw them from that generator through RandomPlace, so they carry on the
 * sequence that the blocks began.
 */
#include "engine/Application.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/navigation/NavMeshObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Terrain.h"

#include <benchmark/benchmark.h>

namespace
{
float HeightAt(float x, float z)
{
    return 3 + 3 * std::sin(x * 0.05f) * std::cos(z * 0.06f);
}

// Rolling ground of 200 x 200 m with 300 blocks on it.
struct World
{
    World()
    {
        constexpr int side = 201;
        std::vector<float> heights;
        for (int i = 0; i < side * side; ++i)
            heights.push_back(HeightAt(static_cast<float>(i % side), static_cast<float>(i / side)) / 6);
        auto& data = Assets::Current().FindOrMake<TerrainData>("island");
        data.size = {200, 6, 200};
        data.SetHeights(side, std::move(heights));
        GameObject::Make("island").AddComponent<TerrainCollider>().SetData(data);
        for (int i = 0; i < 300; ++i)
        {
            GameObject& block = GameObject::Make("block");
            // The block is 4 high and its middle is 1 above the ground, so it reaches from 1 below
            // to 3 above. The sunken part closes gaps where the ground slopes.
            block.GetTransform().SetPosition(RandomPlace() + Vector3(0, 1, 0));
            block.AddComponent<BoxCollider>().SetSize({random.Range(2.0f, 6.0f), 4, 2});
        }
    }
    // Keeps 3 m away from the edges of the terrain and returns a point on its surface.
    Vector3 RandomPlace()
    {
        const float x = random.Range(3.0f, 197.0f), z = random.Range(3.0f, 197.0f);
        return {x, HeightAt(x, z), z};
    }

    Application application{{.isStepped = true}};
    Random random{3};
};

// A frame in which this many agents walk; each gets a new destination when it has arrived.
void AgentFrame(benchmark::State& state)
{
    World world;
    std::vector<Ref<NavMeshAgent>> agents;
    for (int i = 0; i < state.range(0); ++i)
    {
        GameObject& object = GameObject::Make("agent");
        object.GetTransform().SetPosition(world.RandomPlace());
        agents.emplace_back(object.AddComponent<NavMeshAgent>());
    }
    // The warm-up and the timed loop share this step, so agents that arrive are sent on in both
    // and the number of walkers holds.
    const auto walk = [&]
    {
        for (const auto& agent : agents)
            if (!agent->HasPath() && !agent->IsPathPending())
                agent->SetDestination(world.RandomPlace());
        world.application.RunFrame();
    };
    // Two seconds at 60 frames a second, so that timing does not begin with all agents asking for
    // their first path at once.
    for (int i = 0; i < 120; ++i)
        walk();
    for (auto _ : state)
        walk();
}
BENCHMARK(AgentFrame)->Arg(100)->Arg(300)->Arg(3000)->Unit(benchmark::kMicrosecond);

void FindPath(benchmark::State& state)
{
    World world;
    // Used again for each search, so that room it already has can serve the next result.
    NavMeshPath path;
    for (auto _ : state)
        Navigation::Current().CalculatePath(world.RandomPlace(), world.RandomPlace(), path);
}
BENCHMARK(FindPath)->Unit(benchmark::kMicrosecond);

void BuildNavMesh(benchmark::State& state)
{
    for (auto _ : state)
    {
        // A new world in each pass leaves no earlier mesh to use. Making the terrain and blocks is
        // therefore part of the time.
        World world;
        // The answer is not used: the question is there because it needs the mesh.
        Navigation::Current().SamplePosition({100, 0, 100}, 1);
    }
}
BENCHMARK(BuildNavMesh)->Unit(benchmark::kMillisecond);

// A wall goes up and is taken down again.
void CarveObstacle(benchmark::State& state)
{
    World world;
    Navigation& navigation = Navigation::Current();
    // Asks for a point first, so that the work of building the mesh is not left to the timed loop.
    navigation.SamplePosition({100, 0, 100}, 1);
    GameObject& wall = GameObject::Make("wall");
    wall.GetTransform().SetPosition({90, HeightAt(90, 60), 60});
    wall.AddComponent<NavMeshObstacle>().size = {4, 3, 0.5f};
    for (auto _ : state)
    {
        // One pass does half of the pair, up or down, so the result is the mean of the two.
        wall.SetActive(!wall.IsActiveSelf());
        navigation.Animate();
    }
}
BENCHMARK(CarveObstacle)->Unit(benchmark::kMicrosecond);
} // namespace
