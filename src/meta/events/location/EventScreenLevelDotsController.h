#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"

#include <limits>
#include <vector>

namespace events {

/// One page dot below the strip.
class EventScreenLevelDotView final : public engine::Component {
public:
    void SetActive(bool active);

private:
    engine::Ref<engine::SceneObject> _defaultImage, _selectedImage;

    FIELDS(EventScreenLevelDotView, _defaultImage, _selectedImage)
};

/// The row of page dots. It marks the level nearest to the middle of the strip, also during a drag.
class EventScreenLevelDotsController final : public engine::Component {
public:
    void Initialize(ui::ScrollRectGridSnapping& scroll, int levelsCount);

protected:
    void Update() override;

private:
    engine::Asset<EventScreenLevelDotView> _dotViewTemplate;
    engine::Ref<engine::SceneObject> _dotsRoot;
    engine::Ref<ui::ScrollRectGridSnapping> _scroll;
    std::vector<engine::Ref<EventScreenLevelDotView>> _dots;
    float _scrollContentOffset = std::numeric_limits<float>::quiet_NaN();  ///< the position handled last

    FIELDS(EventScreenLevelDotsController, _dotViewTemplate, _dotsRoot)
};

}  // namespace events
