#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"
#include "game/level/stages/data/ISaveable.h"

#include <vector>

namespace game {

/// Taps at its own position, where a drawer is, once a certain item has come out of its box. Moving any door ends it,
/// also before that.
class Tutorial_Drawer final : public AbstractTutorial {
public:
    void ShouldBeShown() override;

private:
    void OnStuffShown(Stuff& stuff);
    void OnDoorMoved(ISaveable& door);

    engine::Ref<Stuff> tutorialStuff;

    std::vector<engine::Ref<Door>> _allDoors;

    FIELDS(Tutorial_Drawer, tutorialStuff)
};

}  // namespace game
