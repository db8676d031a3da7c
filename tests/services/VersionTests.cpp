/*
 * Checks which versions of the game are turned away by a list fetched over HTTP, and that a bad
 * answer turns nobody away. Each call of IsTurnedAway restarts the game with a version and an
 * address, runs the version controller until its request is over and looks for the window that
 * blocks the player. What the game learned is saved and carried into the next call, so the order
 * of the calls within a test matters.
 */
#include "services/version/VersionModel.h"

#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/device/Device.h"
#include "engine/net/HttpClient.h"
#include "engine/net/LoopbackServer.h"
#include "persistence/StorageModel.h"
#include "ui/views/ViewsSystem.h"

namespace
{
using Game::Models::VersionModel;

class VersionTest : public CoreScene
{
protected:
    // Starts the game as this version, and returns whether the player is turned away.
    bool IsTurnedAway(const std::string& version, const std::string& listAt)
    {
        // What the last call taught the game must be on disk before the restart, or a later start
        // offline would know nothing of it.
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
        Device::Current().appVersion = version;
        std::string error;
        EXPECT_TRUE(Json::Read(
            R"({"_pathStoreAndroid": "https://example.com", "_pathAndroid": ")" + listAt + R"(", "requestSeconds": )" +
                std::to_string(requestSeconds) + "}",
            *Find<VersionModel>(), error));
        const auto controllers = Find<Core::Controllers::ControllersSystem>();
        // The controller is begun anew so that it works with the version and the address set
        // above.
        controllers->Deactivation(ControllerID::VersionController);
        controllers->Activation(ControllerID::VersionController);
        application.RunFrame();
        // The local server answers in real time, not in the game's, so the loop sleeps a little
        // between frames.
        while (HttpClient::Current().IsBusy())
        {
            application.RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        application.RunFrame();
        return Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::VersionControl);
    }
    // The test of invalid lists shortens this, since it would otherwise wait long for a server
    // that stays silent.
    float requestSeconds = 30;
    static constexpr const char* nowhere = "http://127.0.0.1:1/";
};
} // namespace

TEST_F(VersionTest, UnlistedVersionsAreTurnedAwayEvenOffline)
{
    const LoopbackServer list(HttpAnswer("200 OK", "1.0\r\n1.1\r\n"));
    EXPECT_FALSE(IsTurnedAway("1.2", nowhere)) << "nobody has said anything yet";
    EXPECT_FALSE(IsTurnedAway("1.1", list.url));
    EXPECT_TRUE(IsTurnedAway("1.2", list.url));
    // The refusal by the list just before still holds when no list can be reached.
    EXPECT_TRUE(IsTurnedAway("1.2", nowhere));
    const Ref<Game::Views::IView> popup =
        Game::Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::VersionControl).at(0);
    Click(dynamic_cast<Component&>(*popup), "Panel/Buttons/UpdateButton");
    EXPECT_EQ(Device::Current().OpenedLinks().size(), 1u);
    // This version isn't on the list either, but no list has refused it yet, so it gets in while
    // offline.
    EXPECT_FALSE(IsTurnedAway("1.3", nowhere));
    EXPECT_FALSE(IsTurnedAway("1.2", "")) << "without an address no version is checked";

    const LoopbackServer empty(HttpAnswer("200 OK", ""));
    // An empty list is a valid one that names no version, so even 1.1, accepted before, is
    // refused.
    EXPECT_TRUE(IsTurnedAway("1.1", empty.url));
}

TEST_F(VersionTest, InvalidListsTurnNobodyAway)
{
    requestSeconds = 0.3f;
    const std::string endless(100'000, '7');
    // In turn: no answer at all, a page instead of a list, an error status, 5 bytes where 400 are
    // promised, and 100,000 digits without a line break.
    const std::pair<const char*, std::string> answers[] = {
        {"too late", ""},
        {"a hotel's login", HttpAnswer("200 OK", "\n<!DOCTYPE html><html>Welcome!</html>")},
        {"not found", HttpAnswer("404 Not Found", "nothing")},
        {"cut off", "HTTP/1.1 200 OK\r\nContent-Length: 400\r\n\r\n1.0\r\n"},
        {"endless", "HTTP/1.1 200 OK\r\n\r\n" + endless}};
    for (const auto& [name, answer] : answers)
    {
        const LoopbackServer server(answer);
        // None of the answers names 1.2, so taking any of them for a list would turn the player
        // away.
        EXPECT_FALSE(IsTurnedAway("1.2", server.url)) << name;
    }
}
