#pragma once

#include <arpa/inet.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// Serves only this machine. It gives each request the same answer, one after the other; with an empty one it is silent.
class LoopbackServer
{
public:
    explicit LoopbackServer(std::string answer) : _answer(std::move(answer))
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(_socket, 5);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/versions";
        _thread = std::jthread([this] { Serve(); });
    }
    ~LoopbackServer()
    {
        shutdown(_socket, SHUT_RDWR);
        _thread.join();
        close(_socket);
    }

    std::string url;
    std::string asked; // the last request; read it once its answer has arrived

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
            while (!request.ends_with("\r\n\r\n"))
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

inline std::string HttpAnswer(const char* status, const std::string& body)
{
    return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}
