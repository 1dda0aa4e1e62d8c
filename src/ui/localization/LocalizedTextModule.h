#pragma once

#include "engine/data/EnumNames.h"
#include "engine/text/Culture.h"
#include "engine/ui/Text.h"
#include "ui/controls/ComponentModule.h"

#include <functional>
#include <string>

namespace ui {

struct LocalizedStringEntity;

enum class StringCaseOverriding { Disabled, ToLower, ToUpper };
ENUM_NAMES(StringCaseOverriding, Disabled, ToLower, ToUpper)

/// Localizes the Text on its object: the text, a font that has its letters, and the reading direction. Changes apply in
/// the next frame, or with UpdateView.
class LocalizedTextModule : public ComponentModule<engine::Text> {
public:
    /// Transforms the localized text before it is shown, for example to insert numbers.
    using Formatter = std::function<std::string(const engine::Culture& culture, const std::string& text)>;

    const std::string& Key() const { return _key; }
    bool HasKey() const { return !_key.empty(); }
    void SetKey(const std::string& key, bool forceUpdateView = false);

    /// A text that is shown instead of the key's; it counts as written in the current language unless another is named.
    bool HasCustomText() const { return !_customText.empty(); }
    void SetCustomText(std::string text, bool forceUpdateView = false);
    void SetCustomText(std::string text, const engine::Culture& culture, bool forceUpdateView = false);
    void SetCustomText(const LocalizedStringEntity& text, bool forceUpdateView = false);  ///< unused
    /// The old text stays until something else changes, unless the view is updated at once.
    void RemoveCustomText(bool forceUpdateView = false);

    /// The custom text, or what is shown; an empty one removes the custom text.
    std::string Text() const;
    void SetText(std::string text);

    /// The text shown while localization is off; by default the authored text.
    const std::string& InactiveServiceText() const { return _inactiveServiceText; }  ///< unused
    void SetInactiveServiceText(std::string text);

    void SetFormatter(Formatter formatter);
    /// The alignment in left-to-right languages.
    engine::Alignment Alignment() const { return _alignment; }
    void SetAlignment(engine::Alignment alignment);
    void SetAllowFontOverriding(bool allow) { Change(_allowFontOverriding, allow); }                    ///< unused
    void SetAllowFontSizeOverriding(bool allow) { Change(_allowFontSizeOverriding, allow); }            ///< unused
    void SetAllowTextAlignmentOverriding(bool allow) { Change(_allowTextAlignmentOverriding, allow); }  ///< unused
    void SetStringCaseOverriding(StringCaseOverriding overriding) {                                     ///< unused
        Change(_stringCaseOverriding, overriding);
    }

    void UpdateView(bool force = false);

    /// The mirrored alignment for right-to-left languages.
    static engine::Alignment OverrideRltTextAlignment(engine::Alignment alignment);

protected:
    void OnEnable() override;
    void Update() override { UpdateView(); }

private:
    template <class T>
    void Change(T& member, T value) {
        if (member != value) _dirty = true;
        member = value;
    }
    void RememberDesign();
    bool IsStale() const;
    LocalizedStringEntity FindText() const;

    std::string _key;
    std::string _inactiveServiceText;
    bool _allowFontOverriding = true;
    bool _allowFontSizeOverriding = true;
    bool _allowTextAlignmentOverriding = true;
    StringCaseOverriding _stringCaseOverriding = StringCaseOverriding::Disabled;
    bool _nonBreakingSpaces = false;

    bool _dirty = true;
    const engine::Culture* _shownIn = nullptr;  ///< the current culture when the view was updated
    std::string _customText;
    const engine::Culture* _customTextCulture = nullptr;
    Formatter _formatter;

    // The text's authored font, size and alignment. They are stored, so that a clone of a live text keeps them.
    bool _isDesignKnown = false;
    engine::Asset<engine::Font> _baseFont;
    int _baseFontSize = 0;
    engine::Alignment _alignment = engine::Alignment::MiddleCenter;

    FIELDS(LocalizedTextModule, _key, _inactiveServiceText, _allowFontOverriding, _allowFontSizeOverriding,
           _allowTextAlignmentOverriding, _stringCaseOverriding, _nonBreakingSpaces, _isDesignKnown, _baseFont,
           _baseFontSize, _alignment)
};

}  // namespace ui
