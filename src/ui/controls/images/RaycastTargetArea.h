#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/ui/Graphic.h"

namespace ui {

/// An invisible area that receives touches: a rectangle, or the ellipse inside it.
class RaycastTargetArea final : public engine::Graphic {
public:
    bool AcceptsTouch(engine::Vector2 screenPoint, const engine::Camera* camera) const override;

private:
    void FillMesh(engine::MeshBuilder&) override {}

    bool _isRound = false;

    FIELDS(RaycastTargetArea, _isRound)
};

}  // namespace ui
