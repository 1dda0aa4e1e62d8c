/*
 * Checks the map of a home: how zones open, which skins and pins objects show, how the view
 * scrolls and zooms, and how points, walls, materials and templates behave. Most tests load a
 * small home from a JSON record through Open, act on its zones and objects, and compare what is
 * visible in the scene with what the record then holds. Since Open reads the settings and the
 * record, changes to the settings come before it. The ads cooldown at the end needs no home and is
 * given its times as numbers.
 */
#include "engine/assets/Resources.h"
#include "engine/render/Renderer.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/items/stuff/Stuff.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/map/MapScrollArea.h"
#include "meta/home/map/SmallHome.h"
#include "meta/home/map/objects/MapObjectSkin.h"
#include "meta/home/map/objects/MapObjectsLibrary.h"
#include "meta/home/map/objects/RepairableMapObject.h"
#include "meta/home/map/objects/SeeThroughMapObject.h"
#include "meta/home/map/points/MapPoints.h"
#include "meta/home/map/points/MapPointsViewController.h"
#include "meta/home/shop/AdsCooldown.h"

namespace home {

namespace {

using engine::Fingers;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

class HomeMapTest : public SmallHome {
protected:
    // Collects ids in the order of zones and their objects, not in that of the progression. An
    // object whose pin was never made has no button transform, hence the null check.
    std::vector<std::string> ObjectsWithPins() const {
        std::vector<std::string> ids;
        for (const auto& zone : map->MapZones())
            for (const auto& object : zone->MapObjects())
                if (auto* pin = object->ButtonAnchor()->ButtonTransform(); pin && pin->Owner().IsActive())
                    ids.push_back(object->Id());
        return ids;
    }
    // Joins the names of all visible skins, so two skins shown at once give something like "12"
    // and fail a comparison with either name.
    std::string ShownSkins(const std::string& id) const {
        std::string names;
        for (const auto& skin : Object(id).Skins())
            if (skin->IsVisible()) names += skin->Name();
        return names;
    }
};

// Only zones that occur in the progression can be next. Zone x exists but has no successor, and
// the one called dead stands in the scene without being a zone of the map.
TEST_F(HomeMapTest, ZonesOpenInTheOrderOfTheProgression) {
    Open();
    EXPECT_THAT(logged, IsEmpty());
    EXPECT_EQ(map->GetZoneByID("dead"), nullptr);
    EXPECT_TRUE(Fingers::Find("Dead/Shade"));
    EXPECT_THAT(map->ProgressionMapZones(), ElementsAre(&Zone("a"), &Zone("b")));
    EXPECT_EQ(map->GetNextZoneInProgression(&Zone("x")), nullptr);
    // Without an argument the search gives the first zone in the progression that isn't active
    // yet, and null once all of them are.
    EXPECT_EQ(map->GetNextZoneInProgression(), &Zone("a"));
    EXPECT_TRUE(Fingers::Find("Lamp/Inactive"));

    Zone("a").SetActive();
    EXPECT_EQ(map->GetNextZoneInProgression(), &Zone("b"));
    // Opening the zone changes the look of its unfinished lamp from inactive to broken.
    EXPECT_TRUE(Fingers::Find("Lamp/Broken"));
    // Zone b is still closed, so its door and shade are there. They are gone when the record opens
    // the zone.
    EXPECT_TRUE(Fingers::Find("B/Shell/Door") && Fingers::Find("B/Shell/Shade"));

    Open(R"({"_zonesData": {"a": {"IsActive": true}, "b": {"IsActive": true}}})");
    EXPECT_EQ(map->GetNextZoneInProgression(), nullptr);
    EXPECT_FALSE(Fingers::Find("B/Shell/Door") || Fingers::Find("B/Shell/Shade"));
}

TEST_F(HomeMapTest, AZoneMissingFromTheSceneIsSkipped) {
    // The zone is known to the settings and even comes first in the progression, but the scene has
    // no object for it.
    settings->MainMapZones.push_back({.ZoneId = "attic"});
    settings->Progression.insert(settings->Progression.begin(), {.ObjectId = "attic/bed"});
    Open();
    EXPECT_THAT(logged, ElementsAre(testing::HasSubstr("attic")));
    // The skipped zone takes no index, so zone a moves up to 0.
    EXPECT_EQ(Zone("a").ZoneIndex(), 0);
}

// The -5 counts as 0. Two increases succeed and bring the value to 2, the third is refused and
// leaves it there.
TEST_F(HomeMapTest, ANegativeStoryValueStartsTheStoryFromItsBeginning) {
    Open(R"({"_zonesData": {"a": {"IsActive": true, "StoryProgressionValue": -5}}})");
    EXPECT_TRUE(Zone("a").IncreaseStoryProgressionValue());
    EXPECT_FALSE(Zone("a").IsStoryProgressionPassed());
    EXPECT_TRUE(Zone("a").IncreaseStoryProgressionValue());
    EXPECT_FALSE(Zone("a").IncreaseStoryProgressionValue());
    EXPECT_EQ(data->GetZoneData("a")->StoryProgressionValue, 2);
}

TEST_F(HomeMapTest, TheSavedOrTheLastOwnedSkinIsShown) {
    // The record lists skin 1 before skin 2, so 2 is the last owned one.
    const std::string owned =
        R"("_objectSkinsData": {"a/sofa/1": {"IsPurchased": true}, "a/sofa/2": {"IsPurchased": true}})";
    const auto chosen = [](const std::string& id) {
        return R"("_objectsData": {"a/sofa": {"SelectedSkinId": ")" + id + R"("}})";
    };
    // A saved skin is kept if it exists and is owned. Otherwise the last owned skin is shown and
    // written back. With none owned the object shows its basic skin 0, and the record keeps the
    // unknown id.
    const struct {
        std::string Record, Shown, Saved;
        bool IsUnlocked;
    } cases[] = {
        {owned + "," + chosen("a/sofa/1"), "1", "a/sofa/1", true},
        {owned + "," + chosen("a/sofa/gone"), "2", "a/sofa/2", true},
        {owned, "2", "a/sofa/2", true},
        {chosen("a/sofa/gone"), "0", "a/sofa/gone", false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Record);
        Open("{" + one.Record + "}");
        EXPECT_EQ(ShownSkins("a/sofa"), one.Shown);
        EXPECT_EQ(data->GetObjectData("a/sofa")->SelectedSkinId, one.Saved);
        // None of the records mentions IsUnlocked; owning a skin is what sets it when the map
        // opens.
        EXPECT_EQ(data->GetObjectData("a/sofa")->IsUnlocked, one.IsUnlocked);
        EXPECT_EQ(data->GetObjectData("b/wall"), nullptr) << "reading creates no record";
    }
}

TEST_F(HomeMapTest, APreviewStaysOnlyWhenItsSkinIsOwned) {
    Open(R"({"_objectSkinsData": {"a/sofa/1": {"IsPurchased": true}, "a/sofa/2": {"IsPurchased": true}}})");
    SkinnedMapObject& sofa = Object("a/sofa");
    // The places in Skins match the names here, so [3] is the skin named "3". It isn't owned, and
    // hiding its preview brings back skin 2, the last owned one.
    sofa.ShowSkinPreview(*sofa.Skins()[3]);
    EXPECT_EQ(ShownSkins("a/sofa"), "3");
    sofa.HideSkinPreview();
    EXPECT_EQ(ShownSkins("a/sofa"), "2");

    // This skin is owned, so ending the preview makes it the selected one and saves it.
    sofa.ShowSkinPreview(*sofa.Skins()[1]);
    sofa.HideSkinPreview();
    EXPECT_EQ(data->GetObjectData("a/sofa")->SelectedSkinId, "a/sofa/1");

    // The preview of skin 2 is still open while skin 3 is bought and selected. Hiding it must not
    // return to skin 2, although that one is owned.
    sofa.ShowSkinPreview(*sofa.Skins()[2]);
    sofa.Skins()[3]->SetSkinPurchased();
    sofa.SelectSkin(*sofa.Skins()[3], true);
    sofa.HideSkinPreview();
    EXPECT_EQ(ShownSkins("a/sofa"), "3") << "a purchase outweighs the preview before it";
}

TEST_F(HomeMapTest, PinsFollowTheStepAndTheMode) {
    // Ends in a comma and without a closing brace; the record of each case completes it.
    const std::string open =
        R"({"_zonesData": {"a": {"IsActive": true}}, "_objectSkinsData": {"a/sofa/1": {"IsPurchased": true}},)";
    using enum MapObjectButtonsMode;
    // At step 1 the lamp is next and gets the pin. A highlighted event skin adds one for the sofa
    // even in Normal mode. In Modifying mode the sofa has its pin because it already owns a skin.
    const struct {
        std::string Record;
        MapObjectButtonsMode Mode;
        std::vector<std::string> Pins;
    } cases[] = {
        {R"("ProgressionStepIndex": 0})", Normal, {}},
        {R"("ProgressionStepIndex": 1})", Normal, {"a/lamp"}},
        {R"("ProgressionStepIndex": 1, "_highlightedSpecialEventSkins": ["a/sofa/4"]})", Normal, {"a/sofa", "a/lamp"}},
        {R"("ProgressionStepIndex": 2})", Normal, {}},
        {R"("ProgressionStepIndex": 2})", Modifying, {"a/sofa"}},
    };
    for (const auto& one : cases) {
        Open(open + one.Record);
        map->ShowAvailableButtons(one.Mode, false);
        EXPECT_EQ(ObjectsWithPins(), one.Pins) << one.Record;
        // The pin of the zone goes with Normal mode alone, whatever the step.
        EXPECT_EQ(Fingers::Find("Surface/ZonePin") != nullptr, one.Mode == Normal);
    }
}

TEST_F(HomeMapTest, ThePinOfAnObjectOutOfViewWaitsAtTheEdge) {
    Open(R"({"_zonesData": {"a": {"IsActive": true}}})");
    MapObject& sofa = Object("a/sofa");
    // Moves the view 50 units to the left of the sofa, which puts the sofa beyond the right edge.
    map->SnapTo(sofa.ButtonAnchor()->GetTransform().Position() - Vector3{50, 0, 0}, false);
    sofa.ShowButton(false, true);
    const engine::RectTransform& pin = *sofa.ButtonAnchor()->ButtonTransform();
    // Half the surface is 500 wide, so the pin's right side waits at 490, 10 short of the edge.
    EXPECT_NEAR(pin.AnchoredPosition().x + pin.Width() / 2, 500 - 10, 0.1f);
    EXPECT_NEAR(pin.AnchoredPosition().y, 0, 1);

    sofa.HideButton(true);
    Fingers::Wait(0.3f);
    // With the last argument false the pin isn't held at the edge but stays with its object, far
    // outside the view.
    sofa.ShowButton(false, false);
    EXPECT_GT(pin.AnchoredPosition().x, 1000);
    EXPECT_EQ(Fingers::Find("ObjectPin/Body")->GetTransform().LocalScale(), Vector3::One) << "it had shrunk to hide";
}

// Whichever call comes last has to win. If the snap went on beside the following, or the following
// beside the snap, the view would not come to rest at the expected point.
TEST_F(HomeMapTest, SnappingAndFollowingEndEachOther) {
    Open();
    const MapScrollArea& scroll = *map->Get<MapScrollArea>();
    engine::Transform& walker = engine::SceneObject::New("Walker").GetTransform();
    map->SnapTo(Vector3{900, 0, 0}, true);
    Fingers::Wait(0.1f);
    // The snap towards 900 is still running at this moment and has to be dropped.
    map->Follow(walker);
    walker.SetPosition({-8, 0, 4});
    Fingers::Wait(1);
    EXPECT_LT(Distance(scroll.FocusPoint(), walker.Position()), 0.01f);

    // Both targets lie out of range: 900 ends at the border of the area, and the zoom of 7 at the
    // largest one allowed. The two movements run at the same time.
    map->SnapTo(Vector3{900, 0, 0}, true);
    map->ZoomTo(7, true);
    Fingers::Wait(1);
    EXPECT_NEAR(scroll.FocusPoint().x, 50, 0.01f) << "the edge of the area";
    EXPECT_EQ(map->Zoom(), scroll.MaxZoom());
}

TEST_F(HomeMapTest, ASceneThatTakesAnItemOutOfTheHandKeepsTheMapStill) {
    Open();
    auto& mug =
        *engine::Clone(*engine::Resources::Load<engine::SceneObject>("items/Mug"), &map->Owner()).Get<game::Stuff>();
    Fingers::Wait(0.1f);  // the input starts listening
    // The drag needs a finger that is down, so the touch begins at the same point where the item
    // is then picked up.
    engine::DeviceInput::BeginTouch(0, {500, 900});
    Fingers::Wait(0.1f);
    map->Get<game::UserInputController>()->EmulateStartDragStuff(mug, {500, 900});
    // This call also ends the drag, and the end of a drag must not make the map interactable
    // again.
    map->SetInteractable(false);
    EXPECT_FALSE(map->Interactable());
}

TEST_F(HomeMapTest, IdlePointsComeFromOpenZonesOnly) {
    Open();
    const MapPoints& points = map->Points();
    // All zones are closed, so there is no point to offer.
    EXPECT_FALSE(points.GetCatRandomPoint());
    Zone("b").SetActive();
    MapObject& wall = Object("b/wall");
    EXPECT_THAT(points.GetPlayerPoints(&Zone("a")), IsEmpty());
    // The wall is the only object with such points in the open zone, so the random choice is
    // certain.
    EXPECT_EQ(points.GetPlayerRandomPoint2(), wall.CustomerPoint2());
    // The argument is the point to avoid. As it is the only one, nothing remains.
    EXPECT_EQ(points.GetPlayerRandomPoint(wall.CustomerPoint()), nullptr);
    // The cat goes to the middle between the two customer points of an object, so it needs both.
    // Without the second there is no place for it.
    EXPECT_EQ(points.GetCatRandomPoint(), (wall.CustomerPoint()->Position() + wall.CustomerPoint2()->Position()) / 2);
    wall.SetCustomerPoint2(nullptr);
    EXPECT_FALSE(points.GetCatRandomPoint());
}

// Hiding the same pin twice must not put it up for reuse twice, or two places would share one pin.
TEST_F(HomeMapTest, AHiddenPointPinIsReusedOnce) {
    Open();
    auto& pins = *root->Below<MapPointsViewController>();
    const auto show = [&] {
        return &pins.ShowMapPointPin(MapPointPinType::Cover, *map->Camera(), map->GetTransform());
    };
    MapPointPinView* first = show();
    for (int i = 0; i < 2; ++i) {
        pins.HideMapPointPin(first);
        // Gives the hiding time to finish before the pin is hidden again or asked for.
        Fingers::Wait(0.4f);
    }
    EXPECT_EQ(show(), first);
    EXPECT_NE(show(), first);
}

TEST_F(HomeMapTest, AWallIsFadedWhileAnybodyStandsBehindIt) {
    Open();
    auto& wall = Object<SeeThroughMapObject>("b/wall");
    const Vector3 behind = Fingers::Find("Wall/Behind")->GetTransform().Position();
    engine::Transform& one = engine::MakeDescribed(R"({"use": "people/Character"})").GetTransform();
    engine::Transform& other = engine::MakeDescribed(R"({"use": "people/Character"})").GetTransform();
    // Places both people, lets the fade run its course and reads the alpha of the last renderer.
    // The selected skin is looked up anew on every call, as the test changes it in between.
    const auto alphaWith = [&](const Vector3& first, const Vector3& second) {
        one.SetPosition(first);
        other.SetPosition(second);
        Fingers::Wait(0.6f);
        return wall.SelectedSkin()->GetRenderers(false).back()->Properties.GetColor("_MainColor").a;
    };
    EXPECT_FLOAT_EQ(alphaWith(behind, behind), 0.4f);
    // The new skin comes with its own renderers, which have to take over the fade although nobody
    // has just stepped behind the wall.
    wall.SelectSkin(*wall.Skins()[2], false);
    EXPECT_FLOAT_EQ(alphaWith({}, behind), 0.4f) << "a new skin fades, too";
    // Only when the last person has left does the wall become opaque again.
    EXPECT_FLOAT_EQ(alphaWith({}, {}), 1);
}

TEST_F(HomeMapTest, DarkMaterialsAreCopiesWithTheDarkTexture) {
    const auto planks = engine::Resources::Load<engine::Material>("Planks"),
               tiles = engine::Resources::Load<engine::Material>("Tiles");
    MapMaterialsCache cache;
    // Declares the texture of the tiles as the dark counterpart of that of the planks.
    cache.AddTextures(*planks->MainTexture(), *tiles->MainTexture());
    engine::Material& dark = cache.GetMaterial(*planks, MapZoneTheme::Dark);
    EXPECT_EQ(dark.MainTexture(), tiles->MainTexture());
    // The loaded material is shared, so the dark texture must go into a copy and leave the
    // original alone.
    EXPECT_NE(planks->MainTexture(), tiles->MainTexture());
    // The planks give the same dark copy as before. The tiles have no declared counterpart, so
    // they come back unchanged and cause the one logged message.
    EXPECT_THAT(cache.GetMaterials({planks, tiles}, MapZoneTheme::Dark), ElementsAre(&dark, tiles.Get()));
    EXPECT_THAT(logged, ElementsAre(testing::HasSubstr("is not declared in MapMaterialsCache")));
}

TEST_F(HomeMapTest, AZonesThemeCoversOnlyTheSelectedSkins) {
    Open(R"({"_objectSkinsData": {"a/sofa/2": {"IsPurchased": true}}})");
    std::vector<engine::Renderer*> themed;
    for (const auto& [renderer, materials] : Zone("a").GetThemeRenderers()) themed.push_back(renderer.Get());
    // Without this check two empty lists would match below and the test would prove nothing.
    ASSERT_THAT(themed, testing::Not(IsEmpty()));
    EXPECT_THAT(themed, testing::UnorderedElementsAreArray(Object("a/sofa").Skins()[2]->GetRenderers(false)));
}

// The skin object has no mesh of its own; it names its neighbours left and right as its parts.
TEST_F(HomeMapTest, ASkinMadeOfPartsSwitchesAndMeasuresThem) {
    const engine::SceneObject& room = engine::MakeDescribed(R"({"children": [
        {"name": "skin", "MapObjectSkin": {"Objects": ["left", "right"]}},
        {"name": "left", "model": "items/Mug", "at": [-5, 0, 0]}, {"name": "right", "model": "items/Mug", "at": [5, 0, 0]}]})");
    auto& skin = engine::Find<MapObjectSkin>(room, "skin");
    EXPECT_EQ(skin.GetMeshFilters(false).size(), 2u);
    // The middles of the mugs are 10 apart, and half a mug sticks out on either side.
    EXPECT_GT(skin.CalculateWorldBounds().Size.x, 10);
    skin.Hide();
    // AllBelow passes over inactive objects here, so an empty result means that both parts were
    // switched off.
    EXPECT_THAT(room.AllBelow<engine::Renderer>(), IsEmpty());
    skin.Show(false);
    EXPECT_EQ(room.AllBelow<engine::Renderer>().size(), 2u);
}

