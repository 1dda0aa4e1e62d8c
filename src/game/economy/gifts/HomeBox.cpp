#include "game/economy/gifts/HomeBox.h"

#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"

namespace game {

void HomeBox::InitBox() {
    _initialPosition = GetTransform().Position();
    _initialRotation = GetTransform().Rotation();
    _initialScale = GetTransform().LocalScale();
    Box::InitBox();
}

void HomeBox::ReturnToBox(game::Stuff& stuff) {
    // The box first: below a box that has shrunk away, the item would lose its size.
    if (!Owner().IsActive()) {
        CloseBox();
        GetTransform().SetPositionAndRotation(_initialPosition, _initialRotation);
        GetTransform().SetLocalScale(_initialScale);
        Owner().SetActive(true);
    }
    stuff.GetTransform().SetParent(contentContainer.Get());
    stuff.Owner().SetActive(false);
    _stuff.emplace_back(&stuff);
}

}  // namespace game
