#include "services/reports/UserReportingScript.h"

#include "core/CoreScene.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/Device.h"
#include "engine/device/ServiceStandIns.h"
#include "engine/files/Files.h"
#include "engine/ui/InputField.h"
#include "items/service/Currencies.h"
#include "persistence/StorageModel.h"
#include "ui/views/ViewsSystem.h"

#include <sys/stat.h>

using Game::UserReportingScript;
using State = UserReportingScript::UserReportingState;

namespace
{
class UserReportTest : public CoreScene
{
protected:
    static Ref<UserReportingScript> Script()
    {
        return Application::Current().Scenes().FindObjectOfType<UserReportingScript>();
    }
    static UserReportStandIn& Service() { return ServiceStandIns::Current().userReports; }
    Ref<Transform> At(const char* path) { return Script()->GetTransform().Find(path); }
    void Tap(int times)
    {
        for (int i = 0; i < times; ++i)
        {
            Click(At("Secret"));
            application.Run(0.1);
        }
        // Leaves time for the report to be created, since the form is expected right after the
        // last tap.
        application.Run(0.4);
    }
    // The first click puts the field in focus, the frame hands it the text, and the click on the
    // title takes the focus away. The text is added to what the field already holds.
    void Write(const char* text)
    {
        Click(At("Form/Panel/Summary"));
        Push({.kind = WindowEvent::Kind::Text, .text = text});
        application.RunFrame();
        Click(At("Form/Panel/Title"));
    }
    void PressSend() { Click(At("Form/Panel/Buttons/Send")); }
    // Doesn't promise a visible form: which state follows depends on how the service answers the
    // creation.
    void Open()
    {
        Press(Key::LeftShift);
        Press(Key::LeftAlt);
        Press(Key::B);
        application.Run(2); // held for two seconds
        for (const Key key : {Key::LeftShift, Key::LeftAlt, Key::B})
            Release(key);
        application.Run(0.1);
    }
    std::string Summary() { return At("Form/Panel/Summary")->GetComponent<InputField>()->GetText(); }
};
} // namespace

TEST_F(UserReportTest, ElevenTapsOpenTheFormAndFiveSignsSendIt)
{
    Find<Game::Models::CoinsModel>()->SetCoins(77);
    Find<Core::Storage::StorageModel>()->SaveAll();
    Service().folder = saveFolder / "reports";
    std::filesystem::create_directories(saveFolder / "reports" / "parts");
    Files::Write(saveFolder / "reports" / "parts" / "mine", "the player's own");
    Files::Write(saveFolder / "letter", "the player's own");
    // Opening a pipe that nobody writes to would block, so the test would hang here if the report
    // tried to read every entry of the folder.
    mkfifo((saveFolder / "pipe").c_str(), 0600);
    Tap(10);
    EXPECT_EQ(Script()->State(), State::Idle);
    Tap(11);
    ASSERT_EQ(Script()->State(), State::ShowingForm);
    EXPECT_EQ(Time::TimeScale(), 0);

    Write("Oops");
    // Four characters are one too few, so the form stays and shows its warning; the next one makes
    // five.
    PressSend();
    EXPECT_EQ(Script()->State(), State::ShowingForm);
    EXPECT_TRUE(At("Form/Panel/Warning")->GetGameObject().IsActiveInHierarchy());
    Write("é"); // one character of two bytes
    PressSend();
    EXPECT_EQ(Script()->State(), State::SubmittingForm);
    application.Run(3);
    EXPECT_EQ(Script()->State(), State::Idle);
    EXPECT_EQ(Time::TimeScale(), 1);

    ASSERT_EQ(Service().sent.size(), 1u);
    const UserReport& report = *Service().sent[0];
    EXPECT_EQ(report.summary, "Oopsé");
    ASSERT_EQ(report.attachments.size(), 2u);
    // Zip archives begin with these two letters.
    EXPECT_TRUE(report.attachments[1].content.starts_with("PK"));
    EXPECT_EQ(Files::List(saveFolder / "reports").size(), 1u);
    EXPECT_TRUE(Files::Exists(saveFolder / "reports" / "parts" / "mine"));
    // Makes sure that the loop below has real saves to look at and doesn't pass on an almost empty
    // folder.
    EXPECT_GT(Files::List(saveFolder).size(), 20u);
    for (const auto& file : Files::List(saveFolder))
    {
        const std::string name = file.filename();
        // A zip archive holds the names of its files uncompressed, so they can be searched for in
        // its bytes. Each file must be found unless it is the letter or the pipe, which aren't the
        // game's.
        EXPECT_EQ(report.attachments[1].content.find(name) != name.npos, name != "letter" && name != "pipe") << name;
    }
}

