/*
 * Runs a placeholder level with a turning cube and buttons that win, lose or toggle a hint. Awake
 * connects the buttons and keeps the canvas hidden until RunLevel shows it. Either result button
 * stops the session first and then hands the outcome to GameManager, which pays and moves on.
 */
#include "game/core/flow/GameSession.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/TutorialShade.h"

namespace game {

static constexpr float turningSpeed = 90;                    // degrees per second
static constexpr engine::Vector3 belowTheMiddle{0, -40, 0};  // so that the hand doesn't cover the label

void GameSession::Awake() {
    _canvas->SetWorldCamera(&GameManager::Instance()->UiCamera());
    _canvas->Owner().SetActive(false);
    _winButton->Clicked.Add(this, [this] { Complete(true); });
    _loseButton->Clicked.Add(this, [this] { Complete(false); });
    _tutorialButton->Clicked.Add(this, &GameSession::ToggleTutorial);
}

// The handle in _turning is kept because the cube's routine has no end of its own and StopLevel
// must stop it.
void GameSession::RunLevel() {
    _canvas->Owner().SetActive(true);
    _turning = StartRoutine(this, TurnCube());
    GameManager::Instance()->TutorialController().ClickTutorial().ShowBindedToUiObject(_winButton->Rect(),
                                                                                       belowTheMiddle);
}

void GameSession::StopLevel() {
    _canvas->Owner().SetActive(false);
    StopRoutine(_turning);
    Reward = GameSettings::Instance().DefaultLevelReward;
    RewardMultiplier = GameSettings::Instance().DefaultLevelRewardMultiplier;
    GameManager::Instance()->TutorialController().HideAll();
}

void GameSession::Complete(bool isWin) {
    StopLevel();
    // There is no room photo, and -1 tells the flow that the level has no quality stars.
    GameManager::Instance()->CompleteLevel(isWin, {}, -1, false);
}

// The flag follows this button only. The hint that RunLevel shows leaves it false, so the first
// click shows the shade and moves on to this button's hint.
void GameSession::ToggleTutorial() {
    TutorialController& tutorials = GameManager::Instance()->TutorialController();
    _isTutorialShown = !_isTutorialShown;
    if (_isTutorialShown) {
        tutorials.Shade().ShowBindedToRectTransform(_tutorialButton->Rect());
        tutorials.ClickTutorial().ShowBindedToUiObject(_tutorialButton->Rect(), belowTheMiddle);
    } else {
        tutorials.HideAll();
    }
}

engine::Routine GameSession::TurnCube() {
    // Scaling by the frame's time keeps the speed independent of the frame rate: at 60 frames per
    // second each step is 1.5 degrees, and a full turn takes 4 seconds.
    for (;; co_yield engine::NextFrame{})
        _cube->GetTransform().Rotate(engine::Vector3::Up, turningSpeed * engine::Time::Delta());
}

REGISTER_TYPE(GameSession)

}  // namespace game
