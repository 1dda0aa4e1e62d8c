#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "ui/controls/IZephraUi.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine

namespace ui {

/// A progress bar with a filled image and a percentage. All of its parts are optional.
class ProgressBar : public engine::Component, public IZephraUi {
public:
    /// Also raised when the value is set to what it already was.
    engine::Event<float> ValueChanged;

    float Value() const { return _value; }
    /// From 0 to 1.
    void SetValue(float value);

    float Alpha() const override;
    void SetAlpha(float alpha) override;
    engine::Transform& GetTransform() const override { return Component::GetTransform(); }

protected:
    virtual void UpdateComponents();

private:
    engine::Ref<engine::CanvasGroup> _group;
    engine::Ref<engine::Image> _fill;
    engine::Ref<engine::Text> _text;
    float _value = 0;

    FIELDS(ProgressBar, _group, _fill, _text, _value)
};

}  // namespace ui
