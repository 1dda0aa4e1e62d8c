#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "meta/home/actions/IMapActionScript.h"

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace home {

/// The queue of map action scripts: runs one at a time, and nothing interrupts the one that runs. A script that throws
/// is logged and counts as ended. Scripts that are left when the scene goes are destroyed without their callback.
class MapActionScriptsController final : public engine::Component {
public:
    /// Comes after the script has ended and before it is destroyed.
    using Callback = std::function<void(IMapActionScript&)>;

    /// Unscaled seconds that the queue keeps playing after its last script, so that the UI does not flicker in between.
    static constexpr float DelayAfterPlaying = 0.2f;

    engine::Event<> StartPlaying;  ///< inside the call that hands over the first script
    engine::Event<> StopPlaying;

    bool IsPlaying() const { return _isPlaying; }

    /// Null for an empty or unknown id.
    static std::shared_ptr<IMapActionScript> CreateActionScript(const std::string& id);
    /// Also null when the script is of another kind.
    template <class Kind>
    static std::shared_ptr<Kind> CreateActionScript(const std::string& id) {
        return std::dynamic_pointer_cast<Kind>(CreateActionScript(id));
    }
    // These fall back to the default script of their kind.
    static std::shared_ptr<IOpenZoneAction> CreateOpenZoneAction(const std::string& id);
    static std::shared_ptr<IProgressionStepAction> CreateProgressionStepAction(const std::string& id);
    static std::shared_ptr<IPurchaseObjectAction> CreatePurchaseObjectAction(const std::string& id);

    /// Runs an initialized script after all others.
    void EnqueueActionScript(std::shared_ptr<IMapActionScript> script, Callback callback = {});
    /// Runs an initialized script right after the one that is running; of several, the last runs first.
    void RunActionScriptASAP(std::shared_ptr<IMapActionScript> script, Callback callback = {});

protected:
    void OnDestroy() override;

private:
    struct ActionScriptExecutor {
        std::shared_ptr<IMapActionScript> ActionScript;
        MapActionScriptsController::Callback Callback;
    };

    void RunWorker();
    engine::Routine Work();
    std::optional<ActionScriptExecutor> PopNext();

    std::deque<ActionScriptExecutor> _actionsQueue;
    std::vector<ActionScriptExecutor> _immediateActionsStack;
    bool _isPlaying = false;

    FIELDS(MapActionScriptsController)
};

}  // namespace home
