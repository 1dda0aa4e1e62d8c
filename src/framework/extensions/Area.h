#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace framework {

/// A box in which random positions are drawn. It keeps its object's initial position, and ignores rotation and scale.
class Area final : public engine::Component {  ///< unused
public:
    /// A random position relative to the object.
    engine::Vector3 GetLocalPosition() const;
    engine::Vector3 GetGlobalPosition() const { return _origin + GetLocalPosition(); }  ///< unused

protected:
    void Awake() override;

private:
    engine::Vector3 _center, _size;
    engine::Vector3 _origin;

    FIELDS(Area, _center, _size)
};

}  // namespace framework
