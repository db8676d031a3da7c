/*
 * Starts the game, runs it in a window or unseen, and ends it after waiting for its saves.
 * Options::Parse reads the command line; Program::Run then prepares everything, repeats frames
 * until the time is up, the game quits or a signal comes, and shuts down in a fixed order. In both
 * kinds of run the script is played before the application's frame. Unseen runs count time in
 * equal steps, however long a frame takes to compute, while runs in a window follow the clock.
 * Reasons not to start are thrown; pictures or saves that fail later are logged and make the exit
 * code 1.
 */
#include "game/Program.h"

#include "core/EditorGameSettings.h"
#include "engine/audio/Audio.h"
#include "engine/device/Device.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/files/Json.h"
#include "engine/files/SaveFolder.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Drawing.h"
#include "engine/render/Window.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/Format.h"
#include "services/standins/StandInCard.h"

#include <charconv>
#include <csignal>
#include <pwd.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace Game
{
namespace
{
constexpr const char* version = "0.1";
constexpr const char* firstScene = "First";
// Also the least interval for --screenshot-every, since a run can't give more than one picture a
// frame.
constexpr double frameSeconds = 1.0 / 60; // without a window
// A signal handler may do little more than set a flag of this type. The loops look at it between
// frames.
volatile std::sig_atomic_t isToldToEnd = 0;

// Ctrl+C, kill, timeout and a closed terminal end the game as if the player had quit, with everything saved, or,
// without a window, as if its time were up. Output to a closed pipe must not end it earlier.
void HeedSignals(bool heeds)
{
    // Forgets a signal that came during an earlier run, which would otherwise end the next one at
    // once.
    isToldToEnd = 0;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        if (std::signal(signal, heeds ? [](int) { isToldToEnd = 1; } : SIG_DFL) == SIG_IGN && signal == SIGHUP)
            std::signal(signal, SIG_IGN); // so that nohup keeps the game running without its terminal
    std::signal(SIGPIPE, heeds ? SIG_IGN : SIG_DFL);
}

// The folder "data" beside the program, or in one of the folders above it.
fs::path FindDataFolder()
{
    // If the link can't be read, the path is empty, the loop is skipped and the error below is
    // thrown.
    std::error_code none;
    for (fs::path folder = fs::read_symlink("/proc/self/exe", none).parent_path(); !folder.empty();
         folder = folder.parent_path())
    {
        // Asks for the file and not just the folder, so that some other folder named "data" on the
        // way up is passed over.
        if (fs::exists(folder / "data" / "scenes.json", none))
            return folder / "data";
        // The parent of the root is the root itself, so the loop would go on forever.
        if (folder == folder.root_path())
            break;
    }
    throw std::runtime_error("The game's data isn't beside the program; say where it is: --data-folder FOLDER");
}

using RecordPlaces = std::map<std::string, std::string, std::less<>>; // the file in which each record id was found

// Two records with the same id would overwrite each other's save. Records that share one on purpose share a template.
void CheckRecords(JsonValue node, const std::string& file, RecordPlaces& known)
{
    // emplace keeps an entry that is already there and returns it, which gives the message the
    // file that had the id first. The map is shared by all files, so it finds doubles within a
    // file and between files. Empty ids may repeat.
    if (node.Key() == "_uuid" && !node.Text().empty())
        if (const auto [same, isNew] = known.emplace(node.Text(), file); !isNew)
            throw JsonError("the _uuid " + same->first + " belongs to a record in " + same->second);
    if (node.IsObject() || node.IsList())
        for (JsonValue inner = node.First(); inner != JsonValue(); inner = inner.Next())
            CheckRecords(inner, file, known);
}

// Refuses to start with damaged data. Each file is read only when needed, so parts of the game would be missing.
void CheckData(const fs::path& folder)
{
    // Faults are collected, so that one start names every damaged file instead of only the first.
    std::string faults;
    RecordPlaces records;
    for (const fs::path& file : fs::recursive_directory_iterator(folder))
        try
        {
            if (file.extension() != ".json")
                continue;
            const JsonDocument document(Files::Read(file));
            if (!document.Root().IsObject() && !document.Root().IsList())
                throw JsonError("it holds nothing");
            CheckRecords(document.Root(), file.string(), records);
        }
        catch (const std::exception& error)
        {
            faults += "\n" + file.string() + ": " + error.what();
        }
    if (!faults.empty())
        throw std::runtime_error("The game can't begin: its data is damaged." + faults);
}

// Both limits are allowed. The whole text has to be a number: "60s" is refused because reading
// stops at the "s". The range is tested in the negated form because "nan" can be read as a number
// and fails every comparison.
template <class Number>
Number ParseNumber(std::string_view option, std::string_view text, Number min, Number max)
{
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || !(number >= min && number <= max))
        throw std::invalid_argument(
            std::string(option) + ": \"" + std::string(text) + "\" isn't a number in the allowed range");
    return number;
}
} // namespace

