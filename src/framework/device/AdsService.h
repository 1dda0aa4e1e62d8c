#pragma once

#include "engine/data/EnumNames.h"
#include "framework/services/ServiceSingleton.h"

#include <functional>
#include <string>

namespace framework {

enum class AdsImpressionResultCode {
    None,
    Ok,  ///< it was shown, and has been closed
    Failed,
    Aborted,  ///< something else was shown in its place
    NotSupported,
    AdsNotAvailable,
    ConcurentOperationDenied  ///< another one is still playing
};
ENUM_NAMES(AdsImpressionResultCode, None, Ok, Failed, Aborted, NotSupported, AdsNotAvailable, ConcurentOperationDenied)

struct AdsImpressionResult {
    AdsImpressionResultCode ResultCode = AdsImpressionResultCode::None;
    bool IsWatched = false;  ///< watched to the end, so the reward is due

    /// For the log.
    std::string ToString() const {
        return "AdsImpressionResult: ResultCode = " + engine::NameOf(ResultCode) +
               ", IsWatched = " + (IsWatched ? "True" : "False");
    }
};

/// Shows adverts, by the names of their placements. There may be none to show.
class IAdsService {
public:
    using Callback = std::function<void(const AdsImpressionResult&)>;

    virtual ~IAdsService() = default;
    virtual bool IsInterstitialAvailable(const std::string& placement) = 0;
    virtual void ShowInterstitial(const std::string& placement, Callback closed = {}) = 0;
    virtual bool IsRewardedVideoAvailable(const std::string& placement) = 0;
    virtual void ShowRewardedVideo(const std::string& placement, Callback closed) = 0;
    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
};

/// Extra interface of the ads service in development builds. A simulated ad ends at once, as watched.
class IAdsServiceDevTools {
public:
    bool SimulateInterstitialImpressions = false;
    bool SimulateRewardedVideoImpressions = false;
    bool SimulateBannerImpressions = false;  ///< no banner is shown

    virtual ~IAdsServiceDevTools() = default;
};

class AdsService : public ServiceNullableSingleton<IAdsService> {};

}  // namespace framework
