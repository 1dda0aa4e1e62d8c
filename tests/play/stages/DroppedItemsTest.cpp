#include "engine/assets/Resources.h"
#include "game/level/stages/room/Furniture.h"
#include "play/DrawnColliders.h"
#include "play/stages/LevelPlayTest.h"

#include <map>
#include <set>

namespace game {
namespace {

using engine::Vector2;
using engine::Vector3;

/// Drops small and long things all over a furnished room, and a picture all over its walls. What is drawn decides here
/// whether a place is good, while the game looks only at the furniture's colliders.
class DroppedItemsTest : public LevelPlayTest, public testing::WithParamInterface<std::string> {
protected:
    /// Starts the stage in which items are placed, with the furniture of that cell, 1 to 3, and without boxes.
    void EnterFurnishedRoom(int cell) {
        ASSERT_NO_FATAL_FAILURE(StartFurnishedLevel(GetParam(), cell));
        for (Box* box : Level::Current()->Owner().AllBelow<Box>(true)) {
            box->FreeShelfArea();
            box->Owner().SetActive(false);
        }
    }

    /// Drags the item over the whole screen, and lists the faulty places on surfaces under each fault.
    static std::map<std::string, std::vector<std::string>> FindFaults(const Room& room, const char* name) {
        const engine::Camera& camera = *engine::Camera::Main();
        Stuff& item = engine::Clone(*engine::Resources::Load<Stuff>(name), &room.Owner());
        std::map<std::string, std::vector<std::string>> faults;
        std::set<std::string> seen;
        const Vector2 screen = camera.PixelSize();
        const Vector2 nowhere = -screen;
        const float step = screen.x / 60;
        item.StartDrag({}, {}, camera);
        for (Vector2 at; at.y < screen.y; at.y += step) {
            for (at.x = 0; at.x < screen.x; at.x += step) {
                item.DragUpdate(nowhere, {}, camera);  // from one place to another it would glide
                item.DragUpdate(at, {}, camera);
                const bool isOnPlace = item.CurrentView().CurrentViewState() == StuffView::ViewState::Normal;
                const auto* shelf = isOnPlace ? item.CurrentSnap()->shelf->ShelfTransform().Get<GridShelf>() : nullptr;
                if (!shelf || shelf->IsWallShelf() != item.ForWall) continue;
                if (item.ForWall && shelf->Owner().InParents<Furniture>()) continue;
                const Vector3 place = item.CurrentSnap()->snapPosition;
                if (!seen.insert(place.ToString()).second) continue;
                const std::string fault = DrawnColliders::FaultOf({place, item.GetVisibleBounds().Size});
                if (!fault.empty()) faults[fault].push_back(place.ToString());
            }
        }
        if (!item.ForWall) EXPECT_GT(seen.size(), 50u);
        engine::DestroyNow(&item.Owner());
        return faults;
    }
};

TEST_P(DroppedItemsTest, StayInSightAndOutsideOfOtherThings) {
    for (int cell = 1; cell <= 3; ++cell) {
        ASSERT_NO_FATAL_FAILURE(EnterFurnishedRoom(cell));
        for (const auto& room : Level::Current()->Rooms()) {
            LevelPlayer::GoToRoomOf(*room);
            DrawnColliders().Add(room->Owner());
            for (const char* item : {"items/bath/CreamJar", "items/child/Moon", "items/bath/Toothbrush", "items/Frame"})
                for (const auto& [fault, places] : FindFaults(*room, item))
                    ADD_FAILURE() << item << ": " << fault << " with furniture " << cell << ", at "
                                  << testing::PrintToString(places);
        }
        if (!Level::Current()->Owner().Below<FurnitureStage>(true)) break;
    }
}
INSTANTIATE_TEST_SUITE_P(, DroppedItemsTest, testing::ValuesIn(LevelPlayTest::ShippedLevels()),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
