#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/materials/Material.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <optional>
#include <vector>

namespace engine {
class Collider;
class Renderer;
}  // namespace engine

namespace game {

/// Excludes a child of an item, with its descendants, from the item's bounds.
class SkipForStuffBounds final : public engine::Component {
    FIELDS(SkipForStuffBounds)
};
/// Marks an object that has no collider on purpose.
class NoColliderMarker final : public engine::Component {  ///< unused
    FIELDS(NoColliderMarker)
};

/// The visible and touchable part of an item. The item has one view on its own object, and may have a second on a
/// child, for when it hangs or lies on its side.
class StuffView final : public engine::Component {
public:
    static constexpr bool OnePerObject = true;

    enum class ViewState {
        Normal = 0,
        OverButton = 1,
        NoSnap = 2,   ///< under the finger, with no place in sight: transparent
        Invalid = 3,  ///< in a wrong place: outlined
        Hint = 4
    };

    // Its renderers, collected on first use and cached.
    engine::Renderer* MainRenderer() const;
    engine::Collider* Collider() const;
    const std::vector<engine::Ref<engine::Renderer>>& AllRenderers() const;

    /// The world-space bounds of its renderers. All sizes, rays and offsets of the item are based on them.
    engine::Bounds Bounds() const;
    /// From the middle of the bounds to the object's origin.
    engine::Vector3 OffsetToCenter() const;

    bool IsVisible() const;
    void SetVisibility(bool isVisible);
    bool IsVisibleByAnyCamera() const;  ///< unused

    // The collider; all of this does nothing without one.
    /// A hidden view stays untouchable.
    void EnableCollider(bool enable);
    void MarkColliderAsTrigger(bool isTrigger);
    /// Makes a small item that has just left its box easier to grab, until it is first placed.
    void EnlargeTouchCollider();
    void ReturnToNormalTouchColliderSize();

    ViewState CurrentViewState() const { return _state; }
    /// For this view and those of everything that the item carries.
    void UpdateViewIfNeeded(ViewState state);

    /// The outline's colour. It can't be changed once the outline has been shown.
    void SetYellowOutline(bool isYellow) { _isYellowOutline = isYellow; }
    bool IsYellowOutline() const { return _isYellowOutline; }  ///< unused
    /// Computes the outline normals on a worker thread, so that the outline appears without a hitch.
    void CalculateOutlineNormalsIfNeeded();

protected:
    void Awake() override;
    void OnEnable() override { PrepareOutline(); }

private:
    struct Normals;  ///< the worker's result; it may outlive the view

    static engine::Task<> Smooth(std::vector<engine::Vector3> vertices, std::vector<engine::Vector3> normals,
                                 std::shared_ptr<Normals> found);
    void SetViewType(ViewState state);
    void PrepareOutline();
    engine::Routine CreateRedOutline();
    void UpdateRedOutline();
    void FindRenderers(const engine::Transform& below, bool forBounds,
                       std::vector<engine::Ref<engine::Renderer>>& found) const;
    const std::vector<engine::Ref<engine::Renderer>>& EnlargeBoundsRenderers() const;

    mutable engine::Ref<engine::Renderer> _mainRenderer;
    mutable engine::Ref<engine::Collider> _collider;
    mutable std::optional<std::vector<engine::Ref<engine::Renderer>>> _allRenderers, _enlargeBoundsRenderers;
    std::vector<std::vector<engine::Asset<engine::Material>>> _originalMaterials;  ///< of each renderer
    ViewState _state = ViewState::Normal;
    std::shared_ptr<Normals> _normals;
    engine::Ref<engine::SceneObject> _outline;
    engine::RoutineHandle _outlineRoutine;
    bool _isYellowOutline = false;
    engine::Vector3 _colliderSize;  ///< before it was enlarged

    FIELDS(StuffView)
};

}  // namespace game