fs::path UsualSaveFolder()
{
    // A relative path is ignored, as the rules for this variable demand.
    if (const char* const data = std::getenv("XDG_DATA_HOME"); data && fs::path(data).is_absolute())
        return fs::path(data) / "island";
    const char* home = std::getenv("HOME");
    // Asks the user database only if HOME is missing or empty. If that knows no such user either,
    // home stays as it was and the check below throws.
    if (const passwd* const user = home && *home ? nullptr : getpwuid(getuid()))
        home = user->pw_dir;
    if (!home || !*home)
        throw std::runtime_error("The game can't begin: there is no home folder to save it in.\n"
                                 "Another folder for saves: --save-folder FOLDER");
    return fs::path(home) / ".local" / "share" / "island";
}

// The names of the options are written again in Parse, so a new one has to be added in both
// places.
const char* Options::Help()
{
    return "Usage: ./play [OPTION]...\n"
           "Opens the game in a window.\n"
           "\n"
           "  --size WxH              size of the window or picture (1280x720)\n"
           "  --scene NAME            begin with this scene; CoreScene goes straight to play\n"
           "  --skip-tutorial         begin a new game after the tutorial, without asking for a name\n"
           "  --seed N                start the random numbers from this seed\n"
           "  --save-folder FOLDER    where the game is saved (~/.local/share/island);\n"
           "                          log/latest.txt in it is the log of the latest run\n"
           "  --data-folder FOLDER    where the game's data is\n"
           "  --seconds N             run N seconds of the game without a window, as fast as possible\n"
           "  --input FILE            play a script of keys and mouse moves (docs/playing-by-script.md)\n"
           "  --screenshot FILE       write a picture (PNG or JPG) at the end of the run\n"
           "  --screenshot-every N    write one every N seconds instead: FILE-1.png, FILE-2.png ...\n"
           "  --sound FILE            record the sound of the run (WAV); FILE.txt lists when\n"
           "                          each sound began\n"
           "  --debug                 turn on the developers' tools (docs/debugging.md); F7 opens their menu\n"
           "  --help                  show this\n"
           "\n"
           "W, A, S, D and the mouse move the player, Shift runs, Ctrl walks slowly, Space jumps. The\n"
           "left mouse button uses the tool in hand or the object you look at, the right one aims; the\n"
           "wheel and the number keys choose a tool. I or Tab opens the inventory, B begins and ends\n"
           "building, Escape closes the open panel or opens the settings. E uses and F switches the object\n"
           "you look at, R turns an object while you place it, Q fishes, M opens the bottle with a map. When\n"
           "it is offered, H heals, J feeds, K gives water, L warms and U repairs the tool in hand; P tells\n"
           "where coins come from. Alt frees the mouse. Shift, Alt and B together report a problem. F8 shows\n"
           "the touch controls, F9 the invisible walls and zones, F11 switches between window and full\n"
           "screen. Keys are named by their place on a US keyboard.\n";
}

