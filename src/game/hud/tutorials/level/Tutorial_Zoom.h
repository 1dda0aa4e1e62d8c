#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

namespace game {

/// Shows nothing. It holds the place of a zoom tutorial in a stage's list.
class Tutorial_Zoom final : public AbstractTutorial {  ///< unused
public:
    void ShouldBeShown() override {}

    FIELDS(Tutorial_Zoom)
};

}  // namespace game
