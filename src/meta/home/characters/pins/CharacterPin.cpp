/*
 * Keeps a button floating over a world target and pops it in and out. Initialize has to come
 * first: it stores the target and the surface that LateUpdate projects with, and links the button
 * to the action on the same object. Show and Hide tag their tweens with the same id and kill by it
 * first, so the later call takes over from the earlier one.
 */
#include "meta/home/characters/pins/CharacterPin.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/layout/RectTransform.h"
#include "meta/home/characters/pins/CharacterPinAction.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace home {

namespace Tweens = engine::Tweens;

constexpr float PopTime = 0.3f;

void CharacterPin::Initialize(engine::Transform& target, ICharacterPinsHandler& handler, meta::MapSurface surface) {
    _target = &target;
    _surface = std::move(surface);
    if (CharacterPinAction* action = Get<CharacterPinAction>()) {
        action->Initialize(*this, handler);
        _pinButton->Clicked.Add(action, &CharacterPinAction::RunAction);
    }
    Owner().SetActive(false);
    // Show only animates towards scale 1, so the content must start at zero to pop in.
    _content->SetLocalScale(engine::Vector3::Zero);
    UpdatePosition();
}

engine::RectTransform& CharacterPin::Root() const { return *_root; }
engine::RectTransform& CharacterPin::Content() const { return *_content; }

void CharacterPin::Show() {
    Tweens::Kill(this);
    _pinButton->SetInteractable(true);
    Owner().SetActive(true);
    Tweens::Scale(*_content, 1, PopTime).SetEase(engine::Ease::OutBack).SetUnscaled().SetId(this);
}

void CharacterPin::Hide(std::function<void()> callback) {
    Tweens::Kill(this);
    // Off before the shrinking starts, so a pin on its way out takes no further tap.
    _pinButton->SetInteractable(false);
    Tweens::Scale(*_content, 0, PopTime)
        .SetEase(engine::Ease::InBack)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this, callback = std::move(callback)] {
            Owner().SetActive(false);
            if (callback) callback();
        });
}

void CharacterPin::LateUpdate() { UpdatePosition(); }

void CharacterPin::UpdatePosition() {
    if (!_target) return;
    // When the projection yields no point, the root keeps its last position.
    if (const auto point = _surface.Project(_target->Position())) _root->SetAnchoredPosition(*point);
}

REGISTER_TYPE(CharacterPinTarget)
REGISTER_TYPE(CharacterPin)

}  // namespace home
