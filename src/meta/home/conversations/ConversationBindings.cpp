/*
 * Turns a speaker's world position into a place for the bubble on the conversation surface.
 * Speakers are bound by MessageSource, while the camera, surface and canvas come from the attached
 * controller, so following a speaker needs both.
 */
#include "meta/home/conversations/ConversationBindings.h"

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/home/conversations/ConversationsController.h"

namespace home {

void ConversationBindings::BindMessageSource(MessageSource source, engine::Transform& target,
                                             const engine::Vector3& offset) {
    // Binding a source again replaces its target and offset.
    _messageSources[source] = {&target, offset};
}

void ConversationBindings::AttachConversationsController(ConversationsController& controller) {
    _controller = &controller;
}

void ConversationBindings::Dispose() {
    UnbindAllMessageSources();
    DetachController();
}

engine::Vector2 ConversationBindings::GetMessageSourceAnchoredPosition(MessageSource source) const {
    if (!_controller) return {};
    const engine::Vector2 fallback = _controller->MessageDefaultAnchoredPosition();
    const auto speaker = _messageSources.find(source);
    const engine::Camera* camera = _controller->MapCamera();
    if (speaker == _messageSources.end() || !speaker->second.Target || !camera) return fallback;

    // From world to screen, then into the surface's own coordinates. A target at (2, 0, 3) with
    // the default offset is projected from (2, 6.5, 3).
    const engine::Vector3 head = speaker->second.Target->Position() + speaker->second.Offset;
    return ScreenToLocal(_controller->Surface(), camera->WorldToScreen(head).XY(), _controller->Canvas().WorldCamera())
        .value_or(fallback);
}

}  // namespace home
