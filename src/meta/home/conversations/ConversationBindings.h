#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Vector.h"
#include "meta/home/data/Conversation.h"

#include <map>

namespace engine {
class Transform;
}

namespace home {

class ConversationsController;

/// Where the speakers of a conversation stand. The caller makes it, shares it with the controller while the
/// conversation plays, and may use it again.
class ConversationBindings {
public:
    /// From a speaker's feet to the tip of the bubble's tail, in world units.
    engine::Vector3 DefaultOffset{0, 6.5f, 0};

    void BindMessageSource(MessageSource source, engine::Transform& target, const engine::Vector3& offset);
    void BindMessageSource(MessageSource source, engine::Transform& target) {
        BindMessageSource(source, target, DefaultOffset);
    }
    void UnbindMessageSource(MessageSource source) { _messageSources.erase(source); }  ///< unused
    void UnbindAllMessageSources() { _messageSources.clear(); }
    bool HasSource(MessageSource source) const { return _messageSources.contains(source); }

    void AttachConversationsController(ConversationsController& controller);
    void DetachController() { _controller = nullptr; }
    bool IsAttached() const { return static_cast<bool>(_controller); }  ///< unused
    /// Unbinds all speakers and detaches.
    void Dispose();  ///< unused

    /// Where the bubble goes on the controller's surface: the controller's default position when the speaker is unbound
    /// or gone, and (0, 0) while detached.
    engine::Vector2 GetMessageSourceAnchoredPosition(MessageSource source) const;

private:
    struct Speaker {
        engine::Ref<engine::Transform> Target;
        engine::Vector3 Offset;
    };

    engine::Ref<ConversationsController> _controller;
    std::map<MessageSource, Speaker> _messageSources;
};

}  // namespace home
