/*
 * Saves pictures of the running game from a routine on an object that outlives scene changes.
 * Record waits until a frame is due, remembering the latest touch on the way, then takes the
 * picture at the end of the frame and draws the finger into it. FrameInterval sets the pace from
 * the time since that touch.
 */
#include "play/docs/ScreenRecorder.h"

#include "engine/data/Files.h"
#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "support/Pictures.h"

#include <filesystem>
#include <optional>

namespace game {
namespace {

/// A translucent white disc with a dark rim.
void DrawFinger(engine::Texture& picture, engine::Vector2 center) {
    // The size follows the picture: at a width of 540 the radius is 21.6 pixels, and the rim
    // begins at about 18.
    const float radius = static_cast<float>(picture.Width()) * 0.04f;
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            const float distance = Distance(center, {static_cast<float>(x), static_cast<float>(y)});
            if (distance > radius) continue;
            const engine::Color ink =
                distance > radius * 0.84f ? engine::Color{0.25f, 0.2f, 0.25f} : engine::Color{1, 1, 1};
            engine::Color32& pixel = picture.Pixels()[y * picture.Width() + x];
            pixel = Lerp(pixel.ToColor(), ink, 0.65f);
        }
    }
}

void SaveFrame(const std::string& folder, int number, std::optional<engine::Vector2> finger) {
    engine::Texture& picture = TakePicture();
    if (finger) DrawFinger(picture, *finger);
    // From 1000, so that the names sort in order.
    engine::Files::WriteAll(folder + "/" + std::to_string(1000 + number) + ".png", picture.ToPng());
}

}  // namespace

ScreenRecorder& ScreenRecorder::RecordInto(const std::string& folder) {
    // Old frames go first, since a shorter recording would leave the tail of a longer one behind.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    engine::SceneObject& object = engine::SceneObject::New("ScreenRecorder");
    engine::Scenes::Persist(object);
    auto& recorder = object.Add<ScreenRecorder>();
    StartRoutine(&recorder, recorder.Record(std::filesystem::absolute(folder)));
    return recorder;
}

float ScreenRecorder::FrameInterval(float secondsSinceTouch) const {
    // Exactly zero means that a finger was down in the current frame.
    if (secondsSinceTouch == 0) return 0.11f;
    const bool isPause = secondsSinceTouch > 0.5f;
    return isPause && ShortensPauses ? 0.6f : 0.22f;
}

engine::Routine ScreenRecorder::Record(std::string folder) {
    float lastTouch = engine::Time::UnscaledNow();
    for (int number = 0;; ++number) {
        // A tap that begins and ends between two recorded frames is shown in the second.
        std::optional<engine::Vector2> finger;
        const float start = engine::Time::UnscaledNow();
        // Worked out anew each frame, so a touch 0.3 seconds into a pause makes the picture due at
        // once instead of at 0.6.
        const auto isDue = [&] {
            const float now = engine::Time::UnscaledNow();
            return now - start >= FrameInterval(now - lastTouch);
        };
        while (!isDue()) {
            co_yield engine::NextFrame{};
            for (const engine::Touch& touch : engine::Touches::All()) {
                // Kept after the finger lifts, until the picture is saved; with several fingers
                // the last one listed is drawn.
                finger = touch.Position;
                lastTouch = engine::Time::UnscaledNow();
            }
        }
        // The picture is taken once the frame has been drawn.
        co_yield engine::EndOfFrame{};
        SaveFrame(folder, number, finger);
    }
}

REGISTER_TYPE(ScreenRecorder)

}  // namespace game
