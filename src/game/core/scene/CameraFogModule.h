#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/TypeList.h"
#include "engine/render/Camera.h"

namespace game {

enum class FogMode { DoNotChange, Enabled, Disabled };
ENUM_NAMES(FogMode, DoNotChange, Enabled, Disabled)

/// Switches fog on or off for one camera, such as the one that shows a gift in front of the room.
class CameraFogModule final : public engine::Component {  ///< unused
public:
    using Companions = engine::TypeList<engine::Camera>;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnBeforeRender(engine::Camera& camera);
    void OnAfterRender(engine::Camera& camera);

    FogMode _fogMode = FogMode::DoNotChange;
    bool _cachedFogEnabled = false;

    FIELDS(CameraFogModule, _fogMode)
};

}  // namespace game
