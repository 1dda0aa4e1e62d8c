#pragma once

#include "engine/ui/Graphic.h"

namespace ui {

/// An invisible rectangle that receives touches.
class RaycastTargetArea final : public engine::Graphic {
    void FillMesh(engine::MeshBuilder&) override {}
};

}  // namespace ui
