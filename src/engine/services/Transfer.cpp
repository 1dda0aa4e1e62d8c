/*
 * Runs each web or file request as a libcurl easy handle inside one shared multi handle.
 * Transfer's constructor prepares the handle and adds it; after that, IsOver steps the multi
 * handle, at most once a frame for all transfers together, and libcurl calls TakeHeader and
 * TakeBody from within that step. The step also stores the code of each finished transfer in its
 * State, and Answer turns it into an answer or an exception. Nothing moves unless some transfer is
 * polled, and Answer needs an IsOver that returned true.
 */
#include "engine/services/Transfer.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"
#include "engine/time/Time.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <sys/socket.h>

#include <algorithm>
#include <optional>

namespace engine {

namespace {

/// Drives all transfers together, and reuses their connections.
class Connections {
public:
    // Each State keeps a share as well, so the multi handle outlives the transfers attached to it,
    // whatever becomes of the static.
    static std::shared_ptr<Connections> Shared() {
        static StaticState<std::shared_ptr<Connections>> shared;
        if (!*shared) *shared = std::make_shared<Connections>();
        return *shared;
    }

    Connections() { curl_global_init(CURL_GLOBAL_DEFAULT), _all = curl_multi_init(); }
    Connections(const Connections&) = delete;
    Connections& operator=(const Connections&) = delete;
    ~Connections() { curl_multi_cleanup(_all); }

    void Add(CURL* transfer) { curl_multi_add_handle(_all, transfer); }
    void Remove(CURL* transfer) { curl_multi_remove_handle(_all, transfer); }

    void StepOnceAFrame() {
        // The exchange returns the frame of the previous step: with 7 stored, the first call in
        // frame 8 stores 8 and goes on, the second finds 8 and returns.
        if (std::exchange(_frame, Time::Frame()) == Time::Frame()) return;
        int count = 0;
        curl_multi_perform(_all, &count);
        while (CURLMsg* message = curl_multi_info_read(_all, &count)) {
            std::optional<CURLcode>* result = nullptr;
            // Gives back the pointer that the constructor set as CURLOPT_PRIVATE, so the code
            // lands in the State of the transfer that finished.
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &result);
            *result = message->data.result;
        }
    }

private:
    CURLM* _all;
    std::int64_t _frame = -1;
};

constexpr std::string_view FileScheme = "file://";

/// Paths come as they are, addresses have their special letters escaped.
std::string FileAddress(const std::string& address) {
    std::string escaped(FileScheme);
    for (unsigned char c : address.substr(FileScheme.size()))
        if (std::isalnum(c) || c == '/' || c == '.' || c == '-' || c == '_')
            escaped += static_cast<char>(c);
        else
            escaped += fmt::format("%{:02X}", c);
    return escaped;
}

/// libcurl sees no data move while the system sends what it has buffered. On a slow network, more than this would take
/// longer than a transfer may be silent.
int LimitSendBuffer(void*, curl_socket_t socket, curlsocktype) {
    constexpr int size = 64 * 1024;
    // A failure is ignored: the transfer then goes on with the system's own buffer size.
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &size, sizeof(size));
    return CURL_SOCKOPT_OK;
}

// The result is a view into `text`. For " gzip\r\n", `from` is 1 and the last other letter is at
// 4, which gives 4 letters; blank text gives an empty view.
std::string_view Trimmed(std::string_view text) {
    auto from = text.find_first_not_of(" \t\r\n");
    return from == std::string_view::npos ? "" : text.substr(from, text.find_last_not_of(" \t\r\n") - from + 1);
}

}  // namespace

// Must stay at one address: libcurl holds plain pointers to it and to its result, body and
// headers.
struct Transfer::State {
    std::shared_ptr<Connections> connections = Connections::Shared();
    CURL* transfer = curl_easy_init();
    curl_slist* headers = nullptr;
    std::string method, body;
    TransferOptions options;
    bool isFile = false;
    std::int64_t received = 0;
    std::optional<CURLcode> result;
    // Keeps what OnBody threw, since an exception must not unwind through libcurl's C code.
    std::exception_ptr error;
    WebAnswer answer;

    ~State() {
        // The handle has to leave the multi handle before it is freed. The header list goes last,
        // because libcurl doesn't copy it.
        connections->Remove(transfer);
        curl_easy_cleanup(transfer);
        curl_slist_free_all(headers);
    }

    /// 200 for what a local file answers.
    int Status() const {
        long status = 0;
        curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
        return status == 0 ? 200 : static_cast<int>(status);
    }

