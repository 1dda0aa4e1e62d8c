#pragma once

#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace framework {

/// A box around its object in which places are drawn. It neither turns nor grows with the object, and stays where that
/// was at first.
class Area final : public engine::Component {
public:
    /// As seen from the object.
    engine::Vector3 GetLocalPosition() const;
    engine::Vector3 GetGlobalPosition() const { return _origin + GetLocalPosition(); }

protected:
    void Awake() override;

private:
    engine::Vector3 _center, _size;
    engine::Vector3 _origin;

    FIELDS(Area, _center, _size)
};

}  // namespace framework
