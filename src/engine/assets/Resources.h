#pragma once

#include "engine/assets/Asset.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

class Component;

/// A content file as an asset loader receives it.
struct ContentFile {
    std::string Path;  ///< "pictures/shop/Gem.png"
    std::vector<std::uint8_t> Bytes;

    std::string_view Text() const { return {reinterpret_cast<const char*>(Bytes.data()), Bytes.size()}; }
};

/// Assets by the path of their file, without its folder and ending: Load<Sprite>("shop/Gem"). Templates are loaded as
/// SceneObject, or as a component of their root.
namespace Resources {

/// The shared asset; none when the file is missing, or is broken, which is logged.
template <class T>
Asset<T> Load(std::string_view path);

/// Destroys a loaded asset even if it is in use.
void Release(Object* asset);
/// Destroys every loaded asset that no Asset<T> refers to.
void DropUnused();
/// Destroys all loaded assets, when the engine stops.
void DropAll();

/// Registers the folder, file extensions and loader of an asset type. The type's own source file does this:
///     static const bool isKnown = Resources::AddKind(typeid(Texture), "pictures", {".png", ".jpg"}, &LoadTexture);
/// An exception from the loader is logged, and the asset counts as missing.
using Loader = std::function<Object*(const ContentFile& file)>;
bool AddKind(const std::type_info& type, std::string folder, std::vector<std::string> endings, Loader load);
/// The same for a type with FIELDS whose files are its members as JSON. Without this they lie in "settings".
bool AddRecords(const std::type_info& type, std::string folder);

/// Load for a type that is only known at run time.
Object* Find(const std::type_info& type, std::string_view path);

}  // namespace Resources

/// A file that the game reads itself, as text or bytes: "texts/NAME.EXT".
class TextFile final : public AssetObject {
public:
    explicit TextFile(std::vector<std::uint8_t> bytes) : _bytes(std::move(bytes)) {}
    const std::vector<std::uint8_t>& Bytes() const { return _bytes; }
    std::string_view Text() const { return {reinterpret_cast<const char*>(_bytes.data()), _bytes.size()}; }

private:
    std::vector<std::uint8_t> _bytes;
};

/// A copy of an asset whose type is registered: all that it stores, and its name.
Object& CloneAsset(const Object& source);
template <class T>
    requires std::is_base_of_v<AssetObject, T>
T& Clone(const T& source) {
    return static_cast<T&>(CloneAsset(source));
}

Object* FindSettings(const std::type_info& type, bool make);

/// The one settings asset of a type: the file settings/NAME.json that is called like it, or else a new object with the
/// code's defaults. Asked for by a base type, it is the type that the game derives from it.
template <class T>
T& Settings() {
    return dynamic_cast<T&>(*FindSettings(typeid(T), true));
}
/// None as long as there is no such file.
template <class T>
T* TrySettings() {
    return dynamic_cast<T*>(FindSettings(typeid(T), false));
}

template <class T>
Asset<T> Resources::Load(std::string_view path) {
    return dynamic_cast<T*>(Find(typeid(T), path));
}

}  // namespace engine
