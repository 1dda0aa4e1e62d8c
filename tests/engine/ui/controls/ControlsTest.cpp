/*
 * Works buttons, toggles, sliders, scroll views, dropdowns and text inputs with simulated fingers,
 * wheel and keys, then checks their values and what they report. Controls stand on the canvas of
 * 1000 x 1000, so the numbers given for their areas are also the places to touch. Handlers collect
 * reported changes in local lists, which shows both the order of reports and that repeated values
 * cause none. Time passes through the finger helpers and engine steps, so movement and typed text
 * are checked after one of these.
 */
#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/input/WheelTouches.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Scrollbar.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/TextInput.h"
#include "engine/ui/controls/Toggle.h"
#include "play/Fingers.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ControlsTest : public UiTest {
protected:
    // Puts the image on the object before the control, so it is already there when the control is
    // added.
    template <class T>
    T& Control(float x, float y, float width, float height) {
        RectTransform& rect = Box("control", x, y, width, height);
        rect.Owner().Add<Image>();
        return rect.Owner().Add<T>();
    }
};

TEST_F(ControlsTest, ReactOnlyWhileAllGroupsAboveAllowIt) {
    auto& button = Control<Button>(0, 0, 100, 100);
    auto& toggle = Control<Toggle>(100, 0, 100, 100);
    auto& group = canvas->Owner().Add<CanvasGroup>();
    int clicks = 0;
    std::vector<bool> values;
    button.Clicked.Add([&clicks] { ++clicks; });
    toggle.Changed.Add([&values](bool value) { values.push_back(value); });
    // The first point lies in the button and the second in the toggle beside it.
    auto tapBoth = [] {
        Fingers::Tap({50, 50});
        Fingers::Tap({150, 50});
    };
    tapBoth();
    group.SetInteractable(false);
    tapBoth();
    group.SetInteractable(true);
    button.SetInteractable(false);
    toggle.SetInteractable(false);
    tapBoth();
    // Of three rounds of taps only the first counts: the second is held back by the group, the
    // third by the controls' own setting.
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(values, ElementsAre(true));
    // The toggle is already on, so this reports nothing. Switching it off from code is reported
    // although it does not react to touch at this point.
    toggle.SetValue(true);
    toggle.SetValue(false);
    EXPECT_THAT(values, ElementsAre(true, false));
}

TEST_F(ControlsTest, ASliderStaysInItsRange) {
    auto& slider = Control<Slider>(0, 0, 200, 50);
    std::vector<float> values;
    slider.Changed.Add([&values](float value) { values.push_back(value); });
    // Reports come only when the value really changes. The second 0.5 is silent, the new range
    // lifts 0.5 to 2, whole numbers turn 6.5 into 6, 99 is cut to 10, and NAN ends at the lower
    // limit, 2.
    slider.SetValue(0.5f);
    slider.SetValue(0.5f);
    slider.SetRange(2, 10);
    slider.SetValue(6.5f);
    slider.SetWholeNumbers(true);
    slider.SetValue(99);
    slider.SetValue(NAN);
    EXPECT_THAT(values, ElementsAre(0.5f, 2, 6.5f, 6, 10, 2));
    values.clear();
    // The press alone sets a value: 50 of 200 is a quarter of the way from 2 to 10, so 4. The
    // finger leaves the slider at the right and the value stays at 10.
    Fingers::Drag({50, 25}, {400, 25});
    EXPECT_EQ(values.front(), 4);
    EXPECT_EQ(values.back(), 10);
}

// Sets up a view 300 high over content 1000 high, which leaves 700 to scroll. A place of 0 is the
// top and 700 the bottom; the normalized position runs the other way, from 1 at the top to 0.
class ScrollTest : public ControlsTest {
protected:
    void SetUp() override {
        ControlsTest::SetUp();
        view = &Control<ScrollView>(0, 0, 200, 300);
        // Reaches from -700 to 300 in the view, so its upper edge meets the view's.
        content = &Box("content", 0, -700, 200, 1000, &view->Rect());
        view->SetContent(content);
        view->SetHorizontal(false);
        Engine::Step(0.01f);
    }
    // How far the content has moved up from where it began; below 0 it has been pulled down past
    // the top.
    float Place() const { return content->AnchoredPosition().y - start; }

