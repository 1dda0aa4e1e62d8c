/*
 * Reads and writes small values in the preferences under keys that share one prefix. A bool is
 * kept as an integer, and a vector as two floats: the key "pos" becomes two entries that end in
 * pos.x and pos.y.
 */
#include "devconsole/core/ConsoleStateData.h"

#include "engine/data/Preferences.h"

namespace devconsole {

namespace Preferences = engine::Preferences;
using engine::Vector2;

std::string ConsoleStateData::GetFullQualifiedKey(std::string_view key) { return std::string(KeyPrefix).append(key); }

// A stored number above 0 reads as true. The default goes through the same 1 or 0, so a missing
// key gives it back unchanged.
bool ConsoleStateData::GetBool(std::string_view key, bool defaultValue) {
    return Preferences::GetInt(GetFullQualifiedKey(key), defaultValue ? 1 : 0) > 0;
}

void ConsoleStateData::SetBool(std::string_view key, bool value) {
    Preferences::SetInt(GetFullQualifiedKey(key), value ? 1 : 0);
}

std::optional<Vector2> ConsoleStateData::GetVector2(std::string_view key) {
    const std::string name = GetFullQualifiedKey(key);
    if (!Preferences::Has(name + ".x") || !Preferences::Has(name + ".y")) return std::nullopt;
    return Vector2{Preferences::GetFloat(name + ".x"), Preferences::GetFloat(name + ".y")};
}

Vector2 ConsoleStateData::GetVector2(std::string_view key, Vector2 defaultValue) {
    return GetVector2(key).value_or(defaultValue);
}

void ConsoleStateData::SetVector2(std::string_view key, std::optional<Vector2> value) {
    const std::string name = GetFullQualifiedKey(key);
    if (value) {
        Preferences::SetFloat(name + ".x", value->x);
        Preferences::SetFloat(name + ".y", value->y);
    } else {
        Preferences::Delete(name + ".x");
        Preferences::Delete(name + ".y");
    }
}

}  // namespace devconsole
