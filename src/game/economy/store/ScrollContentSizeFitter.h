#pragma once

#include "engine/ui/layout/LayoutFitter.h"
#include "engine/ui/layout/Padding.h"

namespace engine {
class LayoutGroup;
class ScrollView;
}  // namespace engine

namespace game {

/// Gives a scroll view's content its preferred size, but at least that of the viewport, and allows scrolling only along
/// the axes on which the content overflows.
class ScrollContentSizeFitter final : public engine::LayoutFitter {
public:
    void Fit(engine::LayoutAxis axis) override;

private:
    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::LayoutGroup> _layout;
    bool _controlHorizontalScrolling = true;
    bool _controlVerticalScrolling = true;
    bool _overridePadding = false;
    engine::Padding _collapsedPadding;  ///< while the content fits
    engine::Padding _expandedPadding;   ///< while it overflows

    FIELDS(ScrollContentSizeFitter, _scroll, _layout, _controlHorizontalScrolling, _controlVerticalScrolling,
           _overridePadding, _collapsedPadding, _expandedPadding)
};

}  // namespace game
