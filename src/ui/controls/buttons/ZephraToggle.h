#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/TypeList.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Toggle.h"
#include "ui/controls/IZephraUi.h"

#include <string>

namespace engine {
class CanvasGroup;
class Graphic;
class SoundClip;
class Text;
}  // namespace engine

namespace ui {

/// A switch whose knob slides along a track, with a sound and a tick.
class ZephraToggle : public engine::Toggle, public IZephraUi {
public:
    using Companions = engine::TypeList<engine::CanvasGroup>;

    /// Sets the value without animation, for a screen that opens. The toggle's first change makes no sound, whoever
    /// makes it: so when the value stays, that is the player's first flip.
    void InitWith(bool value);

    /// The label beside it, if there is one.
    std::string Text() const;
    void SetText(const std::string& text);  ///< unused

    float Alpha() const override;
    void SetAlpha(float alpha) override;
    engine::Transform& GetTransform() const override { return Toggle::GetTransform(); }

protected:
    void OnValueChanged(bool value) override;

private:
    engine::Ref<engine::RectTransform> _switch;
    engine::Ref<engine::Graphic> _back;
    engine::Ref<engine::Text> _text;
    engine::Asset<engine::SoundClip> _customSfx;
    engine::Color _onColor = engine::Color::Green;
    engine::Vector2 _onPosition;  ///< of the knob, from its anchor
    engine::Color _offColor = engine::Color::Red;
    engine::Vector2 _offPosition;

    bool _isInited = false;
    engine::Tween _switchTweener;
    engine::Tween _colorTweener;

    FIELDS(ZephraToggle, _switch, _back, _text, _customSfx, _onColor, _onPosition, _offColor, _offPosition)
};

}  // namespace ui
