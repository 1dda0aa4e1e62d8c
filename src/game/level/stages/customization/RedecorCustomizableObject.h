#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "game/level/stages/customization/AbstractCustomizableObject.h"

namespace game {

/// An object of a redecoration stage. It has a pin and a category, but no variants to choose from or to save.
class RedecorCustomizableObject final : public AbstractCustomizableObject {
public:
    enum class Category { Floor, Wall, Carpet, Window, WallShelfs, Door, Bed, Wardrobe, Comod, Chair };

    bool WasCustomized() const override { return false; }
    void SaveToSaveData(LevelData&) override {}
    void LoadFromSaveData(LevelData&, const LevelObjects&) override {}

private:
    Category _category = Category::Floor;  ///< unused

    FIELDS(RedecorCustomizableObject, _category)
};

ENUM_NAMES(RedecorCustomizableObject::Category, Floor, Wall, Carpet, Window, WallShelfs, Door, Bed, Wardrobe, Comod,
           Chair)

/// Marks the space that a piece of redecoration furniture may take. Only authors read it.
class RedecorFurnitureBounds final : public engine::Component {  ///< unused
    FIELDS(RedecorFurnitureBounds)
};

}  // namespace game
