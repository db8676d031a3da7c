/*
 * Starts the whole game, often several times in one test, and checks its intro, its loading scene
 * and which saved records are kept, copied or wiped. The save folder links one start to the next:
 * it stays while Start replaces the application, and tests write, damage or remove records in
 * between. Settings of the device are changed after Start and before the frames that follow.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "core/EditorGameSettings.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/net/HttpClient.h"
#include "engine/render/Picture.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Ui.h"
#include "game/startup/LoadingScene.h"
#include "game/startup/SceneParts.h"
#include "persistence/StorageModel.h"
#include "ProjectFolder.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/popups/NoSpacePopups.h"
#include "ui/settings/SettingsViewModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"

#include <gmock/gmock.h>
#include <unistd.h>

using namespace Game::Models;
using Core::Storage::StorageModel;

// The game from its first scene, as a player starts it.
class Startup : public testing::Test
{
protected:
    Startup() { Start(); }
    ~Startup() override
    {
        // The application goes first, so that it no longer uses the folder when that is removed.
        application.reset();
        std::filesystem::remove_all(folder);
    }
    void Start()
    {
        application.reset();
        application.emplace(
            ApplicationSettings{.dataFolder = PROJECT_FOLDER "/data", .saveFolder = folder, .isStepped = true});
        HttpClient::Current().standIn = [](const HttpRequest&) { return std::optional<HttpReply>(); }; // no answer
        Files::MakeFolder(folder);
        application->Scenes().SetSource(std::make_unique<SceneFiles>(PROJECT_FOLDER "/data"));
        EditorGameSettings::Instance()->skipsTutorial = true;
        application->Scenes().Load(0);
    }
    // Starts the game as if the intro had been played before.
    void StartToLoad()
    {
        // The constructor has already started a game without this record. It has to be in the
        // folder before the first scene loads, hence the second Start.
        Files::Write(folder / introRecord, R"({"_uuid":")" + std::string(introRecord) + R"(","introPlayed":true})");
        Start();
        ASSERT_TRUE(RunUntil("LoadingScene", 1));
    }
    // The same, and waits until the player can play.
    void StartToPlay()
    {
        StartToLoad();
        ASSERT_TRUE(RunUntil("CoreScene", 5));
        while (IsThere("LoadingScene"))
            application->RunFrame();
    }
    // Looks before each frame, so a scene that is already loaded costs none; 1 second is about 60
    // frames. The answer is taken again after the loop, so a scene that comes with the last frame
    // counts.
    bool RunUntil(std::string_view scene, double seconds)
    {
        for (double time = 0; time < seconds && !IsThere(scene); time += 1.0 / 60)
            application->RunFrame();
        return IsThere(scene);
    }
    bool IsThere(std::string_view scene)
    {
        // A scene can be found while it is still being read, and that doesn't count as there.
        const Ref<Scene> found = application->Scenes().Find(scene);
        return found && found->IsLoaded();
    }
    static void Touch(WindowEvent::Kind kind)
    {
        WindowEvent event;
        event.kind = kind;
        event.position = {600, 400};
        Input::Current().Push(event);
    }
    static std::map<std::string, std::string> Contents(const std::filesystem::path& folder)
    {
        std::map<std::string, std::string> contents;
        for (const std::filesystem::path& file : Files::List(folder))
            contents[file.filename()] = Files::Read(file);
        return contents;
    }
    template <class T>
    static Ref<T> Find()
    {
        return Core::Model<T>();
    }

    static constexpr const char* introRecord = "4fd5b0a97c0e4c0fa6b1d3f2c85e7a10";
    static constexpr const char* wipeRecord = "2e7c41d9b8a54f0c93d6e1a7f5b20c84";
    // The process number keeps test runs that go on at once out of each other's folder.
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / ("startup " + std::to_string(getpid()));
    LogCapture log;
    std::optional<Application> application;
};

TEST_F(Startup, TheIntroIsSkippedByHoldingForTwoSecondsAndPlaysOnce)
{
    ASSERT_TRUE(RunUntil("Intro", 1));
    // Two holds that are each too short, 1.5 and 1.9 seconds, mustn't add up to a skip. The key
    // then stays down, so up to 0.3 seconds more bring it to 2.2 and past the limit of 2.
    Touch(WindowEvent::Kind::MouseDown);
    application->Run(1.5);
    Touch(WindowEvent::Kind::MouseUp);
    application->Run(1);
    Input::Current().Push({.kind = WindowEvent::Kind::KeyDown, .key = Key::Space});
    application->Run(1.9);
    EXPECT_TRUE(IsThere("Intro"));
    EXPECT_TRUE(RunUntil("LoadingScene", 0.3));

    Start();
    EXPECT_TRUE(RunUntil("LoadingScene", 0.5));

    // Half a record counts as none, and the intro plays again.
    Files::Write(folder / introRecord, "{\"introPl");
    Start();
    EXPECT_TRUE(RunUntil("Intro", 0.5));
}

TEST_F(Startup, WhoeverSkipsTheIntroJustAsItEndsStartsOneGame)
{
    ASSERT_TRUE(RunUntil("Intro", 1));
    const auto end = application->Scenes().FindObjectOfType<Game::SceneLoader>();
    end->Load();
    end->Load(); // the intro is still there while the next scene is read, which takes a while on a slow machine
    const auto isNext = [](const auto& scene) { return scene->Name() == "LoadingScene"; };
    // Counted by name, loaded or not, as no frame has run since the two calls.
    EXPECT_EQ(std::ranges::count_if(application->Scenes().Scenes(), isNext), 1);
}

TEST_F(Startup, TheIntroEndsByItself)
{
    EXPECT_TRUE(RunUntil("LoadingScene", 30));
    EXPECT_TRUE(Files::Exists(folder / introRecord));
}

TEST_F(Startup, DevelopersHaveTheirMenu)
{
    Files::Write(folder / introRecord, R"({"introPlayed":true})");
    Start();
    Device::Current().isDevelopmentBuild = true;
    EditorGameSettings::Instance()->debugControllersSettings = true;
    ASSERT_TRUE(RunUntil("CoreScene", 5));
    while (IsThere("LoadingScene"))
        application->RunFrame();
    Input::Current().Push({.kind = WindowEvent::Kind::KeyDown, .key = Key::F7});
    application->Run(0.1);
    EXPECT_TRUE(Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::DebugMenuWindow));
}

TEST_F(Startup, LoadingFillsTheBarAndGoes)
{
    StartToLoad();
    const Ref<Slider> bar = application->Scenes().FindObjectOfType<Slider>();
    EXPECT_EQ(bar->Value(), 0);
    ASSERT_TRUE(RunUntil("CoreScene", 5));
    // Counted from the moment CoreScene is loaded, the bar is partly filled after 0.3 seconds and
    // full after 0.7, and the loading scene is gone after 2.7.
    application->Run(0.3);
    EXPECT_GT(bar->Value(), 0.3f);
    EXPECT_LT(bar->Value(), 0.9f);
    application->Run(0.4);
    EXPECT_EQ(bar->Value(), 1);
    application->Run(2);
    EXPECT_FALSE(IsThere("LoadingScene"));
    EXPECT_TRUE(RunUntil("MainIsland", 1));
    application->Run(3);
    EXPECT_FALSE(Find<PlayerScenesModel>()->SceneLoading()) << "the player can play";
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

// Two scenes draw the loading picture, one after the other.
TEST_F(Startup, TheLoadingPictureIsWholeAndDoesntJumpUntilThePlayerCanPlay)
{
    StartToLoad();
    std::optional<Vector2> last;
    int frames = 0;
    // A model that isn't there yet counts as still loading. The limit of 1200 frames, 20 seconds
    // at 60 a second, ends a start that hangs.
    for (; !Find<PlayerScenesModel>() || Find<PlayerScenesModel>()->SceneLoading(); application->RunFrame(), ++frames)
    {
        ASSERT_LT(frames, 1200);
        Render::UiList ui;
        Ui::Current().Paint(ui);
        const auto isPalm = [&](const Render::UiCommand& command) { return ui.Text(command) == "palm-silhouette"; };
        // Searched from the end, so that of two palms in one frame the one painted last is
        // checked.
        const auto palm = std::find_if(ui.Commands().rbegin(), ui.Commands().rend(), isPalm);
        ASSERT_NE(palm, ui.Commands().rend()) << "in frame " << frames;
        EXPECT_EQ(palm->alpha * palm->color.a, 1) << "in frame " << frames;
        const Vector2 place = palm->placement({palm->area.x, palm->area.y});
        // In the first frame the palm is compared with itself, which gives 0. Later each frame is
        // compared with the one before, so a jump of 1 or more fails while a slow drift passes.
        EXPECT_LT(glm::distance(last.value_or(place), place), 1) << "in frame " << frames;
        last = place;
    }
    // Without this, a loop that ended at once would pass with nothing checked.
    EXPECT_GT(frames, 60);
}

TEST_F(Startup, AFullDeviceStaysInTheLoadingSceneUntilThePlayerLeaves)
{
    Files::Write(folder / introRecord, R"({"introPlayed":true})");
    Start();
    Device::Current().freeMegabytes = 5;
    // After 9 seconds the popup is up but its button is still locked; 1.2 seconds more, 10.2 in
    // all, unlock it.
    application->Run(9);
    EXPECT_FALSE(application->Scenes().Find("CoreScene"));
    const auto popup = application->Scenes().FindObjectOfType<Game::Views::NoSpaceForSaveExitPopupView>();
    ASSERT_TRUE(popup);
    const Ref<Button> button = popup->GetGameObject().GetComponentInChildren<Button>();
    EXPECT_FALSE(button->IsInteractable());
    application->Run(1.2);
    EXPECT_TRUE(button->IsInteractable());
    button->OnClick();
    EXPECT_TRUE(application->IsQuitRequested());
}

TEST_F(Startup, TheWarningOfTheLoadingSceneGoesWhenItIsRead)
{
    ASSERT_TRUE(RunUntil("Intro", 1));
    application->Scenes().Load("LoadingScene");
    ASSERT_TRUE(RunUntil("LoadingScene", 1));
    // The popup waits inactive in the scene, so the search has to take in inactive objects too.
    const auto popup = application->Scenes().FindObjectOfType<Game::Views::NoSpaceForSavePopupView>(true);
    ASSERT_TRUE(popup);
    EXPECT_FALSE(popup->GetGameObject().IsActiveSelf());
    popup->GetGameObject().SetActive(true);
    application->RunFrame();
    const Ref<Button> button = popup->GetGameObject().GetComponentInChildren<Button>();
    button->OnClick();
    EXPECT_FALSE(popup->GetGameObject().IsActiveSelf());
    EXPECT_TRUE(application->Scenes().FindObjectOfType<Game::Models::LoadingModel>()->HasConfirmedNoSpace());
}

TEST_F(Startup, SavesOfAnEarlierVersionAreWipedOnceAndCopiesAreKept)
{
    StartToPlay();
    Find<PlayerHealthModel>()->SetHealth(40);
    Find<StorageModel>()->SaveAll();
    application.reset();
    // Without this record the next start takes the saves for those of an earlier version.
    std::filesystem::remove(folder / wipeRecord);
    Files::Write(folder / "notes", "the player's own");
    const std::map<std::string, std::string> before = Contents(folder);
    log.Clear();

    // A plain Start, as StartToPlay would write the intro record and so change the folder under
    // test.
    Start();
    ASSERT_TRUE(RunUntil("CoreScene", 5));
    application->Run(5);
    EXPECT_GT(Find<PlayerHealthModel>()->HealthCurrent(), 40);
    EXPECT_FALSE(IsThere("LoadingScene"));
    EXPECT_TRUE(Files::Exists(folder / "notes"));
    const std::map<std::string, std::string> kept = Contents(folder / "damaged" / "earlier version");
    // One fewer than before, since the notes stay where they are and aren't copied.
    EXPECT_EQ(kept.size(), before.size() - 1);
    for (const auto& [name, content] : kept)
        EXPECT_TRUE(content == before.at(name) || name == "coins") << name; // the start itself changes the coins
    EXPECT_EQ(
        std::ranges::count_if(
            log.Lines(), [](const auto& line) { return line.text.find("earlier version") != line.text.npos; }),
        1);

    // The new game isn't wiped at the next start.
    Find<PlayerHealthModel>()->SetHealth(30);
    Find<StorageModel>()->SaveAll();
    StartToPlay();
    // A second wipe would bring the health back above 40, as the first one did.
    EXPECT_LT(Find<PlayerHealthModel>()->HealthCurrent(), 40);
}

TEST_F(Startup, SavesThatCantBeCopiedArentWiped)
{
    StartToPlay();
    Find<PlayerHealthModel>()->SetHealth(40);
    Find<StorageModel>()->SaveAll();
    application.reset();
    std::filesystem::remove(folder / wipeRecord);
    // The copies go into a folder of this name, so a plain file there makes the copying fail.
    Files::Write(folder / "damaged", "a file in its place");
    // The first start reports the failed copy and keeps the old health. The blocking file is
    // removed after it, yet the second start doesn't make up for the wipe: the health is still at
    // most 40.
    for (int start = 0; start < 2; ++start)
    {
        StartToPlay();
        EXPECT_LE(Find<PlayerHealthModel>()->HealthCurrent(), 40);
        EXPECT_EQ(log.Contains("can't be copied"), start == 0);
        log.Clear();
        Find<StorageModel>()->SaveChanged();
        application.reset();
        std::filesystem::remove(folder / "damaged");
    }
}

TEST_F(Startup, RecordsKeptByAResetSurviveLaterStarts)
{
    StartToPlay();
    Find<LocalizationModel>()->SetLanguage(LocalizationLanguageID::Russian);
    Find<TutorialModel>()->CompleteTutorial();
    Find<PlayerHealthModel>()->SetHealth(40);
    Find<StorageModel>()->SaveAll();
    Find<StorageModel>()->ClearForNewGame();
    Find<PlayerHealthModel>()->SetHealth(30); // comes too late

    for (int start = 0; start < 2; ++start)
    {
        StartToPlay();
        EXPECT_EQ(Find<LocalizationModel>()->LanguageIDCurrent(), LocalizationLanguageID::Russian);
        EXPECT_TRUE(Find<TutorialModel>()->IsComplete());
        // Above 40 rules out both the 40 saved before the reset and the 30 set after it.
        EXPECT_GT(Find<PlayerHealthModel>()->HealthCurrent(), 40);
    }
}

TEST_F(Startup, ANewGameKeepsWhatIsImmortalAndNothingElse)
{
    const char* const dailyTasks = "d94e27b0c5f8416ab3720e9c8f51d6a4"; // they are switched off
    const char* const brakeInTheMine = "213db6103dba19b4c7b4a58bbccf950c";
    const char* const thingOfTheOldGame = "9999472754714f871b44a7920af44532dc3743";
    for (const std::string record : {dailyTasks, brakeInTheMine, thingOfTheOldGame})
        Files::Write(folder / record, R"({"_uuid":")" + record + "\"}");
    Files::Write(folder / "notes", "the player's own");
    StartToPlay();
    Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::Settings);
    Find<SettingsViewModel>()->ResetGame();
    // The reset leads to the loading scene within the running application, and the intro mustn't
    // show up on the way.
    while (!IsThere("LoadingScene"))
    {
        application->RunFrame();
        ASSERT_FALSE(IsThere("Intro"));
    }
    // The checks come before StartToPlay, so the first pass sees the folder right after the reset
    // and the second sees it after a whole start of the new game.
    for (int start = 0; start < 2; ++start)
    {
        EXPECT_TRUE(Files::Exists(folder / introRecord));
        EXPECT_TRUE(Files::Exists(folder / dailyTasks));
        EXPECT_FALSE(Files::Exists(folder / brakeInTheMine));
        EXPECT_FALSE(Files::Exists(folder / thingOfTheOldGame));
        EXPECT_TRUE(Files::Exists(folder / "notes"));
        StartToPlay();
    }
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(Startup, ADamagedRecordOfTheWipeWipesNothing)
{
    StartToPlay();
    Find<TutorialModel>()->CompleteTutorial();
    Find<StorageModel>()->SaveAll();
    // Cut short in the middle of a key, so it can't be parsed. A missing record leads to a wipe,
    // but a damaged one has to leave the saves alone, at the next start and at the one after it.
    Files::Write(folder / wipeRecord, "{\"tryPerf");
    for (int start = 0; start < 2; ++start)
    {
        StartToPlay();
        EXPECT_TRUE(Find<TutorialModel>()->IsComplete());
    }
}
