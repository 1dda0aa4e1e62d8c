/*
 * Draws an animated curve from an item to the place where it belongs. ShowHint stores the item,
 * the shelf and an optional point on it, and Update then rebuilds the curve from their present
 * positions, so both ends may move. Update also decides the hint's fate: it hides the line while
 * the item is at the hinted place, and destroys the hint once the item rests on a valid one.
 */
#include "game/level/items/hints/StuffHint.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "framework/extensions/Values.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"

#include <algorithm>

namespace game {

using engine::Vector3;

void StuffHint::ShowHint(Stuff& stuff, const engine::Transform& shelf, const std::optional<SnapResult>& snap,
                         const engine::Transform* roomButton) {
    _stuff = &stuff;
    _shelf = &shelf;
    _roomButton = roomButton;
    // The point is kept in the shelf's own space, so it moves along with the shelf. Zero means
    // that there is no such point, and Target then takes the shelf's position; this is also the
    // case when the shelf is itself an item.
    _localPosition = snap && snap->shelf && !shelf.Get<Stuff>()
                         ? snap->shelf->ShelfTransform().PointToLocal(snap->positionForHint)
                         : Vector3::Zero;
    stuff.HintIsShownRightNow = true;
}

// The item may be gone before its hint, so the flag is cleared only on one that is still there.
void StuffHint::DestroyHint() {
    if (_stuff) _stuff->HintIsShownRightNow = false;
    Destroy(hintMark);
    Destroy(&Owner());
}

Vector3 StuffHint::Target() const {
    if (_roomButton && !_shelf->Owner().IsActiveInHierarchy()) return _roomButton->Position();
    return _localPosition == Vector3::Zero ? _shelf->Position() : _shelf->PointToWorld(_localPosition);
}

/// Drawn on the camera's own plane, the line is in front of everything in the room.
static engine::Plane PlaneOfView() {
    const Level* level = Level::Current();
    if (level && level->RoomCamera()) return level->RoomCamera()->CameraPlane();
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? engine::Plane::Through(camera->GetTransform().Position(), camera->GetTransform().Forward())
                  : engine::Plane{Vector3::Forward, 0};
}

void StuffHint::Update() {
    engine::LineRenderer* line = MainComponent();
    if (!line) return;
    if (_stuff) {
        // It returns at once, since the rest would work on a hint that is being destroyed.
        if (_stuff->IsOnValidPlace() && !_stuff->IsDragged()) return DestroyHint();
        // While the item is dragged, its last place is only a fallback.
        const bool floats = _stuff->CurrentView().CurrentViewState() == StuffView::ViewState::NoSnap;
        const SnapResult* snap = _stuff->CurrentSnap();
        // An item that is wrong on the hinted shelf belongs elsewhere on it.
        const bool isThere =
            !_stuff->ShownAsInvalid() && snap && snap->shelf && _shelf == &snap->shelf->ShelfTransform() && !floats;
        // The line is only switched off here, so it comes back if the dragged item leaves the
        // place again.
        line->SetEnabled(!isThere && _stuff->Owner().IsActiveInHierarchy());
    }
    line->Points.clear();
    if (!_stuff || !_shelf || !line->IsEnabled()) return;

    const engine::Plane plane = PlaneOfView();
    const Vector3 from = _stuff->GetVisibleBounds().Center, to = Target();
    // Both ends and the raised middle are moved onto the view's plane, so the whole curve lies in
    // it.
    const Vector3 start = plane.ClosestPoint(from), end = plane.ClosestPoint(to);
    const Vector3 top = plane.ClosestPoint((from + to) / 2 + Vector3::Up * curveHeight);
    // At least two points keep `last` from being 0, by which the index is divided. Ten points give
    // the steps 0, 1/9, 2/9 and so on up to 1, so the curve reaches both ends.
    line->Points.resize(static_cast<std::size_t>(std::max(curvePoints, 2)));
    const auto last = static_cast<float>(line->Points.size() - 1);
    framework::FillWith(line->Points, [&](int index) {
        return engine::CubicBezier(start, top, end, end, static_cast<float>(index) / last);
    });
    line->Properties.SetVector("_MainTex_ST", {1.22f, 1, engine::Time::Now() * animationSpeed, 0});
}

REGISTER_TYPE(StuffHint)

}  // namespace game
