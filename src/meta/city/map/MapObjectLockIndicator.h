#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/time/DateTime.h"
#include "engine/ui/Text.h"

namespace city {

/// The countdown on a locked pin: "mm:ss", or "hh:mm:ss" from an hour on. Whole days are left out.
class MapObjectLockIndicator final : public engine::Component {
public:
    /// `lockTime` is UTC.
    void Initialize(engine::DateTime lockTime);

protected:
    void Update() override;

private:
    engine::Ref<engine::Text> _lockTimer;
    engine::DateTime _lockTime;

    FIELDS(MapObjectLockIndicator, _lockTimer)
};

}  // namespace city
