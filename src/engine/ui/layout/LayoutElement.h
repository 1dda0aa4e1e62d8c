#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/LayoutParts.h"

namespace engine {

/// Sets an object's layout sizes by hand, overriding those of its text or children.
class LayoutElement : public Component, public ILayoutElement {
public:
    static constexpr bool OnePerObject = true;

    // -1 on an axis: not set.
    Vector2 Minimum() const { return _minimum; }
    void SetMinimum(Vector2 size);
    Vector2 Preferred() const { return _preferred; }
    void SetPreferred(Vector2 size);
    Vector2 Flexible() const { return _flexible; }
    void SetFlexible(Vector2 share);
    /// The group above neither counts nor places it.
    void SetIgnored(bool ignored);

    LayoutSizes Sizes(LayoutAxis axis) const override;
    int LayoutPriority() const override { return 1; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Changed();

    Vector2 _minimum{-1, -1}, _preferred{-1, -1}, _flexible{-1, -1};
    bool _ignored = false;

    FIELDS(LayoutElement, _minimum, _preferred, _flexible, _ignored)
};

}  // namespace engine
