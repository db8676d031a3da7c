#include "engine/device/Device.h"
#include "engine/net/HttpClient.h"

#include <gmock/gmock.h>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using testing::HasSubstr;

namespace
{
// Serves this machine only. Takes one request after the other and gives each the same answer; an empty one is silence.
class Server
{
public:
    explicit Server(std::string answer) : _answer(std::move(answer))
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(_socket, 5);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/versions";
        _thread = std::jthread([this] { Serve(); });
    }
    ~Server()
    {
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }

    std::string url;
    std::string asked; // read it when the answer is there

private:
    void Serve()
    {
        std::vector<int> silent;
        for (int client; (client = accept(_socket, nullptr, nullptr)) >= 0;)
        {
            if (_answer.empty())
            {
                silent.push_back(client);
                continue;
            }
            std::string request;
            char block[4096];
            // The requests of these tests end with the headers or with this body.
            while (!request.ends_with("\r\n\r\n") && !request.ends_with("\"Ping\""))
            {
                const auto size = recv(client, block, sizeof block, 0);
                if (size <= 0)
                    break;
                request.append(block, static_cast<std::size_t>(size));
            }
            asked = request;
            send(client, _answer.data(), _answer.size(), MSG_NOSIGNAL);
            close(client);
        }
        for (const int client : silent)
            close(client);
    }

    std::string _answer;
    int _socket = socket(AF_INET, SOCK_STREAM, 0);
    std::jthread _thread;
};

std::string Answer(const char* status, const std::string& body)
{
    return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

class HttpTest : public testing::Test
{
protected:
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
    Server server(Answer("200 OK", "1.0\r\n1.1"));
    const auto found = client.Get(server.url);
    RunUntilDone(*found);
    EXPECT_TRUE(found->IsSuccess());
    EXPECT_EQ(found->Reply().body, "1.0\r\n1.1");
    EXPECT_THAT(server.asked, testing::StartsWith("GET /versions HTTP/1.1"));

    Server refusing(Answer("404 Not Found", "no such page"));
    const auto refused = client.Get(refusing.url);
    RunUntilDone(*refused);
    EXPECT_TRUE(refused->IsHttpError());
    EXPECT_FALSE(refused->IsTransportError());

    Server silent("");
    const auto unanswered = client.Get(silent.url, {.seconds = 0.05f});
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

TEST_F(HttpTest, PostsJson)
{
    Server server(Answer("200 OK", ""));
    const auto request = client.PostJson(server.url, "\"Ping\"");
    RunUntilDone(*request);
    EXPECT_TRUE(request->IsSuccess());
    EXPECT_THAT(server.asked, HasSubstr("Content-Type: application/json\r\n"));
    EXPECT_THAT(server.asked, testing::EndsWith("\r\n\r\n\"Ping\""));
}

TEST_F(HttpTest, ARequestEndsWithItsOwner)
{
    Server silent("");
    auto dropped = client.Get(silent.url);
    const Ref<HttpRequest> watched = dropped;
    application.RunFrame();
    dropped.reset();
    application.RunFrame();
    EXPECT_FALSE(watched);
    const auto kept = client.Get(silent.url); // and with the application, when it goes
}

TEST_F(HttpTest, WithoutANetworkNothingIsAskedAndAStandInAnswersForAll)
{
    int asked = 0;
    client.standIn = [&](const HttpRequest& request) -> std::optional<HttpReply>
    {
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
    EXPECT_EQ(asked, 3);
}
