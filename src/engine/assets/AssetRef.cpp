/*
 * Loads the content behind a stored key on demand, and teaches the field system to read, write and
 * copy such references as text.
 */
#include "engine/assets/AssetRef.h"

#include "engine/assets/Content.h"
#include "engine/data/FieldTypes.h"

namespace engine {

Handle<Object> AssetRef::Load(const std::type_info& type) {
    if (!_load.IsValid() || _load.Error()) _load = Content::LoadAsset(*this, type);
    return _load;
}

void AssetRef::Release() {
    _load.Release();
    _load = {};
}

template <>
const ValueType& ValueTypeOf<AssetRef>() {
    class Type final : public ValueType {
        void Read(void* value, const DataValue& data, FieldReader& reader) const override {
            const auto* text = data.As<std::string>();
            if (!text && !data.IsNull()) reader.Fail("the key of a content file", data);
            const std::string key = text ? *text : "";
            // For "Key#Part" the mark is 3, which gives "Key" and "Part". Without a '#' it is
            // npos: substr then takes the whole text, and the comparison with the size leaves the
            // part empty.
            const auto mark = key.find('#');
            *static_cast<AssetRef*>(value) =
                AssetRef(key.substr(0, mark), mark < key.size() ? key.substr(mark + 1) : "");
        }
        void Write(const void* value, DataValue& data) const override {
            const auto& reference = *static_cast<const AssetRef*>(value);
            data = reference.Key() + (reference.Part().empty() ? "" : "#" + reference.Part());
        }
        void Copy(void* to, const void* from, const CopyMap&) const override {
            // Only key and part are copied, so the copy starts without a load of its own.
            const auto& reference = *static_cast<const AssetRef*>(from);
            *static_cast<AssetRef*>(to) = AssetRef(reference.Key(), reference.Part());
        }
    };
    static constexpr Type type;
    return type;
}

}  // namespace engine
