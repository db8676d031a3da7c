#pragma once

#include "core/controllers/ControllersSystem.h"
#include "core/EditorGameSettings.h"
#include "core/ModelsSystem.h"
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

// Keeps the core scene, which was just loaded, from bringing the place where the player is.
inline void StayInCoreScene()
{
    ControllerID id{};
    ParseEnum("PlayerScenesController", id); // a value named here would build every test anew for each new id
    Core::Model<Core::Controllers::ControllersSystem>()->SetClass(id, "none");
}

// A game with its core scene, as the player has it, at the moment when it has just been loaded. The island and other
// places come only if a test wants the world, and the tutorial only if it doesn't skip it.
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

    // The game is closed and started again on the same save files. What was found in it before is gone.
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
    // Those that a new game begins with.
    static void PutToolsAway()
    {
        const auto hotBar = Find<Game::Models::HotBarModel>();
        for (int cell = 1; cell < hotBar->ItemsContainer().CountCells(); ++cell)
            hotBar->ItemsContainer().ClearCell(cell);
    }
    // What could be had for an advert costs coins.
    static void TakeAdvertsAway()
    {
        const auto& purchasers = Find<Game::Models::PurchasesModel>()->PurchasersProvider();
        for (const auto& [number, name] : NamesOf(PurchaseID()))
            if (name.ends_with("Watch"))
                purchasers->Set(static_cast<PurchaseID>(number), {});
    }
    // Objects in the form of a scene file's list.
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
    // With the mouse, in the middle of an element of the UI. What covers it gets the click instead.
    void Click(const Ref<Component>& element)
    {
        const Rect area = element->GetComponent<RectTransform>()->WorldRect();
        Click(MouseButton::Left, {area.Center().x, Screen::Current().Size().y - area.Center().y});
    }
    void Click(const Ref<Component>& view, std::string_view path) { Click(view->GetTransform().Find(path)); }

    bool skipsTutorial; // holds from the next restart on
    LogCapture log;
    const std::filesystem::path saveFolder =
        std::filesystem::path(testing::TempDir()) / ("core scene " + std::to_string(getpid()));

private:
    World _world;
    std::optional<Application> _application;

protected:
    Application& application = *_application; // the one that runs, also after a restart
};
