#pragma once

#include <atomic>
#include <exception>
#include <memory>

namespace engine {

/// Tells a waiting call that its result is no longer needed. A default token is never cancelled. Safe to read from
/// worker threads.
class CancellationToken {
public:
    CancellationToken() = default;

    bool IsCancelled() const { return _isCancelled && *_isCancelled; }
    /// Throws Cancelled.
    void ThrowIfCancelled() const;

private:
    friend class CancellationSource;
    explicit CancellationToken(std::shared_ptr<const std::atomic<bool>> flag) : _isCancelled(std::move(flag)) {}

    std::shared_ptr<const std::atomic<bool>> _isCancelled;
};

bool IsCancellation(const std::exception_ptr& error);

/// Hands out tokens and cancels them.
class CancellationSource {
public:
    CancellationSource() = default;
    CancellationSource(const CancellationSource&) = delete;
    CancellationSource& operator=(const CancellationSource&) = delete;
    virtual ~CancellationSource() = default;

    /// The process-wide source. The engine never cancels it.
    static CancellationSource& Global();

    // After Dispose both throw ObjectDisposed; tokens given out before stay as they are.
    CancellationToken Token() const;
    void Cancel();
    bool IsCancelled() const { return *_isCancelled; }
    void Dispose() { _isDisposed = true; }

private:
    std::shared_ptr<std::atomic<bool>> _isCancelled = std::make_shared<std::atomic<bool>>(false);
    bool _isDisposed = false;
};

}  // namespace engine
