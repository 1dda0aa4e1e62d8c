#pragma once

#include "engine/maths/Vector.h"
#include "engine/ui/layout/LayoutParts.h"

#include <array>

namespace engine {

class Canvas;
class Graphic;
class LayoutFitter;
class LayoutGroup;
class Mask;

/// Cached components of a rectangle, so that painting, hit tests and layout needn't search for them.
struct UiNode {
    // The components register themselves here while they work.
    engine::Canvas* Canvas = nullptr;
    engine::Graphic* Graphic = nullptr;
    engine::Mask* Mask = nullptr;
    engine::LayoutGroup* LayoutGroup = nullptr;
    engine::LayoutFitter* LayoutFitter = nullptr;
    int CanvasGroups = 0;
    bool IsIgnoredByLayout = false;

    // Cached layout results.
    std::array<LayoutSizes, 2> MeasuredSizes;
    Vector2 PlacedSize{-1, -1};  ///< its size when the parent group last placed it
    Vector2 InnerSize{-1, -1};   ///< its size when its own group last placed the children
    bool IsStale = true;         ///< its layout sizes, or those of a descendant, have changed
    bool IsListed = false;       ///< queued as the root of a layout pass
};

}  // namespace engine
