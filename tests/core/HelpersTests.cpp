/*
 * Exercises small core helpers: the logger, listeners kept by key, a provider that looks values up
 * by an ID, time texts, saved dates and an updater with a limited rate. The tests share no state
 * except the static hook for double listening, which one test takes away and puts back. The helper
 * types only give the listener list a receiver and the provider its data.
 */
#include "core/events/UniqueAction.h"
#include "core/extensions/Extensions.h"
#include "core/extensions/SerializableDateTime.h"
#include "core/ids/ResourceIDs.h"
#include "core/Logger.h"
#include "core/providers/Provider.h"
#include "core/update/UpdateModels.h"
#include "engine/log/Log.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(LoggerTest, WritesLabelPromptAndValueAndHandsTheValueBack)
{
    LogCapture log;
    EXPECT_EQ(Logger::Log(2.5f, "Player damage "), 2.5f);
    Logger::Log(SpriteID::CoinIcon, "Enable");
    Logger::Error("Can`t get location data");
    // The converter's result is what gets written, hence 6 and not 3 in the fourth line.
    Logger::Log(
        3, [](int value) { return value * 2; }, "Twice ");
    ASSERT_EQ(log.Lines().size(), 4u);
    EXPECT_EQ(log.Lines()[0].text, "[iLoggeri]Player damage [2.5]");
    EXPECT_EQ(log.Lines()[1].text, "[iLoggeri]Enable[CoinIcon]");
    EXPECT_EQ(log.Lines()[2].text, "[iLoggeri][Can`t get location data]");
    EXPECT_EQ(log.Lines()[2].level, LogLevel::Error);
    EXPECT_EQ(log.Lines()[3].text, "[iLoggeri]Twice [6]");
}

namespace
{
struct Listening : Object
{
    void First(int value) { heard.push_back(value); }
    void Second(int value) { heard.push_back(-value); }
    // Empties the list from inside a call, which shows whether the running Invoke still reaches
    // the listeners behind this one.
    void Clearing(int) { action->RemoveAllListeners(); }
    std::vector<int> heard;
    Core::UniqueAction<SpriteID, int>* action = nullptr;
};
} // namespace

TEST(UniqueActionTest, CallsTheListenersOfTheKeyInOrderOverTheListAsItStood)
{
    Core::UniqueAction<SpriteID, int> action;
    Core::IUniqueEvent<SpriteID, int>& event = action;
    Listening listener;
    listener.action = &action;
    const auto watch = std::exchange(Listeners::onListenedTwice, nullptr); // this test listens twice on purpose
    event.AddListener(SpriteID::CoinIcon, &listener, &Listening::First);
    event.AddListener(SpriteID::CoinIcon, &listener, &Listening::Second);
    event.AddListener(SpriteID::CoinIcon, &listener, &Listening::First);
    Listeners::onListenedTwice = watch;
    // Takes away one entry of First, the later one. First and Second are left, so the 5 is heard
    // as 5, -5; without the earlier entry it would be -5, 5.
    event.RemoveListener(SpriteID::CoinIcon, &listener, &Listening::First);
    event.AddListener(SpriteID::BluePrint, &listener, &Listening::Clearing);
    event.AddListener(SpriteID::BluePrint, &listener, &Listening::First);
    action.Invoke(SpriteID::CoinIcon, 5);
    action.Invoke(SpriteID::TokenX, 6);
    // Clearing empties the list, but First still gets the 7. The 8 then finds nobody, because the
    // listeners of the other key are gone as well.
    action.Invoke(SpriteID::BluePrint, 7);
    action.Invoke(SpriteID::CoinIcon, 8);
    EXPECT_THAT(listener.heard, ElementsAre(5, -5, 7));
}

namespace
{
struct Names : Core::Providers::ProviderScriptable<SpriteID, std::string>
{
    Names() { _data.values = {"coin", ""}; }
};
} // namespace

TEST(ProviderTest, TheFirstRealKeyHasTheFirstValueAndNoneHasNoValue)
{
    const Names names;
    EXPECT_EQ(names[SpriteID::CoinIcon], "coin");
    EXPECT_EQ(names[SpriteID::BluePrint], "");
    EXPECT_THROW(names[SpriteID::None], std::out_of_range);
    EXPECT_THROW(names[SpriteID::TokenX], std::out_of_range);
}

TEST(ExtensionsTest, TimesAreShownInTheirLargestParts)
{
    const auto text = [](float seconds) { return Extensions::TimeToString(seconds, "{0}m {1}s", "{0}h {1}m"); };
    // 3725 s are 1 h, 2 min and 5 s. Once an hour is reached the second format is used, and the
    // seconds are left out.
    EXPECT_EQ(text(3725), "1h 2m");
    EXPECT_EQ(text(125), "2m 5s");
    EXPECT_EQ(text(90000), "1h 0m") << "days are dropped";
    EXPECT_EQ(text(0), "0m 0s");
    // Cutting off the fraction would give 59 s; the value is rounded up to 60 s first, which
    // carries into the minutes.
    EXPECT_EQ(Extensions::GetFormatedSeconds(59.9996f), "0h:1m:0s");
}

TEST(ExtensionsTest, ASavedDateIsBroughtIntoTheCalendar)
{
    SerializableDateTime saved;
    saved.hour = 25;
    saved.month = 2;
    saved.day = 31;
    saved.year = 2023;
    // Hour 25 becomes 23 and 31 February becomes the 28th: a part that is too large is cut to its
    // limit, not carried into the next day or month. The saved field is corrected too.
    EXPECT_EQ(saved.DateTime(), *DateTime::From(2023, 2, 28, 23));
    EXPECT_EQ(saved.hour, 23);
}

TEST(DelayedUpdaterTest, CallsAtItsRateAndDoesNotCatchUp)
{
    Application application{{.isStepped = true}};
    int calls = 0;
    Core::DelayedUpdater atOnce(1, [&] { ++calls; });
    atOnce.Tick();
    atOnce.Tick();
    EXPECT_EQ(calls, 1);
    // Five seconds pass without a Tick. The first one afterwards makes a single call and the
    // second none, so missed calls are dropped.
    application.Run(5);
    atOnce.Tick();
    atOnce.Tick();
    EXPECT_EQ(calls, 2);
}
