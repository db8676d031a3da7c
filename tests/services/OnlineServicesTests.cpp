#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ControllersStateID.h"
#include "engine/device/Device.h"
#include "engine/net/LoopbackServer.h"
#include "services/online/InternetErrorView.h"
#include "services/online/NetworkModel.h"
#include "services/online/RealTimeModel.h"

using namespace Core::Controllers;
using Game::Models::NetworkModel;
using Game::Models::RealTimeModel;
using testing::ElementsAre;

namespace
{
class OnlineTest : public CoreScene
{
protected:
    void Enable(ControllerID id) { controllers->ProcessModificator(ControllerProcessingID::AddThese, {id}); }
    template <class T>
    static void Set(T& model, const std::string& field, const std::string& value)
    {
        std::string error;
        ASSERT_TRUE(Json::Read("{\"" + field + "\": \"" + value + "\"}", model, error));
    }
    template <class Condition>
    void RunUntil(Condition condition)
    {
        for (int i = 0; i < 5000 && !condition(); ++i)
        {
            application.RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(condition());
    }

    const Ref<ControllersSystem> controllers = Find<ControllersSystem>();
    const Ref<NetworkModel> network = Find<NetworkModel>();
    const Ref<RealTimeModel> time = Find<RealTimeModel>();
};

// Keeps the model's events in the order they come, with the error text itself as the entry for a
// failure. It has to be created before the controller is enabled, or the first event could be
// missed.
class TimeEvents : public Object
{
public:
    explicit TimeEvents(RealTimeModel& model)
    {
        model.OnTimeReady.Add(this, &TimeEvents::Ready);
        model.OnTimeReset.Add(this, &TimeEvents::Reset);
        model.OnTimeError.Add(this, &TimeEvents::Error);
    }
    std::vector<std::string> events;

private:
    void Ready() { events.emplace_back("ready"); }
    void Reset() { events.emplace_back("reset"); }
    void Error(const std::string& error) { events.push_back(error); }
};

// Well-formed JSON whose time can't be parsed, so the failure comes from reading the time and not
// from the request.
constexpr const char* nonsense = R"({"UTC": "soon"})";
} // namespace

TEST_F(OnlineTest, AnyAnswerOfTheServerMeansOnline)
{
    LoopbackServer server(HttpAnswer("404 Not Found", ""));
    Set(*network, "_serverAdress", server.url);
    Enable(ControllerID::NetworkController);
    network->UpdateInternetConnectionStatus();
    // The request has only been started; no frame has run to bring its answer.
    EXPECT_FALSE(network->IsHasConnection());
    RunUntil([&] { return network->IsHasConnection(); });

    Device::Current().SetNetworkReachable(false);
    network->UpdateInternetConnectionStatus();
    EXPECT_FALSE(network->IsHasConnection()); // at once

    Device::Current().SetNetworkReachable(true);
    // The test doesn't ask for a check this time, so it has to follow from the player's return.
    application.SetFocus(false);
    application.SetFocus(true);
    RunUntil([&] { return network->IsHasConnection(); });
}

TEST_F(OnlineTest, TheServersTimeGoesOnWithTheDevicesClock)
{
    LoopbackServer server(HttpAnswer("200 OK", R"({"zone": 0, "UTC": "2031-02-03T04:05:06Z"})"));
    Set(*time, "GoogleUrl", server.url);
    TimeEvents told(*time);
    EXPECT_EQ(time->Now(), DateTime());
    Enable(ControllerID::RealTimeController);
    // Comes while the first request is still under way. The reset is reported, but a single ready
    // follows, not two.
    time->DropTime(); // doesn't ask the server again
    RunUntil([&] { return time->IsReady(); });
    EXPECT_THAT(told.events, ElementsAre("reset", "ready"));
    // One hour on the device turns 04:05 into 05:05. Seconds are left out of the comparison, since
    // some time may pass during the test.
    Device::Current().SetUtcNow(Device::Current().UtcNow() + TimeSpan{TimeSpan::TicksPerHour});
    EXPECT_EQ(time->Now().ToString("yyyy-MM-dd HH:mm"), "2031-02-03 05:05");
}

TEST_F(OnlineTest, WithoutAServerTheDevicesClockServesAtOnce)
{
    TimeEvents told(*time);
    Device::Current().SetNetworkReachable(false);
    Enable(ControllerID::RealTimeController);
    // No frame has run since the controller was enabled, so the fallback must work within that
    // call. The same holds for DropTime below.
    EXPECT_TRUE(time->IsReady());
    time->DropTime();
    EXPECT_THAT(told.events, ElementsAre("ready", "reset", "ready"));
    application.Run(5);
    EXPECT_EQ(time->Now(), Device::Current().UtcNow());
}

TEST_F(OnlineTest, TheSecondTimeServerIsAskedOnceWhenTheFirstFails)
{
    LoopbackServer bad(HttpAnswer("200 OK", nonsense));
    LoopbackServer good(HttpAnswer("200 OK", R"({"UTC": "2031-02-03T04:05:06Z"})"));
    Set(*time, "GoogleUrl", bad.url);
    Set(*time, "QuenvaleUrl", good.url);
    TimeEvents told(*time);
    Enable(ControllerID::RealTimeController);
    // The first server's answer is useless, so being ready here proves that the second one was
    // asked.
    RunUntil([&] { return time->IsReady(); });

    time->DropTime();
    RunUntil([&] { return told.events.size() == 3; });
    // After the drop the first server fails again, but the good one isn't asked a second time. The
    // error is reported and the time stays unset.
    EXPECT_THAT(told.events, ElementsAre("ready", "reset", "Cant parse: soon"));
    EXPECT_FALSE(time->IsReady());
    EXPECT_EQ(time->Now(), DateTime());
}

TEST_F(OnlineTest, AServerThatNeverAnswersIsGivenUp)
{
    LoopbackServer silent("");
    Set(*time, "GoogleUrl", silent.url);
    Set(*time, "QuenvaleUrl", silent.url);
    std::string error;
    // A short limit, since both servers have to run out of time before the failure is told.
    ASSERT_TRUE(Json::Read(R"({"requestSeconds": 0.1})", *time, error));
    TimeEvents told(*time);
    Enable(ControllerID::RealTimeController);
    RunUntil([&] { return !told.events.empty(); });
    EXPECT_FALSE(time->IsReady());

    LoopbackServer good(HttpAnswer("200 OK", R"({"UTC": "2031-02-03T04:05:06Z"})"));
    Set(*time, "GoogleUrl", good.url);
    // The limit is raised before the next request, so that a slow machine doesn't cut off the good
    // answer.
    ASSERT_TRUE(Json::Read(R"({"requestSeconds": 10})", *time, error));
    time->DropTime(); // makes it ask again
    RunUntil([&] { return time->IsReady(); });
}

TEST_F(OnlineTest, TheConnectionErrorShowsForThreeSecondsOfRealTime)
{
    using Game::Views::InternetErrorView;
    Enable(ControllerID::InternetErrorController);
    const auto view = application.Scenes().FindObjectOfType<InternetErrorView>();
    const auto icon = view->GetTransform().Find("Icon");
    EXPECT_FALSE(icon->GetGameObject().IsActiveSelf());
    // With the game's time stopped, the icon can only disappear if its three seconds are counted
    // in unscaled time.
    Time::SetTimeScale(0);
    InternetErrorView::InternetErrorMessage();
    application.Run(2);
    InternetErrorView::InternetErrorMessage();
    EXPECT_TRUE(icon->GetGameObject().IsActiveSelf());
    // This is 3.5 seconds after the first message but only 1.5 after the second. The icon is gone,
    // so a repeated message doesn't make it stay longer.
    application.Run(1.5);
    EXPECT_FALSE(icon->GetGameObject().IsActiveSelf());
}
