#pragma once

#include "engine/data/EnumNames.h"

namespace engine {

// clang-format off
/// An easing curve. Scenes and settings store its number.
enum class Ease {
    Default,  ///< OutQuad
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,
    Flash, InFlash, OutFlash, InOutFlash  ///< all run as Linear
};
ENUM_NAMES(Ease, Default, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
           InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo,
           InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce,
           OutBounce, InOutBounce, Flash, InFlash, OutFlash, InOutFlash)
// clang-format on

/// The eased progress at the normalized time t, from 0 to 1. Some eases overshoot.
float Eased(Ease ease, float t);

}  // namespace engine
