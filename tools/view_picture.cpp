// Draws view templates into pictures, to see how they look:
//     view_picture OUT.png VIEW... [--size WIDTHxHEIGHT] [--language LANGUAGE]
//     view_picture OUT.png --icons
// A view is a template's name or the id under which it opens (QuestionPopupConfig). Several are shown at once, each on
// its layer. Without a size there is one picture for a desktop window and one for a long phone. With a language, the
// running game shows the views, filled in by their controllers.

#include "core/controllers/ControllersSystem.h"
#include "core/EditorGameSettings.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ModelsSystem.h"
#include "engine/files/Files.h"
#include "engine/input/Screen.h"
#include "engine/render/Icons.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneFiles.h"
#include "engine/scene/Template.h"
#include "engine/ui/Ui.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/ViewTemplates.h"

#include <cstdio>
#include <glm/gtc/matrix_transform.hpp>

using namespace Game::Views;

namespace
{
// Makes the icons known to the window and also returns their names. Draw needs the first for all
// views and the second just for the sheet of icons.
std::vector<std::string> AddIcons(Render::Window& window)
{
    std::vector<std::string> names;
    for (const auto& file : Files::List(Application::Current().Settings().dataFolder / "icons"))
    {
        const std::string text = Files::Read(file);
        window.AddIcons(text);
        for (const auto& [name, icon] : Render::ReadIcons(text))
            names.push_back(name);
    }
    return names;
}

// A bright and a dark object, since the world shines through panels.
void AddIsland(Render::World& world)
{
    const auto add = [&](Render::MeshId mesh, Vector3 place, Vector3 size, Color color)
    {
        // Scales first and then moves, so the place is not multiplied by the size.
        const Matrix4 matrix = glm::scale(glm::translate(Matrix4(1), place), size);
        world.instances.push_back({.mesh = mesh, .matrix = matrix, .color = color});
    };
    add(Render::MeshId::Plane, {0, 0, 30}, {200, 1, 200}, {0.55f, 0.68f, 0.32f, 1});
    for (int i = 0; i < 14; ++i)
    {
        // The remainders scatter the trees but give the same places in each run, so pictures can
        // be compared. Tree 1 stands at x = 37 - 20 = 17 and z = 23 + 9 = 32; x stays within -20
        // to 20 and z within 9 to 37.
        const Vector3 place(static_cast<float>(i * 37 % 41) - 20, 0, static_cast<float>(i * 23 % 29) + 9);
        add(Render::MeshId::Cylinder, place + Vector3(0, 1, 0), {0.5f, 2, 0.5f}, {0.45f, 0.3f, 0.18f, 1});
        add(Render::MeshId::Cone, place + Vector3(0, 3.5f, 0), {3, 4, 3}, {0.24f, 0.47f, 0.22f, 1});
    }
}

// Puts a view below the layer where the game would open it. A name that matches no entry of the
// table is taken as a template's name and goes to the Base layer, so parts that are not views of
// their own can be drawn too.
void ShowView(const std::string& name, GameObject& views)
{
    std::string source = name;
    LayerID layer = LayerID::Base;
    for (const ViewConfigData& config : ViewTable())
        if (NameOf(config.ViewConfigID) == name || ViewTemplateName(config) == name)
        {
            source = ViewTemplateName(config);
            // An entry without a layer goes to the Window layer.
            layer = config.LayerID == LayerID::None ? LayerID::Window : config.LayerID;
            break;
        }
    const Ref<Transform> container = (*views.GetComponent<LayersProvider>())[layer];
    GameObject& object = Instantiate(Assets::Current().FindTemplate(source), container);
    // A template without an IView is drawn just as it was instantiated.
    if (const Ref<IView> view = object.GetComponent<IView>())
        view->Show();
}

void DrawIcons(const std::vector<std::string>& names, Render::UiList& ui, Vector2 size)
{
    constexpr float cell = 128;
    // Only whole cells count: 1280 / 128 gives 10 columns, so icon 12 lands in column 2 of row 1,
    // at (256, 128).
    const int columns = static_cast<int>(size.x / cell);
    for (int i = 0; i < static_cast<int>(names.size()); ++i)
    {
        const Vector2 at(static_cast<float>(i % columns) * cell, static_cast<float>(i / columns) * cell);
        ui.AddBox({at.x + 4, at.y + 4, cell - 8, cell - 8}, {.color = {0.15f, 0.12f, 0.09f, 0.9f}, .radius = 12});
        ui.AddImage({at.x + 24, at.y + 12, 80, 80}, names[static_cast<std::size_t>(i)]);
        ui.AddText({at.x + 10, at.y + 96}, names[static_cast<std::size_t>(i)], 16, {1, 1, 1, 1});
    }
}

// Shows the views in a new game.
void ShowInGame(const std::vector<std::string>& views, LocalizationLanguageID language)
{
    SceneManager& scenes = SceneManager::Current();
    scenes.SetSource(std::make_unique<SceneFiles>(Application::Current().Settings().dataFolder));
    EditorGameSettings::Instance()->skipsTutorial = true;
    const auto load = scenes.Load("CoreScene");
    // Loading moves on with the frames, so they have to be run here until it is done.
    while (!load->IsDone())
        Application::Current().RunFrame();
    // Leaves out the island behind the views, and the loading screen that would cover them.
    Core::Model<Core::Controllers::ControllersSystem>()->SetClass(ControllerID::PlayerScenesController, "none");
    Core::Model<Game::Models::LocalizationModel>()->SetLanguage(language);
    for (const std::string& name : views)
    {
        ViewConfigID id{};
        if (!ParseEnum(name, id))
            throw std::runtime_error("There is no view \"" + name + "\"");
        ViewsSystem::Instance()->Show(id);
    }
}

// Makes one picture with an application of its own, so nothing that one size has opened or saved
// carries over to the next.
void Draw(
    const std::vector<std::string>& views, Vector2 size, LocalizationLanguageID language,
    const std::filesystem::path& file)
{
    // Declared before the application and therefore destroyed after it: the folder is there as
    // long as the game may save to it.
    const TemporaryFolder saves("view picture");
    Application application({.saveFolder = saves.Path(), .isStepped = true});
    Screen::Current().SetSize(size);
    // The whole screen is safe, so views keep no distance from the edges for a notch.
    Screen::Current().SetSafeArea({0, 0, size.x, size.y});
    Render::Window window({.width = static_cast<int>(size.x), .height = static_cast<int>(size.y), .hidden = true});
    const std::vector<std::string> icons = AddIcons(window);

    Render::Picture picture;
    AddIsland(picture.world);
    // The view matrix is the inverse of the camera's own placement, 2.5 above the ground.
    picture.world.camera.view = glm::inverse(glm::translate(Matrix4(1), Vector3(0, 2.5f, 0)));
    picture.world.camera.projection = glm::perspective(glm::radians(60.f), size.x / size.y, 0.1f, 200.f);

    // Holds only if --icons is the single name left; the sheet needs no views and no running time.
    if (views == std::vector<std::string>{"--icons"})
        DrawIcons(icons, picture.ui, size);
    else
    {
        if (language != LocalizationLanguageID::None)
            ShowInGame(views, language);
        else
        {
            // The root brings the LayersProvider in which ShowView looks up its containers, so it
            // has to come first.
            GameObject& root = Instantiate(Assets::Current().FindTemplate("Views"));
            for (const std::string& name : views)
                ShowView(name, root);
        }
        application.Run(1); // until all views have opened
        Ui::Current().Paint(picture.ui);
    }
    window.Draw(picture, {});
    std::string error;
    if (!window.SavePicture(file, error))
        throw std::runtime_error(error);
    std::printf("%s\n", file.c_str());
}
} // namespace

