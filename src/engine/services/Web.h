#pragma once

#include "engine/core/Errors.h"
#include "engine/core/Task.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Texture;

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

/// Whether the program asks that address at all: https only, in a development build also what runs on this machine.
bool IsTrusted(const std::string& address);

/// Sends a request while the frames go on. A refusal by the server is an ordinary answer; without any answer the task
/// ends with WebError, or with Cancelled. What only reads is tried twice.
Task<WebAnswer> Send(WebRequest request, CancellationToken token = {});

/// The picture at an address, which belongs to the caller; none when there is no PNG or JPEG to be had.
Task<Ref<Texture>> LoadTexture(std::string address, CancellationToken token = {});

}  // namespace Web
}  // namespace engine
