/*
 * Starts the engine anew for each of three screen sizes, builds the gallery scene, checks that its
 * graphics stay on the screen and takes a picture. Warnings and errors from all rounds gather in
 * one list, which must be empty at the end.
 */
#include "engine/assets/SceneFile.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "play/Fingers.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

/// Everything of which screens are made, in one scene. Look at the pictures: no test can tell whether they are
/// beautiful.
TEST(GalleryTest, ShowsAllPartsOnAllScreens) {
    std::vector<std::string> faults;
    const std::pair<int, int> screens[] = {{1080, 1920}, {1080, 2400}, {1536, 2048}};
    for (auto [width, height] : screens) {
        Engine::Start({.Display = Display::OffScreen, .Width = width, .Height = height});
        Log::Message.Add([&faults](std::string_view text, std::string_view, LogLevel level) {
            if (level != LogLevel::Info) faults.emplace_back(text);
        });
        Scenes::Add("Gallery", *ReadScene("Gallery"));
        Engine::Steps(3);

        const Canvas* canvas = FindFirst<Canvas>();
        ASSERT_TRUE(canvas);
        const Rect screen = canvas->PixelRect();
        for (const Graphic* graphic : canvas->Owner().AllBelow<Graphic>()) {
            // Graphics with these names may reach beyond the edge of the screen.
            if (graphic->Name() == "Wall" || graphic->Name() == "Shadow") continue;
            for (const Vector3& corner : graphic->Rect().WorldCorners())
                EXPECT_TRUE(screen.Contains(corner.XY())) << graphic->Owner().Path();
        }
        // The size in the name keeps the three pictures apart.
        Fingers::Picture("Gallery " + std::to_string(width) + "x" + std::to_string(height));
        Engine::Stop();
    }
    // Comparing whole lists makes a failure print the messages themselves.
    EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
}  // namespace engine
