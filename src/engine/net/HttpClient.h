#pragma once

#include "engine/Application.h"
#include "engine/time/AsyncOperation.h"

struct HttpReply
{
    int status = 0; // 0: no server answered, see error
    std::string body;
    std::string error;
};

// A request under way, awaited with `co_await Until(request)`. Letting go of it cancels it.
class HttpRequest : public AsyncOperation
{
public:
    explicit HttpRequest(std::string url) : _url(std::move(url)) {}

    const std::string& Url() const { return _url; }

    const HttpReply& Reply() const { return _reply; }
    // Nobody answered in time, or not as HTTP asks.
    bool IsTransportError() const { return IsDone() && _reply.status == 0; }
    // A server answered with a refusal such as 404.
    bool IsHttpError() const { return IsDone() && _reply.status >= 400; }
    bool IsSuccess() const { return IsDone() && !IsTransportError() && !IsHttpError(); }

private:
    friend class HttpClient;
    std::string _url;
    HttpReply _reply;
};

struct HttpLimits
{
    float connectSeconds = 10;
    float seconds = 30; // for the whole request
    std::size_t bytes = 16 * 1024 * 1024;
};

// Asks web servers without holding up the game; requests move on once a frame. While the device's network is set
// unreachable every request fails.
class HttpClient : public System
{
public:
    static constexpr int Order = -90;
    static HttpClient& Current() { return Application::Current().Get<HttpClient>(); }
    HttpClient();
    ~HttpClient() override;

    std::shared_ptr<HttpRequest> Get(const std::string& url, const HttpLimits& limits = {});

    // Answers in place of all servers while it is set; asked once a frame until it gives a reply.
    std::function<std::optional<HttpReply>(const HttpRequest&)> standIn;

    bool IsBusy() const { return !_transfers.empty(); }

    void BeforeFrame() override;

private:
    struct Transfer;
    void Begin(Transfer& transfer);

    void* _multi = nullptr; // curl's, made with the first request that goes out
    std::vector<std::unique_ptr<Transfer>> _transfers;
};
