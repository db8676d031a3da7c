/*
 * Runs HTTP requests beside the game by driving one curl multi handle, frame by frame. Get only
 * queues a transfer; BeforeFrame starts it, moves its data and hands the finished reply to the
 * request. Transfers hold their requests weakly, so the caller must keep the returned pointer, and
 * dropping it cancels the transfer.
 */
#include "engine/net/HttpClient.h"

#include "engine/device/Device.h"
#include "engine/log/Log.h"

#include <curl/curl.h>

struct HttpClient::Transfer
{
    std::weak_ptr<HttpRequest> request;
    HttpLimits limits;
    CURLM* multi = nullptr;
    CURL* easy = nullptr; // none until the request is sent
    HttpReply reply;
    char error[CURL_ERROR_SIZE] = {};
    bool isTooLong = false;
    bool isDone = false;

    ~Transfer()
    {
        // Curl wants a handle taken out of its multi handle before it is cleaned up.
        if (easy)
        {
            curl_multi_remove_handle(multi, easy);
            curl_easy_cleanup(easy);
        }
    }

    void Send(CURLM* to, const HttpRequest& what);
    void End(CURLcode result);

    static std::size_t Receive(char* data, std::size_t, std::size_t size, void* self)
    {
        auto& transfer = *static_cast<Transfer*>(self);
        // A body of exactly the limit still passes. With 900 of 1000 bytes received, another 100
        // fit, but 101 stop the transfer.
        transfer.isTooLong = transfer.reply.body.size() + size > transfer.limits.bytes;
        // Taking fewer bytes than curl offered makes it abort with a write error.
        if (transfer.isTooLong)
            return 0;
        transfer.reply.body.append(data, size);
        return size;
    }
};

void HttpClient::Transfer::Send(CURLM* to, const HttpRequest& what)
{
    multi = to;
    easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, what.Url().c_str());
    // Without this, an address or a redirect could lead to other protocols that curl knows, such
    // as local files.
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    // Keeps curl from using signals for its timeouts, which don't go well with several threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(limits.connectSeconds * 1000));
    // Zero doesn't mean at once: here curl takes it as no limit, and for connecting as its own
    // default.
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(limits.seconds * 1000));
    // Curl keeps this pointer and those to the transfer itself, so a Transfer must stay at its
    // address while it runs. That is why the list holds unique_ptrs.
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, error);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_multi_add_handle(multi, easy);
}

void HttpClient::Transfer::End(CURLcode result)
{
    isDone = true;
    // Curl is content with any complete answer, so a 404 arrives here with its status and body and
    // without an error.
    if (result == CURLE_OK)
    {
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        reply.status = static_cast<int>(status);
        return;
    }
    // Replaces the whole reply, so no partial body is left. The length comes first, since curl
    // would only speak of a failed write; its detailed text is preferred to the general one.
    reply = {.error = isTooLong ? "The answer is too long" : *error ? error : curl_easy_strerror(result)};
}

HttpClient::HttpClient() = default;

HttpClient::~HttpClient()
{
    // The transfers go first, because their destructors still use the multi handle.
    _transfers.clear();
    curl_multi_cleanup(_multi);
}

std::shared_ptr<HttpRequest> HttpClient::Get(const std::string& url, const HttpLimits& limits)
{
    auto request = Share<HttpRequest>(url);
    auto transfer = std::make_unique<Transfer>();
    transfer->request = request;
    transfer->limits = limits;
    _transfers.push_back(std::move(transfer));
    return request;
}

void HttpClient::BeforeFrame()
{
    if (_transfers.empty())
        return;
    // Erasing a transfer also stops it.
    std::erase_if(_transfers, [](const auto& transfer) { return transfer->request.expired(); });

    // Counting by index survives a growing list, and what is added meanwhile begins in this same
    // pass.
    for (std::size_t i = 0; i < _transfers.size(); ++i) // a stand-in may start more
        if (!_transfers[i]->easy)
            Begin(*_transfers[i]);
    int count = 0;
    // Does what can be done right now and returns without waiting for the network.
    if (_multi)
        curl_multi_perform(_multi, &count);
    while (const CURLMsg* const message = _multi ? curl_multi_info_read(_multi, &count) : nullptr)
        if (message->msg == CURLMSG_DONE)
        {
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            transfer->End(message->data.result);
        }

    // Listeners may start or drop requests when they get an answer.
    const auto firstDone = std::stable_partition(
        _transfers.begin(), _transfers.end(), [](const auto& transfer) { return !transfer->isDone; });
    // Finished transfers leave the list before any listener runs, so a call to Get from a listener
    // can't disturb the loop below. They keep the order in which they were requested.
    const std::vector<std::unique_ptr<Transfer>> done(
        std::make_move_iterator(firstDone), std::make_move_iterator(_transfers.end()));
    _transfers.erase(firstDone, _transfers.end());
    for (const auto& transfer : done)
        if (const auto request = transfer->request.lock())
            try
            {
                request->_reply = std::move(transfer->reply);
                request->Complete();
            }
            catch (...)
            {
                // One failing listener doesn't keep the others from their answers.
                Log::Exception("A listener to the answer from " + request->Url() + " failed: ");
            }
}

void HttpClient::Begin(Transfer& transfer)
{
    const auto request = transfer.request.lock();
    if (!request)
        return;
    // Stays empty if the request really goes out. A reply known at once takes the same way as one
    // from the network, so listeners hear of it from BeforeFrame and not from within Get.
    std::optional<HttpReply> reply;
    if (!Device::Current().IsNetworkReachable())
        reply = HttpReply{.error = "The network can't be reached"};
    else if (standIn)
        reply = standIn(*request);
    else
    {
        if (!_multi)
            _multi = curl_multi_init();
        transfer.Send(_multi, *request);
    }
    if (reply)
    {
        transfer.reply = std::move(*reply);
        transfer.isDone = true;
    }
}
