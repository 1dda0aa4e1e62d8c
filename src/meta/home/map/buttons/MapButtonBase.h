#pragma once

#include "engine/core/Event.h"
#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace home {

/// A pin that floats over the home map. A MapButtonAnchorBase creates and places it.
class MapButtonBase : public engine::Component {
public:
    engine::RectTransform& RectTransform() const;
    engine::Event<>& OnClick() const;
    bool Interactable() const;
    void SetInteractable(bool interactable);

    void SetIcon(engine::Sprite* sprite, engine::Vector2 offset = {});
    /// Gives the icon the size of its sprite in canvas units.
    void SetIconNativeSize();

    /// Pops up again when it is shown already.
    void Show(bool animate);
    void Hide(bool animate);
    void KillAllTweens();
    /// Starts the endless idle pulse, if the pin has one.
    void PlayScaleFx();

protected:
    MapButtonBase() = default;
    void OnDestroy() override;

private:
    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::RectTransform> _animationRoot;  ///< pulses
    bool _enableIdleAnimation = false;
    engine::Ref<engine::Image> _icon;

    FIELDS(MapButtonBase, _button, _animationRoot, _enableIdleAnimation, _icon)
};

}  // namespace home
