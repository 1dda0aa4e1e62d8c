#pragma once

namespace engine::Memory {

/// Makes sure that the heap has room for a few large textures in pages that are already mapped. Otherwise the frame
/// that allocates one takes a thousand page faults. Call behind a loading screen; it does nothing unless streaming is
/// on.
void PrefaultHeap();

}  // namespace engine::Memory
