#pragma once

#include <string>

namespace framework {

class ServiceContainer;

/// Names a part of the program and its version, for whoever reads a player's log.
class IVersionReporter {
public:
    virtual ~IVersionReporter() = default;
    virtual std::string Title() const = 0;
    virtual std::string Version() const = 0;
};

/// Those of the game and of its engine. Others are bound to IVersionReporter beside them.
void AddVersionReporters(ServiceContainer& services);
/// "Dwellory v1.4.2.17, Dwellory Engine 1.0"
std::string DescribeVersions(ServiceContainer& services);

}  // namespace framework
