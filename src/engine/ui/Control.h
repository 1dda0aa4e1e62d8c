#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {

/// Base of interactive controls.
class Control : public Component {
public:
    /// Its own flag.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }
    /// With those of all groups above.
    bool IsInteractableInHierarchy() const;

    RectTransform& Rect() const { return RectOf(*this); }

protected:
    /// Makes a part of the control reach from one fraction of its parent's length to another.
    static void Span(const Ref<SceneObject>& part, LayoutAxis axis, float from, float to);

private:
    bool _interactable = true;

    FIELDS(Control, _interactable)
};

}  // namespace engine
