#pragma once

#include "engine/tasks/Routine.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

namespace home {

class CatController;

/// The cat's object: each of its bought skins has a cat, which wanders through the open rooms.
class CatSkinnedMapObject final : public SkinnedMapObject {
public:
    void Initialize(home::MapZone& zone) override;

    /// The cat of the skin that is shown, or null.
    CatController* ActiveCat() const;
    /// The first walk begins after `delay` seconds. A second call does nothing.
    void StartCatIdle(float delay);

private:
    engine::Routine Wander(float delay);

    // Seconds of rest between two walks.
    float _walkingDelayMin = 10;
    float _walkingDelayMax = 20;

    engine::RoutineHandle _idleRoutine;

    FIELDS(CatSkinnedMapObject, _walkingDelayMin, _walkingDelayMax)
};

}  // namespace home
