/*
 * Checks the program from its command line to its end: options, folders, saves, signals and
 * scripted input. Faulty input must raise an exception whose message names the fault, so those
 * tests look for a part of the message. Several tests run a whole Game::Program in the test's own
 * process, with temporary folders for its data or saves. Environment variables and signal handlers
 * belong to that process as well, so tests that touch them set them up or put them back
 * themselves.
 */
#include "engine/files/SaveFolder.h"
#include "engine/scene/GameObject.h"
#include "game/InputScript.h"
#include "game/Program.h"
#include "ProjectFolder.h"

#include <csignal>
#include <gtest/gtest.h>
#include <pwd.h>
#include <thread>
#include <unistd.h>

using Game::Options;

namespace
{
// Lets a test write the arguments as a list in braces. The list begins with the first option,
// without the name of the program.
Options Parse(std::vector<const char*> arguments)
{
    return Options::Parse(arguments);
}

TEST(ProgramOptions, AreRead)
{
    // A value may follow as the next argument or after an equals sign. "--size=640x360" is one
    // argument that sets both width and height.
    const Options options =
        Parse({"--seconds", "2.5", "--size=640x360", "--seed", "7", "--skip-tutorial", "--scene", "Church"});
    EXPECT_EQ(options.seconds, 2.5);
    EXPECT_EQ(options.width, 640);
    EXPECT_EQ(options.height, 360);
    EXPECT_EQ(options.seed, 7u);
    EXPECT_EQ(options.scene, "Church");
    EXPECT_TRUE(options.skipsTutorial);
    EXPECT_TRUE(Parse({"--seed", "7", "--help"}).wantsHelp);
}

TEST(ProgramOptions, FaultsAreExplained)
{
    // Each text is a part of the expected message, mostly the option or the value at fault, so the
    // rest of the wording may change. The size 0x9 has the right form but no width.
    const std::pair<std::vector<const char*>, const char*> cases[] = {
        {{"--secnds", "2"}, "no option --secnds"},
        {{"--seconds"}, "--seconds needs a value"},
        {{"--seconds", "soon"}, "\"soon\""},
        {{"--seconds", "-1"}, "\"-1\""},
        {{"--size", "640"}, "--size"},
        {{"--size", "0x9"}, "--size"},
        {{"--screenshot-every", "1"}, "--screenshot"},
        {{"--sound", "play.wav"}, "--sound needs --seconds"},
        {{"island"}, "no option island"},
    };
    for (const auto& [arguments, text] : cases)
        try
        {
            // If nothing is thrown, the next line reports the failure. An exception of another
            // type isn't caught here and fails the test too.
            Parse(arguments);
            ADD_FAILURE() << arguments.front();
        }
        catch (const std::invalid_argument& error)
        {
            EXPECT_NE(std::string(error.what()).find(text), std::string::npos) << error.what();
        }
}

TEST(ProgramStart, TellsWhatIsWrongWithItsFolders)
{
    const TemporaryFolder temporary("program start");
    const std::filesystem::path& folder = temporary.Path();
    std::filesystem::create_directories(folder / "cut off");
    std::filesystem::create_directories(folder / "copied");
    Files::Write(folder / "file", "");
    // "cut off" holds a JSON file that ends in the middle of a value, and "copied" two objects
    // with the same _uuid. The plain file called "file" stands where a save folder would have to
    // be made.
    Files::Write(folder / "cut off" / "scenes.json", "[]");
    Files::Write(folder / "cut off" / "Sounds.json", R"({"Surf": {"type": )");
    Files::Write(folder / "copied" / "scenes.json", "[]");
    Files::Write(folder / "copied" / "Pier.json", R"({"objects": [
        {"name": "Barrel", "Barrel": {"_data": {"_uuid": "b1"}}}, {"name": "Chest", "Chest": {"_data": {"_uuid": "b1"}}}]})");
    const std::filesystem::path data = std::filesystem::path(PROJECT_FOLDER) / "data";
    const std::filesystem::path full = "/proc/self"; // nobody can write there, not even root
    // Each pair holds the data folder and the save folder. Just one of the two is bad in the last
    // two cases, which use the real data, so the message has to be about the save folder.
    const std::pair<std::array<std::filesystem::path, 2>, std::string> cases[] = {
        {{folder, folder / "save"}, "data isn't in " + folder.string()},
        {{folder / "cut off", folder / "save"}, (folder / "cut off" / "Sounds.json").string()},
        {{folder / "copied", folder / "save"}, "_uuid b1"},
        {{data, folder / "file"}, (folder / "file").string()},
        {{data, full}, full.string()},
    };
    for (const auto& [folders, text] : cases)
        try
        {
            // Zero seconds ask for no play: these cases are about the start.
            Options options = Parse({"--seconds", "0"});
            options.dataFolder = folders[0];
            options.saveFolder = folders[1];
            Game::Program(options).Run();
            ADD_FAILURE() << text;
        }
        catch (const std::runtime_error& error)
        {
            EXPECT_NE(std::string(error.what()).find(text), std::string::npos) << error.what();
        }
}

