#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace game {

/// Gives all renderers on and below its object one sorting order, so that their transparent parts cover a canvas.
class SortingOrderModifier final : public engine::Component {
public:
    void SetSortingOrder(int order);

protected:
    void Awake() override { SetSortingOrder(_sortingOrder); }

private:
    int _sortingOrder = 1;

    FIELDS(SortingOrderModifier, _sortingOrder)
};

}  // namespace game
