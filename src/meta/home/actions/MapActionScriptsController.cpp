/*
 * Creates scripts by id and plays them one after another in a single worker routine. Handing over
 * a script stores it in the queue or on the stack and starts the worker if none is running. The
 * worker takes the next script, waits for its routine, calls its callback and drops it, until both
 * containers have stayed empty for the delay. `_isPlaying` is the shared state that keeps a second
 * worker from starting.
 */
#include "meta/home/actions/MapActionScriptsController.h"

#include "engine/core/Callback.h"
#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "meta/home/actions/MapActionScriptsRepository.h"
#include "meta/home/actions/steps/OpenZoneDefaultAction.h"
#include "meta/home/actions/steps/ProgressionStepDefaultAction.h"
#include "meta/home/actions/steps/PurchaseObjectDefaultAction.h"

namespace home {

template <class Kind, class Default>
static std::shared_ptr<Kind> CreateOrDefault(const std::string& id) {
    // A script of another kind fails the cast and is dropped here, and the default takes its
    // place.
    if (auto script = MapActionScriptsController::CreateActionScript<Kind>(id)) return script;
    return std::make_shared<Default>();
}

std::shared_ptr<IMapActionScript> MapActionScriptsController::CreateActionScript(const std::string& id) {
    const IMapActionScriptEntity* entity = MapActionScriptsRepository::GetEntityOrDefault(id);
    return entity ? entity->Create() : nullptr;
}

std::shared_ptr<IOpenZoneAction> MapActionScriptsController::CreateOpenZoneAction(const std::string& id) {
    return CreateOrDefault<IOpenZoneAction, OpenZoneDefaultAction>(id);
}

std::shared_ptr<IProgressionStepAction> MapActionScriptsController::CreateProgressionStepAction(const std::string& id) {
    return CreateOrDefault<IProgressionStepAction, ProgressionStepDefaultAction>(id);
}

std::shared_ptr<IPurchaseObjectAction> MapActionScriptsController::CreatePurchaseObjectAction(const std::string& id) {
    return CreateOrDefault<IPurchaseObjectAction, PurchaseObjectDefaultAction>(id);
}

void MapActionScriptsController::EnqueueActionScript(std::shared_ptr<IMapActionScript> script, Callback callback) {
    _actionsQueue.push_back({std::move(script), std::move(callback)});
    RunWorker();
}

void MapActionScriptsController::RunActionScriptASAP(std::shared_ptr<IMapActionScript> script, Callback callback) {
    _immediateActionsStack.push_back({std::move(script), std::move(callback)});
    RunWorker();
}

void MapActionScriptsController::RunWorker() {
    // Raised first: a script can end, and its callback hand over the next, before StartRoutine returns.
    if (!std::exchange(_isPlaying, true)) engine::StartRoutine(this, Work());
}

engine::Routine MapActionScriptsController::Work() {
    StartPlaying();
    // Counts only the time without a script. With frames of 0.1 s, the worker waits at 0 and at
    // 0.1 and leaves at 0.2.
    for (float idleTime = 0;;) {
        if (const std::optional<ActionScriptExecutor> next = PopNext()) {
            idleTime = 0;
            // An exception that got out of here would end the worker with `_isPlaying` still true,
            // and no later script would ever run.
            try {
                co_yield next->ActionScript->Run();
            } catch (...) {
                engine::ReportException("map action script");
            }
            // A script that threw gets here too, so the callback has to ask `IsComplete` rather
            // than take the call as success.
            if (next->Callback) engine::Guarded("map action callback", [&] { next->Callback(*next->ActionScript); });
        } else if (idleTime < DelayAfterPlaying) {
            idleTime += engine::Time::UnscaledDelta();
            co_yield engine::NextFrame{};
        } else {
            break;
        }
    }
    // Cleared before the event: a listener that hands over a script then starts a new worker. With
    // the flag still set, that script would wait in the queue with nobody to run it.
    _isPlaying = false;
    StopPlaying();
}

std::optional<MapActionScriptsController::ActionScriptExecutor> MapActionScriptsController::PopNext() {
    std::optional<ActionScriptExecutor> next;
    // The stack goes first. If B is queued and X and then Y are pushed while A runs, the order
    // after A is Y, X, B.
    if (!_immediateActionsStack.empty()) {
        next = std::move(_immediateActionsStack.back());
        _immediateActionsStack.pop_back();
    } else if (!_actionsQueue.empty()) {
        next = std::move(_actionsQueue.front());
        _actionsQueue.pop_front();
    }
    return next;
}

// Drops only the scripts that wait; the running one was moved out by `PopNext` and belongs to the
// worker routine.
void MapActionScriptsController::OnDestroy() {
    _immediateActionsStack.clear();
    _actionsQueue.clear();
}

REGISTER_TYPE(MapActionScriptsController)

}  // namespace home
