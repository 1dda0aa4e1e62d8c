#pragma once

#include <string>

namespace framework {

class ServiceContainer;

/// Reports the name and version of a part of the program, for the log.
class IVersionReporter {
public:
    virtual ~IVersionReporter() = default;
    virtual std::string Title() const = 0;
    virtual std::string Version() const = 0;
};

/// Registers the reporters of the game and the engine.
void AddVersionReporters(ServiceContainer& services);
/// "Dwellory v1.4.2.17, Dwellory Engine 1.0"
std::string DescribeVersions(ServiceContainer& services);

}  // namespace framework
