#pragma once

#include "engine/assets/Handle.h"
#include "engine/data/Fields.h"

#include <string>
#include <typeinfo>
#include <utility>

namespace engine {

/// A stored reference to something that may have to be downloaded first; in content it is the key as text, "Key" or
/// "Key#Part". It loads only when asked, and then keeps what it loaded.
class AssetRef {
public:
    AssetRef() = default;
    explicit AssetRef(std::string key, std::string part = {}) : _key(std::move(key)), _part(std::move(part)) {}

    const std::string& Key() const { return _key; }
    /// The name of the sub-asset, where the asset has several.
    const std::string& Part() const { return _part; }

    /// What was loaded through this reference, or none.
    Ref<Object> Loaded() const { return _load.Result(); }
    /// Loads once; later calls return the same handle until Release. A failed load is retried.
    Handle<Object> Load(const std::type_info& type);
    template <class T>
    Handle<T> Load() {
        return Load(typeid(T)).As<T>();
    }
    void Release();

private:
    std::string _key, _part;
    Handle<Object> _load;
};

template <>
const ValueType& ValueTypeOf<AssetRef>();

}  // namespace engine
