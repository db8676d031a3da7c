#include "services/notifications/LocalNotificationsController.h"

#include "core/CoreScene.h"
#include "core/injection/InjectionSystem.h"
#include "engine/device/Device.h"
#include "engine/device/ServiceStandIns.h"
#include "story/objectives/PlayerObjectivesModel.h"
#include "story/tutorial/TutorialModel.h"

using namespace Game::Models;

namespace
{
// An encounter that is never locked and may always notify, so that its cooldown alone decides what
// is scheduled.
class Crab : public Object, public IPushNotificationProducer
{
public:
    float cooldown = 600;
    std::optional<enum LocalNotificationID> LocalNotificationID() const override
    {
        return LocalNotificationID::SpecialEncounter_crab;
    }
    bool canSendPushNotifications() const override { return true; }
    float cooldownSeconds() const override { return cooldown; }
    bool isLocked() const override { return false; }
    std::vector<Ref<IPushNotificationProducer>> List() { return {*this}; }
};

class LocalNotificationsTest : public CoreScene
{
protected:
    // The members exist before this body runs, so the controller can be injected and the crab
    // registered here. Both must be done before a test calls OnLeave.
    LocalNotificationsTest()
    {
        Find<Core::InjectionSystem>()->Inject(*controller);
        Find<PushNotificationsModel>()->GetPushNotificationProducers.Add(&crab, &Crab::List);
        Find<TutorialModel>()->SetIsComplete(true);
    }
    // The date is cut to day and time, since the tests stay within one month.
    static std::string Waiting()
    {
        std::string list;
        for (const auto& [id, message] : ServiceStandIns::Current().notifications.scheduled)
            list += std::to_string(id) + " " + message.time.ToString("dd HH:mm") + ", ";
        return list;
    }
    static void ItIs(int hour, int minute) { Device::Current().SetUtcNow(*DateTime::From(2024, 6, 1, hour, minute)); }

    Crab crab;
    const std::unique_ptr<Game::Controllers::LocalNotificationsController> controller =
        Create<Game::Controllers::LocalNotificationsController>();
};
} // namespace

TEST_F(LocalNotificationsTest, MessagesOfTheNightWaitUntilMorning)
{
    // 23:30 moves to 09:00 of the next day and 08:15 to 09:00 of the same day, while 22:59 is
    // still early enough to stay as it is.
    for (const auto& [from, to] : {std::pair{"23:30", "02 09:00"}, {"08:15", "01 09:00"}, {"22:59", "01 22:59"}})
    {
        const DateTime time = *DateTime::Parse(std::string("2024-06-01 ") + from);
        EXPECT_EQ(controller->AdjustToDayTime(time).ToString("dd HH:mm"), to);
    }
}

TEST_F(LocalNotificationsTest, AnEncounterCallsSeveralTimesUntilThePlayerReturns)
{
    ItIs(12, 0);
    controller->OnLeave();
    // The cooldown of 600 seconds ends at 12:10, which is the time of 1002. The reminders 1000 and
    // 1001 follow one and four days after that.
    EXPECT_EQ(Waiting(), "1000 02 12:10, 1001 05 12:10, 1002 01 12:10, ");
    controller->OnReturn();
    EXPECT_EQ(Waiting(), "");
    crab.cooldown = 0; // the encounter is there already, so only reminders are sent
    controller->OnLeave();
    EXPECT_EQ(Waiting(), "1000 02 12:00, 1001 05 12:00, ");

    // The id of a reminder, not of the first call, must also lead back to the encounter it belongs
    // to.
    ServiceStandIns::Current().notifications.launchId = 1001;
    controller->HandleOpenedGameWithNotification();
    EXPECT_EQ(Find<LocalNotificationsModel>()->GameOpenedWithNotification, LocalNotificationID::SpecialEncounter_crab);
}

TEST_F(LocalNotificationsTest, TheDailyTasksCallAnHourBeforeTheirEnd)
{
    ItIs(12, 0);
    // Returns what one absence would schedule. OnReturn clears the list again, so the calls don't
    // mix their messages.
    const auto messageFor = [&](float seconds, std::optional<std::uint16_t> task)
    {
        Find<PlayerObjectivesModel>()->SyncRemainingTime(seconds);
        Find<PlayerObjectivesModel>()->SetToPool(0, task);
        controller->OnLeave();
        const std::string messages = Waiting();
        controller->OnReturn();
        return messages;
    };
    // With 1800 seconds left, an hour before the end is already past, so only the crab's messages
    // remain. They serve as the base for the other cases.
    const std::string others = messageFor(1800, 0);
    EXPECT_EQ(messageFor(7200, {}), others);
    // The end is at 14:00, so the call comes at 13:00. Without a task in the pool, as in the case
    // above, the same time left gives no message.
    EXPECT_EQ(messageFor(7200, 0), "1 01 13:00, " + others);
}