    // libcurl callbacks, each with `count` received bytes.
    static std::size_t TakeBody(const char* data, std::size_t, std::size_t count, void* state) {
        auto& self = *static_cast<State*>(state);
        std::span bytes(reinterpret_cast<const std::uint8_t*>(data), count);
        // The body of an error is kept for the answer, so that it never mixes with the content
        // that OnBody receives.
        if (!self.options.OnBody || self.Status() >= 300) {
            self.answer.Body.insert(self.answer.Body.end(), bytes.begin(), bytes.end());
            return count;
        }
        try {
            // With From at 1000, the first chunk of a 206 has offset 1000, while a server that
            // ignores the range answers 200 and starts at 0. For files libcurl applies the range
            // too, but Status says 200, hence isFile.
            bool isRest = self.Status() == 206 || self.isFile;
            self.options.OnBody(bytes, self.received + (isRest ? self.options.From : 0));
            self.received += static_cast<std::int64_t>(count);
            return count;
        } catch (...) {
            self.error = std::current_exception();
            // Taking fewer bytes than were offered makes libcurl end the transfer with a write
            // error.
            return 0;
        }
    }
    static std::size_t TakeHeader(const char* data, std::size_t, std::size_t count, void* state) {
        auto& headers = static_cast<State*>(state)->answer.Headers;
        std::string_view line(data, count);
        if (line.starts_with("HTTP/")) headers.clear();  // the headers so far belonged to a redirect
        auto colon = line.find(':');
        // Skips lines such as the blank one after the headers, but reports them as taken, or
        // libcurl would stop.
        if (colon == std::string_view::npos) return count;
        std::string name(line.substr(0, colon));
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        headers.emplace_back(std::move(name), Trimmed(line.substr(colon + 1)));
        return count;
    }
};

Transfer::Transfer(const WebRequest& request, TransferOptions options) : _state(std::make_unique<State>()) {
    _state->options = std::move(options);
    _state->method = request.Method;
    _state->body = request.Body;

    CURL* transfer = _state->transfer;
    // libcurl copies the texts it gets here, so temporaries will do. CURLOPT_POSTFIELDS is the
    // exception, which is why the body is kept in the State.
    auto set = [transfer](CURLoption option, auto value) { curl_easy_setopt(transfer, option, value); };
    _state->isFile = request.Address.starts_with(FileScheme);
    set(CURLOPT_URL, _state->isFile ? FileAddress(request.Address).c_str() : request.Address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "https,http,file");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // never wait for a name server: its thread ends by itself
    set(CURLOPT_USERAGENT, (Engine::Options().ProductName + "/" + Engine::Options().Version).c_str());
    set(CURLOPT_CONNECTTIMEOUT, 5L);
    set(CURLOPT_SOCKOPTFUNCTION, &LimitSendBuffer);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(_state->options.SilentSeconds));
    // 1000 becomes "1000-", from that byte to the end.
    if (_state->options.From > 0) set(CURLOPT_RANGE, (std::to_string(_state->options.From) + "-").c_str());

    // Otherwise libcurl would wait for the body whose length a HEAD answer may announce.
    if (request.Method == "HEAD") set(CURLOPT_NOBODY, 1L);
    // An empty POST or PUT comes here too and states a length of 0. These options alone would make
    // the request a POST; CURLOPT_CUSTOMREQUEST then names the real method.
    if (!request.Body.empty() || request.Method == "POST" || request.Method == "PUT") {
        set(CURLOPT_POSTFIELDS, _state->body.data());
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_state->body.size()));
    }
    set(CURLOPT_CUSTOMREQUEST, _state->method.c_str());
    // No "Expect: 100-continue": it costs a second with servers that ignore it.
    _state->headers = curl_slist_append(nullptr, "Expect:");
    for (const auto& [name, value] : request.Headers)
        _state->headers = curl_slist_append(_state->headers, (name + ": " + value).c_str());
    set(CURLOPT_HTTPHEADER, _state->headers);

    set(CURLOPT_WRITEFUNCTION, &State::TakeBody);
    set(CURLOPT_WRITEDATA, _state.get());
    set(CURLOPT_HEADERFUNCTION, &State::TakeHeader);
    set(CURLOPT_HEADERDATA, _state.get());
    set(CURLOPT_PRIVATE, &_state->result);
    // Comes last, so that no step meets a half-prepared handle.
    _state->connections->Add(transfer);
}

// Defined here because the unique_ptr needs the complete State to delete it.
Transfer::~Transfer() = default;

bool Transfer::IsOver() {
    _state->connections->StepOnceAFrame();
    return _state->result.has_value();
}

WebAnswer& Transfer::Answer() {
    // Goes first, because the result then holds only the write error that followed from this
    // exception.
    if (_state->error) std::rethrow_exception(_state->error);
    if (*_state->result != CURLE_OK)
        throw WebError("The web request failed: " + std::string(curl_easy_strerror(*_state->result)) + ".");
    _state->answer.Status = _state->Status();
    return _state->answer;
}

}  // namespace engine
