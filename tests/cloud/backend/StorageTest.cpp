/*
 * Checks how game saves are cut into blocks, stored beside a header, read back and purged. Phone
 * signs in with a small block size and a purge after each upload that keeps one save; Objects
 * lists what the server holds, and Put plants records by hand. The parameterized tests run on each
 * server under test, while others steer the clock, the limits and the faults of the folder cloud.
 */
#include "cloud/CloudTest.h"
#include "engine/assets/Resources.h"
#include "engine/text/Text.h"
#include "game/core/data/GameSaveData.h"

namespace cloud {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

constexpr auto collection = NakamaService::GameSavesCollection;

// The text around the filling takes nine characters, so a length of 100 holds 91 times x. The
// length must be at least 9, because the subtraction is unsigned.
std::string SaveOfLength(std::size_t length) { return R"({"a": ")" + std::string(length - 9, 'x') + "\"}"; }

class StorageTest : public CloudTest {
protected:
    // Each call signs the same player in anew, so two phones of one test work on the same saves.
    NakamaService& Phone(int blockSize = 1025, const std::string& server = "standIn") {
        NakamaServiceConfig config = Config(server);
        config.BlockSize = blockSize;
        config.PurgeAfterSave = true;
        config.GameSavesPurgeSelector = NakamaServicePurgeSelectors::CreateCountLimiter(1);
        return SignIn(config);
    }
    static NakamaService::Session SessionOf(NakamaService& phone) { return Await(phone.GetRequiredSession()); }
    static GameSaveObjects Objects(NakamaService& phone) {
        return Await(phone.ListGameSaveObjectsAsync(SessionOf(phone)));
    }
    static void Put(NakamaService& phone, const std::string& key, const std::string& value) {
        Await(phone.SetStorageObjectAsync(SessionOf(phone), collection, key, value));
    }
};

class AnyServerStorageTest : public StorageTest, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(, AnyServerStorageTest, testing::ValuesIn(engine::CloudsUnderTest()),
                         [](const auto& server) { return server.param; });

TEST_P(AnyServerStorageTest, ASaveInManyBlocksComesBackByteForByteOnAnotherPhone) {
    // The piece's odd length moves the cuts through all of its characters and escapes.
    std::string json = R"({"z":1e3,"text":")";
    for (int i = 0; i < 260; ++i) json += "é😀\u2028\\\"\\u0000\\n😀" + std::to_string(i);
    // The number of backslashes must stay even: 700 are 350 escaped ones, while an odd one would
    // escape the closing quote. The line break, the tab and the keys out of order would show up
    // any reformatting.
    json += std::string(700, '\\') + "\",\n\t\"a\":[]}";
    const std::string id = Await(Phone(1025, GetParam()).UploadGameSave(json, engine::ReadJson(R"({"Level": 7})")));

    NakamaService& other = Phone(1025, GetParam());
    const auto headers = Await(other.GetGameSaveHeadersAsync());
    ASSERT_THAT(headers, SizeIs(1));
    EXPECT_GT(headers[0].BlocksCount, 11) << "block 10 sorts before block 2";
    EXPECT_EQ(engine::WriteJson(headers[0].Metadata), R"({"Level":7})");
    EXPECT_EQ(Await(other.DownloadGameSave(id)), json);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_P(AnyServerStorageTest, APlayedSaveSurvivesTheServersFormatting) {
    game::GameSaveData played;
    engine::LoadRecord(played, engine::ReadJson(engine::Resources::Load<engine::TextFile>("Saves/InTheCity")->Text()));
    const std::string json = engine::WriteJson(engine::WriteRecord(played));
    NakamaService& phone = Phone(NakamaServiceConfig::DefaultBlockSize, GetParam());
    const std::string id = Await(phone.UploadGameSave(json, {}));
    // An assertion, since the comparison of records below would prove little if the text came back
    // unchanged.
    ASSERT_NE(Await(phone.DownloadGameSave(id)), json) << "a single block is sorted and spaced anew";
    EXPECT_EQ(engine::WriteRecord(*Await(phone.DownloadGameSave<game::GameSaveData>(id))), engine::WriteRecord(played));
}

