#pragma once

#include "engine/tasks/Routine.h"
#include "meta/city/overlays/CharacterOverlay.h"
#include "meta/home/data/Conversation.h"

#include <functional>
#include <memory>
#include <string>

namespace home {
class ConversationsController;
}

namespace city {

/// The player walks in from the left and a partner from the right; they talk in speech bubbles and walk off again.
class CharactersDialog final : public CharacterOverlay {
public:
    /// Every member can be left out.
    struct Script {
        std::string PartnerId;
        std::shared_ptr<const home::Conversation> Conversation;
        float PreDelay = 0;  ///< seconds before the characters walk in
        std::function<engine::Routine()> BeforeConversation;
        std::function<engine::Routine()> AfterConversation;
        std::function<void()> Closed;
    };

    void Initialize(engine::Canvas& canvas) override;
    void Show(Script script);

private:
    engine::Routine Play(Script script);

    engine::Ref<home::ConversationsController> _conversationsController;
    engine::Ref<engine::Transform> _leftInPoint, _leftOutPoint;
    engine::Ref<engine::Transform> _rightInPoint, _rightOutPoint;

    FIELDS(CharactersDialog, _conversationsController, _leftInPoint, _leftOutPoint, _rightInPoint, _rightOutPoint)
};

}  // namespace city
