#pragma once

#include "meta/home/actions/OpenZoneAction.h"

namespace home {

/// Opens a zone that names no script: its lock bursts, the light comes on, and the characters walk in and talk.
class OpenZoneDefaultAction final : public OpenZoneAction {
public:
    engine::Routine Run() override;

private:
    engine::Routine TurnToZone(city::CustomerController* character);
};

}  // namespace home
