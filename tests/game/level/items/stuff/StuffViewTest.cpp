/*
 * Checks how an item measures itself, how it looks while it floats or is wrong, and what
 * FindMistakes says about badly built items. Most items are described in JSON, so each case
 * differs from a plain mug in just the property under test. An outline appears only some frames
 * after it was asked for, which is why those tests wait with StepUntil. The last test loads the
 * main levels one after another and puts their items through the same FindMistakes.
 */
#include "game/level/items/stuff/StuffView.h"

#include "engine/assets/Content.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/ItemsTest.h"
#include "game/level/items/stuff/StuffMistakes.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

namespace game {
namespace {

using ViewState = StuffView::ViewState;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using StuffViewTest = ItemsTest;

TEST_F(StuffViewTest, ItsSizeIsThatOfAllThatBelongsToIt) {
    // Builds a new mug around the given child and returns its visible width; an empty string gives
    // the width to compare with.
    const auto widthWith = [](const std::string& child) {
        const SceneObject& mug =
            engine::MakeDescribed(R"({"model": "items/Mug", "Stuff": {}, "children": [)" + child + "]}");
        return mug.Get<Stuff>()->GetVisibleBounds().Size.x;
    };
    const float alone = widthWith("");
    EXPECT_EQ(widthWith(R"({"model": "items/Mug", "scale": 0.5, "at": [0, 0.1, 0]})"), alone) << "it doesn't stick out";
    // The same model moved by 2 should add 2 to the width; 1.9 leaves room for rounding.
    EXPECT_GT(widthWith(R"({"model": "items/Mug", "at": [2, 0, 0]})"), alone + 1.9f);
    // Each mark is put on a child that would widen the mug by 2, so an equal width means that the
    // child was left out.
    for (const char* foreign : {R"("tag": "IgnoreRendererForStuffView")", R"("SkipForStuffBounds": {})",
                                R"("Stuff": {})", R"("active": false)"})
        EXPECT_EQ(widthWith(std::string(R"({"at": [2, 0, 0], "model": "items/Mug", )") + foreign + "}"), alone)
            << foreign;

    const SceneObject& invisible = engine::MakeDescribed(R"({"Stuff": {}})");
    // With nothing to measure it counts as a unit cube, so it still takes up cells.
    EXPECT_EQ(invisible.Get<Stuff>()->PossibleRotations()[0]->selfSize, Vector3::One);
}

TEST_F(StuffViewTest, SmallThingsFromABoxAreEasierToCatch) {
    // A tiny item grows to three times its width and twice its height, and a unit cube by half.
    // One that is 2 long isn't enlarged at all, not even on the sides of 1 that grow for the cube.
    struct {
        Vector3 size, enlarged;
    } cases[] = {{{0.1f, 0.05f, 0.1f}, {0.3f, 0.1f, 0.3f}}, {{1, 1, 1}, {1.5f, 1.5f, 1.5f}}, {{2, 1, 1}, {2, 1, 1}}};
    for (const auto& [size, enlarged] : cases) {
        Stuff& stuff = MakeItem("item", {5, 3, 0}, size);
        stuff.JustShownFromBox();
        EXPECT_EQ(stuff.Get<engine::BoxCollider>()->Size(), enlarged);
        DragTo(stuff, {0, 0, -1});
        EXPECT_EQ(stuff.Get<engine::BoxCollider>()->Size(), size) << "until it has found its first place";
    }
}

TEST_F(StuffViewTest, FloatsTransparentWithAllThatItCarries) {
    const SceneObject& tray =
        engine::MakeDescribed(R"({"name": "tray", "model": "items/Bowl", "Stuff": {}, "children": [
        {"name": "mug", "model": "items/Mug", "material": "Coral", "Stuff": {}},
        {"name": "glass", "model": "items/Mug", "material": "Transparent"}]})");
    // Returns the pointer that is in use now, so a swapped material can be told from the one it
    // started with.
    const auto materialOf = [&](const char* path) {
        return engine::Find<engine::MeshRenderer>(tray, path).Materials.at(0).Get();
    };
    engine::Material *coral = materialOf("mug"), *glass = materialOf("glass");
    StuffView& view = tray.Get<Stuff>()->CurrentView();

    view.UpdateViewIfNeeded(ViewState::NoSnap);
    // Only the tray's view was changed; the mug follows although it is an item of its own.
    EXPECT_TRUE(materialOf("mug")->IsTransparent());
    EXPECT_EQ(materialOf("glass"), glass) << "it already is";
    EXPECT_FALSE(engine::Find<engine::MeshRenderer>(tray, "mug").CastShadows);
    view.UpdateViewIfNeeded(ViewState::Normal);
    // The very same material has to return. A copy would look alike, but would pile up with every
    // drag.
    EXPECT_EQ(materialOf("mug"), coral);
    EXPECT_TRUE(engine::Find<engine::MeshRenderer>(tray, "mug").CastShadows);
}

