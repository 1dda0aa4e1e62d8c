#pragma once

#include "engine/ui/Graphic.h"

namespace ui {

/// Takes touches on its rectangle and can't be seen.
class RaycastTargetArea final : public engine::Graphic {
    void FillMesh(engine::MeshBuilder&) override {}
};

}  // namespace ui
