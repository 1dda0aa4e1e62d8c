/*
 * Adds the small test scenes to the content and starts one of them as the game's only main level,
 * with helpers that find objects by path and tap them in the room.
 */
#pragma once

#include "play/hud/ScreenTest.h"

namespace game {

/// Plays the small levels in `scenes/`.
class LessonTest : public ScreenTest {
protected:
    // The restart comes last, so that the engine starts with the scenes already copied in.
    LessonTest() {
        CopyContent();
        std::filesystem::copy("tests/play/hud/scenes", content + "/scenes/levels");
        Restart();
    }
    // The extra texts are pasted into open JSON objects, so each must begin with a comma, as in `,
    // "FreeHintsUsed": 1`.
    void Play(const std::string& level, const std::string& moreSettings = "", const std::string& moreSave = "") {
        StartGame(R"({ "_mainLevels": [{ "_id": ")" + level + R"(" }])" + moreSettings + "}",
                  (R"({ "LevelName": ")" + level + '"' + moreSave + "}").c_str());
        Save().Set(Currency::Tickets, 0, "test");
        engine::Fingers::Wait(3);
    }
    template <class T>
    static T& The(std::string_view path) {
        return *engine::Ref<engine::SceneObject>(engine::Fingers::Find(path))->Get<T>();
    }
    /// Taps a little above the object's base, and waits for what follows.
    static void TapInRoom(std::string_view path, float height, float seconds = 1.5f) {
        const engine::Vector3 point = The<engine::Transform>(path).Position() + engine::Vector3::Up * height;
        engine::Fingers::Tap(engine::Camera::Main()->WorldToScreen(point).XY());
        engine::Fingers::Wait(seconds);
    }
};

}  // namespace game
