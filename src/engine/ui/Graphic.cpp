/*
 * Caches the mesh and material of something painted on a canvas and redoes them on demand. Changes
 * set a stale flag and mark the geometry; the work waits until PaintedMesh or PaintedMaterial is
 * called. While enabled, the graphic is entered in its node and followed by the canvas content.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/Callback.h"
#include "engine/images/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/UiNode.h"

namespace engine {

void Graphic::SetColor(const engine::Color& color) {
    if (_color == color) return;
    _color = color;
    MarkVerticesDirty();
}

void Graphic::SetMaterial(engine::Material* material) {
    _material = material;
    MarkMaterialDirty();
}

engine::Canvas* Graphic::Canvas() const { return engine::Canvas::Of(Owner()); }

void Graphic::MarkVerticesDirty() {
    // Set even while the graphic isn't working, so that it fills its mesh anew once it is painted
    // again.
    _isMeshStale = true;
    if (IsWorking()) CanvasContent::MarkGeometry(Rect());
}

void Graphic::MarkMaterialDirty() {
    _isMaterialStale = true;
    if (IsWorking()) CanvasContent::MarkGeometry(Rect());
}

Texture* Graphic::MainTexture() const { return _material ? _material->MainTexture() : nullptr; }

void Graphic::FillMesh(MeshBuilder& mesh) { mesh.AddQuad(Rect().Rect(), {0, 0, 1, 1}, _color); }

const MeshBuilder& Graphic::PaintedMesh() {
    // Cleared before the filling, so a mark set by FillMesh or an effect survives for the next
    // call.
    if (std::exchange(_isMeshStale, false)) {
        ++CanvasContent::WorkDone().Meshes;
        _mesh.Clear();
        Guarded("FillMesh", [this] {
            FillMesh(_mesh);
            for (IMeshEffect* effect : Owner().GetAll<IMeshEffect>())
                if (dynamic_cast<Component&>(*effect).IsEnabled()) effect->ModifyMesh(_mesh);
        });
    }
    return _mesh;
}

engine::Material* Graphic::PaintedMaterial() {
    if (std::exchange(_isMaterialStale, false))
        Guarded("ModifyMaterial", [this] { _paintedMaterial = ModifyMaterial(_material); });
    return _paintedMaterial.Get();
}

void Graphic::OnEnable() {
    Rect().Node().Graphic = this;
    CanvasContent::Follow(*this);
    CanvasContent::MarkOrder(Rect());
}

void Graphic::OnDisable() {
    // The node keeps its pointer until the order is marked and the following has ended.
    CanvasContent::MarkOrder(Rect());
    CanvasContent::Unfollow(*this);
    Rect().Node().Graphic = nullptr;
}

void Graphic::OnRectChanged() { MarkVerticesDirty(); }

}  // namespace engine
