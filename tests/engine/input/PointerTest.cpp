/*
 * Tests how fingers and the mouse become pointer events on interface objects. Small handler
 * components write what they receive into one shared list, and the tests lay out rectangles, feed
 * DeviceInput, step the engine and compare the list. The first test asks EventSystem directly
 * which object lies under a point; the others follow presses, clicks, drags and interruptions from
 * there to the handler that should hear them.
 */
#include "engine/input/Pointer.h"

#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/input/InputActions.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/UiTest.h"

#include <gmock/gmock.h>

#include <functional>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shared by the handlers, which know nothing of the fixture. SetUp empties it, so nothing left
// over from one test reaches the next.
std::vector<std::string> heard;

// The star marks a pointer that counts as dragged at that moment, so "up*" is a release after a
// drag and "up" a plain one.
void Hear(const Component& component, const char* what, const PointerData& pointer) {
    heard.push_back(component.Name() + " " + what + (pointer.Dragged ? "*" : ""));
}

// Keeps the click count of the latest click only, which is enough to tell a single click from a
// double one.
class Presser : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    void OnPointerDown(PointerData& pointer) override { Hear(*this, "down", pointer); }
    void OnPointerUp(PointerData& pointer) override { Hear(*this, "up", pointer); }
    void OnPointerClick(PointerData& pointer) override {
        Hear(*this, "click", pointer);
        Clicks = pointer.ClickCount;
    }
    int Clicks = 0;
};
// Hears the four stages of a drag. Last is a copy, so a test can look at the position and movement
// after the event has passed; only OnDrag and OnEndDrag fill it.
class Dragger : public Component, public IPotentialDrag, public IBeginDrag, public IDrag, public IEndDrag {
public:
    void OnPotentialDrag(PointerData& pointer) override { Hear(*this, "may drag", pointer); }
    void OnBeginDrag(PointerData& pointer) override { Hear(*this, "begin", pointer); }
    void OnDrag(PointerData& pointer) override {
        Hear(*this, "drag", pointer);
        Last = pointer;
    }
    void OnEndDrag(PointerData& pointer) override {
        Hear(*this, "end", pointer);
        Last = pointer;
    }
    PointerData Last;
};
REGISTER_TYPE(Presser)
REGISTER_TYPE(Dragger)

class PointerTest : public UiTest {
protected:
    void SetUp() override {
        UiTest::SetUp();
        heard.clear();
    }
    // A box with an image on it. The image is what a touch can hit: in the first test the bare
    // group covers a point too, and the touch goes to what lies behind it.
    RectTransform& Area(std::string name, float x, float y, float width, float height,
                        RectTransform* parent = nullptr) {
        RectTransform& rect = Box(std::move(name), x, y, width, height, parent);
        rect.Owner().Add<Image>();
        return rect;
    }
    // Gives an empty name when nothing is hit, so a miss can be compared like any other result.
    static std::string NameAt(Vector2 point) {
        const EventSystem::Hit hit = EventSystem::HitAt(point);
        return hit ? hit.Object->Name() : "";
    }
    static std::vector<std::string> HeardNow() {
        Engine::Step(0.02f);
        return std::exchange(heard, {});
    }
};

