/*
 * Builds a village of wooden huts in the running game and times three kinds of work in it. Each
 * benchmark makes its own Village, whose constructor loads the scene, stands the huts and lets the
 * game run on, so that none of this is timed. The benchmarks then add parts through Village::Stand
 * and reach the game's models through Village::Get. Their argument is the number of hut parts, so
 * that the results show how the cost grows with the size of the home.
 */
#include "base/building/BuildingModeModel.h"
#include "base/building/BuildingProcessModel.h"
#include "base/framework/BuilderBehaviour.h"
#include "control/player/PlayerEventHandler.h"
#include "core/controllers/ControllersSystem.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ControllerID.h"
#include "core/ids/WorldObjectID.h"
#include "core/ModelsSystem.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/scene/SceneFiles.h"
#include "persistence/StorageModel.h"
#include "ProjectFolder.h"
#include "world/objects/WorldObjectCreator.h"

#include <benchmark/benchmark.h>

// A village of huts around the player, who is building: measures a frame, putting up a part, and saving.
namespace
{
using namespace Game::Models;
using namespace Framewright::Runtimes;

class Village
{
public:
    explicit Village(int parts)
    {
        application.Scenes().SetSource(std::make_unique<SceneFiles>(application.Settings().dataFolder));
        EditorGameSettings::Instance()->skipsTutorial = true;
        const auto load = application.Scenes().Load("CoreScene");
        // The load goes on during frames, so frames have to run until it is done; the models are
        // asked for only after that.
        while (!load->IsDone())
            application.RunFrame();
        Get<Core::Controllers::ControllersSystem>()->SetClass(ControllerID::PlayerScenesController, "none");
        application.Run(0.5);
        // A hut has eight parts: a foundation, four walls, a roof and two half walls. So 496 parts
        // make 62 huts, and a count that eight does not divide is rounded up to a whole hut.
        for (int i = 0; i < parts; i += 8)
        {
            // Eight huts make a row. Part 72 begins hut 9, in column 1 of row 1, at x = -13 and z
            // = -13.
            const Vector3 place(static_cast<float>(i / 8 % 8) * 5 - 18, 0, static_cast<float>(i / 64) * 5 - 18);
            Stand(WorldObjectID::construction_wood_foundation_square, place, 0);
            for (int side = 0; side < 4; ++side)
            {
                const float heading = static_cast<float>(side) * 90;
                // The heading turns the offset as well as the wall, so each wall stands 1.5 from
                // the middle on its own side.
                Stand(
                    WorldObjectID::construction_wood_wall_solid,
                    place + Vector3(0, 0.3f, 0) + Math::FromEuler(0, heading, 0) * Vector3(0, 0, 1.5f), heading);
            }
            Stand(WorldObjectID::construction_wood_roof_square, place + Vector3(0, 3.1f, 0), 0);
            Stand(WorldObjectID::construction_wood_wall_half, place + Vector3(0, 3.1f, 1.5f), 0);
            Stand(WorldObjectID::construction_wood_wall_half, place + Vector3(0, 3.1f, -1.5f), 180);
        }
        // The divisor is a double, or 48 parts would add nothing; 8000 parts add about 1.3
        // seconds.
        application.Run(0.5 + parts / 6000.0); // a large home settles for a while
        Get<BuildingModeModel>()->SetBuildingActive(true);
        application.Run(0.5);
    }

    template <class T>
    static Ref<T> Get()
    {
        return Core::Model<T>();
    }
    static Game::WorldObjectModel& Stand(WorldObjectID kind, const Vector3& place, float heading)
    {
        return Get<Game::WorldObjectCreator>()->Create(kind, place, Math::FromEuler(0, heading, 0));
    }

    // Declared before the application, which needs its path and is destroyed first, so the folder
    // outlasts it.
    const TemporaryFolder saves{"village"};
    Application application{{
        .dataFolder = PROJECT_FOLDER "/data",
        .saveFolder = saves.Path(),
        .isStepped = true,
    }};
};

void FrameWhileBuilding(benchmark::State& state)
{
    LogCapture log;
    Village village(static_cast<int>(state.range(0)));
    for (auto _ : state)
        village.application.RunFrame();
}
BENCHMARK(FrameWhileBuilding)->Arg(48)->Arg(496)->Unit(benchmark::kMicrosecond);

void PlacingAPart(benchmark::State& state)
{
    LogCapture log;
    Village village(static_cast<int>(state.range(0)));
    float x = -30;
    for (auto _ : state)
    {
        Village::Stand(WorldObjectID::construction_wood_foundation_square, {x, 0, 30}, 0);
        village.application.RunFrame();
        // Moves on so that no two foundations share a place: twenty passes go from -30 to 65.
        x += 5;
    }
}
// Each pass leaves a part behind, so the passes are fixed at 20 to keep the village near its
// stated size.
BENCHMARK(PlacingAPart)->Arg(48)->Arg(496)->Arg(8000)->Iterations(20)->Unit(benchmark::kMicrosecond);

// Saves the parts that changed since the last pass: here, one.
void SavingAHouse(benchmark::State& state)
{
    LogCapture log;
    Village village(static_cast<int>(state.range(0)));
    const auto storage = Village::Get<Core::Storage::StorageModel>();
    // Saves the huts themselves before timing, or the first pass would have to save the whole
    // village.
    storage->SaveChanged();
    float x = -30;
    for (auto _ : state)
    {
        state.PauseTiming();
        Village::Stand(WorldObjectID::construction_wood_foundation_square, {x += 5, 0, 30}, 0);
        state.ResumeTiming();
        storage->SaveChanged();
    }
}
BENCHMARK(SavingAHouse)->Arg(48)->Arg(496)->Iterations(20)->Unit(benchmark::kMicrosecond);
} // namespace
