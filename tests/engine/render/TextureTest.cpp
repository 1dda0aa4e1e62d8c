/*
 * Checks that pixels survive the way through PNG, that a failed load leaves a texture as it was,
 * that a camera without graphics still raises its events and fills its target, and that returned
 * render textures are lent again.
 */
#include "engine/render/Texture.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "support/ProgramTest.h"

namespace engine {
namespace {

using testing::ElementsAre;

class TextureTest : public ProgramTest {};

const Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255, 128}, white;

TEST_F(TextureTest, PngKeepsEveryPixelInItsPlace) {
    Texture& texture = Texture::New(2, 2);
    std::ranges::copy(std::array{red, green, blue, white}, texture.Pixels().begin());
    // Begins at 1 x 1, so loading has to change the size as well as the pixels.
    Texture& read = Texture::New(1, 1);
    ASSERT_TRUE(read.LoadImage(texture.ToPng()));
    EXPECT_EQ(read.Width(), 2);
    EXPECT_THAT(read.Pixels(), ElementsAre(red, green, blue, white));
}

TEST_F(TextureTest, WhatIsNoPictureChangesNothing) {
    Texture& texture = Texture::New(2, 1);
    texture.Pixels()[0] = red;
    auto png = texture.ToPng();
    // Half a file still begins like a PNG, so the failure comes only after decoding has begun.
    png.resize(png.size() / 2);
    EXPECT_FALSE(texture.LoadImage(png));
    EXPECT_FALSE(texture.LoadImage({}));
    EXPECT_EQ(texture.Width(), 2);
    EXPECT_EQ(texture.Pixels()[0], red);
}

TEST_F(TextureTest, APhotoWithoutGraphicsHasTheBackgroundsColor) {
    Camera& camera = SceneObject::New("Camera").Add<Camera>();
    camera.SetEnabled(false);
    camera.Background = Color{0, 1, 0, 0};
    camera.Target = &RenderTexture::New(8, 4, 16, 2);
    int events = 0;
    camera.BeforeRender.Add([&](Camera&) { ++events; });
    camera.AfterRender.Add([&](Camera&) { ++events; });
    camera.Render();
    EXPECT_EQ(events, 2);

    Texture& photo = Texture::New(8, 4, "Photo", false);
    photo.ReadPixels(camera.Target.Get(), {0, 0, 8, 4});
    // The last of 8 x 4 = 32 pixels.
    EXPECT_EQ(photo.Pixels()[31], green);
}

TEST_F(TextureTest, BorrowedTexturesComeBack) {
    RenderTexture& first = RenderTexture::Borrow(16, 16);
    EXPECT_NE(&RenderTexture::Borrow(16, 16), &first);
    RenderTexture::Return(&first);
    // The free 16 x 16 texture must not serve another size; it stays available for the next line.
    EXPECT_NE(&RenderTexture::Borrow(16, 8), &first);
    EXPECT_EQ(&RenderTexture::Borrow(16, 16), &first);
}

}  // namespace
}  // namespace engine
