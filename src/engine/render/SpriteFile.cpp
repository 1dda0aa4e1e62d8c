#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/render/Bitmap.h"
#include "engine/render/Sprite.h"
#include "engine/render/VectorImage.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

constexpr int pageSize = 1024, largestShared = 400, spriteGap = 3;

/// A texture atlas for small sprites, filled row by row.
struct Page {
    Asset<Texture> texture;
    int x = spriteGap, y = spriteGap, rowHeight = 0;
};
StaticState<Page> page;
/// A sprite that was dropped and is loaded again reuses its place in the atlas.
StaticState<std::map<std::string, std::pair<Asset<Texture>, Rect>>> places;

std::pair<Texture*, Rect> FindPlace(const std::string& name, int width, int height) {
    const auto size = Vector2{static_cast<float>(width), static_cast<float>(height)};
    if (std::max(width, height) > largestShared) return {&Texture::New(width, height, name), {0, 0, size.x, size.y}};
    if (auto known = places->find(name);
        known != places->end() && known->second.second.Size() == size && known->second.first)
        return {known->second.first.Get(), known->second.second};
    if (page->x + width + spriteGap > pageSize) {
        page->x = spriteGap;
        page->y += page->rowHeight + spriteGap;
        page->rowHeight = 0;
    }
    if (!page->texture || page->y + height + spriteGap > pageSize) {
        *page = {};
        page->texture = &Texture::New(pageSize, pageSize, "Sprites");
        std::fill(page->texture->Pixels().begin(), page->texture->Pixels().end(), Color32(255, 255, 255, 0));
    }
    const Rect area{static_cast<float>(page->x), static_cast<float>(page->y), size.x, size.y};
    page->x += width + spriteGap;
    page->rowHeight = std::max(page->rowHeight, height);
    (*places)[name] = {page->texture, area};
    return {page->texture.Get(), area};
}

/// Rasterizes a sprite. Small sprites share an atlas, so that a screen full of them is one draw call.
Sprite& DrawSprite(const VectorImage& description, const std::string& file) {
    const Bitmap picture = Rasterize(description, file);
    const auto [texture, area] = FindPlace(file, picture.Width, picture.Height);
    // Edge pixels are repeated around the sprite, since filtering reads half a pixel beyond it.
    const int left = ToInt(area.x), bottom = ToInt(area.y), around = left > 0 ? 1 : 0;
    for (int y = -around; y < picture.Height + around; ++y)
        for (int x = -around; x < picture.Width + around; ++x)
            texture->Pixels()[(y + bottom) * texture->Width() + x + left] =
                picture
                    .Pixels[std::clamp(y, 0, picture.Height - 1) * picture.Width + std::clamp(x, 0, picture.Width - 1)];
    texture->Apply();
    Sprite& sprite = Sprite::New(*texture, area);
    sprite.SetName(file);
    sprite.SetBorder(description.Border * description.Pixels);
    return sprite;
}

Object* LoadSprite(const ContentFile& file) {
    if (!file.Path.ends_with(".json")) {
        Texture& texture = Texture::New(1, 1, file.Path);
        if (texture.LoadImage(file.Bytes)) return &Sprite::New(texture);
        Destroy(&texture);
        throw FormatError(file.Path + " is no picture.");
    }
    VectorImage description;
    LoadRecord(description, ReadJson(file.Text(), file.Path), file.Path);
    return &DrawSprite(description, file.Path);
}

const bool spritesAreKnown = Resources::AddKind(typeid(Sprite), "sprites", {".json", ".png", ".jpg"}, &LoadSprite);

}  // namespace

}  // namespace engine