    ScrollView* view = nullptr;
    RectTransform* content = nullptr;
    // The content's middle, at -700 + 500, when it has not been scrolled.
    float start = -200;  ///< the upper edges meet
};

TEST_F(ScrollTest, TheMouseWheelScrollsAndStopsAtTheEnds) {
    // A hundred notches are far more than the 700 there is to scroll, so both turns run into an
    // end and must rest exactly there.
    for (const auto& [notches, position] : {std::pair{-100.0f, 0.0f}, {100.0f, 1.0f}}) {
        WheelTouches::Turn({100, 150}, notches);
        Fingers::Wait(2);
        EXPECT_NEAR(view->NormalizedPosition().y, position, 0.001f);
        EXPECT_FALSE(view->IsDragging());
    }
}

TEST_F(ScrollTest, FollowsTheFingerRunsOutAndComesBack) {
    EXPECT_EQ(view->NormalizedPosition(), Vector2(0, 1));
    Fingers::Drag({100, 50}, {100, 150});
    const float dragged = Place();
    EXPECT_NEAR(dragged, 90, 5);  // less the way that made it a drag
    Fingers::Wait(1);
    EXPECT_NEAR(Place(), dragged, 1);  // a finger that rests throws nothing

    // Let go while moving, the content has to run on by more than 20 after the release.
    Fingers::Drag({100, 50}, {100, 100}, 0.1f, true);
    const float released = Place();
    Fingers::Wait(0.2f);
    EXPECT_GT(Place(), released + 20);
    view->StopMovement();
    const float stopped = Place();
    Fingers::Wait(0.2f);
    // Compared exactly, since no remainder of the speed may be left after the stop.
    EXPECT_EQ(Place(), stopped);

    // Pulls far enough down to pass the top, where the elastic edge has to bring the content back
    // to 0.
    Fingers::Drag({100, 290}, {100, 10}, 0.1f, true);
    EXPECT_LT(Place(), 0);
    Fingers::Wait(1);
    EXPECT_NEAR(Place(), 0, 0.01f);
}

TEST_F(ScrollTest, HoldsWhatIsWrittenFromOutside) {
    std::vector<float> reported;
    view->Changed.Add([&reported](Vector2 place) { reported.push_back(place.y); });
    // 350 is half of the 700 there is to scroll, so 0.5 is reported, and once only although ten
    // frames pass. The view must take over a position written straight to the content and not put
    // it back.
    content->SetAnchoredPosition({content->AnchoredPosition().x, start + 350});
    Engine::Steps(10);
    EXPECT_EQ(Place(), 350);
    EXPECT_THAT(reported, ElementsAre(0.5f));
    // Free edges leave the content 50 past the top. Once they are elastic again, the same place is
    // pulled back without any touch.
    view->SetEdges(ScrollEdges::Free);
    content->SetAnchoredPosition({content->AnchoredPosition().x, start - 50});
    Engine::Steps(30);
    EXPECT_EQ(Place(), -50);
    view->SetEdges(ScrollEdges::Elastic);
    Engine::Steps(60);
    EXPECT_NEAR(Place(), 0, 0.01f);

    // Content shorter than the view leaves nothing to scroll; the position then reads 0.
    content->SetHeight(100);
    Engine::Steps(60);
    EXPECT_EQ(view->NormalizedPosition().y, 0);
}

TEST_F(ScrollTest, MovesWithItsBar) {
    auto& bar = Control<Scrollbar>(220, 0, 20, 300);
    bar.SetDirection(ScrollDirection::BottomToTop);
    bar.SetValue(1);
    // Added after the value is set to 1, so that first value is not passed on to the view.
    bar.Changed.Add([this](float value) { view->SetNormalizedPosition({0, value}); });
    bar.SetSize(0.3f);
    // A size of 0.3 leaves 210 of the bar's 300 to travel. The finger moves down 105, which is
    // half, so the view stands at 0.5 and the content at 350.
    Fingers::Drag({230, 280}, {230, 175});
    EXPECT_NEAR(view->NormalizedPosition().y, 0.5f, 0.01f);
    EXPECT_NEAR(Place(), 350, 5);
}

