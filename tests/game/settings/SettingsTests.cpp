/*
 * Checks the settings window the way a player uses it: the tests open it, click on controls by
 * their path, and compare texts, sounds, models and what is left after a restart. Open goes
 * through the button on the screen and fills the three members that the other steps use, so tests
 * call it again after a Restart before they click. Other tests cover Escape, the buttons that
 * depend on the player's state, and a new game that is cut off at different moments of writing.
 */
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/audio/Audio.h"
#include "engine/device/Device.h"
#include "engine/files/KilledAt.h"
#include "engine/ui/Dropdown.h"
#include "items/service/Currencies.h"
#include "persistence/StorageModel.h"
#include "services/community/DiscordButton.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/save/QuestsSaveModels.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/quality/QualityModel.h"
#include "ui/settings/SettingsView.h"
#include "ui/settings/SettingsViewModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"
#include "vitals/health/PlayerHealthModel.h"

using namespace Game::Models;
using namespace Game::Views;

namespace
{
class Settings : public CoreScene
{
protected:
    void Open()
    {
        views = ViewsSystem::Instance();
        controllers = Find<Core::Controllers::ControllersSystem>();
        controllers->Activation(ControllerID::SettingsButtonController);
        application.Run(0.1);
        Click(Shown(ViewConfigID::SettingsButton));
        view = Shown(ViewConfigID::Settings);
        // Gives the window time to open before a test clicks in it.
        application.Run(0.5);
    }
    Ref<Component> Shown(ViewConfigID id)
    {
        // Takes the newest view of this kind. It throws when there is no entry for the kind or
        // when the view is no component, so a missing window ends the test instead of giving an
        // empty reference. The views member must be set before.
        return Ref<Component>(&dynamic_cast<Component&>(*views->ActiveViews().at(id).back()));
    }
    static std::string Text(const Ref<Component>& view, const char* path)
    {
        return view->GetTransform().Find(path)->GetComponent<Label>()->GetText();
    }
    // Counts all sounds so far, so tests compare it before and after a step.
    static std::size_t Sounds() { return Audio::Current().Sounds().size(); }

    Ref<ViewsSystem> views;
    Ref<Core::Controllers::ControllersSystem> controllers;
    Ref<Component> view;
};
} // namespace

TEST_F(Settings, TheLanguageChangesUnderOpenWindows)
{
    Find<LocalizationModel>()->SetLanguage(LocalizationLanguageID::English);
    Open();
    EXPECT_EQ(Sounds(), 1u);
    EXPECT_EQ(Text(view, "Panel/Title"), "Settings");

    const Ref<Dropdown> languages =
        view->GetTransform().Find("Panel/Content/Language/Dropdown")->GetComponent<Dropdown>();
    EXPECT_EQ(languages->Options().size(), 11u);
    // The options start at zero and the languages of this list at one, hence the subtraction. The
    // notification makes the choice act as if the player had made it.
    languages->SetValue(static_cast<int>(LocalizationLanguageID::French) - 1, Notify::Yes);
    EXPECT_EQ(Sounds(), 2u);
    EXPECT_EQ(Text(view, "Panel/Title"), "Réglages");
    EXPECT_EQ(Text(view, "Panel/Content/Graphics/Switcher/Value/Text"), "Moyens");
    EXPECT_EQ(Text(view, "Panel/Content/Language/Dropdown/Text"), "Français");

    // Now two windows are open, and the change of language must reach both the popup and the
    // settings beneath it.
    Click(view, "Panel/Content/Buttons/Restart");
    Find<LocalizationModel>()->SetLanguage(LocalizationLanguageID::Russian);
    EXPECT_EQ(Text(Shown(ViewConfigID::RestartGamePopup), "Panel/Title"), "Новая игра");
    EXPECT_EQ(Text(view, "Panel/Title"), "Настройки");
}

TEST_F(Settings, TheSaveButtonAnswers)
{
    Open();
    // Switched on before the save, and the notice must not appear by that alone.
    controllers->Activation(ControllerID::AutosaveInfoController);
    EXPECT_FALSE(views->IsShow(ViewConfigID::AutoSaveInfo));
    Click(view, "Panel/Content/Buttons/Save");
    application.Run(0.1);
    EXPECT_TRUE(views->IsShow(ViewConfigID::AutoSaveInfo));
}

