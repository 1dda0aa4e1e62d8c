#pragma once

#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/ui/layout/LayoutFitter.h"
#include "engine/ui/layout/LayoutParts.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// Gives a scroll view's content its preferred size, and at least the size of the viewport.
class ScrollContentSizeFitter final : public engine::LayoutFitter {
public:
    void Fit(engine::LayoutAxis axis) override;

protected:
    void LateUpdate() override;

private:
    engine::Ref<engine::RectTransform> _viewport;
    engine::Vector2 _fittedViewportSize;

    FIELDS(ScrollContentSizeFitter, _viewport)
};

}  // namespace devconsole
