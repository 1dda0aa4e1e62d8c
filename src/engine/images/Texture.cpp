/*
 * Creates textures from files, colours or raw sizes, and manages render textures with their pixels
 * read back from the GPU. A Texture keeps its pixels in main memory, where loading, ReadPixels and
 * ToPng work on them; a RenderTexture leaves that list empty and gets its pixels through ReadBack.
 * Plain textures and returned render textures are kept in one shared state for reuse. Borrow and
 * Return belong together: a texture is either lent out or in the returned list.
 */
#include "engine/images/Texture.h"

#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/gpu/Gpu.h"
#include "engine/images/Bitmap.h"
#include "engine/images/VectorImage.h"
#include "engine/render/Drawing.h"
#include "engine/render/Window.h"

#include <algorithm>
#include <bit>
#include <map>

namespace engine {

namespace {

// The one-pixel textures are keyed by the bits of their colour. The returned render textures are
// in order of return, the oldest first.
struct Shared {
    std::map<std::uint32_t, Ref<Texture>> plain;
    std::vector<Ref<RenderTexture>> returned;
};
StaticState<Shared> shared;

// A JSON description is rasterized at once on the calling thread; other files go through
// DecodeImage. If no image results, the error names the file.
Object* LoadTexture(const ContentFile& file) {
    std::optional<Bitmap> image;
    if (file.Path.ends_with(".json")) {
        VectorImage description;
        LoadRecord(description, ReadJson(file.Text(), file.Path), file.Path);
        image = PrepareRasterJob(std::move(description), file.Path).Run();
    } else {
        image = DecodeImage(file.Bytes);
    }
    if (!image) throw FormatError(file.Path + " is no picture.");
    Texture& texture = Texture::New(image->Width, image->Height);
    std::ranges::copy(image->Pixels, texture.Pixels().begin());
    texture.Repeats = true;
    return &texture;
}
const bool picturesAreKnown = Resources::AddKind(typeid(Texture), "pictures", {".png", ".jpg", ".json"}, &LoadTexture);

}  // namespace

// Sizes are raised to at least 1, so a request for 0 by 5 gives 1 by 5 and dividing by a texture's
// size is possible.
Texture::Texture(std::string name, int width, int height, bool hasAlpha)
    : _width(std::max(width, 1)), _height(std::max(height, 1)), _hasAlpha(hasAlpha) {
    SetName(std::move(name));
}
Texture::~Texture() = default;

Texture& Texture::New(int width, int height, std::string name, bool hasAlpha) {
    auto* texture = new Texture(std::move(name), width, height, hasAlpha);
    texture->_pixels.resize(static_cast<std::size_t>(texture->_width) * static_cast<std::size_t>(texture->_height));
    return *texture;
}

Texture& Texture::Plain(Color32 color) {
    // The lookup adds an empty entry for a new colour, which is then filled in place.
    Ref<Texture>& texture = shared->plain[std::bit_cast<std::uint32_t>(color)];
    if (!texture) {
        texture = &New(1, 1, "Plain");
        texture->_pixels[0] = color;
    }
    return *texture;
}

// On failure the texture stays as it was. On success it takes the size of the image, whatever its
// size was before.
bool Texture::LoadImage(std::span<const std::uint8_t> bytes) {
    auto image = DecodeImage(bytes);
    if (!image) return false;
    _width = image->Width;
    _height = image->Height;
    _pixels = std::move(image->Pixels);
    Apply();
    return true;
}

std::vector<std::uint8_t> Texture::ToPng() const { return WritePng({_width, _height, _pixels}, _hasAlpha); }

// Copies part of a render texture, or of the screen if the source is null, to (x, y) in this
// texture's pixels. Unlike LoadImage, it doesn't call Apply.
void Texture::ReadPixels(const RenderTexture* source, const Rect& area, int x, int y) {
    int width = source ? source->Width() : Drawing::ScreenTexture().Width();
    int height = source ? source->Height() : Drawing::ScreenTexture().Height();
    int left = std::max(ToInt(area.x), 0), bottom = std::max(ToInt(area.y), 0);
    // The copy is cut to what both sides hold: 100 columns from column 1000 of a source 1024 wide
    // leave 24.
    int columns = std::min({ToInt(area.width), width - left, _width - x});
    int rows = std::min({ToInt(area.height), height - bottom, _height - y});
    if (columns <= 0 || rows <= 0 || x < 0 || y < 0) {
        Log::Error("No pixels to read: the area lies outside the picture.", this);
        return;
    }
    const RenderTexture& from = source ? *source : Drawing::ScreenTexture();
    std::vector<Color32> read = from.ReadBack(left, bottom, columns, rows);
    for (int row = 0; row < rows; ++row) {
        auto* target = &_pixels[static_cast<std::size_t>((y + row) * _width + x)];
        // The pixels read are packed without gaps, so a source row starts at row * columns, while
        // the target advances by the texture's full width.
        std::copy_n(&read[static_cast<std::size_t>(row * columns)], columns, target);
        // A texture without alpha is kept opaque, whatever alpha the source had.
        if (!_hasAlpha) std::for_each_n(target, columns, [](Color32& pixel) { pixel.a = 255; });
    }
}

RenderTexture::RenderTexture(std::string name, int width, int height, int depthBits, int samples)
    : Texture(std::move(name), width, height, true), _depthBits(depthBits), _samples(samples) {}

RenderTexture& RenderTexture::New(int width, int height, int depthBits, int samples, std::string name) {
    return *new RenderTexture(std::move(name), width, height, depthBits, samples);
}

// Size, depth bits and samples must all match exactly; otherwise a new texture is made. Nothing
// here clears what an earlier use left in a reused one.
RenderTexture& RenderTexture::Borrow(int width, int height, int depthBits, int samples) {
    auto& returned = shared->returned;
    auto fitting = std::find_if(returned.begin(), returned.end(), [&](const Ref<RenderTexture>& texture) {
        return texture && texture->Width() == width && texture->Height() == height &&
               texture->DepthBits() == depthBits && texture->Samples() == samples;
    });
    if (fitting == returned.end()) return New(width, height, depthBits, samples, "Borrowed");
    // The reference is taken before the erase, which invalidates the iterator.
    RenderTexture& texture = **fitting;
    returned.erase(fitting);
    return texture;
}

// Keeps at most four: a fifth return destroys the one that has waited longest. Null and destroyed
// textures are ignored. Each loan must be returned only once, as duplicates aren't looked for.
void RenderTexture::Return(RenderTexture* borrowed) {
    constexpr std::size_t kept = 4;
    if (!borrowed || borrowed->IsDestroyed()) return;
    shared->returned.push_back(borrowed);
    if (shared->returned.size() <= kept) return;
    Destroy(shared->returned.front().Get());
    shared->returned.erase(shared->returned.begin());
}

// Without graphics, every pixel gets _plainColor, so callers still receive width * height pixels.
std::vector<Color32> RenderTexture::ReadBack(int x, int y, int width, int height) const {
    if (Window::HasGraphics()) return GpuTexture::TargetOf(*this).ReadPixels(x, y, width, height);
    return std::vector<Color32>(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), _plainColor);
}

}  // namespace engine
