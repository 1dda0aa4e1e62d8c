#include "engine/assets/Resources.h"
#include "engine/render/MeshRenderer.h"
#include "game/core/scene/AmbientAnimations.h"
#include "game/level/stages/room/Furniture.h"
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
    static constexpr int DrawnLayer = 20;  ///< unused by the game

    /// Starts the stage in which items are placed, with the furniture of that cell, 1 to 3, and without boxes.
    void EnterFurnishedRoom(int cell) {
        WithoutGraphics();
        ASSERT_NO_FATAL_FAILURE(StartLevel(GetParam(), R"("_disablePackingStage": true, )"));
        Level& level = *Level::Current();
        while (!level.CurrentStage()->Get<AbstractRatedStage>()) {
            level.CurrentStage()->ForDebugConsole_TryToAutoComplete(cell - 1, false);
            level.SkipCurrentStage();
        }
        Fingers::Wait(2);
        LevelPlayer::CloseScreens();
        for (Box* box : level.Owner().AllBelow<Box>(true)) {
            box->FreeShelfArea();
            box->Owner().SetActive(false);
        }
    }

    /// Gives all that is drawn, except items and glass, a collider of exactly its shape.
    static void AddDrawnColliders(const Room& room) {
        for (const auto* renderer : room.Owner().AllBelow<engine::MeshRenderer>()) {
            const auto* filter = renderer->Get<engine::MeshFilter>();
            const bool isGlass = !renderer->Materials.empty() && renderer->Materials[0]->IsTransparent();
            const bool standsInTheWay = renderer->IsEnabled() && filter && filter->SharedMesh && !isGlass;
            if (!standsInTheWay || renderer->Owner().InParents<Stuff>() || renderer->Owner().InParents<Grass>())
                continue;
            engine::SceneObject& shape = engine::SceneObject::New("drawn", renderer->Owner());
            shape.SetLayer(DrawnLayer);
            shape.Add<engine::MeshCollider>().SetMesh(filter->SharedMesh.Get());
        }
    }

    /// What hides most of the item from the player or runs through it, or nothing.
    static std::string FaultOf(const engine::Bounds& item) {
        const std::uint32_t drawn = engine::Layer::Mask(DrawnLayer);
        const auto nameOf = [](const engine::Collider& collider) { return collider.Owner().Parent()->Path(); };
        constexpr float core = 0.5f;
        for (const auto* inside : engine::Physics::OverlapBox(item.Center, item.Extents() * core, {}, drawn))
            return nameOf(*inside) + " runs through it";

        constexpr int side = 5, leastVisible = 3;
        constexpr float far = 100, touching = 0.05f;
        const engine::Transform& view = engine::Camera::Main()->GetTransform();
        std::string hiddenBy;
        int visible = 0;
        for (int i = 0; i < side * side; ++i) {
            const Vector2 at = Vector2{i % side + 0.5f, i / side + 0.5f} / side * 2 - Vector2::One;
            const Vector3 point = item.Center + item.Extents() * Vector3{at.x, at.y, at.x};
            const auto hit =
                engine::Physics::Raycast({point - view.Forward() * far, view.Forward()}, far - touching, drawn);
            if (hit) hiddenBy = nameOf(*hit.Collider) + " hides it";
            visible += !hit;
        }
        return visible < leastVisible ? hiddenBy : "";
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
                const std::string fault = FaultOf({place, item.GetVisibleBounds().Size});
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
            AddDrawnColliders(*room);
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
