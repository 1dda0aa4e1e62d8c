/*
 * Runs a level from waking to its result: it collects stages and rooms, applies the exclusions
 * from the settings, binds the saved record and plays the stages in turn. The record's
 * ActiveStageIndex is the position in that run: RunNextStageOrComplete moves it past skipped
 * stages, CompleteStage past finished ones, and at the end of the list CompleteLevel takes over.
 * DeferredAwake has to run before DeferredStart, which checks the record against the stages and
 * skips collected there. Rooms change independently of stages, and ShowRoom notes the shown one in
 * the same record.
 */
#include "game/level/stages/Level.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "framework/extensions/SceneSearch.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/controls/RoomButton.h"
#include "game/hud/controls/RoomButtonsPanel.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffMistakes.h"
#include "game/level/stages/AbstractRatedStage.h"
#include "game/level/stages/StageRules.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/dating/DatingExtension.h"
#include "game/level/stages/packing/PackingStage.h"
#include "game/level/stages/room/Room.h"
#include "game/level/stages/room/RoomProgressPanel.h"
#include "meta/events/SpecialEventsController.h"

#include <algorithm>
#include <ranges>

namespace game {

// The level that woke last, until it is disabled.
static engine::StaticState<engine::Ref<Level>> current;

/// Stage names in run order.
static constexpr std::string_view stageOrder[] = {
    "packing",   "floor_walls", "redecor_floor_walls", "furniture", "redecor_furniture_stage",
    "unpacking", "sorting",     "special_events"};

static bool Lists(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::find(names, name) != names.end();
}

Level* Level::Current() { return current->Get(); }

const std::string& Level::LevelSceneName() const { return Owner().Scene()->Name(); }

// Creation.

void Level::DeferredAwake() {
    // The size is static in AbstractShelf and so shared by all shelves; it is set before the
    // stages wake.
    SetGridSellSizeForLevel();
    *current = this;
    if (const game::RoomCamera* camera = RoomCamera(); camera && camera->RealCamera)
        _cameraDirection = camera->RealCamera->GetTransform().Forward();
    _userInput = Get<UserInputController>();
    if (const GameSaveData* save = GameSaveData::Instance()) {
        _firstUnfinishedLevelInGame = save->CompletedLevelsCount() == 0;
        _secondUnfinishedLevelInGame = save->CompletedLevelsCount() == 1;
    }
    // Comes before RemoteConfig_SkipStages, which marks the stages collected here.
    InitStages();
    InitRoomsAndRoomButtons();
    RemoteConfig_ExcludeStuff();
    RemoteConfig_ExcludeBoxes();
    RemoteConfig_SkipStages();
    RemoteConfig_MergePremiumBoxesIfNeeded();
}

void Level::DeferredOnDisable() {
    // Another level may have taken the slot already, and the old one must not clear it.
    if (*current == this) *current = nullptr;
}

void Level::SetGridSellSizeForLevel() const { AbstractShelf::SetCellSize(CellSize); }

void Level::InitStages() {
    _dating = Owner().Below<DatingExtension>();
    // Inactive stages are included, because their objects are switched on or off only below.
    const std::vector<AbstractStage*> found = Owner().AllBelow<AbstractStage>(true);
    // Going through the names gives the run order, whatever the order in the scene. A name without
    // a stage is passed over, and of two stages with the same name only the first is used.
    for (const std::string_view name : stageOrder) {
        const auto first = std::ranges::find(found, name, &AbstractStage::StageName);
        if (first == found.end()) continue;
        AbstractStage& stage = **first;
        // An event level gets its last stage only on a visit after it was completed.
        _specialEventLevel = name == "special_events";
        // The flag is overwritten for each stage found. As "special_events" is the last name, it
        // ends up true only in a level that has that stage.
        if (_specialEventLevel && !GameSaveData::Instance()->IsCompletedLevel(LevelSceneName())) {
            // Woken but not added to the list, so this visit neither runs nor skips it.
            stage.AwakeStage(*this);
            stage.Owner().SetActive(false);
            continue;
        }
        stage.Owner().SetActive(true);
        _stages.emplace_back(&stage);
    }
    for (const auto& stage : _stages) stage->AwakeStage(*this);
}

void Level::InitRoomsAndRoomButtons() {
    for (Room* room : Owner().AllBelow<Room>()) _rooms.emplace_back(room);
    _roomButtonsPanel = Owner().Below<RoomButtonsPanel>();
    // A level may do without the panel; its room buttons are then neither linked nor listened to.
    if (!_roomButtonsPanel) return;
    for (RoomButton* button : Owner().AllBelow<RoomButton>()) {
        // Buttons and rooms are paired by index. With two rooms and three buttons, the third
        // button finds both counts at 2 and is switched off.
        if (_roomButtons.size() == _rooms.size()) {
            framework::LogError("There is no room for this room button", button->Owner());
            button->Owner().SetActive(false);
            continue;
        }
        button->linkedRoom = _rooms[_roomButtons.size()];
        button->Clicked.Add(this, [this](RoomButton& clicked, auto&) { OnRoomButtonClicked(clicked); });
        button->StuffIsDropped.Add(this, &Level::OnStuffIsDroppedOnRoomButton);
        _roomButtons.emplace_back(button);
    }
    _roomButtonsPanel->Init(*RoomCamera(), _roomButtons);
}

void Level::RemoteConfig_ExcludeStuff() const {
    const std::vector<std::string> names = GameSettings::Instance().GetLevelExcludedStuff(LevelSceneName());
    if (names.empty()) return;
    for (Stuff* stuff : Owner().AllBelow<Stuff>())
        if (Lists(names, stuff->Name())) stuff->ExcludeFromLevel();
}

void Level::RemoteConfig_ExcludeBoxes() const {
    const GameSettings& settings = GameSettings::Instance();
    const std::vector<std::string> names = settings.GetLevelExcludedBoxes(LevelSceneName());
    for (Box* box : Owner().AllBelow<Box>())
        if ((box->PremiumBox && settings.DisablePremiumBoxes) || Lists(names, box->Name())) box->ExcludeFromLevel();
}

void Level::RemoteConfig_SkipStages() {
    const GameSettings& settings = GameSettings::Instance();
    _skipStagesNames = settings.GetLevelExcludedStages(LevelSceneName());
    if (settings.DisablePackingStage) _skipStagesNames.emplace_back(PackingStage::Name);
    // Needs the finished list of names, because IsStageSkipped reads it.
    for (const auto& stage : _stages) stage->SkippedStage = IsStageSkipped(std::string(stage->StageName()));
}

bool Level::IsStageSkipped(const std::string& name) const {
    // In unpacking mode the list of names doesn't count: each stage but "unpacking" is skipped.
    return GameSettings::Instance().OnlyUnpackingMode ? name != "unpacking" : Lists(_skipStagesNames, name);
}

void Level::RemoteConfig_MergePremiumBoxesIfNeeded() const {
    const GameSettings& settings = GameSettings::Instance();
    // Disabled premium boxes have already been excluded by RemoteConfig_ExcludeBoxes, so nothing
    // is left to merge.
    if (settings.DisablePremiumBoxes || !settings.MergePremiumBoxes) return;
    Box* first = nullptr;
    for (Box* box : Owner().AllBelow<Box>()) {
        if (!box->PremiumBox) continue;
        if (!first) {
            first = box;
            continue;
        }
        box->ExcludeFromLevel();
        // Three premium boxes become one: the second and the third are excluded, and the first
        // takes over their items.
        first->StealStuff(*box);
    }
}

// Start.

static void LogMistakes(const Level& level) {
    for (const Stuff* stuff : level.Owner().AllBelow<Stuff>())
        for (const std::string& mistake : FindMistakes(*stuff))
            engine::Log::Warning(stuff->Owner().Path() + ": " + mistake, stuff);
}

void Level::DeferredStart() {
    // Runs before the record is loaded, so it reports on the items as the scene and the exclusions
    // left them.
    if (engine::Engine::Options().IsDevelopmentBuild) LogMistakes(*this);
    const GameSaveData* save = GameSaveData::Instance();
    if (save) {
        for (const auto& stage : _stages) stage->InitStageBeforeLoadFromSave();
        LoadLevelFromSave();
    }
    // Has to follow the loading, because the id of the room comes from the record.
    if (Room* room = GetRoomById(_saveData ? _saveData->ActiveRoomID : "")) ShowRoom(*room);
    if (!save) return;  // without a save, the level only shows its room

    if (_rooms.empty()) framework::LogError("The level has no room", Owner());
    if (_stages.empty()) framework::LogError("The level has no stage", Owner());
    if (_dating) {
        _dating->SelectCharacterForLevel(*this);
    } else {
        GameManager::ShowNoAdsPackScreenAtLevel(save->LevelNumber);
        GameManager::ShowVipStoreScreenAtLevel(save->LevelNumber);
    }
    // A routine, because an open store may have to be waited out over many frames.
    StartRoutine(this, Begin());
}

engine::Routine Level::Begin() {
    // A stage may begin with a tutorial, which would lie above an offer. Until then the room is shown as it will begin.
    if (GameManager::IsStoreOpen()) {
        // A record that stands past the last stage leaves an empty range, and then no stage is
        // shown in advance.
        const auto left = _stages | std::views::drop(_saveData->ActiveStageIndex);
        // The same choice that RunNextStageOrComplete will make: from index 1, with stage 1
        // skipped, it is stage 2.
        const auto next = std::ranges::find(left, false, &AbstractStage::SkippedStage);
        if (next != left.end()) ShowOnly(**next);
        StageServices::Progress().StartNewProgressWithIcon(RoomProgressPanel::Icon::Box);
    }
    while (GameManager::IsStoreOpen()) co_yield engine::NextFrame{};

    RunNextStageOrComplete();
    _hasStarted = true;
    StageServices::ShowInterstitial("ad_interstitial_level_start");
    StageServices::ShowBanner();
}

void Level::Update() {
    // Play time counts only once a record is bound.
    if (_saveData) _saveData->PlayTime += engine::Time::Delta();
}

// The record.

void Level::BindRecord(const std::vector<ISaveable*>& saveables, const LevelObjects& objects) {
    // Describes the level as it is now, with its skips and stages in run order, so that a record
    // made for another set-up can be told apart.
    LevelOutline outline{.SceneName = LevelSceneName(), .SkipStages = _skipStagesNames, .IsEvent = _specialEventLevel};
    for (const auto& stage : _stages) outline.Stages.emplace_back(stage->StageName());

    GameSaveData& save = *GameSaveData::Instance();
    // An event level has a record of its own, apart from that of the current level.
    _saveData = _specialEventLevel ? save.GetSpecialEventData(LevelSceneName()) : save.CurrentLevel();
    LevelData& record = *_saveData;
    // A record that stands past the end is brought back to the last stage: with four stages, an
    // index of 4 becomes 3.
    if (_specialEventLevel)
        record.ActiveStageIndex = std::min(record.ActiveStageIndex, static_cast<int>(_stages.size()) - 1);
    // Done before the objects check and load the record, so that they don't meet stacks that lead
    // back to themselves.
    record.RemoveCircularStacks();
    const auto fits = [&](const ISaveable* saveable) { return saveable->SaveDataIsValid(record, objects); };
    // A single object that rejects the record resets all of it, not just its own part. A clear
    // record needs no consent from the objects, but still has to belong to this level.
    if (!record.BelongsTo(outline) || !(record.IsClear() || std::ranges::all_of(saveables, fits)))
        record.StartOver(outline);
}

void Level::LoadLevelFromSave() {
    const LevelObjects objects = CreateLevelObjectsSearchIndex(Owner());
    std::vector<ISaveable*> saveables = Owner().AllBelow<ISaveable>(true);
    // Lives until the end of the method, so it spans both the binding and the loading.
    const Stuff::LoadingFromSave loading;
    BindRecord(saveables, objects);

    LevelData& record = *_saveData;
    // The order depends on the record, which therefore has to be bound first. The sort is stable,
    // so objects of equal order keep the order in which they were found.
    std::ranges::stable_sort(saveables, {}, [&](const ISaveable* saveable) { return saveable->LoadOrder(record); });
    for (ISaveable* saveable : saveables) {
        saveable->LoadFromSaveData(record, objects);
        // Subscribed after the object has loaded, so that a save it asks for during its own
        // loading isn't written back to the record.
        saveable->ShouldSave.Add(this, [this](ISaveable& one) { one.SaveToSaveData(*_saveData); });
        saveable->ShouldRemoveFromSave.Add(this, [this](ISaveable& one) { one.RemoveFromSaveData(*_saveData); });
    }
    // With a saved index of 2, stages 0 and 1 are loaded as past ones and stage 2 as the current
    // one. The second bound is for a record that stands past the last stage.
    for (int i = 0; i <= record.ActiveStageIndex && i < std::ssize(_stages); ++i)
        _stages[i]->WasLoadedFromSave(record, i == record.ActiveStageIndex);
}

// Stages.

void Level::RunNextStageOrComplete() {
    // A reference, so each step past a skipped stage is noted in the record at once.
    int& index = _saveData->ActiveStageIndex;
    for (; index < std::ssize(_stages) && _stages[index]->SkippedStage; ++index) {
        _stages[index]->SkipStage();
        _stages[index]->HideStageContent();
    }
    // The meeting stage never completes, so a replay ends before it. The level is reloaded into it after the result.
    if (_currentStage && index < std::ssize(_stages) && _stages[index]->StageName() == "special_events") ++index;
    // Reached on the first call if every stage is skipped. There is no current stage then, which
    // CompleteLevel allows for.
    if (index >= std::ssize(_stages)) {
        StartRoutine(this, CompleteLevel());
        return;
    }
    _currentStage = _stages[index];
    ShowOnly(*_currentStage);
    StageServices::HideCompleteButtons();
    GameManager::Instance()->TutorialController().HideAll();
    // Reported first: a stage with nothing to do completes inside RunStage.
    AnalyticsHelper::TrackLevelStageStarted(std::string(_currentStage->StageName()), index + 1);
    // Has to stay the last step: if the stage completes inside this call, CompleteStage has
    // already come back to this method and started the next one.
    _currentStage->RunStage();
}

void Level::ShowOnly(AbstractStage& stage) const {
    // All are hidden before one is shown, so a node that two stages share stays visible.
    for (const auto& other : _stages) other->HideStageContent();
    stage.ShowStageContent();
}

void Level::CompleteStage(AbstractStage& stage) {
    // Drops completions that arrive after the level was abandoned or after its last stage has
    // ended.
    if (_isAbandoned || _saveData->ActiveStageIndex >= std::ssize(_stages)) return;
    AnalyticsHelper::TrackLevelStageCompleted();
    // The stage cleans up before the index moves on, so listeners to StageCompleted still find the
    // record at this stage.
    stage.CleanUpAfterComplete();
    ++_saveData->ActiveStageIndex;
    RunNextStageOrComplete();
}

void Level::SkipCurrentStage() {
    if (_isAbandoned || !_saveData || _saveData->ActiveStageIndex >= std::ssize(_stages)) return;
    AbstractStage& stage = *_stages[_saveData->ActiveStageIndex];
    // The packing stage handles the skip itself and isn't marked as skipped here.
    if (auto* packing = stage.Get<PackingStage>()) return packing->SkipPackingTrash();
    // From now on IsRunning is false for the stage, and the loop in RunNextStageOrComplete steps
    // over it, because the index still points to it.
    stage.SkippedStage = true;
    RunNextStageOrComplete();
}

void Level::Abandon() {
    // The flag holds off later completions and skips, while stopping the routines ends a Begin or
    // CompleteLevel that is still waiting.
    _isAbandoned = true;
    StopRoutines(this);
}

engine::Routine Level::CompleteLevel() {
    // With every stage skipped, the level is done before the game flow has finished loading it.
    while (!GameManager::Instance()->IsLevelRunning()) co_yield engine::NextFrame{};
    DisableUserInput();
    HideHUD();
    // The photo shows the room, and none of the marks that were made on it.
    for (StuffHint* hint : Owner().AllBelow<StuffHint>()) hint->Owner().SetActive(false);
    GameManager::Instance()->EmojiManager().FreeAllEmojies();
    co_yield engine::EndOfFrame{};

    engine::Asset<engine::Sprite> photo;
    if (game::RoomCamera* camera = RoomCamera()) {
        // The stage that ran last decides the offset. If all were skipped there is none, and the
        // camera isn't shifted.
        const engine::Vector3 offset = _currentStage ? _currentStage->ScreenShotCameraOffset() : engine::Vector3{};
        photo = &engine::Sprite::New(camera->MakeRoomPhoto(offset), engine::Vector2::Zero);
    }
    // Comes back only after the photo, and also when there was no camera to take one.
    ShowHUD();
    // The level begins again as a meeting place, if its host has an event to offer.
    GameManager& game = *GameManager::Instance();
    const std::string event = events::SpecialEventsController::FindSpecialEventIdForLevel(LevelSceneName());
    const bool isMeetingPlace = _specialEventLevel && !IsStageSkipped("special_events");
    game.CompleteLevel(true, photo, QualityStars(),
                       isMeetingPlace && game.SpecialEventsController().CanBeOffered(event));
}

int Level::QualityStars() const {
    const GameSettings& settings = GameSettings::Instance();
    // -1 stands for a level that isn't rated, unlike 0, which is a rating without stars.
    if (!settings.EnableQualityStars) return -1;
    // In run order, the unpacking stage comes before the sorting stage.
    for (const auto& stage : _stages)
        if (As<AbstractRatedStage>(stage)) return CalculateStars(stage->QualityPercent(), settings);
    // A level without a rated stage counts as perfect.
    return CalculateStars(100, settings);
}

// Rooms.

Room* Level::GetRoomById(const std::string& id) const {
    for (const auto& room : _rooms)
        if (room->RoomID() == id) return room.Get();
    // An empty or unknown id falls back to the first room, so null means that the level has no
    // rooms.
    return _rooms.empty() ? nullptr : _rooms.front().Get();
}

void Level::ActivateOnly(const Room* room) const {
    for (const auto& other : _rooms) other->Owner().SetActive(other == room);
}

void Level::ShowRoom(Room& room) {
    if (_userInput) _userInput->StopDragStuff();  // the item belongs to the room that is left
    game::RoomCamera* camera = RoomCamera();
    // Has to happen while _activeRoom is still the room that is left. On the first call there is
    // none, and nothing is saved.
    if (_activeRoom && camera) camera->SaveRoomCameraProperties(*_activeRoom);
    // Pairs and groups can't be checked in a hidden room: its items keep the verdict they have now.
    if (_rooms.size() > 1)
        for (Stuff* stuff : Owner().AllBelow<Stuff>()) stuff->CalculateIsOnValidPlace();

    _activeRoom = &room;
    if (_saveData) _saveData->ActiveRoomID = room.RoomID();
    if (_roomButtonsPanel) _roomButtonsPanel->RearangeRoomButtons(room);
    ActivateOnly(&room);
    if (camera) camera->SetCameraToRoom(room, true);
    if (_saveData) AnalyticsHelper::TrackRoomChange(room.Name(), StageServices::LevelName());
    // Raised last, so that listeners find the new room active, recorded and in the camera's view.
    RoomChanged(room);
}

void Level::InEveryRoom(const std::function<void(Room&)>& action) {
    for (const auto& room : _rooms) {
        // Switches the rooms directly instead of through ShowRoom, so the record, the camera and
        // the listeners to RoomChanged don't notice the tour.
        ActivateOnly(room.Get());
        action(*room);
    }
    // If no room has been shown yet, this hides all of them.
    ActivateOnly(_activeRoom.Get());
}

RoomButton* Level::FindRoomButton(const Room* room) const {
    // The room is tested first, so that null never matches a button without a linked room.
    for (const auto& button : _roomButtons)
        if (room && button->linkedRoom == room) return button.Get();
    return nullptr;
}

void Level::OnRoomButtonClicked(RoomButton& button) {
    // A second finger can press the button while the first one carries an item.
    const bool isCarrying = _userInput && _userInput->TouchType() == UserInputController::UserInputType::DragStuff;
    if (button.linkedRoom != _activeRoom && !isCarrying) ShowRoom(*button.linkedRoom);
}

void Level::OnStuffIsDroppedOnRoomButton(RoomButton& button, Stuff& stuff) {
    // A drop on the button of the shown room is no move.
    if (button.linkedRoom == _activeRoom) return;
    button.PlaySound();
    button.HapticFeedback();
    ShowRoom(*button.linkedRoom);
    // Relies on ShowRoom having changed _activeRoom already; set before that call, it would name
    // the room that the item leaves.
    stuff.MovedToRoom = _activeRoom;
    AnalyticsHelper::TrackStuffMovedToAnotherRoom(stuff.Name(), StageServices::LevelName(), _activeRoom->Name());
}

void Level::SetRoomButtonsVisible(bool visible) {
    if (_roomButtonsPanel) _roomButtonsPanel->Owner().SetActive(visible);
}

// View and input.

RoomCamera* Level::RoomCamera() const {
    // Looked up on first use, also among inactive objects, and again on later calls for as long as
    // none is found.
    if (!_roomCameraInternal) _roomCameraInternal = Owner().Below<game::RoomCamera>(true);
    return _roomCameraInternal.Get();
}

void Level::MakeStuffVisibleOnCamera(const Stuff& stuff) const {
    if (game::RoomCamera* camera = RoomCamera()) camera->LookAt(stuff);
}

// A level without an input controller counts as having its input disabled.
bool Level::IsUserInputEnable() const { return _userInput && _userInput->IsEnabled(); }

void Level::SetUserInputEnabled(bool enabled) {
    if (_userInput) _userInput->SetEnabled(enabled);
}

void Level::SetStuffDragEnabled(bool enabled) {
    if (_userInput) _userInput->SetStuffDragEnabled(enabled);
}

REGISTER_TYPE(Level)

}  // namespace game
