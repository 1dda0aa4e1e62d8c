/*
 * Plays the practice room mostly through touches at screen points and checks where its items end
 * up. World points are turned into finger positions by way of the main camera, an item is dragged
 * there, and the checks look at its parent, its view state and its position. Tidy brings most
 * tests about saving to a known full room, after which Resume has to bring the same room back from
 * the record. Nearly every touch is followed by a wait, since lifting, gliding and snapping take
 * some frames.
 */
#include "engine/audio/Sounds.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/room/Door.h"
#include "game/level/stages/room/Room.h"
#include "play/stages/LevelPlayTest.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <random>
#include <set>
#include <tuple>

namespace game {
namespace {

using engine::Fingers;
using engine::Vector2;
using engine::Vector3;

/// Tidies the practice room as a player does.
class PracticeRoomTest : public LevelPlayTest {
protected:
    void SetUp() override {
        StartLevel("PracticeRoom");
        Settle();
    }

    /// Shows the whole room, and lets the stage mark everything on the floor, which it does one item at a time.
    static void Settle() {
        // Points outside the view couldn't be touched, so this also has to follow a Resume before
        // items are touched again.
        Level::Current()->RoomCamera()->ZoomToFitRoomBounds(0);
        // Ten times five steps of 0.2 seconds make ten seconds of game time.
        for (int second = 0; second < 10; ++second) engine::Engine::Steps(5, 0.2f);
    }

    // Nothing is checked here: the name has to exist and belong to a Stuff. For an item that may
    // be gone, ask Fingers::Find, as the basket test does.
    static Stuff& Item(std::string_view name) { return *Fingers::Find(name)->Get<Stuff>(); }
    /// Where the finger has to be for the bottom of what floats above it to come to a point of the world.
    static Vector2 FingerFor(const Stuff& stuff, const Vector3& point) {
        const engine::Camera& camera = *engine::Camera::Main();
        // Half the height above the point is where the item's centre is when its bottom touches
        // the point. On the screen the item floats above the finger, so the finger goes lower by
        // that many pixels: for a centre at y 1000 and an offset of 150, it goes to y 850.
        const Vector3 middle = point + Vector3::Up * stuff.GetVisibleBounds().Extents().y;
        return camera.WorldToScreen(middle).XY() - Vector2{0, GameSettings::Instance().FingerStuffOffset};
    }
    /// Carries an item until its bottom would come to that point, and lets go.
    static void Put(Stuff& stuff, const Vector3& point) {
        const Vector2 from = engine::Camera::Main()->WorldToScreen(stuff.GetVisibleBounds().Center).XY();
        Fingers::Drag(from, FingerFor(stuff, point));
        // The item needs this time to reach its place, so callers can check it at once.
        Fingers::Wait(0.5f);
    }
    /// Where one would put something on a place, a shelf's middle for instance.
    static Vector3 MiddleOf(const engine::SceneObject& place) {
        // The order decides for an object that has both: its grid counts before its looks. An item
        // without a grid, such as the blue mug under the red one, gives the centre of its visible
        // bounds.
        if (const auto* shelf = place.Get<GridShelf>()) return shelf->Grid()->GetCenterPosition();
        if (const auto* stuff = place.Get<Stuff>()) return stuff->GetVisibleBounds().Center;
        return place.GetTransform().Position();
    }
    // Only the direct parent counts. A pencil in the cup on board 2 stands on "pen cup", not on
    // "board 2".
    static bool StandsOn(const Stuff& stuff, std::string_view place) {
        return stuff.IsSnapped() && stuff.GetTransform().Parent() == &Fingers::Find(place)->GetTransform();
    }
    // The object needs a Collider, whose centre is tapped. The wait gives a drawer time to slide.
    static void TapOn(const engine::SceneObject& object) {
        Fingers::Tap(engine::Camera::Main()->WorldToScreen(object.Get<engine::Collider>()->Bounds().Center).XY());
        Fingers::Wait(0.5f);
    }