TEST_F(StuffViewTest, AWrongPlaceGivesItAnOutline) {
    for (const bool isYellow : {false, true}) {
        const SceneObject& mug = engine::MakeDescribed(R"({"model": "items/Mug", "Stuff": {}})");
        Stuff& stuff = *mug.Get<Stuff>();
        // The colour is chosen before the outline is first made, since the outline is built once
        // and then reused.
        stuff.CurrentView().SetYellowOutline(isYellow);
        stuff.ShowAsInvalid();
        // The mug's own renderer isn't among its children, so the one that is found must be the
        // outline.
        ASSERT_TRUE(engine::StepUntil([&] {
            return mug.GetTransform().ChildCount() == 1 && mug.InChildren<engine::MeshRenderer>().size() == 1;
        }));
        const engine::MeshRenderer& outline = *mug.InChildren<engine::MeshRenderer>()[0];
        EXPECT_THAT(outline.Materials.at(0)->Name(), HasSubstr(isYellow ? "OutlineYellow" : "OutlineRed"));
        // The outline draws the mug's own mesh with another material and needs no model of its
        // own.
        EXPECT_EQ(outline.Get<engine::MeshFilter>()->SharedMesh, mug.Get<engine::MeshFilter>()->SharedMesh);
        stuff.ShowAsValid();
        EXPECT_THAT(mug.InChildren<engine::MeshRenderer>(), IsEmpty()) << "it is hidden";
        stuff.ShowAsInvalid();
        // The same address shows that hiding only switched it off and that showing it again builds
        // no second one.
        EXPECT_EQ(mug.InChildren<engine::MeshRenderer>().at(0), &outline) << "made once";
        stuff.CurrentView().SetVisibility(false);
        EXPECT_THAT(mug.InChildren<engine::MeshRenderer>(), IsEmpty()) << "no outline of what isn't seen";
    }
}

TEST_F(StuffViewTest, AWrongThingInAHiddenRoomIsOutlinedWhenTheRoomIsShown) {
    SceneObject& room = engine::MakeDescribed(R"({"children": [{"name": "mug", "model": "items/Mug", "Stuff": {}}]})");
    const SceneObject& mug = engine::Find<Stuff>(room, "mug").Owner();
    room.SetActive(false);
    // The mug is inactive at this moment, so the request must be remembered until the room is
    // shown.
    mug.Get<Stuff>()->ShowAsInvalid();
    room.SetActive(true);
    room.SetActive(false);  // too short to prepare it
    room.SetActive(true);
    EXPECT_TRUE(engine::StepUntil([&] { return mug.InChildren<engine::MeshRenderer>().size() == 1; }));
    // The attempt that was cut short must not leave an outline of its own next to the finished
    // one.
    EXPECT_EQ(mug.GetTransform().ChildCount(), 1);
}

TEST_F(StuffViewTest, WhoBuildsLevelsHearsOfMistakes) {
    const auto mistakes = [](const std::string& item) {
        return FindMistakes(*engine::MakeDescribed(item).Below<Stuff>());
    };
    EXPECT_THAT(mistakes(R"({"use": "items/Mug"})"), IsEmpty());
    // 45 degrees is no multiple of 90, so the item wouldn't line up with the cells of a grid.
    EXPECT_THAT(mistakes(R"({"use": "items/Mug", "Stuff": {"DefaultRotation": [0, 45, 0]}})"),
                ElementsAre(HasSubstr("quarter turns")));
    // The same odd rotation, but the flag says that someone has looked at it, which silences the
    // report.
    EXPECT_THAT(mistakes(R"({"use": "items/Mug", "Stuff": {"DefaultRotation": [0, 45, 0], "ManuallyVerified": true}})"),
                IsEmpty());
    EXPECT_THAT(mistakes(R"({"use": "items/Mug", "BoxCollider": [{}, {}]})"), ElementsAre(HasSubstr("colliders")));
    EXPECT_THAT(mistakes(R"({"use": "items/Mug", "Stuff": {"GuidString": "mug"}})"), ElementsAre(HasSubstr("GUID")));
    const SceneObject& tray =
        engine::MakeDescribed(R"({"model": "items/Bowl", "Stuff": {}, "children": [{"use": "items/Mug"}]})");
    // The inner item is the one examined, since the mistake is reported for the part and not for
    // the tray around it.
    EXPECT_THAT(FindMistakes(*tray.InChildren<Stuff>()[0]), ElementsAre(HasSubstr("part of another item")));
}

using ShippedItemsTest = ProgramTest;

TEST_F(ShippedItemsTest, TheMainLevelsHaveNoMistakes) {
    GameSaveData::Open();  // a level with a meeting place asks whether it is completed
    for (const auto& level : GameSettings::Instance().MainLevels) {
        auto load = engine::Content::LoadScene(level->Id);
        // Loading takes several frames, and the items can only be collected when it is done.
        ASSERT_TRUE(engine::StepUntil([&] { return load.IsDone(); }));
        const std::vector<Stuff*> items = engine::FindAll<Stuff>();
        // Without this, a level that came up empty would pass, because the loop below would have
        // nothing to check.
        EXPECT_GT(items.size(), 5u) << level->Id;
        // The object's path is added so that a failure names the item to repair.
        for (const Stuff* stuff : items) EXPECT_THAT(FindMistakes(*stuff), IsEmpty()) << stuff->Owner().Path();
    }
}

}  // namespace
}  // namespace game
