/*
 * Creates the pin on first show and places it on the surface. Regular updates and outside
 * corrections both go through PlaceButton, so the same clamping applies to them. Without a surface
 * from Initialize, Show does nothing.
 */
#include "meta/city/map/MapButtonAnchorBase.h"

#include "engine/ui/RectTransform.h"

#include <algorithm>
#include <cmath>

namespace city {

void MapButtonAnchorBase::Show(bool animate, float fxDelay) {
    if (!_surface.Rect) return;
    CreateButtonInNotExists();
    Owner().SetActive(true);
    // Placed before it appears, so the pin doesn't show at an old position.
    UpdatePosition();
    _button->Show(animate, fxDelay);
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
    // Applies a setting that was made before the pin existed.
    _button->SetInteractable(_interactable);
    _button->Click().Add(this, [this] { Click(); });
}

void MapButtonAnchorBase::SetInteractable(bool interactable) {
    _interactable = interactable;
    if (_button) _button->SetInteractable(interactable);
}

void MapButtonAnchorBase::UpdatePosition() {
    if (const auto position = _button ? CalculatePosition() : std::nullopt) PlaceButton(*position);
}

void MapButtonAnchorBase::PlaceButton(engine::Vector2 position) {
    if (_allowClampToScreen && ClampToScreenIfAllowed) {
        // Clamped along the line from the centre, so that the pin still shows the direction of its house.
        const engine::Vector2 room = (_surface.Rect->Size() - ButtonTransform()->Size()) / 2 - _screenEdgeOffset;
        const engine::Vector2 corner = room - _topCornerCut;
        // The largest ratio tells how far the point is outside. With room (200, 100), cut (50, 40)
        // and position (180, 90), the edges give 0.9 and the corner min(1.2, 1.5), so the pin
        // moves to (150, 75). A negative y keeps the lower corners uncut.
        const float excess = std::max({std::abs(position.x / room.x), std::abs(position.y / room.y),
                                       std::min(std::abs(position.x / corner.x), position.y / corner.y)});
        if (excess > 1) position = position / excess;
    }
    ButtonTransform()->SetAnchoredPosition(position);
}

}  // namespace city
