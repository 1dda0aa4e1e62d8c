/*
 * Gives map action scripts their building blocks: access to the map and its characters, a stored
 * record of progress, and routines for walking, talking, gaining points and waiting. Initialize
 * has to run first, since the accessors dereference the context it stores and the setters write
 * through the record it fetches. Functions that return a Routine without a co_yield of their own
 * do their checks and side effects right at the call; the remaining work lies in the routine they
 * hand back.
 */
#include "meta/home/actions/BaseMapActionScript.h"

#include "engine/assets/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "meta/city/characters/NavMeshCharacterAgent.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/actions/RoutineExecutor.h"
#include "meta/home/characters/CharacterRotationHelper.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/conversations/ConversationBindings.h"
#include "meta/home/conversations/ConversationsController.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/MapObject.h"
#include "meta/home/map/points/MapPoint.h"
#include "meta/home/screen/MapProgressBar.h"

#include <memory>

namespace home {

using city::CustomerController;
using city::INavMeshCharacter;
using engine::Quaternion;
using engine::Routine;
using engine::Vector3;

// WalkCharactersToObject can leave the map following the player, which must not outlast the
// script. The check covers a script that was destroyed without a context.
BaseMapActionScript::~BaseMapActionScript() {
    if (_context.Map) _context.Map->CancelFollowing();
}

void BaseMapActionScript::Initialize(BaseMapActionScriptContext context) {
    _context = std::move(context);
    // A script without a key keeps no record: the setters then store nothing, and completion lives
    // only in _isComplete.
    if (DataKey().empty()) return;
    _data = Map().Data()->GetActionScriptDataRef(DataKey());
    _isComplete = Record().IsComplete.value_or(false);
}

HomeMap& BaseMapActionScript::Map() const { return *_context.Map; }
MapProgressBar& BaseMapActionScript::ProgressBar() const { return *_context.ProgressBar; }
city::NavigationController& BaseMapActionScript::NavigationController() const { return *_context.NavigationController; }
MapCharactersController& BaseMapActionScript::Characters() const { return Map().Characters(); }
CustomerController& BaseMapActionScript::Player() const { return Characters().Player(); }
CustomerController* BaseMapActionScript::Partner() const { return Characters().Partner(); }

// Hands out a copy, or a default record when nothing is stored, so changes to the result don't
// reach the save.
MapActionScriptData BaseMapActionScript::Record() const {
    const MapActionScriptData* record = _data ? _data->Read() : nullptr;
    return record ? *record : MapActionScriptData();
}

void BaseMapActionScript::SetComplete(bool complete) {
    _isComplete = complete;
    if (_data) _data->Write().IsComplete = complete;
}

void BaseMapActionScript::SetStage(int stage) {
    if (_data) _data->Write().Stage = stage;
}

void BaseMapActionScript::SetLevel(int level) {
    if (_data) _data->Write().Level = level;
}

// Leaves _isComplete as it is.
void BaseMapActionScript::RemoveData() {
    if (_data) _data->Clear();
}

bool BaseMapActionScript::HasConversation(const std::string& id) const {
    return GetConversation(_context.Conversations, id) != nullptr;
}

/// From the speaker's feet to the bubble: clear of the hair, and of the face of a listener who stands further back.
static Vector3 BubbleOffset(const CustomerController& speaker, const CustomerController* listener,
                            const engine::Camera& camera) {
    constexpr float aboveHead = 7.5f, maxLift = 3;
    if (!listener) return {0, aboveHead, 0};
    const Vector3 screenUp = camera.GetTransform().Up();
    // Turns the listener's distance along the screen's up direction into the height that covers
    // the same stretch on screen. With screenUp (0, 0.8, 0.6) and a listener 2 further back along
    // z, 1.2 / 0.8 gives 1.5, and the bubble hangs at 9. A listener in front gives a negative
    // lift, cut to 0, and a distant one stops at 3. The camera must not look straight down, where
    // screenUp.y is 0.
    const float lift =
        Dot(listener->GetTransform().Position() - speaker.GetTransform().Position(), screenUp) / screenUp.y;
    return {0, aboveHead + engine::Clamp(lift, 0, maxLift), 0};
}

// The id is taken by value because the routine can outlive the caller's string. An unknown id ends
// it at once, without touching the zoom.
Routine BaseMapActionScript::ShowConversation(std::string id, bool changeZoom) {
    const Conversation* conversation = GetConversation(_context.Conversations, id);
    if (!conversation) co_return;
    if (changeZoom) Map().ZoomTo(HomeMap::ItemZoom, true);
    const auto bindings = std::make_shared<ConversationBindings>();
    const engine::Camera& camera = *Map().Camera();
    bindings->BindMessageSource(MessageSource::Player, Player().GetTransform(),
                                BubbleOffset(Player(), Partner(), camera));
    if (CustomerController* partner = Partner())
        bindings->BindMessageSource(MessageSource::Partner, partner->GetTransform(),
                                    BubbleOffset(*partner, &Player(), camera));
    co_yield _context.ConversationsController->ShowConversation(*conversation, bindings);
    // Goes back to zoom 1, not to whatever was set before.
    if (changeZoom) Map().ZoomTo(1, true);
}

Routine BaseMapActionScript::MoveCharacter(Character character, Vector3 point, float speed) {
    Characters().InterruptIdle(*character);
    co_yield NavigationController().MoveCharacterToRoutine(*character, point, speed);
}

Routine BaseMapActionScript::MoveCharacterAndRotate(Character character, Vector3 point, Quaternion rotation,
                                                    float speed) {
    co_yield MoveCharacter(character, point, speed);
    co_yield CharacterRotationHelper::RotateCharacterRoutine(character->CharacterObject().GetTransform(), rotation);
}

// A missing character or point gives an empty routine, so callers can pass an absent partner
// without checking.
Routine BaseMapActionScript::MoveCharacterAndRotate(Character character, const MapPoint* point, float speed) {
    if (!character || !point) return {};
    return MoveCharacterAndRotate(character, point->Position(), Quaternion::LookRotation(point->Direction()), speed);
}

Routine BaseMapActionScript::MoveCharactersAndRotate(const MapPoint* playerPoint, const MapPoint* partnerPoint) {
    return WaitForRoutines(MoveCharacterAndRotate(&Player(), playerPoint),
                           MoveCharacterAndRotate(Partner(), partnerPoint));
}

Routine BaseMapActionScript::WalkCharactersToObject(const MapPoint* playerPoint, const MapPoint* partnerPoint) {
    // A player already within 1 of the point doesn't set the camera following.
    if (playerPoint && Distance(Player().GetTransform().Position(), playerPoint->Position()) > 1)
        Map().Follow(Player());
    Characters().StopPlayerIdleAnimations();
    return MoveCharactersAndRotate(playerPoint, partnerPoint);
}

void BaseMapActionScript::StopCharacterMovement(INavMeshCharacter& character) const {
    NavigationController().StopCharacterMovement(character);
}

// A character with an agent is moved through it, so that the agent's own position changes too;
// only one without is placed by its transform.
void BaseMapActionScript::SetCharacterPosition(INavMeshCharacter& character, const Vector3& point) const {
    if (city::NavMeshCharacterAgent* agent = NavigationController().GetAgent(character, false))
        agent->Warp(point);
    else
        character.CharacterObject().GetTransform().SetPosition(point);
}

void BaseMapActionScript::SetCharacterPositionAndRotation(INavMeshCharacter& character, const MapPoint& point) const {
    SetCharacterPosition(character, point.Position());
    CharacterRotationHelper::SetCharacterRotation(character.CharacterObject().GetTransform(), point.Direction());
}

void BaseMapActionScript::PlayCharactersReaction() const {
    for (CustomerController* character : {&Player(), Partner()})
        if (character) character->SetState(CustomerController::State::Reaction, -1, [character] { character->Stay(); });
}

void BaseMapActionScript::FocusOn(const MapObject& object) const {
    Map().SnapTo(object.GetTransform().Position(), true);
    Map().ZoomTo(HomeMap::ItemZoom, true);
}

Routine BaseMapActionScript::IncreaseExperiencePoints(int value, std::optional<Vector3> effectStart) {
    // Added first, because the bar is then set to the new total.
    Map().IncreaseExperiencePoints(value);
    ProgressBar().SetValue(Map().ExperiencePoints(), true, effectStart);
    co_yield engine::Seconds{1};
}

// Adds just enough to pass the end of the current level: in a range of 100 to 199, 150 points get
// 50 more and reach 200. At exactly 100 nothing is added, so a level that has only been reached
// isn't filled.
Routine BaseMapActionScript::FillToTheNextLevel() {
    const int points = Map().ExperiencePoints();
    const auto [first, last] = Map().Settings()->GetExperiencePointsRange(Map().Settings()->GetLevel(points));
    if (first < points) co_yield IncreaseExperiencePoints(last - points + 1);
}

engine::SceneObject* BaseMapActionScript::CreateObjectFromResource(const std::string& path) const {
    const auto source = engine::Resources::Load<engine::SceneObject>(path);
    return source ? &engine::Clone(*source, &_context.ActionsRootObject->Owner()) : nullptr;
}

Routine BaseMapActionScript::MoveObject(engine::Ref<engine::Transform> transform, Vector3 point, float speed) {
    const Vector3 start = transform->Position();
    // 6 units at speed 3 take 2 seconds. The speed must be above 0.
    const float duration = Distance(start, point) / speed;
    for (float elapsed = 0; elapsed < duration; elapsed += engine::Time::Delta()) {
        transform->SetPosition(Lerp(start, point, elapsed / duration));
        co_yield engine::NextFrame{};
    }
    // The loop ends before it sets the exact end point, and with no distance to cover it doesn't
    // run at all.
    transform->SetPosition(point);
}

Routine BaseMapActionScript::WaitForTween(engine::Tween tween) {
    while (!tween.HasEnded()) co_yield engine::NextFrame{};
}

// The variable behind `paid` must live until the routine ends, since it is written last. A panel
// that answers inside `show` is handled without waiting a frame; one that never answers keeps the
// routine waiting.
Routine BaseMapActionScript::WaitForPanel(std::function<void(std::function<void(bool)>)> show,
                                          std::reference_wrapper<bool> paid) {
    // Shared with the panel, which may answer after the script is gone.
    const auto answer = std::make_shared<std::optional<bool>>();
    show([answer](bool hasPaid) { *answer = hasPaid; });
    while (!answer->has_value()) co_yield engine::NextFrame{};
    paid.get() = **answer;
}

}  // namespace home
