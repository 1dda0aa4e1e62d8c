#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/ui/layout/RectTransform.h"

namespace ui {

/// Scales an element so that it is as wide as another area, by default its parent.
class UIScaleFitter : public engine::Component {  ///< unused
public:
    /// Null when none is set and the parent has no RectTransform.
    engine::RectTransform* TargetArea() const;

protected:
    void Update() override;
    void OnRectChanged() override { UpdateLayout(); }

private:
    void UpdateLayout();

    engine::Ref<engine::RectTransform> _targetArea;
    float _lastSelfWidth = 0;
    float _lastTargetWidth = 0;

    FIELDS(UIScaleFitter, _targetArea)
};

}  // namespace ui