// The image front covers 100 to 400 both ways, reaching out of its group, which ends at 300. So
// (150, 150) lies in all three rectangles, while (350, 350) lies in front and behind but outside
// the group.
TEST_F(PointerTest, TheLastPaintedTakesTheTouchUnlessSomethingForbidsIt) {
    RectTransform& behind = Area("behind", 0, 0, 500, 500);
    RectTransform& group = Box("group", 0, 0, 300, 300);
    RectTransform& front = Area("front", 100, 100, 300, 300, &group);
    Image& image = *front.Owner().Get<Image>();
    auto& canvasGroup = group.Owner().Add<CanvasGroup>();
    auto& mask = group.Owner().Add<Mask>();
    mask.SetEnabled(false);

    EXPECT_EQ(NameAt({150, 150}), "front");
    EXPECT_EQ(NameAt({50, 50}), "behind");
    EXPECT_EQ(NameAt({600, 600}), "");
    // Each case names who takes the touch while its change is on; calling it with false undoes the
    // change. Being invisible or not interactable does not let a touch through: front still takes
    // it and shields what is behind.
    const std::pair<const char*, std::function<void(bool)>> cases[] = {
        {"front", [&](bool on) { image.SetAlpha(on ? 0 : 1); }},
        {"front", [&](bool on) { canvasGroup.SetAlpha(on ? 0 : 1); }},
        {"front", [&](bool on) { canvasGroup.SetInteractable(!on); }},
        {"behind", [&](bool on) { canvasGroup.SetBlocksTouches(!on); }},
        {"behind", [&](bool on) { image.SetTouchable(!on); }},
        {"behind", [&](bool on) { image.SetEnabled(!on); }},
        {"behind", [&](bool on) { group.Owner().SetActive(!on); }},
        {"behind", [&](bool on) { on ? group.SetAsFirstSibling() : group.SetAsLastSibling(); }},
        {"behind", [&](bool on) { front.SetParent(on ? nullptr : &group); }},
    };
    // The second check in each round proves that the change was fully undone, so no case can lean
    // on the one before. The index is printed because several cases share a name.
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        cases[i].second(true);
        EXPECT_EQ(NameAt({150, 150}), cases[i].first) << i;
        cases[i].second(false);
        EXPECT_EQ(NameAt({150, 150}), "front") << i;
    }
    // Children may be touched outside their parent's rectangle until a mask is switched on, which
    // cuts them off at its edge.
    EXPECT_EQ(NameAt({350, 350}), "front");
    mask.SetEnabled(true);
    EXPECT_EQ(NameAt({350, 350}), "behind");
    canvas->Get<CanvasRaycaster>()->SetEnabled(false);
    EXPECT_EQ(NameAt({50, 50}), "");
    behind.Owner().SetActive(false);
}

// The label on top has no handler, so its touches climb to the button. Both handlers there are
// told, one after the other, and the climb stops: the panel hears nothing.
TEST_F(PointerTest, ATapGoesUpToTheNearestHandlerOnly) {
    RectTransform& panel = Area("panel", 0, 0, 500, 500);
    RectTransform& button = Area("button", 100, 100, 100, 100, &panel);
    RectTransform& label = Area("label", 0, 0, 100, 100, &button);
    auto& first = button.Owner().Add<Presser>();
    button.Owner().Add<Presser>();
    panel.Owner().Add<Presser>();
    // Makes sure the label really covers the button's corner, or the touches below would not start
    // from the label.
    ASSERT_EQ(label.WorldCorners()[0], Vector3(100, 100, 0));

    DeviceInput::BeginTouch(5, {150, 150});
    EXPECT_THAT(HeardNow(), ElementsAre("button down", "button down"));
    DeviceInput::EndTouch(5, {150, 150});
    EXPECT_THAT(HeardNow(), ElementsAre("button up", "button up", "button click", "button click"));
    EXPECT_EQ(first.Clicks, 1);

    // All of it in one frame, by mouse, and again so soon that it counts as a second click.
    DeviceInput::MoveMouse({150, 150});
    DeviceInput::PressMouse(true);
    DeviceInput::PressMouse(false);
    // Down, up and click for each of the two handlers. The click counts as the second although the
    // first came from a finger.
    EXPECT_EQ(HeardNow().size(), 6u);
    EXPECT_EQ(first.Clicks, 2);

    // The panel was pressed, so it also gets the release, but a click needs press and release to
    // lead to the same object. The button hears nothing.
    DeviceInput::BeginTouch(5, {20, 20});
    DeviceInput::EndTouch(5, {150, 150});  // slid onto the button
    EXPECT_THAT(HeardNow(), ElementsAre("panel down", "panel up"));
}

