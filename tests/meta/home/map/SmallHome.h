/*
 * Builds a small home map out of JSON text, so that tests can exercise zones and map objects
 * without loading a whole scene. The constructor opens the save data. Open then reads one home
 * record through that save, builds the scene tree and initialises the map with the record and the
 * shared settings. Object and Zone look things up in the map, so a test must call Open first, and
 * may call it again to begin with another record.
 */
#pragma once

#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/ui/Canvas.h"
#include "game/core/data/GameSaveData.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "play/Fingers.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace home {

/// A headless home of four zones: "a" and "b" in the progression, the extra zone "x", and "dead", which no step names.
/// The steps are a/sofa, a/lamp (repairable), b/wall (see-through) and x/bench.
class SmallHome : public ProgramTest {
protected:
    // Open dereferences GameSaveData::Instance(), so the save data has to be opened before it.
    SmallHome() { game::GameSaveData::Open(); }

    /// Builds the map anew for a home record, given as JSON.
    void Open(const std::string& record = "{}") {
        // The old tree goes at once rather than later, because the lookups below, such as the one
        // for "Surface", search by name and must meet only the new one.
        engine::DestroyNow(root);
        game::GameSaveData& save = *game::GameSaveData::Instance();
        // The record becomes the sole entry of a list, so it must be one whole JSON object; "{}"
        // leaves every field at its default.
        engine::LoadRecord(save, engine::ReadJson(R"({"_homeData": [)" + record + "]}"), "test");
        // The copy frees the save's entry, which has no id, for the next record.
        data = std::make_shared<HomeData>(std::exchange(*save.GetHomeData(""), HomeData("used")));
        // The zones stand in another order than in the progression. "X" is empty: the step x/bench
        // has no object in this tree.
        root = &engine::MakeDescribed(R"({ "name": "Test", "children": [
            { "use": "ui/Screen", "DragAndScaleGesture": {}, "NavigationController": {}, "children": [
                { "name": "Surface", "rect": { "size": [1000, 1800] } }, { "use": "home/pins/PointPins" } ] },
            { "name": "Map",
              "HomeMap": { "Camera": "Camera", "Scroll": ".", "MapPoints": ".", "MapPointsController": ".", "GameplayUserInput": "." },
              "home::MapScrollArea": { "Gesture": "Screen", "Camera": "Camera", "AreaSize": 100 },
              "UserInputController": { "Camera": "Camera", "HomeScreenScrollArea": "." },
              "home::MapPoints": {}, "MapPointsController": {}, "children": [
                { "name": "Camera", "at": [0, 10, -10], "turn": [45, 0, 0], "Camera": { "IsMain": true, "IsOrthographic": true, "OrthographicSize": 20 } },
                { "name": "Dead", "MapZone": { "Id": "dead", "Shade": "Shade" }, "children": [{ "name": "Shade", "active": false }] },
                { "name": "X", "MapZone": { "Id": "x" } },
                { "use": "home/baby/Zone", "name": "B", "MapZone": { "Id": "b", "MapObjects": ["Wall"] }, "children": [
                    { "name": "Wall", "SeeThroughMapObject": { "Id": "b/wall" } } ] },
                { "name": "A", "MapZone": { "Id": "a" }, "children": [
                    { "use": "home/living/Sofa", "SkinnedMapObject": { "Id": "a/sofa" } },
                    { "use": "home/living/Lamp", "RepairableMapObject": { "Id": "a/lamp" } } ] } ] } ] })");
        map = root->Below<HomeMap>();
        map->Initialize(*root->Below<engine::Canvas>(), *engine::Fingers::Find("Surface")->Get<engine::RectTransform>(),
                        *root->Below<city::NavigationController>(), data, settings);
    }

    template <class T = SkinnedMapObject>
    T& Object(const std::string& id) const {
        // The cast is to a reference, so a wrong T throws std::bad_cast instead of giving null.
        return dynamic_cast<T&>(*map->GetObject(id));
    }
    MapZone& Zone(const std::string& id) const { return *map->GetZoneByID(id); }

    // The zones are listed as x, b, a, against a, b, x in the progression. Zone "a" has two story
    // steps, as many as it has objects.
    std::shared_ptr<HomeSettings> settings = std::make_shared<HomeSettings>(HomeSettings{
        .MapObjectPrices = {10},
        .PinUnlockPrices = {3},
        .MainMapZones = {{.ZoneId = "x", .IsExtraZone = true},
                         {.ZoneId = "b"},
                         {.ZoneId = "a", .StoryProgressionSteps = {{}, {}}}},
        .Progression = {
            {.ObjectId = "a/sofa"}, {.ObjectId = "a/lamp"}, {.ObjectId = "b/wall"}, {.ObjectId = "x/bench"}}});
    std::shared_ptr<HomeData> data;
    // Each Open replaces the tree and the map, so a reference taken from Object or Zone must not
    // be used after the next Open.
    engine::Ref<engine::SceneObject> root;
    engine::Ref<HomeMap> map;
};

}  // namespace home
