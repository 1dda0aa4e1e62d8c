#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Color.h"
#include "engine/data/FieldMacros.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/ui/MeshBuilder.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Camera;
class Canvas;

/// Base of all that is painted on a canvas. A type of its own overrides FillMesh; what it draws is kept until it says
/// that something has changed.
class Graphic : public Component {
public:
    static constexpr bool OnePerObject = true;

    engine::Color Color() const { return _color; }
    void SetColor(const engine::Color& color);
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }
    /// None: the plain one of canvases.
    engine::Material* Material() const { return _material.Get(); }
    void SetMaterial(engine::Material* material);
    /// Whether its rectangle takes touches; it does so at any alpha, and without a mesh.
    bool IsTouchable() const { return _touchable; }
    void SetTouchable(bool touchable) { _touchable = touchable; }

    RectTransform& Rect() const { return RectOf(*this); }
    /// The nearest one above, or none.
    engine::Canvas* Canvas() const;

    /// The mesh is filled anew before the next drawing.
    virtual void MarkVerticesDirty();
    /// ModifyMaterial is asked again before the next drawing.
    virtual void MarkMaterialDirty();

    /// A filter for touches on its rectangle.
    virtual bool AcceptsTouch(Vector2 /*screenPoint*/, const Camera* /*camera*/) const { return true; }
    /// What its material is textured with; by default the material's own texture, else white.
    virtual Texture* MainTexture() const;

    // What painting asks for; the answers are kept until something is marked.
    const MeshBuilder& PaintedMesh();
    engine::Material* PaintedMaterial();

protected:
    /// By default its rectangle in its colour.
    virtual void FillMesh(MeshBuilder& mesh);
    /// May answer with a copy of its own, which it destroys with itself.
    virtual Ref<engine::Material> ModifyMaterial(Ref<engine::Material> material) { return material; }

    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;

private:
    engine::Color _color = engine::Color::White;
    Asset<engine::Material> _material;
    bool _touchable = true;

    MeshBuilder _mesh;
    Ref<engine::Material> _paintedMaterial;
    bool _isMeshStale = true;
    bool _isMaterialStale = true;

    FIELDS(Graphic, _color, _material, _touchable)
};

}  // namespace engine
