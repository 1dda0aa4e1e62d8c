#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "framework/device/HapticService.h"
#include "game/level/items/input/TouchInterfaces.h"

namespace engine {
class Collider;
class SpriteRenderer;
}  // namespace engine

namespace game {

class Room;
class Stuff;

/// A sprite button in front of the room camera that leads to one room of the level. A pulsing mark warns while that
/// room has wrongly placed items.
class RoomButton final : public engine::Component,
                         public IRoomButton,
                         public engine::IPointerDown,
                         public engine::IPointerUp,
                         public engine::IPointerClick {
public:
    engine::Event<RoomButton&, engine::PointerData&> PressedDown, GoesUp;
    /// Also comes from a button that is not interactable.
    engine::Event<RoomButton&, engine::PointerData&> Clicked;
    engine::Event<RoomButton&, Stuff&> StuffIsDropped;

    engine::Ref<Room> linkedRoom;  ///< set by the level

    engine::Collider* Collider() const;
    bool IsInteractable() const override { return _isInteractable; }
    void SetInteractable(bool interactable) { _isInteractable = interactable; }
    /// The active button is that of the next room; the others are dimmed and don't show presses.
    void ShowAsActive(bool active);

    void HapticFeedback() const;
    void PlaySound() const;

    // For an item that is dragged onto the button.
    void StuffOverTheButtonBegin();                                                ///< unused
    void StuffOverTheButtonEnd() { ScaleTo(engine::Vector2::One); }                ///< unused
    void RaiseStuffIsDroppedEvent(Stuff& stuff) { StuffIsDropped(*this, stuff); }  ///< unused

    void OnPointerDown(engine::PointerData& pointer) override;
    void OnPointerUp(engine::PointerData& pointer) override;
    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void Start() override;
    void Update() override;

private:
    void ScaleTo(engine::Vector2 scale);

    engine::Vector2 _pressScale{1.1f, 1.1f};
    float _pressDuration = 0.1f;
    engine::Ref<engine::SpriteRenderer> sprite, icon, invalidIndicator;
    engine::Asset<engine::Sprite> activeSprite, inactiveSprite;
    framework::HapticFeedbackType _pressDownFeedback = framework::HapticFeedbackType::LightImpact;
    bool _muteSfx = false;

    bool _isInteractable = true;
    engine::Tween _tween;

    FIELDS(RoomButton, _pressScale, _pressDuration, linkedRoom, sprite, icon, invalidIndicator, activeSprite,
           inactiveSprite, _pressDownFeedback, _muteSfx)
};

}  // namespace game
