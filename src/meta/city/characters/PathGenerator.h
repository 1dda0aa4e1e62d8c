#pragma once

#include "engine/navigation/NavAgent.h"

#include <optional>

namespace city {

/// Decides whether, and on which path, an agent can reach a point.
class IPathGenerator {
public:
    virtual ~IPathGenerator() = default;
    virtual std::optional<engine::NavPath> GeneratePath(engine::NavAgent& agent, const engine::Vector3& point) = 0;
};

/// Implemented by a path generator that remembers obstacles.
class IPathObstaclesCache {
public:
    virtual ~IPathObstaclesCache() = default;
    virtual void ResetObstacles() = 0;
};

/// Finds paths on the navigation mesh.
class SimplePathGenerator final : public IPathGenerator {
public:
    std::optional<engine::NavPath> GeneratePath(engine::NavAgent& agent, const engine::Vector3& point) override {
        agent.SetEnabled(true);
        return agent.FindPath(point);
    }
};

}  // namespace city
