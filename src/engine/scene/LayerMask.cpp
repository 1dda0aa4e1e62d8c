#include "engine/scene/LayerMask.h"

#include "engine/data/FieldTypes.h"
#include "engine/scene/Layer.h"

namespace engine {

static LayerMask ReadMask(const DataValue& data, FieldReader& reader) {
    std::vector<std::string> names;
    if (data.IsNumber()) {
        std::int64_t bits = 0;
        ValueTypeOf<std::int64_t>().Read(&bits, data, reader);
        return static_cast<std::uint32_t>(bits);
    }
    if (auto name = data.As<std::string>())
        names = {*name};
    else
        ValueTypeOf<std::vector<std::string>>().Read(&names, data, reader);

    std::uint32_t chosen = 0, leftOut = 0;
    for (const std::string& name : names) {
        const bool isLeftOut = name.starts_with('-');
        const int layer = Layer::Find(std::string_view(name).substr(isLeftOut ? 1 : 0));
        if (layer < 0) reader.Fail("there is no layer \"" + name + "\"");
        (isLeftOut ? leftOut : chosen) |= Layer::Mask(layer);
    }
    return leftOut ? ~leftOut | chosen : chosen;
}

template <>
const ValueType& ValueTypeOf<LayerMask>() {
    class Type final : public ValueType {
    public:
        void Read(void* value, const DataValue& data, FieldReader& reader) const override {
            *static_cast<LayerMask*>(value) = ReadMask(data, reader);
        }
        void Write(const void* value, DataValue& data) const override {
            data = static_cast<std::int64_t>(*static_cast<const LayerMask*>(value));
        }
        void Copy(void* to, const void* from, const CopyMap&) const override {
            *static_cast<LayerMask*>(to) = *static_cast<const LayerMask*>(from);
        }
    };
    static constexpr Type type;
    return type;
}

}  // namespace engine
