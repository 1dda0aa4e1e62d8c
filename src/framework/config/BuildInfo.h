#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/text/Version.h"

#include <string>

namespace framework {

/// The build's revision and commit: the asset "BuildInfoData".
class BuildInfoData : public engine::AssetObject {
public:
    int Revision = 0;
    std::string CommitId;

private:
    static void FieldRules(engine::FieldTable& fields);
    SETTINGS(BuildInfoData, Revision, CommitId)
};

/// Which build of the game this is.
namespace BuildInfo {

/// The program's version with the revision as its fourth number.
engine::Version Version();
/// "v1.4.2.17"
std::string FormatedVersion();
std::string CommitId();

/// Writes the build information into a content folder; used when packing.
void Save(const std::string& contentFolder, int revision, const std::string& commitId);

}  // namespace BuildInfo
}  // namespace framework
