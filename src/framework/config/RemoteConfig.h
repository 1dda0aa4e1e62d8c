#pragma once

#include "engine/data/Records.h"

#include <functional>
#include <string>

namespace framework {

class AppHostBuilder;

/// Overwrites the fields of a live record with those in the JSON. An empty text changes nothing. An error is logged,
/// and the fields read before it stay.
void ApplyRemoteConfig(const engine::RecordAddress& target, const std::string& json);

/// Applies remote config to the game's settings during start-up. `json` is called only then.
void AddRemoteConfig(AppHostBuilder& builder, std::function<std::string()> json);

}  // namespace framework
