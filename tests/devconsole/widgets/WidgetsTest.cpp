/*
 * Builds windows of single widgets, operates them by touch and keyboard, and compares their
 * values, geometry and reported changes. The setup callback stores widget pointers that the test
 * uses once the window is open. Handlers collect what is reported, which separates changes made by
 * the user from those made in code: the latter change the value but report nothing.
 */
#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "support/ConsoleTest.h"

namespace devconsole {
namespace {

using engine::ShadowResolution;
using engine::Vector2;
using testing::ElementsAre;

class WidgetsTest : public ConsoleTest {
protected:
    // Number fields and labels print and read decimals by the current culture, so a fixed one
    // keeps the expected texts the same on any machine.
    WidgetsTest() { engine::Culture::SetCurrent(engine::Culture::Invariant()); }
    static Vector2 PlaceOf(const IConsoleElement& widget) { return Fingers::PlaceOf(widget.RectTransform().Owner()); }
};

TEST_F(WidgetsTest, ColumnsFillByRowsOrByColumnsAndCentreWhatDoesNotStretch) {
    ConsoleColumnsLayout* columns = nullptr;
    OpenWindow([&](ConsoleWindow& window) {
        columns = &window.AddColumnsLayout().SetSpacing(0).SetExpandChildWidth(false).SetAlignment(
            engine::Alignment::UpperCenter);
        for (int i = 0; i < 5; ++i) columns->AddButton().SetFixedWidth(200).SetFixedHeight(100);
    });
    // A frame has to pass first so that the layout places its children again. Offsets from the
    // first button are then divided by the button size, 200 by 100, to give column and row; y
    // grows upwards, hence the minus sign.
    const auto cells = [&] {
        engine::Engine::Steps(1);
        std::vector<std::pair<int, int>> found;
        for (const IConsoleWidget* widget : columns->Widgets()) {
            const Vector2 offset = PlaceOf(*widget) - PlaceOf(*columns->Widgets()[0]);
            found.emplace_back(engine::RoundToInt(offset.x / 200), engine::RoundToInt(-offset.y / 100));
        }
        return found;
    };
    using Cell = std::pair<int, int>;
    EXPECT_THAT(cells(), ElementsAre(Cell{0, 0}, Cell{1, 0}, Cell{0, 1}, Cell{1, 1}, Cell{0, 2}));
    // Two columns of 200 centred on 540 start at 340, which puts the middle of the first button at
    // 440.
    EXPECT_FLOAT_EQ(PlaceOf(*columns->Widgets()[0]).x, 540 - 100);
    // Five buttons in two columns need three rows, so the first column takes three and the second
    // the remaining two.
    columns->SetFillMode(ColumnsLayoutFillMode::ByColumns);
    EXPECT_THAT(cells(), ElementsAre(Cell{0, 0}, Cell{0, 1}, Cell{0, 2}, Cell{1, 0}, Cell{1, 1}));
    EXPECT_EQ(columns->SetColumnsCount(-3).ColumnsCount(), 1);
}

TEST_F(WidgetsTest, GapsAndLinesLieAcrossTheirContainer) {
    std::vector<const IConsoleWidget*> widgets;
    OpenWindow([&](ConsoleWindow& window) {
        ConsoleHorizontalLayout& row = window.AddHorizontalLayout();
        row.AddButton();
        // The same call makes a vertical gap in the window and a horizontal one in the row. A
        // negative size falls back to 10, whereas 0 is kept.
        widgets = {&window.AddSpace(-5), &window.AddSpace(0), &row.AddSpace(30), &row.AddSplitter()};
    });
    EXPECT_EQ(widgets[0]->RectTransform().Height(), 10);
    EXPECT_EQ(widgets[1]->RectTransform().Height(), 0);
    EXPECT_EQ(widgets[2]->RectTransform().Width(), 30);
    EXPECT_EQ(widgets[3]->RectTransform().Size(), (Vector2{2, 88}));
}

TEST_F(WidgetsTest, AToggleReportsOnlyClicksThatAreAllowed) {
    ConsoleWindow* parent = nullptr;
    ConsoleToggle* toggle = nullptr;
    int changes = 0;
    OpenWindow([&](ConsoleWindow& window) {
        parent = &window;
        // The handler is attached before SetValue, yet the final count is 1: setting the value in
        // code isn't reported, and neither are taps on a disabled toggle.
        toggle = &window.AddToggleProperty("Title").AddValueChangedHandler([&](auto&) { ++changes; }).SetValue(true);
    });
    Tap(*toggle);
    EXPECT_FALSE(toggle->Value());
    parent->SetInteractable(false);
    Tap(*toggle);
    EXPECT_FLOAT_EQ(FindLabel("Title")->Alpha(), 0.3f);
    parent->SetInteractable(true);
    EXPECT_FLOAT_EQ(FindLabel("Title")->Alpha(), 1);
    // The toggle's own switch dims and blocks it just as a disabled parent does.
    Tap(toggle->SetInteractable(false));
    EXPECT_FLOAT_EQ(FindLabel("Title")->Alpha(), 0.3f);
    EXPECT_EQ(changes, 1);
}

TEST_F(WidgetsTest, ADropdownReportsPicksAndOpensAtItsSelection) {
    IntDropdown* dropdown = nullptr;
    std::vector<int> picks;
    OpenWindow([&](ConsoleWindow& window) {
        dropdown = &window.AddIntDropdown().SetMaxLines(4).AddValueChangedHandler(
            [&](auto& sender) { picks.push_back(sender.Value()); });
        for (int i = 0; i < 20; ++i) dropdown->AddItem(i * 10);
    });
    EXPECT_EQ(dropdown->SetValue(40).SelectedItemIndex(), 4);
    // Index 20 is one past the last item. The call must throw before it changes anything, so 40
    // stays selected.
    EXPECT_THROW(dropdown->SetSelectedItemIndex(20), engine::IndexError);
    EXPECT_EQ(dropdown->Value(), 40);
    // No item has the value 41, so nothing is selected. Value then gives 0, which is also the
    // value of the first item; the label is what tells the two apart.
    EXPECT_EQ(dropdown->SetValue(41).Value(), 0);
    EXPECT_TRUE(FindLabel("<none>"));

    // The new item goes in right after 150, which has index 15. With four visible lines it can be
    // tapped only if the list opens scrolled to its selection. Picking it a second time changes
    // nothing and so isn't reported.
    dropdown->SetValue(150).Items().Insert(16, 155, "late");
    Tap(*dropdown);
    Fingers::Tap(FindLabel("late")->Owner());
    Tap(*dropdown);
    Fingers::Tap(FindLabel("late")->Owner());
    EXPECT_THAT(picks, ElementsAre(155));

    Tap(*dropdown);
    Fingers::Tap(Vector2{540, 200});
    EXPECT_FALSE(dropdown->View().Dropdown().IsOpen());
    Tap(*dropdown);
    console->Close();
    EXPECT_FALSE(Fingers::Find("Rows")) << "an open list goes with the console";
}

TEST_F(WidgetsTest, AnEnumDropdownFillsItselfOnlyWhileEmpty) {
    EnumDropdown<ShadowResolution>*all = nullptr, *some = nullptr;
    OpenWindow([&](ConsoleWindow& window) {
        all = &window.AddEnumDropdown<ShadowResolution>();
        some = &window.AddEnumDropdown<ShadowResolution>().AddItem(ShadowResolution::High);
    });
    EXPECT_THAT(all->Items().OptionsList(), ElementsAre("Low", "Medium", "High", "VeryHigh"));
    EXPECT_EQ(all->SelectedItemIndex(), 0);
    EXPECT_EQ(some->Items().Count(), 1);
    // An item added by hand keeps the dropdown from filling itself. Once emptied, it takes in the
    // whole enum again, where VeryHigh has index 3.
    EXPECT_EQ(some->RemoveAllItems().SetValue(ShadowResolution::VeryHigh).SelectedItemIndex(), 3);
}

// The numbers are negative, huge and out of order, so the names can't be found by counting up from
// 0. The dropdown lists them as if unsigned: 2, then 1048576, then -1000, which wraps round to the
// top.
enum class Sparse { Below = -1000, Far = 1 << 20, Near = 2 };
ENUM_NAMES(Sparse, Below, Far, Near)

TEST_F(WidgetsTest, AnEnumDropdownListsMembersOfAnyNumber) {
    EnumDropdown<Sparse>* dropdown = nullptr;
    OpenWindow([&](ConsoleWindow& window) { dropdown = &window.AddEnumDropdown<Sparse>(); });
    EXPECT_THAT(dropdown->Items().OptionsList(), ElementsAre("Near", "Far", "Below"));
}

TEST_F(WidgetsTest, ASliderKeepsValuesBeyondItsRangeButFollowsAMovedHandle) {
    IntSlider* slider = nullptr;
    std::vector<int> values;
    OpenWindow([&](ConsoleWindow& window) {
        slider = &window.AddIntSlider().SetMaxValue(10).AddValueChangedHandler(
            [&](auto& sender) { values.push_back(sender.Value()); });
    });
    EXPECT_EQ(slider->SetValue(15).Value(), 15);
    EXPECT_TRUE(FindLabel("15"));
    // The handle stops at the maximum although the value is 15, so the two may differ until the
    // user moves the handle.
    EXPECT_EQ(slider->View().Slider().Value(), 10);
    // Lowering the maximum below 8 reports nothing. The drag then runs from the middle of the
    // slider to beyond its left end, and the whole numbers passed on the way are reported once,
    // down to 0.
    slider->SetValue(8).SetMaxValue(3).SetMaxValue(4).SetValueViewVisible(false);
    Fingers::Drag(PlaceOf(*slider), PlaceOf(*slider) - Vector2{500, 0});
    EXPECT_THAT(values, ElementsAre(3, 2, 1, 0));
}

TEST_F(WidgetsTest, NumberFieldsTakeOnlyWhatConverts) {
    IntInputField* whole = nullptr;
    FloatInputField* real = nullptr;
    int edits = 0;
    OpenWindow([&](ConsoleWindow& window) {
        whole = &window.AddIntProperty("Int").AddEndEditHandler([&](auto&) { ++edits; });
        real = &window.AddFloatProperty("Float");
    });
    // Starts from 0, types into the focused field and ends the edit with Enter. The text shown and
    // the converted value are checked apart because they can differ.
    const auto check = [](auto& field, const char* typed, const char* shown, auto value) {
        Tap(field.SetValue(0));
        Type(typed);
        PressKey(engine::Key::Enter);
        EXPECT_EQ(field.View().Text(), shown) << typed;
        EXPECT_EQ(field.Value(), value) << typed;
    };
    check(*whole, "007", "7", 7);
    check(*whole, "-1e.2x", "12", 12);
    // Too large for an int: the digits stay as typed, while the value is held at 999,999,999.
    check(*whole, "99999999999", "99999999999", 999'999'999);
    check(*whole, "abc", "0", 0);
    // Four checks ran but three edits count, since "abc" holds no character that the field
    // accepts.
    EXPECT_EQ(edits, 3);
    check(*real, "1,", "1,", 1.0f);
    // A comma serves as the decimal separator too, and the second separator is dropped.
    check(*real, "1,5.2", "1.52", 1.52f);
    check(*real, "1.05", "15", 15.0f);

    Tap(whole->SetValue(4));
    PressKey(engine::Key::Backspace);
    EXPECT_EQ(whole->View().Text(), "0");
    console->Close();
    EXPECT_EQ(edits, 4);
}

TEST_F(WidgetsTest, AVectorFieldReportsTheWholeVector) {
    std::vector<Vector2> values;
    int edits = 0;
    OpenWindow([&](ConsoleWindow& window) {
        window.AddVector2Property("Place")
            .SetValue({1, 2})
            .AddValueChangedHandler([&](auto& field) { values.push_back(field.Value()); })
            .AddEndEditHandler([&](auto&) { ++edits; });
    });
    TapLabel("1");
    // The 3 is appended to the 1 in the x box, giving 13, and the report carries the untouched y
    // along. Closing the console is what ends the edit here.
    Type("3");
    console->Close();
    EXPECT_THAT(values, ElementsAre(Vector2{13, 2}));
    EXPECT_EQ(edits, 1);
}

TEST_F(WidgetsTest, AllWidgetsAreDrawn) {
    display = engine::Display::OffScreen;
    Start();
    engine::Drawing::DrawOnDemand();
    Init([](IDevConsoleDesigner& designer) {
        ConsolePage& page = AddPage(designer, "Widgets", false);
        ConsoleWindow& values = page.AddWindow("Values");
        values.AddIntSliderProperty("Int slider").SetMaxValue(10).SetValue(7);
        values.AddFloatSliderProperty("Float slider").SetValue(0.25f);
        values.AddFloatSlider().SetValue(0.5f).SetValueViewVisible(false);
        values.AddStringProperty("Text").SetValue("Far more words than this box has room for");
        values.AddVector2Property("Vector 2").SetValue({1.5f, -2});
        values.AddVector3InputField().SetValue({1, 2, 3});
        values.AddEnumDropdownProperty<ShadowResolution>("Enum");
        // The layout is disabled before it has children, so widgets added later must take on the
        // disabled look as well.
        ConsoleVertictalLayout& disabled = page.AddWindow("Disabled").AddVerticalLayout().SetInteractable(false);
        disabled.AddToggleProperty("Toggle").SetValue(true);
        disabled.AddIntSliderProperty("Slider");
        disabled.AddIntProperty("Number");
        disabled.AddButton("Button");
        page.AddWindow("").AddText("A window without a caption");
    });
    Open();
    Fingers::Picture("console/widgets");
    EXPECT_THAT(logged, testing::IsEmpty());
}

}  // namespace
}  // namespace devconsole
