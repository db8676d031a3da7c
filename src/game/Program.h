#pragma once

#include "engine/Application.h"
#include "game/PlayedScript.h"

#include <iosfwd>

class SaveFolder;
namespace Render
{
class Window;
}

namespace Game
{

// What the command line asks for.
struct Options
{
    bool wantsHelp = false;
    std::optional<double> seconds; // of play without a window, as fast as it goes
    std::filesystem::path screenshot;
    double screenshotEvery = 0;  // seconds of play; 0: one picture, at the end
    std::filesystem::path sound; // a recording of what would be heard
    int width = 1280, height = 720;
    std::filesystem::path saveFolder, dataFolder; // empty: the usual ones
    std::string scene;                            // empty: where the game begins
    std::optional<std::uint32_t> seed;
    std::filesystem::path input; // a script that plays
    bool skipsTutorial = false;
    bool isDebugging = false; // with the tools of developers

    // Throws std::invalid_argument that says what is wrong.
    static Options Parse(std::span<const char* const> arguments);
    static const char* Help();
};

// The game as the player starts it: makes the application, a window for it, and runs its frames until the end.
class Program
{
public:
    explicit Program(Options options);
    ~Program();

    // The program's exit code.
    int Run();

private:
    void Prepare();
    void BringDebugTools();
    void OpenSaves(const std::filesystem::path& folder, bool syncs);
    void RunUnseen();
    void RunInWindow();
    double SecondsOfFrame();
    void RunFrame(double seconds);
    void TakeEvents();
    void PlayScript(double now);
    void SavePicture(const std::filesystem::path& file);

    Options _options;
    std::shared_ptr<SaveFolder> _saves; // open from the first scene to the end
    std::unique_ptr<Application> _application;
    std::unique_ptr<Render::Window> _window;
    PlayedScript _script;
    bool _isFullScreen = false;
    bool _isMinimized = false;
    bool _hasFailed = false;
};
} // namespace Game
