/*
 * Checks HttpClient against servers on the same machine and, in the last test, against a standIn
 * function. A request gets on while frames run, and ends as a success, an HTTP error or a
 * transport error, which the tests tell apart. Whoever holds the request keeps it alive.
 */
#include "engine/device/Device.h"
#include "engine/net/HttpClient.h"
#include "engine/net/LoopbackServer.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace
{
class HttpTest : public testing::Test
{
protected:
    // Stepped frames take hardly any real time, which the sockets need, hence the sleep. It gives
    // up after 5000 rounds, at least 5 seconds, so a request that hangs fails the test instead of
    // blocking it.
    void RunUntilDone(const AsyncOperation& operation)
    {
        for (int i = 0; i < 5000 && !operation.IsDone(); ++i)
        {
            application.RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(operation.IsDone());
    }

    Application application{{.isStepped = true}};
    HttpClient& client = HttpClient::Current();
};
} // namespace

TEST_F(HttpTest, TellsAnAnswerARefusalAndSilenceApart)
{
    LoopbackServer server(HttpAnswer("200 OK", "1.0\r\n1.1"));
    const auto found = client.Get(server.url);
    RunUntilDone(*found);
    EXPECT_TRUE(found->IsSuccess());
    EXPECT_EQ(found->Reply().body, "1.0\r\n1.1");
    EXPECT_THAT(server.asked, testing::StartsWith("GET /versions HTTP/1.1"));

    LoopbackServer refusing(HttpAnswer("404 Not Found", "no such page"));
    const auto refused = client.Get(refusing.url);
    RunUntilDone(*refused);
    EXPECT_TRUE(refused->IsHttpError());
    EXPECT_FALSE(refused->IsTransportError());

    LoopbackServer silent("");
    const auto unanswered = client.Get(silent.url, {.seconds = 0.05f});
    // The body has 8 bytes, so it breaks the limit of 5; what had come by then must not show up in
    // the reply.
    const auto tooLong = client.Get(server.url, {.bytes = 5});
    const auto wrong = client.Get("file:///etc/hostname");
    for (const auto& request : {unanswered, tooLong, wrong})
    {
        RunUntilDone(*request);
        EXPECT_TRUE(request->IsTransportError());
        EXPECT_EQ(request->Reply().body, "");
    }
    EXPECT_THAT(unanswered->Reply().error, HasSubstr("timed out"));
    EXPECT_THAT(tooLong->Reply().error, HasSubstr("too long"));
    EXPECT_THAT(wrong->Reply().error, HasSubstr("file"));
}

TEST_F(HttpTest, ARequestEndsWithItsOwner)
{
    LoopbackServer silent("");
    auto dropped = client.Get(silent.url);
    const Ref<HttpRequest> watched = dropped;
    application.RunFrame();
    // Nobody else owns the request, so it must be gone a frame later; watched only looks on.
    dropped.reset();
    application.RunFrame();
    EXPECT_FALSE(watched);
    const auto kept = client.Get(silent.url); // is cancelled when the application ends
}

TEST_F(HttpTest, WithoutANetworkNothingIsAskedAndAStandInAnswersForAll)
{
    int asked = 0;
    client.standIn = [&](const HttpRequest& request) -> std::optional<HttpReply>
    {
        // It is asked once a frame: twice it has no answer, the third time it replies.
        if (++asked < 3)
            return {};
        return HttpReply{.status = 200, .body = request.Url()};
    };
    const auto request = client.Get("https://time.example/get_time");
    application.RunFrame();
    application.RunFrame();
    EXPECT_FALSE(request->IsDone());
    application.RunFrame();
    EXPECT_EQ(request->Reply().body, "https://time.example/get_time");

    Device::Current().SetNetworkReachable(false);
    const auto offline = client.Get("https://time.example/get_time");
    EXPECT_FALSE(offline->IsDone());
    application.RunFrame();
    EXPECT_TRUE(offline->IsTransportError());
    // Still 3: without a network not even standIn is asked.
    EXPECT_EQ(asked, 3);
}
