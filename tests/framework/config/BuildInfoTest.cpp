/*
 * Checks how the version shown to users is put together from the engine's start options and a
 * stored revision, and how several reporters are joined into one line. Each test starts the engine
 * again with its own version or content folder before it asks for the result.
 */
#include "framework/config/BuildInfo.h"

#include "engine/assets/Resources.h"
#include "framework/config/VersionReporter.h"
#include "framework/services/ServiceContainer.h"
#include "support/ProgramTest.h"

namespace framework {
namespace {

using testing::ElementsAre;

class BuildInfoTest : public ProgramTest {
protected:
    // Restarts with the current options and another version. The log handler and the revision
    // follow the start, so that they belong to the new run.
    void StartVersion(const char* version) {
        engine::StartOptions options = engine::Engine::Options();
        options.Version = version;
        engine::Engine::Start(options);
        engine::Log::Message.Add([this](auto text, auto, auto) { logged.emplace_back(text); });
        engine::Settings<BuildInfoData>().Revision = 17;
    }
};

TEST_F(BuildInfoTest, AddsTheRevisionToTheVersion) {
    // A version of two parts is filled up with a zero before the revision is added.
    for (auto [version, shown] : {std::pair{"1.4", "v1.4.0.17"}, {"1.4.2", "v1.4.2.17"}}) {
        StartVersion(version);
        EXPECT_EQ(BuildInfo::FormatedVersion(), shown);
    }
    StartVersion("tomorrow's");
    // Asked for twice on purpose: the failure may be logged once only, and the revision must
    // survive a version that cannot be read.
    BuildInfo::Version();
    EXPECT_EQ(BuildInfo::Version().Revision, 17);
    EXPECT_THAT(logged, ElementsAre("Failed to parse the application version.")) << "said once";
}

TEST_F(BuildInfoTest, APackedBuildKnowsItsRevisionAndCommit) {
    BuildInfo::Save(folder, 1234, "4f0c2a");
    // The saved file is found through the content folder, which therefore has to be set before the
    // start.
    content = folder;
    Start();
    EXPECT_EQ(BuildInfo::FormatedVersion(), "v1.0.0.1234");
    EXPECT_EQ(BuildInfo::CommitId(), "4f0c2a");
}

TEST_F(BuildInfoTest, EveryPartOfTheProgramReportsItsVersion) {
    struct Levels : IVersionReporter {
        std::string Title() const override { return "Levels"; }
        std::string Version() const override { return "12"; }
    };
    StartVersion("1.4.2");
    ServiceContainer services;
    AddVersionReporters(services);
    // Bound after the built-in reporters, and expected behind them in the line.
    services.CreateService<Levels>().BindTo<IVersionReporter>().AsSingleton();
    EXPECT_EQ(DescribeVersions(services), "Dwellory v1.4.2.17, Dwellory Engine 1.0, Levels 12");
}

}  // namespace
}  // namespace framework