TEST_F(PointerTest, DragsBelongToTheNearestDragHandler) {
    RectTransform& list = Area("list", 0, 0, 500, 500);
    auto& dragger = list.Owner().Add<Dragger>();
    Area("button", 100, 100, 100, 100, &list).Owner().Add<Presser>();

    // One touch can serve two objects: the button is pressed, while the list above it is told that
    // a drag may follow.
    DeviceInput::BeginTouch(0, {150, 150});
    EXPECT_THAT(HeardNow(), ElementsAre("button down", "list may drag"));
    // The way is measured from where the finger went down. 10 is not enough to start a drag; the
    // next move adds only 5, but makes 15 in all, which is.
    DeviceInput::MoveTouch(0, {160, 150});
    EXPECT_THAT(HeardNow(), IsEmpty());
    DeviceInput::MoveTouch(0, {165, 150});
    EXPECT_THAT(HeardNow(), ElementsAre("list begin*", "list drag*"));
    EXPECT_THAT(HeardNow(), IsEmpty());
    // Two moves within one step are joined into one drag event. Its movement is the sum since the
    // last one, 175 - 165 = 10.
    DeviceInput::MoveTouch(0, {170, 150});
    DeviceInput::MoveTouch(0, {175, 150});
    EXPECT_THAT(HeardNow(), ElementsAre("list drag*"));
    EXPECT_EQ(dragger.Last.Delta, Vector2(10, 0));
    // The release reaches the pressed button before the list hears the end. The last position
    // comes with the end, without another drag event.
    DeviceInput::EndTouch(0, {180, 150});
    EXPECT_THAT(HeardNow(), ElementsAre("button up*", "list end*"));
    EXPECT_EQ(dragger.Last.Position, Vector2(180, 150));

    // What is dragged itself may be clicked, and can refuse.
    list.Owner().Add<Presser>();
    // This point is beside the button, so the list is now both what is pressed and what is
    // dragged.
    DeviceInput::BeginTouch(0, {20, 20});
    Engine::Step(0.02f);
    DeviceInput::MoveTouch(0, {60, 20});
    Engine::Step(0.02f);
    heard.clear();
    DeviceInput::EndTouch(0, {60, 20});
    // The click still comes, marked as dragged, and a handler that wants no click after a drag has
    // to look at that mark.
    EXPECT_THAT(HeardNow(), ElementsAre("list up*", "list click*", "list end*"));
}

TEST_F(PointerTest, AnInterruptedTouchEndsWithoutAClick) {
    RectTransform& list = Area("list", 0, 0, 500, 500);
    list.Owner().Add<Dragger>();
    list.Owner().Add<Presser>();
    auto* events = EventSystem::Current();
    // Four ways to lose a finger that is in the middle of a drag. Each must finish the drag in the
    // same way, so that no handler stays pressed or dragging.
    const std::function<void()> interruptions[] = {
        [] { DeviceInput::CancelTouch(0); },
        [events] { events->Pointing().Disable(); },
        [events] { events->SetEnabled(false); },
        [events] {
            for (const auto& action : InputAction::AllEnabled()) action->Disable();
            events->Pointing().Enable();  // the finger is still there, and begins nothing
        },
    };
    for (const auto& interrupt : interruptions) {
        // The earlier rounds leave the action or the whole event system disabled, so both are
        // switched on again first.
        events->SetEnabled(true);
        events->Pointing().Enable();
        DeviceInput::BeginTouch(0, {50, 50});
        Engine::Step(0.02f);
        // 40 is far enough to start the drag. The events up to here are thrown away, leaving only
        // what the interruption causes.
        DeviceInput::MoveTouch(0, {90, 50});
        Engine::Step(0.02f);
        heard.clear();
        interrupt();
        // A normal release here would also have brought a click, as the list is both pressed and
        // dragged. An interruption leaves it out.
        EXPECT_THAT(HeardNow(), ElementsAre("list up*", "list end*"));
        // The rest of the finger's way belongs to a touch that is already finished and must not
        // start anything new.
        DeviceInput::MoveTouch(0, {150, 50});
        DeviceInput::EndTouch(0, {150, 50});
        EXPECT_THAT(HeardNow(), IsEmpty());
    }
}

TEST_F(PointerTest, EachFingerIsAPointerOfItsOwn) {
    Area("a", 0, 0, 100, 100).Owner().Add<Presser>();
    Area("b", 200, 0, 100, 100).Owner().Add<Presser>();
    // The presses overlap, and the events keep the order of the input, so the first finger
    // completes its click while the second is still down.
    DeviceInput::BeginTouch(7, {50, 50});
    DeviceInput::BeginTouch(3, {250, 50});
    DeviceInput::EndTouch(7, {50, 50});
    EXPECT_THAT(HeardNow(), ElementsAre("a down", "b down", "a up", "a click"));
    // This finger pressed b but lifts over a. The release goes to b, and neither gets a click.
    DeviceInput::EndTouch(3, {50, 50});
    EXPECT_THAT(HeardNow(), ElementsAre("b up"));
}

}  // namespace
}  // namespace engine
