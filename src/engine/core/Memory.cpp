#include "engine/core/Memory.h"

#include "engine/core/Streaming.h"

#include <malloc.h>

#include <memory>

namespace engine {

namespace {

/// Keeps freed memory in the process: screens and saves allocate the same amounts again soon, and page faults would
/// cost more than their work.
[[maybe_unused]] const bool isKept = [] {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
#endif
    return true;
}();

}  // namespace

void Memory::PrefaultHeap() {
    if (!Streaming::IsOn()) return;
    constexpr std::size_t size = 24 << 20, pageSize = 4096;
    const std::unique_ptr<volatile char[]> block(new char[size]);
    for (std::size_t i = 0; i < size; i += pageSize) block[i] = 0;
}

}  // namespace engine
