/*
 * Loads one scene off screen, moves its camera through a list of views and takes a picture of
 * each. Every view must cost more than 20 draw calls, and nothing above the Info level may be
 * logged from the loading to the last picture.
 */
#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "support/Pictures.h"
#include "support/Waiting.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

/// A walk through a room with everything that the game's homes are full of.
TEST(ShowroomTest, ShowsARoomThatOneWantsToTidy) {
    StartOptions options;
    options.Display = Display::OffScreen;
    Engine::Start(options);
    std::vector<std::string> complaints;
    Log::Message.Add([&](std::string_view text, std::string_view, LogLevel level) {
        if (level != LogLevel::Info) complaints.emplace_back(text);
    });
    auto load = Content::LoadScene("Showroom");
    ASSERT_TRUE(StepUntil([&] { return load.IsDone(); }));
    Camera* camera = Camera::Main();
    ASSERT_TRUE(camera);

    // A smaller size brings the view closer: 4 for the table, 26 for the town. The effects and the
    // town stand in the same scene, 30 and 60 units along x from its origin.
    const struct {
        const char* name;
        Vector3 place, angles;
        float size;
    } views[] = {
        {"showroom/room", {0, 2.6f, 0}, {30, -38, 0}, 12},
        {"showroom/table", {1, 1.2f, -0.9f}, {28, -24, 0}, 4},
        {"showroom/shelf", {-2.9f, 3, 3}, {14, -12, 0}, 5.4f},
        {"showroom/cabinet", {-4, 2.4f, -0.9f}, {20, -66, 0}, 4.6f},
        {"showroom/person", {-2, 3, -0.6f}, {8, -40, 0}, 5},
        {"showroom/boxes", {1.2f, 0.4f, -3.6f}, {34, -30, 0}, 4.5f},
        {"showroom/effects", {30, 1.2f, 0}, {30, -20, 0}, 9},
        {"showroom/town", {60, 1.2f, 0}, {30, -20, 0}, 26},
    };
    for (const auto& view : views) {
        camera->GetTransform().SetPosition(view.place);
        camera->GetTransform().SetEulerAngles(view.angles);
        camera->OrthographicSize = view.size;
        // One frame has to be drawn after the camera has moved, or the cost and the picture would
        // belong to the view before.
        Engine::Step(1.0f / 60);
        EXPECT_GT(Drawing::Cost().DrawCalls, 20) << view.name;
        TakePicture(view.name);
    }
    EXPECT_THAT(complaints, testing::IsEmpty());
    Engine::Stop();
}

}  // namespace
}  // namespace engine
