#pragma once

#include "engine/core/Object.h"
#include "framework/services/ServiceSingleton.h"

#include <string>

namespace ui {

struct AlertOptions {
    std::string Message;          ///< shown where there is no key, or no texts at all
    std::string LocalizationKey;  ///< of what is said in the player's language
    std::string Tag;              ///< a name by which it can be closed
    float Duration = 1;           ///< seconds after which it closes by itself; 0 or less: it stays
    bool ShowShade = true;
    bool ShowLoadingIndicator = false;
    bool AllowCloseByClick = true;  ///< and by the back button
};

/// An open alert.
class IAlert {
public:
    virtual const std::string& Tag() const = 0;
    virtual void Close() = 0;

protected:
    ~IAlert() = default;
};

/// Shows alerts above everything else on the screen.
class IAlertsService {
public:
    virtual ~IAlertsService() = default;
    virtual engine::Ref<IAlert> ShowAlert(const AlertOptions& options) = 0;
    /// The oldest one of that tag.
    virtual void CloseAlert(const std::string& tag) = 0;

    /// Stays until it is tapped, unless it has a duration.
    engine::Ref<IAlert> ShowMessage(std::string message, std::string localizationKey = {}, float duration = -1);
    /// A short message without a shade.
    engine::Ref<IAlert> ShowHint(std::string message, std::string localizationKey = {}, float duration = 1);
    /// Blocks input until the caller closes it.
    engine::Ref<IAlert> ShowLoadingIndicator(std::string message = {}, std::string localizationKey = {});
};

class AlertsService : public framework::ServiceSingleton<IAlertsService> {
public:
    /// Does nothing if the game has registered its own service.
    static void ConfigureDefault(framework::ServiceContainer& services);
};

}  // namespace ui
