#pragma once

namespace engine {

// clang-format off
/// How a movement gathers speed and loses it. Scenes and settings store the number.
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
// clang-format on

}  // namespace engine
