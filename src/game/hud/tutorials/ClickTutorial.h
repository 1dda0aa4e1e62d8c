#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Vector.h"
#include "game/hud/tutorials/SurfacePoint.h"
#include "game/hud/tutorials/Tutorial.h"

namespace engine {
class Image;
}

namespace game {

struct ClickTutorialParams : TutorialBaseParams {
    SurfacePoint Spot;
    bool TrackingEnabled = true;  ///< follows a spot or camera that moves
    int ClicksCount = 1;          ///< presses before each pause
};

/// The tapping hand: presses on a spot, pauses, and repeats. Offsets are world units, which for the user interface are
/// canvas units; delays are unscaled seconds.
class ClickTutorial final : public Tutorial<ClickTutorialParams> {
public:
    using Params = ClickTutorialParams;

    // Points at an object of the room, the map or the UI.
    void ShowBindedToObject(const engine::Transform& target, const engine::Vector3& offset = {}, float delay = 0,
                            bool tracking = true, int clicksCount = 1);
    void ShowBindedToUiObject(const engine::Transform& target, const engine::Vector3& offset = {}, float delay = 0,
                              bool tracking = true, int clicksCount = 1);
    // Points at a position. The hand stays where it appears, also when the camera moves.
    void ShowBindedToWorldPosition(const engine::Vector3& position, const engine::Vector3& offset = {},
                                   float delay = 0);  ///< unused
    void ShowBindedToUiPosition(const engine::Vector3& position, const engine::Vector3& offset = {},
                                float delay = 0);  ///< unused

protected:
    void ShowImpl() override;
    void LateUpdate() override;

private:
    void ShowAt(const SurfacePoint& spot, float delay, bool tracking, int clicksCount);
    void Place();

    engine::Ref<engine::Image> _image;
    engine::Asset<engine::Sprite> _handNormal, _handPress;
    float _pressScale = 0.85f;
    float _pressTime = 0.1f;  ///< down, and again up
    float _pressHoldTime = 0.2f;
    float _normalHoldTime = 1;  ///< the pause

    FIELDS(ClickTutorial, _image, _handNormal, _handPress, _pressScale, _pressTime, _pressHoldTime, _normalHoldTime)
};

}  // namespace game
