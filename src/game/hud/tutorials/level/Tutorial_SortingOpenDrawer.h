#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"
#include "game/level/stages/data/ISaveable.h"

#include <vector>

namespace game {

/// Taps at a drawer, and keeps all other doors of the level shut until that drawer has moved.
class Tutorial_SortingOpenDrawer final : public AbstractTutorial {
public:
    void ShouldBeShown() override;

private:
    engine::Vector3 Spot() const;
    void OnDrawerClicked(Door& drawer);
    void OnDrawerMoved(ISaveable& drawer);

    engine::Ref<Door> _drawer;
    engine::Ref<AbstractTutorial> _nextTutorial;
    engine::Vector3 _pointerOffset;

    std::vector<engine::Ref<Door>> _otherDoors;

    FIELDS(Tutorial_SortingOpenDrawer, _drawer, _nextTutorial, _pointerOffset)
};

}  // namespace game
