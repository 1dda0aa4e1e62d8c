#include "framework/device/AppReviewService.h"

#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"

namespace framework {

AppReviewService& AppReviewService::Instance() {
    static engine::StaticState<AppReviewService> service;
    return *service;
}

bool AppReviewService::HasImpressions() const { return _isReady && engine::Publisher::Current().WasRatingPopupShown(); }

void AppReviewService::TryRequestReview() {
    if (_isReady) engine::Publisher::Current().ShowRatingPopup();
}

}  // namespace framework