TEST(ProgramStart, TheSavesAreInThePlayersHome)
{
    // A null value removes the variable, which is not the same as setting it to an empty text. The
    // cases need both.
    const auto set = [](const char* name, const char* value) { value ? setenv(name, value, 1) : unsetenv(name); };
    // This home comes from the system's list of users, not from HOME. It is the one expected when
    // HOME is empty or unset.
    const std::filesystem::path inHome = ".local/share/island", home = getpwuid(getuid())->pw_dir;
    const struct
    {
        const char *data, *home;
        std::filesystem::path folder;
    } cases[] = {
        {"/data", "/home/friday", "/data/island"},
        {nullptr, "/home/friday", "/home/friday" / inHome},
        {"", "", home / inHome},
        {nullptr, nullptr, home / inHome},
    };
    // The variables belong to the whole process, so their values are kept and put back for the
    // tests that follow. An empty optional means that the variable wasn't set, and it is removed
    // again.
    const char* const names[] = {"XDG_DATA_HOME", "HOME"};
    std::optional<std::string> before[2];
    for (int i = 0; i < 2; ++i)
        if (const char* const value = std::getenv(names[i]))
            before[i] = value;
    for (const auto& [data, own, folder] : cases)
    {
        set(names[0], data);
        set(names[1], own);
        EXPECT_EQ(Game::UsualSaveFolder(), folder);
    }
    for (int i = 0; i < 2; ++i)
        set(names[i], before[i] ? before[i]->c_str() : nullptr);
}

// With pictures the program has a window, whose library handles signals itself.
TEST(ProgramStart, ASignalEndsAPlayWithoutAWindowAsItsTimeWould)
{
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
    {
        std::signal(signal, SIG_DFL); // the tests may have been started with the signal ignored
        const TemporaryFolder folder("program signal");
        Files::MakeFolder(folder.Path());
        const std::filesystem::path script = folder.Path() / "script.txt", early = folder.Path() / "early.png",
                                    late = folder.Path() / "late.png", saves = folder.Path() / "saves";
        // The early picture tells the thread below that the play is running. The late one, at 300
        // seconds, would be taken if the signal didn't end the play of 301 seconds before.
        Files::Write(script, "1 picture " + early.string() + "\n300 picture " + late.string() + "\n");
        // The thread is declared after the paths it reads, so it is stopped and joined before they
        // go. That happens at the end of each round, also when the early picture never came.
        std::jthread user(
            [&](const std::stop_token& isOver)
            {
                while (!Files::Exists(early) && !isOver.stop_requested())
                    std::this_thread::sleep_for(std::chrono::milliseconds(10));
                // Once the play is over nothing may be left to take the signal, and it could end
                // the tests themselves.
                if (!isOver.stop_requested())
                    kill(getpid(), signal);
            });
        Options options = Parse({"--seconds", "301", "--scene", "CoreScene", "--skip-tutorial", "--size", "64x36"});
        options.input = script;
        options.saveFolder = saves;
        EXPECT_EQ(Game::Program(options).Run(), 0);
        EXPECT_FALSE(Files::Exists(late));
        EXPECT_TRUE(Files::Exists(saves / "time_in_game")) << "written at its end";
        EXPECT_NE(Files::Read(saves / "log" / "latest.txt").find("A signal has ended the game"), std::string::npos);
    }
}

