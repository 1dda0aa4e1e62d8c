/*
 * Runs an off-screen engine for one second and counts how often the noise texture shown to all
 * shaders changes.
 */
#include "game/core/effects/MatrixEffect.h"

#include "engine/Engine.h"

#include <gtest/gtest.h>

#include <set>

namespace game {
namespace {

TEST(MatrixEffectTest, TheNoiseChangesAFewTimesASecond) {
    engine::StartOptions options;
    options.Display = engine::Display::OffScreen;
    options.Width = options.Height = 16;
    engine::Engine::Start(options);
    engine::SceneObject::New("Rain").Add<MatrixEffect>();
    std::set<int> looks;
    for (int frame = 0; frame < 60; ++frame) {
        engine::Engine::Step(1.0f / 60);
        auto* noise =
            dynamic_cast<engine::RenderTexture*>(engine::GlobalShaderValues().GetTexture("global_white_noise"));
        ASSERT_TRUE(noise);
        const auto pixels = noise->ReadBack(100, 100, 3, 1);
        // Three neighbouring red values make one number, so frames with the same noise fall
        // together in the set. Six or seven looks in 60 frames mean a change about every tenth of
        // a second.
        looks.insert(pixels[0].r << 16 | pixels[1].r << 8 | pixels[2].r);
    }
    EXPECT_GE(looks.size(), 6u);
    EXPECT_LE(looks.size(), 7u);
    engine::Engine::Stop();
}

}  // namespace
}  // namespace game
