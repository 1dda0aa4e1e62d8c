/*
 * Keeps a list of the enabled canvases, fits the uppermost ones to their camera or the screen, and
 * sorts them for painting. Mode, camera, plane and scale are read from the root, so nested
 * canvases follow it. Setters that affect placement refresh at once, while RefreshAll adapts all
 * to outside changes. CanvasGeometries then sorts the canvases and fetches the cached geometry of
 * those that belong to one camera.
 */
#include "engine/ui/Canvas.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiNode.h"

#include <algorithm>

namespace engine {

/// The working canvases, in the order of their activation.
static StaticState<std::vector<Canvas*>> working;

Canvas::Canvas() : _content(std::make_unique<CanvasContent>()) {}
Canvas::~Canvas() = default;

// Properties.

Canvas* Canvas::Of(const SceneObject& object) { return object.InParents<Canvas>(); }

// Walks to the very top instead of stopping at the first canvas found, since objects without a
// canvas may lie between two nested ones.
const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    for (SceneObject* above = Owner().Parent(); above; above = above->Parent())
        if (const Canvas* canvas = above->Get<Canvas>()) root = canvas;
    return *root;
}

Camera* Canvas::WorldCamera() const {
    const Canvas& root = Root();
    if (root._mode == CanvasMode::World) return Camera::Main();
    return root._mode == CanvasMode::Camera ? root._worldCamera.Get() : nullptr;
}

// The search starts at the parent, because Of would otherwise find this canvas itself.
bool Canvas::IsPaintedAlone() const { return _hasOwnOrder || !Owner().Parent() || !Of(*Owner().Parent()); }

// Goes up until a canvas painted alone supplies the number. A parent canvas exists here, or this
// one would be painted alone.
int Canvas::SortingOrder() const { return IsPaintedAlone() ? _sortingOrder : Of(*Owner().Parent())->SortingOrder(); }

engine::Rect Canvas::PixelRect() const {
    const Camera* camera = WorldCamera();
    const Vector2 size = camera ? camera->PixelSize()
                                : Vector2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    return {0, 0, size.x, size.y};
}

void Canvas::SetMode(CanvasMode mode) {
    _mode = mode;
    Refresh();
}
void Canvas::SetWorldCamera(Camera* camera) {
    _worldCamera = camera;
    Refresh();
}
void Canvas::SetPlaneDistance(float distance) {
    _planeDistance = distance;
    Refresh();
}
// Nothing to mark as stale: the order is read anew at each sorting and each fetch of the geometry.
void Canvas::SetSortingOrder(int order) { _sortingOrder = order; }
void Canvas::SetHasOwnOrder(bool own) {
    _hasOwnOrder = own;
    CanvasContent::MarkOrder(Rect());
}

// Placement.

void Canvas::Refresh() {
    // Nested canvases take their scale from the root, and a world canvas keeps its own rectangle.
    if (&Root() != this || _mode == CanvasMode::World) return;
    const Vector2 pixels = PixelRect().Size();
    const CanvasScaler* scaler = Get<CanvasScaler>();
    const float scaleFactor =
        scaler ? std::min(pixels.x / scaler->ReferenceSize().x, pixels.y / scaler->ReferenceSize().y) : 1;
    if (scaleFactor != _scaleFactor) {
        // Glyphs are drawn for the size that they have on the screen, also those of nested canvases.
        _scaleFactor = scaleFactor;
        for (Graphic* graphic : Owner().AllBelow<Graphic>()) graphic->MarkVerticesDirty();
    }
    // With a reference of 1080 x 1920, a screen of 540 x 1200 gives min(0.5, 0.625) = 0.5 and a
    // size of 1080 x 2400: the reference area plus 480 units of extra height.
    const Vector2 size = pixels / scaleFactor;

    Vector3 position{pixels.x / 2, pixels.y / 2, 0};
    Quaternion rotation;
    float scale = scaleFactor;
    if (Camera* camera = WorldCamera()) {
        // Must precede the height below: an orthographic view then is size.y high, which makes the
        // scale 1.
        if (scaler && scaler->FitsCamera()) camera->OrthographicSize = size.y / 2;
        const Transform& place = camera->GetTransform();
        const float height = camera->IsOrthographic
                                 ? 2 * camera->OrthographicSize
                                 : 2 * _planeDistance * std::tan(camera->VerticalFov / 2 * DegreesToRadians);
        position = place.Position() + place.Forward() * _planeDistance;
        rotation = place.Rotation();
        scale = height / size.y;
    }

    RectTransform::Writing writing;
    RectTransform& rect = Rect();
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSize(size);
    if (rect.LocalScale() != Vector3::One * scale) rect.SetLocalScale(Vector3::One * scale);
    if (rect.Position() != position) rect.SetPosition(position);
    if (rect.Rotation() != rotation) rect.SetRotation(rotation);
}

