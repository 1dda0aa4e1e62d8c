#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/LayoutParts.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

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

/// Sizes its object to the minimum or preferred size of its content.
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

/// Sizes its object to cover the parent at a fixed aspect ratio.
class AspectFitter : public LayoutFitter {
public:
    /// Width / height; 0 leaves the size alone.
    void SetRatio(float ratio);

    void Fit(LayoutAxis axis) override;

protected:
    void OnRectChanged() override;

private:
    float _ratio = 1;

    FIELDS(AspectFitter, _ratio)
};

}  // namespace engine