TEST_P(AnyServerStorageTest, APurgeKeepsOnlyTheLastUploadEvenAfterADamagedSave) {
    NakamaService& phone = Phone(1025, GetParam());
    // 1400 characters don't fit into a block of 1025, so there is a block 1 to take away.
    const std::string damaged = Await(phone.UploadGameSave(SaveOfLength(1400), {}));
    Await(phone.RemoveStorageObjectAsync(SessionOf(phone), collection, damaged + "-block-1"));
    EXPECT_THROW(Await(phone.DownloadGameSave(damaged)), StorageObjectConsistencyException);

    // Several within one second of the server's clock.
    for (std::size_t length = 100; length < 108; ++length) {
        const std::string id = Await(phone.UploadGameSave(SaveOfLength(length), {}));
        const GameSaveObjects objects = Objects(phone);
        // The time of the server can't tell these saves apart, yet the purge has to keep the one
        // just uploaded. Each has its own length, so a mix-up would also show in the download.
        ASSERT_THAT(objects.Headers, ElementsAre(testing::Field(&GameSaveHeader::Id, id)));
        EXPECT_THAT(objects.Blocks, SizeIs(1));
        EXPECT_EQ(Await(phone.DownloadGameSave(id)), SaveOfLength(length));
    }
    // The exception differs from the one above: the purge has taken the header as well, so the
    // save is now unknown instead of broken.
    EXPECT_THROW(Await(phone.DownloadGameSave(damaged)), StorageObjectNotFoundException);

    // Removing a save that is already gone is no error.
    Await(phone.RemoveGameSaveAsync(damaged));
    Await(phone.RemoveGameSaveAsync(Objects(phone).Headers.at(0).Id));
    EXPECT_THAT(Objects(phone).Blocks, IsEmpty());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(StorageTest, ASaveIsCutIntoChunksAboveHalfTheBlockSize) {
    NakamaService& phone = Phone(524'288);
    // Half of 524,288 is 262,144. A save of just that length stays in one piece, and one more
    // character makes it a chunked save.
    Await(phone.UploadGameSave(SaveOfLength(262'144), {}));
    EXPECT_THAT(Objects(phone).Blocks, SizeIs(1));
    const std::string id = Await(phone.UploadGameSave(SaveOfLength(262'145), {}));
    const auto chunk = Await(phone.GetStorageObjectAsync(SessionOf(phone), collection, id + "-block-0"));
    // The limit covers the stored value as a whole, with the wrapper and the added escapes, so the
    // chunk holds less of the save than its size suggests.
    EXPECT_EQ(chunk.value().Value.size(), 262'144u);
    EXPECT_THAT(chunk.value().Value, testing::StartsWith(R"({"raw": "{\"a\": \"xx)"));

    // A chunk alone reaches this limit, and the rest of the request goes beyond it. The refusal
    // must reach the caller and leave the earlier save readable.
    engine::FolderCloud::Current().MaxRequestBytes = 262'144;
    EXPECT_THAT([&] { Await(phone.UploadGameSave(SaveOfLength(300'000), {})); },
                testing::ThrowsMessage<engine::CloudRefusal>(HasSubstr("larger than")));
    EXPECT_EQ(Await(phone.DownloadGameSave(id)), SaveOfLength(262'145));
}

TEST(ChunkTest, NoCutSplitsACharacterOrAnEscape) {
    using GameSaveRawBlock::Split;
    // The emoji takes the bytes 5 to 8. A cut at 6 would go through it, so it moves back to 5.
    EXPECT_THAT(Split("abcde😀f", 6), ElementsAre("abcde", "😀f"));
    // The escape is six characters long and begins at 2, so the first piece ends there and the
    // escape fills the second one.
    EXPECT_THAT(Split(R"(ab\u2028c)", 6), ElementsAre("ab", R"(\u2028)", "c"));
    // The cut moves back to 4, before the whole run of backslashes, even though 6 would lie
    // between two escapes.
    EXPECT_THAT(Split(R"(abcd\\\"e)", 6), ElementsAre("abcd", R"(\\\"e)"));
    // Here the run begins with the piece, so there is nothing to move back to. Of the seven
    // characters allowed the cut takes six, an even number, and no pair is torn apart.
    EXPECT_THAT(Split(R"(\\\\\\\\a)", 7), ElementsAre(R"(\\\\\\)", R"(\\a)"));
}

TEST_F(StorageTest, TwoPhonesThatUploadAtOnceDoNotDeleteEachOthersSave) {
    StopClock();
    NakamaService &one = Phone(), &other = Phone();
    // Both uploads start before either is awaited, and the clock stands still, so neither save is
    // older than the other. Each purge must spare the other phone's save.
    const auto first = one.UploadGameSave("{}", {}), second = other.UploadGameSave("{}", {});
    Await(first);
    Await(second);
    EXPECT_THAT(Objects(one).Headers, SizeIs(2));
    // Now both saves are older than the next upload, whose purge may remove them.
    Pass(1);
    Await(one.UploadGameSave("{}", {}));
    EXPECT_THAT(Objects(one).Headers, SizeIs(1));
}

TEST_F(StorageTest, AStalledUploadThatLostItsBlockDoesNotReplaceTheOlderSave) {
    StopClock();
    NakamaService &stalled = Phone(), &other = Phone();
    const std::string older = Await(other.UploadGameSave("{}", {}));
    Pass(10);
    // The other phone's purge comes between the block and the header.
    Fault removal = Fault::None;
    // Lets the header's request through, but first deletes the block of the same save. The 36
    // characters before "-header" are the save's ID, from which the block's key is built.
    const auto purgeIt = [&](const engine::WebRequest& request) {
        // The phone's own deletions pass here too. They work in the first part and fail in the
        // second, once `removal` has been changed; it is captured by reference.
        if (request.Address.ends_with("/delete")) return removal;
        if (const std::size_t end = request.Body.find("-header");
            request.Address == "/v2/storage" && end != std::string::npos) {
            engine::WebRequest purge = request;
            purge.Address += "/delete";
            purge.Body = R"({"object_ids": [{"collection": "Game Saves", "key": ")" +
                         request.Body.substr(end - 36, 36) + R"(-block-0"}]})";
            EXPECT_EQ(engine::FolderCloud::Answer(folder + "/cloud", purge).Status, 200);
        }
        return Fault::None;
    };
    engine::FolderCloud::Current().FaultOf = purgeIt;
    EXPECT_THROW(Await(stalled.UploadGameSave("{}", {})), StorageObjectConsistencyException);
    Heal();
    // The phone has taken back the header whose block was missing, and its purge hasn't touched
    // the older save.
    EXPECT_THAT(Objects(other).Headers, ElementsAre(testing::Field(&GameSaveHeader::Id, older)));
    EXPECT_EQ(Await(other.DownloadGameSave(older)), "{}");

    removal = Fault::Down;
    engine::FolderCloud::Current().FaultOf = purgeIt;
    EXPECT_THROW(Await(stalled.UploadGameSave("{}", {})), StorageObjectConsistencyException)
        << "it isn't a success when the broken save can't be removed either";
}

TEST_F(StorageTest, APhoneWhoseClockIsAheadLeavesARunningUploadAlone) {
    StopClock();
    NakamaService& phone = Phone();
    // A block without a header looks like an upload of another phone that is still under way.
    Put(phone, GameSaveHeader::GenerateId() + "-block-0", "{}");
    // The stand-in shares the device's clock, which jumps only after the server has dated the upload.
    int renewals = 0;
    engine::FolderCloud::Current().FaultOf = [&](const engine::WebRequest& request) {
        // The first refresh belongs to the upload, the second to its purge. The jump of ten
        // minutes comes at the second, so by the device's clock the planted block is suddenly old,
        // though the server dated both blocks alike.
        if (request.Address.ends_with("refresh") && ++renewals == 2) Pass(600);
        return Fault::None;
    };
    Await(phone.UploadGameSave("{}", {}));
    ASSERT_EQ(renewals, 2) << "one for the upload, one for its purge";
    EXPECT_THAT(Objects(phone).Blocks, SizeIs(2));
    // This upload gets its date after the jump. Measured against it, the planted block is more
    // than a minute old and has to go.
    Await(phone.UploadGameSave("{}", {}));
    EXPECT_THAT(Objects(phone).Blocks, SizeIs(1));
}

TEST_F(StorageTest, BlocksWithoutAHeaderGoAfterAMinuteAndEverythingElseStays) {
    StopClock();
    NakamaService& phone = Phone();
    const std::string stray = GameSaveHeader::GenerateId(), unreadable = GameSaveHeader::GenerateId();
    // Only the two keys that end in "-block-0" count as blocks. The empty object under "-header"
    // can't be read as a header, but must still protect the block beside it.
    for (const std::string& key : {stray + "-block-0", stray + "-block", stray + "-block-01", std::string("notes"),
                                   unreadable + "-header", unreadable + "-block-0"})
        Put(phone, key, "{}");
    // One second short of the limit the stray block stays; at 60 seconds it goes.
    Pass(59);
    Await(phone.PurgeGameSavesAsync());
    EXPECT_THAT(Objects(phone).Blocks, SizeIs(2));
    Pass(1);
    Await(phone.PurgeGameSavesAsync());
    EXPECT_THAT(Objects(phone).Blocks, ElementsAre(testing::Field(&GameSaveBlock::Id, unreadable)));
    EXPECT_THAT(logged, testing::Each(HasSubstr("Failed to deserialize GameSaveHeader")));
}

TEST_F(StorageTest, AHeaderWithAnAbsurdBlockCountIsBroken) {
    NakamaService& phone = Phone();
    // Only a header is stored, without blocks. Two billion has to be refused like 0 and -1, not
    // taken as a number of blocks to fetch.
    for (const int count : {0, -1, 2'000'000'000}) {
        const GameSaveHeader header{.Id = GameSaveHeader::GenerateId(), .BlocksCount = count};
        Put(phone, header.Id + "-header", header.ToJson());
        EXPECT_THROW(Await(phone.DownloadGameSave(header.Id)), StorageObjectConsistencyException) << count;
    }
}

TEST_F(StorageTest, ScoresAreWrittenAndListedForTheSignedInPlayer) {
    engine::FolderCloud::Current().Leaderboards = {"stars"};
    NakamaService& phone = Phone();
    // The lower score comes second, so that the rule has something to reject: 30 must remain the
    // only entry.
    for (const int score : {30, 20}) Await(phone.WriteLeaderboardRecordAsync("stars", score, engine::ScoreRule::Best));
    const auto hasBestScore = ElementsAre(testing::Field(&engine::CloudScore::Score, 30));
    EXPECT_THAT(Await(phone.ListLeaderboardRecordsAsync("stars", 5)).Scores, hasBestScore);
    EXPECT_THAT(Await(phone.ListLeaderboardRecordsAroundOwnerAsync("stars", 5)).Scores, hasBestScore);
}

}  // namespace
}  // namespace cloud
