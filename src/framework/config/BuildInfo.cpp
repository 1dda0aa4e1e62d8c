/*
 * Combines the version in the engine's start options with the revision and commit kept in the
 * BuildInfoData settings. Version() composes the number once and keeps it, and FormatedVersion()
 * builds on that, while CommitId() reads the settings at each call. Save() writes the same record
 * as JSON below a content folder.
 */
#include "framework/config/BuildInfo.h"

#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "framework/config/LazyValue.h"

#include <algorithm>

namespace framework {

REGISTER_TYPE(BuildInfoData)

void BuildInfoData::FieldRules(engine::FieldTable& fields) { fields["_commitId"].Named("CommitId"); }

static engine::Version Compose() {
    engine::Version version;
    if (auto parsed = engine::Version::Parse(engine::Engine::Options().Version))
        version = *parsed;
    else
        engine::Log::Warning("Failed to parse the application version.");
    version.Build = std::max(version.Build, 0);
    // The settings' revision replaces any fourth number that was parsed, and is set even when
    // parsing failed. A negative one becomes 0.
    version.Revision = std::max(engine::Settings<BuildInfoData>().Revision, 0);
    return version;
}

engine::Version BuildInfo::Version() {
    // The value is composed on the first call, so later changes to the settings don't show in it.
    static engine::StaticState<LazyValue<engine::Version>> version(
        [] { return LazyValue<engine::Version>::Create(&Compose); });
    return version->Value();
}
std::string BuildInfo::FormatedVersion() { return "v" + Version().ToString(); }
std::string BuildInfo::CommitId() { return engine::Settings<BuildInfoData>().CommitId; }

void BuildInfo::Save(const std::string& contentFolder, int revision, const std::string& commitId) {
    BuildInfoData data;
    data.Revision = revision;
    data.CommitId = commitId;
    engine::Files::WriteText(contentFolder + "/settings/BuildInfoData.json",
                             engine::WriteJson(engine::WriteRecord(data)));
}

}  // namespace framework
