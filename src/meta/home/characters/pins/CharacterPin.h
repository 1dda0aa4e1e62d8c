#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/home/characters/pins/ICharacterPinsHandler.h"
#include "meta/home/data/HomeData.h"
#include "meta/map/MapSurface.h"

#include <functional>

namespace engine {
class RectTransform;
}  // namespace engine
namespace ui {
class ZephraButton;
}

namespace home {

/// Marks the place below the player's character where her pins hang.
class CharacterPinTarget final : public engine::Component {
    FIELDS(CharacterPinTarget)
};

/// A button that floats above the player. A tap runs the `CharacterPinAction` on the same object.
class CharacterPin final : public engine::Component {
public:
    static constexpr int UpdateOrder = 100;  // after the camera has moved

    engine::Event<CharacterPin*> ActionRan;
    engine::Event<CharacterPin*> Completed;  ///< the goal of the pin's step is reached

    /// Leaves the pin hidden.
    void Initialize(engine::Transform& target, ICharacterPinsHandler& handler, meta::MapSurface surface);

    CharacterPinType PinType() const { return _type; }
    engine::RectTransform& Root() const;  ///< unused
    engine::RectTransform& Content() const;

    void Show();
    void Hide(std::function<void()> callback = {});

    // For the pin's action.
    void OnActionRan() { ActionRan(this); }
    void Complete() { Completed(this); }

protected:
    void LateUpdate() override;

private:
    void UpdatePosition();

    CharacterPinType _type = CharacterPinType::None;
    engine::Ref<engine::RectTransform> _root;     ///< follows the target
    engine::Ref<engine::RectTransform> _content;  ///< scales in and out
    engine::Ref<ui::ZephraButton> _pinButton;

    engine::Ref<engine::Transform> _target;
    meta::MapSurface _surface;

    FIELDS(CharacterPin, _type, _root, _content, _pinButton)
};

}  // namespace home
