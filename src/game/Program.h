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

// The options of the command line.
struct Options
{
    bool wantsHelp = false;
    std::optional<double> seconds; // time of play without a window, as fast as possible
    std::filesystem::path screenshot;
    double screenshotEvery = 0;  // seconds of play between pictures; 0: one picture at the end
    std::filesystem::path sound; // records the game's sound into this file
    int width = 1280, height = 720;
    std::filesystem::path saveFolder, dataFolder; // empty: the default folders
    std::string scene;                            // empty: the first scene
    std::optional<std::uint32_t> seed;
    std::filesystem::path input; // a script that plays the game
    bool skipsTutorial = false;
    bool isDebugging = false; // with the developers' tools

    // Throws std::invalid_argument with a message for the user.
    static Options Parse(std::span<const char* const> arguments);
    static const char* Help();
};

// Where the game is saved if the player names no folder. Throws std::runtime_error if there is no such place.
std::filesystem::path UsualSaveFolder();

// The program: creates the application and a window for it, and runs the frames until the end.
class Program
{
public:
    explicit Program(Options options);
    ~Program();

    // Returns the program's exit code.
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
    int FinishSaves();

    Options _options;
    std::shared_ptr<SaveFolder> _saves; // open from the first scene until the end
    std::unique_ptr<Application> _application;
    std::unique_ptr<Render::Window> _window;
    PlayedScript _script;
    bool _isFullScreen = false;
    bool _isMinimized = false;
    bool _hasFailed = false;
};
} // namespace Game
