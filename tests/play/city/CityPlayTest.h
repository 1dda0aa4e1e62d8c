#pragma once

#include "engine/data/Records.h"
#include "engine/scene/Scene.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "meta/city/map/MapObject.h"
#include "meta/city/screen/MainCityScreen.h"
#include "play/PlayTest.h"
#include "ui/screens/UIScreenLayout.h"

#include <string>

namespace city {

/// Starts in the city, with the first two main levels completed, and no tutorial and no offer left.
class CityPlayTest : public game::PlayTest {
protected:
    using Fingers = engine::Fingers;

    /// `remoteConfig` and `save` are JSON objects with what differs.
    void StartInCity(const std::string& remoteConfig = "{}", const std::string& save = "{}") {
        const auto& levels = game::GameSettings::Instance().MainLevels;
        engine::DataValue record = engine::ReadJson(R"({ "LevelNumber": 5, "_completedLevels": [")" + levels[0]->Id +
                                                    R"(", ")" + levels[1]->Id + R"("],
                 "_homeData": [{ "_id": "home-02", "OpenedOnLevel": -9 }],
                 "_tutorials": { "TapToPin": false, "TapToStart": false, "TapToHome": false },
                 "_vipStoreScreenLevels": [6], "_noAdsScreenLevels": [9] })");
        game::GameSaveData merged;
        engine::LoadRecord(merged, record);
        engine::MergeRecord(merged, engine::ReadJson(save));
        StartGame(remoteConfig, engine::WriteJson(engine::WriteRecord(merged)).c_str());
        ASSERT_TRUE(game::SeesCity());
        Fingers::Wait(1);
    }
    static MainCityScreen& Screen() { return *ui::UIScreenLayout::FindScreen<MainCityScreen>(); }
    /// The first place with an order of that type.
    static MapObject& PlaceOf(game::LevelType type) {
        for (MapObject* place : Screen().Map().GetMapObjectsWithOrder())
            if (place->Order()->LevelType() == type) return *place;
        throw std::out_of_range("no such order");
    }
    static void TapPin(const MapObject& place) {
        Fingers::Wait(0.05f);  // the pins follow a camera move
        Fingers::Tap(place.ButtonAnchor()->ButtonTransform()->Owner());
    }
    [[nodiscard]] static bool IsLevelStarted() {
        return Fingers::WaitUntil([] { return game::GameManager::Instance()->IsLevelRunning(); });
    }
    static std::string LevelId(std::size_t index) { return game::GameSettings::Instance().MainLevels.at(index)->Id; }
};

}  // namespace city