int main(int count, char** arguments)
{
    // Options are cut out of this list below, until the output file and the views are left.
    std::vector<std::string> views(arguments + 1, arguments + count);
    std::vector<Vector2> sizes{{1280, 720}, {2340, 1080}};
    if (const auto option = std::ranges::find(views, "--size"); option != views.end() && option + 1 != views.end())
    {
        Vector2 size;
        // Both numbers are needed. A value such as 1280 alone keeps the two default sizes, though
        // it is removed from the list like a complete one.
        if (std::sscanf((option + 1)->c_str(), "%fx%f", &size.x, &size.y) == 2)
            sizes = {size};
        views.erase(option, option + 2);
    }
    // None makes Draw show the bare templates instead of starting the game.
    LocalizationLanguageID language = LocalizationLanguageID::None;
    if (const auto option = std::ranges::find(views, "--language"); option != views.end() && option + 1 != views.end())
    {
        ParseEnum(*(option + 1), language);
        views.erase(option, option + 2);
    }
    // One entry is the output file, so at least one view or --icons has to follow it.
    if (views.size() < 2)
    {
        std::puts(
            "view_picture OUT.png VIEW... [--size WIDTHxHEIGHT] [--language LANGUAGE]\nview_picture OUT.png --icons");
        return 1;
    }
    // Copied before the entry is erased; what remains are the views alone.
    const std::filesystem::path out = views.front();
    views.erase(views.begin());
    try
    {
        for (const Vector2& size : sizes)
        {
            std::filesystem::path file = out;
            // Several pictures need different names: out.png becomes out-1280.png and
            // out-2340.png. A single picture keeps the name as given.
            if (sizes.size() > 1)
                file.replace_filename(
                    out.stem().string() + "-" + std::to_string(static_cast<int>(size.x)) + out.extension().string());
            Draw(views, size, language, file);
        }
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
