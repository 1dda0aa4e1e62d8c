/*
 * Chooses variants for surfaces and furniture by taps and keys, and checks the outcome in the
 * scene, on the screen and in the saved progress. Most tests hand StartLevel a JSON fragment of
 * settings that begins DemoLevel at the wanted stage, then open a panel by a pin or a crate and
 * pick a cell. Several resume the level afterwards, to see that the choice was kept. The waits
 * between steps give pins, crates and panels time to arrive, so they are part of each sequence.
 */
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/level/stages/customization/CustomizableObject.h"
#include "play/stages/LevelPlayTest.h"
#include "support/LayoutFaults.h"
#include "ui/localization/LocalizationService.h"

namespace game {
namespace {

/// The variant panel, in the stage for floor and walls and in the furniture stage.
class ChoosingTest : public LevelPlayTest {
protected:
    static inline const std::string fromFloor = R"("_disablePackingStage": true,)";
    static inline const std::string fromFurniture =
        R"("_excludedStages": ["DemoLevel/packing", "DemoLevel/floor_walls"],)";

    // A failed ASSERT_TRUE leaves this function but not the test that called it. The first wait is
    // for the pin, the second for the panel.
    static void OpenPanelOf(const char* object) {
        Fingers::Wait(1.1f);
        ASSERT_TRUE(ItemCarrier::Tap(Named<CustomizableObject>(object).Pin()->Owner()));
        Fingers::Wait(0.8f);
    }
    static void OpenCrate(const char* crate) {
        Fingers::Wait(0.6f);
        LevelPlayer::OpenCrate(Named<FurnitureBox>(crate));
    }
    static std::string FloorMaterial() { return Named<engine::MeshRenderer>("boards").Materials.at(0)->Name(); }
    /// The names of the pieces of a choice that are in the room.
    static std::string Standing(const char* choice) {
        // Names are joined without a separator: "1" means piece 1 alone, "12" would mean that two
        // stand at once, and an empty text that none does.
        std::string names;
        for (const auto* piece : Named<engine::Transform>(choice).Children())
            if (piece->Owner().IsActive()) names += piece->Name();
        return names;
    }
};

TEST_F(ChoosingTest, AReorderedChoiceIsSavedAsItsVariant) {
    // The digits list the variants by cell: 231 puts variant 2 into the first cell.
    StartLevel("DemoLevel", fromFloor + R"("_reorderVariants": ["DemoLevel/pin/Flooring:231"],)");
    OpenPanelOf("Flooring");
    Fingers::Tap(*Fingers::Find("CustomizePanel/Close"));
    EXPECT_FALSE(Named<CustomizableObject>("Flooring").WasCustomized());

    OpenPanelOf("Flooring");
    Fingers::Tap(*Fingers::Find("Cell1/Back"));
    EXPECT_EQ(FloorMaterial(), "Parquet") << "the second variant is in the first cell";
    Fingers::Wait(0.3f);
    Fingers::Picture("stages/floor 1 preview");
    // Pausing in the middle of a preview must not lose the panel, because cell 1 is chosen in it
    // once the settings are closed.
    TapWhenReady("Corner/Pause");
    Fingers::Wait(1);
    Fingers::Picture("stages/floor 2 paused");
    EXPECT_THAT(FindLayoutFaults(), testing::IsEmpty());
    TapWhenReady("Settings/Safe/Panel/Close");
    Fingers::Wait(1);
    LevelPlayer::Choose(1);
    EXPECT_EQ(Progress(), 0.5f);
    EXPECT_FALSE(Fingers::Find("Level/Complete"));

    // The level resumes without the reordering, so Parquet is back in cell 2. Had the cell been
    // saved in place of the variant, cell 1 would now bring another floor.
    Resume(fromFloor);
    EXPECT_EQ(FloorMaterial(), "Parquet");
    OpenPanelOf("Flooring");
    EXPECT_TRUE(Fingers::Find("Cell2/Apply"));
}

TEST_F(ChoosingTest, TheThirdCellIsPaidForOnce) {
    WithoutGraphics();
    StartLevel("DemoLevel", fromFloor);
    OpenPanelOf("Flooring");
    engine::DesktopAdverts::Current().AreWatched = false;
    Fingers::Tap(*Fingers::Find("Cell3/Pay"));
    Fingers::Wait(1);
    EXPECT_EQ(FloorMaterial(), "DarkPlanks");

    // The unwatched advert leaves the panel open, so the cell can be chosen again without a tap on
    // the pin.
    engine::DesktopAdverts::Current().AreWatched = true;
    LevelPlayer::Choose(3);
    EXPECT_EQ(FloorMaterial(), "Tiles");
    EXPECT_TRUE(Save().IsCustomizeRewardedWasShown("DemoLevelLevel/Room/Finishes/Flooring"));
    OpenPanelOf("Flooring");
    EXPECT_TRUE(Fingers::Find("Cell3/Apply"));
    LevelPlayer::Choose(3);
    OpenPanelOf("Wallpaper");
    EXPECT_TRUE(Fingers::Find("Cell3/Pay"));
}

TEST_F(ChoosingTest, ACrateLosesItsPlanksAndLidThenOffersThreePieces) {
    StartLevel("DemoLevel", fromFurniture);
    FurnitureBox& crate = Named<FurnitureBox>("table crate");
    Fingers::Wait(1.2f);
    EXPECT_FALSE(Fingers::Find("shelf crate"));
    // The panel must be absent before each of the four taps, so none but the last may open it.
    for (const char* step : {"1 front", "2 top", "3 lid", "4 rising"}) {
        EXPECT_FALSE(Fingers::Find("CustomizePanel")) << step;
        ASSERT_TRUE(ItemCarrier::Tap(crate.Owner()));
        Fingers::Wait(0.25f);
        Fingers::Picture(std::string("stages/crate ") + step);
        Fingers::Wait(0.6f);
    }
    // The first piece stands in the room before a choice is made, and the opened crate already
    // counts as half of the progress.
    EXPECT_EQ(Standing("table"), "1");
    EXPECT_EQ(Progress(), 0.5f);
    Fingers::Picture("stages/crate 5 panel");
    LevelPlayer::Choose(2);
    EXPECT_EQ(Standing("table"), "2");

    OpenCrate("shelf crate");
    LevelPlayer::Choose(1);
    Fingers::Wait(1);
    // The pin reopens the choice for the table, and the level can't be completed while the panel
    // is open. The table has gone from 1 to 2 and now goes to 3, the shelf stays at 1, hence "31"
    // after the resume.
    ASSERT_TRUE(ItemCarrier::Tap(engine::FindFirst<Pin>()->Owner()));
    EXPECT_FALSE(Fingers::Find("Level/Complete"));
    LevelPlayer::Choose(3);
    Resume(fromFurniture);
    EXPECT_EQ(Standing("table") + Standing("shelf"), "31");
    EXPECT_TRUE(Fingers::Find("Level/Complete"));
}

TEST_F(ChoosingTest, ACrateComesWithoutMovingTheRoomOutOfSight) {
    WithoutGraphics();
    StartLevel("Kitchen");
    Fingers::Wait(1);
    const RoomCamera& view = *Level::Current()->RoomCamera();
    // Copied by value, since view refers to the live camera, which would otherwise be compared
    // with itself.
    const float sizeOfWholeRoom = view.RealCamera->OrthographicSize;
    const engine::Vector3 position = view.GetTransform().Position();
    LevelPlayer().PlayUpTo("furniture");
    Fingers::Wait(2);
    EXPECT_NEAR(view.RealCamera->OrthographicSize, sizeOfWholeRoom, 0.01f);
    EXPECT_LT(Distance(view.GetTransform().Position(), position), 0.01f);
}

TEST_F(ChoosingTest, ASkippedStageLeavesNoPinsInAnyRoom) {
    StartFurnishedLevel("Bedroom", 1);
    for (const auto& room : Level::Current()->Rooms()) {
        LevelPlayer::GoToRoomOf(*room);
        EXPECT_FALSE(engine::FindFirst<Pin>()) << room->Name();
    }
}

TEST_F(ChoosingTest, ClosingThePanelAtOnceStillBringsTheNextCrate) {
    WithoutGraphics();
    StartLevel("DemoLevel", fromFurniture + R"("_showPinForFurnitureBoxes": false,)");
    Fingers::Wait(1.2f);
    while (!Fingers::Find("CustomizePanel")) ASSERT_TRUE(ItemCarrier::Tap(Named<Box>("table crate").Owner()));
    // There is no wait before this tap: closing has to put the piece at its final place even if it
    // is still moving.
    Fingers::Tap(*Fingers::Find("CustomizePanel/Close"));
    EXPECT_EQ(Fingers::Find("table/1")->GetTransform().LocalPosition(), engine::Vector3::Zero);
    EXPECT_FALSE(Fingers::Find("shelf crate")) << "without pins it waits for the button";
    LevelPlayer::TapButton("Level/Next");
    EXPECT_TRUE(Fingers::Find("shelf crate"));
}

TEST_F(ChoosingTest, TheFirstChoiceMovesItsCellBehindThePayButtonOfLaterCrates) {
    WithoutGraphics();
    const std::string settings = fromFurniture + R"("_autoReorderBoxLevels": ["DemoLevel"],)";
    const auto cells = [] {
        std::string order;
        for (const auto& variant : Named<FurnitureBox>("shelf crate").Variants())
            order += std::to_string(variant->IconIdx);
        return order;
    };
    StartLevel("DemoLevel", settings);
    OpenCrate("table crate");
    LevelPlayer::Choose(2);
    EXPECT_EQ(Record().FirstChoosenFurnitureVariantNumber, 2);
    // Choose counts from 1 and IconIdx from 0, so choice 2 is icon 1. It moves to the third cell,
    // and 012 becomes 021.
    EXPECT_EQ(cells(), "021");
    Resume(settings);
    EXPECT_EQ(cells(), "021");
}

TEST_F(ChoosingTest, TestersKeysChooseACell) {
    WithoutGraphics();
    StartLevel("DemoLevel", fromFurniture);
    // The first pair sets the type of the list to int and text, to which the braced entries
    // convert. No crate is tapped before, so the keys alone must bring each piece.
    for (const auto& [key, piece] :
         {std::pair(int{'2'}, "2"), {'3', "3"}, {'1', "1"}, {'3', "3"}, {+engine::Key::Space, "1"}}) {
        for (const bool isDown : {true, false}) {
            engine::DeviceInput::PressKey(key, isDown);
            Fingers::Wait(0.1f);
        }
        EXPECT_EQ(Standing("table"), piece);
    }
    EXPECT_TRUE(Fingers::Find("Level/Complete"));
}

TEST_F(ChoosingTest, ThePanelsFitOtherScreensAndLanguages) {
    const struct {
        std::string Language;
        int Width, Height;
    } phones[] = {{"ru-RU", 540, 1200}, {"ar", 768, 1024}};
    for (const auto& [language, width, height] : phones) {
        Restart();
        engine::Screen::SetSize(width, height);
        StartLevel("DemoLevel", fromFloor);
        ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(language));
        OpenPanelOf("Flooring");
        Fingers::Tap(*Fingers::Find("Cell1/Back"));
        Fingers::Wait(0.2f);
        Fingers::Picture("stages/shapes " + language);
        for (const char* panel : {"CustomizePanel", "RoomProgress"}) {
            const engine::SceneObject& root = *Fingers::Find(panel);
            for (const engine::Text* text : root.AllBelow<engine::Text>())
                EXPECT_EQ(text->LineCount(), 1) << text->Value();
            // Images that take no touches may reach beyond the safe area, but a touchable one
            // needs every corner inside it. The corners are turned into pixels first, as the area
            // is measured in them.
            for (const engine::Image* image : root.AllBelow<engine::Image>())
                for (const engine::Vector3& corner : image->Rect().WorldCorners()) {
                    const engine::Vector3 pixel = engine::Canvas::Of(root)->WorldCamera()->WorldToScreen(corner);
                    EXPECT_TRUE(!image->IsTouchable() || engine::Screen::SafeArea().Contains(pixel.XY()))
                        << language << ": " << image->Owner().Path();
                }
        }
    }
}

}  // namespace
}  // namespace game
