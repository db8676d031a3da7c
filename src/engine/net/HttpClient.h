#pragma once

#include "engine/Application.h"
#include "engine/time/AsyncOperation.h"

struct HttpReply
{
    int status = 0; // 0: no server answered, see error
    std::string body;
    std::string error;
};

// A request in progress, awaited with `co_await Until(request)`. Releasing the last pointer to it cancels it.
class HttpRequest : public AsyncOperation
{
public:
    explicit HttpRequest(std::string url) : _url(std::move(url)) {}

    const std::string& Url() const { return _url; }

    const HttpReply& Reply() const { return _reply; }
    // No server answered in time, or the answer wasn't valid HTTP.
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

// Sends requests to web servers without holding up the game; requests advance once a frame. While the device's network
// is set to unreachable, every request fails.
class HttpClient : public System
{
public:
    static constexpr int Order = -90;
    static HttpClient& Current() { return Application::Current().Get<HttpClient>(); }
    HttpClient();
    ~HttpClient() override;

    std::shared_ptr<HttpRequest> Get(const std::string& url, const HttpLimits& limits = {});

    // If set, answers in place of all servers; it is called once a frame until it returns a reply.
    std::function<std::optional<HttpReply>(const HttpRequest&)> standIn;

    bool IsBusy() const { return !_transfers.empty(); }

    void BeforeFrame() override;

private:
    struct Transfer;
    void Begin(Transfer& transfer);

    void* _multi = nullptr; // curl's handle, made with the first request that is sent
    std::vector<std::unique_ptr<Transfer>> _transfers;
};
