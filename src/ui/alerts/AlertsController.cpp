/*
 * Clones the template below its own object for each alert, and activates the clone before showing
 * it.
 */
#include "ui/alerts/AlertsController.h"

#include "engine/data/Types.h"

namespace ui {

CommonAlert& AlertsController::Show(const AlertOptions& options) {
    CommonAlert& alert = engine::Clone(*_alertTemplate, &Owner());
    alert.Owner().SetActive(true);
    alert.Show(options);
    return alert;
}

REGISTER_TYPE(AlertsController)

}  // namespace ui
