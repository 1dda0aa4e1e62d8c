/*
 * Runs a garden scene off screen, sets its objects in motion and takes pictures along the way. The
 * fixture starts the engine, listens to the log, and loads the scene; its destructor fails the
 * test if anything above the info level was logged. One test checks movement, dragging, batching
 * and the ragdoll by numbers, while the other mostly places effects for the pictures. Time passes
 * only when a test steps the engine, so each Wait decides how far an animation has come.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/SceneFile.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/render/Drawing.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/effects/FXManager.h"
#include "game/core/effects/VfxTyped.h"
#include "game/core/scene/Draggable.h"
#include "game/core/scene/MetaObjectsSkinSelector.h"
#include "game/core/scene/Motions.h"
#include "game/core/scene/RagdollAnimator.h"
#include "game/core/scene/RuntimeStaticBatcher.h"
#include "play/Fingers.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::Fingers;
using engine::Vector3;

/// An evening in a garden where everything moves, by itself or because somebody plays with it.
class GardenTest : public testing::Test {
protected:
    GardenTest() {
        engine::Engine::Start({.Display = engine::Display::OffScreen, .Width = 540, .Height = 960});
        // Added before the scene is read, so that complaints about loading it are caught as well.
        // The text is copied into a string, since the view may not outlive the call.
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            if (level != engine::LogLevel::Info) complaints.emplace_back(text);
        });
        engine::Drawing::DrawOnDemand();
        engine::Scenes::Add("Garden", *engine::ReadScene("Garden"));
        Wait(0.2f);
    }
    // The check comes before the engine stops, so it covers the test itself and not the shutdown.
    ~GardenTest() override {
        EXPECT_THAT(complaints, testing::IsEmpty());
        engine::Engine::Stop();
    }

    // Time runs in steps of 0.05 seconds, rounded to a whole number: 0.8 seconds are 16 steps, and
    // 0.02 seconds are none.
    static void Wait(float seconds) { engine::Engine::Steps(engine::RoundToInt(seconds * 20), 0.05f); }
    static int DrawCalls() {
        engine::Engine::Step(0.01f);
        engine::Drawing::DrawFrame();
        return engine::Drawing::Cost().DrawCalls;
    }
    // Both the object and its component must exist, as neither pointer is checked before it is
    // dereferenced.
    template <class T>
    static T& Get(const char* name) {
        return *Fingers::Find(name)->Get<T>();
    }

    std::vector<std::string> complaints;
};

TEST_F(GardenTest, PeopleAndThingsPlay) {
    EXPECT_FALSE(Fingers::Find("Yard")->Get<MetaObjectsSkinSelector>()) << "only who builds the garden needs the mark";
    Get<Rotator3D>("Pinwheel").StartRotation();
    Get<Sparkable>("ShootingStar").Sparkle();
    Get<engine::Animator>("Acrobat").Play("Cheer");
    Wait(0.8f);
    EXPECT_TRUE(Get<engine::ParticleSystem>("Acrobat/Confetti").IsAlive());
    Fingers::Picture("garden/1 cheering");

    auto& balloon = Get<Draggable>("Balloon");
    auto& hand = Get<engine::Transform>("Hand");
    // The hand follows the pointer at its own distance from the camera: its present depth is read
    // from the screen position and used again to turn the pointer's place into one in the world.
    balloon.Dragged.Add([&hand](engine::PointerData& pointer) {
        const engine::Camera& camera = *engine::Camera::Main();
        const float depth = camera.WorldToScreen(hand.Position()).z;
        hand.SetPosition(camera.ScreenToWorld(pointer.Position, depth));
        return true;
    });
    const Vector3 before = balloon.GetTransform().Position();
    const engine::Vector2 finger = Fingers::PlaceOf(balloon.Owner()) + engine::Vector2{0, 40};
    Fingers::Drag(finger, finger + engine::Vector2{-120, 150});
    EXPECT_GT(engine::Distance(balloon.GetTransform().Position(), before), 2);

    const int drawCalls = DrawCalls();
    Get<RuntimeStaticBatcher>("WholeYard").Batch();
    // Batching has to save at least five draw calls: from 30, at most 25 may be left.
    EXPECT_LT(DrawCalls(), drawCalls - 4);
    auto& acrobat = Get<RagdollAnimator>("Acrobat");
    acrobat.EnableRagdoll({2, 0, 0.5f});
    Wait(3);
    EXPECT_LT(Get<engine::Transform>("Acrobat/Hips/Spine/Head").Position().y, 2);
    Fingers::Picture("garden/2 fallen");
    acrobat.BlendToAnimator();
    Wait(0.25f);
    Fingers::Picture("garden/3 getting up");
    // Together with the quarter second before the picture, the blend has had 15 steps, or 0.75
    // seconds, to bring the head from below 2 to above 4.
    Wait(0.5f);
    EXPECT_GT(Get<engine::Transform>("Acrobat/Hips/Spine/Head").Position().y, 4);

    Get<engine::Camera>("MapCamera").SetEnabled(true);
    Wait(0.1f);
    Fingers::Picture("garden/4 where one can walk");
}

TEST_F(GardenTest, EffectsOfTheWholeGame) {
    Fingers::Find("Acrobat")->SetActive(false);
    auto& fx = Get<FXManager>("FXManager");
    int number = 0;
    for (FXType type : {FXType::Poof, FXType::Box_Unpack, FXType::Premiumbox_Unpack, FXType::Furniture_Box_Unpack,
                        FXType::Stars_Surface, FXType::Big_Poof}) {
        // Three effects to a row: number 4 falls in column 1 of row 1, at x = -0.4 and y = 4.6.
        // The row relies on the integer division happening before the cast.
        const Vector3 place{-3.2f + static_cast<float>(number % 3) * 2.8f, 1.2f + static_cast<float>(number / 3) * 3.4f,
                            -3};
        EXPECT_TRUE(fx.PlayEffect(place, type));
        ++number;
    }
    VfxTyped::CreateExplosion({-2, 8.5f, -3});
    VfxTyped::CreateMagicalVFX({2, 8.5f, -3});
    auto& emojis = Get<EmojiManager>("EmojiManager");
    for (int i = 0; i < 6; ++i) {
        // Even numbers get a sad emoji and odd ones a good one, spread from x = -4.5 to 4.5.
        engine::SpriteRenderer& emoji = i % 2 ? emojis.GetGoodEmoji() : emojis.GetSadEmoji();
        emoji.GetTransform().SetPosition({-4.5f + static_cast<float>(i) * 1.8f, 10.5f, 0});
    }
    Wait(0.2f);
    Fingers::Picture("garden/5 effects");

    engine::Camera& camera = *engine::Camera::Main();
    camera.GetTransform().SetPosition(Get<engine::Transform>("Arcade").Position() + Vector3{0, 2.4f, 0});
    camera.OrthographicSize = 3.2f;
    Wait(0.1f);
    Fingers::Picture("garden/6 letters");
}

}  // namespace
}  // namespace game
