#pragma once

#include "core/controllers/ControllersSystem.h"
#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/files/Json.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/scene/ObjectReader.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/RectTransform.h"
#include "items/containers/HotBarModel.h"
#include "ProjectFolder.h"
#include "services/purchases/PurchasesModel.h"

#include <gmock/gmock.h>
#include <unistd.h>

// Keeps the core scene, which was just loaded, from loading the scene that the player is in.
inline void StayInCoreScene()
{
    ControllerID id{};
    ParseEnum("PlayerScenesController", id); // naming the enumerator would rebuild every test for each new id
    Core::Model<Core::Controllers::ControllersSystem>()->SetClass(id, "none");
}

// A game whose core scene, the same as the player's, has just been loaded. The island and other places are loaded only
// if a test wants the world, and the tutorial runs only if the test doesn't skip it.
class CoreScene : public testing::Test
{
protected:
    enum class World
    {
        No,
        Yes,
    };

    explicit CoreScene(World world = World::No, bool skips = true) : skipsTutorial(skips), _world(world)
    {
        std::filesystem::remove_all(saveFolder);
        Restart();
    }
    ~CoreScene() override
    {
        _application.reset();
        std::filesystem::remove_all(saveFolder);
    }

    // Closes the game and starts it again with the same save files. References to its objects become empty.
    void Restart()
    {
        _application.reset();
        _application.emplace(
            ApplicationSettings{.dataFolder = PROJECT_FOLDER "/data", .saveFolder = saveFolder, .isStepped = true});
        application.Scenes().SetSource(std::make_unique<SceneFiles>(application.Settings().dataFolder));
        EditorGameSettings::Instance()->skipsTutorial = skipsTutorial;
        LoadCoreScene();
    }
    void Close() { _application.reset(); }
    void LoadCoreScene()
    {
        const auto load = application.Scenes().Load("CoreScene");
        while (!load->IsDone())
            application.RunFrame();
        if (_world == World::No)
            StayInCoreScene();
    }
    template <class T>
    static Ref<T> Find()
    {
        return Core::Model<T>();
    }
    // Removes the items that a new game begins with.
    static void PutToolsAway()
    {
        const auto hotBar = Find<Game::Models::HotBarModel>();
        for (int cell = 1; cell < hotBar->ItemsContainer().CountCells(); ++cell)
            hotBar->ItemsContainer().ClearCell(cell);
    }
    // Makes everything that adverts offer cost coins instead.
    static void TakeAdvertsAway()
    {
        const auto& purchasers = Find<Game::Models::PurchasesModel>()->PurchasersProvider();
        for (const auto& [number, name] : NamesOf(PurchaseID()))
            if (name.ends_with("Watch"))
                purchasers->Set(static_cast<PurchaseID>(number), {});
    }
    // How often clips whose names begin so were played, among the latest 128 sounds.
    static std::ptrdiff_t Heard(std::string_view clip)
    {
        return std::ranges::count_if(
            Audio::Current().Sounds(), [&](const PlayedSound& sound) { return sound.clip->Name().starts_with(clip); });
    }
    // Adds objects, written like the list in a scene file.
    static std::vector<Ref<GameObject>> AddObjects(std::string_view text)
    {
        const JsonDocument document(text);
        std::vector<Ref<GameObject>> added;
        for (auto& object : ObjectReader("test").Read(document.Root()))
            added.emplace_back(SceneManager::Current().Add(std::move(object)));
        return added;
    }

    static void Push(WindowEvent event) { Input::Current().Push(std::move(event)); }
    static void Press(Key key) { Push({.kind = WindowEvent::Kind::KeyDown, .key = key}); }
    static void Release(Key key) { Push({.kind = WindowEvent::Kind::KeyUp, .key = key}); }
    void Tap(Key key)
    {
        Press(key);
        application.RunFrame();
        Release(key);
        application.RunFrame();
    }
    // The position counts from the upper left corner.
    void Click(MouseButton button = MouseButton::Left, Vector2 position = {0, 0})
    {
        for (const auto kind : {WindowEvent::Kind::MouseDown, WindowEvent::Kind::MouseUp})
        {
            Push({.kind = kind, .button = button, .position = position});
            application.RunFrame();
        }
    }
    // Clicks with the mouse in the middle of an element of the UI. Another element that covers it gets the click.
    void Click(const Ref<Component>& element)
    {
        const Rect area = element->GetComponent<RectTransform>()->WorldRect();
        Click(MouseButton::Left, {area.Center().x, Screen::Current().Size().y - area.Center().y});
    }
    void Click(const Ref<Component>& view, std::string_view path) { Click(view->GetTransform().Find(path)); }

    bool skipsTutorial; // a change applies from the next restart
    LogCapture log;
    const std::filesystem::path saveFolder =
        std::filesystem::path(testing::TempDir()) / ("core scene " + std::to_string(getpid()));

private:
    World _world;
    std::optional<Application> _application{std::in_place}; // else there would be nothing to refer to

protected:
    Application& application = *_application; // the running game, also after a restart
};
