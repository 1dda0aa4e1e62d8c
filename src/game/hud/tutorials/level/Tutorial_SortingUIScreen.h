#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/SortingTutorialScreen.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

namespace game {

/// Opens the screen that explains a kind of sorting room.
class Tutorial_SortingUIScreen final : public AbstractTutorial {
public:
    void ShouldBeShown() override;

private:
    SortingTutorialType _tutorialType = SortingTutorialType::Fridge;
    engine::Ref<AbstractTutorial> _nextTutorial;

    FIELDS(Tutorial_SortingUIScreen, _tutorialType, _nextTutorial)
};

}  // namespace game
