#include "engine/render/PictureFile.h"

#include <cstring>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 8192
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

namespace engine {

std::optional<Picture> ReadPicture(std::span<const std::uint8_t> bytes) {
    if (bytes.empty() || bytes.size() > (1u << 28)) return std::nullopt;
    Picture picture;
    int channels = 0;
    stbi_set_flip_vertically_on_load_thread(1);
    stbi_uc* pixels = stbi_load_from_memory(bytes.data(), static_cast<int>(bytes.size()), &picture.Width,
                                            &picture.Height, &channels, 4);
    if (!pixels) return std::nullopt;
    picture.Pixels.resize(static_cast<std::size_t>(picture.Width) * static_cast<std::size_t>(picture.Height));
    std::memcpy(static_cast<void*>(picture.Pixels.data()), pixels, picture.Pixels.size() * sizeof(Color32));
    stbi_image_free(pixels);
    return picture;
}

std::vector<std::uint8_t> WritePng(const Picture& picture, bool withAlpha) {
    std::vector<std::uint8_t> rows;
    rows.reserve(picture.Pixels.size() * 4);
    for (int row = picture.Height - 1; row >= 0; --row)
        for (int column = 0; column < picture.Width; ++column) {
            const Color32& pixel = picture.Pixels[static_cast<std::size_t>(row * picture.Width + column)];
            rows.insert(rows.end(), {pixel.r, pixel.g, pixel.b});
            if (withAlpha) rows.push_back(pixel.a);
        }
    std::vector<std::uint8_t> png;
    int channels = withAlpha ? 4 : 3;
    auto append = [](void* target, void* data, int size) {
        auto* from = static_cast<const std::uint8_t*>(data);
        static_cast<std::vector<std::uint8_t>*>(target)->insert(static_cast<std::vector<std::uint8_t>*>(target)->end(),
                                                                from, from + size);
    };
    stbi_write_png_to_func(append, &png, picture.Width, picture.Height, channels, rows.data(),
                           picture.Width * channels);
    return png;
}

}  // namespace engine
