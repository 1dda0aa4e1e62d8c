/*
 * Supplies chainable setters as base class templates; a widget picks the groups it supports by
 * inheriting them with itself as `Self`. Values are not stored here but go to a part of the
 * widget: its layout element, its layout group or its own `ApplyInteractable`. The getters read
 * that same part, so they also see changes made to it directly. Where an engine setter takes both
 * axes at once, a one-axis setter reads the other axis back and passes it on unchanged. The
 * downcasts are valid only if `Self` really is the class that inherits the template.
 */
#pragma once

#include "devconsole/widgets/IConsoleWidget.h"
#include "engine/core/Event.h"
#include "engine/maths/Vector.h"
#include "engine/ui/layout/Alignment.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutParts.h"
#include "engine/ui/layout/Padding.h"

#include <functional>
#include <utility>

namespace devconsole {

// Mix-ins for the properties that many widgets share. `Self` is the widget's own type: every setter returns it, so that
// a widget is configured in one expression.

template <class Self>
class InteractableApi : public virtual IConsoleInteractableWidget {
public:
    // Hides the void setter of the same name in the interface, which is a virtual base, so a call
    // on the concrete widget chains. Both versions end in `ApplyInteractable`, so a widget has to
    // override only that.
    Self& SetInteractable(bool interactable) {
        ApplyInteractable(interactable);
        return static_cast<Self&>(*this);
    }
};

/// Width and height, kept by `Self::LayoutElement()`. -1 means "not set".
template <class Self>
class LayoutSizeApi {
public:
    float MinWidth() const { return Element().Minimum().x; }
    float PreferredWidth() const { return Element().Preferred().x; }
    float FlexibleWidth() const { return Element().Flexible().x; }
    float MinHeight() const { return Element().Minimum().y; }
    float PreferredHeight() const { return Element().Preferred().y; }
    float FlexibleHeight() const { return Element().Flexible().y; }

    // The element takes width and height as one vector, so the current height goes along. With a
    // minimum of (50, 20), `SetMinWidth(80)` writes (80, 20).
    Self& SetMinWidth(float width) { return Set(&engine::LayoutElement::SetMinimum, {width, MinHeight()}); }
    Self& SetPreferredWidth(float width) {
        return Set(&engine::LayoutElement::SetPreferred, {width, PreferredHeight()});
    }
    Self& SetFlexibleWidth(float share) { return Set(&engine::LayoutElement::SetFlexible, {share, FlexibleHeight()}); }
    // Unsets the flexible share and makes minimum and preferred equal, so that the width neither
    // grows nor shrinks: 100 gives minimum 100, preferred 100, flexible -1. The heights stay as
    // they are.
    Self& SetFixedWidth(float width) { return SetFlexibleWidth(-1).SetMinWidth(width).SetPreferredWidth(width); }
    Self& SetMinHeight(float height) { return Set(&engine::LayoutElement::SetMinimum, {MinWidth(), height}); }
    Self& SetPreferredHeight(float height) {
        return Set(&engine::LayoutElement::SetPreferred, {PreferredWidth(), height});
    }
    Self& SetFlexibleHeight(float share) { return Set(&engine::LayoutElement::SetFlexible, {FlexibleWidth(), share}); }
    Self& SetFixedHeight(float height) {  ///< unused
        return SetFlexibleHeight(-1).SetMinHeight(height).SetPreferredHeight(height);
    }

private:
    // Const, yet it returns a mutable element, so getters and setters can share it.
    // `Self::LayoutElement()` must therefore be callable on a const widget.
    engine::LayoutElement& Element() const { return static_cast<const Self&>(*this).LayoutElement(); }
    // Takes the engine setter as a member pointer, so that minimum, preferred and flexible sizes
    // share one path to the element and back to `Self`.
    Self& Set(void (engine::LayoutElement::*setter)(engine::Vector2), engine::Vector2 value) {
        (Element().*setter)(value);
        return static_cast<Self&>(*this);
    }
};

/// Spacing and padding, kept by `Self::Group()`.
template <class Self>
class LayoutSpacingApi {
public:
    float Spacing() const { return This().Group().Spacing(); }
    Self& SetSpacing(float spacing) {
        // An equal value stops here, so repeating a setting does not reach the group.
        if (spacing != Spacing()) This().Group().SetSpacing(spacing);
        return static_cast<Self&>(*this);
    }

