/*
 * Converts between compressed pictures in memory and bitmaps whose rows run from the bottom up.
 * DecodeImage lets stb_image flip the rows while reading PNG or JPEG; WritePng walks them in
 * reverse, so a picture keeps its orientation both ways. Writing filters the rows, compresses them
 * with zlib and wraps the result in PNG chunks.
 */
#include "engine/images/Bitmap.h"

#include <cstring>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
// Limits each side, so that even the largest picture takes at most 256 MiB at four bytes a pixel.
#define STBI_MAX_DIMENSIONS 8192
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <stb/stb_image.h>
#include <zlib.h>
#pragma clang diagnostic pop

#include <new>
#include <span>
#include <string_view>

namespace engine {

std::optional<Bitmap> DecodeImage(std::span<const std::uint8_t> bytes) {
    // The upper limit of 256 MiB also keeps the size within the int that stb_image takes.
    if (bytes.empty() || bytes.size() > (1u << 28)) return std::nullopt;
    Bitmap image;
    int channels = 0;
    // The flag belongs to the calling thread, so it is set on each call, whichever thread decodes.
    stbi_set_flip_vertically_on_load_thread(1);
    stbi_uc* pixels =
        stbi_load_from_memory(bytes.data(), static_cast<int>(bytes.size()), &image.Width, &image.Height, &channels, 4);
    if (!pixels) return std::nullopt;
    image.Pixels.resize(static_cast<std::size_t>(image.Width) * static_cast<std::size_t>(image.Height));
    // Four channels were requested whatever the file holds, so the bytes match Color32 one to one.
    std::memcpy(static_cast<void*>(image.Pixels.data()), pixels, image.Pixels.size() * sizeof(Color32));
    stbi_image_free(pixels);
    return image;
}

namespace {

// Writes the low 32 bits, highest byte first: 300 becomes 0, 0, 1, 44.
void AppendBigEndian(std::vector<std::uint8_t>& bytes, std::size_t number) {
    for (const int shift : {24, 16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
}

// The length counts the data alone, while the checksum covers type and data; that is why the start
// is taken after the length is written.
void AppendChunk(std::vector<std::uint8_t>& png, std::string_view type, const std::vector<std::uint8_t>& data) {
    AppendBigEndian(png, data.size());
    const std::size_t start = png.size();
    png.insert(png.end(), type.begin(), type.end());
    png.insert(png.end(), data.begin(), data.end());
    AppendBigEndian(png, crc32_z(0, png.data() + start, png.size() - start));
}

/// The rows from the top, each with PNG's filter "Sub": a byte is the difference to the pixel on its left.
std::vector<std::uint8_t> FilteredRows(const Bitmap& image, bool withAlpha) {
    constexpr std::uint8_t subFilter = 1;
    const auto width = static_cast<std::size_t>(image.Width), height = static_cast<std::size_t>(image.Height);
    std::vector<std::uint8_t> rows(height * (1 + width * (withAlpha ? 4 : 3)));
    std::uint8_t* out = rows.data();
    // Row height - 1 is the top one. The test comes before the decrement, so the unsigned counter
    // ends after row 0 and an empty image writes nothing.
    for (std::size_t row = height; row-- > 0;) {
        *out++ = subFilter;
        // The first pixel of a row is stored unchanged, as its left neighbour counts as zero.
        // Differences wrap at 256: 10 after 250 is stored as 16.
        Color32 left{0, 0, 0, 0};
        for (const Color32 pixel : std::span(image.Pixels).subspan(row * width, width)) {
            *out++ = static_cast<std::uint8_t>(pixel.r - left.r);
            *out++ = static_cast<std::uint8_t>(pixel.g - left.g);
            *out++ = static_cast<std::uint8_t>(pixel.b - left.b);
            if (withAlpha) *out++ = static_cast<std::uint8_t>(pixel.a - left.a);
            left = pixel;
        }
    }
    return rows;
}

}  // namespace

// One fixed filter and zlib's fastest level: a pause, or any use of a file, waits until a room's photo is written.
std::vector<std::uint8_t> WritePng(const Bitmap& image, bool withAlpha) {
    const std::vector<std::uint8_t> rows = FilteredRows(image, withAlpha);
    // The bound is enough for the worst case; compress2 then replaces it with the true size, to
    // which the buffer is cut.
    uLongf size = compressBound(rows.size());
    std::vector<std::uint8_t> compressed(size);
    if (compress2(compressed.data(), &size, rows.data(), rows.size(), Z_BEST_SPEED) != Z_OK) throw std::bad_alloc();
    compressed.resize(size);

    constexpr std::uint8_t bitsPerChannel = 8, rgb = 2, rgba = 6;
    std::vector<std::uint8_t> header;
    AppendBigEndian(header, static_cast<std::size_t>(image.Width));
    AppendBigEndian(header, static_cast<std::size_t>(image.Height));
    header.insert(header.end(), {bitsPerChannel, withAlpha ? rgba : rgb, 0, 0, 0});

    std::vector<std::uint8_t> png = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};
    AppendChunk(png, "IHDR", header);
    AppendChunk(png, "IDAT", compressed);
    AppendChunk(png, "IEND", {});
    return png;
}

}  // namespace engine
