/*
 * Draws a plain red frame into an off-screen display of 40 by 80 pixels and checks two helpers
 * against it. One test takes the captured frame through a PNG file and back into a sprite; the
 * other turns a box in the world into a rectangle of pixels. The fixture sets up the camera whose
 * numbers both tests rely on.
 */
#include "engine/data/Files.h"
#include "engine/images/Sprite.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/ImageFiles.h"
#include "framework/extensions/ScreenSpace.h"
#include "support/ProgramTest.h"

namespace framework {
namespace {

using engine::Vector2;

class PicturesTest : public ProgramTest {
protected:
    PicturesTest() {
        display = engine::Display::OffScreen;
        Start();
        engine::Screen::SetSize(40, 80);
        camera = &engine::SceneObject::New("Camera").Add<engine::Camera>();
        camera->GetTransform().SetPosition({0, 0, -10});
        camera->IsOrthographic = true;
        // Half the visible height in units: 8 units fill 80 pixels, so one unit is 10 pixels.
        camera->OrthographicSize = 4;
        camera->Background = engine::Color::Red;
    }
    engine::Camera* camera;
};

TEST_F(PicturesTest, TheScreenComesBackFromAFile) {
    engine::Engine::Step(0.1f);
    if (engine::Drawing::IsOnDemand()) engine::Drawing::DrawFrame();
    engine::Texture& seen = CaptureScreenshot();
    engine::Files::WriteAll("gallery/room.png", seen.ToPng());
    engine::Sprite* sprite = CreateNewSprite("gallery/room.png", 20);
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->Size(), (Vector2{40, 80}));
    EXPECT_EQ(sprite->Pivot(), Vector2::Zero);
    EXPECT_EQ(sprite->PixelsPerUnit(), 20);
    EXPECT_EQ(sprite->Texture()->Pixels()[0], engine::Color32(engine::Color::Red));

    engine::Files::WriteText("gallery/note.png", "no picture");
    EXPECT_FALSE(LoadTexture("gallery/note.png"));
    EXPECT_FALSE(CreateNewSprite("gallery/missing.png"));
}

TEST_F(PicturesTest, ABoxHasItsPlaceOnTheScreen) {
    EXPECT_EQ(ScreenCenter(), (Vector2{20, 40}));
    // The box spans x 0 to 1 and y 2 to 4. From the centre (20, 40) that is x 20 to 30 and,
    // counted down from the top edge, y 0 to 20. Its depth of 700 changes nothing, as the camera
    // is orthographic.
    const engine::Rect area = BoundsToScreenRect(*camera, {{0.5f, 3, 700}, {1, 2, 5}});
    EXPECT_EQ(area.Min(), (Vector2{20, 0}));
    EXPECT_EQ(area.Size(), (Vector2{10, 20}));
}

}  // namespace
}  // namespace framework
