#include "meta/home/map/buttons/MapButtonAnchorBase.h"

#include "engine/data/Types.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>
#include <cmath>

namespace home {

void MapButtonAnchorBase::Initialize(MapSurface surface, std::function<void()> onClick) {
    _surface = std::move(surface);
    _onClick = std::move(onClick);
}

void MapButtonAnchorBase::CreateButton() {
    _button = &engine::Clone(*_buttonTemplate, &_surface.Rect->Owner());
    _button->SetInteractable(_interactable);
    if (_onClick) _button->OnClick().Add(this, _onClick);
}

bool MapButtonAnchorBase::Show(bool animate) {
    if (!_surface.Rect) return false;
    if (!_button) CreateButton();
    Owner().SetActive(true);
    UpdatePosition();
    _button->Show(animate);
    return true;
}

void MapButtonAnchorBase::Hide(bool animate) {
    if (!_button) return;
    Owner().SetActive(false);
    _button->Hide(animate);
}

engine::RectTransform* MapButtonAnchorBase::ButtonTransform() const {
    return _button ? &_button->RectTransform() : nullptr;
}

void MapButtonAnchorBase::SetInteractable(bool interactable) {
    _interactable = interactable;
    if (_button) _button->SetInteractable(interactable);
}

void MapButtonAnchorBase::UpdatePosition() {
    if (!_button) return;
    const auto point = _surface.Project(GetTransform().Position());
    if (!point) return;
    _button->RectTransform().SetAnchoredPosition(_allowClampToScreen && ClampToScreenIfAllowed ? ClampToSurface(*point)
                                                                                               : *point);
}

engine::Vector2 MapButtonAnchorBase::ClampToSurface(engine::Vector2 point) const {
    // Towards the centre along its own direction, so that the pin still shows where its object lies.
    const engine::Vector2 limit = (_surface.Rect->Size() - _button->RectTransform().Size()) / 2 - _screenEdgeOffset;
    const float excess = std::max(std::abs(point.x / limit.x), std::abs(point.y / limit.y));
    return excess > 1 ? point / excess : point;
}

REGISTER_TYPE(MapButtonAnchorBase)

}  // namespace home
