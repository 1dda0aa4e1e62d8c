#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "ui/alerts/CommonAlert.h"

namespace ui {

/// The canvas on which alerts appear.
class AlertsController : public engine::Component {
public:
    CommonAlert& Show(const AlertOptions& options);

private:
    engine::Ref<CommonAlert> _alertTemplate;

    FIELDS(AlertsController, _alertTemplate)
};

}  // namespace ui
