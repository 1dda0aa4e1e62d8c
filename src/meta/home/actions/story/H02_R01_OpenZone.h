#pragma once

#include "meta/home/actions/OpenZoneAction.h"

namespace home {

/// The game's first scene: the player drives up, looks at her house from outside and inside, and leaves for her first
/// level, unless the settings let her start with stars.
class H02_R01_OpenZone final : public OpenZoneAction {
public:
    static constexpr const char* CarObjectId = "h1-baby/car";

    /// The scene is playing; the player must not leave the home meanwhile.
    static bool IsInProgress();

    engine::Routine Run() override;

private:
    engine::Routine ArriveByCar(engine::Ref<engine::Transform> car);
};

}  // namespace home
