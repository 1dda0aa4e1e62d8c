#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/materials/Material.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "engine/ui/MeshBuilder.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

class Camera;
class Canvas;

/// Base of everything painted on a canvas. A derived type overrides FillMesh; its mesh is cached until it is marked
/// dirty.
class Graphic : public Component {
public:
    static constexpr bool OnePerObject = true;

    engine::Color Color() const { return _color; }
    void SetColor(const engine::Color& color);
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }
    /// Null means the default canvas material.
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

    // The mesh and material for painting, cached until marked dirty.
    const MeshBuilder& PaintedMesh();
    engine::Material* PaintedMaterial();

protected:
    /// By default its rectangle in its colour.
    virtual void FillMesh(MeshBuilder& mesh);
    /// May return a copy of the material, which the graphic then owns.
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
