#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace home {

class SeeThroughMapObject;

/// A trigger volume behind see-through objects: they are faded while any character is inside it.
class VisibilityController final : public engine::Component {
public:
    static constexpr const char* CharacterTag = "Character";

protected:
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerLeave(engine::Collider& other) override;

private:
    std::vector<engine::Ref<SeeThroughMapObject>> _seeThrough;
    int _collisions = 0;  ///< characters inside

    FIELDS(VisibilityController, _seeThrough)
};

}  // namespace home
