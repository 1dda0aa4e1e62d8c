/*
 * Maps variants to panel cells and back, and shows, turns and hides their icons. `Init()` must
 * come first, since it makes the icons and sets the `IconIdx` on which the lookups and
 * `ShowIcons()` depend. Reordering changes only `IconIdx`; the list `All` keeps its order, so
 * variant indices stay valid.
 */
#include "game/level/stages/customization/VariantSet.h"

#include "engine/scene/Transform.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/stages/customization/CustomizePanelItem.h"

namespace game {

using engine::Vector3;

void VariantSet::Init(const std::string& orderKey) {
    for (int i = 0; i < std::ssize(All); ++i) {
        All[i]->IconIdx = i;
        All[i]->Init();
    }
    const auto order = GameSettings::Instance().GetNewVariantsOrder(orderKey);
    // An order that names more cells than there are variants is ignored as a whole, and the
    // variant order stays.
    if (!order || All.size() < order->size()) return;
    // The order counts variants from 1. With 3, 1, 2 the first cell shows `All[2]`, the second
    // `All[0]` and the third `All[1]`.
    for (int cell = 0; cell < std::ssize(*order); ++cell) All[(*order)[cell] - 1]->IconIdx = cell;
}

CustomizeVariant* VariantSet::At(int variantIndex) const {
    return variantIndex >= 0 && variantIndex < std::ssize(All) ? All[variantIndex].Get() : nullptr;
}

int VariantSet::GetRealVariantIndex(int iconIndex) const {
    for (int i = 0; i < std::ssize(All); ++i)
        if (All[i] && All[i]->IconIdx == iconIndex) return i;
    return iconIndex;
}

void VariantSet::SwapCells(int iconIndexA, int iconIndexB) {
    CustomizeVariant* a = At(GetRealVariantIndex(iconIndexA));
    CustomizeVariant* b = At(GetRealVariantIndex(iconIndexB));
    // Nothing is swapped unless both lookups find a variant. `CurrentIndex` is left alone, so the
    // choice stays the same while its selected cell moves with it.
    if (a && b) std::swap(a->IconIdx, b->IconIdx);
}

static void Turn(engine::Transform& icon, UIIconOrientation orientation) {
    using enum UIIconOrientation;
    if (orientation == None) return;
    // These two start from no rotation; the others are turned on from the one they have, so
    // turning them twice adds up.
    if (orientation == Floor || orientation == Wall_ZY) icon.SetRotation({});
    // Furniture is shown from the side from which the player sees the room.
    const bool isMirrored = orientation == Furniture && FindDirectionToCamera(icon.Owner()).x > 0;
    icon.RotateInWorld(Vector3::Up, orientation == Wall_ZY || isMirrored ? 45 : -45);
    if (orientation == Furniture) return icon.RotateInWorld(Vector3::Right, -22);
    icon.Rotate(Vector3::Right, orientation == Floor ? -15 : -65);
    if (orientation == Floor) icon.Rotate(Vector3::Forward, 15);
}

void VariantSet::TurnIcons(UIIconOrientation orientation) const {
    for (const auto& variant : All)
        if (variant && variant->Icon) Turn(*variant->Icon, orientation);
}

void VariantSet::ShowIcons(const ICustomizable::Cells& cells) const {
    // A variant whose cell lies beyond the panel's cells is not shown.
    for (const auto& variant : All)
        if (variant && variant->IconIdx < std::ssize(cells)) variant->ShowVariantIconUI(*cells[variant->IconIdx]);
}

void VariantSet::HideIcons() const {
    for (const auto& variant : All)
        if (variant) variant->HideVariantIconUI();
}

}  // namespace game