TEST_F(Settings, ALabelWithATextKeyFollowsTheLanguage)
{
    const auto language = [](LocalizationLanguageID id) { Find<LocalizationModel>()->SetLanguage(id); };
    language(LocalizationLanguageID::English);
    Label& label = GameObject::Make("Sign").AddComponent<Label>();
    // Off while the key is read, so that the label is switched on with its key in place.
    label.SetEnabled(false);
    std::string error;
    Json::Read(R"({"textKey": "PauseMenu_Name"})", label, error);
    label.SetEnabled(true);
    EXPECT_EQ(label.GetText(), "Settings");
    language(LocalizationLanguageID::French);
    EXPECT_EQ(label.GetText(), "Réglages");
    // A text set by hand ends the tie to the key, so the next change of language leaves it alone.
    label.SetText("Pause");
    language(LocalizationLanguageID::English);
    EXPECT_EQ(label.GetText(), "Pause");
}

TEST_F(Settings, EscapeClosesTheTopWindowAndOpensThemAgain)
{
    application.Run(1); // with all controllers
    views = ViewsSystem::Instance();
    const auto escape = [&]
    {
        // Press and release get a frame each, so the game sees a whole keystroke and the next call
        // counts as a new press.
        for (const auto kind : {WindowEvent::Kind::KeyDown, WindowEvent::Kind::KeyUp})
        {
            WindowEvent event;
            event.kind = kind;
            event.key = Key::Escape;
            Input::Current().Push(event);
            application.RunFrame();
        }
    };
    escape();
    EXPECT_TRUE(views->IsShow(ViewConfigID::Settings));
    // Game time stands still while the settings are open, and runs again once they are closed
    // below.
    EXPECT_EQ(Time::TimeScale(), 0);
    application.Run(0.5);

    // Escape closes an open list first. Questions are left to whoever asked them, and notices that must be read stay.
    const Ref<Dropdown> languages =
        Shown(ViewConfigID::Settings)->GetTransform().Find("Panel/Content/Language/Dropdown")->GetComponent<Dropdown>();
    languages->Open();
    escape();
    EXPECT_FALSE(languages->IsOpen());
    for (const ViewConfigID id : {ViewConfigID::QuestionPopupConfig, ViewConfigID::NoSpaceForSavePopup})
    {
        const Ref<IView> popup = views->Show(id);
        escape();
        // Had the key passed through the popup, the settings beneath would have closed.
        EXPECT_TRUE(views->IsShow(ViewConfigID::Settings));
        views->Hide(popup);
    }
    const Ref<IView> transition = views->Show(ViewConfigID::ScenesTransition);
    escape();
    EXPECT_TRUE(views->IsShow(ViewConfigID::Settings));
    views->Hide(transition);
    application.Run(0.5);
    view = Shown(ViewConfigID::Settings);
    EXPECT_EQ(view->GetTransform().LocalScale().x, 1); // the window still opens completely

    Click(view, "Panel/Content/Buttons/Restart");
    // Each window closed by Escape must make exactly one sound, so the popup adds one and the
    // settings another.
    const std::size_t before = Sounds();
    escape();
    EXPECT_FALSE(views->IsShow(ViewConfigID::RestartGamePopup));
    EXPECT_TRUE(views->IsShow(ViewConfigID::Settings));
    EXPECT_EQ(Sounds(), before + 1);
    escape();
    EXPECT_FALSE(views->IsShow(ViewConfigID::Settings));
    EXPECT_EQ(Sounds(), before + 2);
    EXPECT_EQ(Time::TimeScale(), 1);
    escape();
    EXPECT_TRUE(views->IsShow(ViewConfigID::Settings));
}

