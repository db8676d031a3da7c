#include "engine/Application.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/navigation/NavMeshGeometry.h"
#include "engine/navigation/NavMeshObstacle.h"

#include <benchmark/benchmark.h>

namespace
{
// Rolling ground of 200 x 200 m with 300 blocks on it.
class Island : public Component, public NavMeshSource
{
public:
    static float Height(float x, float z) { return 3 * std::sin(x * 0.05f) * std::cos(z * 0.06f); }

    void AddTo(NavMeshGeometry& geometry) const override
    {
        constexpr int side = 201;
        std::vector<Vector3> vertices;
        std::vector<int> indices;
        for (int z = 0; z < side; ++z)
            for (int x = 0; x < side; ++x)
            {
                const auto fx = static_cast<float>(x), fz = static_cast<float>(z);
                vertices.emplace_back(fx, Height(fx, fz), fz);
                if (x > 0 && z > 0)
                {
                    const int d = z * side + x, c = d - 1, b = d - side, a = b - 1;
                    indices.insert(indices.end(), {a, c, b, b, c, d});
                }
            }
        geometry.AddTriangles(vertices, indices, Matrix4(1));
        Random random(7);
        for (int i = 0; i < 300; ++i)
        {
            const float x = random.Range(8.0f, 192.0f), z = random.Range(8.0f, 192.0f);
            geometry.AddBox({x, Height(x, z) + 1, z}, {random.Range(1.0f, 3.0f), 2, 1}, Matrix4(1));
        }
    }
};

struct World
{
    World() { GameObject::Make("island").AddComponent<Island>(); }
    Vector3 RandomPlace()
    {
        const float x = random.Range(3.0f, 197.0f), z = random.Range(3.0f, 197.0f);
        return {x, Island::Height(x, z), z};
    }

    Application application{{.isStepped = true}};
    Random random{3};
};

// A frame in which so many agents walk; each gets a new destination when it has arrived.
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
    const auto walk = [&]
    {
        for (const auto& agent : agents)
            if (!agent->HasPath() && !agent->IsPathPending())
                agent->SetDestination(world.RandomPlace());
        world.application.RunFrame();
    };
    for (int i = 0; i < 120; ++i)
        walk();
    for (auto _ : state)
        walk();
}
BENCHMARK(AgentFrame)->Arg(100)->Arg(300)->Unit(benchmark::kMicrosecond);

void FindPath(benchmark::State& state)
{
    World world;
    NavMeshPath path;
    for (auto _ : state)
        Navigation::Current().CalculatePath(world.RandomPlace(), world.RandomPlace(), path);
}
BENCHMARK(FindPath)->Unit(benchmark::kMicrosecond);

void BuildNavMesh(benchmark::State& state)
{
    for (auto _ : state)
    {
        World world;
        Navigation::Current().SamplePosition({100, 0, 100}, 1);
    }
}
BENCHMARK(BuildNavMesh)->Unit(benchmark::kMillisecond);

// A wall goes up and comes down again.
void CarveObstacle(benchmark::State& state)
{
    World world;
    Navigation& navigation = Navigation::Current();
    navigation.SamplePosition({100, 0, 100}, 1);
    GameObject& wall = GameObject::Make("wall");
    wall.GetTransform().SetPosition({90, Island::Height(90, 60), 60});
    wall.AddComponent<NavMeshObstacle>().size = {4, 3, 0.5f};
    for (auto _ : state)
    {
        wall.SetActive(!wall.IsActiveSelf());
        navigation.Animate();
    }
}
BENCHMARK(CarveObstacle)->Unit(benchmark::kMicrosecond);
} // namespace
