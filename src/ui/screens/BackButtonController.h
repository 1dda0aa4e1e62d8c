#pragma once

#include "engine/core/Object.h"

#include <vector>

namespace ui {

enum class BackButtonPressedEventResult {
    None,        ///< counts as Hold
    Hold,        ///< the handler takes this press, and blocks later ones until it is removed; for a screen that closes
    Suppress,    ///< the handler takes this press
    PassThrough  ///< the next older handler is asked
};

/// The arguments of one press, shared by all handlers. A handler's result stands until a later one changes it.
struct BackButtonPressedEventArgs {
    BackButtonPressedEventResult Result = BackButtonPressedEventResult::None;

    void Hold() { Result = BackButtonPressedEventResult::Hold; }
    void Suppress() { Result = BackButtonPressedEventResult::Suppress; }
    void PassThrough() { Result = BackButtonPressedEventResult::PassThrough; }  ///< unused
};

/// Something that reacts to the back button. Handlers must be engine objects; destroyed ones are skipped.
class IBackButtonHandler {
public:
    virtual void OnBackButtonPressed(BackButtonPressedEventArgs& args) = 0;

protected:
    ~IBackButtonHandler() = default;
};

/// The stack of back-button handlers; the newest is asked first.
class BackButtonController {
public:
    // Handlers added or removed during a press take effect after it, removals first.
    void Add(IBackButtonHandler& handler);
    void Remove(IBackButtonHandler& handler);

    void PropagateBackButtonPressed();

private:
    using Handler = engine::Ref<IBackButtonHandler>;
    struct Entity {
        BackButtonController::Handler Handler;
        bool IsHolding;
    };

    std::vector<Entity> _entities;
    std::vector<Handler> _handlersToAdd;
    std::vector<Handler> _handlersToRemove;
    bool _inProgress = false;
};

}  // namespace ui
