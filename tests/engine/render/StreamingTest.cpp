/*
 * Draws a still scene once without streaming and once with it, and compares the pixels: the first
 * streamed frame must differ from the complete one, and further steps must make them equal. Both
 * rounds, sprite and model, start the engine anew for each drawing.
 */
#include "engine/core/Streaming.h"

#include "engine/assets/MemoryContent.h"
#include "engine/assets/Resources.h"
#include "engine/materials/Material.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "support/Pictures.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

#include <span>
#include <vector>

namespace engine {
namespace {

class StreamingTest : public ProgramTest {
protected:
    StreamingTest() { display = Display::OffScreen; }

    /// Restarts the engine with a camera that sees 4 x 4 units.
    void StartWithCamera(bool streams) {
        Start();
        if (streams) Streaming::TurnOn();
        Screen::SetSize(64, 64);
        MemoryContent::Add({{"sprites/Dot.json", R"({"Forms": [{"Circle": 40, "Color": "#ff0000"}]})"},
                            {"models/Corner.json", R"({"parts": [
                                {"ball": [1, 1, 1]}, {"box": [3, 0.3, 3], "at": [0, 1, 0]}]})"}});
        Camera& camera = SceneObject::New("Camera").Add<Camera>();
        camera.IsOrthographic = true;
        // Half the visible height: 2 gives 4 units on 64 pixels, so 16 pixels per unit, and the
        // square screen makes the width the same.
        camera.OrthographicSize = 2;
        camera.GetTransform().SetPosition({0, 0, -10});
    }
    static void ShowSprite() {
        auto& renderer = SceneObject::New("Dot").Add<SpriteRenderer>();
        renderer.Sprite = Resources::Load<Sprite>("Dot");
        renderer.Materials = {&Material::New("Canvas")};
    }
    static void ShowModel() { ShowMesh(SceneObject::New("Corner"), *Resources::Load<Mesh>("Corner")); }

    // Copies the pixels out of the span, because those of the complete picture are compared after
    // the engine has been started again.
    static std::vector<Color32> ScreenPixels() {
        const std::span<const Color32> pixels = TakePicture().Pixels();
        return {pixels.begin(), pixels.end()};
    }
};

TEST_F(StreamingTest, AStillSceneEndsUpAsItLooksWithoutStreaming) {
    for (const auto show : {&ShowSprite, &ShowModel}) {
        StartWithCamera(false);
        show();
        Drawing::DrawFrame();
        const std::vector<Color32> complete = ScreenPixels();

        StartWithCamera(true);
        show();
        Drawing::DrawFrame();
        EXPECT_FALSE(ScreenPixels() == complete) << "the first frame doesn't wait";
        EXPECT_TRUE(StepUntil([&] { return ScreenPixels() == complete; }));
    }
    // Covers both rounds: waiting for content that is still on its way must not be reported as an
    // error.
    EXPECT_THAT(logged, testing::IsEmpty());
}

}  // namespace
}  // namespace engine
