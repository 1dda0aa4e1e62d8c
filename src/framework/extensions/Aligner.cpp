/*
 * Clones the template under its own object at start, unless items are already assigned.
 */
#include "framework/extensions/Aligner.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"

namespace framework {

REGISTER_TYPE(Aligner)

void Aligner::Start() {
    if (!_items.empty() || !_itemTemplate) return;
    for (int i = 0; i < _multiplications; ++i) {
        engine::Transform& item = engine::Clone(*_itemTemplate, &Owner()).GetTransform();
        // Subtracting half of the last index centres the row: 4 copies with margin 1 sit at -1.5,
        // -0.5, 0.5 and 1.5.
        item.SetLocalPosition(_axis * _margin * (static_cast<float>(i) - static_cast<float>(_multiplications - 1) / 2));
        _items.push_back(&item);
    }
}

}  // namespace framework
