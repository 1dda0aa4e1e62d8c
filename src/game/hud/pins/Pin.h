#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "game/level/items/input/TouchInterfaces.h"

namespace game {

/// A round marker that floats over an object in the room and waits for a tap. Take one from `PinManager`, or put the
/// template `hud/Pin` into a scene.
class Pin final : public engine::Component, public IClickable {
public:
    /// The index of the icon among the children of the body.
    enum class PinType { Brush = 0, Done = 1, Trash = 2, Skotch = 3, EventMap = 4, EventVip = 5 };

    engine::Event<Pin&> Clicked;

    /// Pops in after `delay` seconds. With `adaptiveScale` the pin keeps its size on screen while the room camera
    /// zooms.
    void ShowPin(PinType type, float delay = 0, bool adaptiveScale = false);
    /// Puts the pin at a world position and makes it follow `link`. In a level it floats 10 units nearer to the camera,
    /// so that furniture doesn't hide it.
    void LinkToTransform(engine::Transform& link, const engine::Vector3& position);
    void HidePin();
    void HidePinWithAnimation();
    /// Forgets the link and all handlers of `Clicked`.
    void Clean();

    void OnPointerDown(engine::Vector2) override { ScaleBody(1.1f); }
    void OnPointerUp(engine::Vector2) override { ScaleBody(1); }
    void OnClick(engine::Vector2 screenPosition) override;
    bool CanBeClicked() const override { return IsEnabled() && !_isHiding; }
    engine::Transform& ClickableTransform() const override { return GetTransform(); }

protected:
    void LateUpdate() override;

private:
    void ScaleBody(float scale);

    engine::Ref<engine::Transform> _circle;  ///< the body; its children are the icons
    engine::Tween _tween;                    ///< of the press or release
    engine::Ref<engine::Transform> _linkedTransform;
    engine::Vector3 _tranformOffset;
    bool _adaptiveScale = false;
    bool _isHiding = false;

    FIELDS(Pin, _circle)
};

}  // namespace game
