/*
 * Loads whole scenes at given screen sizes and checks their layout and their answer to a finger.
 * Open starts the engine and loads a scene, the test inspects or touches it, and TearDown fails
 * the test for anything logged above plain information, then stops the engine. Pictures are left
 * for a person to judge.
 */
#include "engine/assets/SceneFile.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/ScrollView.h"
#include "play/Fingers.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

/// Everything of which screens are made. Look at the pictures: no test can tell whether they are beautiful.
class UiKitTest : public testing::Test {
protected:
    void Open(const char* scene, int width, int height) {
        Engine::Start({.Display = Display::OffScreen, .Width = width, .Height = height});
        // Listens before the scene is read, so that problems while reading it are caught too.
        Log::Message.Add([this](std::string_view text, std::string_view, LogLevel level) {
            if (level != LogLevel::Info) faults.emplace_back(text);
        });
        Scenes::Add(scene, *ReadScene(scene));
        Engine::Steps(3);
    }
    void TearDown() override {
        // Compared with an empty list instead of counted, so that a failure prints the messages
        // themselves.
        EXPECT_EQ(faults, std::vector<std::string>());
        Engine::Stop();
    }

    std::vector<std::string> faults;
};

TEST_F(UiKitTest, AllPartsFitOnAllScreens) {
    const std::pair<int, int> screens[] = {{1080, 1920}, {1080, 2400}, {1536, 2048}};
    for (auto [width, height] : screens) {
        Open("UiKit", width, height);
        const Canvas* canvas = FindFirst<Canvas>();
        ASSERT_TRUE(canvas);
        for (const Graphic* graphic : canvas->Owner().AllBelow<Graphic>()) {
            // These two may reach beyond the edges of the screen; every other graphic must keep
            // all its corners inside.
            if (graphic->Name() == "Wall" || graphic->Name() == "Shadow") continue;
            for (const Vector3& corner : graphic->Rect().WorldCorners())
                EXPECT_TRUE(canvas->PixelRect().Contains(corner.XY())) << graphic->Owner().Path();
        }
        Fingers::Picture("UiKit " + std::to_string(width) + "x" + std::to_string(height));
    }
}

TEST_F(UiKitTest, ListsScrollAndOpenUnderAFinger) {
    Open("UiKitLists", 1080, 1920);
    const auto* list = FindFirst<ScrollView>();
    ASSERT_TRUE(list);
    EXPECT_EQ(list->NormalizedPosition().y, 1);
    // The list starts at 1. Moving the finger 300 pixels, from y 700 to 1000, has to bring it
    // below 0.9, so a tiny shift is not enough.
    Fingers::Drag({500, 700}, {500, 1000});
    EXPECT_LT(list->NormalizedPosition().y, 0.9f);
    const auto* dropdown = FindFirst<Dropdown>();
    Fingers::Tap(dropdown->Owner());
    // Stops the test here, because the entry tapped below is looked up without a check and exists
    // only in an open list.
    ASSERT_TRUE(dropdown->IsOpen());
    Fingers::Wait(0.1f);
    Fingers::Picture("UiKit lists");
    Fingers::Tap(*Fingers::Find("Language/List/Item"));
    EXPECT_EQ(dropdown->Value(), 0);
}

}  // namespace
}  // namespace engine
