/*
 * Registers the camera marker under its class name and one alias.
 */
#include "ui/screens/UICamera.h"

#include "engine/data/Types.h"

namespace ui {

REGISTER_TYPE(UICamera)
REGISTER_ALIAS("UiCamera", UICamera)

}  // namespace ui
