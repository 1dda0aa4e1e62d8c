/*
 * Puts the publisher's rating popup behind a ready flag and an optional filter. Run() has to come
 * first: until then both queries return false and TryRequestReview() does nothing.
 */
#include "framework/device/AppReviewService.h"

#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"

#include <utility>

namespace framework {

AppReviewService& AppReviewService::Instance() {
    static engine::StaticState<AppReviewService> service;
    return *service;
}

void AppReviewService::Run(AppReviewServiceConfig config) {
    _config = std::move(config);
    _isReady = true;
}

bool AppReviewService::HasImpressions() const { return _isReady && engine::Publisher::Current().WasRatingPopupShown(); }

bool AppReviewService::IsImpressionAllowed() const {
    // The filter is tested before it is called, since calling an empty std::function throws.
    return _isReady && (!_config.ImpressionsFilter || _config.ImpressionsFilter());
}

void AppReviewService::TryRequestReview() {
    if (IsImpressionAllowed()) engine::Publisher::Current().ShowRatingPopup();
}

}  // namespace framework
