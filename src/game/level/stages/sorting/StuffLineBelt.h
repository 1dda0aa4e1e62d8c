#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace game {

/// The visible conveyor below a `StuffLine`. It slides out of the picture when the line is empty, and comes back while
/// an item is dragged, since the empty line still takes items. The line's shelf itself never moves.
class StuffLineBelt final : public engine::Component {
protected:
    void Awake() override;
    void Update() override;

private:
    bool IsNeeded() const;

    engine::Vector3 _awayOffset{0, 0, -16};
    float _slideTime = 0.5f;  ///< seconds
    engine::Vector3 _home;
    float _away = 0;  ///< 0 at home, 1 out of the picture

    FIELDS(StuffLineBelt, _awayOffset, _slideTime)
};

}  // namespace game
