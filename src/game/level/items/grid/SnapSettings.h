#pragma once

#include "engine/maths/Geometry.h"
#include "engine/maths/Vector.h"

#include <cstdint>

namespace game {

/// The requirements of one placement search. A place adds its own before it searches.
struct SnapSettings {
    /// The weights by which fitting rotations compete; each is subtracted from a candidate's distance.
    struct BestSnapWeights {
        float StuffOrientationWeight = 5;    ///< the rotation that the surface prefers
        int ApplyStuffPaddingThreshold = 1;  ///< free cells beside the finger that count as a narrow gap
        float StuffPaddingWeight = 1;        ///< the rotation that fits a narrow gap
        float StuffSideOrientationWeight = 10;
        float StuffCurrentRotationWeight = 0.25f;
        float StuffPriorityRotationIndexWeight = 10;
    };

    /// For `ShouldBeVisiblePointsCount`: most of the item stays in sight, or the player would lose it behind furniture.
    static constexpr int MostPoints = 3;

    bool RespectVisibility = true;  ///< the player has to see the item there
    bool RespectFreeSpace = true;
    float VisibilityCheckOffset = 0;
    int ShouldBeVisiblePointsCount = 1;  ///< of the five that are tested
    bool RespectNotOverlap = true;
    bool RespectLockDoors = true;           ///< a place behind closed doors takes nothing
    std::int32_t NotOverlapLayerMask = -1;  ///< below 0: the layers that items never overlap
    int SearchRadius = 2;                   ///< in cells around the finger
    int SearchMinDistanceCellsCount = 9;    ///< the best of this many nearest cells wins; beyond, the first
    int SideSnappingSearchRadius = 2;
    int SnapToEdgeDistanceInCells = 0;
    bool ValidateSideSnapping = true;  ///< an item on its side must lean on something
    int StuffPriorityRotationIndex = -1;
    float StuffVisibilityTolerance = 0.25f;
    bool UseBoundsForChecks = false;
    BestSnapWeights Weights;
    engine::Ray RayToCamera{{}, {}};  ///< only its direction is used; zero: everything counts as visible
    float MaxAllowedHeight = 100;
    float OverlapCheckHeight = -1;  ///< 0 or less: the item's own

    void SetDirectionToCamera(const engine::Vector3& direction);

    // Presets; each call returns a new copy.
    static SnapSettings LookForHint();
    static SnapSettings WithRespectVisibility() { return {}; }  ///< unused
    static SnapSettings LookForPredefinedSnap();
    static SnapSettings LookForStuffLinePlace();  ///< unused
};

}  // namespace game
