#include "engine/core/Errors.h"
#include "engine/services/cloud/CloudServer.h"
#include "fuzz/Edited.h"

/// Whatever the server calls a token, it makes a session or is refused.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // {"uid":"7","usn":"Ada","iat":1,"exp":2}
    const std::string good = "e30.eyJ1aWQiOiI3IiwidXNuIjoiQWRhIiwiaWF0IjoxLCJleHAiOjJ9.s";
    try {
        engine::CloudSession::FromTokens(Edited(good, data, size), good).ToString();
    } catch (const engine::FormatError&) {
    }
    return 0;
}
