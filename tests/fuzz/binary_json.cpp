/*
 * Feeds edited binary JSON to the reader. What is accepted goes through writing and reading once
 * more and is then tried as a record; a format error is a proper answer and ends the run quietly.
 */
#include "fuzz/Edited.h"
#include "fuzz/EveryKind.h"

static std::string GoodBytes() {
    auto bytes = engine::WriteBinaryJson(fuzz::GoodDocument());
    return {bytes.begin(), bytes.end()};
}

/// Whatever lies in a save is refused, or written again as the same bytes.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const std::string good = GoodBytes();
    std::string bytes = Edited(good, data, size);
    try {
        engine::DataValue document =
            engine::ReadBinaryJson(std::span(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()));
        if (document.IsNull()) return 0;
        auto written = engine::WriteBinaryJson(document);
        // Compares with the bytes of the first writing, not with the input: what was written once
        // must come out the same again.
        if (engine::WriteBinaryJson(engine::ReadBinaryJson(written)) != written) std::abort();
        fuzz::ReadAsRecord(document);
    } catch (const engine::FormatError&) {
    }
    return 0;
}
