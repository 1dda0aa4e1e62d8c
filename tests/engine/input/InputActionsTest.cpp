/*
 * Runs input action sets against made-up device events. Each test feeds touches, mouse or keys
 * through DeviceInput, and the step in NotesNow lets the engine act on them. The callbacks
 * attached in SetUp turn every change of a button action into a line of text, and the tests
 * compare these lines in order. A set hears nothing until it is enabled, so the order of enabling,
 * pressing and stepping is part of what is tested.
 */
#include "engine/input/InputActions.h"

#include "engine/Engine.h"
#include "engine/core/Errors.h"
#include "engine/input/Devices.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Place and Contact each have a touch and a mouse binding, so either device drives the same
// action. Only Place carries an identifier that a test looks up. Player has no actions at all,
// which shows that an empty map can still be enabled.
constexpr std::string_view description = R"({"name": "Test", "maps": [
    {"name": "Touch", "id": "b4063cb9-a3e8-4cc2-a35f-6b82d5abfa02", "actions": [
        {"name": "Place", "type": "Value", "id": "3313513a-ab2e-43ae-91e9-0c802a799f8b"},
        {"name": "Contact", "type": "Button"}, {"name": "Space", "type": "Button"}],
     "bindings": [
        {"path": "<Touchscreen>/touch0/position", "action": "Place"}, {"path": "<Mouse>/position", "action": "Place"},
        {"path": "<Touchscreen>/touch0/press", "action": "Contact"}, {"path": "<Mouse>/leftButton", "action": "Contact"},
        {"path": "<Keyboard>/space", "action": "Space"}]},
    {"name": "Player", "actions": [], "bindings": []}]})";

class InputActionsTest : public testing::Test {
protected:
    // The engine has to run before the set is built. Value actions get no listeners, so the notes
    // hold only Contact and Space. The callbacks keep a pointer to the fixture, which therefore
    // has to outlive the set.
    void SetUp() override {
        Engine::Start({});
        set = std::make_unique<InputActionSet>(description);
        for (InputAction* action : set->Actions()) {
            if (action->Kind() == InputAction::Kind::Value) continue;
            action->Begun.Add([this](InputAction& a) { Note(a, "begun"); });
            action->Performed.Add([this](InputAction& a) { Note(a, "performed"); });
            action->Cancelled.Add([this](InputAction& a) { Note(a, "cancelled"); });
        }
    }
    // Takes things down in reverse order: the set goes while the engine is still running.
    void TearDown() override {
        set.reset();
        Engine::Stop();
    }
    // Reads Place at the moment of the callback, not after the step. A note with the right number
    // therefore proves that the position was brought up to date before the button reported. Only x
    // is written, cut to a whole number.
    void Note(const InputAction& action, const char* what) {
        const Vector2 place = set->Find("Place").Position();
        notes.push_back(action.Name() + " " + what + " at " + std::to_string(static_cast<int>(place.x)));
    }
    // Input given since the last call shows up in this one step. The exchange leaves the list
    // empty, so each expectation sees only its own frame.
    std::vector<std::string> NotesNow() {
        Engine::Step(0.02f);
        return std::exchange(notes, {});
    }

    std::unique_ptr<InputActionSet> set;
    std::vector<std::string> notes;
};

TEST_F(InputActionsTest, PressesBeginAndEndWithThePlaceAlreadyKnown) {
    DeviceInput::BeginTouch(1, {10, 0});
    EXPECT_THAT(NotesNow(), IsEmpty());  // disabled at first
    set->Enable();
    // The finger went down while the set was disabled, so no press was begun and its end cancels
    // nothing. The position still follows the finger to 20.
    DeviceInput::EndTouch(1, {20, 0});
    EXPECT_THAT(NotesNow(), IsEmpty());  // what was held before begins nothing
    EXPECT_EQ(set->Find("Place").Position(), Vector2(20, 0));

    // A touch that begins and ends between two steps is not lost. Both events are played in order,
    // each with its own position: 30 for the press, 40 for the release.
    DeviceInput::BeginTouch(1, {30, 0});
    DeviceInput::EndTouch(1, {40, 0});
    EXPECT_THAT(NotesNow(), ElementsAre("Contact begun at 30", "Contact performed at 30", "Contact cancelled at 40"));
    DeviceInput::MoveMouse({50, 0});
    DeviceInput::PressMouse(true);
    EXPECT_THAT(NotesNow(), ElementsAre("Contact begun at 50", "Contact performed at 50"));
    // The second press of a key that is already down adds nothing. Place still holds the mouse
    // position, hence 50.
    DeviceInput::PressKey(Key::Space, true);
    DeviceInput::PressKey(Key::Space, true);
    EXPECT_THAT(NotesNow(), ElementsAre("Space begun at 50", "Space performed at 50"));
}

TEST_F(InputActionsTest, WhatIsSwitchedOffWhilePressedIsCancelled) {
    set->Enable();
    InputAction& contact = set->Find("Contact");
    for (auto& interrupt : std::initializer_list<std::function<void()>>{[&] { contact.Disable(); },
                                                                        [&] { set->FindMap("Touch").Disable(); },
                                                                        [] { DeviceInput::CancelTouch(1); }}) {
        // Each round undoes what the one before switched off: the second leaves the whole map
        // disabled, and enabling only Contact afterwards does not bring back the rest.
        set->Enable();
        DeviceInput::BeginTouch(1, {10, 0});
        // Two notes, begun and performed. The press is now held, so the interruption has something
        // to cancel.
        EXPECT_EQ(NotesNow().size(), 2u);
        interrupt();
        EXPECT_THAT(NotesNow(), ElementsAre("Contact cancelled at 10"));
        // In the first two rounds the finger is still down when Contact comes back. A press held
        // from before must not begin again, so the release that follows is silent too.
        contact.Enable();
        DeviceInput::EndTouch(1, {10, 0});
        EXPECT_THAT(NotesNow(), IsEmpty());
    }
}

