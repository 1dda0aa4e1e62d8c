/*
 * Plays the gift screen: boxes opened for free, for a ticket or a video, and gifts that come as
 * the reward of an event. Tests start the game, call Show, tap through the boxes and compare the
 * collected items in the save, while Closes waits for the callback that Show handed over. What
 * counts is the save and not the animation, so it is also read while the screen is still busy and
 * after the game was killed.
 */
#include "game/economy/gifts/GiftsScreen.h"

#include "engine/assets/Resources.h"
#include "game/core/flow/GameManager.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"
#include "play/hud/ScreenTest.h"
#include "support/ContentServer.h"
#include "support/HomeSaves.h"

namespace game {
namespace {

using engine::Fingers;
using testing::SizeIs;
using testing::UnorderedElementsAre;

class GiftsScreenTest : public ScreenTest {
protected:
    void Show(bool isVip, std::shared_ptr<const events::SpecialEventReward> reward = nullptr) {
        // Cleared before each opening, or Closes would succeed at once on the flag of an earlier
        // screen.
        isClosed = false;
        GameManager::Instance()->ShowGiftsScreen(isVip, std::move(reward), [this] { isClosed = true; });
        ASSERT_TRUE(Fingers::Sees("Gifts/Stage"));
    }
    [[nodiscard]] bool Closes() {
        return Fingers::WaitUntil([this] { return isClosed; }, 15);
    }
    static engine::Guid GuidOf(const std::string& name) {
        // Reads the id from the asset itself, so tests can name items without a list of ids.
        return engine::Resources::Load<Stuff>("items/gifts/" + name)->Guid().value();
    }