TEST_F(ControlsTest, ADropdownCanHaveNothingChosen) {
    auto& dropdown = Control<Dropdown>(0, 500, 200, 50);
    RectTransform& list = Box("list", 0, -200, 200, 200, &dropdown.Rect());
    // The list hangs 200 below the dropdown and covers 300 to 500 on the canvas, so the item's
    // copies lie from 300 to 350. Nothing lays them out, and they cover one another.
    RectTransform& item = Box("item", 0, 0, 200, 50, &list);
    item.Owner().Add<Image>();
    item.Owner().Add<Button>();
    dropdown.SetTemplate(&list.Owner());
    std::vector<int> values;
    dropdown.Changed.Add([&values](int value) { values.push_back(value); });
    // Filling the options through the reference chooses none of them; the value stays -1.
    dropdown.Options() = {"one"};
    dropdown.Options().push_back("two");
    EXPECT_EQ(dropdown.Value(), -1);

    Fingers::Tap({100, 525});
    ASSERT_TRUE(dropdown.IsOpen());
    Fingers::Tap({100, 325});
    EXPECT_FALSE(dropdown.IsOpen());
    EXPECT_EQ(dropdown.Value(), 1);  // the last copy lies on top
    dropdown.SetValue(0);
    // There are two options, so 7 is out of range and becomes -1, which is reported like any other
    // change.
    dropdown.SetValue(7);
    EXPECT_THAT(values, ElementsAre(1, 0, -1));
}

TEST_F(ControlsTest, WhatIsTypedGoesThroughTheFilter) {
    auto& input = Control<TextInput>(0, 0, 200, 50);
    std::vector<std::string> ended;
    input.EditEnded.Add([&ended](const std::string& text) { ended.push_back(text); });
    // Returning 0 drops the character.
    input.Filter = [](const std::string&, int, char32_t character) { return character == '-' ? 0 : character; };
    // A number that is never empty, as in a box for an amount.
    input.Changed.Add([&input](const std::string& text) {
        // The handler writes to the input that is just reporting, so it is called again from
        // within. It comes to rest because neither "0" nor a number without a leading zero is
        // changed further.
        if (text.empty())
            input.SetValue("0");
        else if (text.size() > 1 && text[0] == '0')
            input.SetValue(text.substr(1));
    });
    // The filter is for typed characters; a value set from code keeps its minus.
    input.SetValue("-5");
    EXPECT_EQ(input.Value(), "-5");
    input.SetValue("0");

    auto type = [](const char* text) {
        // Typed text is taken up in the next frame, hence the step.
        DeviceInput::TypeText(text);
        Engine::Step(0.02f);
    };
    type("9");
    EXPECT_EQ(input.Value(), "0");  // not focused yet
    Fingers::Tap({100, 25});
    EXPECT_TRUE(input.IsFocused());
    EXPECT_TRUE(ScreenKeyboard::IsOpen());
    // "0" becomes "01", and the handler cuts it to "1". Of "-2-" just the 2 passes the filter,
    // which gives "12".
    type("1");
    type("-2-");
    EXPECT_EQ(input.Value(), "12");
    // The second Backspace empties the text and the handler puts "0" there. The 5 typed next must
    // land behind that zero, so that "05" is cut to "5".
    for (int i = 0; i < 2; ++i) {
        DeviceInput::PressKey(Key::Backspace, true);
        DeviceInput::PressKey(Key::Backspace, false);
        Engine::Step(0.02f);
    }
    EXPECT_EQ(input.Value(), "0");
    type("5");
    EXPECT_EQ(input.Value(), "5");
    // A tap beside the input takes the focus away and reports the end of editing once, with the
    // final text.
    Fingers::Tap({500, 500});
    EXPECT_FALSE(input.IsFocused());
    EXPECT_THAT(ended, ElementsAre("5"));
}

}  // namespace
}  // namespace engine
