#pragma once

#include "meta/home/actions/IMapActionScript.h"
#include "meta/home/actions/MapActionScriptContext.h"

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace home {

class MapActionScriptsController;
struct ProgressionStep;

/// Decides which script runs next during one visit to the home.
///
/// - The home has one list of *main steps*; each zone has its own *story steps*, which are queued ahead of the main
/// step.
/// - A zone opens when the one before it has passed its story and its objects.
/// - A *manual-running* step is not queued here: a character pin starts it.
/// - Each step is queued at most once per visit; only a purchase or a repair has the current main step judged again.
///
/// The home screen owns it. Its callbacks sit in the screen's queue, which drops them when the scene goes.
class HomeProgression {
public:
    /// The context that scripts get besides their zone, object and conversations.
    struct Stage {
        BaseMapActionScriptContext Context;
        engine::Ref<MapActionScriptsController> Queue;
        engine::Ref<MapObjectModifier> Shop;
        engine::Ref<RepairObjectController> RepairPanel;
        engine::Ref<CharacterPinsController> CharacterPins;
    };

    explicit HomeProgression(Stage stage);
    HomeProgression(const HomeProgression&) = delete;
    HomeProgression& operator=(const HomeProgression&) = delete;

    /// Starts whatever is due, at the beginning of a visit.
    void ApplyProgression();
    /// The home is closing: finished scripts still count, but no new one starts.
    void Stop() { _isStopped = true; }

    // The player has tapped an unlocked object; its scene runs ahead of the queue.
    void StartRepairObjectAction(MapObject& object);
    void StartPurchaseSkinAction(SkinnedMapObject& object);

    // A character pin was tapped. Ids of steps that are not manual-running are ignored.
    void RunIndependentProgressionAction(const std::string& actionId, MapZone* zone);
    void RunIndependentPurchaseObjectAction(const std::string& actionId, MapZone* zone);

private:
    using Continuation = void (HomeProgression::*)(MapZone* zone);

    // Each returns whether it started a script. The zone may be null.
    bool ProcessCurrentProgressionStep(MapZone* zone, bool forceRunObjectsProgression);
    bool TryRunStoryStep(MapZone& zone);
    bool TryRunMainStep(bool force);
    bool TryMoveToNextZone();
    bool OpenZone(MapZone& zone);

    void RunProgressionStepAction(MapZone* zone, const ProgressionStep& step, Continuation continuation);
    void EnqueueStep(std::shared_ptr<IMapActionScript> script, MapZone* zone, Continuation continuation);
    void TryMoveToNextStoryProgressionStep(MapZone* zone);
    void TryMoveToNextProgressionStep(MapZone* zone);
    void OnZoneOpened(MapZone& zone);

    // Initialized scripts.
    std::shared_ptr<IProgressionStepAction> CreateStepAction(MapZone* zone, const ProgressionStep& step,
                                                             bool startedByUser) const;
    std::shared_ptr<IPurchaseObjectAction> CreatePurchaseAction(const ProgressionStep& step) const;
    BaseMapActionScriptContext BaseContext(std::vector<Conversation> conversations) const;
    /// The object's step; for an object outside the progression, one with the default script.
    ProgressionStep StepOf(const MapObject& object) const;
    HomeMap& Map() const;

    Stage _stage;
    std::set<std::string> _actionLocks;  ///< steps and zones started during this visit
    bool _isStopped = false;
};

}  // namespace home
