#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/MeshBuilder.h"

#include <span>

namespace engine {

/// Paints a tinted, offset copy of its object's graphic behind it.
class Shadow : public Component, public IMeshEffect {
public:
    engine::Color Color() const { return _color; }
    void SetColor(const engine::Color& color);
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }
    Vector2 Distance() const { return _distance; }
    void SetDistance(Vector2 distance);

    void ModifyMesh(MeshBuilder& mesh) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    /// Paints copies of the mesh below it.
    void AddBelow(MeshBuilder& mesh, std::span<const Vector2> offsets) const;

private:
    void Changed();

    engine::Color _color{0, 0, 0, 0.5f};
    Vector2 _distance{1, -1};

    FIELDS(Shadow, _color, _distance)
};

/// A shadow on all sides.
class Outline : public Shadow {
public:
    void ModifyMesh(MeshBuilder& mesh) override;
};

}  // namespace engine
