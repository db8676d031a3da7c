/*
 * Builds a running game from the JSON blocks of a documentation page, so tests derived from it
 * exercise what a reader would copy. The constructor adds the models, registers the view's
 * template, installs a mapper that knows the new window, and binds the controller class to an
 * existing id. It then runs a frame and activates that controller.
 */
#pragma once

#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "engine/files/Files.h"
#include "ui/views/ViewsSystem.h"

// The window of docs/window.md uses an id that the game already has.
#define BeaconWindow HuntDebug

// A game with the additions of the page, which are read from the page itself.
class WindowPage : public CoreScene
{
protected:
    WindowPage()
    {
        const std::string page = Files::Read(PROJECT_FOLDER "/docs/window.md");
        AddObjects(R"([{"name": "Models", "components": [)" + BlockAfter(page, "Its line in `CoreScene.json`") + "]}]");

        // The template is stored under the name that Rows gives for the window, which is how the
        // two belong together.
        auto source = GameObject::MakeDetached("BeaconWindowView");
        const JsonDocument document(BlockAfter(page, "BeaconWindowView.json`. "));
        ObjectReader("docs/window.md").Read(document.Root(), *source);
        Assets::Current().AddTemplate("BeaconWindowView", std::move(source));
        const auto views = Game::Views::ViewsSystem::Instance();
        views->SetMapper(views->GetGameObject().AddComponent<Rows>());

        const auto controllers = Find<Core::Controllers::ControllersSystem>();
        controllers->SetClass(ControllerID::TestWaterfallController, "BeaconController");
        application.RunFrame();
        controllers->Activation(ControllerID::TestWaterfallController);
    }

private:
    class Rows : public Game::Views::ViewsMapper
    {
        Game::Views::ViewConfigData Item(ViewConfigID key) const override
        {
            // Keys other than the page's window still get the game's own rows.
            return key != ViewConfigID::BeaconWindow
                       ? ViewsMapper::Item(key)
                       : Game::Views::ViewConfigData{
                             key, ViewID::None, "BeaconWindowView", "BeaconWindowViewController", LayerID::Window};
        }
    };
    static std::string BlockAfter(const std::string& page, std::string_view words)
    {
        // The 8 is the length of the opening fence with its line break, so the block starts at its
        // first character of JSON.
        const std::size_t begin = page.find("```json\n", page.find(words)) + 8;
        return page.substr(begin, page.find("```", begin) - begin);
    }
};
