#pragma once

#include "engine/ui/layout/LayoutParts.h"

#include <cstdint>

namespace engine {

class RectTransform;

/// Recomputes dirty layouts, before a frame's Start hooks and again before drawing.
namespace Layout {

/// Call when the rectangle's children or its own preferred size have changed.
void MarkDirty(RectTransform& rect);
/// Lays out one rectangle and all below it now.
void Rebuild(RectTransform& rect);
/// Lays out until nothing is dirty, calling OnRectChanged on the way. A layout that still oscillates after ten rounds
/// waits for the next frame.
void UpdateAll();

/// The combined minimum, preferred and flexible size of an object's components.
LayoutSizes SizesOf(const RectTransform& rect, LayoutAxis axis);

/// How many rectangles were placed since the start; a still screen adds none.
std::int64_t PlaceCount();

}  // namespace Layout
}  // namespace engine