Options Options::Parse(std::span<const char* const> arguments)
{
    Options options;
    // The first argument is already read as an option, so the caller has to leave out the name of
    // the program.
    for (std::size_t i = 0; i < arguments.size(); ++i)
    {
        std::string_view name = arguments[i], value;
        if (name == "--help" || name == "-h")
        {
            // Nothing after it is read, so mistakes in later arguments don't keep the help from
            // showing.
            options.wantsHelp = true;
            return options;
        }
        if (name == "--skip-tutorial")
        {
            options.skipsTutorial = true;
            continue;
        }
        if (name == "--debug")
        {
            options.isDebugging = true;
            continue;
        }
        // Accepts "--seed=5" and "--seed 5". Only the first "=" divides, so a value may contain
        // others. In the second form the index moves on too, or the value would be read as the
        // next option.
        if (const auto equals = name.find('='); equals != name.npos)
        {
            value = name.substr(equals + 1);
            name = name.substr(0, equals);
        }
        else if (i + 1 < arguments.size())
            value = arguments[++i];
        // The last else below relies on this list: whatever has no branch of its own sets the
        // seed. A name that is added here needs a branch before it.
        static constexpr std::string_view known[] = {"--seconds", "--screenshot",  "--screenshot-every", "--size",
                                                     "--scene",   "--save-folder", "--data-folder",      "--seed",
                                                     "--input",   "--sound"};
        if (std::find(std::begin(known), std::end(known), name) == std::end(known))
            throw std::invalid_argument("There is no option " + std::string(name) + "; see --help");
        if (value.empty())
            throw std::invalid_argument(std::string(name) + " needs a value; see --help");

        if (name == "--seconds")
            options.seconds = ParseNumber(name, value, 0.0, 1e7);
        else if (name == "--screenshot")
            options.screenshot = value;
        else if (name == "--screenshot-every")
            options.screenshotEvery = ParseNumber(name, value, frameSeconds, 1e7);
        else if (name == "--size")
        {
            // "800x600" gives 800 and 600. Without an "x" the whole text is the width and the
            // height is empty, which ParseNumber refuses.
            const auto cross = value.find('x');
            options.width = ParseNumber(name, value.substr(0, cross), 16, 8192);
            options.height = ParseNumber(name, cross == value.npos ? "" : value.substr(cross + 1), 16, 8192);
        }
        else if (name == "--scene")
            options.scene = value;
        else if (name == "--save-folder")
            options.saveFolder = value;
        else if (name == "--input")
            options.input = value;
        else if (name == "--sound")
            options.sound = value;
        else if (name == "--data-folder")
            options.dataFolder = value;
        else
            options.seed = ParseNumber<std::uint32_t>(name, value, 0, std::numeric_limits<std::uint32_t>::max());
    }
    // Options may come in any order, so those that need each other are compared only after the
    // loop.
    if (options.screenshotEvery > 0 && options.screenshot.empty())
        throw std::invalid_argument("--screenshot-every needs --screenshot");
    // A picture alone means a run of one second without a window. This comes before the check of
    // --sound, which therefore accepts --sound together with --screenshot.
    if (!options.screenshot.empty() && !options.seconds)
        options.seconds = 1;
    if (!options.sound.empty() && !options.seconds)
        throw std::invalid_argument("--sound needs --seconds");
    return options;
}

Program::Program(Options options) : _options(std::move(options)) {}

Program::~Program()
{
    // The log keeps its file until the application is gone, so that its last messages still get
    // there. Signals are given back last, or Ctrl+C could cut this short.
    _script = {};
    _application.reset();
    Log::SetFile({});
    HeedSignals(false);
}

int Program::Run()
{
    Prepare();
    if (_options.seconds)
        RunUnseen();
    else
        RunInWindow();
    if (isToldToEnd)
        Log::Info("A signal has ended the game");
    // Ending the game may still save something, so the wait for the saves comes after it.
    _application->Shutdown();
    if (_window)
        _window->Hide(); // it would stand still while the disk is busy
    // Has to come before the window is destroyed, as the process may not get any further than
    // that.
    const int result = FinishSaves();
    _window.reset(); // a fault of the display or its driver may end the process here
    return result;
}

