/*
 * Creates the pin on the first Show, as a child of the surface's rectangle, and then moves it to
 * the anchor's projected position. Initialize must have supplied a surface before that.
 */
#include "meta/map/MapButtonAnchorBase.h"

#include <algorithm>
#include <cmath>

namespace meta {

bool MapButtonAnchorBase::Show(bool animate, float fxDelay) {
    if (!_surface.Rect) return false;
    CreateButtonInNotExists();
    Owner().SetActive(true);
    // Placed before it is shown, so that it does not appear at its old position until the next
    // LateUpdate.
    UpdatePosition();
    _button->Show(animate, fxDelay);
    return true;
}

void MapButtonAnchorBase::Hide(bool animate) {
    if (!_button) return;
    Owner().SetActive(false);
    _button->Hide(animate);
}

void MapButtonAnchorBase::CreateButtonInNotExists() {
    if (!_button) CreateButton();
}

void MapButtonAnchorBase::CreateButton() {
    _button = &engine::Clone(ButtonTemplate(), &_surface.Rect->Owner());
    // Applies a value that was set before the pin existed.
    _button->SetInteractable(_interactable);
    _button->OnClick().Add(this, [this] { Click(); });
}

void MapButtonAnchorBase::SetInteractable(bool interactable) {
    _interactable = interactable;
    if (_button) _button->SetInteractable(interactable);
}

void MapButtonAnchorBase::UpdatePosition() {
    if (const auto position = _button ? CalculatePosition() : std::nullopt) PlaceButton(*position);
}

void MapButtonAnchorBase::PlaceButton(engine::Vector2 position) {
    if (_allowClampToScreen && ClampToScreenIfAllowed) position = ClampToSurface(position);
    _button->RectTransform().SetAnchoredPosition(position);
}

engine::Vector2 MapButtonAnchorBase::ClampToSurface(engine::Vector2 point) const {
    // Along the line from the centre, so that the pin still shows the direction of its object.
    const engine::Vector2 room = (_surface.Rect->Size() - _button->RectTransform().Size()) / 2 - _screenEdgeOffset;
    const engine::Vector2 corner = room - _topCornerCut;
    // The largest ratio tells how far the point lies outside. The corner term exceeds 1 only
    // beyond both inner edges of an upper corner. With room (300, 500) and corner (200, 400), the
    // point (250, 440) gives 1.1 and moves to about (227, 400).
    const float excess = std::max({std::abs(point.x / room.x), std::abs(point.y / room.y),
                                   std::min(std::abs(point.x / corner.x), point.y / corner.y)});
    return excess > 1 ? point / excess : point;
}

}  // namespace meta
