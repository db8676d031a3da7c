/*
 * Drives the rate popup, the fishing link, the Discord button and the user ID popup in a running
 * scene, and checks the coins paid, the links opened on the device and the views left on screen.
 * The fixture runs the application for half a second before each test. Its helpers read the coins,
 * find a shown view and imitate a trip out of the game. The tests act through clicks or model
 * calls and mostly let frames pass with Run before they look at the result.
 */
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "engine/device/Device.h"
#include "engine/files/KilledAt.h"
#include "items/service/Currencies.h"
#include "persistence/StorageModel.h"
#include "services/analytics/AnaliticsUserIDModel.h"
#include "services/community/DiscordButton.h"
#include "services/links/FishingLink.h"
#include "services/links/RateMe.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/death/PlayerDeathModel.h"

using namespace Game::Models;

namespace
{
class LinksTest : public CoreScene
{
protected:
    LinksTest() { application.Run(0.5); }
    static int Coins() { return Find<CoinsModel>()->Coins(); }
    // Gives an empty Ref both when the id has no entry and when its list is empty, so the result
    // can be used as a condition. Only the first view of the list is looked at.
    Ref<Component> Shown(ViewConfigID id)
    {
        const auto& views = Game::Views::ViewsSystem::Instance()->ActiveViews();
        const auto found = views.find(id);
        return found == views.end() || found->second.empty() ? Ref<Component>()
                                                             : dynamic_cast<Component&>(*found->second[0]);
    }
    // The clock moves while the focus is lost, so the game can learn of the absence only by
    // comparing times. The pause that follows is a second leave and return with no time in
    // between, and it must not change what was paid.
    void LeaveFor(double seconds)
    {
        application.SetFocus(false);
        Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan::FromSeconds(seconds));
        application.SetFocus(true);
        application.SetPaused(true); // devices report it twice
        application.SetPaused(false);
        application.Run(0.2);
    }
};
} // namespace

TEST_F(LinksTest, RatingTheGameGivesOneGift)
{
    const auto controller = Create<Game::Controllers::RateMeController>();
    // Made by hand, the controller gets its dependencies only here, so this has to come before the
    // first event.
    Find<Core::InjectionSystem>()->Inject(*controller);
    controller->OnQuestEvent(QuestsLifecycleModel::QuestEvent::NoUpgradesLeft);
    application.Run(4);
    EXPECT_FALSE(Shown(ViewConfigID::RatePopup));
    controller->OnQuestEvent(QuestsLifecycleModel::QuestEvent::AfterWolfJump);
    application.Run(4);
    const int before = Coins();
    // No frame runs between the clicks, so the popup is still there for each. Three links are
    // opened, but the gift is 15 coins and not 45.
    for (int i = 0; i < 3; ++i)
        Click(Shown(ViewConfigID::RatePopup), "Panel/Buttons/RateButton");
    EXPECT_EQ(Device::Current().OpenedLinks().size(), 3u);
    application.Run(5);
    EXPECT_EQ(Coins(), before + 15);
    EXPECT_FALSE(Shown(ViewConfigID::RatePopup));
    controller->OnSideQuestEvent(QuestsLifecycleModel::SideQuestEvent::AfterPalmJump);
    application.Run(4);
    EXPECT_FALSE(Shown(ViewConfigID::RatePopup));
}

TEST_F(LinksTest, AGameKilledAroundTheGiftForRatingAsksAgainOrHasGivenIt)
{
    const int before = Coins();
    int change = 1, given = 0;
    // Each round kills the game one disk change later, until a round ends without a kill. That
    // last round must have paid the gift, which the check after the loop confirms.
    for (bool isKilled = true; isKilled && !HasFailure(); ++change)
    {
        SCOPED_TRACE("killed at change " + std::to_string(change));
        isKilled = KilledAt(
            change, DiskChange::Any,
            [&](const auto& watch)
            {
                Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::RatePopup);
                application.Run(0.5);
                Click(Shown(ViewConfigID::RatePopup), "Panel/Buttons/RateButton");
                application.Run(2);
                Find<Core::Storage::StorageModel>()->SaveChanged();
                watch();
                application.Run(2);
            });
        Restart();
        application.Run(0.5);
        given = Coins() - before;
        // The coins and the right to ask again must agree after the restart: 0 coins while the
        // popup may still be shown, 15 once it may not. Any other pair would mean a lost gift or
        // one that can be earned twice.
        EXPECT_EQ(given, Find<RateMeViewModel>()->IsCanShow() ? 0 : 15);
    }
    EXPECT_EQ(given, 15);
}

TEST_F(LinksTest, TenSecondsAtThePartnersGameGiveCoinsOnce)
{
    Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::FishingLinkConfig);
    const auto click = [&] { Click(Shown(ViewConfigID::FishingLinkConfig)); };
    const int before = Coins();
    click();
    // Half a second short of the ten that are needed, and the click is used up all the same.
    LeaveFor(9.5);
    EXPECT_EQ(Coins(), before);
    LeaveFor(100); // the click is forgotten
    EXPECT_EQ(Coins(), before);
    Game::Views::ViewsSystem::Instance()->HideAll(); // as when the settings were opened in between
    Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::FishingLinkConfig);
    // Exactly ten seconds are enough. The second round repeats the click and the absence, yet the
    // sum stays at 10 more than before.
    for (int i = 0; i < 2; ++i)
    {
        Find<MoreGamesModel>()->ClickNetharborLink();
        LeaveFor(10);
        EXPECT_EQ(Coins(), before + 10);
    }
}

TEST_F(LinksTest, TheCommunityIsOfferedForAWhileAfterARevival)
{
    Find<PlayerDeathModel>()->OnRevival();
    EXPECT_FALSE(Shown(ViewConfigID::DiscordButton)) << "it has no address";
    std::string error;
    ASSERT_TRUE(Json::Read(R"({"_url": "https://example.com", "_duration": 5})", *Find<DiscordModel>(), error));
    // The address alone shows nothing; the button comes with the next revival. The run of 6
    // seconds then outlasts its 5.
    Find<PlayerDeathModel>()->OnRevival();
    EXPECT_TRUE(Shown(ViewConfigID::DiscordButton));
    application.Run(6);
    EXPECT_FALSE(Shown(ViewConfigID::DiscordButton));
}

TEST_F(LinksTest, TheUserIdCanBeMailedAndCopied)
{
    const auto model = Find<AnaliticsUserIDModel>();
    model->ShowPoupup();
    application.Run(0.5);
    Click(Shown(ViewConfigID::UserIDQuestionPopupConfig), "Panel/Buttons/OkButton");
    application.Run(0.5);
    EXPECT_FALSE(Shown(ViewConfigID::UserIDQuestionPopupConfig));
    EXPECT_EQ(Device::Current().OpenedLinks().back(), "mailto:?subject=User%20ID&body=" + model->ID());
    EXPECT_EQ(Device::Current().Clipboard(), model->ID());
    // With an empty ID the two comparisons above could pass without proving anything.
    EXPECT_FALSE(model->ID().empty());
}
