/*
 * Plays the album of completed rooms: turning its pages, loading and dropping their photos, and
 * replaying a room from it. Most tests start in the city, open the book and follow the state of
 * single pages through Page and Loads, while TurnTo moves the book without a swipe. The last two
 * need no city; they save and load photos through GalleryUtils and look at the files on disk.
 */
#include "engine/images/Texture.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/city/gallery/GalleryUtils.h"
#include "meta/city/gallery/LevelItem.h"
#include "play/city/CityPlayTest.h"
#include "support/FullDisk.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"

namespace city {

namespace {

using State = GalleryItem::GalleryItemState;
using testing::IsEmpty;

class GalleryTest : public CityPlayTest {
protected:
    /// Twelve completed rooms, "0" to "11", each with a photo.
    void StartWithManyRooms() {
        // Both lists grow in step, and the comma is empty for the first entry, which gives
        // {"_id":"0"},{"_id":"1"} for the levels and "0","1" for the completed ones.
        std::string levels, completed;
        for (int i = 0; i < 12; ++i) {
            const std::string id = '"' + std::to_string(i) + '"', comma = i ? "," : "";
            levels += comma + R"({"_id":)" + id + "}";
            completed += comma + id;
            GalleryUtils::SaveLevelScreenshot(std::to_string(i), &engine::Texture::Plain());
        }
        StartInCity(R"({"_mainLevels": [)" + levels + "]}", R"({"_completedLevels": [)" + completed + "]}");
    }
    // The book has to be open. The page is looked up on each call, so the helper still works after
    // the book was closed and opened again.
    static LevelItem& Page(int index) {
        return *Fingers::Find("View/Content")->GetTransform().Child(index).Get<LevelItem>();
    }
    [[nodiscard]] static bool Loads(int index) {
        return engine::StepUntil([index] {
            Fingers::Wait(0.02f);
            return Page(index).State() == State::Loaded;
        });
    }
    static bool HasPhoto(int index) { return Page(index).Owner().Below<LevelPhoto>()->HasPhoto(); }
    // The book has a single row, so the page number is the column and the row stays 0.
    static void TurnTo(int index) {
        Fingers::Find("Book/Pages")->Get<ui::ScrollRectGridSnapping>()->SnapToCell({index, 0}, false);
    }
};

TEST_F(GalleryTest, APhotoIsKeptAndItsRoomCanBePlayedAgain) {
    StartInCity(
        R"({ "_isEnergyAvailable": true, "_enableQualityStars": true, "_citySettings": { "_pinsCount": [1] } })");
    game::PlayFromCity();
    ASSERT_TRUE(IsLevelStarted());
    // Kept now, because the name is needed for the photo's file and for the replay after the level
    // has been left.
    const std::string played = Save().LevelName;
    game::FinishLevel();
    game::CloseResult();
    ASSERT_TRUE(game::SeesCity());
    EXPECT_TRUE(engine::Files::Exists(folder + "/levels/" + played + ".png"));

    game::Tap("Buttons/Album");
    ASSERT_TRUE(Loads(0));
    Fingers::Wait(0.5f);
    Fingers::Picture("city/gallery without photo");
    const engine::Vector2 middle = Fingers::PlaceOf(*Fingers::Find("Book/Pages"));
    // The common save already has two completed rooms, so the one just played is the third page,
    // index 2, and takes two swipes. With the middle at x = 270, a swipe runs from 432 to 108.
    for (int page = 0; page < 2; ++page) {
        Fingers::Drag({middle.x * 1.6f, middle.y}, {middle.x * 0.4f, middle.y});
        Fingers::Wait(0.6f);
    }
    ASSERT_TRUE(Loads(2));
    EXPECT_TRUE(HasPhoto(2));
    Fingers::Wait(0.5f);
    Fingers::Picture("city/gallery");

    const int energy = Save().Get(game::Currency::Energy);
    game::Tap("Book/Replay");
    ASSERT_TRUE(IsLevelStarted());
    EXPECT_EQ(Save().LevelName, played);
    EXPECT_TRUE(Save().LevelReplay);
    EXPECT_EQ(Save().Get(game::Currency::Energy), energy - 1);

    game::Tap("Corner/Pause");
    game::Tap("Level/Restart");
    // The level is already running when Restart is tapped, so IsLevelStarted alone could be true
    // too early; the menu has to be gone first.
    ASSERT_TRUE(game::SeesNoMore("Settings/Safe") && IsLevelStarted());
    EXPECT_TRUE(Save().LevelReplay) << "or the room would count, and pay, as a new one";
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(GalleryTest, OnlyRoomsWhoseReplayCostsEnergyShowItsSign) {
    StartInCity("{}", R"({ "_completedLevels": ["ChildRoom", "Bakery"] })");
    game::Tap("Buttons/Album");
    EXPECT_TRUE(Fingers::Find("Replay/Top/Energy"));
    TurnTo(1);
    Fingers::Wait(0.1f);
    EXPECT_FALSE(Fingers::Find("Replay/Top/Energy")) << "a VIP room";
    // Turning back shows that the sign returns, and is not just hidden once for good.
    TurnTo(0);
    Fingers::Wait(0.1f);
    EXPECT_TRUE(Fingers::Find("Replay/Top/Energy"));
}

TEST_F(GalleryTest, TheProgressOfAReplayCountsForNoOrder) {
    StartInCity("{}", R"({ "_completedLevels": ["ChildRoom", "Bakery"], "_reusedLevels": ["Bakery"] })");
    // A replay leaves a mark of 60 in PlayTime, and each start has to find less than that after a
    // second of play. The replay of Bakery sets the mark, so the later replay and the later order
    // of Bakery would both fail if they took over its progress.
    const auto playAndLeave = [](const char* level, bool isReplay) {
        Screen().CloseAndStartLevel(game::GameSettings::Instance().GetLevelSettings(level), StartSource::Pin, isReplay);
        ASSERT_TRUE(IsLevelStarted());
        Fingers::Wait(1);
        EXPECT_LT(Save().CurrentLevel()->PlayTime, 60) << level;
        if (isReplay) Save().CurrentLevel()->PlayTime = 60;
        game::GameManager::Instance()->LoadLocation(true);
        ASSERT_TRUE(game::SeesCity());
        Fingers::Wait(1);
    };
    playAndLeave("Bakery", true);
    playAndLeave("StudioFlat", false);  // has a record of its own
    EXPECT_FALSE(Save().IsUnfinishedLevel("Bakery")) << "the order would be free";
    playAndLeave("Bakery", true);
    playAndLeave("Bakery", false);
}

TEST_F(GalleryTest, ABookThatIsClosedDuringADragOpensOnAPage) {
    StartWithManyRooms();
    game::Tap("Buttons/Album");
    Fingers::Wait(0.5f);
    const engine::Vector2 middle = Fingers::PlaceOf(*Fingers::Find("Book/Pages"));
    // The finger pulls the first page to the right, from 0.4 to 1.9 times the middle, and stays
    // down while Back closes the book. It is lifted only when the pages are gone, so the book
    // never sees the drag end.
    engine::DeviceInput::BeginTouch(1, {middle.x * 0.4f, middle.y});
    for (const float across : {0.5f, 1.9f}) {
        Fingers::Wait(0.05f);
        engine::DeviceInput::MoveTouch(1, {middle.x * across, middle.y});
    }
    Fingers::Back();
    ASSERT_TRUE(game::SeesNoMore("Book/Pages"));
    engine::DeviceInput::EndTouch(1, middle);

    game::Tap("Buttons/Album");
    Fingers::Wait(1.5f);
    EXPECT_NEAR(Fingers::PlaceOf(Page(0).Owner()).x, middle.x, 1);
}

TEST_F(GalleryTest, OnlyPagesThatStayNearHoldTheirPhotos) {
    StartWithManyRooms();
    game::Tap("Buttons/Album");
    ASSERT_TRUE(Loads(0) && Loads(1));
    // A page counts as near when it is open or next to the open one, so page 2 has not been asked
    // for yet.
    EXPECT_EQ(Page(2).State(), State::None);

    TurnTo(5);
    Fingers::Wait(0.1f);
    EXPECT_EQ(Page(0).State(), State::WaitForUnloading);
    TurnTo(0);
    Fingers::Wait(0.05f);
    EXPECT_TRUE(HasPhoto(0)) << "it came back within a second";
    EXPECT_EQ(Page(5).State(), State::Unloaded) << "it only passed by";

    // Page 9 needs itself and its neighbours 8 and 10. The wait of 1.1 seconds outlasts the second
    // for which a left page keeps its photo, so exactly three photos may remain.
    TurnTo(9);
    ASSERT_TRUE(Loads(8) && Loads(9) && Loads(10));
    Fingers::Wait(1.1f);
    EXPECT_EQ(engine::FindAll<LevelPhoto>().size(), 3);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(GalleryTest, APageThatWasLoadingWhenTheBookClosedLoadsAgain) {
    StartWithManyRooms();
    game::Tap("Buttons/Album");
    ASSERT_TRUE(
        Fingers::WaitUntil([] { return Page(0).State() == State::Loading || Page(1).State() == State::Loading; }));
    // Closes the book in the middle of loading. A page left in the Loading state would otherwise
    // wait for a photo that no longer comes.
    Fingers::Find("Gallery")->Get<GalleryController>()->Hide(false);
    game::Tap("Buttons/Album");
    ASSERT_TRUE(Loads(0) && Loads(1));
    EXPECT_TRUE(HasPhoto(0) && HasPhoto(1));
    Fingers::Back();
    Fingers::Wait(0.5f);
    EXPECT_FALSE(Fingers::Find("Gallery"));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(GalleryTest, AFullDiskKeepsTheEarlierPhoto) {
    GalleryUtils::SaveLevelScreenshot("room", &engine::Texture::Plain());
    const std::vector<std::uint8_t> earlier = engine::Files::ReadAll("levels/room.png");
    {
        // The disk is full until the end of this block, and the comparison comes after it. The new
        // picture differs from the earlier one, so an overwritten file would be noticed.
        const engine::FullDisk disk(10);
        GalleryUtils::SaveLevelScreenshot("room", &engine::Texture::New(4, 4, "Replay"));
        EXPECT_FALSE(engine::Files::Exists("levels/room.png.tmp"));
    }
    EXPECT_EQ(engine::Files::ReadAll("levels/room.png"), earlier);
}

TEST_F(GalleryTest, BadFilesAndUnsafeIdsGiveNoPhoto) {
    engine::Files::WriteText("levels/empty.png", "");
    engine::Files::WriteText("levels/damaged.png", "\x89PNG but no more");
    // This is a good picture that lies outside the levels folder, so only its id can be the reason
    // that it is not loaded.
    engine::Files::WriteAll("outside.png", engine::Texture::Plain().ToPng());
    for (const char* id : {"missing", "empty", "damaged", "../outside"}) {
        const auto load = GalleryUtils::LoadLevelScreenshotAsync(id, {});
        // The result may be read only once the loading is over, so the engine is stepped until
        // then.
        ASSERT_TRUE(engine::StepUntil([&] { return load.IsOver(); }));
        EXPECT_FALSE(load.Result()) << id;
    }
    GalleryUtils::SaveLevelScreenshot("../escaped", &engine::Texture::Plain());
    EXPECT_FALSE(engine::Files::Exists("escaped.png"));
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace

}  // namespace city
