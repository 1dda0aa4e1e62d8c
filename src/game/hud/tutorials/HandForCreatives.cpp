/*
 * Shows a hand image under the first finger while it touches the screen. Start publishes the
 * component through a shared instance, which the static EnableHand and DisableHand use to reach
 * it, and subscribes to the finger in development builds. The finger's callbacks then place, scale
 * and hide the image chosen by EnableHand, and Update moves it for as long as the finger stays
 * down.
 */
#include "game/hud/tutorials/HandForCreatives.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/render/Screen.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/input/GameplayInputActions.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/stages/Level.h"

namespace game {

static engine::StaticState<engine::Ref<HandForCreatives>> instance;
static constexpr float raisedScale = 1.2f;

HandForCreatives::HandForCreatives() = default;
HandForCreatives::~HandForCreatives() = default;

void HandForCreatives::Start() {
    *instance = this;
    if (GameSettings::Instance().IsDevelopmentBuild) {
        _input = std::make_unique<GameplayInputActions>();
        _input->FirstFingerContact.Begun.Add(this, [this](engine::InputAction&) { OnFingerDown(); });
        _input->FirstFingerContact.Cancelled.Add(this, [this](engine::InputAction&) { OnFingerUp(); });
        _input->Enable();
    }
    Owner().SetActive(false);
}

void HandForCreatives::EnableHand(int type) {
    HandForCreatives* self = instance->Get();
    if (!self) return;
    self->Owner().SetActive(true);
    for (const auto& hand : self->hands) hand->Owner().SetActive(false);
    // The comparison is signed: with six images, 0 to 5 pick one, while -1 and 6 leave no current
    // hand, and the finger callbacks then return early.
    const bool exists = type >= 0 && type < std::ssize(self->hands);
    self->_currentHand = exists ? self->hands[static_cast<std::size_t>(type)] : nullptr;
}

void HandForCreatives::DisableHand() {
    if (*instance) (*instance)->Owner().SetActive(false);
}

void HandForCreatives::OnFingerDown() {
    if (!_currentHand) return;
    _touchDetected = true;
    Place();
    // A quick second tap must not be hidden by the end of the first.
    engine::Tweens::Kill(_currentHand->GetTransform());
    engine::Tweens::Scale(_currentHand->GetTransform(), 1, 0.3f).From(engine::Vector3::One * raisedScale);
}

void HandForCreatives::OnFingerUp() {
    if (!_currentHand) return;
    _touchDetected = false;
    // The callback below keeps this hand's object, not the current hand, since EnableHand may pick
    // another during the 0.1 seconds.
    engine::SceneObject* hand = &_currentHand->Owner();
    engine::Tweens::Kill(hand->GetTransform());
    engine::Tweens::Scale(hand->GetTransform(), raisedScale, 0.1f).OnComplete(hand, [hand] { hand->SetActive(false); });
}

void HandForCreatives::Update() {
    if (_input && _currentHand && _touchDetected) Place();
}

void HandForCreatives::Place() {
    const Level* level = Level::Current();
    const auto* touches = level ? level->Owner().Below<UserInputController>() : nullptr;
    const bool dragsItem = touches && touches->TouchType() == UserInputController::UserInputType::DragStuff;
    const engine::Vector2 screen{static_cast<float>(engine::Screen::Width()),
                                 static_cast<float>(engine::Screen::Height())};
    // Pixels become a share of the screen measured from its centre, then units of this rectangle.
    // At x = 810 of 1080 the share is 0.75 - 0.5 = 0.25, which gives 300 on a rectangle 1200 wide.
    const engine::Vector2 fromCenter = _input->FirstFingerPos.Position() / screen - engine::Vector2::One / 2;
    _currentHand->Owner().SetActive(true);
    _currentHand->Rect().SetAnchoredPosition(fromCenter * RectOf(*this).Size() +
                                             engine::Vector2{0, dragsItem ? 60.0f : 0});
}

REGISTER_TYPE(HandForCreatives)

}  // namespace game
