#pragma once

#include "engine/core/Errors.h"
#include "engine/tasks/Task.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// The request never got an answer: no connection, no reply in time, a broken one.
struct WebError : Error {
    using Error::Error;
};

struct WebRequest {
    std::string Method = "GET";
    std::string Address;  ///< "https://", or "file://" for a file of this device
    std::vector<std::pair<std::string, std::string>> Headers;
    std::string Body;
};

struct WebAnswer {
    int Status = 0;
    std::vector<std::pair<std::string, std::string>> Headers;  ///< names in lower case
    std::vector<std::uint8_t> Body;

    bool Succeeded() const { return Status >= 200 && Status < 300; }
    std::string_view Text() const { return {reinterpret_cast<const char*>(Body.data()), Body.size()}; }
    /// Empty when there is no such header.
    std::string_view Header(std::string_view name) const;
};

namespace Web {

/// Whether the address may be requested: https only, and in a development build also loopback and files.
bool IsTrusted(const std::string& address);
/// For tests of a player's build: allows plain http on loopback until the engine stops.
void TrustLoopback();

/// Sends a request asynchronously. An error status is an ordinary answer; without any answer the task ends with
/// WebError or Cancelled. GET and HEAD are tried twice.
Task<WebAnswer> Send(WebRequest request, CancellationToken token = {});

}  // namespace Web
}  // namespace engine
