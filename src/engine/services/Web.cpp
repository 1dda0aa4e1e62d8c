/*
 * Decides which addresses may be requested, and sends requests as coroutines on top of Transfer.
 * Send checks the address, polls a Transfer, yielding in between, and moves the answer out of it.
 * An error status counts as an answer and isn't repeated; only a WebError gives a GET or HEAD its
 * second try.
 */
#include "engine/services/Web.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"
#include "engine/services/Transfer.h"
#include "engine/time/Time.h"

#include <curl/curl.h>

namespace engine {

namespace {

std::string Part(CURLU* address, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(address, part, &text, 0) != CURLUE_OK) return {};
    std::string copy(text);
    curl_free(text);
    return copy;
}

}  // namespace

std::string_view WebAnswer::Header(std::string_view name) const {
    for (const auto& [key, value] : Headers)
        if (key == name) return value;
    return {};
}

static StaticState<bool> trustsLoopback;

void Web::TrustLoopback() { *trustsLoopback = true; }

bool Web::IsTrusted(const std::string& address) {
    const bool isDevelopment = Engine::Options().IsDevelopmentBuild;
    if (address.starts_with("file://")) return isDevelopment;
    std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), curl_url_cleanup);
    if (curl_url_set(parts.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK) return false;
    std::string scheme = Part(parts.get(), CURLUPART_SCHEME), host = Part(parts.get(), CURLUPART_HOST);
    // libcurl splits off the port and leaves an IPv6 host in its brackets.
    bool isThisMachine = host == "127.0.0.1" || host == "localhost" || host == "[::1]";
    return scheme == "https" || (scheme == "http" && isThisMachine && (isDevelopment || *trustsLoopback));
}

Task<WebAnswer> Web::Send(WebRequest request, CancellationToken token) {
    // Holds even a finished answer back until the next frame, so callers never get it within their
    // own.
    const auto asked = Time::Frame();
    if (!IsTrusted(request.Address) && !request.Address.starts_with("file://"))
        throw WebError("Only https addresses are asked.");

    for (bool canRepeat = request.Method == "GET" || request.Method == "HEAD";; canRepeat = false) {
        // Each try has its own Transfer, and leaving the loop by cancellation destroys it, which
        // aborts the request.
        Transfer transfer(request);
        while (!transfer.IsOver() || asked == Time::Frame()) co_await Yield{token};
        try {
            co_return std::move(transfer.Answer());
        } catch (const WebError&) {
            if (!canRepeat) throw;
        }
    }
}

}  // namespace engine
