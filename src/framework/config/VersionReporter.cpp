/*
 * Builds one line of text from the titles and versions of the registered reporters.
 * AddVersionReporters() binds two reporters to the same interface, and DescribeVersions() collects
 * everything bound to it through GetServices().
 */
#include "framework/config/VersionReporter.h"

#include "engine/Engine.h"
#include "engine/EngineVersion.h"
#include "framework/config/BuildInfo.h"
#include "framework/services/ServiceContainer.h"

namespace framework {

namespace {

class GameVersionReporter final : public IVersionReporter {
public:
    std::string Title() const override { return engine::Engine::Options().ProductName; }
    std::string Version() const override { return BuildInfo::FormatedVersion(); }
};

class EngineVersionReporter final : public IVersionReporter {
public:
    std::string Title() const override { return engine::EngineName; }
    std::string Version() const override { return engine::EngineVersion; }
};

}  // namespace

void AddVersionReporters(ServiceContainer& services) {
    services.CreateService<GameVersionReporter>().BindTo<IVersionReporter>().AsSingleton();
    services.CreateService<EngineVersionReporter>().BindTo<IVersionReporter>().AsSingleton();
}

std::string DescribeVersions(ServiceContainer& services) {
    std::string text;
    // The text is empty only before the first reporter, so the comma stands between entries: "A
    // 1", then "A 1, B 2". Without reporters the result is empty.
    for (const auto& reporter : services.GetServices<IVersionReporter>())
        text += (text.empty() ? "" : ", ") + reporter->Title() + " " + reporter->Version();
    return text;
}

}  // namespace framework