// Returns the program's exit code.
int Program::FinishSaves()
{
    // A save that is still under way could fail yet, so the question about failures comes after
    // the wait.
    _saves->Wait();
    if (const std::string failure = _saves->Failure(); !failure.empty())
    {
        Log::Error("The last changes aren't saved: " + failure);
        _hasFailed = true;
    }
    return _hasFailed ? 1 : 0;
}

void Program::Prepare()
{
    const fs::path dataFolder = _options.dataFolder.empty() ? FindDataFolder() : _options.dataFolder;
    const fs::path saveFolder = _options.saveFolder.empty() ? UsualSaveFolder() : _options.saveFolder;
    if (!Files::Exists(dataFolder / "scenes.json"))
        throw std::runtime_error("The game's data isn't in " + dataFolder.string());
    // Checked before the saves are opened, so that damaged data ends the start without touching
    // them.
    CheckData(dataFolder);
    // Without a player the saves aren't synced, the window is hidden if there is one at all, the
    // application is stepped and the console shows more of the log.
    const bool isUnseen = _options.seconds.has_value();
    HeedSignals(true);
    OpenSaves(saveFolder, !isUnseen);
    const fs::path log = saveFolder / "log" / "latest.txt"; // not directly in the save folder, where the records are
    // The game can do without a log.
    std::error_code none;
    fs::create_directory(log.parent_path(), none);
    fs::remove(log, none);
    Log::SetFile(log);
    Log::SetConsoleLevel(isUnseen ? LogLevel::Info : LogLevel::Warning);

    if (!_options.input.empty())
        try
        {
            _script = PlayedScript(Files::Read(_options.input));
        }
        catch (const std::invalid_argument& error)
        {
            throw std::invalid_argument(_options.input.string() + ", " + error.what());
        }

    // An unseen run gets a window only if pictures are wanted. Otherwise _window stays null, and
    // SavePicture, which doesn't check it, must not be called. A new way to ask for pictures has
    // to be added to this condition.
    if (!isUnseen || !_options.screenshot.empty() || _script.HasPictures())
    {
        _window = std::make_unique<Render::Window>(Render::Window::Settings{
            .width = _options.width, .height = _options.height, .hidden = isUnseen, .waitForScreen = !isUnseen});
        if (!isUnseen && !_window->IsSeen())
            throw std::runtime_error("There is no screen to play on. --seconds N plays without one; see --help");
        // With an error code, a missing folder simply gives no icons instead of an exception.
        std::error_code none;
        for (const auto& file : fs::directory_iterator(dataFolder / "icons", none))
            _window->AddIcons(Files::Read(file.path()));
    }

    Navigation::KeepIn(saveFolder / "ways");
    _application = std::make_unique<Application>(
        ApplicationSettings{.dataFolder = dataFolder, .saveFolder = saveFolder, .isStepped = isUnseen});
    Device::Current().appVersion = version;
    ServiceStandIns::Current().showCard = ShowStandInCard;
    // The stand-in of the store gives coins for free, which would make all prices meaningless in normal play.
    ServiceStandIns::Current().store.initialize.succeeds = _options.isDebugging;
    ServiceStandIns::Current().userReports.folder = saveFolder / "reports";
    if (_options.isDebugging)
        BringDebugTools();
    // Seeded before the scene loads, so that random numbers drawn while loading follow the seed
    // too.
    if (_options.seed)
        _application->GetRandom().Seed(*_options.seed);
    Screen::Current().SetSize({_options.width, _options.height});
    if (!_options.sound.empty())
        Audio::Current().Record(_options.sound);
    // Draws before it reads the picture, because in an unseen run no viewer is set that would have
    // drawn the frame. The function keeps a pointer to this Program, which therefore must not move
    // while the application lives.
    if (_window)
        Device::Current().screenshots = [this](int width, int height)
        {
            _window->Draw(Drawing::Current().Look(), Drawing::Current().Meshes());
            return _window->Png(width, height);
        };

    const std::string scene = _options.scene.empty() ? firstScene : _options.scene;
    SceneManager& scenes = _application->Scenes();
    scenes.SetSource(std::make_unique<SceneFiles>(dataFolder));
    if (_options.skipsTutorial)
        EditorGameSettings::Instance()->skipsTutorial = true;
    const auto loading = scenes.Load(scene);
    // Loading goes on from frame to frame. These frames last 0 seconds, and the script doesn't
    // play yet, so its time begins with the loaded scene.
    while (!loading->IsDone())
        _application->RunFrame(0);
    // The manager has no scene if the name is unknown, which would otherwise show only as an empty
    // game.
    if (scenes.Scenes().empty())
        throw std::runtime_error("The game can't begin: there is no scene \"" + scene + "\"");
}

