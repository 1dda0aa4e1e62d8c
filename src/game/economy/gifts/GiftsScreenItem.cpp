/*
 * Builds the model shown in a reel cell. Initialize clones the item under the cell, turns it, and
 * only then measures it, because the turn changes its visible bounds; scale comes before position
 * for the same reason. The source item is left untouched.
 */
#include "game/economy/gifts/GiftsScreenItem.h"

#include "engine/data/Types.h"
#include "engine/ui/Canvas.h"
#include "game/economy/gifts/SortingOrderModifier.h"
#include "game/level/items/stuff/Stuff.h"
#include "meta/home/HomeUtils.h"

#include <algorithm>

namespace game {

using engine::Quaternion;
using engine::Vector3;

Stuff& GiftsScreenItem::Stuff() const { return *_stuff; }

void GiftsScreenItem::Initialize(const game::Stuff& stuff) {
    _stuff = &engine::Clone(stuff, &Owner());
    home::HomeUtils::PrepareIconObject(_stuff->Owner());
    // One step above the canvas, so that the model is drawn over it.
    _stuff->Add<SortingOrderModifier>().SetSortingOrder(engine::Canvas::Of(Owner())->SortingOrder() + 1);

    engine::Transform& model = _stuff->GetTransform();
    model.SetLocalScale(Vector3::One);
    model.SetRotation(Quaternion::Euler(-30, 0, 0) * Quaternion::Euler(0, -45, 0) * model.Rotation());

    const auto corners = RectOf(*this).WorldCorners();
    const Vector3 cell = corners[2] - corners[0], size = _stuff->GetVisibleBounds().Size;
    // The tighter direction decides: a cell of 300 by 300 and a model of 1.5 by 2 give min(200,
    // 150) = 150, before the additional scale.
    model.SetLocalScale(Vector3::One * std::min(cell.x / size.x, cell.y / size.y) * _additionalScale);

    // Centred on the cell, and wholly in front of the canvas.
    const engine::Bounds bounds = _stuff->GetVisibleBounds();
    const Vector3 back{bounds.Center.x, bounds.Center.y, bounds.Max().z};
    model.SetPosition(model.Position() + GetTransform().Position() - back);
}

REGISTER_TYPE(GiftsScreenItem)

}  // namespace game