void Canvas::RefreshAll() {
    // Counts by index, which stays valid should a refresh lead to another canvas being enabled and
    // the list growing.
    for (std::size_t i = 0; i < working->size(); ++i) (*working)[i]->Refresh();
}

void Canvas::Awake() { Refresh(); }

void Canvas::OnEnable() {
    // Must come before MarkOrder, which finds canvases through their nodes and would otherwise
    // miss this one.
    Rect().Node().Canvas = this;
    working->push_back(this);
    Refresh();
    CanvasContent::MarkOrder(Rect());
}

void Canvas::OnDisable() {
    // Marks while the node still names this canvas, so that its own content becomes stale along
    // with that of the canvases above.
    CanvasContent::MarkOrder(Rect());
    Rect().Node().Canvas = nullptr;
    std::erase(*working, this);
}

void CanvasScaler::SetFitsCamera(bool fits) {
    _fitsCamera = fits;
    if (Canvas* canvas = Get<Canvas>()) canvas->Refresh();
}

// The order of painting.

namespace {

/// A canvas's sort key, computed once.
struct SortKey {
    // Camera and order are looked up by walking the hierarchy, too much work to repeat in every
    // comparison.
    explicit SortKey(engine::Canvas& canvas)
        : Canvas(&canvas),
          Camera(canvas.WorldCamera()),
          Order(canvas.SortingOrder()),
          Distance(canvas.PlaneDistance()) {}

    engine::Canvas* Canvas;
    engine::Camera* Camera;
    int Order;
    float Distance;
};

bool operator<(const SortKey& a, const SortKey& b) {
    if (a.Camera != b.Camera) {
        // Canvases with a camera come first, so overlays end up on top.
        if (!a.Camera || !b.Camera) return a.Camera != nullptr;
        if (a.Camera->DrawOrder != b.Camera->DrawOrder) return a.Camera->DrawOrder < b.Camera->DrawOrder;
        return IsEarlier(*a.Camera, *b.Camera);
    }
    // At equal order, a plane at distance 100 is painted before one at 50, which then covers it.
    return a.Order != b.Order ? a.Order < b.Order : a.Distance > b.Distance;
}

}  // namespace

std::vector<Canvas*> Canvas::InPaintingOrder() {
    std::vector<SortKey> turns;
    for (Canvas* canvas : *working)
        if (canvas->IsPaintedAlone()) turns.emplace_back(*canvas);
    // Has to be stable: canvases with equal keys keep their order of activation.
    std::stable_sort(turns.begin(), turns.end());
    std::vector<Canvas*> canvases;
    for (const SortKey& turn : turns) canvases.push_back(turn.Canvas);
    return canvases;
}

std::vector<const CanvasGeometry*> CanvasGeometries(const Camera* camera) {
    std::vector<const CanvasGeometry*> pictures;
    // A world canvas without a main camera also has a null camera, but mustn't pass for an
    // overlay.
    for (Canvas* canvas : Canvas::InPaintingOrder())
        if (canvas->WorldCamera() == camera && (camera || canvas->Mode() != CanvasMode::World))
            pictures.push_back(&canvas->Content().Geometry(*canvas));
    return pictures;
}

REGISTER_TYPE(Canvas)
REGISTER_TYPE(CanvasScaler)

}  // namespace engine
