/*
 * Times frames of the island while creatures live on it. The scene is loaded and run first, since
 * the creatures are placed around the player and on the navigation mesh that the scene provides. A
 * near ring holds the awake creatures and a far ring the sleeping ones, and the game runs ten more
 * seconds before frames are timed.
 */
#include "control/player/PlayerEventHandler.h"
#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "engine/Application.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/SceneFiles.h"
#include "engine/scene/Template.h"
#include "ProjectFolder.h"

#include <benchmark/benchmark.h>

namespace
{
// A frame of play on the island, without drawing, with this many creatures awake and twice as many asleep.
void IslandWithCreatures(benchmark::State& state)
{
    const TemporaryFolder saves("creature benchmark");
    Application application({.dataFolder = PROJECT_FOLDER "/data", .saveFolder = saves.Path(), .isStepped = true});
    LogCapture log;
    application.Scenes().SetSource(std::make_unique<SceneFiles>(application.Settings().dataFolder));
    EditorGameSettings::Instance()->skipsTutorial = true;
    application.Scenes().Load("CoreScene");
    application.Run(5);
    const Vector3 player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform().Position();
    Random random(5);
    const auto put = [&](const char* name, float nearest, float farthest)
    {
        // A random spot may have no walkable ground near it, so another is tried; after 100 misses
        // this creature is left out without a word.
        for (int tries = 0; tries < 100; ++tries)
        {
            const Vector3 way = Math::FromEuler(0, random.Range(0.0f, 360.0f), 0) * Vector3(0, 0, 1);
            const Vector3 place = player + way * random.Range(nearest, farthest);
            // Only x and z come from the random place. The search starts at height 3, and the
            // creature stands at the height that is found.
            if (const auto ground = Navigation::Current().SamplePosition({place.x, 3, place.z}, 6))
            {
                Instantiate(Assets::Current().FindTemplate(name), *ground, glm::identity<Quaternion>());
                return;
            }
        }
    };
    constexpr std::array awake{"zombie_base", "animal_chicken", "zuzado_warrior", "deer"};
    // Each round adds one creature near the player and two far away, so 100 rounds make 25 of each
    // awake kind and 200 in the far ring.
    for (int i = 0; i < state.range(0); ++i)
    {
        put(awake[static_cast<std::size_t>(i) % awake.size()], 16, 50);
        put("zombie_base", 90, 200);
        put("animal_boar", 90, 200);
    }
    application.Run(10);
    for (auto _ : state)
        application.RunFrame();
}
BENCHMARK(IslandWithCreatures)->Arg(0)->Arg(100)->Unit(benchmark::kMicrosecond);
} // namespace
