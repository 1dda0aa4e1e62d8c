#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "game/level/items/stuff/AbstractStuffExtension.h"

namespace engine {
class RigidBody;
}

namespace game {

/// Lets an item fall and tumble when its place enables physics. Physics is off during a drag.
class PhysicsStuff final : public AbstractStuffExtension {
public:
    void Init(Stuff& baseStuff) override;
    bool PhysicsIsEnabled() const;
    void EnablePhysics(bool enable);

protected:
    void Update() override;

private:
    void OnDragStarted(Stuff&);
    void OnFailedToSnap(Stuff&) { EnablePhysics(_wasEnabledBeforeDrag); }

    engine::Ref<engine::RigidBody> _body;
    bool _wasEnabledBeforeDrag = false;
    engine::Vector3 _lastSavedPosition;

    FIELDS(PhysicsStuff)
};

}  // namespace game
