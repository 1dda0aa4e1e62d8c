#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/SnapResult.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/stages/boxes/PooledPin.h"

#include <optional>

namespace game {

/// A piece of old furniture that slides out of the room when it, or its trash pin, is tapped. It needs a collider.
/// Disabling the component refuses taps, and gives up the piece's cells and pin.
class RemovableFurniture final : public engine::Component, public ITappable {
public:
    engine::Event<RemovableFurniture&> Removed;

    bool IsRemoved() const { return !Owner().IsActive(); }
    void EnableTaps() { SetEnabled(true); }
    void DisableTaps() { SetEnabled(false); }
    void ShowRemovePin(float delay);
    void FreePin() { _pin.Free(); }
    void OccupyShelfArea();
    void FreeShelfArea();
    void RemoveFromLevel();

    void OnTap(engine::Vector2) override { RemoveFromLevel(); }
    bool CanBeTapped() const override { return IsEnabled() && !_isLeaving; }

protected:
    void Awake() override;
    void OnDisable() override;
    void OnDestroy() override { FreePin(); }

private:
    /// The combined bounds of its colliders.
    engine::Bounds Bounds() const;

    bool _enableOccupyShelfs = true;

    PooledPin _pin;
    std::optional<SnapResult> _snap;
    bool _isLeaving = false;

    FIELDS(RemovableFurniture, _enableOccupyShelfs)
};

}  // namespace game
