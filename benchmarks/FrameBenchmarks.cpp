/*
 * Times frames of an island made in code, with no game data, and counts the memory allocations of
 * each. The global operator new is replaced to do the counting, so allocations anywhere in the
 * program that go through it are seen. Island's constructor makes ground, trees, creatures and HUD
 * and runs 240 frames, so that the benchmarks start from a scene in motion. Each benchmark notes
 * the count just before its loop and passes it to CountAllocations afterwards.
 */
#include "engine/animation/Animator.h"
#include "engine/camera/Camera.h"
#include "engine/navigation/NavMeshAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

#include <benchmark/benchmark.h>

namespace
{
// Only rises and is never reset, so a benchmark has to take the difference between two readings.
std::int64_t allocations = 0;
}

// Not inlined, or the compiler would warn that free() gets memory from new.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    ++allocations;
    if (void* const memory = std::malloc(size))
        return memory;
    // Callers of this form of new do not check for null, so a failure has to be thrown.
    throw std::bad_alloc();
}
// The compiler may call this form or the one with a size, so both are replaced to match the
// malloc() above.
[[gnu::noinline]] void operator delete(void* memory) noexcept
{
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}

namespace
{
// Stays between 0 and 6, since the product of sine and cosine lies between -1 and 1. The terrain
// is 6 high and takes heights as fractions of that, hence the division by 6 where they are filled
// in.
float HeightAt(float x, float z)
{
    return 3 + 3 * std::sin(x * 0.05f) * std::cos(z * 0.06f);
}

// Walks about, and sets its animator's speed.
class Wanderer : public Component
{
public:
    void Update() override
    {
        // Looks the component up in the first update and keeps it; later updates find the member
        // set and skip the search.
        const Ref<NavMeshAgent>& agent = _agent ? _agent : _agent = GetComponent<NavMeshAgent>();
        const Ref<Animator>& animator = _animator ? _animator : _animator = GetComponent<Animator>();
        // A path that is still being worked out counts as well, or a new destination would be
        // asked for in each frame until the first path came.
        if (isWalking && !agent->HasPath() && !agent->IsPathPending())
        {
            Random& random = Application::Current().GetRandom();
            agent->SetDestination({random.Range(5.0f, 195.0f), 3, random.Range(5.0f, 195.0f)});
        }
        animator->SetFloat("Speed", glm::length(agent->Velocity()));
    }
    // When false, no new destination is chosen, but a path already begun is still walked to its
    // end.
    bool isWalking = true;

private:
    Ref<NavMeshAgent> _agent;
    Ref<Animator> _animator;
};

// An island of 200 x 200 m with 2,000 trees and rocks, creatures, and a HUD.
struct Island
{
    explicit Island(int creatures)
    {
        // 201 points span 200 m, one for each metre with both edges included. Index 202 is the
        // point x = 1, z = 1.
        constexpr int side = 201;
        std::vector<float> heights;
        for (int i = 0; i < side * side; ++i)
            heights.push_back(HeightAt(static_cast<float>(i % side), static_cast<float>(i / side)) / 6);
        auto& data = Assets::Current().FindOrMake<TerrainData>("island");
        data.size = {200, 6, 200};
        data.SetHeights(side, std::move(heights));
        GameObject::Make("ground").AddComponent<TerrainCollider>().SetData(data);
        for (int i = 0; i < 2000; ++i)
        {
            GameObject& tree = Put("tree");
            tree.AddComponent<MeshRenderer>();
            tree.AddComponent<CapsuleCollider>().SetRadius(0.3f);
        }
        MakeController();
        for (int i = 0; i < creatures; ++i)
        {
            GameObject& creature = Put("creature");
            creature.AddComponent<MeshRenderer>();
            creature.AddComponent<NavMeshAgent>();
            creature.AddComponent<Animator>().SetController(Ref<AnimatorController>(controller));
            creature.AddComponent<Wanderer>();
        }
        MakeHud();
        // Four seconds at 60 frames a second, in which the agents get their first paths and start
        // to walk before anything is measured.
        for (int i = 0; i < 240; ++i)
            application.RunFrame();
    }

