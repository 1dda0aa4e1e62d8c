/*
 * Advances the main steps of the home and the story steps of its zones by turning the current step
 * into a script and queueing it. When a script ends complete, its continuation raises the matching
 * index and judges the progression again, so one finished step leads to the next until nothing is
 * due. When neither kind of step can start, the next zone is tried, and opening it feeds back into
 * the same cycle. Several paths can reach the same step or zone, so a set of locks keeps them from
 * queueing it twice.
 */
#include "meta/home/screen/HomeProgression.h"

#include "meta/home/HomeUtils.h"
#include "meta/home/actions/MapActionScriptsController.h"
#include "meta/home/characters/pins/CharacterPinsController.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

#include <algorithm>

namespace home {

HomeProgression::HomeProgression(Stage stage) : _stage(std::move(stage)) {
    // The callback holds this pointer and is copied into the context of each script, so the object
    // must stay where it was built. The deleted copy operations ensure that, as they leave no move
    // either.
    _stage.Context.OpenZone = [this](MapZone& zone) { return OpenZone(zone); };
}

HomeMap& HomeProgression::Map() const { return *_stage.Context.Map; }

void HomeProgression::ApplyProgression() {
    bool hasStarted = false;
    // With an active zone, the loop visits every zone because |= does not short-circuit, so
    // several stories can start in one visit. The main step that these calls share is queued once,
    // thanks to its lock. Without an active zone, opening the first one is all that can be done.
    if (Map().GetLastActiveZoneInProgression())
        for (const auto& zone : Map().MapZones()) hasStarted |= ProcessCurrentProgressionStep(zone.Get(), false);
    else
        hasStarted = TryMoveToNextZone();
    // Otherwise the pins appear when the queue stops.
    if (!hasStarted && !_stage.Queue->IsPlaying()) Map().ShowAvailableButtons(true);
}

bool HomeProgression::ProcessCurrentProgressionStep(MapZone* zone, bool forceRunObjectsProgression) {
    if (_isStopped) return false;
    const bool hasStory = zone && zone->IsActive();
    // TryRunStoryStep dereferences these settings, so an active zone without them ends the call
    // here, before the main step too.
    if (hasStory && !Map().Settings()->GetMapZoneSettings(zone->Id())) return false;
    const bool storyStarted = hasStory && TryRunStoryStep(*zone);
    // The story result is kept in a variable so that the main step is tried even when a story step
    // has started. A new zone is tried from here only if neither did.
    return TryRunMainStep(forceRunObjectsProgression) || storyStarted || TryMoveToNextZone();
}

bool HomeProgression::TryRunStoryStep(MapZone& zone) {
    const auto& steps = Map().Settings()->GetMapZoneSettings(zone.Id())->StoryProgressionSteps;
    // A negative value counts as step 0. Cast directly, -1 would become a huge index and the story
    // would look finished.
    const auto index = static_cast<std::size_t>(std::max(zone.StoryProgressionValue(), 0));
    if (index >= steps.size() || Map().Settings()->IsManualRunningAction(steps[index].ActionId)) return false;
    // For zone "kitchen" at index 2 the key is "story-kitchen-2"; a second insert of it fails,
    // which refuses the step for the rest of the visit.
    if (!_actionLocks.insert("story-" + zone.Id() + "-" + std::to_string(index)).second) return false;
    RunProgressionStepAction(&zone,
                             {.ActionId = steps[index].ActionId, .Conversations = steps[index].ActionConversations},
                             &HomeProgression::TryMoveToNextStoryProgressionStep);
    return true;
}

bool HomeProgression::TryRunMainStep(bool force) {
    const auto& steps = Map().Settings()->Progression;
    const auto index = static_cast<std::size_t>(std::max(Map().Data()->ProgressionStepIndex, 0));
    if (index >= steps.size()) return false;
    if (Map().Settings()->IsManualRunningAction(steps[index].ActionId)) {
        // The player may have left the home after reaching the step's goal, before its scene had ended.
        if (HomeUtils::IsProgressionStepComplete(steps[index], *Map().Data())) TryMoveToNextProgressionStep(nullptr);
        return false;
    }
    // Force overrides a lock that is already taken. Say step 4 was queued earlier and a repair has
    // now met its goal: the forced call builds its script again, finds it complete and moves on to
    // step 5, which has a lock of its own.
    if (!_actionLocks.insert("progression-" + std::to_string(index)).second && !force) return false;
    RunProgressionStepAction(nullptr, steps[index], &HomeProgression::TryMoveToNextProgressionStep);
    return true;
}

void HomeProgression::RunProgressionStepAction(MapZone* zone, const ProgressionStep& step, Continuation continuation) {
    // A script that is complete from the start is not queued. Its continuation runs at once and
    // judges the next step, so a row of finished steps is passed by recursion within one call.
    std::shared_ptr<IProgressionStepAction> action = CreateStepAction(zone, step, false);
    if (action->IsComplete())
        (this->*continuation)(zone);
    else
        EnqueueStep(std::move(action), zone, continuation);
}

void HomeProgression::EnqueueStep(std::shared_ptr<IMapActionScript> script, MapZone* zone, Continuation continuation) {
    _stage.Queue->EnqueueActionScript(std::move(script),
                                      [this, zone = engine::Ref(zone), continuation](const IMapActionScript& ended) {
                                          if (ended.IsComplete()) (this->*continuation)(zone.Get());
                                          // Runs even if the script did not complete. If the
                                          // continuation has just queued the opening of the same
                                          // zone, the lock in OpenZone refuses a second one.
                                          TryMoveToNextZone();
                                      });
}

void HomeProgression::TryMoveToNextStoryProgressionStep(MapZone* zone) {
    if (zone->IncreaseStoryProgressionValue()) ProcessCurrentProgressionStep(zone, false);
}

void HomeProgression::TryMoveToNextProgressionStep(MapZone* zone) {
    if (Map().IncreaseProgressionStep()) ProcessCurrentProgressionStep(zone, false);
}

bool HomeProgression::TryMoveToNextZone() {
    const MapZone* last = Map().GetLastActiveZoneInProgression();
    // With no active zone there is nothing to pass first, so the first zone may open.
    if (last && !last->IsCompletelyPassed()) return false;
    MapZone* next = Map().GetNextZoneInProgression();
    return next && OpenZone(*next);
}

bool HomeProgression::OpenZone(MapZone& zone) {
    // The lock comes last in the condition, so a call refused because the home is closing or the
    // zone is active leaves no lock behind.
    if (_isStopped || zone.IsActive() || !_actionLocks.insert("open-" + zone.Id()).second) return false;
    const MapZoneSettings* settings = Map().Settings()->GetMapZoneSettings(zone.Id());
    if (!settings) return false;
    std::shared_ptr<IOpenZoneAction> action =
        MapActionScriptsController::CreateOpenZoneAction(settings->OpenZoneActionId);
    action->Initialize({BaseContext(settings->OpenZoneConversations), &zone});
    // Complete already: the scene was played, but the home closed before the zone was opened.
    if (action->IsComplete())
        OnZoneOpened(zone);
    else
        _stage.Queue->EnqueueActionScript(std::move(action),
                                          [this, zone = engine::Ref(&zone)](const IMapActionScript& ended) {
                                              if (ended.IsComplete()) OnZoneOpened(*zone);
                                          });
    return true;
}

void HomeProgression::OnZoneOpened(MapZone& zone) {
    // The zone may have become active while its script ran or waited, so it is activated here only
    // if still needed.
    if (!zone.IsActive()) zone.SetActive();
    zone.SetZoneTheme(MapZoneTheme::Light);
    ProcessCurrentProgressionStep(&zone, false);
}

void HomeProgression::StartRepairObjectAction(MapObject& object) {
    // No zone is passed, because CreateStepAction takes it from the object. Completion forces the
    // main step, whose lock may have been taken before the player tapped.
    _stage.Queue->RunActionScriptASAP(CreateStepAction(nullptr, StepOf(object), true),
                                      [this, zone = engine::Ref(object.MapZone())](const IMapActionScript& ended) {
                                          if (ended.IsComplete()) ProcessCurrentProgressionStep(zone.Get(), true);
                                      });
}

void HomeProgression::StartPurchaseSkinAction(SkinnedMapObject& object) {
    _stage.Queue->RunActionScriptASAP(CreatePurchaseAction(StepOf(object)),
                                      [this, zone = engine::Ref(object.MapZone())](const IMapActionScript& ended) {
                                          // Depends on the first purchase and not on completion,
                                          // so choosing another skin later does not push the
                                          // progression. The cast to a reference throws if the
                                          // script is of another kind.
                                          if (dynamic_cast<const IPurchaseObjectAction&>(ended).MadeFirstPurchase())
                                              ProcessCurrentProgressionStep(zone.Get(), true);
                                      });
}

void HomeProgression::RunIndependentProgressionAction(const std::string& actionId, MapZone* zone) {
    // Takes no lock, so the step can be started again after an attempt that did not complete.
    if (const ProgressionStep* step = Map().Settings()->TryGetManualRunningProgressionStep(actionId))
        EnqueueStep(CreateStepAction(zone, *step, false), zone, &HomeProgression::TryMoveToNextProgressionStep);
}

void HomeProgression::RunIndependentPurchaseObjectAction(const std::string& actionId, MapZone* zone) {
    if (const ProgressionStep* step = Map().Settings()->TryGetManualRunningProgressionStep(actionId))
        EnqueueStep(CreatePurchaseAction(*step), zone, &HomeProgression::TryMoveToNextProgressionStep);
}

std::shared_ptr<IProgressionStepAction> HomeProgression::CreateStepAction(MapZone* zone, const ProgressionStep& step,
                                                                          bool startedByUser) const {
    MapObject* object = step.ObjectId.empty() ? nullptr : Map().GetObject(step.ObjectId);
    std::shared_ptr<IProgressionStepAction> action =
        MapActionScriptsController::CreateProgressionStepAction(step.ActionId);
    // The zone of the step's object takes precedence; the zone passed in serves steps without an
    // object.
    action->Initialize({BaseContext(step.Conversations), object ? object->MapZone() : zone, object, _stage.Shop,
                        startedByUser, _stage.RepairPanel, _stage.CharacterPins});
    return action;
}

std::shared_ptr<IPurchaseObjectAction> HomeProgression::CreatePurchaseAction(const ProgressionStep& step) const {
    std::shared_ptr<IPurchaseObjectAction> action =
        MapActionScriptsController::CreatePurchaseObjectAction(step.ActionId);
    action->Initialize({BaseContext(step.Conversations),
                        dynamic_cast<SkinnedMapObject*>(Map().GetObject(step.ObjectId)), _stage.Shop,
                        _stage.CharacterPins});
    return action;
}

BaseMapActionScriptContext HomeProgression::BaseContext(std::vector<Conversation> conversations) const {
    // Works on a copy, so the conversations of one script never reach the shared context.
    BaseMapActionScriptContext context = _stage.Context;
    context.Conversations = std::move(conversations);
    return context;
}

ProgressionStep HomeProgression::StepOf(const MapObject& object) const {
    const ProgressionStep* step = Map().Settings()->GetObjectProgressionStep(object.Id());
    return step ? *step : ProgressionStep{.ObjectId = object.Id()};
}

}  // namespace home
