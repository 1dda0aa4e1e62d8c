/*
 * Loads the shipped scenes and checks that their shelves work with the items that come with them.
 * InEachLevel goes through the scene files of two folders and hands each name to InLevel, which
 * loads the scene, switches everything in it on, runs the check and unloads it again. The checks
 * then compare grids with their meshes, items with their target places, and rack slots with rays
 * from the camera. A failure can thus come from the data of one level as well as from the code.
 */
#include "engine/assets/Content.h"
#include "engine/assets/ContentFiles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

#include <algorithm>
#include <filesystem>
#include <functional>

namespace game {
namespace {

using engine::Vector3;

/// The places for items in the shipped levels.
class ShippedShelvesTest : public ProgramTest {
protected:
    /// Loads a level with the items in its boxes and all furniture variants active. False for other scenes.
    static bool InLevel(const std::string& name, const std::function<void(Level&)>& check) {
        // Adds the scene name to every failure until this function returns, since the checks don't
        // print it.
        SCOPED_TRACE(name);
        auto load = engine::Content::LoadScene(name);
        // The result is read only after loading is done, and that takes steps of the engine.
        EXPECT_TRUE(engine::StepUntil([&] { return load.IsDone(); }));
        auto* level = load.Result()->OnRoots<Level>();
        if (level) {
            for (const engine::Transform* at : level->Owner().AllBelow<engine::Transform>(true))
                at->Owner().SetActive(true);
            check(*level);
        }
        // The level goes away with its scene, so below the pointer may only be compared with null.
        engine::Content::UnloadScene(load);
        return level != nullptr;
    }
    static void InEachLevel(const std::function<void(Level&)>& check) {
        int count = 0;
        // InLevel returns a bool, which adds 1 for a level and 0 for any other scene.
        for (const char* folder : {"scenes/levels", "scenes/events"})
            for (const std::string& path : engine::ContentFiles::Below(folder))
                count += InLevel(std::filesystem::path(path).stem(), check);
        // Without this the tests would pass with nothing checked if the folders held no levels.
        EXPECT_GT(count, 10);
    }

    /// Whether the item fits on the place, or on a shelf of that piece of furniture, while it is empty.
    static bool HasRoomFor(const AbstractTargetPlace& place, Stuff& item) {
        // A place without any shelf gives false. A grid shelf must also find the item suitable;
        // for other kinds the cast gives null and CanReceiveStuff alone decides.
        return std::ranges::any_of(place.Owner().AllBelow<IShelf>(), [&](IShelf* shelf) {
            const auto* grid = dynamic_cast<GridShelf*>(shelf);
            return shelf->CanReceiveStuff(item) && (!grid || grid->SuitableForStuff(item));
        });
    }
};

TEST_F(ShippedShelvesTest, NoSurfaceHasRoomForAnotherRowOfCells) {
    InEachLevel([](const Level& level) {
        for (const GridShelf* shelf : level.Owner().AllBelow<GridShelf>()) {
            ASSERT_TRUE(shelf->Grid()) << shelf->Owner().Path();
            // The mesh bounds are scaled to world size and divided by the cell size, which gives
            // the surface in cells. A surface 4.5 cells wide with 4 columns leaves 0.5 and passes;
            // one of 5 cells with 4 columns leaves 1 and fails.
            const Vector3 size = shelf->Get<engine::MeshFilter>()->SharedMesh->Bounds().Size *
                                 shelf->GetTransform().Scale() / AbstractShelf::CellSize();
            const auto [columns, rows] = shelf->Grid()->GridSize();
            EXPECT_LT(size.x - static_cast<float>(columns), 0.99f) << shelf->Owner().Path();
            EXPECT_LT(size.z - static_cast<float>(rows), 0.99f) << shelf->Owner().Path();
        }
    });
}

TEST_F(ShippedShelvesTest, ItemsFitWhereTheyBelong) {
    InEachLevel([](const Level& level) {
        for (Stuff* item : level.Owner().AllBelow<Stuff>())
            for (const auto& place : item->TargetPlaces().Shelves())
                EXPECT_TRUE(HasRoomFor(*place, *item)) << item->Name() << " on " << place->Owner().Path();
    });
}

TEST_F(ShippedShelvesTest, WhereverATeacupStandsTheNextOneHasRoom) {
    // Expected to be true, so the test can't pass if the scene holds no level.
    EXPECT_TRUE(InLevel("TeaCorner_001_tutorial", [](const Level& level) {
        Stuff& cup = engine::Find<Stuff>(level.Owner(), "Tea corner/Boxes/Tea things/Content/blue cup");
        auto& table = engine::Find<GridShelf>(level.Owner(), "Tea corner/Table/1/top");
        SnappingGrid& cells = *table.Grid();
        const CellAddress saucer = cells.CalculateSizeInCells(cup.PossibleRotations()[0]->fullSize);
        // Tries each position where the whole saucer is on the grid. With 3 columns out of 10, for
        // example, the first column runs from 0 to 7. The far corner is inclusive, hence the - 1.
        for (int column = 0; column + saucer.wi <= cells.GridSize().wi; ++column) {
            for (int row = 0; row + saucer.hi <= cells.GridSize().hi; ++row) {
                const CellsArea first{{column, row}, {column + saucer.wi - 1, row + saucer.hi - 1}};
                cells.OccupyCells(first, false);
                EXPECT_TRUE(table.FindHintSnapping(cup, false, true)) << ToString(first);
                // Freed again, so each round has one cup on the table.
                cells.FreeCells(first);
            }
        }
    }));
}

TEST_F(ShippedShelvesTest, ARackTakesAnItemAtTheSlotUnderTheFinger) {
    constexpr int rackLayer = 20;  // unused by the game
    InEachLevel([](const Level& level) {
        const std::vector<Stuff*> items = level.Owner().AllBelow<Stuff>();
        for (ContainerShelf* rack : level.Owner().AllBelow<ContainerShelf>()) {
            const auto fits = [&](Stuff* item) { return rack->CanReceiveStuff(*item); };
            const auto item = std::ranges::find_if(items, fits);
            if (item == items.end()) continue;
            // On a layer of its own, the rack is the only thing the ray below can hit.
            rack->Owner().SetLayer(rackLayer);
            for (int slot = 0; slot < static_cast<int>(rack->Contents().size()); ++slot) {
                if (!rack->Contents()[slot].IsValidForStuff(**item, false)) continue;
                const Vector3 at = rack->Contents()[slot].transfrom->Position();
                const Vector3 toCamera = rack->DirectionToCamera();
                // The ray starts 50 units from the slot on the camera's side and runs back through
                // it, as a touch on the screen would.
                const auto hit = engine::Physics::Raycast({at + toCamera * 50, -toCamera}, engine::Physics::Unlimited,
                                                          engine::Layer::Mask(rackLayer));
                SnapSettings settings;
                const auto snap = hit ? rack->LookForSnap(hit.Point, **item, settings) : std::nullopt;
                // For a rack, the column of the snapped area is the index of the slot. A ray that
                // misses counts as a failure too.
                EXPECT_TRUE(snap && snap->cellsArea.bl.wi == slot)
                    << (*item)->Name() << " in " << rack->Owner().Path() << ", slot " << slot + 1;
            }
            // Otherwise the ray for the next rack could hit this one.
            rack->Owner().SetLayer(engine::Layer::Default);
        }
    });
}

}  // namespace
}  // namespace game
