/*
 * Keeps a map of texts for each culture name, and looks keys up in the current language, then in
 * the default one. English stands in as the default while no language is added. Cultures are held
 * by pointer, so they must outlive the provider.
 */
#include "ui/localization/InMemoryLocalizationProvider.h"

#include "engine/core/Errors.h"
#include "ui/localization/GameLanguages.h"

namespace ui {

using engine::Culture;

void InMemoryLocalizationProvider::AddCulture(const Culture& culture, bool isDefault) {
    // Adding a language again keeps its texts and does not list it twice, but can still make it
    // the default.
    if (_texts.try_emplace(culture.Name()).second) _cultures.push_back(&culture);
    if (isDefault || !_default) _default = &culture;
}

void InMemoryLocalizationProvider::SetLocalizedStrings(const Culture& culture, Texts texts) {
    AddCulture(culture);
    // Replaces all earlier texts of the language; nothing is merged.
    _texts[culture.Name()] = std::move(texts);
}

InMemoryLocalizationProvider::Texts& InMemoryLocalizationProvider::GetLocalizedStrings(const Culture& culture) {
    if (auto found = _texts.find(culture.Name()); found != _texts.end()) return found->second;
    throw engine::KeyNotFound("Culture '" + culture.Name() + "' not found.");
}

void InMemoryLocalizationProvider::SetDefaultCulture(const Culture& culture) {
    // Called for its exception, which leaves the default as it was.
    GetLocalizedStrings(culture);
    _default = &culture;
}

const Culture& InMemoryLocalizationProvider::DefaultCulture() const { return _default ? *_default : English(); }

bool InMemoryLocalizationProvider::TryChangeCurrentCulture(const Culture& culture) {
    if (!_texts.contains(culture.Name())) return false;
    _current = &culture;
    return true;
}

bool InMemoryLocalizationProvider::HasLocalizedString(const std::string& key) const {
    // Ignores the default language, so this can be false for a key that GetLocalizedString still
    // finds.
    return FindText(CurrentCulture(), key) != nullptr;
}

std::optional<LocalizedStringResult> InMemoryLocalizationProvider::GetLocalizedString(const std::string& key) const {
    // The result carries the culture in which the text was found, which tells the caller about a
    // fallback.
    for (const Culture* culture : {&CurrentCulture(), &DefaultCulture()})
        if (const std::string* text = FindText(*culture, key)) return LocalizedStringResult{*text, culture};
    return std::nullopt;
}

const std::string* InMemoryLocalizationProvider::FindText(const Culture& culture, const std::string& key) const {
    const auto texts = _texts.find(culture.Name());
    if (texts == _texts.end()) return nullptr;
    const auto text = texts->second.find(key);
    return text == texts->second.end() ? nullptr : &text->second;
}

}  // namespace ui
