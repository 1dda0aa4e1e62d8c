#pragma once

#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"
#include "game/level/stages/boxes/Box.h"

namespace game {

/// Base of the boxes on the home map. They take back items that lose their place, and reappear for them.
class HomeBox : public Box {
public:
    void InitBox() override;
    void ReturnToBox(game::Stuff& stuff) override;

private:
    engine::Vector3 _initialPosition, _initialScale;
    engine::Quaternion _initialRotation;
};

}  // namespace game
