/*
 * Keeps the bubble's content inside the viewport by a sideways shift, worked out again when the
 * rectangle changes.
 */
#include "meta/events/location/EventScreenHintViewContentFitter.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace events {

void EventScreenHintViewContentFitter::Initialize(engine::RectTransform& root, engine::RectTransform& viewport) {
    _root = &root;
    _viewport = &viewport;
    OnRectChanged();
}

void EventScreenHintViewContentFitter::OnRectChanged() {
    // The rectangle may change before `Initialize` has set the viewport.
    if (!_viewport) return;
    const engine::Rect viewport = _viewport->Rect(), content = _content->Rect();
    const float x = _root->AnchoredPosition().x;
    // With a viewport from -500 to 500, content from -200 to 200 and x = 400, the right edge is at
    // 600: the shift is -100 and the tail gets +100.
    const float shift = std::max(viewport.Min().x - (content.Min().x + x), 0.0f) +
                        std::min(viewport.Max().x - (content.Max().x + x), 0.0f);
    _contentFitter->SetAnchoredPosition({shift, 0});
    _tail->SetAnchoredPosition({-shift, 0});
    _tailBase->SetAnchoredPosition({-shift, _tailBase->AnchoredPosition().y});
}

REGISTER_TYPE(EventScreenHintViewContentFitter)

}  // namespace events
