#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

/// Base of interactive controls.
class Control : public Component {
public:
    /// The control's own flag.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }
    /// Also takes the groups above into account.
    bool IsInteractableInHierarchy() const;

    RectTransform& Rect() const { return RectOf(*this); }

protected:
    /// Stretches a part of the control between two fractions of its parent's length.
    static void Span(const Ref<SceneObject>& part, LayoutAxis axis, float from, float to);

private:
    bool _interactable = true;

    FIELDS(Control, _interactable)
};

}  // namespace engine
