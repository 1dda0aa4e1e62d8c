/*
 * Edits a vector as a row of labelled float boxes, in versions for two and three components. A
 * change in one box goes through its handler, which puts the new component into a copy of the
 * whole vector and passes that to SetValue and ValueChanged. ShowValue goes the other way and
 * spreads the vector over the boxes. The interactable state, the size and the transform are those
 * of the container that holds the boxes.
 */
#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/IConsoleWidget.h"
#include "devconsole/widgets/containers/ConsolePropertyLayout.h"
#include "devconsole/widgets/containers/HorizontalOrVerticalLayout.h"
#include "devconsole/widgets/values/InputFields.h"
#include "engine/maths/Vector.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/RectTransform.h"

#include <array>
#include <memory>
#include <string>
#include <utility>

namespace devconsole {

/// A row of labelled float boxes, one for each component of a vector.
template <class Self, class Vector, int Count>
class MultipleValuesInputField : public InputFieldBase<Self, Vector>,
                                 public InteractableApi<Self>,
                                 public LayoutSizeApi<Self> {
public:
    /// In a row of its own.
    MultipleValuesInputField() : MultipleValuesInputField(ConsoleHorizontalLayout::Create()) {}
    /// In a property row of its own.
    explicit MultipleValuesInputField(std::string title)
        : _ownRow(std::make_unique<ConsolePropertyLayout>(std::move(title))), _layout(*_ownRow) {
        AddBoxes();
    }
    /// In an existing container, which must not outlive the field.
    explicit MultipleValuesInputField(IConsoleContainerWidget& layout) : _layout(layout) { AddBoxes(); }

    engine::RectTransform& RectTransform() const override { return _layout.RectTransform(); }
    /// Sizes apply to the whole row.
    engine::LayoutElement& LayoutElement() const {
        return _layout.RectTransform().Owner().GetOrAdd<engine::LayoutElement>();
    }
    bool Interactable() const override { return _layout.Interactable(); }

protected:
    void ApplyInteractable(bool interactable) override { _layout.SetInteractable(interactable); }
    void ShowValue() override {
        for (int i = 0; i < Count; ++i) _boxes[i]->SetValue(this->Value()[i]);
    }

private:
    void AddBoxes() {
        // There are three labels, so Count can be at most 3; with a Count of 2 the last one is
        // left out.
        constexpr std::array labels{"X:", "Y:", "Z:"};
        constexpr float labelWidth = 32;
        for (int i = 0; i < Count; ++i) {
            _layout.AddText(labels[i]).SetMinWidth(labelWidth);
            _boxes[i] = &_layout.AddFloatInputField();
            // Both handlers hold the field's address, so the field has to stay where it was
            // constructed for as long as the boxes can call them.
            _boxes[i]->AddEndEditHandler([this](FloatInputField&) { this->EndEdit(this->This()); });
            _boxes[i]->AddValueChangedHandler([this, i](FloatInputField& box) {
                // Starts from the whole vector so that the other components keep their values:
                // with (1, 2, 3) and a 5 typed into box 1, the new value is (1, 5, 3).
                Vector value = this->Value();
                value[i] = box.Value();
                this->ValueChanged(this->SetValue(value));
            });
        }
    }

    // Null when the caller passed a container. It must stay declared before _layout, which the
    // title constructor initialises from it.
    std::unique_ptr<ConsolePropertyLayout> _ownRow;
    IConsoleContainerWidget& _layout;
    // Not owned: the container makes the boxes, and AddBoxes stores their addresses here.
    std::array<FloatInputField*, Count> _boxes{};
};

class Vector2InputField final : public MultipleValuesInputField<Vector2InputField, engine::Vector2, 2> {
public:
    using MultipleValuesInputField::MultipleValuesInputField;
};

class Vector3InputField final : public MultipleValuesInputField<Vector3InputField, engine::Vector3, 3> {
public:
    using MultipleValuesInputField::MultipleValuesInputField;
};

}  // namespace devconsole