TEST_F(UserReportTest, AFailedReportEndsAndKeepsItsText)
{
    Service().create.succeeds = false;
    Open();
    EXPECT_EQ(Script()->State(), State::Idle);
    EXPECT_TRUE(At("Error")->GetGameObject().IsActiveInHierarchy());

    // With no answer at all the report has to give up by itself, here within 31 seconds.
    Service().create = {.times = 0};
    Open();
    EXPECT_EQ(Script()->State(), State::CreatingUserReport);
    application.Run(31);
    EXPECT_EQ(Script()->State(), State::Idle);

    Service().create = {};
    Service().send = {.times = 0};
    Open();
    // Each of the three openings asked the service anew, so neither the failure nor the silence
    // before blocks a later report.
    EXPECT_EQ(std::ranges::count(ServiceStandIns::Current().requests, "User reports: create"), 3);
    Write("It fell through");
    PressSend();
    application.Run(31);
    EXPECT_EQ(Script()->State(), State::Idle);
    Open();
    // The text of the report that couldn't be sent is still there when the form opens again.
    EXPECT_EQ(Summary(), "It fell through");
    Press(Key::Escape);
    application.Run(1);
    EXPECT_EQ(Script()->State(), State::Idle);
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(UserReportTest, ALateAnswerToOneReportLeavesTheNextAlone)
{
    Service().create.seconds = 40;
    Open();
    application.Run(31);
    EXPECT_EQ(Script()->State(), State::Idle);
    Service().create.seconds = 20;
    Open();
    // The first answer is due after 40 seconds. The 31 above, about 2 for opening again and these
    // 8 make 41, so it has arrived by now and must not open the form for the second report, whose
    // own answer takes 20.
    application.Run(8);
    EXPECT_EQ(Script()->State(), State::CreatingUserReport);
    application.Run(12);
    ASSERT_EQ(Script()->State(), State::ShowingForm);

    Write("It fell through");
    Service().send.seconds = 40;
    PressSend();
    application.Run(31);
    Service().create = {};
    Open();
    Write(" the ice");
    Service().send.seconds = 20;
    PressSend();
    // The same for sending: 31, about 2 and 10 seconds are more than the 40 of the first report.
    // Its late answer must neither end the second one nor clear its text.
    application.Run(10);
    EXPECT_EQ(Script()->State(), State::SubmittingForm);
    EXPECT_EQ(Summary(), "It fell through the ice");
    application.Run(10);
    EXPECT_EQ(Script()->State(), State::Idle);
    // Only the answer to the report's own sending empties the field.
    EXPECT_EQ(Summary(), "");
}

TEST_F(UserReportTest, TheFolderOfTheReportsIsOpenedWhateverItIsCalled)
{
    // The path is relative and has characters that mean something in a link, so the game has to
    // make it absolute and escape the space, the ampersand and the percent sign.
    Service().folder = std::filesystem::relative(saveFolder / "reports & 100 %");
    Open();
    Write("It fell through");
    PressSend();
    application.Run(1);
    const std::string folder = std::filesystem::weakly_canonical(saveFolder);
    std::string link = "file://";
    // Only spaces are escaped in the expected link, so the path of the save folder itself must
    // have no other character that needs it.
    for (const char letter : folder)
        link += letter == ' ' ? "%20" : std::string(1, letter);
    EXPECT_THAT(Device::Current().OpenedLinks(), testing::ElementsAre(link + "/reports%20%26%20100%20%25"));
}

TEST_F(CoreScene, AFormForReportsThatLacksAPartStaysOff)
{
    application.Run(0.1);
    // The path of the popup leads to no object. The script has to notice this and stay off,
    // without an exception in the second of frames that follows.
    AddObjects(R"([{"template": "UserReporting", "UserReportingScript": {"ErrorPopup": "./Nowhere"}}])");
    application.Run(1);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}
