#pragma once

#include "engine/maths/Vector.h"
#include "engine/tween/Ease.h"
#include "framework/config/ZephraGameSettings.h"

namespace game {

/// The animation settings of boxes, planks and popups. Unlike the other settings, their JSON names have no leading
/// underscore.
class MotionSettings : public framework::ZephraGameSettings {
public:
    // Items that line up on the screen.
    float StuffLineDuration = 0.2f;
    float StuffLineDelay = 0.02f;  ///< between two items
    engine::Ease StuffLineEase = engine::Ease::OutCubic;

    // Popups whose parts pop in one after the other, each from the start over scale 1 to scale 2.
    float OpenElementTime = 0.3f;
    float OpenElementDelay = 0.075f;
    engine::Vector3 OpenStartScale{0.5f, 0, 0.5f};
    engine::Vector3 OpenScale1{0.9f, 1.25f, 0.9f};
    engine::Vector3 OpenScale2{1, 1, 1};
    engine::Ease OpenScale1Easing = engine::Ease::OutQuad;
    engine::Ease OpenScale2Easing = engine::Ease::InQuad;
    float OpenScale1Time = 0.2f;
    float OpenScale2Time = 0.1f;

    // Boxes that drop into the room, land squeezed and settle.
    float ShowBoxFromSkyTime = 0.4f;
    engine::Ease ShowBoxFromSkyEasing = engine::Ease::InQuad;
    float ShowBoxFromSkyScale = 0.9f;
    float ShowBoxFromSkyScaleTime = 0.75f;
    engine::Ease ShowBoxFromSkyScaleEasing = engine::Ease::OutElastic;

    // Planks that fly off a furniture box.
    float BoxPlankDelayPerPlank = 0;
    float BoxPlankMoveDuration = 0.5f;
    float BoxPlankHideDelay = 0.5f;
    float BoxPlankMovement = 1;
    float BoxPlankScale = 1.2f;
    engine::Ease BoxPlankMoveEasing = engine::Ease::OutQuad;

    float MinDistanceToChangeSnap = 0.25f;  ///< unused
    bool EnableUIBox = true;                ///< unused

    FIELDS(MotionSettings, StuffLineDuration, StuffLineDelay, StuffLineEase, OpenElementTime, OpenElementDelay,
           OpenStartScale, OpenScale1, OpenScale2, OpenScale1Easing, OpenScale2Easing, OpenScale1Time, OpenScale2Time,
           ShowBoxFromSkyTime, ShowBoxFromSkyEasing, ShowBoxFromSkyScale, ShowBoxFromSkyScaleTime,
           ShowBoxFromSkyScaleEasing, BoxPlankDelayPerPlank, BoxPlankMoveDuration, BoxPlankHideDelay, BoxPlankMovement,
           BoxPlankScale, BoxPlankMoveEasing, MinDistanceToChangeSnap, EnableUIBox)
};

}  // namespace game