TEST_F(Settings, ChoicesHoldAtOnceAndOutliveTheProgram)
{
    const Ref<QualityModel> quality = Find<QualityModel>();
    EXPECT_EQ(quality->QualityID(), QualityID::Medium);
    EXPECT_EQ(quality->VSyncCount(), 1);
    Open();
    Click(view, "Panel/Content/FrameRate/Switcher/Right");
    // The first click leads from 60 to 120 frames, the second to the entry without a limit, which
    // shows the infinity sign.
    Click(view, "Panel/Content/FrameRate/Switcher/Right"); // this is the highest frame rate
    EXPECT_EQ(quality->VSyncCount(), 0);
    EXPECT_TRUE(view->GetTransform()
                    .Find("Panel/Content/FrameRate/Switcher/Value/Infinity")
                    ->GetGameObject()
                    .IsActiveInHierarchy());
    // Low is only one step below Medium. The two clicks more show that the switcher stops at the
    // end and doesn't start over.
    for (int i = 0; i < 3; ++i)
        Click(view, "Panel/Content/Graphics/Switcher/Left");
    EXPECT_EQ(quality->QualityID(), QualityID::Low);
    EXPECT_EQ(quality->VSyncCount(), 2); // the lowest level has a lower frame rate, but the player can raise it
    Click(view, "Panel/Content/FrameRate/Switcher/Right");
    Click(view, "Panel/Content/Volume/Slider");
    EXPECT_NEAR(Audio::Current().volume, 0.5f, 0.01f);
    // Changed but never saved, to show after the restart that leaving the settings doesn't write
    // the game.
    Find<PlayerHealthModel>()->SetHealth(40);
    Click(view, "Panel/Content/Buttons/Back");

    Restart();
    EXPECT_EQ(Find<QualityModel>()->QualityID(), QualityID::Low);
    // Low had set 2, and the one click to the right made it 1.
    EXPECT_EQ(Find<QualityModel>()->VSyncCount(), 1);
    EXPECT_NEAR(Audio::Current().volume, 0.5f, 0.01f);
    EXPECT_EQ(Find<PlayerHealthModel>()->HealthCurrent(), 100); // the settings save only themselves, not the game

    // Goes from Low to Medium and then to High, leaving the window after each step. A program that
    // stored only the first change would come back with Medium.
    for (int visit = 0; visit < 2; ++visit)
    {
        Open();
        Click(view, "Panel/Content/Graphics/Switcher/Right");
        Click(view, "Panel/Content/Buttons/Back");
    }
    Restart();
    EXPECT_EQ(Find<QualityModel>()->QualityID(), QualityID::High) << "the second choice, too";

    Open();
    Find<PlayerHealthModel>()->SetHealth(40);
    // Unlike Back, this button writes the game as well, so the health must survive.
    Click(view, "Panel/Content/Buttons/Save");
    Restart();
    EXPECT_LT(Find<PlayerHealthModel>()->HealthCurrent(), 60);
}

TEST_F(Settings, LowGraphicsGiveTheFrameRateBackUnlessThePlayerChoseAnother)
{
    const char* const slower = "FrameRate/Switcher/Left";
    const char* const faster = "FrameRate/Switcher/Right";
    const char* const worse = "Graphics/Switcher/Left";
    const char* const better = "Graphics/Switcher/Right";
    const char* const restart = "";
    // Each case starts at Medium with 60 frames, and Low brings that down to 30. In the last one
    // Low gives the 60 back, the player then picks 30, and after the restart Low finds 30 already
    // there, takes nothing and so returns nothing.
    const struct
    {
        std::vector<const char*> clicks;
        int frameRate;
    } cases[] = {
        {{worse, better}, 60},
        {{worse, restart, better, better}, 60},
        {{faster, worse, better}, 120},
        {{worse, faster, slower, better}, 30}, // chosen, though it is what "Low" sets
        {{slower, slower, worse, better}, 20}, // "Low" took nothing
        {{worse, better, slower, restart, worse, better}, 30},
    };
    for (const auto& [clicks, frameRate] : cases)
    {
        SCOPED_TRACE(frameRate);
        Find<QualityModel>()->SetQuality(QualityID::Medium);
        Find<QualityModel>()->SetVSyncCount(1);
        Open();
        for (const char* const click : clicks)
        {
            // Compares pointers and not texts, so the cases must use this very variable.
            if (click != restart)
            {
                Click(view, (std::string("Panel/Content/") + click).c_str());
                continue;
            }
            Click(view, "Panel/Content/Buttons/Back");
            Restart();
            Open();
        }
        EXPECT_EQ(Find<QualityModel>()->TargetFrameRateData()->FrameRate, frameRate);
        Click(view, "Panel/Content/Buttons/Back");
        // Lets the window close before the next case opens it again.
        application.Run(0.5);
    }
}

TEST_F(Settings, TheButtonIsThereOnlyForTheLiving)
{
    Open();
    views->HideAll();
    // Switching the controller off and on again while the player is dead tests its start. After
    // that it stays on, so the button has to come back by itself with the revival.
    controllers->Deactivation(ControllerID::SettingsButtonController);
    Find<PlayerHealthModel>()->SetHealth(0);
    controllers->Activation(ControllerID::SettingsButtonController);
    EXPECT_FALSE(views->IsShow(ViewConfigID::SettingsButton));
    Find<PlayerHealthModel>()->SetHealth(50);
    Find<PlayerDeathModel>()->PrelimRevival();
    EXPECT_TRUE(views->IsShow(ViewConfigID::SettingsButton));
}