TEST_F(HomeMapTest, TheLibraryHasATemplateOfEveryObjectOfTheHome) {
    const MapObjectsLibrary& library = MapObjectsLibrary::Instance();
    // The two sides must agree for every step: a template for a real id, null for a step without
    // an object, and no message in the log for either.
    for (const ProgressionStep& step : HomeUtils::GetCurrentHomeSettings()->Progression)
        EXPECT_EQ(library.GetMapObject(step.ObjectId) != nullptr, !step.ObjectId.empty()) << step.ObjectId;
    EXPECT_THAT(logged, IsEmpty());
}

TEST(AdsCooldownTest, AChainOfVideosOrAPurchaseMakesTheButtonWait) {
    const HomeGeneralSettings settings;
    AdsCooldown cooldown;
    cooldown.OnVideoWatched(settings, 1000);
    cooldown.OnVideoWatched(settings, 1010);
    EXPECT_EQ(cooldown.SecondsLeft(1010), 0);
    cooldown.OnVideoWatched(settings, 1020);
    // Two videos may follow each other freely, but the third in a row at 1020 blocks the button
    // until 1080, which leaves 50 seconds at 1030.
    EXPECT_EQ(cooldown.SecondsLeft(1030), 50);
    cooldown.OnPurchase(settings);
    // A purchase adds 60 seconds to the wait that is still running instead of starting a new one:
    // 50 + 60 = 110.
    EXPECT_EQ(cooldown.SecondsLeft(1030), 110);
}

}  // namespace

}  // namespace home
