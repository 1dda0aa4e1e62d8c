/*
 * A source and its tokens share one flag, so cancelling reaches the tokens already handed out, and
 * these may outlive the source. Nobody is called back: a waiting call notices when it next checks
 * its token.
 */
#include "engine/tasks/Cancellation.h"

#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"

namespace engine {

void CancellationToken::ThrowIfCancelled() const {
    if (IsCancelled()) throw Cancelled();
}

// An exception_ptr reveals its type only by being thrown. The error must not be null.
bool IsCancellation(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        return true;
    } catch (...) {
        return false;
    }
}

CancellationSource& CancellationSource::Global() {
    static StaticState<std::unique_ptr<CancellationSource>> source;
    if (!*source) *source = std::make_unique<CancellationSource>();
    return **source;
}

CancellationToken CancellationSource::Token() const {
    if (_isDisposed) throw ObjectDisposed("CancellationSource");
    return CancellationToken(_isCancelled);
}

void CancellationSource::Cancel() {
    if (_isDisposed) throw ObjectDisposed("CancellationSource");
    *_isCancelled = true;
}

}  // namespace engine
