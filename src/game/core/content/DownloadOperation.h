#pragma once

#include "engine/assets/Content.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "game/core/content/IProgressView.h"

#include <exception>
#include <functional>
#include <memory>
#include <string>

namespace game {

class ISceneHandle;

enum class OperationStatus { None = 0, Running = 1, Succeeded = 2, Failed = 3 };

/// A download that records its status instead of throwing, so that it can be retried. Each attempt is reported to
/// analytics.
class DownloadOperation {
public:
    /// `target` is the content's name in analytics.
    DownloadOperation(engine::ContentKey key, std::string target, IProgressView* view);
    DownloadOperation(std::shared_ptr<ISceneHandle> scene, IProgressView* view);
    /// Wraps any other work that may have to be retried.
    DownloadOperation(std::function<engine::Task<>(engine::CancellationToken)> download,
                      std::function<std::int64_t()> size, std::string target, IProgressView* view);

    OperationStatus Status() const { return _status; }
    std::exception_ptr Exception() const { return _exception; }
    IProgressView* ProgressView() const { return _view; }

    /// One attempt.
    engine::Task<> ExecuteAsync(engine::CancellationToken token);

private:
    void Report(const char* moment, bool isEnd) const;

    std::function<engine::Task<>(engine::CancellationToken)> _download;
    std::function<std::int64_t()> _getSize;
    std::string _target;
    IProgressView* _view;
    OperationStatus _status = OperationStatus::None;
    std::exception_ptr _exception;
    std::int64_t _size = 0;
    double _startTime = 0;
};

/// Retries a download until it succeeds or the attempts are used up. The pause is a second, and doubles up to a minute
/// after each corrupt file. While offline it waits, and says so on the download's view.
struct RepeatPolicy {
    int Attempts = 3;  ///< 0 or less: without limit

    engine::Task<> ExecuteAsync(std::shared_ptr<DownloadOperation> operation, engine::CancellationToken token) const;
};

}  // namespace game
