#pragma once

#include "framework/services/ServiceSingleton.h"
#include "ui/screens/BackButtonController.h"

namespace ui {

/// The global input switch, and the phone's back button.
class IUserInputService {
public:
    virtual ~IUserInputService() = default;
    virtual bool IsEnabled() const = 0;
    /// While it is off, no touch and no key reaches the game.
    virtual void SetEnabled(bool enabled) = 0;
    /// Keeps input off until each `Suspend` has had its `Resume`. An advert and a purchase may overlap, and end in
    /// either order.
    virtual void Suspend() = 0;
    virtual void Resume() = 0;

    /// The handler is asked before all others.
    virtual void AddBackButtonHandler(IBackButtonHandler& handler) = 0;
    virtual void RemoveBackButtonHandler(IBackButtonHandler& handler) = 0;
};

class UserInputService : public framework::ServiceNullableSingleton<IUserInputService> {
public:
    /// Does nothing if the game has registered its own service.
    static void ConfigureDefault(framework::ServiceContainer& services);
};

}  // namespace ui
