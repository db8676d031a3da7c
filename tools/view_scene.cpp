// Draws a scene into pictures, to check how it looks without playing it:
//     view_scene OUT.png SCENE X,Z,HEADING[,TILT[,HEIGHT]]... [--size WIDTHxHEIGHT] [--hour N] [--quality LEVEL]
//                [--player]
// Each place gives a picture: OUT-1.png, OUT-2.png ... The eye is HEIGHT metres above the ground there (1.7), looks
// towards HEADING (degrees, 0 north, 90 east) and TILT degrees down. With --player, the player stands there, seen as in
// play. It prints the processor time of each picture, summed over all cores: without a graphics chip, that is the cost
// of the picture.

#include "control/cameras/CameraSettings.h"
#include "control/cameras/PlayerCameras.h"
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/files/Files.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneFiles.h"
#include "ui/quality/QualityModel.h"
#include "world/time/GameTimeModel.h"

#include <chrono>
#include <cstdio>
#include <ctime>

namespace
{
struct Place
{
    float x = 0, z = 0, heading = 0, tilt = 5, height = 1.7f;
};

struct View
{
    Vector2 size{1280, 720};
    std::optional<float> hour;
    QualityID quality = QualityID::High;
    bool showsPlayer = false;
    std::vector<Place> places;
};

// Starts a new game there, in the light of the morning.
void GoTo(Application& application, const std::string& scene)
{
    EnvironmentSceneID id;
    if (!ParseEnum(scene, id))
        throw std::runtime_error("There is no place \"" + scene + "\"");
    EditorGameSettings::Instance()->skipsTutorial = true;
    application.Scenes().Load("CoreScene");
    application.Run(0.1);
    const Ref<Game::Models::PlayerScenesModel> scenes = Core::Model<Game::Models::PlayerScenesModel>();
    const auto arrive = [&]
    {
        for (int i = 0; i < 600 && scenes->SceneLoading(); ++i)
            application.RunFrame();
    };
    arrive();
    if (!scenes->PlayerOnLocation(id))
        scenes->TransitionToEnvironment(id, true);
    arrive();
}

double DrawingCost(Render::Window& window, const Render::Picture& picture)
{
    std::clock_t least = std::numeric_limits<std::clock_t>::max();
    for (int i = 0; i < 12; ++i) // the first picture prepares data for the others; other programs disturb the timing
    {
        const std::clock_t start = std::clock();
        window.Draw(picture, Drawing::Current().Meshes());
        window.PixelAt(0, 0); // waits until the picture is drawn
        least = std::min(least, std::clock() - start);
    }
    return 1000.0 * static_cast<double>(least) / CLOCKS_PER_SEC;
}

void PutPlayer(Application& application, const Vector3& ground, float heading)
{
    const Ref<Sundrift::PlayerEventHandler> player = Core::Model<Sundrift::PlayerEventHandler>();
    player->SetPosition(ground + Vector3(0, 0.1f, 0));
    player->SetRotation(Math::FromEuler(0, heading, 0));
    application.Scenes().FindObjectOfType<Vantor3D::CameraSettings>()->LookAhead();
    application.Run(1);
}

// Whether a place is on this ground: a cave beside the scene has its own.
bool Reaches(const Terrain& ground, const Vector3& place)
{
    const Vector3 inside = place - ground.GetTransform().Position();
    const Vector3& size = ground.Data()->size;
    return inside.x >= 0 && inside.z >= 0 && inside.x <= size.x && inside.z <= size.z;
}

void Draw(const std::filesystem::path& out, const std::string& scene, const View& view)
{
    const TemporaryFolder saves("view scene");
    Application application({.saveFolder = saves.Path(), .isStepped = true});
    Screen::Current().SetSize(view.size);
    application.Scenes().SetSource(std::make_unique<SceneFiles>(application.Settings().dataFolder));
    GoTo(application, scene);
    Core::Model<Game::Models::QualityModel>()->SetQuality(view.quality);
    if (const auto time = Core::Model<Game::Models::GameTimeModel>(); view.hour)
        time->SetEnviroTicks(time->DayDurationTicks() * 3 + time->GetHourTicks(*view.hour));
    application.Run(2.5); // until everything has adapted to the hour
    Render::Window window(
        {.width = static_cast<int>(view.size.x), .height = static_cast<int>(view.size.y), .hidden = true});
    GameObject& eye = GameObject::Make("Eye");
    auto& camera = eye.AddComponent<Camera>();
    camera.depth = 100;
    camera.farClip = 900;
    eye.SetActive(!view.showsPlayer);
    if (!view.showsPlayer)
        Core::Model<Game::Models::WorldCameraModel>()->SetCamera(camera);
    application.Run(0.1);
    const std::vector<Ref<Terrain>> grounds = application.Scenes().FindObjectsOfType<Terrain>();
    int number = 0;
    for (const Place& place : view.places)
    {
        Vector3 position(place.x, 0, place.z);
        const auto ground =
            std::ranges::find_if(grounds, [&](const auto& terrain) { return Reaches(*terrain, position); });
        if (ground != grounds.end())
            position.y = (*ground)->GetTransform().Position().y + (*ground)->SampleHeight(position);
        if (view.showsPlayer)
            PutPlayer(application, position, place.heading);
        eye.GetTransform().SetPosition(position + Vector3(0, place.height, 0));
        eye.GetTransform().SetRotation(Math::FromEuler(place.tilt, place.heading, 0));
        Drawing::Current().Look(); // lets the grass grow
        const auto start = std::chrono::steady_clock::now();
        Render::Picture picture = Drawing::Current().Look();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        picture.ui.Clear();
        const double cost = DrawingCost(window, picture);
        std::filesystem::path file = out;
        file.replace_filename(out.stem().string() + "-" + std::to_string(++number) + out.extension().string());
        if (std::string error; !window.SavePicture(file, error))
            throw std::runtime_error(error);
        std::printf(
            "%s: %zu things, gathered in %.2f ms, drawn for %.0f ms\n", file.c_str(), picture.world.instances.size(),
            took.count(), cost);
    }
}
} // namespace

int main(int count, char** arguments)
{
    View view;
    for (int i = 3; i < count; ++i)
    {
        Place place;
        const std::string_view name = arguments[i];
        if (name == "--player")
            view.showsPlayer = true;
        else if (name.starts_with("--") && i + 1 < count)
        {
            const char* const value = arguments[++i];
            if (name == "--size")
                std::sscanf(value, "%fx%f", &view.size.x, &view.size.y);
            else if (name == "--hour")
                view.hour = std::strtof(value, nullptr);
            else if (name == "--quality")
                ParseEnum(value, view.quality);
        }
        else if (
            std::sscanf(
                arguments[i], "%f,%f,%f,%f,%f", &place.x, &place.z, &place.heading, &place.tilt, &place.height) >= 3)
            view.places.push_back(place);
    }
    if (view.places.empty())
    {
        std::puts("view_scene OUT.png SCENE X,Z,HEADING[,TILT[,HEIGHT]]... [--size WxH] [--hour N] [--quality LEVEL]"
                  " [--player]");
        return 1;
    }
    try
    {
        Draw(arguments[1], arguments[2], view);
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
