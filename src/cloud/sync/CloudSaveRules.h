#pragma once

#include "cloud/backend/GameSavesRegistry.h"
#include "cloud/backend/NakamaService.h"
#include "cloud/data/GameSaveMetadata.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "engine/text/Version.h"

#include <optional>
#include <string>

/// The decisions of a cloud save check.
namespace cloud::CloudSaveRules {

/// The metadata of the newest save, with its `Id`; among saves of the same second the upload time decides. None when
/// the registry is empty or that metadata can't be read.
std::optional<GameSaveMetadata> NewestSave(const GameSavesRegistry& registry);

/// "v1.2.3.4" becomes "1.2.3.4".
std::string WithoutPrefix(const std::string& version);
/// Whether the running game can read a save of that version: it is empty or not newer, the revision aside. Throws
/// FormatError for a text that is no version.
bool CheckGameVersion(const std::string& version, const engine::Version& running);

/// The cloud save descends from another new game, or holds progress that the local save lacks. A local save without
/// `KnownCloudSaves` goes by the time: it lacks what was uploaded in a later minute than its own last upload.
bool ShouldShowSaveSelectionScreen(game::GameSaveData& local, const GameSaveMetadata& cloud, int syncDeltaSeconds);

/// Whether an upload is asked for after a check. It is still subject to `AllowsUploads`.
bool NeedsUpload(AuthenticationMode mode, CheckCloudSaveResult result);
bool AllowsUploads(CheckCloudSaveResult result);

}  // namespace cloud::CloudSaveRules
