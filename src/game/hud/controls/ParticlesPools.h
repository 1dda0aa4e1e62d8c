#pragma once

#include "engine/assets/Asset.h"
#include "engine/images/Sprite.h"
#include "engine/ui/Image.h"

#include <string>
#include <utility>

namespace engine {
class Transform;
}  // namespace engine

namespace game {

/// Supplies the icons of an `IconFlight`.
class IParticlesPool {
public:
    virtual ~IParticlesPool() = default;
    /// None when no icon can be made.
    virtual engine::Image* Get(engine::Transform& parent) = 0;
    /// Destroys the icon's object.
    virtual void Return(engine::Image& icon);
};

/// Makes plain images of one sprite.
class SpriteParticlesPool final : public IParticlesPool {
public:
    SpriteParticlesPool(std::string objectName, engine::Asset<engine::Sprite> sprite)
        : _objectName(std::move(objectName)), _sprite(std::move(sprite)) {}
    engine::Image* Get(engine::Transform& parent) override;

private:
    std::string _objectName;
    engine::Asset<engine::Sprite> _sprite;
};

/// Makes copies of a template with an image on its root.
class CustomImageParticlesPool final : public IParticlesPool {  ///< unused
public:
    explicit CustomImageParticlesPool(std::string path) : _path(std::move(path)) {}
    engine::Image* Get(engine::Transform& parent) override;

private:
    std::string _path;
    engine::Asset<engine::Image> _template;
};

}  // namespace game
