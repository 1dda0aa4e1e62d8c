#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/core/Streaming.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/images/Bitmap.h"
#include "engine/images/Sprite.h"
#include "engine/images/VectorImage.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

constexpr int pageSize = 1024, largestShared = 400, spriteGap = 16;

/// A texture atlas for small sprites, filled row by row.
struct Page {
    Asset<Texture> texture;
    int x = spriteGap, y = spriteGap, rowHeight = 0;
};
StaticState<Page> page;

/// Where the pixels of a sprite file are.
struct Place {
    Asset<Texture> texture;
    Rect area;
    Vector4 border;
    std::size_t fileHash = 0;
};
/// By file. The pixels outlive a dropped sprite, so loading it again takes neither time nor another texture.
StaticState<std::map<std::string, Place>> places;

Texture& NewTransparent(int width, int height, const std::string& name) {
    Texture& texture = Texture::New(width, height, name);
    std::ranges::fill(texture.Pixels(), Color32(255, 255, 255, 0));
    return texture;
}

std::pair<Texture*, Rect> FindPlace(const std::string& name, int width, int height) {
    const auto size = Vector2{static_cast<float>(width), static_cast<float>(height)};
    if (std::max(width, height) > largestShared) return {&NewTransparent(width, height, name), {0, 0, size.x, size.y}};
    if (page->x + width + spriteGap > pageSize) {
        page->x = spriteGap;
        page->y += page->rowHeight + spriteGap;
        page->rowHeight = 0;
    }
    if (!page->texture || page->y + height + spriteGap > pageSize) {
        *page = {};
        page->texture = &NewTransparent(pageSize, pageSize, "Sprites");
    }
    const Rect area{static_cast<float>(page->x), static_cast<float>(page->y), size.x, size.y};
    page->x += width + spriteGap;
    page->rowHeight = std::max(page->rowHeight, height);
    return {page->texture.Get(), area};
}

void CopyToTexture(const Bitmap& image, Texture& texture, const Rect& area) {
    // Edge pixels are repeated around the sprite: at an eighth of its size, filtering reads eight pixels beyond it.
    const int left = ToInt(area.x), bottom = ToInt(area.y), around = left > 0 ? spriteGap / 2 : 0;
    for (int y = -around; y < image.Height + around; ++y) {
        const Color32* from = &image.Pixels[std::clamp(y, 0, image.Height - 1) * image.Width];
        Color32* to = &texture.Pixels()[(y + bottom) * texture.Width() + left];
        std::copy_n(from, image.Width, to);
        std::fill_n(to - around, around, from[0]);
        std::fill_n(to + image.Width, around, from[image.Width - 1]);
    }
    texture.Apply();
}

/// Rasterizes a sprite, which is transparent until its pixels have streamed in. Small sprites share an atlas, so that a
/// screen full of them is one draw call.
Place DrawSprite(const ContentFile& file) {
    VectorImage description;
    LoadRecord(description, ReadJson(file.Text(), file.Path), file.Path);
    const Vector4 border = description.Border * description.Pixels;
    RasterJob job = PrepareRasterJob(std::move(description), file.Path);
    const auto [texture, area] = FindPlace(file.Path, job.Width, job.Height);
    Streaming::Run(std::move(job.Run), [texture = Ref<Texture>(texture), area](const Bitmap& image) {
        if (texture) CopyToTexture(image, *texture, area);
    });
    return {texture, area, border};
}

Place DecodeSprite(const ContentFile& file) {
    Texture& texture = Texture::New(1, 1, file.Path);
    if (!texture.LoadImage(file.Bytes)) {
        Destroy(&texture);
        throw FormatError(file.Path + " is no picture.");
    }
    return {.texture = &texture,
            .area = {0, 0, static_cast<float>(texture.Width()), static_cast<float>(texture.Height())}};
}

Object* LoadSprite(const ContentFile& file) {
    const std::size_t fileHash = std::hash<std::string_view>{}(file.Text());
    Place& place = (*places)[file.Path];
    if (!place.texture || place.fileHash != fileHash) {
        place = file.Path.ends_with(".json") ? DrawSprite(file) : DecodeSprite(file);
        place.fileHash = fileHash;
    }
    Sprite& sprite = Sprite::New(*place.texture, place.area);
    sprite.SetName(file.Path);
    sprite.SetBorder(place.border);
    return &sprite;
}

const bool spritesAreKnown = Resources::AddKind(typeid(Sprite), "sprites", {".json", ".png", ".jpg"}, &LoadSprite);

}  // namespace

}  // namespace engine
