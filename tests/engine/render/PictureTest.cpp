/*
 * Draws small scenes and compares single pixels or whole pictures with what should be seen. The
 * camera looks along z at the origin with 10 pixels to a unit, so x = 0 is at pixel 50 and x = 1
 * at pixel 60. Tests place things, step the engine once to draw them, and then read the picture or
 * the cost of the frame. The last test compares frames drawn only in part with frames drawn in
 * full.
 */
#include "engine/Engine.h"
#include "engine/assets/ContentFiles.h"
#include "engine/assets/Resources.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/maths/Numbers.h"
#include "engine/models/Shapes.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraDrawing.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "support/Pictures.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <set>

namespace engine {
namespace {

/// Draws for real, off the screen: 100 x 100 pixels that show 10 x 10 units.
class PictureTest : public testing::Test {
protected:
    void SetUp() override {
        StartOptions options;
        options.Display = Display::OffScreen;
        Engine::Start(options);
        Screen::SetSize(100, 100);
        camera = &AddCamera("Camera");
        Form shape = RoundedBox({2, 2, 2}, 0);
        box = &Mesh::New("Box");
        box->SetVertices(shape.Vertices);
        box->SetNormals(shape.Normals);
        box->SetTriangles(shape.Indices);
        // The box stands on its origin, with y from 0 to 2.
        box->SetBounds({{0, 1, 0}, {2, 2, 2}});
    }
    void TearDown() override { Engine::Stop(); }

    static Camera& AddCamera(const std::string& name) {
        Camera& camera = SceneObject::New(name).Add<Camera>();
        camera.IsOrthographic = true;
        camera.OrthographicSize = 5;
        // Puts the near plane 20 behind the camera, at z = -30, so things in front of z = -10 are
        // drawn too.
        camera.NearClip = -20;
        camera.GetTransform().SetPosition({0, 0, -10});
        return camera;
    }
    static Material& Paint(const Color& color, const char* shader = "Unlit") {
        Material& material = Material::New(shader);
        material.SetColor("_Color", color);
        return material;
    }
    /// A box whose middle is there.
    MeshRenderer& AddBox(const Vector3& place, Material& material) {
        SceneObject& object = SceneObject::New("Box");
        // Lowered by 1, since the mesh's middle is 1 above its origin.
        object.GetTransform().SetPosition(place - Vector3::Up);
        ShowMesh(object, *box, &material);
        return *object.Get<MeshRenderer>();
    }
    // Pixels lie row by row, and the 100 is the screen's width from SetUp, so this holds only at
    // that size. Each call takes a new picture.
    static Color32 PixelAt(int x, int y) { return TakePicture().Pixels()[static_cast<std::size_t>(y * 100 + x)]; }
    static int BrightnessAt(int x, int y) {
        Color32 pixel = PixelAt(x, y);
        return pixel.r + pixel.g + pixel.b;
    }

