#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {

/// Fades everything on and below its object, and decides whether it reacts and whether it can be touched at all. The
/// three are independent of each other.
class CanvasGroup : public Component {
public:
    /// The combined effect of all groups above an object.
    struct State {
        float Alpha = 1;
        bool IsInteractable = true;  ///< false: controls don't react, but still block touches
        bool BlocksTouches = true;   ///< no: touches pass through
    };
    static State At(const SceneObject& object);

    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool BlocksTouches() const { return _blocksTouches; }
    void SetBlocksTouches(bool blocks);
    /// Whether groups above this one are ignored.
    void SetIgnoresParents(bool ignores);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Changed();

    float _alpha = 1;
    bool _interactable = true;
    bool _blocksTouches = true;
    bool _ignoresParents = false;

    FIELDS(CanvasGroup, _alpha, _interactable, _blocksTouches, _ignoresParents)
};

}  // namespace engine
