#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Vector.h"

#include <cstdint>

namespace game {

/// What one search for a place insists on. Places write what they know about themselves into it before they search.
struct SnapSettings {
    /// How the rotations that fit compete: each value is taken off a candidate's distance.
    struct BestSnapWeights {
        float StuffOrientationWeight = 5;    ///< the rotation that the surface likes
        int ApplyStuffPaddingThreshold = 1;  ///< free cells beside the finger that count as a narrow gap
        float StuffPaddingWeight = 1;        ///< the rotation that fits a narrow gap
        float StuffSideOrientationWeight = 10;
        float StuffCurrentRotationWeight = 0.25f;
        float StuffPriorityRotationIndexWeight = 10;
    };

    bool RespectVisibility = true;  ///< the player has to see the item there
    bool RespectFreeSpace = true;
    float VisibilityCheckOffset = 0;
    int ShouldBeVisiblePointsCount = 1;
    bool RespectNotOverlap = true;
    bool RespectLockDoors = true;           ///< a place behind closed doors takes nothing
    std::int32_t NotOverlapLayerMask = -1;  ///< below 0: the layers that items never overlap
    int SearchRadius = 2;                   ///< in cells around the finger
    int SearchMinDistanceCellsCount = 9;    ///< of the nearest cells, the best wins; of the others, the first
    int SideSnappingSearchRadius = 2;
    int SnapToEdgeDistanceInCells = 0;
    bool ValidateSideSnapping = true;  ///< what lies on its side has to lean on something
    int StuffPriorityRotationIndex = -1;
    float StuffVisibilityTolerance = 0.25f;
    bool UseBoundsForChecks = false;
    BestSnapWeights Weights;
    engine::Ray RayToCamera{{}, {}};  ///< its direction alone counts; none yet: everything is seen
    float MaxAllowedHeight = 100;
    float OverlapCheckHeight = -1;  ///< 0 or less: the item's own

    void SetDirectionToCamera(const engine::Vector3& direction);

    // What searches usually ask for. Each call gives a copy of its own.
    static SnapSettings LookForHint();
    static SnapSettings WithRespectVisibility() { return {}; }
    static SnapSettings LookForPredefinedSnap();
    static SnapSettings LookForStuffLinePlace();
};

}  // namespace game