TEST_F(Settings, TheCommunityIsOneClickAway)
{
    Open();
    EXPECT_FALSE(views->IsShow(ViewConfigID::DiscordButton)) << "it has no address";
    Click(view, "Panel/CloseButton");
    application.Run(0.5);
    std::string error;
    // Writes the address straight into the running model. The test stops here on failure, since
    // the click below needs the button.
    ASSERT_TRUE(Json::Read(R"({"_url": "https://example.com"})", *Find<DiscordModel>(), error));
    Open();
    Click(Shown(ViewConfigID::DiscordButton));
    EXPECT_EQ(Device::Current().OpenedLinks().size(), 1u);
    Click(view, "Panel/CloseButton");
    application.Run(0.5);
    // The button goes away together with the settings.
    EXPECT_FALSE(views->IsShow(ViewConfigID::DiscordButton));
}

TEST_F(Settings, ANewGameKeepsTheLanguageAndAFinishedTutorial)
{
    for (const bool isTutorialComplete : {false, true})
    {
        SCOPED_TRACE(isTutorialComplete);
        Find<LocalizationModel>()->SetLanguage(LocalizationLanguageID::French);
        // Differs from the full 100, so the check after the reset can tell a new game from the old
        // one.
        Find<PlayerHealthModel>()->SetHealth(30);
        Find<TutorialModel>()->SetStep(5);
        Find<TutorialModel>()->SetIsComplete(isTutorialComplete);
        Open();
        Click(view, "Panel/Content/Buttons/Restart");
        application.Run(0.5);
        Click(Shown(ViewConfigID::RestartGamePopup), "Panel/Buttons/OkButton");
        EXPECT_EQ(Find<TutorialModel>()->Step(), isTutorialComplete ? 5 : 0);

        // Loading twice shows that the result also holds for a start after the first one.
        for (int start = 0; start < 2; ++start)
        {
            LoadCoreScene();
            EXPECT_EQ(Find<LocalizationModel>()->LanguageIDCurrent(), LocalizationLanguageID::French);
            EXPECT_EQ(Find<PlayerHealthModel>()->HealthCurrent(), 100);
        }
    }
}

TEST_F(Settings, AGameKilledAmidANewGameIsTheOldOrTheNewOne)
{
    // The health, the coins and the stage of the main quest; coins are immortal.
    const std::array oldGame{40, 7, 20}, newGame{100, 7, 10};
    std::array<int, 3> game{};
    int change = 1;
    // Runs the same story again and again, stopped at change 1, 81, 161 and so on, until a run
    // gets to its end without being stopped. A failure also ends the loop.
    for (bool isKilled = true; isKilled && !HasFailure(); change += 80)
    {
        SCOPED_TRACE("killed at change " + std::to_string(change));
        // The game must let go of the folder before it is removed. Each round then begins with
        // nothing saved.
        Close();
        std::filesystem::remove_all(saveFolder);
        isKilled = KilledAt(
            change, DiskChange::Name,
            [&](const auto& watch)
            {
                Restart();
                application.Run(1);
                Find<PlayerHealthModel>()->SetHealth(40);
                Find<CoinsModel>()->SetCoins(7);
                Find<QuestsModel>()->ActivateStage(20);
                Find<Core::Storage::StorageModel>()->SaveAll();
                ViewsSystem::Instance()->Show(ViewConfigID::Settings);
                // Called only when the old game is completely on disk, so that the reset is what
                // gets interrupted.
                watch();
                Find<SettingsViewModel>()->ResetGame();
                application.Run(5);
                // Part of the watched run, so that what is written on closing can be interrupted
                // too.
                Close();
            });
        Restart();
        application.Run(0.1);
        game = {
            static_cast<int>(Find<PlayerHealthModel>()->HealthCurrent()), Find<CoinsModel>()->Coins(),
            Find<QuestsSaveModel>()->MainQuestStageIndex()};
        // A mixture fails, such as full health with the quest still at stage 20.
        EXPECT_THAT(game, testing::AnyOf(oldGame, newGame));
        // Stopped at the very first change, nothing of the old game may be lost yet.
        EXPECT_TRUE(change > 1 || game == oldGame);
    }
    // The last run wasn't stopped, so it must have reached the new game. Without this a reset that
    // does nothing would pass.
    EXPECT_EQ(game, newGame);
}
