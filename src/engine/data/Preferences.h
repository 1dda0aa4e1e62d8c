#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// Small named values on the player's device. They are kept in memory and written when the game pauses or ends; call
/// Flush after a change that must not be lost.
namespace Preferences {

bool Has(std::string_view key);
std::string GetText(std::string_view key, std::string_view otherwise = {});
std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);

void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, std::int32_t value);
void SetFloat(std::string_view key, float value);
void Delete(std::string_view key);

/// A failure is logged, and the next Flush tries again.
void Flush();

}  // namespace Preferences
}  // namespace engine
