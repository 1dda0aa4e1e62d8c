/*
 * Keeps the preferences in a map that is filled from the file on first use and written back as one
 * JSON object by Flush. The accessors reach the map through Values(), which does the reading;
 * setting or deleting a value then marks the store as changed. Flush can do without Values(),
 * because nothing is marked as changed before the file has been read.
 */
#include "engine/data/Preferences.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"

#include <map>
#include <optional>
#include <utility>

namespace engine {

namespace {

constexpr std::string_view File = "preferences.json";

struct Store {
    std::map<std::string, DataValue, std::less<>> Values;
    bool IsRead = false;
    bool IsFileDamaged = false;
    bool IsChanged = false;
};
StaticState<Store> store;

void ReadFile(Store& into) {
    DataValue data = ReadJson(Files::ReadText(File), File);
    const auto* members = data.As<DataValue::Object>();
    // Checked before the first insertion, so a file that is refused leaves the map empty. An empty
    // file reads as null and is refused too.
    if (!members) throw FormatError("The preferences are no object, but " + data.Describe());
    for (const auto& [key, value] : *members) into.Values.insert_or_assign(key, value);
}

Store& Values() {
    // IsRead is set before the attempt, so a file that fails is not tried again on every access.
    if (!std::exchange(store->IsRead, true) && Files::Exists(File)) {
        try {
            ReadFile(*store);
        } catch (const Error&) {
            // The game must start all the same.
            ReportException("reading the preferences");
            store->IsFileDamaged = true;
        }
    }
    return *store;
}

// Null for a missing key and also for a value of another type: GetInt on a stored text returns
// `otherwise`. The pointer leads into the map, so copy the value before changing the entry.
template <class T>
const T* Find(std::string_view key) {
    auto found = Values().Values.find(key);
    return found == Values().Values.end() ? nullptr : found->second.As<T>();
}

void Set(std::string_view key, DataValue value) {
    Values().Values.insert_or_assign(std::string(key), std::move(value));
    store->IsChanged = true;
}

}  // namespace

bool Preferences::Has(std::string_view key) { return Values().Values.contains(key); }

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const auto* value = Find<std::string>(key);
    return value ? *value : std::string(otherwise);
}
std::int32_t Preferences::GetInt(std::string_view key, std::int32_t otherwise) {
    const auto* value = Find<std::int32_t>(key);
    return value ? *value : otherwise;
}
float Preferences::GetFloat(std::string_view key, float otherwise) {
    if (const auto* value = Find<float>(key)) return *value;
    // After a restart 0.5 is a double, and 1 a whole number.
    if (const auto* value = Find<double>(key)) return static_cast<float>(*value);
    const auto* value = Find<std::int32_t>(key);
    return value ? static_cast<float>(*value) : otherwise;
}

void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, value); }
void Preferences::SetInt(std::string_view key, std::int32_t value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::Delete(std::string_view key) {
    auto found = Values().Values.find(key);
    // A key that does not exist causes no write.
    if (found == Values().Values.end()) return;
    store->Values.erase(found);
    store->IsChanged = true;
}

void Preferences::Flush() {
    if (!store->IsChanged) return;
    std::string text = WriteJson(DataValue::Object(store->Values.begin(), store->Values.end()));
    try {
        // The damaged file is set aside before a new one is written under its name. Its flag is
        // cleared at once, so a retry after a failed write does not set it aside again. IsChanged
        // is cleared only after the write, or there would be no retry.
        if (store->IsFileDamaged) Files::SetAside(File);
        store->IsFileDamaged = false;
        Files::WriteText(File, text);
        store->IsChanged = false;
    } catch (const Error&) {
        ReportException("writing the preferences");
    }
}

}  // namespace engine
