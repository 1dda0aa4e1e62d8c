#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "game/hud/tutorials/SurfacePoint.h"
#include "game/hud/tutorials/Tutorial.h"

namespace engine {
class Image;
}

namespace game {

struct SlideTutorialParams : TutorialBaseParams {
    SurfacePoint From, To;
};

/// The sliding hand: fades in at one spot of the room or map, glides to another, fades out, pauses, and repeats. It
/// follows both spots while they move. Offsets are world units; delays are unscaled seconds.
class SlideTutorial final : public Tutorial<SlideTutorialParams> {
public:
    using Params = SlideTutorialParams;

    void ShowBindedToObject(const engine::Transform& target, const engine::Vector3& fromOffset,
                            const engine::Vector3& toOffset, float delay = 0);  ///< unused
    void ShowBindedToObjectPair(const engine::Transform& source, const engine::Transform& destination,
                                float delay = 0);  ///< unused
    void ShowBindedToObjectPair(const engine::Transform& source, const engine::Vector3& sourceOffset,
                                const engine::Transform& destination, const engine::Vector3& destinationOffset,
                                float delay = 0);
    void ShowBindedToWorldPosition(const engine::Vector3& from, const engine::Vector3& to,
                                   float delay = 0);  ///< unused

    /// An invisible hand moves on. The setting outlasts `Hide` and `Show`.
    void SetHandVisibility(bool visible);

protected:
    void ShowImpl() override;

private:
    void ShowBetween(const SurfacePoint& from, const SurfacePoint& to, float delay);
    void SetProgress(float progress);

    engine::Ref<engine::Image> _handImage;  ///< its parent is the overlay's surface
    float _handMovementSpeed = 600;         ///< surface units per second
    float _pauseIntervalBeforeRepeat = 2;

    FIELDS(SlideTutorial, _handImage, _handMovementSpeed, _pauseIntervalBeforeRepeat)
};

}  // namespace game
