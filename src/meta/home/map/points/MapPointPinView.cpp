/*
 * Projects a map point onto the screen each frame and moves the pin there, with scaling to show
 * and hide it.
 */
#include "meta/home/map/points/MapPointPinView.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/layout/RectTransform.h"

namespace home {

namespace Tweens = engine::Tweens;

void MapPointPinView::Initialize(meta::MapSurface surface) {
    _surface = std::move(surface);
    Owner().SetActive(false);
    // The first Show then grows the pin from nothing.
    GetTransform().SetLocalScale({});
}

void MapPointPinView::Bind(engine::Transform& point) {
    _point = &point;
    UpdatePosition();
}

void MapPointPinView::Show() {
    // Also stops a running Hide, whose end would deactivate the pin again.
    Tweens::Kill(this);
    Owner().SetActive(true);
    Tweens::Scale(GetTransform(), 1, 0.3f).SetEase(engine::Ease::OutBack).SetUnscaled().SetId(this);
}

void MapPointPinView::Hide(std::function<void(MapPointPinView&)> hidden) {
    Tweens::Kill(this);
    Tweens::Scale(GetTransform(), 0, 0.3f)
        .SetEase(engine::Ease::InBack)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this, hidden] {
            // Deactivated before the callback, so the callback may show the pin again.
            Owner().SetActive(false);
            if (hidden) hidden(*this);
        });
}

void MapPointPinView::UpdatePosition() {
    if (!_point) return;
    // A point without a projection leaves the pin where it was.
    if (const auto place = _surface.Project(_point->Position())) _root->SetAnchoredPosition(*place);
}

REGISTER_TYPE(MapPointPinView)

}  // namespace home
