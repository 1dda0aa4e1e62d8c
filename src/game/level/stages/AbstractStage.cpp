/*
 * Runs the life cycle that stages share: binding to a level, starting, finishing and cleaning up.
 * AwakeStage comes first, because it sets the level that the other methods rely on. Finish doesn't
 * end the stage itself but hands it to the level, which calls CleanUpAfterComplete; that clears
 * the running flag before it raises StageCompleted.
 */
#include "game/level/stages/AbstractStage.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/level/AbstractTutorial.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"

namespace game {

Level& AbstractStage::GetLevel() const { return *_level; }

void AbstractStage::AwakeStage(Level& level) {
    _level = &level;
    // The stage's own object joins the content before the search below, so tutorials under it are
    // found too.
    contentNodes.emplace_back(&Owner());
    _tutorials = FindStageContent<AbstractTutorial>();
    OnAwakeStage();
}

void AbstractStage::RunStage() {
    // Set before the event and the hook, because a stage with nothing to do may call Finish inside
    // OnRunStage, and Finish checks the flag.
    _isRunning = true;
    BeforeRun(*this);
    OnRunStage();
}

void AbstractStage::Finish() {
    if (IsRunning() && _level) _level->CompleteStage(*this);
}

void AbstractStage::CleanUpAfterComplete() {
    _isRunning = false;
    StageCompleted(*this);
    OnCleanUpAfterComplete();
}

void AbstractStage::SetContentActive(bool active) {
    for (const auto& node : contentNodes)
        if (node) node->SetActive(active);
}

void AbstractStage::InvokePlayerAction(bool isGood, bool isVeryImportant, const engine::Vector3& position) {
    PlayerAction(*this, isGood, isVeryImportant, position);
}

void AbstractStage::TutorialsShouldBeShown(std::size_t count) {
    if (const RoomCamera* camera = _level->RoomCamera())
        GameManager::Instance()->TutorialController().GameCamera = camera->RealCamera;
    // A count above the number of tutorials, like the default, means all of them.
    for (std::size_t i = 0; i < std::min(count, _tutorials.size()); ++i)
        if (_tutorials[i]) _tutorials[i]->ShouldBeShown();
}

void AbstractStage::TrackFirstLevelStep(const std::string& step) const {
    if (_level->FirstUnfinishedLevelInGame()) AnalyticsHelper::TrackTutorialStep(step);
}

void AbstractStage::TrackSecondLevelStep(const std::string& step) const {
    if (_level->SecondUnfinishedLevelInGame()) AnalyticsHelper::TrackTutorialStep(step);
}

bool AbstractStage::IsInRoom(const engine::Component& object, const Room* room) const {
    const Room* own = object.Owner().InParents<Room>();
    return (own ? own : _level->ActiveRoom()) == room;
}

void AbstractStage::ShowWholeRoom() const {
    if (RoomCamera* camera = _level->RoomCamera()) camera->ZoomToFitRoomBounds(1);
}

}  // namespace game
