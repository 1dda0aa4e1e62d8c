#pragma once

#include "engine/tasks/Job.h"

#include <utility>

/// Streaming keeps the heavy part of preparing an asset out of the frame: the asset is usable at once, and its pixels
/// or shading arrive from a worker thread a frame or more later. It is on in a window. Elsewhere it is off, so that a
/// screenshot never depends on timing.
namespace engine::Streaming {

bool IsOn();
/// Lasts until the engine stops.
void TurnOn();

template <class Work, class Apply>
Task<> RunOnWorker(Work work, Apply apply) {
    apply(co_await RunJob(std::move(work)));
}

/// Calls `apply(work())`: at once, or with `work` on a worker thread while streaming is on. `work` follows the rules of
/// `RunJob`; `apply` runs on the main thread, and must check that its asset still exists.
template <class Work, class Apply>
void Run(Work work, Apply apply) {
    if (IsOn())
        (void)RunOnWorker(std::move(work), std::move(apply));
    else
        apply(work());
}

}  // namespace engine::Streaming
