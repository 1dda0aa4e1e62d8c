#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace city {

/// A car model on a lane. Positions and directions are in the space of its parent, the lane.
class Car final : public engine::Component {
public:
    /// Where the car's anchor point is.
    engine::Vector3 AnchoredPosition() const;
    void SetAnchoredPosition(const engine::Vector3& position);
    const engine::Vector3& Direction() const { return _direction; }
    void SetDirection(const engine::Vector3& direction);

private:
    engine::Vector3 _anchor;  ///< the point of the model that rides on the lane
    engine::Vector3 _forwardVector{0, 0, 1};
    engine::Vector3 _direction{0, 0, 1};

    FIELDS(Car, _anchor, _forwardVector)
};

}  // namespace city
