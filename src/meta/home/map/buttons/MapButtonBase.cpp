#include "meta/home/map/buttons/MapButtonBase.h"

#include "engine/data/Types.h"
#include "game/hud/pins/MapPinMotion.h"

namespace home {

namespace MapPinMotion = game::MapPinMotion;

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
    body.SetLocalScale(engine::Vector3::One);
    if (!animate) return PlayScaleFx();
    MapPinMotion::PopIn(*this, body).OnComplete(this, &MapButtonBase::PlayScaleFx);
}

void MapButtonBase::Hide(bool animate) {
    KillAllTweens();
    if (!animate) return Owner().SetActive(false);
    MapPinMotion::PopOut(*this, _button->GetTransform());
}

void MapButtonBase::PlayScaleFx() {
    if (_enableIdleAnimation) MapPinMotion::Pulse(*this, *_animationRoot);
}

void MapButtonBase::KillAllTweens() { MapPinMotion::Stop(*this, _animationRoot.Get()); }

void MapButtonBase::OnDestroy() { KillAllTweens(); }

REGISTER_TYPE(MapButtonBase)

}  // namespace home
