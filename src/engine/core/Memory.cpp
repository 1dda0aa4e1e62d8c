#include <malloc.h>

namespace engine {

namespace {

/// Memory that a screen or a save gave back is wanted again a moment later. Fetching it from the system anew costs more
/// than the work that is done in it, so the program keeps it.
[[maybe_unused]] const bool isKept = [] {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
#endif
    return true;
}();

}  // namespace
}  // namespace engine
