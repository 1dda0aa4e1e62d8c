#pragma once

#include "engine/maths/Vector.h"

#include <optional>
#include <string>
#include <string_view>

namespace devconsole {

/// What the console remembers between runs, kept in the preferences.
namespace ConsoleStateData {

inline constexpr std::string_view KeyPrefix = "Talvor.DevConsole.";
std::string GetFullQualifiedKey(std::string_view key);

bool GetBool(std::string_view key, bool defaultValue);
void SetBool(std::string_view key, bool value);

/// Present only when both components are stored.
std::optional<engine::Vector2> GetVector2(std::string_view key);
engine::Vector2 GetVector2(std::string_view key, engine::Vector2 defaultValue);  ///< unused
/// No value deletes the entry.
void SetVector2(std::string_view key, std::optional<engine::Vector2> value);

}  // namespace ConsoleStateData

}  // namespace devconsole
