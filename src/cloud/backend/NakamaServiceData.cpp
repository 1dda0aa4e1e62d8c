/*
 * Stores the cloud session as one JSON text in the preferences and rebuilds it from there. Loading
 * takes what it can read and leaves the rest empty, so a missing or damaged record gives empty
 * tokens, not an error. Saving replaces the whole record, tokens and custom values together.
 */
#include "cloud/backend/NakamaServiceData.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

namespace cloud {

using engine::DataValue;

static std::string TextOf(const DataValue* value) {
    return value && value->Is<std::string>() ? *value->As<std::string>() : std::string();
}
// An absent token is stored as null, which TextOf turns back into empty text when the record is
// loaded.
static DataValue TextOrNull(const std::string& text) { return text.empty() ? DataValue() : DataValue(text); }

NakamaServiceData NakamaServiceData::LoadOrCreate() {
    DataValue stored;
    try {
        stored = engine::ReadJson(engine::Preferences::GetText(NakamaServiceDataKey));
    } catch (const engine::FormatError&) {
        // The parser's message might quote a token.
        engine::Log::Warning("The stored cloud session can't be read.");
    }
    NakamaServiceData data;
    data.AuthToken = TextOf(stored.Find("AuthToken"));
    data.RefreshToken = TextOf(stored.Find("RefreshToken"));
    // Anything other than an object here counts as no custom values.
    if (const DataValue* custom = stored.Find("_customData"); custom && custom->Is<DataValue::Object>())
        for (const auto& [key, value] : *custom->As<DataValue::Object>()) data.SetString(key, TextOf(&value));
    return data;
}

void NakamaServiceData::Save() const {
    DataValue custom;
    // Without entries custom stays null, and LoadOrCreate reads that as an empty map.
    for (const auto& [key, value] : _customData) custom[key] = value;
    const DataValue record = DataValue::Object{
        {"AuthToken", TextOrNull(AuthToken)}, {"RefreshToken", TextOrNull(RefreshToken)}, {"_customData", custom}};
    engine::Preferences::SetText(NakamaServiceDataKey, engine::WriteJson(record));
}

void NakamaServiceData::Remove() {
    engine::Preferences::Delete(NakamaServiceDataKey);
    // Otherwise a crash would sign the player in again.
    engine::Preferences::Flush();
}

std::string NakamaServiceData::GetString(const std::string& key, const std::string& defaultValue) const {
    const auto found = _customData.find(key);
    return found == _customData.end() ? defaultValue : found->second;
}

}  // namespace cloud
