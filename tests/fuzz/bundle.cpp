#include "engine/assets/Bundle.h"
#include "engine/core/Errors.h"
#include "fuzz/Edited.h"

#include <sstream>

static std::string GoodBundle() {
    auto bytes =
        engine::Bundle::Pack({{"scenes/Main.json", {'{', '}'}}, {"texts/a.json", std::vector<std::uint8_t>(99, 'a')}});
    return {bytes.begin(), bytes.end()};
}

/// Whatever arrives as a bundle, each of its files can be read or is refused.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const std::string good = GoodBundle();
    try {
        engine::Bundle bundle(std::make_unique<std::istringstream>(Edited(good, data, size)));
        for (const std::string& path : bundle.Paths()) bundle.Read(path);
    } catch (const engine::FormatError&) {
    }
    return 0;
}
