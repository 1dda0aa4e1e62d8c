#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/AbstractTargetPlace.h"

namespace game {

/// A piece of furniture. As a place it means all the shelves that it carries.
class Furniture : public AbstractTargetPlace {
    FIELDS(Furniture)
};

}  // namespace game
