/*
 * Sweeps a home whose owner has all gifts, and measures how often items react as the player means.
 * The gifts are taken out of their boxes one after another and dropped in every room, then all
 * items are touched, touched again after a restart, and held. ItemSweep collects the counts
 * throughout and compares them with its limits at the end, so a single fault doesn't stop the run.
 */
#include "engine/physics/Collider.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "play/home/StoryPlayer.h"
#include "play/sweep/ItemSweep.h"

#include <cstdlib>

namespace home {
namespace {

using game::Stuff;

/// The finished home of a player who owns every gift.
class HomeSweepTest : public StoryPlayer {
protected:
    void StartWithAllGifts() {
        display = engine::Display::Headless;
        Restart();
        StartBefore("");
        for (const Stuff* gift : game::ItemsLibrary::Instance().GetRandomNotCollectedStuff(1000))
            Save().AddCollectedStuff(*gift->Guid());
        // The gifts have only been written to the save; the home is entered again to get them from
        // there.
        EnterAgain();
    }
    void EnterAgain() {
        ASSERT_NO_FATAL_FAILURE(KillAndRestart());
        ASSERT_TRUE(WaitUntil(IsSettled));
        // Each restart brings walking people back, who could step in front of the items.
        People().DisableIdleWalking();
    }
    static void LookAt(const engine::Component& thing) {
        Map().ZoomTo(1, false);
        Map().SnapTo(thing.Get<engine::Collider>()->Bounds().Center, false);
        Wait(0.5f);
    }
    template <class Action>
    static void InEveryRoom(const Action& action) {
        // Each floor shelf stands for one room and is brought into view before the action runs.
        for (const auto* floor : Map().Owner().AllBelow<game::GridShelf>()) {
            if (!floor->IsFloorShelf()) continue;
            LookAt(*floor);
            action();
        }
    }
    static Stuff* TakeOutGift() {
        game::Box* box = Map().GetBoxToFocusOn();
        // No box is left, which ends the caller's loop.
        if (!box) return nullptr;
        LookAt(*box);
        Fingers::Tap(Map().Camera()->WorldToScreen(box->Get<engine::Collider>()->Bounds().Center).XY());
        Wait(1.5f);
        return box->LastShownStuff();
    }
};

TEST_F(HomeSweepTest, GiftsReactWhereTheyAreSeenAndLandWhereTheyAreHeld) {
    if (!std::getenv("DWELLORY_SWEEP")) GTEST_SKIP() << "it takes minutes; DWELLORY_SWEEP=1 runs it";
    ASSERT_NO_FATAL_FAILURE(StartWithAllGifts());
    game::ItemSweep sweep("Home");
    sweep.PrepareDrops(Map().Owner());
    while (Stuff* gift = TakeOutGift()) {
        InEveryRoom([&] { sweep.DropAnywhere(*gift); });
        ASSERT_TRUE(gift->IsSnapped()) << gift->Name();
    }
    InEveryRoom([&] { sweep.TouchItems("when placed"); });
    ASSERT_NO_FATAL_FAILURE(EnterAgain());
    InEveryRoom([&] {
        sweep.TouchItems("after a restart");
        sweep.HoldItems();
    });
    sweep.ExpectFewFaults();
}

}  // namespace
}  // namespace home
