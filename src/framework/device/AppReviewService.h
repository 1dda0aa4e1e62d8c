#pragma once

#include <functional>

namespace framework {

struct AppReviewServiceConfig {
    std::function<bool()> ImpressionsFilter;  ///< whether the player may be asked now; none: always
};

/// Asks the player, at a good moment, to rate the game.
class AppReviewService {
public:
    static AppReviewService& Instance();

    /// The player has been asked before.
    bool HasImpressions() const;
    bool IsImpressionAllowed() const;
    void TryRequestReview();
    /// Starts the service; no prompt is shown before this.
    void Run(AppReviewServiceConfig config = {});

private:
    AppReviewServiceConfig _config;
    bool _isReady = false;
};

}  // namespace framework
