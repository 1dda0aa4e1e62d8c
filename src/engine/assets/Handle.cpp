/*
 * Ends a load, by Finish or by Release, and lets its handles wait for that. Finish sets status,
 * error and progress before it runs the callbacks, so they see the final state.
 */
#include "engine/assets/Handle.h"

#include "engine/core/Callback.h"

namespace engine {

void LoadState::Finish(std::exception_ptr error) {
    if (Status != LoadStatus::Running) return;  // released meanwhile
    Error = std::move(error);
    Status = Error ? LoadStatus::Failed : LoadStatus::Succeeded;
    if (!Error) Progress = 1;
    // The list is emptied first, so a callback that releases the handle doesn't clear the list
    // being walked.
    for (const auto& call : std::exchange(OnCompleted, {})) Guarded("end of a load", call);
    End.SetResult();
}

void LoadState::Release() {
    if (std::exchange(Status, LoadStatus::None) == LoadStatus::None) return;
    OnCompleted.clear();
    End.SetResult();
    DropResult();
}

float Handle<>::DownloadedShare() const {
    if (!_state || _state->TotalBytes == 0) return 1;
    return static_cast<float>(_state->ReceivedBytes) / static_cast<float>(_state->TotalBytes);
}

void Handle<>::OnCompleted(std::function<void()> call) const {
    if (IsDone())
        call();
    else
        _state->OnCompleted.push_back(std::move(call));
}

Task<> Handle<>::Waiter() const {
    if (_state) return _state->End.Task();
    return []() -> Task<> { co_return; }();
}

}  // namespace engine
