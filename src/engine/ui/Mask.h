#pragma once

#include "engine/scene/Component.h"

namespace engine {

/// Clips the graphics below it to its rectangle; outside of it they take no touches either.
class Mask : public Component {
public:
    static constexpr bool OnePerObject = true;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;
};

}  // namespace engine