    Camera* camera = nullptr;
    Mesh* box = nullptr;
};

const Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, black{0, 0, 0};

// Red covers the pixels 40 to 60, green 50 to 70 and blue 30 to 50. Red is nearer and wins where
// they overlap.
TEST_F(PictureTest, NearThingsHideFarOnes) {
    AddBox({0, 0, 0}, Paint(Color::Red));
    AddBox({1, 0, 5}, Paint(Color::Green));
    // The mirrored scale turns the winding of the triangles round, and the box must still show its
    // front.
    AddBox({-1, 0, 5}, Paint(Color::Blue)).GetTransform().SetLocalScale({-1, 1, 1});
    Engine::Step(0.1f);
    EXPECT_EQ(PixelAt(50, 50), red);
    EXPECT_EQ(PixelAt(65, 50), green);
    EXPECT_EQ(PixelAt(35, 50), blue);
    EXPECT_EQ(PixelAt(90, 50), black);
}

// The sprite at z = -5 covers the pixels 50 to 70 in front of the box: at 55 it mixes half blue
// with red, at 65 with the black background. The one at z = 5 covers 30 to 50 and must not show
// through the box at 45.
TEST_F(PictureTest, TransparentThingsMixWithWhatLiesBehindThem) {
    AddBox({0, 0, 0}, Paint(Color::Red));
    for (float z : {-5.0f, 5.0f}) {
        auto& sprite = SceneObject::New("Sprite").Add<SpriteRenderer>();
        sprite.GetTransform().SetPosition({z < 0 ? 1.0f : -1.0f, 0, z});
        sprite.Sprite = &Sprite::New(Texture::Plain(), {0.5f, 0.5f}, 0.5f);  // one pixel, two units wide
        sprite.Color = {0, 0, 1, 0.5f};
        sprite.Materials = {&Material::New("Canvas")};
    }
    Engine::Step(0.1f);
    EXPECT_EQ(PixelAt(45, 50), red);
    Color32 mixed = PixelAt(55, 50);
    EXPECT_NEAR(mixed.r, 127, 2);
    EXPECT_NEAR(mixed.b, 127, 2);
    EXPECT_NEAR(PixelAt(65, 50).b, 127, 2);
}

TEST_F(PictureTest, LaterCamerasDrawOverEarlierOnes) {
    AddBox({0, 0, 0}, Paint(Color::Red));
    Camera& second = AddCamera("Second");
    second.DrawOrder = 1;
    // Keeps the first camera's colours but forgets its depths. The green box is farther away than
    // the red one and would otherwise be hidden at pixel 55.
    second.ClearMode = ClearMode::DepthOnly;
    second.CullingMask = Layer::Mask(Layer::UI);
    // Leaves the green box to the second camera alone.
    camera->CullingMask = ~Layer::Mask(Layer::UI);
    AddBox({1, 0, 10}, Paint(Color::Green)).Owner().SetLayer(Layer::UI);
    Engine::Step(0.1f);
    EXPECT_EQ(PixelAt(42, 50), red);
    EXPECT_EQ(PixelAt(55, 50), green);
}

TEST_F(PictureTest, ThingsThrowShadows) {
    Light& sun = SceneObject::New("Sun").Add<Light>();
    sun.GetTransform().SetEulerAngles({0, 45, 0});  // from the left
    Material& white = Paint(Color::White, "Lit");
    // A wall whose front is at z = 3. The light moves as far to the right as it goes forward, so
    // the box's shadow covers x = 1 to 5 there, which is pixels 60 to 100: 75 is in the shadow and
    // 10 isn't.
    AddBox({0, 0, 4}, white).GetTransform().SetLocalScale({10, 10, 1});
    MeshRenderer& thing = AddBox({0, 0, 0}, white);
    Engine::Step(0.1f);
    int light = BrightnessAt(10, 50), shadow = BrightnessAt(75, 50);
    EXPECT_LT(shadow, light * 0.9f);
    thing.CastShadows = false;
    Engine::Step(0.1f);
    EXPECT_NEAR(BrightnessAt(75, 50), light, 20);
    thing.CastShadows = true;
    // The second way to be rid of the shadow, with the box itself casting again.
    Quality().Shadows = ShadowKind::None;
    Engine::Step(0.1f);
    EXPECT_NEAR(BrightnessAt(75, 50), light, 20);
}

TEST_F(PictureTest, EveryShaderDraws) {
    // A set, so several files that differ only in their ending count as one shader. The substring
    // drops the 8 characters of "shaders/" in front and the 5 of the ending: 13 in all.
    std::set<std::string> names;
    for (const std::string& path : ContentFiles::Below("shaders"))
        if (path.find("/engine/") == std::string::npos) names.insert(path.substr(8, path.size() - 13));
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        std::vector<std::string> complaints;
        auto token =
            Log::Message.Add([&](std::string_view text, std::string_view, LogLevel) { complaints.emplace_back(text); });
        MeshRenderer& thing = AddBox({0, 0, 0}, Material::New(name));
        Engine::Step(0.1f);
        EXPECT_THAT(complaints, testing::IsEmpty());
        DestroyNow(&thing.Owner());
        // The listener writes into complaints, which ends with this round, so it has to go before
        // that.
        Log::Message.Remove(token);
    }
}

TEST_F(PictureTest, ATextureCanBeComputed) {
    RenderTexture& noise = RenderTexture::New(32, 32, 0);
    FillTexture(noise, Material::New("WhiteNoise"));
    Texture& read = Texture::New(32, 32);
    read.ReadPixels(&noise, {0, 0, 32, 32});
    std::set<int> values;
    for (Color32 pixel : read.Pixels()) values.insert(pixel.r);
    // A plain fill would give a single value; a byte has 256, and noise on 1024 pixels should hit
    // most of them.
    EXPECT_GT(values.size(), 150u);
}

TEST_F(PictureTest, APhotoLeavesTheScreenAlone) {
    AddBox({0, 0, 0}, Paint(Color::Red));
    Engine::Step(0.1f);
    Camera& photographer = AddCamera("Photographer");
    // Switched off, it takes no part in the engine's frames and draws only when Render is called.
    photographer.SetEnabled(false);
    photographer.Background = Color::Green;
    photographer.Target = &RenderTexture::New(50, 50, 16, 2);
    photographer.Render();
    Texture& photo = Texture::New(50, 50, "Photo", false);
    photo.ReadPixels(photographer.Target.Get(), {0, 0, 50, 50});
    EXPECT_EQ(photo.Pixels()[25 * 50 + 25], red);
    EXPECT_EQ(photo.Pixels()[0], green);
    // The green background went into the target only; the screen's corner is still black.
    EXPECT_EQ(PixelAt(0, 0), black);
}

TEST_F(PictureTest, AStillRoomCostsNoMeshWork) {
    Material& white = Paint(Color::White, "Lit");
    for (int i = 0; i < 20; ++i) AddBox({static_cast<float>(i % 5), 0, 0}, white);
    Engine::Step(0.1f);
    // Twenty boxes share one mesh, which is uploaded once.
    EXPECT_EQ(Drawing::Cost().MeshUploads, 1);
    int calls = Drawing::Cost().DrawCalls;
    // More boxes of the same mesh and material join the existing calls, so neither uploads nor
    // draw calls grow.
    for (int i = 0; i < 200; ++i) AddBox({static_cast<float>(i % 5), 0, 0}, white);
    Engine::Step(0.1f);
    EXPECT_EQ(Drawing::Cost().MeshUploads, 0);
    EXPECT_EQ(Drawing::Cost().DrawCalls, calls);
}

TEST_F(PictureTest, AShaderThatReadsTheTimeIsRedrawnInAStillScene) {
    box->SetUVs(std::vector<Vector2>(box->VertexCount(), {0, 10}));
    AddBox({}, Paint(Color::Green, "Grass"));
    const auto picture = [] {
        const std::span<Color32> pixels = TakePicture().Pixels();
        return std::vector(pixels.begin(), pixels.end());
    };
    Engine::Step(0.1f);
    const std::vector<Color32> before = picture();
    // Nothing in the scene is touched during these frames, so only the passing of time can change
    // the picture.
    for (int frame = 0; frame < 5; ++frame) Engine::Step(0.1f);
    EXPECT_FALSE(picture() == before);
}

/// A lit room in which things change: only they are drawn anew, and nobody may see that.
TEST_F(PictureTest, APictureOfWhatHasChangedIsThatOfTheWhole) {
    SceneObject::New("Sun").Add<Light>().GetTransform().SetEulerAngles({40, 30, 0});
    camera->GetTransform().SetEulerAngles({20, 0, 0});
    Material& white = Paint(Color::White, "Lit");
    white.SetMainTexture(Resources::Load<Texture>("Dots").Get());
    AddBox({0, -3, 4}, white).GetTransform().SetLocalScale({5, 1, 5});
    MeshRenderer& thing = AddBox({-2, 0, 3}, Paint(Color::Red, "Lit"));
    MeshRenderer& other = AddBox({2, 0, 3}, white);
    auto& sprite = SceneObject::New("Sprite").Add<SpriteRenderer>();
    sprite.GetTransform().SetPosition({1, 2, -5});
    sprite.Sprite = &Sprite::New(Texture::Plain(), {0.5f, 0.5f}, 0.5f);
    sprite.Color = {0, 0, 1, 0.5f};
    sprite.Materials = {&Material::New("Canvas")};
    Texture& drawn = Texture::New(1, 1);

    // The changes build on each other, so their order matters: new pixels can only be seen once
    // their texture is on the box, and nothing can come back before it has gone. The first one
    // does nothing, because the first frame is drawn whole in any case.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"the first picture", [] {}},
        {"moved", [&] { thing.GetTransform().SetPosition({-1, -1, 3.5f}); }},
        {"turned and scaled",
         [&] {
             thing.GetTransform().SetEulerAngles({10, 20, 30});
             thing.GetTransform().SetLocalScale({0.5f, 1.5f, 0.5f});
         }},
        {"another colour", [&] { thing.Materials[0]->SetColor("_Color", Color::Green); }},
        {"a colour of its own", [&] { other.Properties.SetColor("_MainColor", Color::Blue); }},
        {"another texture", [&] { thing.Materials[0]->SetMainTexture(&drawn); }},
        {"other pixels",
         [&] {
             drawn.Pixels()[0] = {0, 128, 128, 255};
             // Hands on the pixel written in place, while the material keeps the same texture.
             drawn.Apply();
         }},
        {"no shadow", [&] { thing.CastShadows = false; }},
        {"in two corners",
         [&] {
             // Two changes far apart in a single frame, each with an old and a new place to
             // redraw.
             other.GetTransform().SetPosition({3, -1, 3});
             thing.GetTransform().SetPosition({-3, -1, 3});
         }},
        {"moved glass", [&] { sprite.GetTransform().SetPosition({0, 1, -5}); }},
        {"gone", [&] { other.Owner().SetActive(false); }},
        {"come back", [&] { other.Owner().SetActive(true); }},
    };
    for (const auto& [what, change] : changes) {
        SCOPED_TRACE(what);
        change();
        Engine::Step(0.1f);
        // Compares the pointers, not the texts; the names are bound to the array's own elements,
        // so this is true for the first entry only.
        const bool isFirst = what == changes[0].first;
        EXPECT_EQ(Drawing::Cost().Redrawn == Drawing::Redrawn::Everything, isFirst);
        const auto part = TakePicture().Pixels();
        // A frame at another size and one back at the old size force a full redraw of the same
        // scene. That is the picture which the partly drawn one has to match pixel for pixel.
        Screen::SetSize(90, 100);
        Engine::Step(0.1f);
        Screen::SetSize(100, 100);
        Engine::Step(0.1f);
        EXPECT_EQ(Drawing::Cost().Redrawn, Drawing::Redrawn::Everything);
        EXPECT_TRUE(std::ranges::equal(part, TakePicture().Pixels()));
    }
    Engine::Step(0.1f);
    // Nothing has changed since the last full frame, so this one draws nothing at all.
    EXPECT_EQ(Drawing::Cost().DrawCalls, 0);
}

}  // namespace
}  // namespace engine
