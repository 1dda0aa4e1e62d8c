/*
 * Taps toggles and tabs and checks where things move, what is felt and which change events arrive.
 * A toggle is set up with InitWith and then tapped, while its knob takes several frames to slide
 * across. The tabs are driven both by taps and by SetSelectedIdx, because a lock treats the two
 * differently. Lists filled by the listeners record the order of events as well as their values.
 */
#include "ui/controls/ControlTest.h"

#include "engine/ui/Image.h"
#include "ui/controls/buttons/TabsControl.h"
#include "ui/controls/buttons/ZephraToggle.h"

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::Find;
using engine::MakeDescribed;
using testing::ElementsAre;
using testing::IsEmpty;

class SwitchesTest : public ControlTest {};

TEST_F(SwitchesTest, TheKnobSlidesToItsSide) {
    auto& object = MakeDescribed(R"({"rect": {"pivot": "right"}, "ZephraToggle": {"_switch": "Knob", "_back": "Track",
        "_onPosition": [30, 0], "_offPosition": [-30, 0], "_onColor": [0, 1, 0, 1], "_offColor": [1, 0, 0, 1]},
        "children": [{"name": "Track", "rect": {}, "Image": {}}, {"name": "Knob", "rect": {}, "Image": {}}]})");
    auto& toggle = Find<ZephraToggle>(object);
    auto place = [&] { return Find<engine::RectTransform>(object, "Knob").AnchoredPosition().x; };
    auto color = [&] { return Find<engine::Image>(object, "Track").Color(); };
    std::vector<bool> changes;
    toggle.Changed.Add([&](bool value) { changes.push_back(value); });

    // InitWith puts the knob and the colour in place without a frame and without feedback, yet
    // listeners are still told the value.
    toggle.InitWith(true);
    EXPECT_EQ(place(), 30);
    EXPECT_EQ(color(), engine::Color::Green);
    EXPECT_THAT(player.TakeFelt(), IsEmpty()) << "the screen is only opening";
    EXPECT_THAT(changes, ElementsAre(true));

    Tap(toggle);
    EXPECT_THAT(player.TakeFelt(), ElementsAre("sound", "other pulse"));
    Engine::Step(0.1f);
    // After 0.1 s the knob is past the middle but not there yet; after 0.5 s in all it must rest
    // at exactly -30.
    EXPECT_LT(place(), 0);
    EXPECT_GT(place(), -30);
    Engine::Steps(4, 0.1f);
    EXPECT_EQ(place(), -30);
    EXPECT_EQ(color(), engine::Color::Red);
    EXPECT_THAT(changes, ElementsAre(true, false));
}

TEST_F(SwitchesTest, OnlyTheFirstChangeIsSilent) {
    auto& toggle =
        Find<ZephraToggle>(MakeDescribed(R"({"rect": {}, "ZephraToggle": {"_switch": "Knob", "_back": "Track"},
        "children": [{"name": "Track", "rect": {}, "Image": {}}, {"name": "Knob", "rect": {}, "Image": {}}]})"));
    // Starting with false doesn't use up the silent change, so the first tap is still silent and
    // the second is felt. In the test above InitWith(true) was that first change, which is why its
    // first tap could already be heard.
    toggle.InitWith(false);
    Tap(toggle);
    EXPECT_THAT(player.TakeFelt(), IsEmpty());
    Tap(toggle);
    EXPECT_THAT(player.TakeFelt(), ElementsAre("sound", "other pulse"));
}

TEST_F(SwitchesTest, OneTabAndItsPageAreSelected) {
    auto& object = MakeDescribed(R"({"rect": {}, "TabsControl": {"_tabs": ["A", "B"], "_pages": ["PageA", "PageB"]},
        "children": [{"name": "A", "rect": {}, "TabButton": {}}, {"name": "B", "rect": {}, "TabButton": {}},
                     {"name": "PageA", "rect": {}, "TabPage": {}}, {"name": "PageB", "rect": {}, "TabPage": {}}]})");
    auto& tabs = Find<TabsControl>(object);
    std::vector<int> selected;
    tabs.SelectionChanged.Add([&](int index) { selected.push_back(index); });
    auto isOpen = [&](const char* page) { return object.GetTransform().FindChild(page)->Owner().IsActive(); };

    Tap(Find<TabButton>(object, "A"));
    // Tapping the selected tab again raises no event, so the list holds 0 once before the 1 of tab
    // B.
    Tap(Find<TabButton>(object, "A"));
    Tap(Find<TabButton>(object, "B"));
    EXPECT_FALSE(isOpen("PageA"));
    EXPECT_TRUE(isOpen("PageB"));
    // The lock stops taps but not code: the tap on A adds nothing to the list, while
    // SetSelectedIdx(0) selects A and raises 0.
    Find<TabButton>(object, "A").IsLocked = true;
    Tap(Find<TabButton>(object, "A"));
    EXPECT_THAT(selected, ElementsAre(0, 1));
    tabs.SetSelectedIdx(0);
    EXPECT_TRUE(Find<TabButton>(object, "A").IsSelected());
    EXPECT_FALSE(Find<TabButton>(object, "B").IsSelected());
    EXPECT_THAT(selected, ElementsAre(0, 1, 0));
}

}  // namespace
}  // namespace ui
