#include "meta/home/map/buttons/MapButtonBase.h"

#include "engine/data/Types.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"

namespace home {

using engine::Ease;
namespace Tweens = engine::Tweens;

engine::RectTransform& MapButtonBase::RectTransform() const { return RectOf(*this); }
engine::Event<>& MapButtonBase::OnClick() const { return _button->Clicked; }
bool MapButtonBase::Interactable() const { return _button->IsInteractable(); }
void MapButtonBase::SetInteractable(bool interactable) { _button->SetInteractable(interactable); }

void MapButtonBase::SetIcon(engine::Sprite* sprite, engine::Vector2 offset) {
    _icon->SetSprite(sprite);
    _icon->Rect().SetAnchoredPosition(offset);
}

void MapButtonBase::SetIconNativeSize() {
    using engine::LayoutAxis;
    _icon->Rect().SetSize(
        {_icon->Sizes(LayoutAxis::Horizontal).Preferred, _icon->Sizes(LayoutAxis::Vertical).Preferred});
}

void MapButtonBase::Show(bool animate) {
    Owner().SetActive(true);
    KillAllTweens();
    engine::Transform& body = _button->GetTransform();
    body.SetLocalScale(animate ? engine::Vector3::Zero : engine::Vector3::One);
    if (!animate) return PlayScaleFx();
    Tweens::Scale(body, 1, 0.3f)
        .SetEase(Ease::OutBack)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, &MapButtonBase::PlayScaleFx);
}

void MapButtonBase::Hide(bool animate) {
    KillAllTweens();
    if (!animate) return Owner().SetActive(false);
    Tweens::Scale(_button->GetTransform(), 0, 0.1f)
        .SetEase(Ease::InQuad)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this] { Owner().SetActive(false); });
}

void MapButtonBase::PlayScaleFx() {
    if (!_enableIdleAnimation) return;
    engine::Sequence::New()
        .Wait(2)
        .Append(Tweens::Scale(*_animationRoot, 1.1f, 0.2f).SetEase(Ease::InQuad))
        .Append(Tweens::Scale(*_animationRoot, 1, 0.3f).SetEase(Ease::OutBack))
        .SetLoops(-1)
        .SetUnscaled()
        .SetId(_animationRoot)
        .LinkTo(this);
}

void MapButtonBase::KillAllTweens() {
    Tweens::Kill(this);
    if (!_animationRoot) return;
    Tweens::Kill(_animationRoot);
    _animationRoot->SetLocalScale(engine::Vector3::One);
}

void MapButtonBase::OnDestroy() { KillAllTweens(); }

REGISTER_TYPE(MapButtonBase)

}  // namespace home
