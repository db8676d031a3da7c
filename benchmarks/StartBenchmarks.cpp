#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/EditorGameSettings.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Drawing.h"
#include "engine/scene/SceneFiles.h"
#include "game/Program.h"
#include "persistence/StorageModel.h"
#include "ProjectFolder.h"
#include "world/objects/WorldObjectCreator.h"

#include <benchmark/benchmark.h>
#include <ctime>
#include <iostream>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// What a player waits for: the start, the arrival in a place, the first seconds at home, a part that is put up, a frame
// of play, and the end.
// Each round runs in a process of its own, as a game does, or it would find what earlier rounds have left in memory.
// Times are those of all processors together, except where a frame is measured. To count instructions instead, which
// vary less on a busy machine; the second file of a process then holds what was measured:
//     valgrind --tool=callgrind --dump-before='*ProcessorSeconds*' build/bench/benchmarks
//     --benchmark_filter=Arrival/Mine
namespace
{
using namespace Game::Models;
using RealClock = std::chrono::steady_clock;

struct Measured
{
    double seconds = 0;
    double slowFrames = 0;
    double longestFrame = 0; // in seconds of one processor
};

// Runs this in a new process, and returns what it has measured.
template <class Call>
Measured InNewProcess(Call call)
{
    void* const shared = mmap(nullptr, sizeof(Measured), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto* const result = new (shared) Measured;
    std::cout.flush();
    if (const pid_t child = fork(); child == 0)
    {
        *result = call();
        std::_Exit(0);
    }
    else
        waitpid(child, nullptr, 0);
    const Measured measured = *result;
    munmap(shared, sizeof(Measured));
    return measured;
}

double SecondsOf(clockid_t clock)
{
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

[[gnu::noinline]] double ProcessorSeconds()
{
    return SecondsOf(CLOCK_PROCESS_CPUTIME_ID);
}

constexpr double frameSeconds = 1.0 / 60;

class Player
{
public:
    Player(const std::filesystem::path& saves, const std::filesystem::path& ways, bool isStepped)
        : application({.dataFolder = PROJECT_FOLDER "/data", .saveFolder = saves, .isStepped = isStepped})
    {
        Navigation::KeepIn(ways);
        application.Scenes().SetSource(std::make_unique<SceneFiles>(application.Settings().dataFolder));
        EditorGameSettings::Instance()->skipsTutorial = true;
        const auto load = application.Scenes().Load("CoreScene");
        while (!load->IsDone())
            application.RunFrame();
        scenes = Core::Model<PlayerScenesModel>();
    }
    void Arrive()
    {
        while (scenes->SceneLoading() || Navigation::Current().IsBuilding())
            application.RunFrame();
    }

    LogCapture log;
    Application application;
    Ref<PlayerScenesModel> scenes;
};

// From the start of the program to its first scene.
void Start(benchmark::State& state)
{
    const TemporaryFolder saves("start benchmark");
    const auto start = [&]
    {
        const LogCapture log;
        Game::Options options;
        options.seconds = 0;
        options.dataFolder = PROJECT_FOLDER "/data";
        options.saveFolder = saves.Path();
        Game::Program(options).Run();
        return Measured{ProcessorSeconds()};
    };
    for (auto _ : state)
        state.SetIterationTime(InNewProcess(start).seconds);
}
BENCHMARK(Start)->UseManualTime()->Unit(benchmark::kMillisecond);

// The way into a place, on a machine where nobody or where somebody has been there before.
void Arrival(benchmark::State& state, EnvironmentSceneID place, bool isKnown)
{
    for (auto _ : state)
    {
        const TemporaryFolder ways("ways benchmark");
        const auto arrive = [&]
        {
            const TemporaryFolder saves("arrival benchmark");
            Player player(saves.Path(), ways.Path(), true);
            double begin = ProcessorSeconds();
            player.Arrive();
            if (!player.scenes->PlayerOnLocation(place))
            {
                begin = ProcessorSeconds();
                player.scenes->TransitionToEnvironment(place, true);
                player.Arrive();
            }
            return Measured{ProcessorSeconds() - begin};
        };
        if (isKnown)
            InNewProcess(arrive);
        state.SetIterationTime(InNewProcess(arrive).seconds);
    }
}
#define ARRIVAL(place)                                                                                                 \
    BENCHMARK_CAPTURE(Arrival, place, EnvironmentSceneID::place, false)                                                \
        ->UseManualTime()                                                                                              \
        ->Unit(benchmark::kMillisecond);                                                                               \
    BENCHMARK_CAPTURE(Arrival, place##Again, EnvironmentSceneID::place, true)                                          \
        ->UseManualTime()                                                                                              \
        ->Unit(benchmark::kMillisecond)
ARRIVAL(MainIsland);
ARRIVAL(Church);
ARRIVAL(Waterfall);
ARRIVAL(Mine);

// Puts up huts of eight parts around the player.
void BuildHome(int parts)
{
    const auto creator = Core::Model<Game::WorldObjectCreator>();
    const Vector3 middle = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    for (int i = 0; i < parts / 8; ++i)
    {
        const Vector3 place =
            middle + Vector3(static_cast<float>(i % 16) * 5 - 40, 0, static_cast<float>(i / 16) * 5 - 40);
        const auto stand = [&](WorldObjectID kind, const Vector3& offset, float heading)
        { creator->Create(kind, place + offset, Math::FromEuler(0, heading, 0)); };
        stand(WorldObjectID::construction_wood_foundation_square, {}, 0);
        for (const float heading : {0.0f, 90.0f, 180.0f, 270.0f})
            stand(
                WorldObjectID::construction_wood_wall_solid,
                Vector3(0, 0.3f, 0) + Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1.5f), heading);
        stand(WorldObjectID::construction_wood_roof_square, {0, 3.1f, 0}, 0);
        stand(WorldObjectID::construction_wood_wall_half, {0, 3.1f, 1.5f}, 0);
        stand(WorldObjectID::construction_wood_wall_half, {0, 3.1f, -1.5f}, 180);
    }
}

// Leaves such a home in this folder.
void SaveHome(const std::filesystem::path& saves, const std::filesystem::path& ways, int parts)
{
    InNewProcess(
        [&]
        {
            Player player(saves, ways, true);
            player.Arrive();
            BuildHome(parts);
            player.application.Run(1);
            Core::Model<Core::Storage::StorageModel>()->SaveChanged();
            return Measured();
        });
}

// The first two seconds of play in a large home: the longest frame after the first, how many take over 33 ms, and the
// longest in milliseconds of the one processor that runs the frames.
void FirstSecondsAtHome(benchmark::State& state)
{
    const TemporaryFolder saves("home benchmark"), ways("ways benchmark");
    SaveHome(saves.Path(), ways.Path(), static_cast<int>(state.range(0)));
    double slow = 0, longest = 0;
    for (auto _ : state)
    {
        const Measured measured = InNewProcess(
            [&]
            {
                Player player(saves.Path(), ways.Path(), false);
                Measured frames;
                for (int left = 121, isPlaying = 0; left > 0; left -= isPlaying)
                {
                    const RealClock::time_point begin = RealClock::now();
                    const double busyBefore = SecondsOf(CLOCK_THREAD_CPUTIME_ID);
                    player.application.RunFrame(frameSeconds);
                    const double busy = SecondsOf(CLOCK_THREAD_CPUTIME_ID) - busyBefore;
                    const double seconds = std::chrono::duration<double>(RealClock::now() - begin).count();
                    if (std::exchange(isPlaying, !player.scenes->SceneLoading()))
                    {
                        frames.seconds = std::max(frames.seconds, seconds);
                        frames.longestFrame = std::max(frames.longestFrame, busy);
                        frames.slowFrames += seconds > 0.033;
                    }
                    std::this_thread::sleep_for(std::chrono::duration<double>(frameSeconds - seconds));
                }
                return frames;
            });
        state.SetIterationTime(measured.seconds);
        slow += measured.slowFrames;
        longest = std::max(longest, measured.longestFrame);
    }
    state.counters["slow"] = slow / static_cast<double>(state.iterations());
    state.counters["longest"] = longest * 1000;
}
BENCHMARK(FirstSecondsAtHome)->Arg(2000)->UseManualTime()->Unit(benchmark::kMillisecond);

// The end of the game in a large home, with grass around it.
void Quit(benchmark::State& state)
{
    const TemporaryFolder saves("quit benchmark"), ways("ways benchmark");
    SaveHome(saves.Path(), ways.Path(), static_cast<int>(state.range(0)));
    for (auto _ : state)
        state.SetIterationTime(InNewProcess(
                                   [&]
                                   {
                                       Player player(saves.Path(), ways.Path(), true);
                                       player.Arrive();
                                       player.application.Run(1);
                                       Drawing::Current().Look();
                                       const double begin = ProcessorSeconds();
                                       player.application.Shutdown();
                                       return Measured{ProcessorSeconds() - begin};
                                   })
                                   .seconds);
}
BENCHMARK(Quit)->Arg(0)->Arg(2000)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// A foundation is put up on the island, and creatures learn of it.
void PlacingAPartOnTheIsland(benchmark::State& state)
{
    for (auto _ : state)
    {
        const Measured measured = InNewProcess(
            [&]
            {
                const TemporaryFolder saves("part benchmark"), ways("ways benchmark");
                constexpr int parts = 20;
                Player player(saves.Path(), ways.Path(), true);
                player.Arrive();
                player.application.Run(2);
                Drawing::Current().Look(); // grows the grass
                const auto play = [&](bool builds)
                {
                    const Vector3 place = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
                    const double begin = ProcessorSeconds();
                    for (int i = 0; i < parts; ++i)
                    {
                        if (builds)
                            Core::Model<Game::WorldObjectCreator>()->Create(
                                WorldObjectID::construction_wood_foundation_square,
                                place + Vector3(static_cast<float>(i) * 4 - 40, 0, 10), glm::identity<Quaternion>());
                        player.application.Run(0.7);
                    }
                    return ProcessorSeconds() - begin;
                };
                const double idle = play(false);
                return Measured{(play(true) - idle) / parts};
            });
        state.SetIterationTime(measured.seconds);
    }
}
BENCHMARK(PlacingAPartOnTheIsland)->UseManualTime()->Unit(benchmark::kMillisecond);

// The logic of a frame on the island, when nobody is near.
void AFrameOfPlay(benchmark::State& state)
{
    for (auto _ : state)
        state.SetIterationTime(InNewProcess(
                                   []
                                   {
                                       const TemporaryFolder saves("play benchmark"), ways("ways benchmark");
                                       constexpr int seconds = 300;
                                       Player player(saves.Path(), ways.Path(), true);
                                       player.Arrive();
                                       player.application.Run(10);
                                       const double begin = ProcessorSeconds();
                                       player.application.Run(seconds);
                                       return Measured{(ProcessorSeconds() - begin) * frameSeconds / seconds};
                                   })
                                   .seconds);
}
BENCHMARK(AFrameOfPlay)->Iterations(1)->UseManualTime()->Unit(benchmark::kMicrosecond);
} // namespace