    // One step of Tidy, with besideMiddle in world units from the middle of the place. The order
    // of the list below matters: the blue mug has to be on the table before the red mug can be put
    // on it.
    struct Move {
        std::string item, place;
        Vector3 besideMiddle;
    };
    /// Something for every kind of place.
    const std::vector<Move> moves{{"blue mug", "Table/top", {0, 0, -1}},
                                  {"red mug", "blue mug", {}},
                                  {"blue book", "board 3", {-0.9f, 0, 0}},
                                  {"green book", "Drawer/inside", {}},
                                  {"plate 1", "Plate rack", {}},
                                  {"plate 2", "Plate rack", {}},
                                  {"plate 3", "Plate rack", {}},
                                  {"pink shirt", "Clothes rail/rail", {-0.9f, 0, 0}},
                                  {"hat", "Peg/hook", {}},
                                  {"picture", "LivingRoom/wall", {}},
                                  {"ball", "Toy box/inside", {}},
                                  {"photo", "board 4", {}},
                                  {"lamp", "LivingRoom/floor", {0.9f, 0, 2.8f}}};
    // The drawer is opened first, or the green book couldn't be put inside. The lamp ends on the
    // floor, where it counts as wrong, so a tidied room still holds one misplaced item.
    void Tidy() {
        TapOn(*Fingers::Find("Table/Drawer"));
        for (const auto& [item, place, beside] : moves) {
            Put(Item(item), MiddleOf(*Fingers::Find(place)) + beside);
            EXPECT_TRUE(StandsOn(Item(item), place)) << item;
        }
        // Lets everything come to rest before callers compare positions. The ball has to have
        // dropped into its box by then.
        Fingers::Wait(1);
    }
};

TEST_F(PracticeRoomTest, TheMoveHintPointsAtItsItem) {
    GameHudManager::Instance()->ShowMoveHint(Item("teddy"));
    Fingers::Wait(0.1f);
    const engine::SceneObject* hand = Fingers::Find("MoveHint/Hand");
    ASSERT_TRUE(hand);
    Fingers::Picture("practice/0 move hint");

    // The touch starts just under the hand and not at the teddy's own position, so the teddy is
    // lifted only if the hand really points at it.
    const Vector2 below = Fingers::PlaceOf(*hand) - Vector2{0, 70};
    engine::DeviceInput::BeginTouch(0, below);
    Fingers::Wait(0.1f);
    EXPECT_TRUE(Item("teddy").IsDragged());
    engine::DeviceInput::EndTouch(0, below);
}

TEST_F(PracticeRoomTest, EverythingHasAPlace) {
    Fingers::Picture("practice/1 untidy");
    Tidy();
    // Tidy has only checked the ball's parent. The height tells whether it lies low in the box.
    EXPECT_LT(Item("ball").GetVisibleBounds().Min().y, 0.6f) << "it has fallen in";
    Fingers::Picture("practice/2 tidied");
}

TEST_F(PracticeRoomTest, EverythingStandsWhereItWasLeft) {
    Tidy();
    // Holds plain values and no pointers, so it can still be compared after Resume, when the items
    // are looked up again by name.
    struct Stand {
        Vector3 position;
        engine::Quaternion rotation;
        bool isWrong;
    };
    // Items are told apart by name, so two with the same name would share one entry.
    std::map<std::string, Stand> left;
    for (const Stuff* stuff : Level::Current()->Owner().AllBelow<Stuff>())
        left[stuff->Name()] = {stuff->GetTransform().Position(), stuff->GetTransform().Rotation(),
                               stuff->ShownAsInvalid()};
    // Makes sure that at least one item is marked as wrong, so that the comparison after Resume
    // covers this case too.
    EXPECT_TRUE(left["lamp"].isWrong);
    Resume();
    Settle();
    Fingers::Picture("practice/7 back again");

    for (const auto& [name, stand] : left) {
        const Stuff& stuff = Item(name);
        // What lies loose is only written down when it has moved a little.
        EXPECT_LT(Distance(stuff.GetTransform().Position(), stand.position), stuff.AllowPhysics ? 0.3f : 1e-3f) << name;
        // Loose items may roll, so their rotation isn't compared.
        if (!stuff.AllowPhysics) EXPECT_LT(Angle(stuff.GetTransform().Rotation(), stand.rotation), 0.5f) << name;
        EXPECT_EQ(stuff.ShownAsInvalid(), stand.isWrong) << name;
    }
    // An item that is lifted and let go without moving has to return to where it was. Each is
    // compared with its place before Resume, so a shift caused by lifting an earlier item shows up
    // too.
    for (const Move& move : moves) {
        if (move.item == "plate 2" || move.item == "plate 3") continue;  // they stand behind the first
        Stuff& stuff = Item(move.item);
        const Vector2 finger = engine::Camera::Main()->WorldToScreen(stuff.GetVisibleBounds().Center).XY();
        engine::DeviceInput::BeginTouch(0, finger);
        Fingers::Wait(0.1f);
        EXPECT_TRUE(stuff.IsDragged()) << move.item;
        engine::DeviceInput::EndTouch(0, finger);
        Fingers::Wait(0.4f);
        EXPECT_LT(Distance(stuff.GetTransform().Position(), left[move.item].position),
                  stuff.AllowPhysics ? 0.3f : 1e-3f)
            << move.item;
    }
}

TEST_F(PracticeRoomTest, ACircleOfItemsCostsOnlyThoseItemsButALostShelfCostsTheRecord) {
    Tidy();
    // Gives the record's own entry and not a copy, so a change here is what the next Resume reads.
    // An item without an entry makes `at` throw.
    const auto entry = [](const char* item) -> StuffData& { return Record().Stuff.at(Item(item).ID()); };
    entry("plate 1").rotationIndex = 50;
    // Each mug now names the other as its parent, so neither can be placed first.
    entry("blue mug").parentID = Item("red mug").ID();  // which stands on the blue one
    Resume();
    EXPECT_TRUE(StandsOn(Item("plate 1"), "Plate rack"));
    EXPECT_TRUE(StandsOn(Item("hat"), "Peg/hook"));
    // Only the two mugs lose their places. The hat and the plate checked above keep theirs.
    for (const char* mug : {"blue mug", "red mug"}) EXPECT_TRUE(StandsOn(Item(mug), "LivingRoom/floor")) << mug;

    // A parent that can't be found is treated differently from a circle: the hat, whose entry
    // wasn't touched, ends on the floor as well.
    entry("blue book").parentID = "a shelf that is gone";
    Resume();
    EXPECT_TRUE(StandsOn(Item("hat"), "LivingRoom/floor"));
}

TEST_F(PracticeRoomTest, AClosedDrawerKeepsWhatIsInIt) {
    const engine::SceneObject& drawer = *Fingers::Find("Table/Drawer");
    Stuff& book = Item("green book");
    TapOn(drawer);
    ASSERT_TRUE(drawer.Get<Door>()->IsOpen());
    Put(book, MiddleOf(*Fingers::Find("Drawer/inside")));
    ASSERT_TRUE(StandsOn(book, "Drawer/inside"));
    Fingers::Picture("practice/8 drawer");
    // The position is relative to the drawer's inside, so it stays the same while the drawer
    // slides and changes only if the book moves within it.
    const Vector3 inside = book.GetTransform().LocalPosition();
    TapOn(drawer);
    EXPECT_FALSE(drawer.Get<Door>()->IsOpen());
    EXPECT_FALSE(book.CanBeDraggedNow());
    EXPECT_EQ(book.GetTransform().LocalPosition(), inside);
}

TEST_F(PracticeRoomTest, TheFingerShowsWhereAnItemWouldGo) {
    Stuff& teapot = Item("teapot");
    const Vector2 from = engine::Camera::Main()->WorldToScreen(teapot.GetVisibleBounds().Center).XY();
    engine::DeviceInput::BeginTouch(0, from);
    Fingers::Wait(0.3f);
    Fingers::Picture("practice/3 lifted");
    // Goes from the first touch to the target in ten short steps, as a finger does: the fifth step
    // is halfway. It begins at `from` each time, so it suits only the first movement of this
    // touch.
    const auto moveTo = [&](Vector2 finger) {
        for (int i = 1; i <= 10; ++i) {
            engine::DeviceInput::MoveTouch(0, Lerp(from, finger, static_cast<float>(i) / 10));
            Fingers::Wait(0.02f);
        }
        Fingers::Wait(0.2f);
    };
    const Vector2 overShelf = FingerFor(teapot, MiddleOf(*Fingers::Find("board 1")));
    moveTo(overShelf);
    Fingers::Picture("practice/4 over a shelf");
    EXPECT_EQ(teapot.CurrentView().CurrentViewState(), StuffView::ViewState::Normal);
    // The finger jumps here in one step and passes no other shelf, so board 1 remains the last
    // place found.
    const Vector2 nowhere{900, 1600};
    engine::DeviceInput::MoveTouch(0, nowhere);
    Fingers::Wait(0.2f);
    Fingers::Picture("practice/5 over nothing");
    EXPECT_EQ(teapot.CurrentView().CurrentViewState(), StuffView::ViewState::NoSnap);
    // Letting go over nothing doesn't drop the teapot there.
    engine::DeviceInput::EndTouch(0, nowhere);
    Fingers::Wait(0.5f);
    EXPECT_TRUE(StandsOn(teapot, "board 1")) << "back to the last place it had found";
}

TEST_F(PracticeRoomTest, AnItemNeverStraysFromTheFinger) {
    const engine::Camera& camera = *engine::Camera::Main();
    const float pixelsAbove = GameSettings::Instance().FingerStuffOffset;
    // An orthographic camera shows twice its OrthographicSize over the height of the screen. With
    // size 5 and 1920 pixels, 96 pixels are 96 * 10 / 1920 = 0.5 units.
    const Vector3 offset = Vector3::Up * (pixelsAbove * 2 * camera.OrthographicSize / engine::Screen::Height());
    for (Stuff* stuff : Level::Current()->Owner().AllBelow<Stuff>()) {
        int placesFound = 0;
        float farthest = 0;
        // The drag is driven directly, without touches or waits, so that hundreds of positions can
        // be tried for each item.
        stuff->StartDrag({540, 960}, offset, camera);
        for (float y = 350; y < 1250; y += 60) {
            for (float x = 100; x < 1000; x += 20) {
                stuff->DragUpdate({x, y}, offset, camera);
                // Positions without a place are skipped, since there is no snap to measure.
                if (stuff->CurrentView().CurrentViewState() == StuffView::ViewState::NoSnap) continue;
                ++placesFound;
                // Where the item would float if nothing held it: the finger's point in the world,
                // raised by the offset and projected back. The distance is therefore in pixels.
                const Vector2 wanted = camera.WorldToScreen(camera.ScreenToWorld({x, y}, 0) + offset).XY();
                const Vector2 shown = camera.WorldToScreen(stuff->CurrentSnap()->snapPosition).XY();
                farthest = std::max(farthest, Distance(shown, wanted));
            }
        }
        // The loops try 15 rows of 45 points, 675 in all, so an item has to find a place at more
        // than about one point in nine. Without this, an item that never snapped would pass the
        // distance check.
        EXPECT_GT(placesFound, 80) << stuff->Name();
        EXPECT_LT(farthest, 90) << stuff->Name() << ": as wide as a finger";
        // The drag has to end before the next item's begins.
        stuff->StopDrag();
        Fingers::Wait(0.3f);
    }
}

TEST_F(PracticeRoomTest, BooksLeanOnEachOther) {
    Put(Item("red mug"), MiddleOf(*Fingers::Find("Table/top")) + Vector3{0, 0, -1});  // it hides the books
    const Vector3 middle = MiddleOf(*Fingers::Find("board 2"));
    // `leans` is what holds right after that book is put down, so the order counts: the blue book
    // is checked before the red one joins it. The green one goes 1.8 units away from the red.
    const struct {
        const char* book;
        float besideMiddle;
        bool leans;
    } moves[] = {{"blue book", -1.6f, true}, {"red book", -1.3f, true}, {"green book", 0.5f, false}};
    for (const auto& [book, besideMiddle, leans] : moves) {
        Put(Item(book), middle + Vector3::Right * besideMiddle);
        EXPECT_TRUE(StandsOn(Item(book), "board 2")) << book;
        EXPECT_EQ(Item(book).IsSideOriented(), leans) << book;
    }
    Fingers::Picture("practice/13 books");
}

TEST_F(PracticeRoomTest, FingersMoveTheView) {
    const engine::Camera& camera = *engine::Camera::Main();
    // A reference, like `camera`, so it follows the view through the whole test. Positions to
    // compare with later are copied instead.
    const engine::Transform& eye = camera.GetTransform();
    const Vector2 middle{540, 960};
    const Vector2 free{200, 1700};  // there is only floor
    // The fingers spread from 200 to 900 pixels apart, which asks for a closer view than the
    // smallest size allows.
    Fingers::Pinch(middle, 200, 900);
    EXPECT_LT(camera.OrthographicSize, RoomCamera::DefaultMinOrtoSize) << "it gives a little";
    Fingers::Wait(1);
    EXPECT_EQ(camera.OrthographicSize, RoomCamera::DefaultMinOrtoSize) << "and springs back";

    // What was under the finger stays under it.
    const Vector3 grabbed = camera.ScreenToWorld(free, 0);
    const Vector2 to = free + Vector2{150, 0};
    Fingers::Drag(free, to);
    // The world point first touched has to be within two pixels of where the finger ended.
    EXPECT_LT(Distance(camera.WorldToScreen(grabbed).XY(), to), 2);
    Fingers::Picture("practice/9 near");

    // At the edge of the screen an item takes the view with it, as far as the room goes.
    const Stuff& mug = Item("red mug");
    const Vector2 start = camera.WorldToScreen(mug.GetVisibleBounds().Center).XY();
    const Vector3 before = eye.Position();
    engine::DeviceInput::BeginTouch(0, start);
    Fingers::Wait(0.1f);
    // Close to the right edge of a screen 1080 pixels wide. The finger then rests there, and the
    // view has to go on moving by itself.
    engine::DeviceInput::MoveTouch(0, {1000, start.y});
    Fingers::Wait(2);
    ASSERT_TRUE(mug.IsDragged());
    EXPECT_GT(Dot(eye.Position() - before, eye.Right()), 1);
    // After two seconds the view should have reached the end of the room. If it still moved, the
    // next half second would show it.
    const Vector3 limit = eye.Position();
    Fingers::Wait(0.5f);
    EXPECT_EQ(eye.Position(), limit);
    engine::DeviceInput::EndTouch(0, {1000, start.y});
    Fingers::Wait(0.5f);

    // Two taps show the whole room.
    Fingers::Tap(free);
    // No wait stands between the taps, as they have to count as one double tap.
    Fingers::Tap(free);
    Fingers::Wait(0.5f);
    const engine::Bounds& room = Level::Current()->ActiveRoom()->Bounds();
    // Four of the room's eight corners, from both ends of each axis, have to lie on the screen of
    // 1080 by 1920 pixels, with one pixel to spare.
    for (const Vector3& corner : {room.Min(), room.Max(), Vector3{room.Min().x, room.Min().y, room.Max().z},
                                  Vector3{room.Max().x, room.Max().y, room.Min().z}}) {
        const Vector2 seen = camera.WorldToScreen(corner).XY();
        EXPECT_TRUE(seen.x > -1 && seen.x < 1081 && seen.y > -1 && seen.y < 1921) << corner.ToString();
    }
    Fingers::Picture("practice/10 whole room");
}

TEST_F(PracticeRoomTest, WrongPlacesShowAndHintsHelp) {
    Stuff& lamp = Item("lamp");
    // Throws away what has sounded so far, so that the next list begins with lifting the lamp.
    engine::Sounds::TakePlayed();
    Put(lamp, {0.9f, 0.02f, 2.8f});
    const auto played = engine::Sounds::TakePlayed();
    // This has to be an ASSERT, because the checks below index from the end. With exactly three
    // sounds they look at 0, 1 and 2.
    ASSERT_GE(played.size(), 3u);
    EXPECT_EQ(played.front().Clip, "PickUp");
    EXPECT_TRUE(played[played.size() - 2].Clip.starts_with("PutDown"));
    EXPECT_EQ(played.back().Clip, "Error") << "its vibration would be cut off by the other one";
    EXPECT_TRUE(lamp.ShownAsInvalid()) << "a lamp doesn't belong on the floor";
    GameHudManager::Instance()->ShowInvalidStuffBadge(lamp);
    Fingers::Tap(*Fingers::Find("Level/Hint"));
    Fingers::Wait(0.2f);
    EXPECT_TRUE(Fingers::Find("StuffHint"));
    Fingers::Picture("practice/6 wrong, with a hint");
    // Touches a free spot, to show that any touch takes the badge away, not only one on the lamp.
    Fingers::Tap({540, 1700});
    EXPECT_FALSE(Fingers::Find("InvalidStuffBadge")) << "it goes with the next touch";

    // The right place has to clear the mark, the badge and the hint together.
    Put(lamp, MiddleOf(*Fingers::Find("Table/top")));
    EXPECT_FALSE(lamp.ShownAsInvalid());
    EXPECT_FALSE(Fingers::Find("InvalidStuffBadge"));
    EXPECT_FALSE(Fingers::Find("StuffHint"));
}

TEST_F(PracticeRoomTest, TestersLetTheLineSortItself) {
    LevelPlayer::TapButton("Level/Complete");
    ASSERT_TRUE(Fingers::WaitUntil([] { return StageName() == "sorting"; }));
    // The key is held over a few frames, so that the game can notice it before it is released.
    engine::DeviceInput::PressKey(engine::Key::Space, true);
    Fingers::Wait(0.1f);
    engine::DeviceInput::PressKey(engine::Key::Space, false);
    Fingers::Wait(1);
    for (const char* name : {"honey", "candle", "cactus", "jam"}) {
        Stuff& stuff = Item(name);
        EXPECT_TRUE(stuff.IsOnValidPlace()) << name;
        // A valid place isn't enough: the item also has to have arrived at its resting position
        // and stopped.
        EXPECT_LT(Distance(stuff.GetTransform().Position(), stuff.GetRestingPosition()), 0.01f) << name << " glided on";
    }
    EXPECT_TRUE(Fingers::Find("Level/Complete"));
    Fingers::Picture("practice/11 tidied by itself");

    // A cat watches from the bookcase.
    engine::Camera& camera = *engine::Camera::Main();
    camera.OrthographicSize = 2.5f;
    // Five units back along the view direction puts the cat in the middle of the picture. With
    // this camera the distance doesn't change its size, which OrthographicSize alone sets.
    camera.GetTransform().SetPosition(Fingers::Find("Cat")->GetTransform().Position() -
                                      camera.GetTransform().Forward() * 5);
    Fingers::Picture("practice/12 cat");
}

TEST_F(PracticeRoomTest, ASecondFingerEndsOnlyADragThatHasJustBegun) {
    const Stuff& mug = Item("red mug");
    const Vector2 finger = engine::Camera::Main()->WorldToScreen(mug.GetVisibleBounds().Center).XY();
    // The limit lies somewhere between the two times: a second finger after 0.3 seconds ends the
    // drag, one after 0.7 seconds no longer does.
    for (const auto& [after, goesOn] : {std::pair(0.3f, false), std::pair(0.7f, true)}) {
        engine::DeviceInput::BeginTouch(0, finger);
        Fingers::Wait(after);
        ASSERT_TRUE(mug.IsDragged());
        engine::DeviceInput::BeginTouch(1, {200, 300});
        Fingers::Wait(0.1f);
        EXPECT_EQ(mug.IsDragged(), goesOn) << after;
        engine::DeviceInput::EndTouch(1, {200, 300});
        engine::DeviceInput::EndTouch(0, finger);
        // The mug has to be back before the next pass, since `finger` was worked out only once.
        Fingers::Wait(0.5f);
    }
}

TEST_F(PracticeRoomTest, TheTableHasAPlaceForTheTeapotAndNoneInsideTheRack) {
    const Vector3 table = MiddleOf(*Fingers::Find("Table/top"));
    Stuff& teapot = Item("teapot");
    // Both spots are on the table but off the mat. The teapot snaps there and is shown as Invalid,
    // which differs from NoSnap, where no place is found at all.
    for (const float besideMat : {-0.8f, -1.3f}) {
        Put(teapot, table + Vector3{0, 0, besideMat});
        EXPECT_TRUE(StandsOn(teapot, "Table/top"));
        EXPECT_EQ(teapot.CurrentView().CurrentViewState(), StuffView::ViewState::Invalid) << besideMat;
    }
    Fingers::Picture("practice/11 beside the mat");
    Put(teapot, Fingers::Find("top/mat")->GetTransform().Position());
    EXPECT_FALSE(teapot.ShownAsInvalid());

    Stuff& mug = Item("blue mug");
    const engine::Bounds rack = Fingers::Find("Plate rack")->Get<engine::Renderer>()->Bounds();
    // Aims at the middle of the rack's bottom, where the mug would stand among the plates. It has
    // to end on the table outside the rack's bounds instead.
    Put(mug, {rack.Center.x, rack.Min().y, rack.Center.z});
    EXPECT_TRUE(StandsOn(mug, "Table/top"));
    EXPECT_FALSE(rack.Contains(mug.GetTransform().Position())) << "beside it";
    Fingers::Picture("practice/12 on the mat");
}

TEST_F(PracticeRoomTest, AFullRackSparkles) {
    const auto& sparkle = *Fingers::Find("Plate rack/sparkle")->Get<engine::ParticleSystem>();
    for (const char* plate : {"plate 1", "plate 2", "plate 3"}) {
        // Checked before every plate, so with none, one and two in the rack. Only the third may
        // start the sparkle.
        EXPECT_FALSE(sparkle.IsPlaying());
        Put(Item(plate), MiddleOf(*Fingers::Find("Plate rack")));
    }
    EXPECT_TRUE(sparkle.IsPlaying());
    Fingers::Picture("practice/17 full rack");
}

TEST_F(PracticeRoomTest, TheCupCarriesItsPencils) {
    Stuff& cup = Item("pen cup");
    Put(cup, MiddleOf(*Fingers::Find("Table/top")) + Vector3{0.5f, 0, -1.2f});
    Put(Item("red pencil"), cup.GetVisibleBounds().Center);
    EXPECT_TRUE(StandsOn(Item("red pencil"), "pen cup"));
    Fingers::Picture("practice/13 pen cup");
    // The pencil is dragged out of the cup's middle, yet the cup comes along and the pencil stays
    // its child.
    Put(Item("red pencil"), MiddleOf(*Fingers::Find("board 2")));
    EXPECT_TRUE(StandsOn(cup, "board 2")) << "who takes a pencil takes the cup";
    EXPECT_TRUE(StandsOn(Item("red pencil"), "pen cup"));
    // The cup's bounds are read anew here, as it now stands on the shelf.
    Put(Item("blue pencil"), cup.GetVisibleBounds().Center);
    EXPECT_TRUE(StandsOn(Item("blue pencil"), "pen cup")) << "on the shelf, too";
    Fingers::Picture("practice/14 pen cup on a shelf");
}

TEST_F(PracticeRoomTest, TheBasketSwallowsWaste) {
    const engine::SceneObject& basket = *Fingers::Find("Waste basket");
    const Vector3 mouth = basket.GetTransform().Position() + Vector3::Up;
    // Only waste is swallowed. The pencil has to survive being dropped at the same point.
    Put(Item("blue pencil"), mouth);
    EXPECT_TRUE(Fingers::Find("blue pencil")) << "it belongs elsewhere";
    // Both references are good only until the items are thrown away. After that the test asks by
    // name.
    Stuff &paper = Item("paper ball"), &core = Item("apple core");
    Put(paper, MiddleOf(*Fingers::Find("Table/top")) + Vector3{0, 0, -1.3f});
    EXPECT_TRUE(paper.ShownAsInvalid());
    Fingers::Tap(*Fingers::Find("Level/Hint"));
    Fingers::Wait(0.5f);
    ASSERT_TRUE(Fingers::Find("StuffHint"));
    EXPECT_TRUE(paper.HintIsShownRightNow);
    Fingers::Picture("practice/18 waste has a place, too");

    // Done by hand instead of with Put, so that a picture can be taken while the core is still
    // held over the basket.
    const Vector2 from = engine::Camera::Main()->WorldToScreen(core.GetVisibleBounds().Center).XY();
    engine::DeviceInput::BeginTouch(0, from);
    Fingers::Wait(0.2f);
    engine::DeviceInput::MoveTouch(0, FingerFor(core, mouth));
    Fingers::Wait(0.2f);
    Fingers::Picture("practice/15 over the basket");
    engine::DeviceInput::EndTouch(0, FingerFor(core, mouth));
    Fingers::Wait(0.5f);
    EXPECT_FALSE(Fingers::Find("InvalidStuffBadge")) << "that is where it belongs";
    Put(paper, mouth);
    for (const char* waste : {"paper ball", "apple core"}) EXPECT_FALSE(Fingers::Find(waste)) << waste;
    Fingers::Picture("practice/16 thrown away");
    // The record has to remember what was thrown away, or the waste would be back in the room.
    Resume();
    for (const char* waste : {"paper ball", "apple core"}) EXPECT_FALSE(Fingers::Find(waste)) << waste;
}

TEST_F(PracticeRoomTest, HoweverOneTidiesEverythingHasItsOwnCells) {
    // A fixed seed gives the same moves in every run. The remainders below keep it so with every
    // standard library, which the library's distributions wouldn't promise.
    std::mt19937 dice(7);
    for (int move = 0; move < 80; ++move) {
        // Fetched again for every move, because an item may have gone into the basket in the
        // meantime.
        const std::vector<Stuff*> items = Level::Current()->Owner().AllBelow<Stuff>();
        const Vector3 middle = items[dice() % items.size()]->GetVisibleBounds().Center;
        // Gives x from 80 to 999 and y from 350 to 1449.
        const Vector2 anywhere{static_cast<float>(80 + dice() % 920), static_cast<float>(350 + dice() % 1100)};
        Fingers::Drag(engine::Camera::Main()->WorldToScreen(middle).XY(), anywhere, 0.15f);
        Fingers::Wait(0.5f);

        // Built anew after each move. A cell is known by its shelf and its two indices, so equal
        // indices on different shelves don't clash.
        std::set<std::tuple<const engine::Transform*, int, int>> taken;
        for (const Stuff* stuff : Level::Current()->Owner().AllBelow<Stuff>()) {
            const engine::Transform* place = stuff->GetTransform().Parent();
            // Items that lie loose or stand on something without a grid take no cells and are
            // skipped.
            const auto* shelf = stuff->IsSnapped() ? place->Get<GridShelf>() : nullptr;
            if (!shelf) continue;
            const auto [bl, tr] = stuff->CurrentSnap()->cellsArea;
            // Both corners belong to the area: from (2, 0) to (3, 1) there are four cells. Each
            // may be claimed by one item only, and the shelf's own grid has to call it taken too.
            for (int wi = bl.wi; wi <= tr.wi; ++wi)
                for (int hi = bl.hi; hi <= tr.hi; ++hi)
                    EXPECT_TRUE(taken.emplace(place, wi, hi).second && !shelf->Grid()->CellIsFree({wi, hi}))
                        << stuff->Name() << " after move " << move;
        }
    }
    Fingers::Picture("practice/19 eighty moves later");
}

}  // namespace
}  // namespace game
