#include "engine/services/Web.h"
#include "engine/services/cloud/CloudAnswers.h"
#include "fuzz/Edited.h"

template <class Read>
static void Try(const std::string& body, Read read) {
    try {
        read(engine::CloudAnswers::Open(200, body));
    } catch (const engine::WebError&) {
    }
}

/// Whatever the cloud server answers is read, or is a WebError.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string body = Edited(
        R"({"token":"e30.eyJ1aWQiOiI3IiwiZXhwIjoyfQ.s","user":{"id":"7","username":"Ada"},"acks":[{}],"cursor":"c",)"
        R"("objects":[{"key":"k","value":"{}","create_time":"2026-12-26T11:29:55Z"}],)"
        R"("records":[{"owner_id":"7","score":"20","rank":"1"}]})",
        data, size);
    using namespace engine::CloudAnswers;
    Try(body, ToSession);
    Try(body, ToAccount);
    Try(body, CheckWritten);
    Try(body, ToObjects);
    Try(body, ToScores);
    return 0;
}
