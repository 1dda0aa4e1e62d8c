#pragma once

#include "engine/assets/Asset.h"
#include "engine/images/Sprite.h"
#include "framework/host/AppHost.h"
#include "ui/splash/ZephraAppSplash.h"

#include <string>

namespace ui {

struct AppSplashConfig {
    engine::Ref<ZephraAppSplash> Splash;  ///< in a scene, or a template
    std::string Resource;                 ///< the path of a template, used without Splash
    engine::Asset<engine::Sprite> Picture;
    float MinDuration = 1.2f;  ///< seconds; a splash that only flashes looks like a fault
};

/// Finds a splash and keeps it on the screen while the program starts. Without a splash the start only waits.
class AppSplashController final : public framework::IAppSplash {
public:
    explicit AppSplashController(AppSplashConfig config = {}) : _config(std::move(config)) {}

    engine::Task<> ShowAsync(engine::CancellationToken token) override;
    engine::Task<> HideAsync(engine::CancellationToken token) override;

private:
    ZephraAppSplash* Find() const;

    AppSplashConfig _config;
    engine::Ref<ZephraAppSplash> _splash;
    double _shownAt = 0;
};

}  // namespace ui
