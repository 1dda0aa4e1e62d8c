#include "meta/city/traffic/Car.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"

namespace city {

using engine::Quaternion;
using engine::Vector3;

Vector3 Car::AnchoredPosition() const { return GetTransform().LocalPosition() + _anchor * GetTransform().LocalScale(); }
void Car::SetAnchoredPosition(const Vector3& position) {
    GetTransform().SetLocalPosition(position - _anchor * GetTransform().LocalScale());
}

void Car::SetDirection(const Vector3& direction) {
    _direction = direction;
    // The shortest rotation between two opposite directions could put the car on its roof.
    GetTransform().SetLocalRotation(Quaternion::LookRotation(direction) *
                                    Quaternion::LookRotation(_forwardVector).Inverse());
}

REGISTER_TYPE(Car)

}  // namespace city
