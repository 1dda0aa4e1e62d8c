/*
 * Serves texts from the current publisher and keeps the publisher's language in line with the
 * provider's. Initialize reads the enabled languages, then chooses the current one among them, and
 * reports the choice back. Until then only English is enabled and current.
 */
#include "ui/localization/VantorKitLocalizationProvider.h"

#include "engine/core/Log.h"
#include "engine/services/Publisher.h"
#include "ui/localization/GameLanguages.h"

#include <algorithm>

namespace ui {

namespace {

// English needs no switch. The loop leaves out the first entry of GameLanguages, which has to be
// English, or it could be listed twice. A language whose code is "fr" is enabled by "+" under
// "text_fr"; without the record English stays alone.
std::vector<const engine::Culture*> FindEnabled() {
    std::vector<const engine::Culture*> enabled{&English()};
    const auto switches = engine::Publisher::Current().FindMessageRecord("_enable_lang");
    if (!switches) return enabled;
    for (const GameLanguage& language : GameLanguages().subspan(1)) {
        const auto found = switches->find("text_" + language.Culture.Language());
        if (found != switches->end() && found->second == "+") enabled.push_back(&language.Culture);
    }
    return enabled;
}

/// None for a language that the game doesn't have.
const engine::Culture* CultureOf(const std::string& publisherName) {
    // "ChineseTraditional", for instance, is looked up as "Chinese", while the error below still
    // shows the full name.
    const std::string name =
        publisherName.starts_with("Chinese") ? "Chinese" : publisherName;  // one script serves both
    const auto found = std::ranges::find(GameLanguages(), name, &GameLanguage::PublisherName);
    if (found != GameLanguages().end()) return &found->Culture;
    engine::Log::Error("Language '" + publisherName + "' not implemented in localization provider.");
    return nullptr;
}

// Sets the publisher's language only where it differs. A name that CultureOf shortened is replaced
// too: "ChineseTraditional" becomes the entry's own PublisherName.
void TellPublisher(const engine::Culture& culture) {
    auto& publisher = engine::Publisher::Current();
    for (const GameLanguage& language : GameLanguages())
        if (language.Culture == culture && publisher.Language() != language.PublisherName)
            publisher.SetLanguage(language.PublisherName);
}

}  // namespace

VantorKitLocalizationProvider::VantorKitLocalizationProvider() : _enabled{&English()}, _current(&English()) {}

void VantorKitLocalizationProvider::Initialize() {
    // Must precede the choice below, which checks the wanted language against this list.
    _enabled = FindEnabled();
    const engine::Culture* wanted = CultureOf(engine::Publisher::Current().Language());
    // An unknown or disabled language ends in English, and the next line then changes the
    // publisher's language to match.
    _current = wanted && IsEnabled(*wanted) ? wanted : &DefaultCulture();
    TellPublisher(*_current);
}

const engine::Culture& VantorKitLocalizationProvider::DefaultCulture() const { return English(); }

bool VantorKitLocalizationProvider::IsEnabled(const engine::Culture& culture) const {
    // Compares cultures by value, so an equal culture at another address is accepted.
    return std::ranges::any_of(_enabled, [&](const engine::Culture* enabled) { return *enabled == culture; });
}

bool VantorKitLocalizationProvider::TryChangeCurrentCulture(const engine::Culture& culture) {
    if (!IsEnabled(culture)) return false;
    TellPublisher(culture);
    // Keeps the address of the argument itself, not of the equal entry in _enabled, so that object
    // must outlive its use here.
    _current = &culture;
    return true;
}

bool VantorKitLocalizationProvider::HasLocalizedString(const std::string& key) const {
    return engine::Publisher::Current().FindMessage(key).has_value();
}

std::optional<LocalizedStringResult> VantorKitLocalizationProvider::GetLocalizedString(const std::string& key) const {
    auto message = engine::Publisher::Current().FindMessage(key);
    if (!message) return std::nullopt;
    // A text that the publisher served in its default language carries the English culture, so it
    // isn't treated as one in the current language.
    return LocalizedStringResult{std::move(message->Text), message->IsDefaultLanguage ? &DefaultCulture() : _current};
}

}  // namespace ui
