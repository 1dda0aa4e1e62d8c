#pragma once

#include "engine/tasks/Routine.h"
#include "meta/city/overlays/CharacterOverlay.h"

#include <functional>

namespace home {
class ConversationsController;
}

namespace city {

/// The city's intro: the player's character walks in, speaks the settings' intro conversation, and walks off.
class IntroControl final : public CharacterOverlay {
public:
    void Initialize(engine::Canvas& canvas) override;
    /// The callback comes when the intro has closed.
    void Show(std::function<void()> callback);

private:
    engine::Routine Play(std::function<void()> callback);

    engine::Ref<engine::Transform> _inPoint;
    engine::Ref<engine::Transform> _outPoint;
    engine::Ref<home::ConversationsController> _conversationsController;

    FIELDS(IntroControl, _inPoint, _outPoint, _conversationsController)
};

}  // namespace city
