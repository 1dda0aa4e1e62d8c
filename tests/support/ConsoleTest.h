/*
 * Drives a developer console through simulated touches and keys, with pages that the test
 * supplies. Init stores the builder in the console before initializing it, and Open shows it; both
 * then step the engine so that the change takes effect. The free functions work on the open
 * console: TapLabel looks up a text, finds the object that handles its clicks and hands it to
 * TapControl, which scrolls if needed. They share the one running engine and its input devices, so
 * every press is released before the function returns.
 */
#pragma once

#include "devconsole/core/DevConsole.h"
#include "devconsole/core/dashboard/ConsoleDashboard.h"
#include "devconsole/pages/ConsolePage.h"
#include "devconsole/widgets/Widgets.h"
#include "engine/input/Devices.h"
#include "engine/input/EventSystem.h"
#include "engine/ui/controls/ScrollView.h"
#include "play/Fingers.h"
#include "support/ProgramTest.h"

#include <functional>
#include <memory>
#include <string>

namespace devconsole {

/// A console whose pages a test builds.
class TestConsole final : public DevConsole {
public:
    // Does nothing by default, since calling an empty std::function would throw.
    std::function<void(IDevConsoleDesigner&)> Build = [](IDevConsoleDesigner&) {};

protected:
    void OnInitialize(IDevConsoleDesigner& designer) override { Build(designer); }
};

/// The visible label with that text that is painted last, or null.
inline engine::Text* FindLabel(const std::string& text) {
    const auto labels = engine::Fingers::Find("DevConsole")->AllBelow<engine::Text>();
    for (auto label = labels.rbegin(); label != labels.rend(); ++label) {
        // The label's left end must lie from 0 up to 1080. A label at 100 with a width of 240
        // starts at -20 and is passed over, even when its text matches.
        const float x = engine::Fingers::PlaceOf((*label)->Owner()).x - (*label)->Rect().Width() / 2;
        if ((*label)->Value() == text && x >= 0 && x < 1080) return *label;
    }
    return nullptr;
}

/// Scrolls a control into view and taps it.
inline void TapControl(const engine::SceneObject& control) {
    if (auto* scroll = control.InParents<engine::ScrollView>(); scroll && scroll->IsVertical())
        for (int tenths = 10; tenths >= 0; --tenths) {
            // The test comes before the scrolling, so a control that can already be hit stays
            // where it is. Otherwise the list moves from 1.0 down to 0.0 in tenths until a hit
            // lands on the control or on something below it.
            const auto* hit = engine::EventSystem::HitAt(engine::Fingers::PlaceOf(control)).Object;
            if (hit && (hit == &control || hit->GetTransform().IsBelow(control.GetTransform()))) break;
            scroll->SetNormalizedPosition({0, static_cast<float>(tenths) / 10});
            // The new position needs a step to take effect before the next hit test.
            engine::Engine::Steps(1);
        }
    engine::Fingers::Tap(control);
}

/// Taps the control that carries a text.
inline void TapLabel(const std::string& text) {
    const engine::Text* label = FindLabel(text);
    ASSERT_TRUE(label) << text;
    // The text is only part of what is tapped: the click belongs to the object that handles it.
    const engine::SceneObject* control = engine::Pointer::HandlerOf(&label->Owner(), engine::Pointer::Kind::Click);
    ASSERT_TRUE(control) << text;
    TapControl(*control);
}

// The modifier goes down before the key and up after it, so that it is held for the whole press; 0
// means no modifier.
inline void PressKey(int key, int modifier = 0) {
    if (modifier) engine::DeviceInput::PressKey(modifier, true);
    engine::DeviceInput::PressKey(key, true);
    engine::Fingers::Wait(0.1f);
    engine::DeviceInput::PressKey(key, false);
    if (modifier) engine::DeviceInput::PressKey(modifier, false);
    engine::Fingers::Wait(0.05f);
}

inline void TapWithThreeFingers() {
    // The fingers land at x = 300, 500 and 700 with no wait between them, so that they count as
    // one gesture.
    for (int finger = 0; finger < 3; ++finger) engine::DeviceInput::BeginTouch(finger, {300.0f + 200 * finger, 900});
    engine::Fingers::Wait(0.05f);
    for (int finger = 0; finger < 3; ++finger) engine::DeviceInput::EndTouch(finger, {300.0f + 200 * finger, 900});
    engine::Fingers::Wait(0.05f);
}

/// One character in each frame.
inline void Type(std::string_view text) {
    // A step after each character keeps them from arriving together.
    for (char character : text) {
        engine::DeviceInput::TypeText({character});
        engine::Engine::Steps(1);
    }
}

/// Runs a console without the game.
class ConsoleTest : public ProgramTest {
protected:
    using Fingers = engine::Fingers;

    // The config is handed over here, so a test that needs other settings changes it before this
    // call.
    void Init(std::function<void(IDevConsoleDesigner&)> build) {
        console = std::make_unique<TestConsole>();
        console->Build = std::move(build);
        console->Init(config);
        engine::Engine::Steps(1);
    }
    void Open() {
        console->Open();
        engine::Engine::Steps(2);
    }
    /// Opens a console with a single window.
    void OpenWindow(const std::function<void(ConsoleWindow&)>& fill) {
        Init([&](IDevConsoleDesigner& designer) { fill(AddPage(designer, "Widgets", true).AddWindow("Window")); });
        Open();
    }
    static void Tap(const IConsoleElement& widget) { Fingers::Tap(widget.RectTransform().Owner()); }

    DevConsoleConfig config;
    // Destroyed before the base class's destructor stops the engine, and before the config
    // declared above it.
    std::unique_ptr<TestConsole> console;
};

}  // namespace devconsole
