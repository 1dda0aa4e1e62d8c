#include "engine/assets/Catalogue.h"
#include "engine/core/Errors.h"
#include "fuzz/Edited.h"

static std::string GoodCatalogue() {
    const std::string hash(64, 'a');
    return engine::Catalogue({{"furniture", "{At}/f", 7, hash, {}, {"models/furniture/Chair.json"}},
                              {"kitchen", "{At}/k", 9, hash, {"furniture"}, {"scenes/Kitchen.json"}}})
        .ToJson();
}

/// Whatever stands in a catalogue, everything in it can be asked for or it is refused as a whole.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const std::string good = GoodCatalogue();
    try {
        engine::Catalogue catalogue(Edited(good, data, size), "fuzz");
        for (const engine::BundleInfo& bundle : catalogue.Bundles()) catalogue.BundlesFor(bundle.Name);
    } catch (const engine::FormatError&) {
    }
    return 0;
}
