#pragma once

#include "engine/core/Object.h"
#include "framework/services/ServiceSingleton.h"

#include <string>

namespace ui {

struct AlertOptions {
    std::string Message;          ///< shown without a key, or while localization is off
    std::string LocalizationKey;  ///< key of the localized message
    std::string Tag;              ///< identifies the alert for CloseAlert
    float Duration = 1;           ///< seconds after which it closes by itself; 0 or less: it stays
    bool ShowShade = true;
    bool ShowLoadingIndicator = false;
    bool AllowCloseByClick = true;  ///< also allows the back button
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
    /// Closes the oldest alert with that tag.
    virtual void CloseAlert(const std::string& tag) = 0;  ///< unused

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
