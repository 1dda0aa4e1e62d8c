#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

class Stuff;

/// A cell of the gift reel: a copy of an item, seen from above and from the side, and fitted into the cell's rectangle.
class GiftsScreenItem final : public engine::Component {
public:
    /// The cell has to be active and at its full size.
    void Initialize(const game::Stuff& stuff);
    game::Stuff& Stuff() const;

private:
    float _additionalScale = 1;

    engine::Ref<game::Stuff> _stuff;

    FIELDS(GiftsScreenItem, _additionalScale)
};

}  // namespace game
