#include "framework/extensions/SphereGizmo.h"

#include "engine/data/Types.h"

namespace framework {

REGISTER_TYPE(SphereGizmo)

}  // namespace framework
