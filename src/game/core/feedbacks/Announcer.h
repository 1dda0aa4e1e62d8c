#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Outline;
class Text;
}  // namespace engine

namespace ui {
class LocalizedTextModule;
}

namespace game {

/// Pops up a short message, such as praise or a correction.
class Announcer final : public engine::Component {
public:
    struct Phrase {
        std::string Key;
        std::string InactiveServiceText;  ///< shown while the localization service is inactive; empty: the key

        FIELDS(Phrase, Key, InactiveServiceText)
    };
    static constexpr float UntilHidden = -1;

    /// Shows the phrase for `seconds` after it has popped up. Replaces the current one.
    void Show(const Phrase& phrase, float seconds, std::optional<engine::Color> outline = {});
    void ShowGood();          ///< unused
    void ShowGoodInfinite();  ///< unused
    void ShowBad();           ///< unused
    void Hide();

protected:
    void Awake() override;

private:
    static const Phrase& AnyOf(const std::vector<Phrase>& phrases);
    void ChangeOutline(float alpha, float width, engine::Ease ease, float delay);

    engine::Ref<engine::Text> _text;
    engine::Ref<ui::LocalizedTextModule> _localizedText;
    engine::Ref<engine::Outline> _outline;
    engine::Color _goodOutlineColor, _badOutlineColor;
    std::vector<Phrase> _good, _bad;
    float _outlineWidth = 0;

    FIELDS(Announcer, _text, _localizedText, _outline, _goodOutlineColor, _badOutlineColor, _good, _bad)
};

}  // namespace game
