/*
 * Pops a hint bubble up and down with scale tweens that share the component as id, so each change
 * of visibility ends the tween before it. `_isVisible` flips as soon as a show or hide begins, and
 * repeated calls return early.
 */
#include "meta/events/location/EventScreenHintView.h"

#include "engine/data/Types.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tween.h"

#include <utility>

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

void EventScreenHintView::Initialize(std::function<void()> onTapped, engine::RectTransform& viewport) {
    _hitButton->Clicked.Add(this, std::move(onTapped));
    _contentFitter->Initialize(*_root, viewport);
    // Takes effect because `_isVisible` starts as true; otherwise the early return in
    // `SetVisibleAtOnce` would skip the hiding.
    HideImmediate();
}

void EventScreenHintView::Show() {
    if (std::exchange(_isVisible, true)) return;
    Tweens::Kill(this);
    _isLocked = false;
    Owner().SetActive(true);
    Sequence::New()
        .Append(Tweens::Scale(GetTransform(), 1, 0.3f).SetEase(Ease::OutBack))
        .Wait(3)
        .Call(this, &EventScreenHintView::Hide)
        .SetUnscaled()
        .SetId(this)
        .LinkTo(this);
}

void EventScreenHintView::Hide() {
    if (!std::exchange(_isVisible, false)) return;
    Tweens::Kill(this);
    _isLocked = true;
    Tweens::Scale(GetTransform(), 0, 0.3f).SetEase(Ease::InBack).SetUnscaled().SetId(this).OnComplete(this, [this] {
        Owner().SetActive(false);
        // The lock is still set while the handlers run, so `IsLocked` is true for them.
        HintClosed(*this);
        _isLocked = false;
    });
}

void EventScreenHintView::SetVisibleAtOnce(bool visible) {
    if (std::exchange(_isVisible, visible) == visible) return;
    Tweens::Kill(this);
    _isLocked = false;
    GetTransform().SetLocalScale(visible ? engine::Vector3::One : engine::Vector3::Zero);
    Owner().SetActive(visible);
}

REGISTER_TYPE(EventScreenHintView)

}  // namespace events
