/*
 * Imitates adverts with phone cards: showing one writes to the phone log, asks a card and reports
 * through the `closed` callback once it is answered. The public switches decide what is ready,
 * what throws and whether a video counts as watched.
 */
#include "engine/services/desktop/DesktopAdverts.h"

#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/services/desktop/PhoneCard.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/time/Time.h"

namespace engine {

static StaticState<DesktopAdverts> adverts;

Adverts& Adverts::Current() { return *adverts; }
DesktopAdverts& DesktopAdverts::Current() { return *adverts; }

bool DesktopAdverts::IsInterstitialReady(const std::string&) {
    // With an interval of 30 the first is ready at 30 seconds; one shown at 45 makes the next
    // ready at 75.
    return AreReady && Time::Real() >= _lastInterstitialTime + InterstitialInterval;
}

void DesktopAdverts::ShowInterstitial(const std::string& placement, std::function<void()> closed) {
    PhoneLog::Add("Adverts.ShowInterstitial", placement);
    // The attempt is already logged, but the interval doesn't restart and `closed` isn't called.
    if (AreBroken) throw InvalidOperation("the advert can't be shown");
    _lastInterstitialTime = Time::Real();
    PhoneCard::Ask({.Card = "Advert", .Subject = placement}, [closed = std::move(closed)](bool) {
        if (closed) closed();
    });
}

void DesktopAdverts::ShowRewarded(const std::string& placement, std::function<void(bool)> closed) {
    PhoneLog::Add("Adverts.ShowRewarded", placement);
    if (AreBroken) throw InvalidOperation("the advert can't be shown");
    PhoneCard::Ask({.Card = "Video", .Subject = placement}, [this, closed = std::move(closed)](bool accepted) {
        // `AreWatched` is read when the card is answered, so it can still change while the card is
        // open.
        if (closed) closed(accepted && AreWatched);
    });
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
