/*
 * Plays a repeating gesture in which a hand image glides between two points. The public show
 * methods differ only in how they describe the two ends, and all of them reach ShowBetween, which
 * passes the parameters to the base class's Show. That calls ShowImpl, at once or after the delay,
 * and the sequence built there moves the hand through SetProgress.
 */
#include "game/hud/tutorials/SlideTutorial.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/Image.h"

namespace game {

using engine::Transform;
using engine::Vector3;
using enum SurfacePoint::Space;

void SlideTutorial::ShowBindedToObject(const Transform& target, const Vector3& fromOffset, const Vector3& toOffset,
                                       float delay) {
    ShowBindedToObjectPair(target, fromOffset, target, toOffset, delay);
}
void SlideTutorial::ShowBindedToObjectPair(const Transform& source, const Transform& destination, float delay) {
    ShowBindedToObjectPair(source, {}, destination, {}, delay);
}
void SlideTutorial::ShowBindedToObjectPair(const Transform& source, const Vector3& sourceOffset,
                                           const Transform& destination, const Vector3& destinationOffset,
                                           float delay) {
    ShowBetween({World, source, sourceOffset}, {World, destination, destinationOffset}, delay);
}
void SlideTutorial::ShowBindedToWorldPosition(const Vector3& from, const Vector3& to, float delay) {
    ShowBetween({World, from}, {World, to}, delay);
}

void SlideTutorial::ShowBetween(const SurfacePoint& from, const SurfacePoint& to, float delay) {
    Show(std::make_unique<Params>(Params{{delay}, from, to}));
}

void SlideTutorial::SetHandVisibility(bool visible) { _handImage->SetEnabled(visible); }

void SlideTutorial::ShowImpl() {
    constexpr float fadeTime = 0.2f;
    // Measured once, when the gesture starts, and kept for all its repeats. With the points 1200
    // units apart and a speed of 600, the glide takes 2 seconds.
    const float slideTime =
        Distance(CurrentParams()->From.Project(), CurrentParams()->To.Project()) / _handMovementSpeed;
    _handImage->SetColor(engine::Color::White.WithAlpha(0));
    _handImage->Owner().SetActive(true);

    // Each repeat first puts the transparent hand back at the start; otherwise it would fade in
    // where the last glide ended. The component is the id, so the base class can end the endless
    // loop with its kill.
    engine::Sequence::New()
        .Call(this, [this] { SetProgress(0); })
        .Append(engine::Tweens::Fade(*_handImage, 1, fadeTime))
        .Append(engine::Tweens::To(
                    this, [] { return 0.0f; }, [this](float progress) { SetProgress(progress); }, 1, slideTime)
                    .SetEase(engine::Ease::OutQuad))
        .Append(engine::Tweens::Fade(*_handImage, 0, fadeTime))
        .Wait(_pauseIntervalBeforeRepeat)
        .SetLoops(-1)
        .SetUnscaled()
        .SetId(this);
}

// Projects both ends anew on each call, so the glide adapts to targets that move.
void SlideTutorial::SetProgress(float progress) {
    const engine::Vector2 point = Lerp(CurrentParams()->From.Project(), CurrentParams()->To.Project(), progress);
    _handImage->GetTransform().SetLocalPosition({point.x, point.y, 0});
}

REGISTER_TYPE(SlideTutorial)

}  // namespace game