    // A live reference into the group, not a copy: a write through it changes the group's own
    // padding.
    engine::Padding& Padding() const { return This().Group().Padding(); }
    Self& SetPadding(const engine::Padding& padding) { return Set(Padding(), padding); }  ///< unused
    Self& SetLeftPadding(int padding) { return Set(Padding().Left, padding); }            ///< unused
    Self& SetRightPadding(int padding) { return Set(Padding().Right, padding); }          ///< unused
    Self& SetTopPadding(int padding) { return Set(Padding().Top, padding); }              ///< unused
    Self& SetBottomPadding(int padding) { return Set(Padding().Bottom, padding); }        ///< unused

private:
    const Self& This() const { return static_cast<const Self&>(*this); }
    template <class T>
    Self& Set(T& field, const T& value) {
        field = value;
        return static_cast<Self&>(*this);
    }
};

/// How `Self::Group()` aligns and sizes its children.
template <class Self>
class LayoutChildrenApi {
public:
    engine::Alignment Alignment() const { return This().Group().Alignment(); }
    bool ControlChildWidth() const { return This().Group().ControlsSize(engine::LayoutAxis::Horizontal); }
    bool ControlChildHeight() const { return This().Group().ControlsSize(engine::LayoutAxis::Vertical); }
    bool ExpandChildWidth() const { return This().Group().ForcesExpand(engine::LayoutAxis::Horizontal); }
    bool ExpandChildHeight() const { return This().Group().ForcesExpand(engine::LayoutAxis::Vertical); }

    // Like the spacing, an alignment that is already set is not passed on.
    Self& SetAlignment(engine::Alignment alignment) {
        if (alignment != Alignment()) This().Group().SetAlignment(alignment);
        return static_cast<Self&>(*this);
    }
    Self& SetControlChildWidth(bool control) { return SetControl(control, ControlChildHeight()); }  ///< unused
    Self& SetControlChildHeight(bool control) { return SetControl(ControlChildWidth(), control); }  ///< unused
    Self& SetExpandChildWidth(bool expand) { return SetExpand(expand, ExpandChildHeight()); }       ///< unused
    Self& SetExpandChildHeight(bool expand) { return SetExpand(ExpandChildWidth(), expand); }       ///< unused

private:
    const Self& This() const { return static_cast<const Self&>(*this); }
    // The group sets both axes in one call, so callers fill in the axis they don't change from its
    // current state. From (true, false), a new width of false arrives as (false, false); the width
    // differs, so the group is called.
    Self& SetControl(bool width, bool height) {
        if (width != ControlChildWidth() || height != ControlChildHeight())
            This().Group().SetControlsSize(width, height);
        return static_cast<Self&>(*this);
    }
    Self& SetExpand(bool width, bool height) {
        if (width != ExpandChildWidth() || height != ExpandChildHeight()) This().Group().SetForcesExpand(width, height);
        return static_cast<Self&>(*this);
    }
};

/// For widgets with `Value()` and `SetValue()`. Only the tester's changes are reported, not those made by code.
template <class Self>
class ValueChangedApi {
public:
    // Handlers receive the widget itself and can read its `Value()` from there.
    engine::Event<Self&> ValueChanged;

    /// The handler lives as long as the widget.
    Self& AddValueChangedHandler(std::function<void(Self&)> handler) {
        ValueChanged.Add(std::move(handler));
        return static_cast<Self&>(*this);
    }
};

}  // namespace devconsole
