/*
 * Collects the renderers of an item, measures its bounds by them, and shows its state through
 * materials, shadows and an outline. The renderer lists are gathered once and kept, and the
 * original materials are matched to them by index. The outline is built by a routine that waits
 * for normals computed in a job. If the state changes meanwhile, it is only recorded, and the
 * routine applies the latest one when it ends.
 */
#include "game/level/items/stuff/StuffView.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "engine/tasks/Job.h"
#include "framework/extensions/Surfaces.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffMaterials.h"
#include "game/level/stages/Level.h"

#include <algorithm>

namespace game {

using engine::Renderer;
using engine::Vector3;

// Shared by the view and the job. areReady is set after the normals are stored, or at once, with
// none, when the mesh can't be read.
struct StuffView::Normals {
    bool areReady = false;
    std::vector<Vector3> smoothed;
};

void StuffView::Awake() {
    Owner().SetLayer(engine::Layer::Stuff);
    MarkColliderAsTrigger(false);
}

// Renderers and bounds.

static Renderer* MeshRendererOf(const engine::SceneObject& object) {
    if (auto* mesh = object.Get<engine::MeshRenderer>()) return mesh;
    return object.Get<engine::SkinnedRenderer>();
}

Renderer* StuffView::MainRenderer() const {
    // Only a found renderer is remembered; without one, each call searches and warns again.
    if (!_mainRenderer) _mainRenderer = MeshRendererOf(Owner());
    if (!_mainRenderer) {
        const engine::Transform* parent = GetTransform().Parent();
        engine::Log::Warning("no renderer for stuff " + (parent ? parent->Name() : "") + "/" + Name(), this);
    }
    return _mainRenderer.Get();
}

engine::Collider* StuffView::Collider() const {
    if (!_collider) _collider = Get<engine::Collider>();
    return _collider.Get();
}

void StuffView::FindRenderers(const engine::Transform& below, bool forBounds,
                              std::vector<engine::Ref<Renderer>>& found) const {
    for (const engine::Transform* child : below.Children()) {
        const engine::SceneObject& object = child->Owner();
        // Skipping an object skips everything below it, so the renderers of a carried item stay
        // with that item.
        if (object.Tag() == "IgnoreRendererForStuffView" || object.Get<Stuff>() || object.Get<StuffView>()) continue;
        if (forBounds && object.Get<SkipForStuffBounds>()) continue;
        Renderer* renderer = MeshRendererOf(object);
        // A disabled renderer is left out, but its children are still searched. As the lists are
        // kept, SetVisibility won't switch it on later either.
        if (renderer && renderer->IsEnabled()) found.push_back(renderer);
        FindRenderers(*child, forBounds, found);
    }
}

const std::vector<engine::Ref<Renderer>>& StuffView::AllRenderers() const {
    if (!_allRenderers) {
        _allRenderers.emplace();
        if (Renderer* main = MainRenderer()) _allRenderers->push_back(main);
        // Items in a container have views of their own.
        const auto* container = Get<IStuffAsShelf>();
        if (!container || !container->HasSlots()) FindRenderers(GetTransform(), false, *_allRenderers);
    }
    return *_allRenderers;
}

const std::vector<engine::Ref<Renderer>>& StuffView::EnlargeBoundsRenderers() const {
    if (!_enlargeBoundsRenderers) {
        _enlargeBoundsRenderers.emplace();
        if (const Renderer* main = MainRenderer()) {
            FindRenderers(GetTransform(), true, *_enlargeBoundsRenderers);
            const engine::Bounds bounds = main->Bounds();
            // A child inside the main bounds can't enlarge them: with a main renderer from 0 to 2,
            // one from 0.5 to 1 is dropped, while one from 1 to 3 stays and extends the bounds to
            // 3. This is decided once, in the pose at first use.
            std::erase_if(*_enlargeBoundsRenderers, [&](const engine::Ref<Renderer>& child) {
                const engine::Bounds own = child->Bounds();
                return !child->Owner().IsActive() || (bounds.Contains(own.Min()) && bounds.Contains(own.Max()));
            });
        }
    }
    return *_enlargeBoundsRenderers;
}

engine::Bounds StuffView::Bounds() const {
    const Renderer* main = MainRenderer();
    if (!main) {
        const engine::Collider* collider = Collider();
        // Without a renderer the collider has to do, and without that a box of size one, so
        // callers still get a usable size.
        return collider ? collider->Bounds() : engine::Bounds{GetTransform().Position(), Vector3::One};
    }
    engine::Bounds bounds = main->Bounds();
    for (const auto& child : EnlargeBoundsRenderers())
        if (child) bounds.Encapsulate(child->Bounds());
    return bounds;
}

// Added to the wanted centre, it gives the position for the object: with the origin 0.5 below the
// centre, y is -0.5.
Vector3 StuffView::OffsetToCenter() const { return GetTransform().Position() - Bounds().Center; }

bool StuffView::IsVisible() const { return MainRenderer() && MainRenderer()->IsEnabled(); }
bool StuffView::IsVisibleByAnyCamera() const { return MainRenderer() && MainRenderer()->IsVisible(); }
void StuffView::SetVisibility(bool isVisible) {
    for (const auto& renderer : AllRenderers())
        if (renderer) renderer->SetEnabled(isVisible);
    // The outline is created after the renderer list was gathered and isn't in it, so it has to
    // follow separately.
    UpdateRedOutline();
}

// The collider.

void StuffView::EnableCollider(bool enable) {
    // SetVisibility leaves the collider alone, so call this after it, not before.
    if (Collider()) Collider()->SetEnabled(enable && IsVisible());
}
void StuffView::MarkColliderAsTrigger(bool isTrigger) {
    if (Collider()) Collider()->SetTrigger(isTrigger);
}

void StuffView::EnlargeTouchCollider() {
    auto* box = dynamic_cast<engine::BoxCollider*>(Collider());
    if (!box) return;
    // Call this once per return to the normal size; a second call would remember the enlarged size
    // as the normal one.
    _colliderSize = box->Size();
    if (_colliderSize.LengthSquared() >= 5) return;
    const Vector3 least{0.3f, 0.1f, 0.3f};
    Vector3 size = _colliderSize * 1.5f;
    // A box of 0.1 x 0.1 x 0.4 grows to 0.15 x 0.15 x 0.6, and the least width then makes it 0.3 x
    // 0.15 x 0.6. One of 2 x 1 x 1 has a squared length of 6 and stays as it is.
    for (int axis = 0; axis < 3; ++axis) size[axis] = std::max(size[axis], least[axis]);
    box->SetSize(size);
}
void StuffView::ReturnToNormalTouchColliderSize() {
    auto* box = dynamic_cast<engine::BoxCollider*>(Collider());
    // The exchange clears the remembered size, and zero means that there is nothing to restore, so
    // a repeated call does nothing.
    if (box && _colliderSize != Vector3::Zero) box->SetSize(std::exchange(_colliderSize, {}));
}

// View states.

void StuffView::UpdateViewIfNeeded(ViewState state) {
    // Only this view's own state is compared, so if it already matches, the views below aren't
    // updated.
    if (state == _state) return;
    for (StuffView* view : Owner().AllBelow<StuffView>(true)) view->SetViewType(state);
}

void StuffView::SetViewType(ViewState state) {
    const auto& renderers = AllRenderers();
    // Saved once, before the first swap. A missing renderer gets an empty entry, which keeps the
    // indices in step with the renderer list.
    if (_originalMaterials.empty())
        for (const auto& renderer : renderers)
            _originalMaterials.push_back(renderer ? renderer->Materials : decltype(renderer->Materials){});
    auto* materials = state == ViewState::NoSnap ? engine::TrySettings<StuffMaterials>() : nullptr;
    for (std::size_t i = 0; i < renderers.size(); ++i) {
        if (!renderers[i]) continue;
        renderers[i]->CastShadows = state != ViewState::OverButton && state != ViewState::NoSnap;
        // The originals come back first, so transparent materials are derived from them and not
        // from the last state's. Without StuffMaterials settings, NoSnap keeps the originals.
        renderers[i]->Materials = _originalMaterials[i];
        if (!materials) continue;
        for (auto& material : renderers[i]->Materials) material = materials->GetTransparentMaterial(material.Get());
    }
    // Both calls below read the new state, so it must be stored first.
    _state = state;
    PrepareOutline();
    UpdateRedOutline();
}

// Does nothing while the routine runs or once the outline exists. OnEnable calls it again, which
// catches up on a state set while the object was inactive.
void StuffView::PrepareOutline() {
    // In a hidden room it waits until the room is shown.
    if (_state != ViewState::Invalid || _outline || _outlineRoutine.IsRunning() || !Owner().IsActiveInHierarchy())
        return;
    _outlineRoutine = StartRoutine(this, CreateRedOutline());
}

void StuffView::UpdateRedOutline() {
    if (!_outline || !MainRenderer()) return;
    _outline->SetActive(_state == ViewState::Invalid && MainRenderer()->IsEnabled());
    engine::Transform& place = _outline->GetTransform();
    // The outline is a child with the same mesh, so a neutral local pose makes it coincide with
    // the item.
    place.SetLocalPosition({});
    place.SetLocalRotation({});
    place.SetLocalScale(Vector3::One);
}

engine::Routine StuffView::CreateRedOutline() {
    CalculateOutlineNormalsIfNeeded();
    // Waits for at least one end of frame, even if the normals are ready.
    do co_yield engine::EndOfFrame{};
    while (!_normals->areReady);

    const Level* level = Level::Current();
    const char* name = _isYellowOutline ? "StuffOutlineYellow" : level ? "StuffOutlineRed" : "HomeStuffOutlineRed";
    const auto pattern = engine::Resources::Load<engine::SceneObject>(name);
    const auto* filter = Get<engine::MeshFilter>();
    // The outline stays empty here, so a later PrepareOutline can try again.
    if (!pattern || !filter) co_return;
    _outline = &Clone(*pattern, &Owner());
    _outline->GetOrAdd<engine::MeshFilter>().SharedMesh = filter->SharedMesh;
    if (level && level->RoomCamera())
        if (auto* renderer = _outline->Get<Renderer>())
            renderer->Properties.SetFloat("_OutlineWidth", level->RoomCamera()->InvalidStuffOutlineWidth());
    // These are set on the shared mesh, so other objects that use it get them too.
    if (filter->SharedMesh && !_normals->smoothed.empty()) filter->SharedMesh->SetOutlineNormals(_normals->smoothed);
    // The item may have been put right or hidden during the wait; this shows the outline only if
    // it is still needed.
    UpdateRedOutline();
}

void StuffView::CalculateOutlineNormalsIfNeeded() {
    if (_normals) return;
    _normals = std::make_shared<Normals>();
    const auto* filter = Get<engine::MeshFilter>();
    if (!filter || !filter->SharedMesh || !filter->SharedMesh->IsReadable()) {
        // Without this the routine would wait forever.
        _normals->areReady = true;
        return;
    }
    const engine::Mesh& mesh = *filter->SharedMesh;
    (void)Smooth(mesh.Vertices(), mesh.Normals(), _normals);
}

// Takes the vectors by value and shares only the result, so neither the view nor the mesh has to
// outlive the job.
engine::Task<> StuffView::Smooth(std::vector<Vector3> vertices, std::vector<Vector3> normals,
                                 std::shared_ptr<Normals> found) {
    found->smoothed = co_await engine::RunJob([vertices = std::move(vertices), normals = std::move(normals)]() mutable {
        return framework::SmoothNormals(vertices, std::move(normals));
    });
    // Set last, because the routine reads the normals as soon as it sees this.
    found->areReady = true;
}

REGISTER_TYPE(SkipForStuffBounds)
REGISTER_TYPE(NoColliderMarker)
REGISTER_TYPE(StuffView)

}  // namespace game
