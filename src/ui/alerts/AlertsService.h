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

/// Something that the player is being told.
class IAlert {
public:
    virtual const std::string& Tag() const = 0;
    virtual void Close() = 0;

protected:
    ~IAlert() = default;
};

/// Tells the player something over everything else on the screen.
class IAlertsService {
public:
    virtual ~IAlertsService() = default;
    virtual engine::Ref<IAlert> ShowAlert(const AlertOptions& options) = 0;
    /// The oldest one of that tag.
    virtual void CloseAlert(const std::string& tag) = 0;

    /// Stays until it is tapped, unless it has a duration.
    engine::Ref<IAlert> ShowMessage(std::string message, std::string localizationKey = {}, float duration = -1);
    /// A short word without a shade.
    engine::Ref<IAlert> ShowHint(std::string message, std::string localizationKey = {}, float duration = 1);
    /// Keeps the player waiting until the caller closes it.
    engine::Ref<IAlert> ShowLoadingIndicator(std::string message = {}, std::string localizationKey = {});
};

class AlertsService : public framework::ServiceSingleton<IAlertsService> {
public:
    /// Does nothing when the game has brought its own.
    static void ConfigureDefault(framework::ServiceContainer& services);
};

}  // namespace ui
