/*
 * Uses the account and start windows as a player would, by clicks, keys and typed text, and checks
 * what the models keep. One part covers the password rules and the removal of passwords from the
 * save, the other how a name is typed and accepted. Windows need frames to open and close, so the
 * tests run the application between an input and the check that depends on it.
 */
#include "core/CoreScene.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/KeyStore.h"
#include "engine/files/Files.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/InputField.h"
#include "services/account/GameSparksModel.h"
#include "ui/views/IView.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerProfileModel.h"

using Game::Models::GameSparksModel;

class AccountTest : public CoreScene
{
protected:
    // Installs a key store that keeps passwords in memory.
    void BringKeyStore()
    {
        // Both functions write to this fixture's map, so the store must not be used after the
        // fixture is gone. Asking for an unknown key gives an empty password, and the true from
        // saving reports success.
        KeyStore::Current().Replace(
            [this](const std::string& key) { return passwords[key]; },
            [this](const std::string& key, const std::string& password)
            {
                passwords[key] = password;
                return true;
            });
    }
    std::map<std::string, std::string> passwords;
};

TEST_F(AccountTest, TellsWhatIsWrongWithAPassword)
{
    application.Run(1);
    const auto views = Find<Game::Views::ViewsSystem>();
    const Ref<Game::Views::IView> view = views->Show(ViewConfigID::GameSparksAccount);
    // Kept across closing and reopening, so the test relies on the second Show using the same
    // window object.
    const Transform& panel = *dynamic_cast<Component&>(*view).GetTransform().Find("Panel");
    application.Run(0.5);
    Click(panel.Find("Login/Tabs/RegisterTab"));
    // Types a password, tries to register and tells whether the complaint is visible.
    const auto isRefused = [&](std::string_view password)
    {
        panel.Find("Register/Password")->GetComponent<InputField>()->SetText(password);
        Click(panel.Find("Register/Go"));
        return panel.Find("Register/Result/BadPassword")->GetGameObject().IsActiveSelf();
    };
    // Six letters pass, five are refused, and so is a longer one with a space. The good one comes
    // again at the end to see that the complaint disappears.
    EXPECT_FALSE(isRefused("sesame"));
    EXPECT_TRUE(isRefused("sesam"));
    EXPECT_TRUE(isRefused("open sesame"));
    EXPECT_FALSE(isRefused("sesame"));
    // Leaves the password readable when the window closes. Opened again, it must start at the
    // login page with the password covered.
    Click(panel.Find("Register/Password/Show"));
    Click(panel.Find("Close"));
    application.Run(1);
    EXPECT_FALSE(views->IsShow(ViewConfigID::GameSparksAccount));

    views->Show(ViewConfigID::GameSparksAccount);
    EXPECT_TRUE(panel.Find("Login")->GetGameObject().IsActiveSelf());
    EXPECT_FALSE(panel.Find("Register/Password/Hide")->GetGameObject().IsActiveSelf())
        << "no password is left readable";
}

TEST_F(AccountTest, PasswordsAreNotSavedWithTheGame)
{
    // The game is closed before its save is replaced, so that it doesn't write over the file or go
    // on with the old data.
    Close();
    Files::Write(saveFolder / "account", R"({"_uuid": "account", "_userName": "Friday", "_userPass": "sesame"})");
    Restart();
    BringKeyStore();
    application.Run(1);
    EXPECT_EQ(Find<GameSparksModel>()->UserName(), "Friday");
    // The user name was taken over, but the file itself must have been rewritten without the
    // password.
    EXPECT_EQ(Files::Read(saveFolder / "account").find("sesame"), std::string::npos);
    Find<GameSparksModel>()->SetUserPass("barley");
    EXPECT_EQ(Find<GameSparksModel>()->UserPass(), "barley");
    Find<GameSparksModel>()->Logout();
    EXPECT_EQ(Find<GameSparksModel>()->UserPass(), "");
}

TEST_F(AccountTest, TypingANameAndPressingEnterBeginsTheGame)
{
    application.Run(1);
    const auto views = Find<Game::Views::ViewsSystem>();
    const auto profile = Find<Game::Models::PlayerProfileModel>();
    // Waits half a second before looking, so that a window on its way out has time to close.
    const auto isAsked = [&]
    {
        application.Run(0.5);
        return views->IsShow(ViewConfigID::GameSparksStart);
    };
    // Lives outside the helper because the figure is clicked in the same window later.
    Ref<Game::Views::IView> view;
    const auto type = [&](const char* name)
    {
        view = views->Show(ViewConfigID::GameSparksStart);
        application.Run(0.5);
        Push({.kind = WindowEvent::Kind::KeyDown, .key = Key::Enter, .repeated = true}); // held since the intro
        Push({.kind = WindowEvent::Kind::Text, .text = name});
        application.RunFrame();
    };
    // Blanks don't count as a name: Enter closes the window, and the player keeps the name
    // proposed before.
    type("  ");
    const std::string proposal = profile->PlayerName();
    Tap(Key::Enter);
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(profile->PlayerName(), proposal) << "nobody goes without a name";

    type("Ada");
    // Choosing a figure between typing and Enter must not lose the typed name.
    Click(Ref<Component>(&dynamic_cast<Component&>(*view)), "Panel/Figures/Female/Inactive");
    Tap(Key::Enter);
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(profile->PlayerName(), "Ada");

    // Escape drops the typed text but leaves the window open, so the Enter after it goes on with
    // the earlier name.
    type("Eve");
    Tap(Key::Escape);
    EXPECT_TRUE(isAsked());
    Tap(Key::Enter);
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(profile->PlayerName(), "Ada");
}

// The reverse order: after a click on the figure, text must still reach the name field without a
// click on it.
TEST_F(AccountTest, TheNameCanBeTypedAfterTheFigureIsChosen)
{
    application.Run(1);
    const auto view = Find<Game::Views::ViewsSystem>()->Show(ViewConfigID::GameSparksStart);
    application.Run(0.5);
    Click(Ref<Component>(&dynamic_cast<Component&>(*view)), "Panel/Figures/Female/Inactive");
    Push({.kind = WindowEvent::Kind::Text, .text = "Eva"});
    application.RunFrame();
    Tap(Key::Enter);
    EXPECT_EQ(Find<Game::Models::PlayerProfileModel>()->PlayerName(), "Eva");
}
