#pragma once

#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"

namespace devconsole {

/// The dashboard's paging scroll: a carousel whose cells fill the viewport and whose edges spring back.
class ConsoleDashboardScroll final : public ui::ScrollRectGridSnapping {
protected:
    void OnEnable() override;
    void Start() override;
    void OnRectChanged() override { FitCellsToViewport(); }

private:
    void FitCellsToViewport();
};

/// Component of the scroll's content: recounts the pages whenever the content is resized.
class ConsoleDashboardScrollContent final : public engine::Component {
protected:
    void OnRectChanged() override { _scroll->UpdateGridDimensions(); }

private:
    engine::Ref<ConsoleDashboardScroll> _scroll;

    FIELDS(ConsoleDashboardScrollContent, _scroll)
};

}  // namespace devconsole
