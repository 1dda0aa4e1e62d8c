/*
 * Plays the publisher's kit from public fields, the preferences and the language files. `Start`
 * must come first: it stores the options, reads the texts at once and reports readiness in a later
 * frame. Until then `Windows` gives nothing. Remote config reaches the game through the callback
 * in the options.
 */
#include "engine/services/desktop/DesktopPublisher.h"

#include "engine/assets/ContentFiles.h"
#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/services/desktop/Answers.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/ui/Canvas.h"

#include <filesystem>

namespace engine {

namespace {

StaticState<DesktopPublisher> publisher;

constexpr const char* PremiumKey = "Publisher.IsPremium";

// From the names `SetLanguage` takes to the file names in the languages folder. A name that isn't
// here gets English texts.
const std::map<std::string, std::string> LanguageCodes = {
    {"English", "en"},
    {"Russian", "ru"},
    {"German", "de"},
    {"French", "fr"},
    {"Spanish", "es"},
    {"Italian", "it"},
    {"Portuguese", "pt"},
    {"Japanese", "ja"},
    {"Korean", "ko"},
    {"Hindi", "hi"},
    {"Arabic", "ar"},
    {"Chinese", "zh"},
    {"ChineseSimplified", "zh"},
    {"ChineseTraditional", "zh"},
    {"Polish", "pl"},
    {"Turkish", "tr"},
};

}  // namespace

Publisher& Publisher::Current() { return *publisher; }
DesktopPublisher& DesktopPublisher::Current() { return *publisher; }

void DesktopPublisher::Start(PublisherOptions options) {
    PhoneLog::Add("Publisher.Start", options.ApplicationKey);
    _options = std::move(options);
    ReadTexts();
    // `CanStart` is read when the answer arrives, not when `Start` is called.
    AnswerLater([this] { _isInitialized = CanStart; });
}

void DesktopPublisher::ReadTexts() {
    for (const std::string& path : ContentFiles::Below("languages"))
        Guarded("the game's texts", [&] {
            // "languages/de.json" gives "de".
            const std::string language = std::filesystem::path(path).stem();
            const DataValue file = ReadJson(ContentFiles::ReadText(path).value_or(""), path);
            // Leaves only the lambda, so the loop goes on with the next file.
            if (!file.As<DataValue::Object>()) return;
            // `emplace` keeps a text that is already there, so those set before `Start` win over
            // the files. Values that aren't text are skipped.
            for (const auto& [key, text] : *file.As<DataValue::Object>())
                if (text.As<std::string>()) Texts[key].emplace(language, *text.As<std::string>());
        });
}

Ref<SceneObject> DesktopPublisher::Windows() {
    // Made on the first request after initialization; later calls return the same object.
    if (!_windows && _isInitialized) {
        SceneObject& plane = SceneObject::NewTemplate("PublisherWindows", true);
        _windows = &Clone(plane);
        // Only the clone is kept.
        DestroyNow(&plane);
        auto& canvas = _windows->Add<Canvas>();
        canvas.SetMode(CanvasMode::Overlay);
        canvas.SetSortingOrder(_options.CanvasOrder);
        Scenes::Persist(*_windows);
    }
    return _windows;
}

void DesktopPublisher::UpdateRemoteConfig(std::string json) {
    RemoteConfigText = std::move(json);
    // The new text is stored before this call, so a handler that asks for `RemoteConfig` gets it.
    // Unlike `RequestRemoteConfig`, this calls the handler immediately.
    if (_options.RemoteConfigUpdated) Guarded("remote config updated", _options.RemoteConfigUpdated);
}

void DesktopPublisher::RequestRemoteConfig() {
    PhoneLog::Add("Publisher.RequestRemoteConfig");
    // The text stays as it is; only the handler runs again.
    AnswerLater(_options.RemoteConfigUpdated);
}

bool DesktopPublisher::IsPremium() { return Preferences::GetInt(PremiumKey) != 0; }

void DesktopPublisher::SetPremium(bool premium) {
    PhoneLog::Add("Publisher.SetPremium", premium);
    Preferences::SetInt(PremiumKey, premium);
    // Writes the change out now instead of leaving it to a later flush.
    Preferences::Flush();
}

void DesktopPublisher::RevokeConsent() { PhoneLog::Add("Publisher.RevokeConsent"); }

void DesktopPublisher::ShowRatingPopup(int kind) {
    PhoneLog::Add("Publisher.ShowRatingPopup", kind);
    HasShownRating = true;
}

void DesktopPublisher::SetLanguage(const std::string& language) {
    PhoneLog::Add("Publisher.SetLanguage", language);
    _language = language;
}

// Only an unknown key gives no message. For "German" the text under "de" is returned with false;
// if there is none, the English one is returned with true, which marks the substitute. A key
// without English either gives an empty text, also with true.
std::optional<Publisher::Message> DesktopPublisher::FindMessage(const std::string& key) {
    auto found = Texts.find(key);
    if (found == Texts.end()) return std::nullopt;
    const auto& texts = found->second;
    auto code = LanguageCodes.find(_language);
    if (code != LanguageCodes.end())
        if (auto text = texts.find(code->second); text != texts.end()) return Message{text->second, false};
    auto english = texts.find("en");
    return Message{english == texts.end() ? "" : english->second, true};
}

std::optional<std::map<std::string, std::string>> DesktopPublisher::FindMessageRecord(const std::string& key) {
    auto found = Texts.find(key);
    if (found == Texts.end()) return std::nullopt;
    std::map<std::string, std::string> record;
    // A key with German and English texts gives "text_de" and "text_en".
    for (const auto& [language, text] : found->second) record["text_" + language] = text;
    return record;
}

}  // namespace engine
