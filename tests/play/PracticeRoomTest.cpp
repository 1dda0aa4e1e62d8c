#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Transform.h"
#include "game/core/GameSettings.h"
#include "game/level/items/ContainerShelf.h"
#include "game/level/items/GridShelf.h"
#include "game/level/items/HangingShelves.h"
#include "game/level/items/OpenShelves.h"
#include "game/level/items/Stuff.h"
#include "game/level/stages/Level.h"
#include "play/Fingers.h"
#include "support/Waiting.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::Fingers;
using engine::Vector2;
using engine::Vector3;

/// Tidies the practice room as a player does.
class PracticeRoomTest : public testing::Test {
protected:
    void SetUp() override {
        engine::StartOptions options;
        options.Display = engine::Display::OffScreen;
        engine::Engine::Start(options);
        engine::Drawing::DrawOnDemand();
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            if (level != engine::LogLevel::Info) complaints.emplace_back(text);
        });
        auto load = engine::Content::LoadScene("PracticeRoom");
        ASSERT_TRUE(engine::StepUntil([&] { return load.IsDone(); }));
        Fingers::Wait(0.2f);
    }
    void TearDown() override {
        EXPECT_THAT(complaints, testing::IsEmpty());
        engine::Engine::Stop();
    }

    static Stuff& Item(std::string_view name) { return *Fingers::Find(name)->Get<Stuff>(); }
    /// Where the finger has to be for the bottom of what floats above it to come to a point of the world.
    static Vector2 FingerFor(const Stuff& stuff, const Vector3& point) {
        const engine::Camera& camera = *engine::Camera::Main();
        const Vector3 middle = point + Vector3::Up * stuff.GetVisibleBounds().Extents().y;
        return camera.WorldToScreen(middle).XY() - Vector2{0, GameSettings::Instance().FingerStuffOffset};
    }
    /// Carries an item until its bottom would come to that point, and lets go.
    static void Put(Stuff& stuff, const Vector3& point) {
        const Vector2 from = engine::Camera::Main()->WorldToScreen(stuff.GetVisibleBounds().Center).XY();
        Fingers::Drag(from, FingerFor(stuff, point));
        Fingers::Wait(0.5f);
    }
    template <class Place>
    static Place& Find(std::string_view name) {
        return *Fingers::Find(name)->Get<Place>();
    }
    static bool StandsOn(const Stuff& stuff, const engine::Component& place) {
        return stuff.IsSnapped() && stuff.GetTransform().Parent() == &place.GetTransform();
    }

    std::vector<std::string> complaints;
};

TEST_F(PracticeRoomTest, EverythingHasAPlace) {
    Fingers::Picture("practice/1 untidy");
    const auto center = [](std::string_view shelf) { return Find<GridShelf>(shelf).Grid()->GetCenterPosition(); };
    const Vector3 side{0.9f, 0, 0};

    Stuff& mug = Item("red mug");
    Put(mug, center("Table/top"));
    EXPECT_TRUE(StandsOn(mug, Find<GridShelf>("Table/top")));
    Stuff& other = Item("blue mug");
    Put(other, mug.GetVisibleBounds().Center);
    EXPECT_TRUE(StandsOn(other, mug)) << "mugs stack";

    Stuff& book = Item("blue book");
    Put(book, center("board 3") - side);
    EXPECT_TRUE(StandsOn(book, Find<GridShelf>("board 3")));

    for (std::string plate : {"plate 1", "plate 2", "plate 3"}) {
        Put(Item(plate), Fingers::Find("Plate rack")->GetTransform().Position());
        EXPECT_TRUE(StandsOn(Item(plate), Find<ContainerShelf>("Plate rack"))) << plate;
    }
    Stuff& shirt = Item("pink shirt");
    Put(shirt, Fingers::Find("Clothes rail/rail")->GetTransform().Position() - side);
    EXPECT_TRUE(StandsOn(shirt, Find<LineShelf>("Clothes rail/rail")));
    Stuff& hat = Item("hat");
    Put(hat, Fingers::Find("Peg/hook")->GetTransform().Position());
    EXPECT_TRUE(StandsOn(hat, Find<PointShelf>("Peg/hook")));
    Stuff& picture = Item("picture");
    Put(picture, center("LivingRoom/wall"));
    EXPECT_TRUE(StandsOn(picture, Find<GridShelf>("LivingRoom/wall")));

    Stuff& ball = Item("ball");
    Put(ball, Fingers::Find("Toy box/inside")->GetTransform().Position());
    Fingers::Wait(1);
    EXPECT_TRUE(StandsOn(ball, Find<PhysicsContainerShelf>("Toy box/inside")));
    EXPECT_LT(ball.GetVisibleBounds().Min().y, 0.2f) << "it has fallen in";

    Stuff& jam = Item("jam");
    Put(jam, center("board 2"));
    EXPECT_TRUE(StandsOn(jam, Find<GridShelf>("board 2")));
    Fingers::Picture("practice/2 tidied");
}

TEST_F(PracticeRoomTest, TheFingerShowsWhereAnItemWouldGo) {
    Stuff& teapot = Item("teapot");
    const Vector2 from = engine::Camera::Main()->WorldToScreen(teapot.GetVisibleBounds().Center).XY();
    engine::DeviceInput::BeginTouch(0, from);
    Fingers::Wait(0.3f);
    Fingers::Picture("practice/3 lifted");
    const auto moveTo = [&](Vector2 finger) {
        for (int i = 1; i <= 10; ++i) {
            engine::DeviceInput::MoveTouch(0, Lerp(from, finger, static_cast<float>(i) / 10));
            Fingers::Wait(0.02f);
        }
        Fingers::Wait(0.2f);
    };
    const Vector2 overShelf = FingerFor(teapot, Find<GridShelf>("board 1").Grid()->GetCenterPosition());
    moveTo(overShelf);
    Fingers::Picture("practice/4 over a shelf");
    EXPECT_EQ(teapot.CurrentView().CurrentViewState(), StuffView::ViewState::Normal);
    const Vector2 nowhere{900, 1600};
    engine::DeviceInput::MoveTouch(0, nowhere);
    Fingers::Wait(0.2f);
    Fingers::Picture("practice/5 over nothing");
    EXPECT_EQ(teapot.CurrentView().CurrentViewState(), StuffView::ViewState::NoSnap);
    engine::DeviceInput::EndTouch(0, nowhere);
    Fingers::Wait(0.5f);
    EXPECT_TRUE(StandsOn(teapot, Find<GridShelf>("board 1"))) << "back to the last place it had found";
}

TEST_F(PracticeRoomTest, WrongPlacesShowAndHintsHelp) {
    Stuff& lamp = Item("lamp");
    Put(lamp, {0.9f, 0.02f, 2.8f});
    EXPECT_TRUE(lamp.ShownAsInvalid()) << "a lamp doesn't belong on the floor";
    Fingers::Wait(9);
    EXPECT_TRUE(Fingers::Find("StuffHint"));
    Fingers::Picture("practice/6 wrong, with a hint");
}

}  // namespace
}  // namespace game
