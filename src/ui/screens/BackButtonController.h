#pragma once

#include "engine/core/Object.h"

#include <vector>

namespace ui {

enum class BackButtonPressedEventResult {
    None,        ///< counts as Hold
    Hold,        ///< the handler takes this press, and blocks all later ones until it is removed: it closes now
    Suppress,    ///< the handler takes this press
    PassThrough  ///< the next older handler is asked
};

/// One press, for all who are asked about it. What one of them has decided stands until another decides otherwise.
struct BackButtonPressedEventArgs {
    BackButtonPressedEventResult Result = BackButtonPressedEventResult::None;

    void Hold() { Result = BackButtonPressedEventResult::Hold; }
    void Suppress() { Result = BackButtonPressedEventResult::Suppress; }
    void PassThrough() { Result = BackButtonPressedEventResult::PassThrough; }
};

/// Whatever lies over the rest of the game and can be left with the back button. Only components and other engine
/// objects can be handlers: one that is destroyed is asked no more.
class IBackButtonHandler {
public:
    virtual void OnBackButtonPressed(BackButtonPressedEventArgs& args) = 0;

protected:
    ~IBackButtonHandler() = default;
};

/// Those who want to hear of the back button; the newest is asked first.
class BackButtonController {
public:
    // What a handler adds and removes during a press takes effect after it, removals first.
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
