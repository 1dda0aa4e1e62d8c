#include "ui/controls/images/RaycastTargetArea.h"

#include "engine/data/Types.h"

namespace ui {

REGISTER_TYPE(RaycastTargetArea)

}  // namespace ui
