#include "framework/config/BuildInfo.h"

#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"

#include <algorithm>

namespace framework {

REGISTER_TYPE(BuildInfoData)

void BuildInfoData::FieldRules(engine::FieldTable& fields) { fields["_commitId"].Named("CommitId"); }

engine::Version BuildInfo::Version() {
    engine::Version version;
    if (auto parsed = engine::Version::Parse(engine::Engine::Options().Version))
        version = *parsed;
    else
        engine::Log::Warning("Failed to parse the application version.");
    version.Build = std::max(version.Build, 0);
    version.Revision = std::max(engine::Settings<BuildInfoData>().Revision, 0);
    return version;
}

std::string BuildInfo::FormatedVersion() { return "v" + Version().ToString(); }
std::string BuildInfo::CommitId() { return engine::Settings<BuildInfoData>().CommitId; }

}  // namespace framework
