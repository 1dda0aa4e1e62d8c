#pragma once

#include "engine/data/TypeList.h"
#include "engine/materials/Material.h"
#include "engine/render/Camera.h"

namespace game {

/// Draws the navigation mesh over its camera's view, for map authors.
class NavMeshViewer final : public engine::Component {  ///< unused
public:
    using Companions = engine::TypeList<engine::Camera>;

    engine::Vector3 Offset{0, 0.05f, 0};  ///< lifts it off the ground, which would hide it

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Draw(engine::Camera& camera);

    engine::Asset<engine::Material> _material;
    engine::Color _walkableColor = engine::Color::Green;

    FIELDS(NavMeshViewer, _material, Offset, _walkableColor)
};

}  // namespace game
