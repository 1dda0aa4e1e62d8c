/*
 * Picks a splash, shows it and holds it for a minimum time. ShowAsync stores the splash and the
 * time at which it began; HideAsync needs both and so has to come after it.
 */
#include "ui/splash/AppSplashController.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/maths/Numbers.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"

namespace ui {

namespace {

ZephraAppSplash* Copy(const char* resource) {
    auto found = engine::Resources::Load<ZephraAppSplash>(resource);
    return found ? &engine::Clone(*found) : nullptr;
}

}  // namespace

ZephraAppSplash* AppSplashController::Find() const {
    // A template is cloned, because the splash destroys its own object in the end and the template
    // must survive that.
    if (_config.Splash) return _config.Splash->Owner().InScene() ? _config.Splash.Get() : &Clone(*_config.Splash);
    if (!_config.Resource.empty())
        if (auto* splash = Copy(_config.Resource.c_str())) return splash;
    if (auto* splash = engine::FindFirst<ZephraAppSplash>()) return splash;
    // The last resort depends on whether there is a picture to show.
    return Copy(_config.Picture ? "AppSplash/DefaultZephraAppSplash" : "AppSplash/TemporaryZephraAppSplash");
}

engine::Task<> AppSplashController::ShowAsync(engine::CancellationToken token) {
    _shownAt = engine::Time::Real();
    _splash = Find();
    if (_splash)
        _splash->Show(_config.Picture.Get());
    else
        engine::Log::Error("Failed to create application splash");
    // Lets the splash be drawn before the first start-up step blocks the main thread.
    for (int frame = 0; frame < 3; ++frame) co_await engine::Yield{token};
}

engine::Task<> AppSplashController::HideAsync(engine::CancellationToken token) {
    // If the start took 0.5 of 1.2 seconds, 700 milliseconds are left to wait. A longer start
    // gives a negative rest and no wait.
    double rest = _config.MinDuration - (engine::Time::Real() - _shownAt);
    if (rest > 0) co_await engine::Delay(engine::ToInt(rest * 1000), token);
    if (_splash) _splash->HideAndDestroy();
}

}  // namespace ui
