#pragma once

#include "engine/data/FieldMacros.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// One download, as the program knows it before it has it.
struct BundleInfo {
    std::string Name;
    std::string Address;  ///< with names to fill in: "{ContentAddress}/kitchen.bundle"
    std::int64_t Size = 0;
    std::string Hash;                ///< SHA-256 of its bytes, in lower-case digits
    std::vector<std::string> Needs;  ///< other bundles that its content refers to
    std::vector<std::string> Files;  ///< what is in it, as paths in the content folder

    FIELDS(BundleInfo, Name, Address, Size, Hash, Needs, Files)
};

/// Reads the list of a catalogue, or of a plan for one, and checks nothing but its form.
std::vector<BundleInfo> ReadBundles(std::string_view json, std::string_view source);

/// What can be downloaded, and under which key the game asks for it. It ships with the program.
class Catalogue {
public:
    Catalogue() = default;
    /// Throws FormatError for a text that can't be trusted in every detail.
    Catalogue(std::string_view json, std::string_view source);
    explicit Catalogue(std::vector<BundleInfo> bundles);

    /// A bundle, and all that it needs before it. Empty for a key that the catalogue lacks.
    std::vector<const BundleInfo*> BundlesFor(const std::string& key) const;
    const std::vector<BundleInfo>& Bundles() const { return _bundles; }
    std::string ToJson() const;

    /// The key of a content file: its path without the first folder and the ending.
    static std::string KeyOf(std::string_view path);

private:
    const BundleInfo* Find(const std::string& name) const;

    std::vector<BundleInfo> _bundles;
    std::map<std::string, std::size_t> _byKey;  ///< names of bundles and keys of their files
};

}  // namespace engine
