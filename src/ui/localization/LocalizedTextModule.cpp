/*
 * Keeps a Text component in step with a key, a custom text or the current language. A changed
 * setting raises the dirty flag, and the next UpdateView, from Update or a direct call, finds the
 * text and writes it with its font, size, line order and alignment. These are derived each time
 * from the remembered design, not from what the view shows, so RememberDesign has to run before
 * the first write to the view.
 */
#include "ui/localization/LocalizedTextModule.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "ui/localization/BidirectionalTextUtils.h"
#include "ui/localization/LocalizationService.h"

namespace ui {

using engine::Culture;

void LocalizedTextModule::SetKey(const std::string& key, bool forceUpdateView) {
    // An unchanged key ends the call here, even when forceUpdateView is set.
    if (_key == key) return;
    Change(_key, key);
    if (forceUpdateView) UpdateView();
}

void LocalizedTextModule::SetCustomText(std::string text, bool forceUpdateView) {
    // The text is bound to the language that is current now; a later language switch doesn't
    // change its culture.
    SetCustomText(std::move(text), LocalizationService::Instance().CurrentCulture(), forceUpdateView);
}
void LocalizedTextModule::SetCustomText(const LocalizedStringEntity& text, bool forceUpdateView) {
    SetCustomText(text.Value, text.Culture, forceUpdateView);
}
void LocalizedTextModule::SetCustomText(std::string text, const Culture& culture, bool forceUpdateView) {
    _customText = std::move(text);
    // Only the address is kept, so the culture must live as long as the custom text is in use.
    _customTextCulture = &culture;
    _dirty = true;
    if (forceUpdateView) UpdateView();
}

void LocalizedTextModule::RemoveCustomText(bool forceUpdateView) {
    if (!HasCustomText()) return;
    _customText.clear();
    // Clearing doesn't raise _dirty, so an unforced UpdateView could return without touching the
    // view.
    if (forceUpdateView) UpdateView(true);
}

std::string LocalizedTextModule::Text() const {
    if (HasCustomText()) return _customText;
    if (!LocalizationService::Instance().IsEnabled()) return _inactiveServiceText;
    return MainComponent() ? MainComponent()->Value() : "";
}
void LocalizedTextModule::SetText(std::string text) {
    if (text.empty())
        RemoveCustomText();
    else
        SetCustomText(std::move(text));
}

void LocalizedTextModule::SetInactiveServiceText(std::string text) { Change(_inactiveServiceText, std::move(text)); }

void LocalizedTextModule::SetFormatter(Formatter formatter) {
    // Function objects can't be compared, so Change is no help here and each call counts as a
    // change.
    _formatter = std::move(formatter);
    _dirty = true;
}

void LocalizedTextModule::SetAlignment(engine::Alignment alignment) {
    // Has to come first: the first successful RememberDesign copies the view's alignment and would
    // later overwrite the one set here.
    RememberDesign();
    Change(_alignment, alignment);
}

void LocalizedTextModule::OnEnable() {
    ComponentModule::OnEnable();
    RememberDesign();
    if (LocalizationService::Instance().IsReady())
        UpdateView();
    else
        engine::Log::Warning("LocalizationService is not ready.", this);
}

void LocalizedTextModule::RememberDesign() {
    TryAssignMainComponent();
    const engine::Text* view = MainComponent();
    // The flag is raised only once there is a view, so a call that comes too early can be made
    // good by a later one. In a clone the stored flag is already true, which keeps the stored
    // design from being replaced by a font or size that was overridden for a language.
    if (!view || std::exchange(_isDesignKnown, true)) return;
    _baseFont = view->Font();
    _baseFontSize = view->Size();
    _alignment = view->Alignment();
    if (_inactiveServiceText.empty()) _inactiveServiceText = view->Value();
}

bool LocalizedTextModule::IsStale() const {
    const LocalizationService& service = LocalizationService::Instance();
    // A view updated before the service was ready has a null _shownIn, so it counts as stale as
    // soon as the service is ready.
    return _dirty || (service.IsReady() && _shownIn != &service.CurrentCulture());
}

LocalizedStringEntity LocalizedTextModule::FindText() const {
    const LocalizationService& service = LocalizationService::Instance();
    // A custom text wins over the key, and the key counts only while the service is enabled. With
    // the service off and no custom text, the inactive text is used; with it on and no key, the
    // text is empty.
    if (service.IsEnabled() && !HasCustomText() && HasKey()) return service.GetLocalizedStringEntity(_key);
    const Culture& culture = HasCustomText() ? *_customTextCulture : service.CurrentCulture();
    const LanguageSettings* settings = service.IsReady() ? service.GetLanguageSettings(culture) : nullptr;
    if (HasCustomText()) return {_customText, culture, settings};
    return {service.IsEnabled() ? "" : _inactiveServiceText, culture, settings};
}

void LocalizedTextModule::UpdateView(bool force) {
    if (!force && !IsStale()) return;
    RememberDesign();
    engine::Text* view = MainComponent();
    if (!view) return;
    // Lowered before the formatter runs, so a setting changed from inside it is picked up by the
    // next update.
    _dirty = false;
    _shownIn = LocalizationService::Instance().IsReady() ? &Culture::Current() : nullptr;

    const LocalizedStringEntity found = FindText();
    const LanguageSettings* settings = found.LanguageSettings;
    // Looked up by the authored font, because the view may already show the replacement for the
    // previous language.
    const FontOverride* font = settings ? settings->GetFontOverride(_baseFont.Get()) : nullptr;
    const bool isOverridden = font && font->OverridingFont && _allowFontOverriding;
    view->SetFont(isOverridden ? font->OverridingFont.Get() : _baseFont.Get());
    // The size factor applies even if the entry names no replacement font or font overriding is
    // off. It starts from the authored size, so 30 with a factor of 1.2 gives 36 however often the
    // view is updated.
    const float multiplier = font && _allowFontSizeOverriding ? font->SizeMultiplier : 1;
    view->SetSize(engine::RoundToInt(static_cast<float>(_baseFontSize) * multiplier));

    const bool isRightToLeft = found.Culture.IsRightToLeft();
    view->SetLineOrder(isRightToLeft ? &BidirectionalTextUtils::ConvertToLtr : nullptr);
    const bool isMirrored = isRightToLeft && _allowTextAlignmentOverriding;
    view->SetAlignment(isMirrored ? OverrideRltTextAlignment(_alignment) : _alignment);

    std::string text = _formatter ? _formatter(found.Culture, found.Value) : found.Value;
    // Case is changed after formatting, so it also affects what the formatter inserted.
    if (_stringCaseOverriding == StringCaseOverriding::ToUpper) text = engine::ToUpper(text);
    if (_stringCaseOverriding == StringCaseOverriding::ToLower) text = engine::ToLower(text);
    if (_nonBreakingSpaces)
        for (std::size_t at = 0; (at = text.find(' ', at)) != text.npos;) text.replace(at, 1, "\u00a0");
    // By now each plain space is a non-breaking one; its two UTF-8 bytes contain no plain space,
    // so the search above moves on after each replacement.
    view->SetValue(std::move(text));
}

engine::Alignment LocalizedTextModule::OverrideRltTextAlignment(engine::Alignment alignment) {
    // Relies on alignments being numbered in rows of three, from left to right. Column c becomes 2
    // - c in the same row: 3 has column 0 and gives 3 - 0 + 2 - 0 = 5, 5 gives 3, and the centre 4
    // stays 4.
    const int place = static_cast<int>(alignment);
    const int column = place % 3;
    return static_cast<engine::Alignment>(place - column + 2 - column);
}

REGISTER_TYPE(LocalizedTextModule)

}  // namespace ui
