#pragma once

#include "meta/home/actions/OpenZoneAction.h"

namespace home {

/// Opens a home's first room without a car: the player walks in from the entrance and talks.
class R01_OpenZone final : public OpenZoneAction {
public:
    engine::Routine Run() override;
};

}  // namespace home
