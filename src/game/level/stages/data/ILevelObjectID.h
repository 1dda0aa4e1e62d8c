#pragma once

#include <string>

namespace engine {
class Transform;
}

namespace game {

/// A level object that save entries can refer to.
class ILevelObjectID {
public:
    virtual ~ILevelObjectID() = default;

    /// Unique in the level; mostly the names from the scene's root down to the object.
    virtual const std::string& ID() const = 0;
    virtual engine::Transform& LevelObjectTransform() const = 0;
    /// Called once, when the level makes its index of such objects.
    virtual void InitID() = 0;
};

}  // namespace game
