/*
 * Toggles the host's hint bubble from its button or from a tap on the bubble, and picks a
 * different hint than last time.
 */
#include "meta/events/location/EventScreenHintsController.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "meta/events/EventViews.h"

#include <cstddef>

namespace events {

void EventScreenHintsController::Initialize(const SpecialEventLocation& location) {
    _hintsButton->Clicked.Add(this, &EventScreenHintsController::TryChangeHintViewState);
    _hintView->Initialize([this] { TryChangeHintViewState(); }, *_root);
    _hintsAuthorIcon->SetSprite(EventViews::HostIcon(location));
}

void EventScreenHintsController::TryChangeHintViewState() {
    // A tap during the closing animation is dropped and does not reopen the bubble.
    if (_hintView->IsLocked()) return;
    if (_hintView->IsVisible()) return _hintView->Hide();
    _hintView->SetText(GetHintTextKey());
    _hintView->Show();
}

std::string EventScreenHintsController::GetHintTextKey() {
    const bool hasShownOne = _lastShownHint >= 0;
    // The last hint is skipped over: with 4 keys and hint 1 shown last, 0 to 2 is drawn, and 1 and
    // 2 become 2 and 3.
    const int drawn = engine::Random::Int(0, static_cast<int>(HintKeys.size()) - (hasShownOne ? 1 : 0));
    _lastShownHint = hasShownOne && drawn >= _lastShownHint ? drawn + 1 : drawn;
    return HintKeys[static_cast<std::size_t>(_lastShownHint)];
}

REGISTER_TYPE(EventScreenHintsController)

}  // namespace events
