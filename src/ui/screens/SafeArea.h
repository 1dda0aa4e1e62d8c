#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/Padding.h"

namespace ui {

/// Keeps its rectangle, and what is in it, clear of notches, round corners and the phone's own bars.
class SafeArea : public engine::Component {
public:
    static constexpr bool OnePerObject = true;

    void UpdateRectTransform();

protected:
    void OnEnable() override { UpdateRectTransform(); }
    void OnRectChanged() override { UpdateRectTransform(); }

private:
    engine::Padding _expandArea;  ///< how far it may extend beyond the safe area

    FIELDS(SafeArea, _expandArea)
};

}  // namespace ui
