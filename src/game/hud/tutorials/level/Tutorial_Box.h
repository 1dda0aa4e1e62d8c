#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"

namespace game {

class Box;

/// Taps at its own position, where a box stands, and then leads the box's first item to its place. A crate of furniture
/// has no such item, so there the tutorial ends with the crate.
class Tutorial_Box final : public AbstractTutorial {
public:
    void ShouldBeShown() override;

protected:
    void Update() override;

private:
    void OnBoxClicked(Box& clicked);
    void OnStuffShown(Box& source, Stuff& stuff);
    void OnBoxUnpacked(Box& unpacked);

    engine::Ref<Box> box;

    engine::Ref<Stuff> _hintStuff;
    engine::Ref<StuffHint> _hint;
    int _boxClicks = 0;

    FIELDS(Tutorial_Box, box)
};

}  // namespace game
