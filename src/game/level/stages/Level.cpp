#include "game/level/stages/Level.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "framework/device/AdsService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffMistakes.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>

namespace game {

static engine::StaticState<engine::Ref<Level>> current;

Level* Level::Current() { return current->Get(); }

void Level::Awake() {
    *current = this;
    AbstractShelf::SetCellSize(CellSize);
    _camera = Owner().Below<RoomCamera>();
    for (Room* room : Owner().AllBelow<Room>(true)) _rooms.push_back(room);
}

static void LogMistakes(const Level& level) {
    for (const Stuff* stuff : level.Owner().AllBelow<Stuff>())
        for (const std::string& mistake : FindMistakes(*stuff))
            engine::Log::Warning(stuff->Owner().Path() + ": " + mistake, stuff);
}

void Level::Start() {
    if (engine::Engine::Options().IsDevelopmentBuild) LogMistakes(*this);
    LoadLevelFromSave();
    if (!_rooms.empty()) ShowRoom(*_rooms.front());
    if (const GameSaveData* save = GameSaveData::Instance()) {
        GameManager::ShowNoAdsPackScreenAtLevel(save->LevelNumber);
        GameManager::ShowVipStoreScreenAtLevel(save->LevelNumber);
    }
    if (framework::IAdsService* ads = framework::AppHost::Instance() ? framework::AdsService::Instance() : nullptr) {
        ads->ShowInterstitial("ad_interstitial_level_start");
        ads->ShowBanner();
    }
}

void Level::Update() {
    if (GameManager* game = GameManager::Instance(); game && game->IsLevelRunning())
        GameSaveData::Instance()->CurrentLevel()->PlayTime += engine::Time::Delta();
}

void Level::OnDestroy() {
    if (*current == this) *current = nullptr;
}

void Level::ShowRoom(Room& room) {
    if (_currentRoom && _camera) _camera->SaveRoomCameraProperties(*_currentRoom);
    for (const auto& other : _rooms)
        if (other) other->Owner().SetActive(other == &room);
    _currentRoom = &room;
    if (_camera) _camera->SetCameraToRoom(room, true);
}

AbstractStage* Level::CurrentStage() const { return Owner().Below<AbstractStage>(); }

LevelObjects Level::CreateLevelObjectsSearchIndex() const {
    LevelObjects objects;
    for (ILevelObjectID* object : Owner().AllBelow<ILevelObjectID>(true)) {
        object->InitID();
        engine::Ref<ILevelObjectID>& entry = objects[object->ID()];
        if (entry && &entry->LevelObjectTransform() != &object->LevelObjectTransform())
            engine::Log::Error("Duplicate unique id '" + object->ID() + "'", &object->LevelObjectTransform());
        entry = object;
    }
    return objects;
}

void Level::LoadLevelFromSave() {
    GameSaveData* save = GameSaveData::Instance();
    if (!save) return;
    const LevelObjects objects = CreateLevelObjectsSearchIndex();
    const std::string& scene = Owner().Scene()->Name();
    const std::shared_ptr<LevelData> record = save->CurrentLevel();
    if (record->LevelSceneName != scene) {
        record->Clear();
        record->LevelSceneName = scene;
    }
    Stuff::SetLoadingFromSaveIsInProgress(true);
    std::vector<ISaveable*> saveables = Owner().AllBelow<ISaveable>(true);
    // An entry that doesn't fit puts its object back into play and leaves the others where they were.
    for (ISaveable* saveable : saveables)
        if (!saveable->SaveDataIsValid(*record, objects)) saveable->RemoveFromSaveData(*record);
    std::stable_sort(saveables.begin(), saveables.end(), [&](const ISaveable* a, const ISaveable* b) {
        return a->LoadOrder(*record) < b->LoadOrder(*record);
    });
    for (ISaveable* saveable : saveables) {
        saveable->LoadFromSaveData(*record, objects);
        saveable->ShouldSave.Add(this, [record](ISaveable& one) { one.SaveToSaveData(*record); });
        saveable->ShouldRemoveFromSave.Add(this, [record](ISaveable& one) { one.RemoveFromSaveData(*record); });
    }
    Stuff::SetLoadingFromSaveIsInProgress(false);
}

REGISTER_TYPE(Level)

}  // namespace game
