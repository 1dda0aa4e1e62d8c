#include "engine/services/desktop/DesktopAdverts.h"

#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/services/desktop/Answers.h"
#include "engine/services/desktop/PhoneLog.h"

namespace engine {

static StaticState<DesktopAdverts> adverts;

Adverts& Adverts::Current() { return *adverts; }
DesktopAdverts& DesktopAdverts::Current() { return *adverts; }

void DesktopAdverts::ShowInterstitial(const std::string& placement, std::function<void()> closed) {
    PhoneLog::Add("Adverts.ShowInterstitial", placement);
    if (AreBroken) throw InvalidOperation("the advert can't be shown");
    AnswerLater(std::move(closed));
}

void DesktopAdverts::ShowRewarded(const std::string& placement, std::function<void(bool)> closed) {
    PhoneLog::Add("Adverts.ShowRewarded", placement);
    if (AreBroken) throw InvalidOperation("the advert can't be shown");
    if (closed) AnswerLater([this, closed = std::move(closed)] { closed(AreWatched); });
}

void DesktopAdverts::ShowBanner() {
    PhoneLog::Add("Adverts.ShowBanner");
    IsBannerShown = true;
}

void DesktopAdverts::HideBanner() {
    PhoneLog::Add("Adverts.HideBanner");
    IsBannerShown = false;
}

}  // namespace engine
