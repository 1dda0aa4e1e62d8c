/*
 * Implements the adders that the container interface only declares, because `AddNew` needs
 * complete widget types and the interface header only forward-declares them. An adder creates the
 * widget through `AddNew`, which appends it to this container, and then configures it through the
 * widget's own setters. Most property adders first open a titled row with `AddRow` and then call
 * the plain adder on that row, so the row, not this container, holds the control. They return the
 * control, so further chained calls configure it and not the row.
 */
#include "devconsole/widgets/IConsoleWidget.h"

#include "devconsole/widgets/Widgets.h"

namespace devconsole {

using Container = IConsoleContainerWidget;

ConsoleButton& Container::AddButton(std::string text) { return AddNew<ConsoleButton>().SetText(std::move(text)); }
ConsoleText& Container::AddText(std::string text) { return AddNew<ConsoleText>().SetText(std::move(text)); }
// The result is the text behind the title. The row itself can be reached only through this
// container's `Widgets()`.
ConsoleText& Container::AddLabelProperty(std::string title, std::string text) {
    return AddRow(std::move(title)).AddText(std::move(text));
}
ConsoleToggle& Container::AddToggle() { return AddNew<ConsoleToggle>(); }

ConsoleToggle& Container::AddToggleProperty(std::string title) {
    Container& row = AddRow(std::move(title));
    // Added before the toggle, so that the free width of the row lies between title and toggle.
    row.AddFlexibleSpace();
    return row.AddToggle();
}

// Picks the default direction for spaces and splitters from the container's own type: a
// `ConsoleHorizontalLayout` gives Vertical, other types give Horizontal.
LayoutOrientation Container::Across() const {
    return dynamic_cast<const ConsoleHorizontalLayout*>(this) ? LayoutOrientation::Vertical
                                                              : LayoutOrientation::Horizontal;
}

ConsoleSpace& Container::AddSpace(float space) {
    return AddNew<ConsoleSpace>().SetOrientation(Across()).SetSpace(space);
}
ConsoleFlexibleSpace& Container::AddFlexibleSpace() { return AddNew<ConsoleFlexibleSpace>(); }
Splitter& Container::AddSplitter() { return AddSplitter(Across()); }
// The orientation goes to the constructor, so the line is already turned when it is appended.
Splitter& Container::AddSplitter(LayoutOrientation orientation) { return AddNew<Splitter>(orientation); }

ConsoleHorizontalLayout& Container::AddHorizontalLayout() { return AddNew<ConsoleHorizontalLayout>(); }
ConsoleVertictalLayout& Container::AddVerticalLayout() { return AddNew<ConsoleVertictalLayout>(); }
ConsoleColumnsLayout& Container::AddColumnsLayout() { return AddNew<ConsoleColumnsLayout>(); }
ConsolePropertyLayout& Container::AddPropertyLayout(std::string title) {
    return AddNew<ConsolePropertyLayout>(std::move(title));
}
ConsolePropertyTitle& Container::AddPropertyTitle(std::string title) {
    return AddNew<ConsolePropertyTitle>(std::move(title));
}
// Returns the row as the container interface. That lets the enum drop-down template in the header
// chain on it while `ConsolePropertyLayout` is still an incomplete type there.
Container& Container::AddRow(std::string title) { return AddPropertyLayout(std::move(title)); }

IntDropdown& Container::AddIntDropdown() { return AddNew<IntDropdown>(); }
IntDropdown& Container::AddIntDropdownProperty(std::string title) { return AddRow(std::move(title)).AddIntDropdown(); }
StringDropdown& Container::AddStringDropdown() { return AddNew<StringDropdown>(); }
StringDropdown& Container::AddStringDropdownProperty(std::string title) {
    return AddRow(std::move(title)).AddStringDropdown();
}

IntSlider& Container::AddIntSlider() { return AddNew<IntSlider>(); }
IntSlider& Container::AddIntSliderProperty(std::string title) { return AddRow(std::move(title)).AddIntSlider(); }
FloatSlider& Container::AddFloatSlider() { return AddNew<FloatSlider>(); }
FloatSlider& Container::AddFloatSliderProperty(std::string title) { return AddRow(std::move(title)).AddFloatSlider(); }

IntInputField& Container::AddIntInputField() { return AddNew<IntInputField>(); }
IntInputField& Container::AddIntProperty(std::string title) { return AddRow(std::move(title)).AddIntInputField(); }
FloatInputField& Container::AddFloatInputField() { return AddNew<FloatInputField>(); }
FloatInputField& Container::AddFloatProperty(std::string title) {
    return AddRow(std::move(title)).AddFloatInputField();
}
StringInputField& Container::AddStringInputField() { return AddNew<StringInputField>(); }
StringInputField& Container::AddStringProperty(std::string title) {
    return AddRow(std::move(title)).AddStringInputField();
}
Vector2InputField& Container::AddVector2InputField() { return AddNew<Vector2InputField>(); }
// Opens no row of its own here: the title is forwarded to the new field, which is appended
// directly to this container.
Vector2InputField& Container::AddVector2Property(std::string title) {
    return AddNew<Vector2InputField>(std::move(title));
}
Vector3InputField& Container::AddVector3InputField() { return AddNew<Vector3InputField>(); }
Vector3InputField& Container::AddVector3Property(std::string title) {
    return AddNew<Vector3InputField>(std::move(title));
}

// The window is already on the page when its caption is set.
ConsoleWindow& IConsolePage::AddWindow(std::string caption) {
    return AddNew<ConsoleWindow>().SetCaption(std::move(caption));
}

}  // namespace devconsole
