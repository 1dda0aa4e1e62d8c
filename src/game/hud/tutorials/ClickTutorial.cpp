/*
 * Plays an endless tapping gesture with a hand image on a spot of the room or the user interface.
 * The public calls differ only in how they describe the spot; all pack it into parameters for
 * `Show`, and `ShowImpl` builds the gesture from these. With tracking, the spot is projected again
 * in each late update.
 */
#include "game/hud/tutorials/ClickTutorial.h"

#include "engine/data/Types.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "game/hud/tutorials/TutorialController.h"

namespace game {

using engine::Transform;
using engine::Vector3;
using enum SurfacePoint::Space;

void ClickTutorial::ShowBindedToObject(const Transform& target, const Vector3& offset, float delay, bool tracking,
                                       int clicksCount) {
    ShowAt({World, target, offset}, delay, tracking, clicksCount);
}
void ClickTutorial::ShowBindedToUiObject(const Transform& target, const Vector3& offset, float delay, bool tracking,
                                         int clicksCount) {
    ShowAt({Ui, target, offset}, delay, tracking, clicksCount);
}
void ClickTutorial::ShowBindedToWorldPosition(const Vector3& position, const Vector3& offset, float delay) {
    // The offset goes straight into the fixed position, as there is no target to follow.
    ShowAt({World, position + offset}, delay, false, 1);
}
void ClickTutorial::ShowBindedToUiPosition(const Vector3& position, const Vector3& offset, float delay) {
    ShowAt({Ui, position + offset}, delay, false, 1);
}

void ClickTutorial::ShowAt(const SurfacePoint& spot, float delay, bool tracking, int clicksCount) {
    Show(std::make_unique<Params>(Params{{delay}, spot, tracking, clicksCount}));
}

void ClickTutorial::ShowImpl() {
    _image->SetSprite(_handNormal.Get());
    // The last gesture may have been stopped in the middle of a press.
    GetTransform().SetLocalScale(Vector3::One);
    // Placed before it is activated, so the hand doesn't appear at the last gesture's spot.
    Place();
    Owner().SetActive(true);

    engine::Sequence gesture = engine::Sequence::New();
    for (int i = 0; i < CurrentParams()->ClicksCount; ++i)
        gesture.Append(engine::Tweens::Scale(GetTransform(), _pressScale, _pressTime))
            .Call(this, [this] { _image->SetSprite(_handPress.Get()); })
            .Wait(_pressHoldTime)
            .Call(this, [this] { _image->SetSprite(_handNormal.Get()); })
            .Append(engine::Tweens::Scale(GetTransform(), 1, _pressTime));
    // With the default times, one click makes a round of 0.1 + 0.2 + 0.1 + 1 = 1.4 seconds, two
    // clicks one of 1.8.
    gesture.Wait(_normalHoldTime).SetLoops(-1).SetUnscaled().SetId(this);
}

void ClickTutorial::LateUpdate() {
    // There may be no parameters yet, and `Place` needs them.
    if (CurrentParams() && CurrentParams()->TrackingEnabled) Place();
}

void ClickTutorial::Place() {
    engine::RectTransform& hand = RectOf(*this);
    const engine::Vector2 point = CurrentParams()->Spot.Project();
    hand.SetAnchoredPosition(point);
    // The wrist hangs below the fingertip. At the bottom of the screen the hand comes from the side instead.
    const bool isCutOff = point.y + hand.Rect().y < TutorialController::Current().Surface().Rect().y;
    // With the surface's lower edge at -500 and the hand reaching 200 below its point, a point at
    // -350 is cut off (-550) and one at -250 isn't (-450). The sign of x picks the tilt; 0 counts
    // as the right half.
    hand.SetLocalEulerAngles({0, 0, !isCutOff ? 0.0f : point.x < 0 ? 70.0f : -105.0f});
}

REGISTER_TYPE(ClickTutorial)

}  // namespace game
