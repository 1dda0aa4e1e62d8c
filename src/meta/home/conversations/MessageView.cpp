/*
 * Shows a toast by chaining two tweens: the end of the pop-in starts the pop-out, whose delay is
 * the time the toast stays.
 */
#include "meta/home/conversations/MessageView.h"

#include "engine/data/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "meta/home/conversations/PopTweens.h"
#include "ui/localization/LocalizedTextModule.h"

namespace home {

void MessageView::ShowHint(const std::string& key, float duration, float delay, std::function<void()> callback) {
    Owner().SetActive(true);
    // The pop-in tweens set only their targets, so the toast must start from zero.
    Collapse(*this, *_rootCanvasGroup);
    _localizedText->SetKey(key);
    // With a duration of 2 and no delay, the pop-in ends at 0.3 s, the pop-out runs from 2.3 to
    // 2.6 s, and then the callback is called.
    PopIn(*this, *_rootCanvasGroup, Duration, delay).OnComplete(this, [this, duration, callback] {
        engine::Tween popOut = PopOut(*this, *_rootCanvasGroup, Duration, duration);
        if (callback) popOut.OnComplete(this, callback);
    });
}

REGISTER_TYPE(MessageView)

}  // namespace home
