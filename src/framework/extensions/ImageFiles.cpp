#include "framework/extensions/ImageFiles.h"

#include "engine/data/Files.h"
#include "engine/images/Sprite.h"
#include "engine/render/Screen.h"

namespace framework {

engine::Texture& CaptureScreenshot() {
    const int width = engine::Screen::Width(), height = engine::Screen::Height();
    engine::Texture& picture = engine::Texture::New(width, height, "Screenshot");
    picture.ReadPixels(nullptr, {0, 0, static_cast<float>(width), static_cast<float>(height)});
    picture.Apply();
    return picture;
}

engine::Texture* LoadTexture(std::string_view path) {
    if (!engine::Files::Exists(path)) return nullptr;
    engine::Texture& texture = engine::Texture::New(2, 2, std::string(path));
    if (texture.LoadImage(engine::Files::ReadAll(path))) return &texture;
    Destroy(&texture);
    return nullptr;
}

engine::Sprite* CreateNewSprite(std::string_view path, float pixelsPerUnit) {
    engine::Texture* texture = LoadTexture(path);
    return texture ? &engine::Sprite::New(*texture, engine::Vector2::Zero, pixelsPerUnit) : nullptr;
}

}  // namespace framework
