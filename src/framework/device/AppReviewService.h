#pragma once

namespace framework {

/// Asks the player, at a good moment, to rate the game.
class AppReviewService {
public:
    static AppReviewService& Instance();

    /// The player has been asked before.
    bool HasImpressions() const;
    void TryRequestReview();
    /// Nobody is asked before this.
    void Run() { _isReady = true; }

private:
    bool _isReady = false;
};

}  // namespace framework
