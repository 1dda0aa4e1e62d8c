#pragma once

#include "engine/data/Fields.h"

#include <cstdint>

namespace engine {

/// A choice of layers. Content names them, `["Stuff", "Shelf"]`, or those that are left out, `["-UI"]`.
class LayerMask {
public:
    constexpr LayerMask(std::uint32_t bits = ~0u) : _bits(bits) {}
    constexpr operator std::uint32_t() const { return _bits; }

private:
    std::uint32_t _bits;
};

template <>
const ValueType& ValueTypeOf<LayerMask>();

}  // namespace engine
