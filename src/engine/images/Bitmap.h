#pragma once

#include "engine/maths/Color.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

struct Bitmap {
    int Width = 0, Height = 0;
    std::vector<Color32> Pixels;  ///< row by row, the bottom one first
};

/// None when the bytes aren't a complete PNG or JPEG image, or it is too large for a phone.
std::optional<Bitmap> DecodeImage(std::span<const std::uint8_t> bytes);
std::vector<std::uint8_t> WritePng(const Bitmap& image, bool withAlpha);

}  // namespace engine