    bool isClosed = false;
};

// The first two boxes open without payment and bring LuckyCat and Globe; the third asks for a
// video and brings the Gramophone.
TEST_F(GiftsScreenTest, AVipLevelGivesTwoPlannedItemsAndAPremiumOneForAVideo) {
    StartInLevel();
    EXPECT_GE(ItemsLibrary::Instance().GetNotCollectedStuffCount(), 18);
    Show(true);
    PictureAfter(1, "gift box");
    // Neither this back press nor the one during the reel may close the screen, as the next box
    // still has to open.
    Fingers::Back();
    TapWhenReady("Gifts/Open");
    PictureAfter(0.6f, "gift opening");
    PictureAfter(3.6f, "gift reel");
    Fingers::Back();
    PictureAfter(2, "gift won");
    PictureAfter(1.5f, "gift flying home");
    TapWhenReady("Gifts/Open");

    // An advert that is not watched gives nothing: the set stays at two items, and the video
    // button has to be ready for a second try.
    engine::DesktopAdverts::Current().AreWatched = false;
    TapWhenReady("Pay/Video");
    PictureAfter(4, "gift for a video");
    EXPECT_THAT(Save().CollectedStuff(), UnorderedElementsAre(GuidOf("LuckyCat"), GuidOf("Globe")));
    engine::DesktopAdverts::Current().AreWatched = true;
    TapWhenReady("Pay/Video");
    ASSERT_TRUE(Closes());
    EXPECT_THAT(Save().CollectedStuff(),
                UnorderedElementsAre(GuidOf("LuckyCat"), GuidOf("Globe"), GuidOf("Gramophone")));
}

// Kills the game as soon as the save shows the second item, without waiting for the screen to
// finish. The gift has to survive, and the ticket has to stay spent.
TEST_F(GiftsScreenTest, AGiftBelongsToThePlayerAsSoonAsItsBoxIsPaidFor) {
    for (const char* payment : {"Pay/Ticket", "Pay/Video"}) {
        StartInLevel();
        // Compared as a string, since two char pointers would be compared by address.
        if (payment == std::string("Pay/Ticket")) Save().Set(Currency::Tickets, 1, "test");
        Show(false);
        TapWhenReady("Gifts/Open");
        EXPECT_THAT(Save().CollectedStuff(), SizeIs(1));
        TapWhenReady(payment);
        ASSERT_TRUE(Fingers::WaitUntil([] { return Save().CollectedStuff().size() == 2; })) << payment;
        Kill();
        Restart();
        StartGame(R"({ "_mainLevels": [{ "_id": "PracticeRoom" }] })");
        EXPECT_THAT(Save().CollectedStuff(), SizeIs(2)) << payment;
        // Zero in both passes: the single ticket was spent in the first, and the video takes none.
        EXPECT_EQ(Save().Get(Currency::Tickets), 0);
        Restart();
    }
}

TEST_F(GiftsScreenTest, ASubscriptionThatEndsBringsTheCloseButton) {
    Subscribe();
    StartInLevel();
    Show(false);
    TapWhenReady("Gifts/Open");
    ASSERT_TRUE(Fingers::Sees("Pay/Vip"));
    // Gives the close button time to appear, so that its absence means something. Once the
    // subscription has ended, the same open screen has to offer it.
    Fingers::Wait(4);
    EXPECT_FALSE(Fingers::Find("Gifts/Close"));
    EndSubscription();
    TapWhenReady("Gifts/Close");
    ASSERT_TRUE(Closes());
    EXPECT_THAT(Save().CollectedStuff(), SizeIs(1));
}

TEST_F(GiftsScreenTest, TheToysAreDownloadedBeforeTheKitchenOpensAndCanBeWon) {
    // The pack of the next zone is fetched when a level has loaded.
    const std::string save = home::SaveBefore("h1-living/floor").insert(1, R"("LevelName": "ChildRoom", )");
    // The content folder and the build kind are set before Restart, the server address after it
    // and before the start, so that the game fetches its packs from this server.
    const engine::ContentServer server;
    content = server.ProgramFolder();
    isDevelopmentBuild = true;
    Restart();
    engine::DesktopPublisher::Current().ContentAddressText = server.Address();
    ItemsLibrary& library = ItemsLibrary::Instance();
    const std::set<engine::Guid>& toys = library.GetPack("h1-kitchen")->GiftStuffGuids;
    StartGame("{}", save.c_str());
    // An item of the pack can be found once it has been loaded; the request count then shows that
    // the server was asked.
    ASSERT_TRUE(engine::StepUntil([&] { return library.GetStuff(*toys.begin()) != nullptr; }));
    EXPECT_GT(server.RequestCount(), 0);

    // Collects everything but the toys, which the second argument holds back, so the next gift has
    // to be a toy. If more than 100 other items were left, the check below would fail.
    for (const Stuff* stuff : library.GetRandomNotCollectedStuff(100, toys)) Save().AddCollectedStuff(*stuff->Guid());
    EXPECT_EQ(library.GetNotCollectedStuffCount(), std::ssize(toys));
    Show(false);
    TapWhenReady("Gifts/Open");
    PictureAfter(4.2f, "gift reel of toys");
    TapWhenReady("Gifts/Close");
    ASSERT_TRUE(Closes());
    EXPECT_EQ(library.GetNotCollectedStuffCount(), std::ssize(toys) - 1);
}

TEST_F(GiftsScreenTest, AnEventsRewardComesEvenWhenEverythingIsCollectedOrItsItemIsUnknown) {
    StartInLevel();
    // Empties the pool of gifts, so that IsAvailable turns false and what is shown below comes
    // from the event alone.
    for (const Stuff* stuff : ItemsLibrary::Instance().GetRandomNotCollectedStuff(100))
        Save().AddCollectedStuff(*stuff->Guid());
    ASSERT_FALSE(GiftsScreen::IsAvailable());

    // The second reward names an item that does not exist. Its box has to open and close all the
    // same and hand over the skin.
    const std::pair<std::string, std::string> rewards[] = {{"zone/sofa/snow", GuidOf("Snowman").ToString()},
                                                           {"zone/sofa/ice", "mistyped"}};
    for (const auto& [skin, item] : rewards) {
        Show(false, std::make_shared<events::SpecialEventReward>(events::SpecialEventReward{skin, item, "test"}));
        if (item != "mistyped") PictureAfter(1, "gift of an event");
        TapWhenReady("Gifts/Open");
        ASSERT_TRUE(Closes());
        const home::MapObjectSkinData* record = home::HomeUtils::GetCurrentHomeData()->GetObjectSkinData(skin);
        EXPECT_TRUE(record && record->IsAvailable == true) << skin;
    }
    EXPECT_TRUE(Save().CollectedStuff().contains(GuidOf("Snowman")));
}

}  // namespace
}  // namespace game
