/*
 * Groups an error counter and a warning counter into one overlay widget and hands them out by
 * reference, so that callers drive each counter directly.
 */
#pragma once

#include "devconsole/core/IDevConsole.h"
#include "devconsole/pages/log/OverlayCounter.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"

namespace devconsole {

/// Tells of new errors and warnings while the console is closed.
class EngineLogOverlay final : public engine::Component, public IConsoleOverlayWidget {
public:
    // Each counter records its expanded position here, so this has to run before the first Show on
    // either.
    void Init();

    engine::RectTransform& RectTransform() const override { return engine::RectOf(*this); }
    OverlayCounter& ErrorsCounter() const { return *_errorsCounter; }
    OverlayCounter& WarningsCounter() const { return *_warningsCounter; }

private:
    engine::Ref<OverlayCounter> _errorsCounter, _warningsCounter;

    FIELDS(EngineLogOverlay, _errorsCounter, _warningsCounter)
};

}  // namespace devconsole
