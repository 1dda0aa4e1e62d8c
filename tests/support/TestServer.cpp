/*
 * Answers HTTP requests on the loopback interface with whatever a handler returns, including late,
 * refused or broken answers. One thread accepts connections and gives each its own thread, which
 * reads a single request, calls the handler, replies and closes. Handlers can therefore run at the
 * same time and must guard what they share. Folder makes a handler that serves files and resumes
 * downloads from a byte offset.
 */
#include "support/TestServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <iterator>
#include <sstream>

namespace engine {

TestServer::TestServer(std::function<Answer(const Request&)> handler)
    : _handler(std::move(handler)), _socket(socket(AF_INET, SOCK_STREAM, 0)) {
    // The port stays 0, so the system picks a free one and servers can run side by side; Address()
    // asks which it became.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (bind(_socket, reinterpret_cast<sockaddr*>(&address), sizeof(address)) != 0 || listen(_socket, 16) != 0)
        throw std::runtime_error("the test server can't listen");
    // Starts last, when the socket is already listening, so a client may connect as soon as the
    // constructor returns.
    _acceptor = std::thread([this] { Accept(); });
}

TestServer::~TestServer() {
    // Shutting down wakes the blocked accept, which fails and ends the acceptor. It must be joined
    // before the loop, because it adds to _connections; the socket is closed once no thread uses
    // it.
    shutdown(_socket, SHUT_RDWR);
    _acceptor.join();
    for (std::thread& connection : _connections) connection.join();
    close(_socket);
}

std::string TestServer::Address() const {
    sockaddr_in address{};
    socklen_t size = sizeof(address);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    return "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
}

void TestServer::Accept() {
    for (int connection; (connection = accept(_socket, nullptr, nullptr)) >= 0;)
        _connections.emplace_back([this, connection] {
            Serve(connection);
            close(connection);
        });
}

void TestServer::Serve(int connection) {
    std::string text;
    auto receive = [&] {
        char buffer[4096];
        ssize_t count = recv(connection, buffer, sizeof(buffer), 0);
        if (count > 0) text.append(buffer, static_cast<std::size_t>(count));
        // Pausing after each read makes the server a slow reader, so that a large upload takes
        // time.
        std::this_thread::sleep_for(std::chrono::milliseconds(ReadPauseMilliseconds));
        // False when the client has closed or the read failed; Serve then gives up without an
        // answer.
        return count > 0;
    };
    while (text.find("\r\n\r\n") == std::string::npos)
        if (!receive()) return;

    Request request;
    const std::size_t bodyStart = text.find("\r\n\r\n") + 4;
    std::istringstream lines(text.substr(0, bodyStart));
    std::string line;
    lines >> request.Method >> request.Path;
    // Drops the rest of the request line, so that the loop starts at the first header.
    std::getline(lines, line);
    while (std::getline(lines, line) && line.find(": ") != std::string::npos) {
        std::string name = line.substr(0, line.find(':'));
        // Header names ignore case in HTTP; lower case lets the lookups use one spelling.
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        // The 3 stands for the colon, the space and the trailing carriage return: "Range:
        // bytes=5-" with its return has 16 characters and the colon at 5, which leaves 8 for
        // "bytes=5-".
        request.Headers[name] = line.substr(line.find(": ") + 2, line.size() - line.find(": ") - 3);
    }
    const std::size_t length =
        request.Headers.contains("content-length") ? std::stoul(request.Headers["content-length"]) : 0;
    while (text.size() < bodyStart + length)
        if (!receive()) return;
    request.Body = text.substr(bodyStart, length);

    // Counted before the handler runs, so a client that has its answer finds its request included.
    ++_requestCount;
    Answer answer = _handler(request);
    std::this_thread::sleep_for(std::chrono::milliseconds(answer.DelayMilliseconds));
    // The length is that of the whole body even when BreaksAfter cuts it, so the client can tell
    // that the answer broke off.
    std::string reply = "HTTP/1.1 " + std::to_string(answer.Status) +
                        " Answer\r\nConnection: close\r\nContent-Length: " + std::to_string(answer.Body.size()) +
                        "\r\n";
    for (const std::string& header : answer.Headers) reply += header + "\r\n";
    reply += "\r\n" + answer.Body.substr(0, answer.BreaksAfter);
    for (std::size_t sent = 0; sent < reply.size();) {
        // May take only part of the reply, hence the loop. MSG_NOSIGNAL turns a vanished client
        // into an error instead of a signal that ends the program.
        ssize_t count = send(connection, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return;
        sent += static_cast<std::size_t>(count);
    }
    // Runs while the connection is still open; Accept closes it after Serve returns.
    if (answer.BeforeBreak) answer.BeforeBreak();
}

std::function<TestServer::Answer(const TestServer::Request&)> TestServer::Folder(std::string folder) {
    return [folder = std::move(folder)](const Request& request) -> Answer {
        std::ifstream file(folder + request.Path, std::ios::binary);
        if (!file) return {.Status = 404};
        std::string body(std::istreambuf_iterator<char>(file), {});
        auto range = request.Headers.find("range");
        if (range == request.Headers.end()) return {.Body = body};
        // Only the start is used: "bytes=100-" gives 100, as stoul stops at the dash, and an end
        // after it is ignored.
        const std::size_t from = std::stoul(range->second.substr(std::string("bytes=").size()));
        // A start equal to the size leaves nothing to send, so it is refused too.
        if (from >= body.size()) return {.Status = 416};
        // For 500 bytes from 100 on, the header reads "bytes 100-499/500": the last position is
        // inclusive.
        return {.Status = 206,
                .Body = body.substr(from),
                .Headers = {"Content-Range: bytes " + std::to_string(from) + "-" + std::to_string(body.size() - 1) +
                            "/" + std::to_string(body.size())}};
    };
}

}  // namespace engine
