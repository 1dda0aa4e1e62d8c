#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace devconsole {

class ConsoleButton;
class ConsoleColumnsLayout;
class ConsoleFlexibleSpace;
class ConsoleHorizontalLayout;
class ConsolePropertyLayout;
class ConsolePropertyTitle;
class ConsoleSpace;
class ConsoleText;
class ConsoleToggle;
class ConsoleVertictalLayout;
class ConsoleWindow;
class FloatInputField;
class FloatSlider;
class IntDropdown;
class IntInputField;
class IntSlider;
class Splitter;
class StringDropdown;
class StringInputField;
class Vector2InputField;
class Vector3InputField;
template <class Enum>
class EnumDropdown;

enum class LayoutOrientation { Horizontal, Vertical };

/// Anything on a page. A widget is either a component on its own template (a *view*), or a plain object that wraps one.
class IConsoleWidget : public IConsoleElement {};

class IConsoleInteractableWidget : public virtual IConsoleWidget {
public:
    /// The widget's own flag; the containers above it may still forbid interaction.
    virtual bool Interactable() const = 0;
    void SetInteractable(bool interactable) { ApplyInteractable(interactable); }

protected:
    virtual void ApplyInteractable(bool interactable) = 0;
};

/// A widget that holds others. Each adder creates a widget, appends it and returns it, so that calls chain. An adder
/// that ends in "Property" puts the widget into a new row behind a title.
class IConsoleContainerWidget : public virtual IConsoleInteractableWidget {
public:
    /// In the order of adding.
    virtual const std::vector<IConsoleWidget*>& Widgets() const = 0;
    /// The widget must live as long as the container.
    virtual void AddWidget(IConsoleWidget& widget) = 0;

    /// Creates and appends a widget of any type. The container owns it.
    template <class Widget, class... Arguments>
    Widget& AddNew(Arguments&&... arguments) {
        Widget* widget = nullptr;
        if constexpr (std::is_base_of_v<engine::Component, Widget>) {
            widget = &Widget::Create(std::forward<Arguments>(arguments)...);
        } else {
            auto owned = std::make_unique<Widget>(std::forward<Arguments>(arguments)...);
            widget = owned.get();
            _owned.push_back(std::move(owned));
        }
        AddWidget(*widget);
        return *widget;
    }

    // Plain widgets.
    ConsoleButton& AddButton(std::string text = {});
    ConsoleText& AddText(std::string text = {});
    ConsoleText& AddLabelProperty(std::string title, std::string text);
    ConsoleToggle& AddToggle();
    ConsoleToggle& AddToggleProperty(std::string title);

    // Gaps and lines. They lie across the container's direction unless an orientation is given.
    ConsoleSpace& AddSpace(float space);  ///< negative: the default
    ConsoleFlexibleSpace& AddFlexibleSpace();
    Splitter& AddSplitter();
    Splitter& AddSplitter(LayoutOrientation orientation);
    Splitter& AddHorizontalSplitter() { return AddSplitter(LayoutOrientation::Horizontal); }  ///< unused
    Splitter& AddVerticalSplitter() { return AddSplitter(LayoutOrientation::Vertical); }      ///< unused

    // Layouts.
    ConsoleHorizontalLayout& AddHorizontalLayout();
    ConsoleVertictalLayout& AddVerticalLayout();  ///< unused
    ConsoleColumnsLayout& AddColumnsLayout();
    ConsolePropertyLayout& AddPropertyLayout(std::string title);
    ConsolePropertyTitle& AddPropertyTitle(std::string title);  ///< unused

    // Drop-downs.
    IntDropdown& AddIntDropdown();
    IntDropdown& AddIntDropdownProperty(std::string title);
    StringDropdown& AddStringDropdown();
    StringDropdown& AddStringDropdownProperty(std::string title);
    template <class Enum>
    EnumDropdown<Enum>& AddEnumDropdown() {
        return AddNew<EnumDropdown<Enum>>();
    }
    template <class Enum>
    EnumDropdown<Enum>& AddEnumDropdownProperty(std::string title) {
        return AddRow(std::move(title)).AddEnumDropdown<Enum>();
    }

    // Sliders.
    IntSlider& AddIntSlider();
    IntSlider& AddIntSliderProperty(std::string title);  ///< unused
    FloatSlider& AddFloatSlider();
    FloatSlider& AddFloatSliderProperty(std::string title);  ///< unused

    // Input fields.
    IntInputField& AddIntInputField();
    IntInputField& AddIntProperty(std::string title);  ///< unused
    FloatInputField& AddFloatInputField();
    FloatInputField& AddFloatProperty(std::string title);  ///< unused
    StringInputField& AddStringInputField();
    StringInputField& AddStringProperty(std::string title);    ///< unused
    Vector2InputField& AddVector2InputField();                 ///< unused
    Vector2InputField& AddVector2Property(std::string title);  ///< unused
    Vector3InputField& AddVector3InputField();                 ///< unused
    Vector3InputField& AddVector3Property(std::string title);  ///< unused

private:
    IConsoleContainerWidget& AddRow(std::string title);
    LayoutOrientation Across() const;

    std::vector<std::unique_ptr<IConsoleWidget>> _owned;  ///< the plain objects; views belong to the scene
};

class IConsolePage : public virtual IConsoleContainerWidget {
public:
    virtual const std::string& Title() const = 0;
    ConsoleWindow& AddWindow(std::string caption);
};

// The console calls these on every widget that can be reached from its pages.

class IConsoleInitializeHandler {
public:
    virtual ~IConsoleInitializeHandler() = default;
    virtual void OnConsoleInitialize(IDevConsoleDesigner& designer) = 0;
};

class IConsoleOpeningHandler {
public:
    virtual ~IConsoleOpeningHandler() = default;
    virtual void OnConsoleOpening() = 0;
};

class IConsoleClosedHandler {
public:
    virtual ~IConsoleClosedHandler() = default;
    virtual void OnConsoleClosed() = 0;
};

}  // namespace devconsole
