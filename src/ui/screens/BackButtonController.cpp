/*
 * Offers a back press to a stack of handlers, newest first, until one doesn't pass it on. Handlers
 * may add or remove others while they are asked, so such changes wait in two lists until the loop
 * over _entities has ended.
 */
#include "ui/screens/BackButtonController.h"

#include "engine/core/Callback.h"
#include "engine/core/TypeNames.h"

#include <algorithm>

namespace ui {

void BackButtonController::Add(IBackButtonHandler& handler) {
    const auto isIn = [&](const std::vector<Handler>& handlers) { return std::ranges::count(handlers, &handler) > 0; };
    const bool isKnown =
        std::ranges::any_of(_entities, [&](const Entity& entity) { return entity.Handler == &handler; });
    // A handler that is waiting for removal may be added again in the same press; it then returns
    // on top, with its hold cleared.
    if ((isKnown && !isIn(_handlersToRemove)) || isIn(_handlersToAdd)) {
        engine::Log::Warning("The handler " + engine::FullTypeName(typeid(handler)) + " already exists in queue.");
    } else if (_inProgress) {
        _handlersToAdd.emplace_back(&handler);
    } else {
        _entities.push_back({&handler, false});
    }
}

void BackButtonController::Remove(IBackButtonHandler& handler) {
    if (_inProgress)
        _handlersToRemove.emplace_back(&handler);
    else
        std::erase_if(_entities, [&](const Entity& entity) { return entity.Handler == &handler; });
}

void BackButtonController::PropagateBackButtonPressed() {
    _inProgress = true;
    BackButtonPressedEventArgs args;
    for (auto entity = _entities.rbegin(); entity != _entities.rend(); ++entity) {
        if (!entity->Handler) continue;
        // A holding handler uses up the press without being asked, and older ones don't see it.
        if (entity->IsHolding) break;
        engine::Guarded("the back button", [&] { entity->Handler->OnBackButtonPressed(args); });
        if (args.Result == BackButtonPressedEventResult::PassThrough) continue;
        entity->IsHolding = args.Result != BackButtonPressedEventResult::Suppress;
        break;
    }
    // Lowered before the lists are applied, or Add and Remove would only queue the changes again.
    _inProgress = false;

    for (const Handler& handler : std::exchange(_handlersToRemove, {}))
        if (handler) Remove(*handler);
    for (const Handler& handler : std::exchange(_handlersToAdd, {}))
        if (handler) Add(*handler);
    std::erase_if(_entities, [](const Entity& entity) { return !entity.Handler; });
}

}  // namespace ui
