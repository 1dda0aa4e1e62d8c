#include "game/level/stages/room/Furniture.h"
#include "play/DrawnColliders.h"
#include "play/stages/LevelPlayTest.h"

namespace game {
namespace {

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
};

TEST_P(DroppedItemsTest, StayInSightAndOutsideOfOtherThings) {
    for (int cell = 1; cell <= 3; ++cell) {
        ASSERT_NO_FATAL_FAILURE(EnterFurnishedRoom(cell));
        for (const auto& room : Level::Current()->Rooms()) {
            LevelPlayer::GoToRoomOf(*room);
            DrawnColliders().Add(room->Owner());
            for (const char* item : {"items/bath/CreamJar", "items/child/Moon", "items/bath/Toothbrush", "items/Frame"})
                for (const auto& [fault, places] : DrawnColliders::FindFaults(item, room->Owner()))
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
