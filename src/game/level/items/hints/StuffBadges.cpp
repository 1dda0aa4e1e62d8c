/*
 * Keeps a HUD image above an item of the room. ShowForStuff links the item and the canvas,
 * switches the object on, places it and only then calls OnShown; LateUpdate places it again so
 * that it follows the item and the camera. Hide drops the link and switches the object off. The
 * invalid badge uses OnShown to start a timed fade, which ends in the same Hide as a tap on the
 * screen.
 */
#include "game/level/items/hints/StuffBadges.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/ScreenSpace.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"

namespace game {

using engine::Vector3;

void StuffBadge::ShowForStuff(Stuff& stuff, engine::Canvas& canvas) {
    _linkedStuff = &stuff;
    _canvas = &canvas;
    Owner().SetActive(true);
    PlaceOnTopOfStuff();
    OnShown();
}

void StuffBadge::Hide() {
    _linkedStuff = nullptr;
    Owner().SetActive(false);
}

bool StuffBadge::IsShown() const { return _linkedStuff && Owner().IsActiveInHierarchy(); }

void StuffBadge::PlaceOnTopOfStuff() {
    const Level* level = Level::Current();
    const engine::Camera* camera =
        level && level->RoomCamera() ? level->RoomCamera()->RealCamera.Get() : engine::Camera::Main();
    if (!_linkedStuff || !_canvas || !_image || !camera) return;
    const engine::Bounds bounds = _linkedStuff->GetVisibleBounds();
    // The centre raised by half the height is the item's top: centre 1, half height 0.5 and
    // distance 0.5 put the badge at 2.
    const Vector3 top = bounds.Center + Vector3::Up * (bounds.Extents().y + Distance());
    engine::RectOf(*_image).SetAnchoredPosition(framework::WorldSpaceToCanvasSpace(*camera, *_canvas, top).XY());
}

void InvalidStuffBadge::Awake() {
    if (_tapDetector) _tapDetector->Tap.Add(this, &InvalidStuffBadge::Hide);
}

// The fades are ended here so that none goes on with the graphics of a destroyed badge.
void InvalidStuffBadge::OnDestroy() {
    engine::Tweens::Kill(_image);
    engine::Tweens::Kill(_text);
}

void InvalidStuffBadge::Hide() {
    if (_tapDetector) _tapDetector->Owner().SetActive(false);
    StuffBadge::Hide();
}

void InvalidStuffBadge::OnShown() {
    constexpr float readFor = 3, fadeFor = 0.25f;
    if (_tapDetector) _tapDetector->Owner().SetActive(true);
    // Ending the old fade and restoring white gives a badge that is shown again its full 3
    // seconds. The text's fade ends after 3.25 seconds and hides the badge.
    const auto fade = [&](engine::Graphic& graphic) {
        engine::Tweens::Kill(graphic);
        graphic.SetColor(engine::Color::White);
        return engine::Tweens::Fade(graphic, 0, fadeFor).SetDelay(readFor);
    };
    if (_image) fade(*_image);
    if (_text) fade(*_text).OnComplete(this, &InvalidStuffBadge::Hide);
}

REGISTER_TYPE(InvalidStuffBadge)
REGISTER_TYPE(MoveHint)

}  // namespace game
