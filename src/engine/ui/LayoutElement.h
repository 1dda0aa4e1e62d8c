#pragma once

#include "engine/core/Vector.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/LayoutParts.h"
#include "engine/ui/RectTransform.h"

namespace engine {

/// Says by hand what an object wishes for; this wins over what its text or its children would ask.
class LayoutElement : public Component, public ILayoutElement {
public:
    static constexpr bool OnePerObject = true;

    // -1 on an axis: nothing is said.
    Vector2 Minimum() const { return _minimum; }
    void SetMinimum(Vector2 size);
    Vector2 Preferred() const { return _preferred; }
    void SetPreferred(Vector2 size);
    Vector2 Flexible() const { return _flexible; }
    void SetFlexible(Vector2 share);
    /// The group above neither counts nor places it.
    bool IsIgnored() const { return _ignored; }
    void SetIgnored(bool ignored);

    LayoutWish Wish(LayoutAxis axis) const override;
    int WishPriority() const override { return 1; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Changed();

    Vector2 _minimum{-1, -1}, _preferred{-1, -1}, _flexible{-1, -1};
    bool _ignored = false;

    FIELDS(LayoutElement, _minimum, _preferred, _flexible, _ignored)
};

/// Base of what sizes its own object; called for the width first, then for the height.
class LayoutFitter : public Component {
public:
    static constexpr bool OnePerObject = true;

    RectTransform& Rect() const { return RectOf(*this); }
    virtual void Fit(LayoutAxis axis) = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Changed();
};

/// Gives its object the size that its content wishes for.
class SizeFitter : public LayoutFitter {
public:
    enum class Rule { Free, Minimum, Preferred };

    Rule Width() const { return _width; }
    Rule Height() const { return _height; }
    void SetRules(Rule width, Rule height);

    void Fit(LayoutAxis axis) override;

private:
    Rule _width = Rule::Free;
    Rule _height = Rule::Free;

    FIELDS(SizeFitter, _width, _height)
};

ENUM_NAMES(SizeFitter::Rule, Free, Minimum, Preferred)

/// Makes its object cover the parent's area without distortion: as large in one direction, larger in the other.
class AspectFitter : public LayoutFitter {
public:
    /// Width / height; 0 leaves the size alone.
    float Ratio() const { return _ratio; }
    void SetRatio(float ratio);

    void Fit(LayoutAxis axis) override;

protected:
    void OnRectChanged() override;

private:
    float _ratio = 1;

    FIELDS(AspectFitter, _ratio)
};

}  // namespace engine
