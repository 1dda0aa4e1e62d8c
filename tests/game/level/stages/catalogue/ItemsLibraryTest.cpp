/*
 * Checks which gift items the catalogue offers and how it fetches a pack that isn't in the
 * program's own content. The fixture writes a small content folder, starts the program on it, and
 * then starts again on the folder that the content server provides. After that Begin stands for a
 * new launch of the game: the test's folder remains, so it shows what was kept from an earlier
 * download.
 */
#include "game/level/stages/catalogue/ItemsLibrary.h"

#include "engine/data/Files.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "framework/storage/StorageService.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/level/items/stuff/Stuff.h"
#include "support/ContentServer.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

namespace game {
namespace {

using engine::Guid;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

const Guid cup = Guid::Parse("00000000-0000-0000-0000-000000000001");
const Guid plate = Guid::Parse("00000000-0000-0000-0000-000000000002");
const Guid crown = Guid::Parse("00000000-0000-0000-0000-000000000003");
const Guid pan = Guid::Parse("00000000-0000-0000-0000-000000000004");

/// A catalogue of a cup, a plate and a special crown. The kitchen's pan is still on the server.
class ItemsLibraryTest : public ProgramTest {
protected:
    ItemsLibraryTest() {
        const auto write = [this](const std::string& file, const std::string& json) {
            engine::Files::WriteText(folder + "/content/" + file, json);
        };
        for (const auto& [name, guid] : {std::pair{"Cup", cup}, {"Plate", plate}, {"Crown", crown}, {"Pan", pan}})
            write(std::string("templates/") + name + ".json",
                  R"({ "Stuff": { "_guidString": ")" + guid.ToString() + R"(" } })");
        write("settings/ItemsLibrary.json",
              R"({ "_giftStuff": ["Cup", "Plate"], "_specialGiftStuff": ["Crown"], "_packs": [
                  { "_id": "kitchen", "_remoteContent": "Kitchen", "_giftStuffGuids": [")" +
                  pan.ToString() + R"("] } ] })");
        // The cup is in the main list and in this pack, to show that it is counted once.
        write("settings/Kitchen.json", R"({ "type": "ItemsLibraryPackContent", "_giftStuff": ["Pan", "Cup"] })");
        write("bundles.json",
              R"({ "Bundles": [{ "Name": "kitchen", "Files": ["settings/Kitchen.json", "templates/Pan.json"] }] })");
        content = folder + "/content";
        isDevelopmentBuild = true;
        Start();
        server.emplace();
        content = server->ProgramFolder();
        Begin();
    }
    // Needs the server to exist, because its address must be set before the content is
    // initialized.
    void Begin() {
        Start();
        engine::DesktopPublisher::Current().ContentAddressText = server->Address();
        (void)AddressableHelper::Initialize({});
        GameSaveData::Open();
        framework::StorageService::Instance().Run();
    }
    static ItemsLibrary& Library() { return ItemsLibrary::Instance(); }

    // Optional because it can only be made in the middle of the constructor, after the files are
    // written and the first start is done.
    std::optional<engine::ContentServer> server;
};

TEST_F(ItemsLibraryTest, OffersWhatThePlayerLacks) {
    EXPECT_TRUE(Library().GetStuff(crown));
    EXPECT_FALSE(Library().GetStuff(pan));
    // Asking for 8 yields the two there are. The crown can be looked up but isn't offered, being a
    // special gift.
    EXPECT_THAT(Library().GetRandomNotCollectedStuff(8),
                UnorderedElementsAre(Library().GetStuff(cup), Library().GetStuff(plate)));
    EXPECT_THAT(Library().GetRandomNotCollectedStuff(1), SizeIs(1));
    GameSaveData::Instance()->AddCollectedStuff(cup);
    EXPECT_EQ(Library().GetNotCollectedStuffCount(), 1);
    // The cup is collected and the plate is excluded by the caller, so nothing remains.
    EXPECT_THAT(Library().GetRandomNotCollectedStuff(8, {plate}), IsEmpty());
}

TEST_F(ItemsLibraryTest, FetchesThePackOfAZoneAndOfWhatWasCollected) {
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    // Without a network the result is finished at once, so nobody waits for a download that can't
    // come.
    EXPECT_TRUE(Library().TryDownloadPack("kitchen", {}).IsDone());
    EXPECT_TRUE(Library().TryDownloadPack("cellar", {}).IsDone());
    engine::DesktopDevice::Current().Network = engine::Reachability::CarrierData;
    (void)Library().TryDownloadPack("kitchen", {});
    EXPECT_TRUE(engine::StepUntil([] { return Library().GetStuff(pan) != nullptr; }));
    // Cup, plate and pan; the crown isn't counted.
    EXPECT_EQ(Library().GetNotCollectedStuffCount(), 3) << "the cup is there once";
    Begin();
    EXPECT_TRUE(Library().GetStuff(pan)) << "from now on it is there at once";

    // On a new phone, too, the player sees what he has.
    std::filesystem::remove_all(folder + "/bundles");
    Begin();
    Library().Initialize({});
    // Still the one request from before the restart: a missing pack isn't fetched while nothing
    // from it was collected.
    EXPECT_EQ(server->RequestCount(), 1);
    // The pan itself is unknown now, but the library's settings list its GUID under the kitchen
    // pack, which tells what to download.
    GameSaveData::Instance()->AddCollectedStuff(pan);
    Library().Initialize({});
    EXPECT_TRUE(engine::StepUntil([] { return Library().GetStuff(pan) != nullptr; }));
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace game
