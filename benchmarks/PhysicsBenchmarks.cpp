/*
 * Times physics queries, steps and character moves among 2,000 standing colliders. Each benchmark
 * makes its own World, adds what it needs through Put, and either calls the physics directly or
 * advances it with Step. No frames are run, so the rest of the engine's work stays out of the
 * times. The two step benchmarks differ in whether the bodies are kept awake or left to fall
 * asleep.
 */
#include "engine/physics/CharacterController.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"

#include <benchmark/benchmark.h>

namespace
{
// 2,000 objects that stand on 200 x 200 m of ground.
struct World
{
    World()
    {
        // The box is 1 high with its middle at -0.5, so the ground's surface lies at 0. It reaches
        // 10 beyond the outermost objects on each side.
        Put<BoxCollider>({0, -0.5f, 0}).SetSize({220, 1, 220});
        for (int i = 0; i < 2000; ++i)
        {
            const Vector3 place(random.Range(-100.0f, 100.0f), 0.5f, random.Range(-100.0f, 100.0f));
            if (i % 3 == 0)
                Put<BoxCollider>(place);
            else if (i % 3 == 1)
                Put<SphereCollider>(place);
            else
                Put<CapsuleCollider>(place);
        }
    }
    // Returns the new component, so that a caller can set it up at once or go on to its object.
    template <class T>
    T& Put(const Vector3& position)
    {
        GameObject& object = GameObject::Make();
        object.GetTransform().SetPosition(position);
        return object.AddComponent<T>();
    }
    void Step() { Physics::Current().StepPhysics(0.02f); }

    Application application{{.isStepped = true}};
    Random random{5};
};

void ThousandRays(benchmark::State& state)
{
    World world;
    int hits = 0;
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i)
        {
            const Vector3 from(world.random.Range(-100.0f, 100.0f), 1, world.random.Range(-100.0f, 100.0f));
            // Flattening the direction keeps the rays low, so that they pass among the objects and
            // do not leave for the sky.
            const Vector3 way = world.random.OnUnitSphere() * Vector3(1, 0.1f, 1);
            RaycastHit hit;
            hits += Physics::Raycast({from, way}, hit, 50);
        }
    // Uses the count, or the compiler might drop work whose result nobody reads.
    benchmark::DoNotOptimize(hits);
}
BENCHMARK(ThousandRays)->Unit(benchmark::kMicrosecond);

void ThousandHeightRaysOfMovingThings(benchmark::State& state)
{
    World world;
    auto& walker = world.Put<CapsuleCollider>({0, 5, 0});
    float x = 0;
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i)
        {
            // Moves on by 0.1 and jumps back to -90 once past 90, so the walker stays above the
            // ground.
            x = x > 90 ? -90 : x + 0.1f;
            // The collider moves before each ray, so each query comes after a change and the cost
            // of taking that in is measured too.
            walker.GetTransform().SetPosition({x, 5, 0});
            benchmark::DoNotOptimize(Physics::Raycast({{x, 3, 0}, {0, -1, 0}}, 10));
        }
}
BENCHMARK(ThousandHeightRaysOfMovingThings)->Unit(benchmark::kMicrosecond);

void StepWith200AwakeBodies(benchmark::State& state)
{
    World world;
    std::vector<Rigidbody*> bodies;
    for (int i = 0; i < 200; ++i)
        bodies.push_back(
            &world.Put<BoxCollider>({world.random.Range(-90.0f, 90.0f), 2, world.random.Range(-90.0f, 90.0f)})
                 .GetGameObject()
                 .AddComponent<Rigidbody>());
    // Two seconds of simulated time, in which the boxes fall from height 2 and come to rest on
    // what is below.
    for (int i = 0; i < 100; ++i)
        world.Step();
    for (auto _ : state)
    {
        // Bodies at rest would fall asleep and leave the step with little to do, so they are woken
        // before each one.
        for (Rigidbody* body : bodies)
            body->WakeUp();
        world.Step();
    }
}
BENCHMARK(StepWith200AwakeBodies)->Unit(benchmark::kMicrosecond);

void StepWithAllAsleep(benchmark::State& state)
{
    World world;
    for (int i = 0; i < 200; ++i)
        world.Put<BoxCollider>({world.random.Range(-90.0f, 90.0f), 2, world.random.Range(-90.0f, 90.0f)})
            .GetGameObject()
            .AddComponent<Rigidbody>();
    // Twenty simulated seconds, long enough for the boxes to land, come to rest and fall asleep
    // before timing.
    for (int i = 0; i < 1000; ++i)
        world.Step();
    for (auto _ : state)
        world.Step();
}
BENCHMARK(StepWithAllAsleep)->Unit(benchmark::kMicrosecond);

void CharacterMove(benchmark::State& state)
{
    World world;
    auto& controller = world.Put<CharacterController>({0, 3, 0});
    float turn = 0;
    for (auto _ : state)
    {
        // Turning by 0.003 for each step of 0.1 leads round a circle with a radius of about 33, so
        // the character stays on the ground however many passes run.
        turn += 0.003f;
        controller.Move({std::cos(turn) * 0.1f, -0.1f, std::sin(turn) * 0.1f});
    }
}
BENCHMARK(CharacterMove)->Unit(benchmark::kMicrosecond);
} // namespace
