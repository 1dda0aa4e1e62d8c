#include <malloc.h>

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
}  // namespace engine
