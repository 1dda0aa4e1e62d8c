#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace engine {
class Button;
class Canvas;
}  // namespace engine

namespace game {

/// Stands in for a level that isn't furnished yet: it can be won and lost with a button.
class GameSession final : public engine::Component {  ///< unused
public:
    void RunLevel();
    void StopLevel();

    // What the level would bring, known once it has stopped.
    int Reward = 0;
    int RewardMultiplier = 1;

protected:
    void Awake() override;
    void Start() override { RunLevel(); }

private:
    void Complete(bool isWin);
    void ToggleTutorial();
    engine::Routine TurnCube();

    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<engine::Button> _winButton;
    engine::Ref<engine::Button> _loseButton;
    engine::Ref<engine::Button> _tutorialButton;
    engine::Ref<engine::SceneObject> _cube;

    engine::RoutineHandle _turning;
    bool _isTutorialShown = false;

    FIELDS(GameSession, _canvas, _winButton, _loseButton, _tutorialButton, _cube)
};

}  // namespace game
