#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine {

/// A small web server on this machine, for as long as a test wants one.
class TestServer {
public:
    struct Request {
        std::string Method;
        std::string Path;
        std::map<std::string, std::string> Headers;  ///< names in lower case
        std::string Body;
    };
    struct Answer {
        int Status = 200;
        std::string Body;
        std::vector<std::string> Headers;
        std::size_t BreaksAfter = std::string::npos;  ///< bytes of the body, then the connection is gone
        std::function<void()> BeforeBreak;            ///< may take its time
        int DelayMilliseconds = 0;
    };

    /// The handler is called on threads of the server.
    explicit TestServer(std::function<Answer(const Request&)> handler);
    /// Serves the files of a folder, from any byte on.
    static std::function<Answer(const Request&)> Folder(std::string folder);
    ~TestServer();

    std::string Address() const;
    int RequestCount() const { return _requestCount; }
    std::atomic<int> ReadPauseMilliseconds = 0;  ///< after each 4 KiB of a request

private:
    void Accept();
    void Serve(int connection);

    std::function<Answer(const Request&)> _handler;
    int _socket;
    std::atomic<int> _requestCount = 0;
    std::thread _acceptor;
    std::vector<std::thread> _connections;
};

}  // namespace engine
