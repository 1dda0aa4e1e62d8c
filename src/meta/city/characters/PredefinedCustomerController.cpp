/*
 * Registers the component's type; its accessors are defined in the header.
 */
#include "meta/city/characters/PredefinedCustomerController.h"

#include "engine/data/Types.h"

namespace city {

REGISTER_TYPE(PredefinedCustomerController)

}  // namespace city
