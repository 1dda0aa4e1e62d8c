/*
 * Maps the keys that the game asks for to the bundles that hold them. The constructor first
 * validates all bundles and enters their names, then checks their dependencies and enters the keys
 * of their files in the same map. Find therefore serves both kinds of key, and BundlesFor follows
 * the dependencies from there.
 */
#include "engine/assets/Catalogue.h"

#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"

#include <algorithm>

namespace engine {

namespace {

struct CatalogueFile {
    std::vector<BundleInfo> Bundles;
    FIELDS(CatalogueFile, Bundles)
};

REGISTER_TYPE(BundleInfo)
REGISTER_TYPE(CatalogueFile)

/// The hash becomes a file name on the device, so it must hold nothing but hex digits.
bool IsHash(std::string_view text) {
    return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

}  // namespace

std::vector<BundleInfo> ReadBundles(std::string_view json, std::string_view source) {
    CatalogueFile file;
    LoadRecord(file, ReadJson(json, source), source);
    return file.Bundles;
}

Catalogue::Catalogue(std::string_view json, std::string_view source) : Catalogue(ReadBundles(json, source)) {}

Catalogue::Catalogue(std::vector<BundleInfo> bundles) : _bundles(std::move(bundles)) {
    for (std::size_t i = 0; i < _bundles.size(); ++i) {
        const BundleInfo& bundle = _bundles[i];
        if (bundle.Size <= 0 || !IsHash(bundle.Hash))
            throw FormatError("The catalogue's bundle \"" + bundle.Name + "\" has no proper size or hash.");
        // Names go in before any file key, so a file can't take the place of a bundle's name.
        if (!_byKey.emplace(bundle.Name, i).second)
            throw FormatError("The catalogue has two bundles \"" + bundle.Name + "\".");
    }
    // This needs a second pass, because a bundle may depend on one that is listed after it.
    for (std::size_t i = 0; i < _bundles.size(); ++i) {
        for (const std::string& name : _bundles[i].Needs)
            if (!Find(name))
                throw FormatError("\"" + _bundles[i].Name + "\" needs a missing bundle, \"" + name + "\".");
        // emplace keeps an existing entry, so a key that occurs twice stays with the first bundle.
        for (const std::string& path : _bundles[i].Files) _byKey.emplace(KeyOf(path), i);
    }
}

const BundleInfo* Catalogue::Find(const std::string& name) const {
    auto found = _byKey.find(name);
    return found == _byKey.end() ? nullptr : &_bundles[found->second];
}

std::vector<const BundleInfo*> Catalogue::BundlesFor(const std::string& key) const {
    std::vector<const BundleInfo*> all;
    if (const BundleInfo* bundle = Find(key)) all.push_back(bundle);
    // The list grows while it is walked, hence the index: push_back would invalidate iterators.
    // Skipping bundles already listed also ends circular dependencies.
    for (std::size_t i = 0; i < all.size(); ++i)
        for (const std::string& name : all[i]->Needs)
            if (const BundleInfo* needed = Find(name); std::ranges::find(all, needed) == all.end())
                all.push_back(needed);
    // If A needs B and B needs C, the search gives A, B, C, and the caller gets C, B, A.
    std::ranges::reverse(all);
    return all;
}

std::string Catalogue::ToJson() const { return WriteJson(WriteRecord(CatalogueFile{_bundles})); }

std::string Catalogue::KeyOf(std::string_view path) {
    // "textures/ui/button.png" becomes "ui/button", and "scenes/house/kitchen.json" becomes
    // "kitchen". Without a slash, npos + 1 is 0 and the whole name stays.
    path = path.substr(0, path.rfind('.'));
    // Scene names are saved ids and class names, so the subfolder is no part of them.
    return std::string(path.substr((path.starts_with("scenes/") ? path.rfind('/') : path.find('/')) + 1));
}

}  // namespace engine
