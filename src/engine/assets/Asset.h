#pragma once

#include "engine/core/Object.h"

#include <utility>

namespace engine {

/// Base of objects that scenes share and don't own: meshes, materials, textures, sounds, settings. An asset lives until
/// it is destroyed or, if it was loaded as a resource, until it is dropped as unused.
class AssetObject : public Object {
public:
    ~AssetObject() override;

    /// Ends all assets, when the engine stops.
    static void DestroyAll();

protected:
    AssetObject();

private:
    friend void Destroy(AssetObject* asset);
};

/// Destroys an asset at once; references to it read as missing. Accepts null and missing assets.
void Destroy(AssetObject* asset);

/// A counted reference: a loaded asset stays in memory as long as one of these points to it.
template <class T>
class Asset : public Ref<T> {
public:
    Asset() = default;
    Asset(std::nullptr_t) {}
    Asset(T* target) : Ref<T>(target) { Count(+1); }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Asset(const Ref<U>& other) : Asset(static_cast<T*>(other.Get())) {}
    Asset(const Asset& other) : Ref<T>(other) { Count(+1); }
    Asset(Asset&& other) noexcept : Ref<T>(std::move(other)) {}
    Asset& operator=(Asset other) noexcept {
        std::swap(static_cast<Ref<T>&>(*this), static_cast<Ref<T>&>(other));
        return *this;
    }
    ~Asset() { Count(-1); }

private:
    void Count(int change) {
        if (ObjectLife* life = this->Life()) life->uses += static_cast<std::uint32_t>(change);
    }
};

}  // namespace engine

template <class T>
struct std::hash<engine::Asset<T>> : std::hash<engine::Ref<T>> {};
