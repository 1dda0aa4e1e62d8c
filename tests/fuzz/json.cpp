#include "fuzz/Edited.h"
#include "fuzz/EveryKind.h"

/// Whatever arrives as JSON is refused, or written again so that it reads the same.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const std::string good = engine::WriteJson(fuzz::GoodDocument());
    for (const std::string& text : {std::string(data, data + size), Edited(good, data, size)}) {
        engine::DataValue document;
        try {
            document = engine::ReadJson(text);
        } catch (const engine::FormatError&) {
            continue;
        }
        std::string written = engine::WriteJson(document);
        if (engine::WriteJson(engine::ReadJson(written)) != written) std::abort();
        fuzz::ReadAsRecord(document);
    }
    return 0;
}
