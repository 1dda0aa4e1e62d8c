#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace framework {

/// Makes a row of copies of a template object, centred on its own object.
class Aligner : public engine::Component {  ///< unused
protected:
    void Start() override;

private:
    engine::Ref<engine::SceneObject> _itemTemplate;
    int _multiplications = 0;
    float _margin = 1;  ///< distance between neighbours
    engine::Vector3 _axis{1, 0, 0};
    std::vector<engine::Ref<engine::Transform>> _items;  ///< existing items; if there are any, no copies are made

    FIELDS(Aligner, _itemTemplate, _multiplications, _margin, _axis, _items)
};

}  // namespace framework
