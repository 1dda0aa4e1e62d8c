#pragma once

#include "engine/assets/AssetRef.h"
#include "engine/assets/Handle.h"

#include <cstdint>
#include <functional>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

namespace engine {

class Catalogue;
class Scene;

/// How the bundles of several keys are combined.
enum class KeyMerge { Union, Intersection, FirstFound };

/// What the game asks for: the name of a scene, the path of an asset, the name of a bundle, or several of them.
struct ContentKey {
    std::vector<std::string> Keys;
    KeyMerge Merge = KeyMerge::Union;

    ContentKey(const char* key) : Keys{key} {}
    ContentKey(std::string key) : Keys{std::move(key)} {}
    ContentKey(const AssetRef& reference) : Keys{reference.Key()} {}
    ContentKey(std::vector<std::string> keys, KeyMerge merge = KeyMerge::Union) : Keys(std::move(keys)), Merge(merge) {}
    std::string ToString() const;
};

/// Finds, downloads, loads and releases all content beyond the first scene. A key that neither the program nor its
/// catalogue knows throws InvalidKey; all other failures are reported through the handle.
namespace Content {

/// Reads the catalogue and the bundles that earlier runs downloaded. The other calls do this on first use.
Handle<> Initialize();
/// Defines a placeholder for the catalogue's addresses, as in "{ContentAddress}/kitchen.bundle". The function is called
/// at each download.
void SetValue(std::string name, std::function<std::string()> value);

/// Bytes still to download, with everything that the content needs: 0 when all is on the device, -1 for an unknown key.
std::int64_t DownloadSize(const ContentKey& key);
/// Done at once when nothing is missing. An interrupted download resumes, also in a later run.
Handle<> Download(const ContentKey& key);

/// Adds a scene to the loaded ones in a later frame, after downloading what is missing. Each load makes a scene of its
/// own. The handle is done after the scene's last OnEnable and before its first Start.
Handle<Scene> LoadScene(const ContentKey& key);
/// Waits for the load if that is still running. The load's handle is released; this one is done in the frame after the
/// scene's end.
Handle<> UnloadScene(const Handle<Scene>& load);

/// All callers get the same object until they have released it. An asset that is on the device is loaded when the call
/// returns. An asset of another type fails the handle.
Handle<Object> LoadAsset(const ContentKey& key, const std::type_info& type, bool mayDownload = true);
template <class T>
Handle<T> LoadAsset(const ContentKey& key, bool mayDownload = true) {
    return LoadAsset(key, typeid(T), mayDownload).template As<T>();
}

}  // namespace Content
}  // namespace engine
