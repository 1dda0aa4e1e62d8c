#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

namespace game {

class Box;

/// Taps at its own position, where a box stands, leads the box's first item to its place, and taps again once the box
/// is empty, because only a tap takes it away: also after a restart, when the stage shows no tutorials any more. A
/// crate of furniture has no items; there the hand just opens the crate.
class Tutorial_Box final : public AbstractTutorial {
public:
    void ShouldBeShown() override;

protected:
    void Awake() override;
    void Update() override;

private:
    void OnBoxClicked(Box& clicked);
    void OnStuffShown(Box& source, Stuff& stuff);
    void OnBoxUnpacked(Box& unpacked);

    engine::Ref<Box> box;

    engine::Ref<Stuff> _hintStuff;
    engine::Ref<StuffHint> _hint;
    int _boxClicks = 0;
    bool _hasPointedAtEmptyBox = false;

    FIELDS(Tutorial_Box, box)
};

}  // namespace game
