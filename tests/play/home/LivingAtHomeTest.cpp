/*
 * Watches the residents live in the finished rooms: they use furniture, walk about, react to taps
 * and share the floor with things that can be moved. The tests send the player somewhere or let
 * simulated time run, and then compare positions, the state of her animation and what she wears.
 * Where a test needs her to stay put, it turns idle walking off first, since she might otherwise
 * reach a place by chance. Taps on things in the rooms are aimed by turning their place in the
 * world into a point on the screen, so the camera has to show them.
 */
#include "engine/assets/Resources.h"
#include "engine/navigation/NavSurface.h"
#include "game/level/items/shelves/GridShelf.h"
#include "meta/home/characters/CatController.h"
#include "meta/home/characters/ClickableCharacter.h"
#include "meta/home/characters/MapCharacterIdleAnimationPoint.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "play/home/StoryPlayer.h"
#include "support/Described.h"

namespace home {
namespace {

using city::CustomerState;
using engine::Vector3;

class LivingAtHomeTest : public StoryPlayer {
protected:
    // She counts as busy from the start of the animation at an object, not while she is still
    // walking there.
    static bool IsBusy() { return People().Player().ActiveState() == CustomerState::Home_CustomAnimations; }
    static bool IsDressed() { return Fingers::Find("Player/Model/Clothes") != nullptr; }
    /// Sends the player to an object, and waits until she is well into her animation there.
    static void Use(const std::string& objectId) {
        // The cast throws if the object isn't a skinned one, so an unsuitable id can't pass
        // unnoticed.
        People().SetNextIdleAnimationObject(dynamic_cast<SkinnedMapObject&>(*Map().GetObject(objectId)));
        ASSERT_TRUE(WaitUntil(IsBusy)) << objectId;
        // Brings the camera to her, so that pictures show her and later taps can reach her.
        Map().SnapTo(People().Player(), false);
        Map().ZoomTo(1.6f, false);
        Wait(2.5f);
    }
};

TEST_F(LivingAtHomeTest, ThePlayerUsesHerThingsAndComesBackAsSheWas) {
    StartBefore("");
    // Goes by the points found on the map, so furniture added later is tested without a change
    // here.
    for (const MapCharacterIdleAnimationPoint* point : Map().Owner().AllBelow<MapCharacterIdleAnimationPoint>()) {
        const std::string& id = point->MapObject()->Id();
        Use(id);
        // Cuts the three characters of the home's prefix off the id: h1-living/sofa has its slash
        // at 9, so 9 - 3 = 6 characters give living, and the picture is called life/living sofa.
        Picture("life/" + id.substr(3, id.find('/') - 3) + " " + id.substr(id.find('/') + 1));
        ASSERT_TRUE(WaitUntil([] { return !IsBusy(); })) << id;
        // Some animations move her onto the furniture. Afterwards she must stand at the point she
        // started from, or she would go on walking from inside an obstacle.
        EXPECT_LT(Distance(People().Player().GetTransform().Position(), point->MapPoint().Position()), 0.5f) << id;
        EXPECT_TRUE(IsDressed()) << id;
    }
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(LivingAtHomeTest, TappedInTheBathThePlayerDressesBeforeSheWalksOff) {
    StartBefore("");
    Use("h1-bath/tub");
    ASSERT_FALSE(IsDressed());
    ASSERT_TRUE(Fingers::Find("CoverPin"));
    const std::vector<engine::Canvas*> canvases = engine::Canvas::InPaintingOrder();
    // Gives a canvas's place in the painting order. What comes earlier is painted first and so
    // lies beneath what comes later.
    const auto turnOf = [&](const char* path) {
        return std::ranges::find(canvases, engine::Canvas::Of(*Fingers::Find(path)));
    };
    EXPECT_LT(turnOf("CoverPin"), turnOf("Safe/Pins")) << "the foam hides no pin";
    Fingers::Tap(Map().Camera()->WorldToScreen(People().Player().GetCenter() + Vector3{0, 1.5f, 0}).XY());
    // At once: the next place to stand may be only a step away.
    EXPECT_EQ(People().Player().ActiveState(), CustomerState::Walk);
    // The tap was on her, but the partner sets off as well.
    EXPECT_EQ(People().Partner()->ActiveState(), CustomerState::Walk);
    EXPECT_TRUE(IsDressed());
    // The foam may take half a second to go, unlike the clothes, which must be back at once.
    Wait(0.5f);
    EXPECT_FALSE(Fingers::Find("CoverPin"));
}

TEST_F(LivingAtHomeTest, EverybodyWalksAroundFurnitureAndStaysInTheOpenRooms) {
    StartBefore("h1-kitchen/table");
    const city::CustomerController& player = People().Player();
    // The order matters below, where index 0 stands for the player. The step is chosen so late in
    // the story that the partner and the cat already live here.
    const engine::Component* residents[] = {&player, People().Partner(), engine::FindFirst<CatController>()};
    std::vector<Vector3> places;
    for (const engine::Component* resident : residents) places.push_back(resident->GetTransform().Position());
    std::vector<float> ways(3);
    const std::vector<engine::NavObstacle*> obstacles = Map().Owner().AllBelow<engine::NavObstacle>();

    // 1200 turns of 0.1 seconds are two minutes in the home, enough for walks through several
    // rooms.
    for (int frame = 0; frame < 1200; ++frame) {
        Wait(0.1f);
        for (std::size_t i = 0; i < 3; ++i) {
            // While she uses a thing she may well be inside its obstacle. Her last place is kept
            // meanwhile, so the next distance is measured from there.
            if (i == 0 && IsBusy()) continue;
            const Vector3 place = residents[i]->GetTransform().Position();
            // Stores the new place and adds the distance from the old one, so the sum grows with
            // the way walked and not with the distance from the start.
            ways[i] += Distance(std::exchange(places[i], place), place);
            ASSERT_TRUE(place.x > 0 && place.x < 30 && place.z > 0) << residents[i]->Name() << place.ToString();
            // The place is raised by one unit to body height and turned into the obstacle's own
            // space, in which Center and Size are given. The check therefore also holds for
            // furniture that is rotated.
            for (const engine::NavObstacle* obstacle : obstacles)
                ASSERT_FALSE((engine::Bounds{obstacle->Center, obstacle->Size}.Contains(
                    obstacle->GetTransform().PointToLocal(place + Vector3::Up))))
                    << residents[i]->Name() << " stands in " << obstacle->Owner().Path();
        }
    }
    // Residents who never moved would pass every check above.
    EXPECT_THAT(ways, testing::Each(testing::Gt(10)));
}

TEST_F(LivingAtHomeTest, ACtrlClickSendsThePlayerThere) {
    StartBefore("h1-living/sofa");
    People().DisableIdleWalking();
    const Vector3 spot{12.5f, 0, 7.5f};
    const auto clickAndArrive = [&] {
        Fingers::Tap(Map().Camera()->WorldToScreen(spot).XY());
        return WaitUntil([&] { return Distance(People().Player().GetTransform().Position(), spot) < 0.5f; }, 8);
    };
    // An ordinary click must not send her there, so this waits out the full eight seconds before
    // the same click is tried with the key held down.
    EXPECT_FALSE(clickAndArrive());
    engine::DeviceInput::PressKey(engine::Key::LeftCtrl, true);
    EXPECT_TRUE(clickAndArrive());
}

TEST_F(LivingAtHomeTest, ThingsCanBeMovedAtHome) {
    StartBefore("h1-living/lamp");
    People().DisableIdleWalking();
    const game::GridShelf& floor = *Fingers::Find("Living/floor")->Get<game::GridShelf>();
    game::Stuff& mug =
        *engine::Clone(*engine::Resources::Load<engine::SceneObject>("items/Mug"), &Map().Owner()).Get<game::Stuff>();
    mug.GetTransform().SetPosition({4, 0.1f, 3});
    Fingers::Wait(0.1f);
    // The mug has to belong to a shelf before it can be dragged from one place to another; here
    // that is the floor of the living room.
    ASSERT_TRUE(mug.SnapToClosestPossibleShelfAndKeepRotation(true));
    Map().SnapTo(&mug, false);
    Fingers::Wait(0.5f);

    const engine::Camera& camera = *Map().Camera();
    const engine::Bounds before = mug.GetVisibleBounds();
    // It floats above the finger.
    const engine::Vector3 freeSpot = before.Center + engine::Vector3{1.5f, 0, 0};
    // The finger has to aim lower by the height at which the mug floats, measured on the screen.
    // With an offset of 100 and a camera whose up vector has a y of 0.8, that is 80.
    const float lift = game::GameSettings::Instance().FingerStuffOffset * camera.GetTransform().Up().y;
    const engine::Vector2 finger = camera.WorldToScreen(freeSpot).XY() - engine::Vector2{0, lift};
    Fingers::Drag(camera.WorldToScreen(before.Center).XY(), finger);
    Fingers::Wait(0.5f);
    Picture("life/mug moved");
    EXPECT_EQ(mug.GetTransform().Parent(), &floor.GetTransform());
    // The mug must rest on the floor again and neither hover at the height of the drag nor sink
    // in.
    EXPECT_NEAR(mug.GetVisibleBounds().Min().y, before.Min().y, 0.05f);
    EXPECT_LT(Distance(mug.GetVisibleBounds().Center, freeSpot), 0.3f);

    // A thing moved in the home must not keep the next level from starting.
    Fingers::Tap(*Fingers::Find("Home/Play"));
    EXPECT_TRUE(Fingers::WaitUntil([] { return game::GameManager::Instance()->IsLevelRunning(); }));
}

TEST_F(LivingAtHomeTest, ADoubleTapZoomsInAndOutAndACharacterCanBeTapped) {
    StartBefore("");
    const auto zoomAfterDoubleTap = [] {
        for (int tap = 0; tap < 2; ++tap)
            Fingers::Tap({engine::Screen::Width() * 0.5f, engine::Screen::Height() * 0.7f});
        Wait(1.5f);
        return Map().Zoom();
    };
    Map().ZoomTo(0, false);
    // Read back from the map, so that the second double tap can be compared with the exact value
    // it must return to.
    const float farthest = Map().Zoom();
    EXPECT_GT(zoomAfterDoubleTap(), farthest);
    EXPECT_FLOAT_EQ(zoomAfterDoubleTap(), farthest);

    // Stands at z = -20, outside the rooms, where no resident or furniture can catch the tap. The
    // collider is what the tap hits.
    engine::SceneObject& guest = engine::MakeDescribed(
        R"({"at": [20, 1, -20], "layer": "Box", "BoxCollider": {"Size": [2, 2, 2]}, "ClickableCharacter": {}})");
    int clicks = 0;
    guest.Get<ClickableCharacter>()->Clicked.Add([&clicks] { ++clicks; });
    Map().SnapTo(guest.GetTransform().Position(), false);
    Fingers::Tap(Map().Camera()->WorldToScreen(guest.GetTransform().Position()).XY());
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace home