// Refuses to start if the saves can't be read or written, so that the player doesn't lose any progress.
void Program::OpenSaves(const fs::path& folder, bool syncs)
{
    try
    {
        // Syncs only for play in a window; unseen runs go without it.
        _saves = SaveFolder::Open(folder, syncs);
    }
    catch (const std::exception& error)
    {
        throw std::runtime_error(
            std::string("The game can't begin. ") + error.what() +
            "\nNothing was changed. Another folder for saves: " + "--save-folder FOLDER");
    }
}

void Program::BringDebugTools()
{
    Device::Current().isDevelopmentBuild = true;
    EditorGameSettings::Instance()->debugControllersSettings = true;
}

void Program::RunUnseen()
{
    const fs::path& file = _options.screenshot;
    // Stays 0 if no interval was given, which turns off the numbered pictures in the loop.
    double nextPicture = _options.screenshotEvery;
    int pictures = 0;
    for (double now = 0; now < *_options.seconds && !_application->IsQuitRequested() && !isToldToEnd;
         now += frameSeconds)
    {
        PlayScript(now);
        RunFrame(frameSeconds);
        // After the frame the game has reached now + frameSeconds, so that is the time to compare.
        // With an interval of 2, pictures come in the frames that reach 2, 4, 6 and so on.
        if (nextPicture <= 0 || now + frameSeconds < nextPicture)
            continue;
        nextPicture += _options.screenshotEvery;
        // "run/shot.png" becomes "run/shot-1.png", then "run/shot-2.png".
        SavePicture(
            file.parent_path() / (file.stem().string() + "-" + std::to_string(++pictures) + file.extension().string()));
    }
    if (!file.empty() && _options.screenshotEvery <= 0)
        SavePicture(file);
}

void Program::RunFrame(double seconds)
{
    _application->RunFrame(seconds);
    // Both kinds of run come through here, so a key pressed by a script works as well.
    if (Input::Current().IsPressed(Key::F9))
        Drawing::Current().showsGizmos = !Drawing::Current().showsGizmos;
}

void Program::PlayScript(double now)
{
    // The pictures are taken before this frame runs, so they show the game as the previous frame
    // left it. Events that are due at the same time take effect only in the frame that follows.
    for (const std::filesystem::path& picture : _script.Play(now))
        SavePicture(picture);
}

void Program::SavePicture(const fs::path& file)
{
    // Needs the window that Prepare makes when pictures are wanted. If the file can't be written,
    // the run goes on and only its exit code tells of it.
    _window->Draw(Drawing::Current().Look(), Drawing::Current().Meshes());
    std::string error;
    if (_window->SavePicture(file, error))
        return;
    Log::Error(error);
    _hasFailed = true;
}

