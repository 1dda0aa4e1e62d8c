/*
 * Builds search presets as a chain: the hint preset starts from the defaults, the predefined one
 * from the hint preset, and the line preset from that one, so a change to one also reaches those
 * after it.
 */
#include "game/level/items/grid/SnapSettings.h"

namespace game {

void SnapSettings::SetDirectionToCamera(const engine::Vector3& direction) {
    RayToCamera.Direction = direction.Normalized();
}

SnapSettings SnapSettings::LookForHint() {
    SnapSettings settings;
    settings.RespectVisibility = false;
    settings.RespectLockDoors = false;
    return settings;
}

SnapSettings SnapSettings::LookForPredefinedSnap() {
    SnapSettings settings = LookForHint();
    settings.RespectNotOverlap = false;
    settings.ValidateSideSnapping = false;
    settings.Weights.StuffOrientationWeight = 0;
    settings.Weights.StuffPaddingWeight = 0;
    settings.Weights.StuffCurrentRotationWeight = 1;
    return settings;
}

SnapSettings SnapSettings::LookForStuffLinePlace() {
    SnapSettings settings = LookForPredefinedSnap();
    settings.SearchRadius = 1000;
    settings.Weights.StuffSideOrientationWeight = 0;
    // Takes back the 1 that the preset it starts from had set.
    settings.Weights.StuffCurrentRotationWeight = 0;
    return settings;
}

}  // namespace game
