#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

#include <vector>

namespace game {

class PackBox;

/// Guides the player to put some items into a pack box, one after another. No longer shown once it has been finished
/// twice.
class Tutorial_PackBox final : public AbstractTutorial {
public:
    bool ShownHand = true;  ///< false: hint lines only

    void ShouldBeShown() override;
    bool AllTutorialStuffIsPacked() const;  ///< unused

protected:
    void Update() override;

private:
    void ShowNextTutorial();

    engine::Ref<PackBox> box;
    std::vector<engine::Ref<Stuff>> tutorialStuff;
    engine::Vector3 handOffset, boxHandOffset;

    engine::Ref<Stuff> _currentStuff;
    engine::Ref<StuffHint> _hint;
    bool _shown = false;

    FIELDS(Tutorial_PackBox, box, tutorialStuff, handOffset, boxHandOffset, ShownHand)
};

}  // namespace game
