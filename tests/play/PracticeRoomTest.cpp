#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Transform.h"
#include "game/core/GameSettings.h"
#include "game/level/items/GridShelf.h"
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
    static void Put(Stuff& stuff, const GridShelf& shelf, const Vector3& offset = {}) {
        const Vector2 from = engine::Camera::Main()->WorldToScreen(stuff.GetVisibleBounds().Center).XY();
        Fingers::Drag(from, FingerFor(stuff, shelf.Grid()->GetCenterPosition() + offset));
        Fingers::Wait(0.4f);
    }

    std::vector<std::string> complaints;
};

TEST_F(PracticeRoomTest, ItemsFindTheirPlaces) {
    Fingers::Picture("practice/1 untidy");
    Stuff& mug = Item("red mug");
    const GridShelf& board = *Fingers::Find("Bookcase/board 2")->Get<GridShelf>();
    Put(mug, board);
    Fingers::Picture("practice/2 mug on the board");
    ASSERT_TRUE(mug.IsSnapped());
    EXPECT_EQ(mug.GetTransform().Parent(), &board.GetTransform());
}

}  // namespace
}  // namespace game
