#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace game {

class ClickTutorial;
class TutorialShade;

/// What points at things for the player who doesn't know the game yet, over everything else. Whoever leads him away
/// hides it.
class TutorialController final : public engine::Component {
public:
    /// It sees the things in the world that are pointed at.
    engine::Ref<engine::Camera> GameCamera;

    game::TutorialShade& Shade() const;
    game::ClickTutorial& ClickTutorial() const;
    void HideAll();

private:
    engine::Ref<TutorialShade> _shade;
    engine::Ref<game::ClickTutorial> _clickTutorial;

    FIELDS(TutorialController, _shade, _clickTutorial)
};

}  // namespace game
