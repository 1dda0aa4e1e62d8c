#include "framework/extensions/StatusEventSender.h"

#include "engine/data/Types.h"

namespace framework {

REGISTER_TYPE(StatusEventSender)

}  // namespace framework
