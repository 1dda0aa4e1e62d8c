/*
 * Overrides the shared fog setting while one camera renders. The handler before rendering stores
 * the current value and sets its own, and the handler after it puts the stored value back.
 */
#include "game/core/scene/CameraFogModule.h"

#include "engine/data/Types.h"
#include "engine/render/Quality.h"

namespace game {

void CameraFogModule::OnEnable() {
    auto* camera = Get<engine::Camera>();
    camera->BeforeRender.Add(this, &CameraFogModule::OnBeforeRender);
    camera->AfterRender.Add(this, &CameraFogModule::OnAfterRender);
}

void CameraFogModule::OnDisable() {
    auto* camera = Get<engine::Camera>();
    camera->BeforeRender.Remove(this, &CameraFogModule::OnBeforeRender);
    camera->AfterRender.Remove(this, &CameraFogModule::OnAfterRender);
}

void CameraFogModule::OnBeforeRender(engine::Camera&) {
    // Stored in DoNotChange mode too, because OnAfterRender always writes it back. Reading it anew
    // each time keeps changes made between renders.
    _cachedFogEnabled = engine::Quality().Fog;
    if (_fogMode != FogMode::DoNotChange) engine::Quality().Fog = _fogMode == FogMode::Enabled;
}

void CameraFogModule::OnAfterRender(engine::Camera&) { engine::Quality().Fog = _cachedFogEnabled; }

REGISTER_TYPE(CameraFogModule)

}  // namespace game
