#pragma once

#include "engine/ui/LayoutParts.h"

#include <cstdint>

namespace engine {

class RectTransform;

/// Brings sizes and places up to date where something has changed: before a frame's Start hooks, and before it is
/// drawn.
namespace Layout {

/// What stands in this rectangle has changed, or what it wishes for itself.
void MarkDirty(RectTransform& rect);
/// Lays out one rectangle and all below it now.
void Rebuild(RectTransform& rect);
/// Lays out until nothing is dirty any more, with OnRectChanged inside. What still goes round in circles after ten
/// rounds waits for the next frame.
void UpdateAll();

/// What the components of an object wish for together.
LayoutWish WishOf(const RectTransform& rect, LayoutAxis axis);

/// How many rectangles were placed since the start; a still screen adds none.
std::int64_t PlaceCount();

}  // namespace Layout
}  // namespace engine
