#include "framework/config/BuildInfo.h"

#include "engine/assets/Resources.h"
#include "support/ProgramTest.h"

namespace framework {
namespace {

using BuildInfoTest = ProgramTest;

TEST_F(BuildInfoTest, AddsTheRevisionToTheVersion) {
    engine::StartOptions options = engine::Engine::Options();
    for (auto [version, shown] : {std::pair{"1.4", "v1.4.0.17"}, {"1.4.2", "v1.4.2.17"}}) {
        options.Version = version;
        engine::Engine::Start(options);
        engine::Settings<BuildInfoData>().Revision = 17;
        EXPECT_EQ(BuildInfo::FormatedVersion(), shown);
    }
}

}  // namespace
}  // namespace framework
