#pragma once

#include "engine/data/FieldMacros.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The catalogue's entry for one downloadable bundle.
struct BundleInfo {
    std::string Name;
    std::string Address;  ///< with placeholders: "{ContentAddress}/kitchen.bundle"
    std::int64_t Size = 0;
    std::string Hash;                ///< SHA-256 of its bytes, in lower-case digits
    std::vector<std::string> Needs;  ///< other bundles that its content refers to
    std::vector<std::string> Files;  ///< what is in it, as paths in the content folder

    FIELDS(BundleInfo, Name, Address, Size, Hash, Needs, Files)
};

/// Reads the bundle list of a catalogue or of bundles.json. Only the syntax is checked.
std::vector<BundleInfo> ReadBundles(std::string_view json, std::string_view source);

/// What can be downloaded, and under which key the game asks for it. It ships with the program.
class Catalogue {
public:
    Catalogue() = default;
    /// Throws FormatError when any entry is invalid.
    Catalogue(std::string_view json, std::string_view source);
    explicit Catalogue(std::vector<BundleInfo> bundles);

    /// The key's bundle, preceded by all its dependencies. Empty for a key that the catalogue lacks.
    std::vector<const BundleInfo*> BundlesFor(const std::string& key) const;
    const std::vector<BundleInfo>& Bundles() const { return _bundles; }
    std::string ToJson() const;

    /// The key of a content file: its path without the first folder and the extension. For a scene, only its name.
    static std::string KeyOf(std::string_view path);

private:
    const BundleInfo* Find(const std::string& name) const;

    std::vector<BundleInfo> _bundles;
    std::map<std::string, std::size_t> _byKey;  ///< names of bundles and keys of their files
};

}  // namespace engine