TEST_F(InputActionsTest, SetsAreIndependentAndFoundByNameOrIdentifier) {
    InputActionSet other(description);
    other.Enable();
    EXPECT_FALSE(set->Find("Contact").IsEnabled());
    // The list covers all sets together. These are the three actions of the other set, as the
    // fixture's own set is still disabled.
    EXPECT_EQ(InputAction::AllEnabled().size(), 3u);
    EXPECT_EQ(&other.Find("3313513a-ab2e-43ae-91e9-0c802a799f8b"), &other.Find("Place"));
    EXPECT_THROW(other.Find("Jump"), KeyNotFound);
    EXPECT_THROW(other.FindMap("Jump"), KeyNotFound);
    // Both sets have an action called Place, so the answer depends on the object itself and not on
    // its name.
    EXPECT_FALSE(set->Contains(other.Find("Place")));
    set->FindMap("Player").Enable();
    EXPECT_TRUE(set->FindMap("Player").IsEnabled());
    // The constructor is what throws, so no half-built set is left behind for a caller to use.
    EXPECT_THROW(InputActionSet(R"({"maps": [{"name": "M", "actions": [{"name": "A"}],
        "bindings": [{"action": "A", "path": "<Wheel>/turn"}]}]})"),
                 FormatError);
}

TEST_F(InputActionsTest, ASetCanHearSomeDevicesOnly) {
    set->Enable();
    // The cases build on each other. The first leaves out the touch screen, so only the mouse
    // contact counts. The second adds a mask on top that shuts out the mouse as well. The third
    // lifts both, and both contacts are heard.
    const std::pair<std::function<void()>, std::size_t> cases[] = {
        {[this] { set->SetDevices({"Keyboard", "Mouse"}); }, 1},
        {[this] { set->SetBindingMask("<Keyboard>"); }, 0},
        {[this] { set->SetDevices({}), set->SetBindingMask(""); }, 2},
    };
    for (const auto& [restrict, contacts] : cases) {
        restrict();
        DeviceInput::BeginTouch(1, {10, 0});
        DeviceInput::EndTouch(1, {10, 0});
        DeviceInput::PressMouse(true);
        DeviceInput::PressMouse(false);
        // Each contact heard gives begun, performed and cancelled, so the rounds expect 3, 0 and 6
        // notes.
        EXPECT_EQ(NotesNow().size(), contacts * 3);
    }
}

TEST_F(InputActionsTest, AThirdFingerTapsOnlyWhenShortAndStill) {
    InputAction tap("Tap", "<Touchscreen>/touch2/tap");
    tap.Enable();
    int taps = 0;
    tap.Performed.Add([&taps](InputAction&) { ++taps; });
    // The last number is the running total, not the taps of that round. Held for 0.11 s and moved
    // by 5, the touch counts; 0.31 s is too long and 30 is too far, so the total stays 1; the last
    // one is short and still and makes it 2.
    struct {
        float seconds;
        Vector2 end;
        int taps;
    } const cases[] = {{0.1f, {205, 0}, 1}, {0.3f, {200, 0}, 1}, {0.1f, {230, 0}, 1}, {0.05f, {200, 0}, 2}};
    // These two fingers stay down for the whole test, which makes the next one touch2.
    for (int finger = 0; finger < 2; ++finger)
        DeviceInput::BeginTouch(finger, {100.0f * static_cast<float>(finger), 0});
    for (const auto& c : cases) {
        DeviceInput::BeginTouch(2, {200, 0});
        // The first short step lets the touch begin, so that the seconds under test pass while it
        // is already held.
        Engine::Step(0.01f);
        Engine::Step(c.seconds);
        DeviceInput::EndTouch(2, c.end);
        Engine::Step(0.01f);
        EXPECT_EQ(taps, c.taps);
    }
}

TEST_F(InputActionsTest, TouchesStayListedThroughTheFrameInWhichTheyEnd) {
    struct Seen {
        TouchPhase phase;
        float x;
    };
    std::vector<Seen> seen;
    // Declared after the list that its callback fills, so it is destroyed first. It also goes
    // before TearDown stops the engine.
    InputAction contact("Contact", "<Touchscreen>/touch0/press");
    contact.Enable();
    // Runs inside the step that handles the release. The touch must still be listed then, with its
    // last phase and place, although the list is empty once the step is over.
    contact.Cancelled.Add(
        [&](InputAction&) { seen.push_back({Touches::All()[0].Phase, Touches::All()[0].Position.x}); });
    // The binding says touch0 although the finger's number is 9: touches are counted by their
    // place among those held, not by number.
    DeviceInput::BeginTouch(9, {10, 0});
    Engine::Step(0.02f);
    ASSERT_EQ(Touches::All().size(), 1u);
    EXPECT_EQ(Touches::All()[0].Phase, TouchPhase::Began);
    DeviceInput::MoveTouch(9, {20, 0});
    Engine::Step(0.02f);
    EXPECT_EQ(Touches::All()[0].Phase, TouchPhase::Moved);
    // A step without any new event turns Moved into Stationary.
    Engine::Step(0.02f);
    EXPECT_EQ(Touches::All()[0].Phase, TouchPhase::Stationary);
    DeviceInput::EndTouch(9, {30, 0});
    Engine::Step(0.02f);
    ASSERT_EQ(seen.size(), 1u);
    EXPECT_EQ(seen[0].phase, TouchPhase::Ended);
    EXPECT_EQ(seen[0].x, 30);
    EXPECT_TRUE(Touches::All().empty());
}

}  // namespace
}  // namespace engine
