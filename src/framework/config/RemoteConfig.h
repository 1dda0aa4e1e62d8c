#pragma once

#include "engine/data/Records.h"

#include <functional>
#include <string>

namespace framework {

class AppHostBuilder;

/// Puts the values that the publisher's JSON names over those of a living record. An empty text changes nothing. What
/// is wrong with it is logged, and what came before the fault stays.
void ApplyRemoteConfig(const engine::RecordAddress& target, const std::string& json);

/// The start does so with the game's settings. `json` is asked only then.
void AddRemoteConfig(AppHostBuilder& builder, std::function<std::string()> json);

}  // namespace framework
