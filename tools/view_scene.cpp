// Draws a scene into pictures, to see how it looks without playing it:
//     view_scene OUT.png SCENE X,Z,HEADING[,TILT[,HEIGHT]]... [--size WIDTHxHEIGHT] [--player]
// Each place gives a picture: OUT-1.png, OUT-2.png ... The eye is HEIGHT metres above the ground there (1.7), looks
// towards HEADING (degrees, 0 north, 90 east) and TILT degrees down. With --player it is the player who stands there,
// seen as in play.

#include "control/cameras/CameraSettings.h"
#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/physics/Terrain.h"
#include "engine/render/Drawing.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneFiles.h"

#include <chrono>
#include <cstdio>
#include <unistd.h>

namespace
{
struct Place
{
    float x = 0, z = 0, heading = 0, tilt = 5, height = 1.7f;
};

// As the player who begins a new game there: with the light of the morning.
void GoTo(Application& application, const std::string& scene)
{
    EnvironmentSceneID id;
    if (!ParseEnum(scene, id))
        throw std::runtime_error("There is no place \"" + scene + "\"");
    application.Scenes().Load("CoreScene");
    application.Run(0.1);
    const Ref<Game::Models::PlayerScenesModel> scenes =
        Core::ModelsSystem::Instance()->Get<Game::Models::PlayerScenesModel>();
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

void PutPlayer(Application& application, const Vector3& ground, float heading)
{
    const Ref<Core::ModelsSystem> models = Core::ModelsSystem::Instance();
    const Ref<Sundrift::PlayerEventHandler> player = models->Get<Sundrift::PlayerEventHandler>();
    player->SetPosition(ground + Vector3(0, 0.1f, 0));
    player->SetRotation(Math::FromEuler(0, heading, 0));
    application.Scenes().FindObjectOfType<Vantor3D::CameraSettings>()->LookAhead();
    application.Run(1);
}

void Draw(
    const std::filesystem::path& out, const std::string& scene, const std::vector<Place>& places, Vector2 size,
    bool showsPlayer)
{
    const auto saves = std::filesystem::temp_directory_path() / ("view scene " + std::to_string(getpid()));
    Application application({.saveFolder = saves, .isStepped = true});
    Screen::Current().SetSize(size);
    application.Scenes().SetSource(std::make_unique<SceneFiles>(application.Settings().dataFolder));
    GoTo(application, scene);
    Render::Window window({.width = static_cast<int>(size.x), .height = static_cast<int>(size.y), .hidden = true});
    GameObject& eye = GameObject::Make("Eye");
    auto& camera = eye.AddComponent<Camera>();
    camera.depth = 100;
    camera.farClip = 900;
    eye.SetActive(!showsPlayer);
    const Ref<Terrain> ground = application.Scenes().FindObjectOfType<Terrain>();
    int number = 0;
    for (const Place& place : places)
    {
        Vector3 position(place.x, 0, place.z);
        if (ground)
            position.y = ground->GetTransform().Position().y + ground->SampleHeight(position);
        if (showsPlayer)
            PutPlayer(application, position, place.heading);
        eye.GetTransform().SetPosition(position + Vector3(0, place.height, 0));
        eye.GetTransform().SetRotation(Math::FromEuler(place.tilt, place.heading, 0));
        Drawing::Current().Look(); // lets the grass grow
        const auto start = std::chrono::steady_clock::now();
        Render::Picture picture = Drawing::Current().Look();
        const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
        picture.ui.Clear();
        window.Draw(picture, Drawing::Current().Meshes());
        std::filesystem::path file = out;
        file.replace_filename(out.stem().string() + "-" + std::to_string(++number) + out.extension().string());
        if (std::string error; !window.SavePicture(file, error))
            throw std::runtime_error(error);
        std::printf(
            "%s: %zu things, gathered in %.2f ms\n", file.c_str(), picture.world.instances.size(), took.count());
    }
    std::filesystem::remove_all(saves);
}
} // namespace

int main(int count, char** arguments)
{
    std::vector<Place> places;
    Vector2 size(1280, 720);
    bool showsPlayer = false;
    for (int i = 3; i < count; ++i)
    {
        Place place;
        if (std::string_view(arguments[i]) == "--size" && i + 1 < count)
            std::sscanf(arguments[++i], "%fx%f", &size.x, &size.y);
        else if (std::string_view(arguments[i]) == "--player")
            showsPlayer = true;
        else if (
            std::sscanf(
                arguments[i], "%f,%f,%f,%f,%f", &place.x, &place.z, &place.heading, &place.tilt, &place.height) >= 3)
            places.push_back(place);
    }
    if (places.empty())
    {
        std::puts("view_scene OUT.png SCENE X,Z,HEADING[,TILT[,HEIGHT]]... [--size WIDTHxHEIGHT] [--player]");
        return 1;
    }
    try
    {
        Draw(arguments[1], arguments[2], places, size, showsPlayer);
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
