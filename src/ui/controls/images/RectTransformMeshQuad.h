#pragma once

#include "engine/data/TypeList.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/layout/RectTransform.h"

namespace ui {

/// Gives the renderer of the same object a plain quad of the size of its rectangle.
class RectTransformMeshQuad : public engine::Component {  ///< unused
public:
    using Companions = engine::TypeList<engine::MeshFilter, engine::MeshRenderer>;

    /// Resizes the quad to the rectangle.
    void UpdateMesh();

protected:
    void Start() override;
    void OnDestroy() override;

private:
    bool _autoInit = true;
    engine::Ref<engine::Mesh> _mesh;

    FIELDS(RectTransformMeshQuad, _autoInit)
};

}  // namespace ui
