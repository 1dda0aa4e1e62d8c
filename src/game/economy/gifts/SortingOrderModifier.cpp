/*
 * Keeps the order for Awake and writes it to the renderers present now; ones attached later need
 * another call.
 */
#include "game/economy/gifts/SortingOrderModifier.h"

#include "engine/data/Types.h"
#include "engine/render/Renderer.h"

namespace game {

void SortingOrderModifier::SetSortingOrder(int order) {
    _sortingOrder = order;
    for (engine::Renderer* renderer : Owner().AllBelow<engine::Renderer>(true)) renderer->SortingOrder = order;
}

REGISTER_TYPE(SortingOrderModifier)

}  // namespace game
