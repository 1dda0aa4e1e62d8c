#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace city {

/// A pin on the city canvas: pops in, pulses while it waits, and pops out. All in unscaled time.
class MapButtonBase : public engine::Component {
public:
    engine::Event<>& Click() const { return _button->Clicked; }
    engine::RectTransform& RectTransform() const { return *_rectTransform; }
    engine::Transform& AnimationRoot() const { return *_animationRoot; }
    bool IsInteractable() const { return _button->IsInteractable(); }
    void SetInteractable(bool interactable) { _button->SetInteractable(interactable); }

    /// The pulse starts `fxDelay` seconds after the pop-in.
    void Show(bool animate, float fxDelay);
    void Hide(bool animate);

protected:
    void OnDestroy() override;

private:
    void StartPulse(float delay);
    void KillTweens();

    engine::Ref<ui::ZephraButton> _button;
    engine::Ref<engine::RectTransform> _rectTransform;
    engine::Ref<engine::Transform> _animationRoot;

    FIELDS(MapButtonBase, _button, _rectTransform, _animationRoot)
};

}  // namespace city