// Begins to save when the game ends.
class LastSaver : public Component
{
public:
    // Many files, so that saving is unlikely to be finished by chance when the play ends.
    static constexpr std::size_t files = 500;
    // Static because the program makes the component from the scene file and the test has no hand
    // on it. It keeps its value for later programs in this process.
    static inline bool isDiskGone = false;
    void OnApplicationQuit() override
    {
        // With the folder gone, the changes below have no place to be written to.
        if (isDiskGone)
            std::filesystem::remove_all(Application::Current().Settings().saveFolder);
        SaveFolder::Changes changes;
        for (std::size_t i = 0; i < files; ++i)
            changes[std::to_string(i)] = "saved";
        SaveFolder::Open(Application::Current().Settings().saveFolder, false)->Change(changes);
    }
};
// Lets Pier.json name the type.
REGISTER_TYPE(LastSaver)

TEST(ProgramEnd, AllIsSavedBeforeTheProcessEnds)
{
    const TemporaryFolder temporary("program end");
    const std::filesystem::path data = temporary.Path() / "data", saves = temporary.Path() / "saves";
    std::filesystem::create_directories(data / "scenes");
    // The smallest data that will do: a list with one scene, and that scene with one object.
    Files::Write(data / "scenes.json", R"(["Pier"])");
    Files::Write(data / "scenes" / "Pier.json", R"({"objects": [{"name": "Keeper", "LastSaver": {}}]})");
    Options options = Parse({"--seconds", "0.1", "--scene", "Pier"});
    options.dataFolder = data;
    options.saveFolder = saves;
    {
        // The files are counted while the program still exists, so saving can't be left to its
        // destructor.
        Game::Program program(options); // main() never destroys it
        EXPECT_EQ(program.Run(), 0);
        EXPECT_EQ(Files::List(saves).size(), LastSaver::files);
    }
    LastSaver::isDiskGone = true;
    EXPECT_EQ(Game::Program(options).Run(), 1) << "what can't be saved is a failure";
}

TEST(InputScript, HoldsKeysAndMovesTheMouseInTime)
{
    using Kind = WindowEvent::Kind;
    // W goes down at 1 second and is held for 3. A plus counts from the start of the command
    // before, not from its end: the look begins at 1 + 1 = 2 and the picture is due at 2 + 0 = 2.
    // Empty lines and what follows # are passed over, and a file name may contain spaces.
    Game::InputScript script("1 key W 3 # walks\n\n  +1 look 120 -60 0.5\n+0 picture on the way.png\n");
    EXPECT_TRUE(script.TakeEvents(0.9).empty());
    const auto down = script.TakeEvents(1);
    ASSERT_EQ(down.size(), 1u);
    EXPECT_EQ(down[0].kind, Kind::KeyDown);
    EXPECT_EQ(down[0].key, Key::W);
    EXPECT_TRUE(script.TakePictures(1.9).empty());
    EXPECT_EQ(script.TakePictures(2), std::vector<std::filesystem::path>{"on the way.png"});
    Vector2 movement{0, 0};
    // The look takes 0.5 seconds from 2 on. At 2.25 half of it is over, so the events so far add
    // up to half of 120, which is 60, however many they are.
    for (const WindowEvent& event : script.TakeEvents(2.25))
        movement += event.movement;
    EXPECT_NEAR(movement.x, 60, 1e-3);
    // The key comes up at 1 + 3 = 4 seconds, after what is left of the look.
    const auto rest = script.TakeEvents(4);
    ASSERT_FALSE(rest.empty());
    EXPECT_EQ(rest.back().kind, Kind::KeyUp);
}

TEST(InputScript, NamesTheFaultyLine)
{
    // Lines are counted from 1, and the first case has its fault in the second line.
    const std::pair<const char*, const char*> cases[] = {
        {"1 key W\n2 key Banana", "line 2: there is no key Banana"},
        {"soon key W", "line 1: \"soon\" is no number"},
        {"1 dance", "line 1: there is no command dance"},
        {"1 click 3", "line 1: something is missing"},
        {"1 wheel 1 2", "line 1: \"2\" is too much"},
        {"1 keyboard W=Z A", "line 1: \"A\" names no key"},
    };
    for (const auto& [text, expected] : cases)
        try
        {
            Game::InputScript script(text);
            ADD_FAILURE() << text;
        }
        catch (const std::invalid_argument& error)
        {
            EXPECT_NE(std::string(error.what()).find(expected), std::string::npos) << error.what();
        }
}
} // namespace
