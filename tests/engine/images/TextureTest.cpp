/*
 * Checks textures by their pixels: a PNG round trip, the refusal of damaged data, a camera's
 * picture read back from its target, and the lending of render textures.
 */
#include "engine/images/Texture.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "support/ProgramTest.h"

namespace engine {
namespace {

class TextureTest : public ProgramTest {};

TEST_F(TextureTest, PngKeepsEveryPixelInItsPlace) {
    Texture& texture = Texture::New(2, 2);
    const std::array<Color32, 4> colours{{{255, 0, 0}, {0, 255, 0}, {0, 0, 255, 128}, {}}};
    std::ranges::copy(colours, texture.Pixels().begin());
    // It starts at another size, so LoadImage has to resize it.
    Texture& read = Texture::New(1, 1);
    ASSERT_TRUE(read.LoadImage(texture.ToPng()));
    EXPECT_EQ(read.Width(), 2);
    EXPECT_THAT(read.Pixels(), testing::ElementsAreArray(colours));
}

TEST_F(TextureTest, WhatIsNoPictureChangesNothing) {
    Texture& texture = Texture::New(2, 1);
    const Color32 marker{255, 0, 0};
    texture.Pixels()[0] = marker;
    auto png = texture.ToPng();
    // Half the data still begins like a PNG, so the refusal must come from what is missing.
    png.resize(png.size() / 2);
    EXPECT_FALSE(texture.LoadImage(png));
    EXPECT_FALSE(texture.LoadImage({}));
    EXPECT_EQ(texture.Width(), 2);
    EXPECT_EQ(texture.Pixels()[0], marker);
}

TEST_F(TextureTest, APhotoWithoutGraphicsHasTheBackgroundsColor) {
    Camera& camera = SceneObject::New("Camera").Add<Camera>();
    camera.SetEnabled(false);
    camera.Background = Color{0, 1, 0, 0};
    camera.Target = &RenderTexture::New(8, 4, 16, 2);
    int events = 0;
    camera.BeforeRender.Add([&](Camera&) { ++events; });
    camera.AfterRender.Add([&](Camera&) { ++events; });
    // The camera is disabled, yet an explicit Render still raises both events, once each.
    camera.Render();
    EXPECT_EQ(events, 2);

    Texture& photo = Texture::New(8, 4, "Photo", false);
    photo.ReadPixels(camera.Target.Get(), {0, 0, 8, 4});
    // Index 31 is the last of 8 * 4 = 32 pixels, so the colour must have reached the far corner.
    EXPECT_EQ(photo.Pixels()[31], (Color32{0, 255, 0}));
}

TEST_F(TextureTest, BorrowedTexturesComeBack) {
    RenderTexture& first = RenderTexture::Borrow(16, 16);
    EXPECT_NE(&RenderTexture::Borrow(16, 16), &first);
    RenderTexture::Return(&first);
    // The returned texture is 16 by 16, so a request for 16 by 8 must not get it; the next request
    // of its own size does.
    EXPECT_NE(&RenderTexture::Borrow(16, 8), &first);
    EXPECT_EQ(&RenderTexture::Borrow(16, 16), &first);
}

}  // namespace
}  // namespace engine
