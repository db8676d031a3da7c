/*
 * Times the life of scene objects: copying a template, destroying many objects at once, and
 * parsing and loading a scene from JSON, with one data record written and read for comparison. The
 * types here list their fields in Describe, and the scene text names those fields, so a name
 * changed in one place has to change in the other. Where a pass leaves objects behind, they are
 * cleared with the timer paused, so that the next pass starts from the same state.
 */
#include "engine/Application.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"
#include "engine/physics/Collider.h"
#include "engine/scene/ObjectReader.h"
#include "engine/scene/Template.h"

#include <benchmark/benchmark.h>

namespace
{
struct BenchRecord : Object
{
    std::string uuid = "tree";
    float health = 100;
    std::vector<int> drops{1, 2, 3};
    // The same list serves Json::Write and Json::Read, so what is written under a name is read
    // back from it.
    void Describe(Fields& fields)
    {
        fields("uuid", uuid);
        fields("health", health);
        fields("drops", drops);
    }
};

class BenchPlant : public Component
{
public:
    void Describe(Fields& fields) override
    {
        fields("health", health);
        fields("speed", speed);
        fields("offset", offset);
        fields("crown", crown);
        fields("record", record);
    }
    float health = 1;
    float speed = 1;
    Vector3 offset;
    // Points to another object and does not own it. In a scene file it is given by the object's
    // name.
    Ref<GameObject> crown;
    std::shared_ptr<BenchRecord> record = Share<BenchRecord>();
};
REGISTER_TYPE(BenchPlant)

// A trunk with two components and a crown with one.
std::unique_ptr<GameObject> MakeTree()
{
    auto tree = GameObject::MakeDetached("Tree");
    tree->AddChild(GameObject::MakeDetached("Crown"));
    GameObject& crown = tree->GetTransform().Child(0)->GetGameObject();
    tree->AddComponent<BenchPlant>().crown = crown;
    tree->AddComponent<BenchPlant>();
    // Trunk and crown refer to each other, so the tree holds references both down and up.
    crown.AddComponent<BenchPlant>().crown = *tree;
    return tree;
}

void InstantiateTemplate(benchmark::State& state)
{
    Application application({.isStepped = true});
    const auto tree = MakeTree();
    for (auto _ : state)
    {
        GameObject& copy = Instantiate(*tree, {1, 2, 3}, glm::identity<Quaternion>());
        // The copy is removed untimed, and before the next one is made, so that copies do not add
        // up in the scene.
        state.PauseTiming();
        DestroyNow(copy);
        FreeBuried();
        state.ResumeTiming();
    }
}
BENCHMARK(InstantiateTemplate);

// Does nothing when updated, but having an Update gives the engine a component to run in each
// frame.
class BenchRunner : public Component
{
public:
    void Update() override {}
};
REGISTER_TYPE(BenchRunner)

// Destroys many objects in one frame; each has a running component and a collider.
void DestroyMany(benchmark::State& state)
{
    for (auto _ : state)
    {
        state.PauseTiming();
        Application application({.isStepped = true});
        std::vector<Ref<GameObject>> objects;
        for (int i = 0; i < state.range(0); ++i)
        {
            GameObject& object = GameObject::Make("Thing");
            // Rows of 200, 3 apart: object 401 stands at x = 3, z = 6. Spread out like this, the
            // colliders do not overlap.
            object.GetTransform().SetPosition({static_cast<float>(i % 200) * 3, 0, static_cast<float>(i / 200) * 3});
            object.AddComponent<BenchRunner>();
            object.AddComponent<BoxCollider>();
            objects.emplace_back(object);
        }
        // Lets the components start and the colliders enter the physics, so that there is
        // something to take out again.
        application.Run(0.1);
        // Destroy is called while the timer is paused; the frame after it, which carries out the
        // removal, is what gets timed.
        for (const auto& object : objects)
            Destroy(object);
        state.ResumeTiming();
        application.RunFrame();
    }
}
BENCHMARK(DestroyMany)->Arg(3'000)->Arg(30'000)->Unit(benchmark::kMillisecond);

// Writes a scene of this many plants as JSON text. The second component of each gives no fields,
// so it keeps its defaults.
std::string MakeScene(int count)
{
    std::string text = "{\"objects\": [";
    for (int i = 0; i < count; ++i)
    {
        const std::string number = std::to_string(i);
        // The crown names the plant counted from the other end: of 2000, plant 0 refers to plant
        // 1999. So the first half refers to objects that come later in the text, and names cannot
        // all be resolved in one pass from the front.
        text += (i ? ",\n" : "") + std::string("{\"name\": \"Plant ") + number +
                "\", \"tag\": \"Wood\", \"position\": [" + number +
                ", 0.5, 3], \"rotation\": [0, 45.5, 0], \"components\": [{\"type\": \"BenchPlant\", \"health\": 5, " +
                "\"offset\": {\"x\": 1, \"y\": 2, \"z\": 3}, \"crown\": \"Plant " + std::to_string(count - 1 - i) +
                "\", \"record\": {\"uuid\": \"plant" + number + "\", \"drops\": [4, 5]}}, {\"type\": \"BenchPlant\"}]}";
    }
    return text + "]}";
}

void ParseSceneOf2000(benchmark::State& state) // during play, another thread does this
{
    const std::string text = MakeScene(2000);
    // The size is used so that the compiler cannot drop the parsing.
    for (auto _ : state)
        benchmark::DoNotOptimize(JsonDocument(text).Root().Size());
}
BENCHMARK(ParseSceneOf2000)->Unit(benchmark::kMillisecond);

void LoadSceneOf2000(benchmark::State& state) // make, read, awake and enable
{
    Application application({.dataFolder = "", .isStepped = true});
    LogCapture log;
    // Parsed once, outside the loop, since ParseSceneOf2000 measures that part.
    const JsonDocument document(MakeScene(2000));
    for (auto _ : state)
    {
        Scene& scene = application.Scenes().MakeScene("Bench");
        for (auto& object : ObjectReader("bench").Read(document.Root()["objects"]))
            application.Scenes().Add(std::move(object), {}, scene);
        state.PauseTiming();
        // A line in the log means that something went wrong or was reported while loading, so the
        // run ends with that text as its error and gives no time.
        if (!log.Lines().empty())
            state.SkipWithError(log.Lines().front().text.c_str());
        // Unloads and runs on untimed, so that the next pass does not share the application with
        // 2000 old plants.
        application.Scenes().Unload(scene);
        application.Run(0.1);
        state.ResumeTiming();
    }
}
BENCHMARK(LoadSceneOf2000)->Unit(benchmark::kMillisecond);

void SaveAndLoadARecord(benchmark::State& state)
{
    BenchRecord record;
    std::string error;
    // The record is read back into itself, so its values stay the same and each pass does equal
    // work.
    for (auto _ : state)
        Json::Read(Json::Write(record), record, error);
}
BENCHMARK(SaveAndLoadARecord);
} // namespace
