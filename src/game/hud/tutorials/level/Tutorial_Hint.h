#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

namespace game {

class Box;

/// Shows a hint line, without a hand, when a certain item comes out of a box. The line ends by itself.
class Tutorial_Hint final : public AbstractTutorial {
public:
    void ShouldBeShown() override;

private:
    void OnStuffShown(Box& source, Stuff& stuff);

    engine::Ref<Box> box;
    engine::Ref<Stuff> tutorialStuff;

    FIELDS(Tutorial_Hint, box, tutorialStuff)
};

}  // namespace game
