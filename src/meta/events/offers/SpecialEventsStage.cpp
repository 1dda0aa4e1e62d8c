/*
 * Brings the event characters into a finished level and leads the player from a tapped pin,
 * through a walk and a conversation, to the offer screen. Waking creates the host, collects the
 * characters and hides them; running shows them and listens for their taps. From then on
 * _startOfferMode is the shared state: entering offer mode takes away the pins, free camera and
 * exit button, and ExitOfferEventMode gives them back when no event location has become active.
 */
#include "meta/events/offers/SpecialEventsStage.h"

#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/core/flow/Progression.h"
#include "game/core/scene/GameCamera.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/events/offers/EventOfferScreen.h"
#include "meta/home/characters/CharacterRotationHelper.h"
#include "meta/home/conversations/ConversationBindings.h"

#include <cstddef>
#include <utility>

namespace events {

using game::GameManager;

using engine::Vector3;

static SpecialEventsController& Controller() { return GameManager::Instance()->SpecialEventsController(); }
static game::GameHudManager& Hud() { return GameManager::Instance()->HudManager(); }
static bool& IsTutorialPending() { return game::GameSaveData::Instance()->Tutorials().SpecialEventLevelTutorial; }

// Setting the scene.

void SpecialEventsStage::OnAwakeStage() {
    // Must come first, because the choice of the host asks which events are unlocked.
    Controller().UnlockNextSpecialEventIfNeededAndPossible();
    TryCreateSpecialEventCharacter();
    _mainCharacter->Owner().SetActive(false);
    // Searched after the host is cloned, so that a clone below the stage is listed along with the
    // characters that were placed there.
    for (SpecialEventCharacter* character : Owner().AllBelow<SpecialEventCharacter>(true)) {
        _eventCharacters.emplace_back(character);
        character->Owner().SetActive(false);
    }
    _conversationCanvas->SetWorldCamera(&GameManager::Instance()->UiCamera());
    _conversationsController->Initialize(*_conversationCanvas, GetLevel().RoomCamera()->RealCamera.Get());
}

// Picks the host's event: the one tied to this level if it is unlocked, else the first unlocked
// one if the controller reports one available, else none. Without settings for the chosen id the
// default character is cloned, so a host is made either way.
void SpecialEventsStage::TryCreateSpecialEventCharacter() {
    std::string eventId = SpecialEventsController::FindSpecialEventIdForLevel(GetLevel().LevelSceneName());
    if (!Controller().IsUnlocked(eventId))
        eventId = Controller().IsUnlockSpecialEventAvailable() ? Controller().UnlockedEvents().front() : "";
    Controller().PrepareOffer(eventId);
    const auto event = game::GameSettings::Instance().SpecialEventsSettings.FindEventSettings(eventId);
    const auto& model = city::CharactersLibrary::Instance().GetPredefinedCustomer(
        event ? event->CharacterId : _defaultSpecialEventCharacter);
    SpecialEventCharacter& host = engine::Clone(model, _specialEventCharacterAnchor.Get()).Add<SpecialEventCharacter>();
    host.SetEventType(EventCharacterType::Event_LevelsMap);
    host.SetMapPoint(*_specialEventCharacterMapPoint);
}

/// Nothing is left to do in the room. The game flow shows the bar only after the level's first stage has started.
static engine::Routine HideRoomProgress() {
    while (!GameManager::Instance()->IsLevelRunning()) co_yield engine::NextFrame{};
    Hud().SetRoomProgressVisible(false);
}

void SpecialEventsStage::OnRunStage() {
    // A game that was closed after the level's result resumes here, with the level not yet counted.
    if (!game::GameSaveData::Instance()->LevelName.empty()) game::Progression::MoveToNextLevel();
    game::Level& level = GetLevel();
    // The people stand in one room, and their pins would float over the others.
    for (const auto& room : level.Rooms())
        if (room.Get() != level.ActiveRoom() && GetTransform().IsBelow(room->GetTransform())) level.ShowRoom(*room);
    level.HideHUD();
    StartRoutine(this, HideRoomProgress());
    level.DisableStuffDrag();
    _mainCharacter->Owner().SetActive(true);
    for (const auto& character : _eventCharacters) {
        character->Owner().SetActive(true);
        character->StartEventCharacter(level);
        character->OfferEvent.Add(this, &SpecialEventsStage::OnOfferEvent);
    }
    // The event's pictures may still be downloading.
    Controller().EventContentStateChanged.Add(this, [this](const SpecialEventViewContent* content) {
        // Content that arrives in offer mode shows no pins yet; ExitOfferEventMode makes up for
        // it.
        if (content && !_startOfferMode) ShowPins();
    });
    // A started tutorial aims the camera itself and offers no exit, so the rest is skipped. If it
    // can't start, its flag stays set and a later visit can try again.
    if (IsTutorialPending() && ShowTutorial()) return;
    level.RoomCamera()->ZoomWithAnimation(12, 1);
    ShowExitButton();
}

// Returns false before changing anything when the first character has no offer. The camera control
// taken here comes back through ExitOfferEventMode, after the tap.
bool SpecialEventsStage::ShowTutorial() {
    SpecialEventCharacter& first = *_eventCharacters.front();
    if (!first.IsSpecialEventAvailable()) return false;
    for (const auto& character : _eventCharacters)
        if (character.Get() != &first) character->HidePin();
    GetLevel().UserInput()->SetCameraDragAndZoomEnabled(false);
    GetLevel().RoomCamera()->LookAtAndZoomWithAnimation(first.GetTransform().Position() + Vector3{0, 8, 0}, 10, 1);
    // Waits out the camera's flight of one second. A tap within that second clears the flag, and
    // the hint must then not appear.
    engine::DelayedCall(1, this, [this, &first] {
        if (!IsTutorialPending()) return;
        game::TutorialController& tutorials = game::TutorialController::Current();
        tutorials.HideAll();
        tutorials.GameCamera = GetLevel().RoomCamera()->RealCamera;
        tutorials.ClickTutorial().ShowBindedToObject(first.Pin().GetTransform(), {0, -0.5f, 0});
    });
    return true;
}

void SpecialEventsStage::ShowExitButton() {
    Hud().ShowExitButton(this, [] {
        Hud().HideAllUI();
        GameManager::Instance()->LoadLocation(true);
    });
}

void SpecialEventsStage::ShowPins() {
    for (const auto& character : _eventCharacters) character->ShowPinIfHasEvent();
}

// The offer.

void SpecialEventsStage::OnOfferEvent(SpecialEventCharacter& character) {
    // Drops a second tap while an offer is under way, and a tap on an event that is no longer
    // available.
    if (_startOfferMode || !character.IsSpecialEventAvailable()) return;
    // The helper returns a reference into the save data, so this ends the tutorial for later
    // visits too.
    IsTutorialPending() = false;
    StartOfferEventMode();
    StartRoutine(this, IntroduceSpecialEventRoutine(&character));
}

void SpecialEventsStage::StartOfferEventMode() {
    _startOfferMode = true;
    GetLevel().UserInput()->SetCameraDragAndZoomEnabled(false);
    Hud().HideExitButton();
    game::TutorialController::Current().HideAll();
    for (const auto& character : _eventCharacters) character->HidePin();
}

void SpecialEventsStage::ExitOfferEventMode() {
    _startOfferMode = false;
    GetLevel().UserInput()->SetCameraDragAndZoomEnabled(true);
    ShowExitButton();
    ShowPins();
}

// Each co_yield waits for the nested routine, so walk, turn and talk follow one another. The
// camera trails the player's character throughout and is released before the offer.
engine::Routine SpecialEventsStage::IntroduceSpecialEventRoutine(engine::Ref<SpecialEventCharacter> character) {
    constexpr float walkingSpeed = 5;
    game::RoomCamera& camera = *GetLevel().RoomCamera();
    camera.ZoomWithAnimation(10, 1);
    camera.StartFollowTransformMode(_mainCharacter->GetTransform(), {0, 4, 0});
    co_yield _navigation->MoveCharacterToRoutine(*_mainCharacter, character->MapPoint().Position(), walkingSpeed);
    co_yield home::CharacterRotationHelper::RotateCharacterRoutine(*_mainCharacter, character->MapPoint().Direction());

    const auto speakers = std::make_shared<home::ConversationBindings>();
    speakers->BindMessageSource(home::MessageSource::Customer, character->GetTransform());
    speakers->BindMessageSource(home::MessageSource::Player, _mainCharacter->GetTransform());
    co_yield _conversationsController->ShowConversation(character->SpecialEventConversation(), speakers);
    camera.StopFollowTransformMode();

    // Time has passed since the tap, so availability is asked again. Hosts of another type only
    // talk.
    if (character->EventType() == EventCharacterType::Event_LevelsMap && character->IsSpecialEventAvailable())
        ShowOffer(*character);
    else
        ExitOfferEventMode();
}

void SpecialEventsStage::ShowOffer(SpecialEventCharacter& host) {
    const auto event = host.SpecialEventSettings();
    // Accepting doesn't by itself end offer mode: if the event's location is active afterwards,
    // the pins, camera control and exit button stay off.
    const auto onClosed = [this, event](const EventOfferScreen::Output& output) {
        if (output.EventAccepted) Controller().ActivateSpecialEvent(event->Id, true, true);
        if (!Controller().IsSpecialEventLocationActive()) ExitOfferEventMode();
    };
    EventOfferScreen::Show(
        {.Parameters = EventOfferScreen::FromHost(event), .Owner = this, .Closed = onClosed, .Failed = [this] {
             // Without this, a screen that fails to open would leave the player with neither pins
             // nor an exit button.
             ExitOfferEventMode();
         }});
}

// VIP characters.

std::shared_ptr<city::Order> SpecialEventsStage::GetVipLevelOrder(const std::string& characterId) {
    const auto& levels = game::GameSettings::Instance().VipLevels;
    // The saved number is used directly as an index: with 3 levels, 2 gives the last one and 3
    // gives null. A negative number becomes a huge index and also gives null.
    const auto next = static_cast<std::size_t>(game::GameSaveData::Instance()->LastVipLevelNumber);
    return next < levels.size() ? std::make_shared<city::Order>(levels[next], characterId) : nullptr;
}

void SpecialEventsStage::StartVipLevel(std::shared_ptr<game::LevelSettings> level) {
    // ReloadLevel isn't told which level to load, so the level has to be set before it.
    GameManager::Instance()->SetCurrentLevel(std::move(level));
    GameManager::Instance()->ReloadLevel(true);
}

REGISTER_TYPE(SpecialEventsStage)

}  // namespace events