void Program::RunInWindow()
{
    Drawing& drawing = Drawing::Current();
    drawing.SetViewer([this](const Render::Picture& picture, const Render::Meshes& meshes)
                      { _window->Draw(picture, meshes); });
    // Does what the end of Run does, but leaves by _Exit, which runs no destructors. The window's
    // would need the display that is gone. FinishSaves is called first, so the saves are still
    // waited for and the exit code is right.
    _window->EndWithoutDisplay(
        [this]
        {
            Log::Error("The display has gone away");
            _application->Quit();
            _application->Shutdown();
            std::_Exit(FinishSaves());
        });
    Input& input = Input::Current();
    bool isLocked = false, isTyping = false;

    using Clock = std::chrono::steady_clock;
    // The script's time counts from here, while the length of a frame counts from the last one.
    const Clock::time_point beginning = Clock::now();
    Clock::time_point last = beginning;
    while (!_application->IsQuitRequested())
    {
        TakeEvents();
        // Quits as the player would. A minimized game ends this way too, since it comes back to
        // the loop's condition after its short sleep.
        if (isToldToEnd)
            _application->Quit();
        if (_isMinimized)
        {
            Audio::Current().FadeOut();
            // Keeps a minimized game from using up the processor, yet it looks for events about 20
            // times a second.
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            // Without this, the first frame after the pause would last as long as the whole pause.
            // The script's time does go on meanwhile.
            last = Clock::now();
            continue;
        }
        const Clock::time_point now = Clock::now();
        PlayScript(std::chrono::duration<double>(now - beginning).count());
        RunFrame(std::chrono::duration<double>(now - last).count());
        last = now;

        if (std::exchange(isLocked, input.IsPointerLocked()) != isLocked)
            _window->LockPointer(isLocked);
        if (std::exchange(isTyping, input.IsTyping()) != isTyping)
            _window->ShowKeyboard(isTyping);
        // Counted from the beginning of the frame, so its work is included: if a frame of 15 ms
        // needs 10 to compute, 5 are slept.
        std::this_thread::sleep_until(
            now + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(SecondsOfFrame())));
    }
}

// The shortest time for a frame. Each picture has to stay for a whole number of screen refreshes, or the game stutters.
// The driver waits for the screen; sleeping until exactly that moment would sometimes be too late.
double Program::SecondsOfFrame()
{
    const Quality& quality = Drawing::Current().quality;
    // A target of 0 or less sets no limit.
    const double seconds = quality.targetFrameRate > 0 ? 1.0 / quality.targetFrameRate : 0;
    if (!quality.waitsForScreen)
    {
        _window->SetTimesShown(0);
        return seconds;
    }
    // For 30 frames a second on a screen with 60 refreshes, each picture stays for 2. For 60 on
    // one with 144, 2.4 is rounded to 2, which gives 72 frames. Without a limit it is 1, as no
    // picture can stay for less than one refresh.
    const int rate = _window->ScreenRate(), times = std::max(static_cast<int>(std::lround(seconds * rate)), 1);
    _window->SetTimesShown(times);
    // A tenth less than the full time, so that the sleep ends before the refresh and the driver
    // does the exact waiting. For 2 refreshes out of 60 a second that is 0.03 seconds instead of
    // 0.033.
    return 0.9 * times / rate; // for drivers that don't wait
}

// Only events of the real window come this way. PlayedScript gives its own straight to Input, so
// F11 in a script doesn't switch to full screen.
void Program::TakeEvents()
{
    using Kind = WindowEvent::Kind;
    WindowEvent event;
    while (_window->NextEvent(event))
    {
        // Of F11 below, only the first press counts; the repeats of a held key would switch back
        // and forth.
        if (event.kind == Kind::Minimized || event.kind == Kind::Restored)
        {
            _isMinimized = event.kind == Kind::Minimized;
            _application->SetPaused(_isMinimized);
        }
        else if (event.kind == Kind::Quit) // a minimized game runs no frames
            _application->Quit();
        else if (event.kind == Kind::KeyDown && event.key == Key::F11 && !event.repeated)
            _window->SetFullScreen(_isFullScreen = !_isFullScreen);
        // Input gets every event, even those handled above. This comes last because it gives the
        // event away.
        Input::Current().Push(std::move(event));
    }
}
} // namespace Game
