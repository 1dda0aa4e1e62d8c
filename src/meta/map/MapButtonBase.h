#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace meta {

/// A pin that floats over a map: pops in, pulses while it waits, and pops out, all in unscaled time. A
/// MapButtonAnchorBase creates and places it.
class MapButtonBase : public engine::Component {
public:
    engine::Event<>& OnClick() const { return _button->Clicked; }
    engine::RectTransform& RectTransform() const { return RectOf(*this); }
    engine::Transform& AnimationRoot() const { return *_animationRoot; }
    bool IsInteractable() const { return _button->IsInteractable(); }
    void SetInteractable(bool interactable) { _button->SetInteractable(interactable); }

    /// Pops up again when it is shown already. The pulse starts `fxDelay` seconds after the pop-in.
    void Show(bool animate, float fxDelay = 0);
    void Hide(bool animate);
    void KillAllTweens();

protected:
    MapButtonBase() = default;
    void OnDestroy() override { KillAllTweens(); }
    /// Starts the endless pulse.
    virtual void PlayScaleFx();

private:
    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::Transform> _animationRoot;  ///< pulses

    FIELDS(MapButtonBase, _button, _animationRoot)
};

}  // namespace meta
