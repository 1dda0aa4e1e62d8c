#pragma once

#include "engine/data/EnumNames.h"
#include "game/level/stages/customization/CustomizeVariant.h"
#include "game/level/stages/customization/ICustomizable.h"

#include <string>
#include <vector>

namespace game {

/// How icons are turned for the panel.
enum class UIIconOrientation { None, Floor, Wall_XY, Wall_ZY, Furniture };
ENUM_NAMES(UIIconOrientation, None, Floor, Wall_XY, Wall_ZY, Furniture)

/// The variants of a customizable object or furniture box, the cells in which they are shown, and the choice among
/// them. `ICustomizable` defines variant index and icon index.
class VariantSet {
public:
    std::vector<engine::Ref<CustomizeVariant>> All;
    int CurrentIndex = -1;  ///< the variant index of the choice; -1: nothing is chosen

    /// Makes the icons and assigns the cells: in variant order, unless the settings have an order under `orderKey`.
    void Init(const std::string& orderKey);
    /// None outside the list.
    CustomizeVariant* At(int variantIndex) const;
    CustomizeVariant* Current() const { return At(CurrentIndex); }
    int SelectedIconIdx() const { return Current() ? Current()->IconIdx : -1; }
    /// The variant index of what a cell shows; the icon index itself for a cell without a variant.
    int GetRealVariantIndex(int iconIndex) const;
    void SwapCells(int iconIndexA, int iconIndexB);

    void TurnIcons(UIIconOrientation orientation) const;
    void ShowIcons(const ICustomizable::Cells& cells) const;
    void HideIcons() const;
};

}  // namespace game
