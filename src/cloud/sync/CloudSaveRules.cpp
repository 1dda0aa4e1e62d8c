/*
 * Keeps no state: a check picks the newest registry entry, tests its version, then decides whether
 * the player must choose. Its result settles whether uploads are allowed and requested.
 */
#include "cloud/sync/CloudSaveRules.h"

#include "engine/core/Errors.h"
#include "game/core/data/GameSaveData.h"

#include <algorithm>
#include <tuple>

namespace cloud {

std::optional<GameSaveMetadata> CloudSaveRules::NewestSave(const GameSavesRegistry& registry) {
    std::optional<GameSaveMetadata> newest;
    for (const GameSavesRegistryItem& item : registry) {
        // Relies on the last entry having the latest creation time; an empty registry never
        // reaches back().
        if (item.CreateTime != registry.back().CreateTime) continue;
        auto metadata = item.MetadataAs<GameSaveMetadata>();
        // Skipping an unreadable candidate could pass off another save as the newest.
        if (!metadata) return std::nullopt;
        metadata->Id = item.Id;
        if (!newest || metadata->CloudSaveTime >= newest->CloudSaveTime) newest = metadata;
    }
    return newest;
}

std::string CloudSaveRules::WithoutPrefix(const std::string& version) {
    return version.starts_with('v') ? version.substr(1) : version;
}

bool CloudSaveRules::CheckGameVersion(const std::string& version, const engine::Version& running) {
    if (version.empty()) return true;
    const auto saved = engine::Version::Parse(WithoutPrefix(version));
    if (!saved) throw engine::FormatError("The cloud save's game version can't be read.");
    return std::tie(saved->Major, saved->Minor, saved->Build) <= std::tie(running.Major, running.Minor, running.Build);
}

bool CloudSaveRules::ShouldShowSaveSelectionScreen(game::GameSaveData& local, const GameSaveMetadata& cloud,
                                                   int syncDeltaSeconds) {
    if (local.CloudSaveInstanceId() != cloud.CloudSaveInstanceId) return true;
    if (!local.KnownCloudSaves.empty()) return !local.KnowsCloudSave(cloud.Id);
    constexpr engine::TimeSpan minute(engine::TimeSpan::TicksPerMinute);
    // A delta of 90 turns 10:06:20 into 10:04:50; a local 10:04:10 falls in the same minute, so
    // nothing is asked. Negative deltas count as 0.
    const engine::DateTime cloudTime = cloud.CloudSaveTime.ToUtc().AddSeconds(-std::max(syncDeltaSeconds, 0));
    return local.CloudSaveTime.ToUtc().RoundDown(minute) < cloudTime.RoundDown(minute);
}

bool CloudSaveRules::NeedsUpload(AuthenticationMode mode, CheckCloudSaveResult result) {
    // A restored session uploads only after the local save was chosen; other modes also do after
    // NoData or AsIs.
    if (mode == AuthenticationMode::RestoreSession) return result == CheckCloudSaveResult::UsedLocalSave;
    return result != CheckCloudSaveResult::None && result != CheckCloudSaveResult::UsedCloudSave;
}

bool CloudSaveRules::AllowsUploads(CheckCloudSaveResult result) {
    return result != CheckCloudSaveResult::None && result != CheckCloudSaveResult::VersionMismatch;
}

}  // namespace cloud