    GameObject& Put(const char* name)
    {
        GameObject& object = GameObject::Make(name);
        const float x = random.Range(3.0f, 197.0f), z = random.Range(3.0f, 197.0f);
        object.GetTransform().SetPosition({x, HeightAt(x, z), z});
        return object;
    }

    void MakeController()
    {
        controller.parameters = {{"Speed"}};
        AnimatorLayer& layer = controller.layers.emplace_back();
        layer.name = "Base";
        clip.isLooping = true;
        for (const char* name : {"Idle", "Walk"})
        {
            // This reference holds only until the next emplace_back, which may move the states, so
            // it is not used beyond its own round.
            AnimatorState& state = layer.states.emplace_back();
            state.name = name;
            state.motions.push_back({clip});
        }
        // Idle gives way to Walk above a speed of 0.1, and Walk to Idle below it. At exactly 0.1
        // neither test holds and the state stays as it is.
        layer.states[0].transitions.push_back({"Walk", {{"Speed", AnimatorCondition::Test::Greater, 0.1f}}});
        layer.states[1].transitions.push_back({"Idle", {{"Speed", AnimatorCondition::Test::Less, 0.1f}}});
    }

    void MakeHud()
    {
        Canvas& canvas = GameObject::Make("Canvas").AddComponent<Canvas>();
        for (int i = 0; i < 100; ++i)
        {
            GameObject& cell = GameObject::Make("Cell", canvas.GetTransform());
            // Ten cells to a row, 60 apart: cell 37 is column 7 of row 3, at (120, -120).
            cell.AddComponent<RectTransform>().SetAnchoredPosition({i % 10 * 60 - 300, i / 10 * 60 - 300});
            cell.AddComponent<Image>();
            cell.AddComponent<Button>();
            GameObject& text = GameObject::Make("Text", cell.GetTransform());
            text.AddComponent<RectTransform>();
            text.AddComponent<Label>().SetText("12/50");
        }
    }

    // Has to stay above the clip and the controller: members are made in the order of declaration,
    // and those two come from Assets::Current().
    Application application{{.isStepped = true}};
    Random random{3};
    AnimationClip& clip = Assets::Current().FindOrMake<AnimationClip>("Steps");
    AnimatorController& controller = Assets::Current().FindOrMake<AnimatorController>("Creature");
};

// Call it after the loop, when the number of iterations is known. It reports the mean for a pass:
// 600 allocations in 200 passes show as 3.
void CountAllocations(benchmark::State& state, std::int64_t before)
{
    state.counters["allocations"] = static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
}

// A frame without drawing, while this many creatures walk about.
void IslandFrame(benchmark::State& state)
{
    Island island(static_cast<int>(state.range(0)));
    const std::int64_t before = allocations;
    for (auto _ : state)
        island.application.RunFrame();
    CountAllocations(state, before);
}
BENCHMARK(IslandFrame)->Arg(0)->Arg(300)->Unit(benchmark::kMicrosecond);

// All creatures stand still: nothing may be allocated.
void IdleFrame(benchmark::State& state)
{
    Island island(300);
    for (const Ref<Wanderer>& wanderer : island.application.Scenes().FindObjectsOfType<Wanderer>())
    {
        wanderer->isWalking = false;
        // Clearing the flag only prevents new walks, so the path under way has to be dropped too.
        wanderer->GetComponent<NavMeshAgent>()->ResetPath();
    }
    // Gives the agents time to stop and the animators time to return to Idle before the count
    // begins.
    island.application.Run(2);
    const std::int64_t before = allocations;
    for (auto _ : state)
        island.application.RunFrame();
    CountAllocations(state, before);
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);

// Collects everything visible into a picture for the window to draw.
void LookAtIsland(benchmark::State& state)
{
    Island island(300);
    GameObject::Make("Camera").AddComponent<Camera>();
    // The first look may have to set up what later ones use again, so it is made before the count
    // is read.
    Drawing::Current().Look();
    const std::int64_t before = allocations;
    for (auto _ : state)
        Drawing::Current().Look();
    CountAllocations(state, before);
}
BENCHMARK(LookAtIsland)->Unit(benchmark::kMicrosecond);
} // namespace
