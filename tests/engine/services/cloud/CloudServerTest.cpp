/*
 * Checks the client CloudServer by what a game can see: sessions, accounts, stored objects and
 * scores. Signing in gives a CloudSession, which is passed to the later calls; Wait steps the
 * engine until a call is over, and StatusOf turns a refusal into its number. Tests with TEST_P run
 * on each cloud that CloudsUnderTest() names. Those with TEST_F use FolderCloud in a temporary
 * folder, where faults, the network and the leaderboards can be set.
 */
#include "engine/services/cloud/CloudServer.h"

#include "engine/core/Guid.h"
#include "engine/services/Web.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/FolderCloud.h"
#include "engine/time/Clock.h"
#include "support/CloudUnderTest.h"
#include "support/TempFolder.h"
#include "support/Waiting.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class CloudTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({.PersistentFolder = _folder.Path, .IsDevelopmentBuild = true}); }
    void TearDown() override { Engine::Stop(); }

    // Returns the finished task, so that a following Result() gives the value or throws the task's
    // error.
    template <class T>
    static Task<T> Wait(Task<T> task) {
        EXPECT_TRUE(StepUntil([&] { return task.IsOver(); }));
        return task;
    }
    /// The status of the refusal, or 200.
    template <class T>
    static int StatusOf(Task<T> task) {
        // Only a refusal is turned into a number. A WebError passes through and fails the test, so
        // a lost connection is never mistaken for an answer of the server.
        try {
            Wait(task).Result();
            return 200;
        } catch (const CloudRefusal& refusal) {
            return refusal.Status;
        }
    }
    static std::vector<std::string> KeysOf(const std::vector<CloudObject>& objects) {
        std::vector<std::string> keys;
        for (const CloudObject& object : objects) keys.push_back(object.Key);
        return keys;
    }
    // A new id for each call keeps players of different tests and runs apart, also on a server
    // that remembers earlier ones.
    static std::string NewId() { return Guid::New().ToString(); }
    // The flag allows the account to be created; without it an unknown device is answered with
    // 404.
    CloudSession NewPlayer() { return Wait(_server->SignInWithDevice(NewId(), true)).Result(); }

    TempFolder _folder;
    // Uses the path of _folder, so it has to be declared after it. It is also set up before
    // SetUp() starts the engine.
    std::shared_ptr<CloudServer> _server = CloudServer::At(AddressOfCloud("standIn", _folder.Path));
};

/// What the stand-in and the real server both promise.
class CloudServerTest : public CloudTest, public testing::WithParamInterface<std::string> {
protected:
    CloudServerTest() { _server = CloudServer::At(AddressOfCloud(GetParam(), _folder.Path)); }
};
// The name of the cloud becomes part of the test's name, where GoogleTest accepts only letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(On, CloudServerTest, testing::ValuesIn(CloudsUnderTest()),
                         [](const auto& info) { return info.param; });

TEST_P(CloudServerTest, TwoPhonesOfOnePlayerMeet) {
    const std::string player = NewId();
    EXPECT_EQ(StatusOf(_server->SignInWithDevice(NewId(), false)), 404);
    const CloudSession phone = NewPlayer();
    Wait(_server->LinkCustomId(phone, player)).Result();
    const CloudSession tablet = Wait(_server->SignInWithCustomId(player, false)).Result();
    EXPECT_EQ(tablet.UserId(), phone.UserId());
    const CloudAccount account = Wait(_server->ReadAccount(tablet)).Result();
    EXPECT_EQ(account.UserId, phone.UserId());
    EXPECT_EQ(account.CustomId, player);
    // The id already belongs to the phone's account, so a third player can't take it over.
    EXPECT_EQ(StatusOf(_server->LinkCustomId(NewPlayer(), player)), 409);

    Wait(_server->LinkCustomId(phone, NewId())).Result();
    EXPECT_EQ(StatusOf(_server->SignInWithCustomId(player, false)), 404) << "a second custom id replaces the first";
}

TEST_P(CloudServerTest, KeepsObjectsForTheirOwner) {
    const CloudSession session = NewPlayer();
    for (const char* key : {"a", "b", "c", "d", "e", "f"})
        Wait(_server->Write(session, "Game Saves", key, R"({"raw": "x: \"y\",z", "n":[1,2.5e2,true]})")).Result();
    // A missing key is left out without an error, and the order of the objects is not promised.
    // The value can still be checked on the first one, because all were written with the same
    // text.
    const auto read = Wait(_server->Read(session, "Game Saves", {"c", "missing", "a"})).Result();
    ASSERT_THAT(KeysOf(read), UnorderedElementsAre("a", "c"));
    // The value comes back as equal JSON, not as the same text: the keys are sorted, 2.5e2 has
    // become 250 and the spacing is even. The inside of the string, which looks like JSON itself,
    // must stay untouched.
    EXPECT_EQ(read[0].Value, R"({"n": [1, 250, true], "raw": "x: \"y\",z"})");
    // Leaves five minutes for a server whose clock differs from the one here.
    EXPECT_LT(std::abs((Clock::UtcNow() - read[0].CreateTime).TotalSeconds()), 300);

    // Deleting is all or nothing: one missing or repeated key refuses the whole request. The list
    // below still has "a", which both refused requests had named.
    EXPECT_EQ(StatusOf(_server->Delete(session, "Game Saves", {"a", "missing"})), 400);
    EXPECT_EQ(StatusOf(_server->Delete(session, "Game Saves", {"a", "a"})), 400);
    Wait(_server->Delete(session, "Game Saves", {"b"})).Result();
    // With "b" gone, five objects are left: a, c and d fill the first page, e and f the second. An
    // empty cursor marks the last page.
    const auto first = Wait(_server->List(session, "Game Saves", 3)).Result();
    EXPECT_THAT(KeysOf(first.Objects), ElementsAre("a", "c", "d"));
    const auto last = Wait(_server->List(session, "Game Saves", 3, first.Cursor)).Result();
    EXPECT_THAT(KeysOf(last.Objects), ElementsAre("e", "f"));
    EXPECT_EQ(last.Cursor, "");

    EXPECT_TRUE(Wait(_server->List(NewPlayer(), "Game Saves", 3)).Result().Objects.empty());
    EXPECT_EQ(StatusOf(_server->List(session, "Game Saves", 0)), 400);
}

TEST_P(CloudServerTest, SessionsAreRenewedAndEnded) {
    const CloudSession session = NewPlayer();
    // Builds the session from its two tokens alone, as a game does with tokens it has saved, and
    // shows that this is enough to refresh it.
    const CloudSession restored = CloudSession::FromTokens(session.AccessToken(), session.RefreshToken());
    EXPECT_FALSE(restored.IsExpiredAt(Clock::UtcNow()) || restored.IsRefreshExpired());
    const CloudSession renewed = Wait(_server->Refresh(restored)).Result();
    EXPECT_EQ(StatusOf(_server->ReadAccount(session)), 200) << "the old token stays valid";
    EXPECT_EQ(Wait(_server->ReadAccount(renewed)).Result().UserId, session.UserId());
    Wait(_server->SignOut(renewed)).Result();
    EXPECT_EQ(StatusOf(_server->ReadAccount(renewed)), 401);
}

TEST_F(CloudTest, ASessionNeedsAUserAndLogsNoSecret) {
    // Having three parts is not enough for a token, as the last three texts show: without a user
    // it is refused with FormatError.
    for (const char* broken : {"", "one", "a.b.c", "e30.!.e30", "e30.e30.e30"})
        EXPECT_THROW(CloudSession::FromTokens(broken, ""), FormatError) << broken;
    const CloudSession session = NewPlayer();
    for (const std::string& secret : {session.AccessToken(), session.RefreshToken(), session.UserId()})
        EXPECT_EQ(session.ToString().find(secret), std::string::npos);
}

TEST_F(CloudTest, TellsRefusalFromSilence) {
    const CloudSession session = NewPlayer();
    // An answer that can't be understood must end in an error. Taken for an empty list, it would
    // look as if the player had no saves.
    FolderCloud::Current().FaultOf = [](const WebRequest&) { return FolderCloud::Fault::Rubbish; };
    EXPECT_THROW(Wait(_server->List(session, "Saves", 5)).Result(), WebError) << "it is not an empty list";
    FolderCloud::Current().FaultOf = {};
    DesktopDevice::Current().Network = Reachability::None;
    EXPECT_THROW(NewPlayer(), WebError);
    // Has to be set back, as the errors expected below must come from cancelling and from the
    // addresses and not from the missing network.
    DesktopDevice::Current().Network = Reachability::CarrierData;

    CancellationSource source;
    const auto cancelled = _server->SignInWithDevice(NewId(), true, source.Token());
    // No frame is stepped between sending and cancelling, so this cancels a request that has only
    // just begun.
    source.Cancel();
    EXPECT_THROW(Wait(cancelled).Result(), Cancelled);
    // An empty address gives a refusal, while a plain http address of another host gives a
    // WebError.
    EXPECT_THROW(Wait(CloudServer::At({})->SignInWithDevice(NewId(), true)).Result(), CloudRefusal);
    EXPECT_THROW(Wait(CloudServer::At({"http", "example.com", 0, "key"})->SignInWithDevice(NewId(), true)).Result(),
                 WebError)
        << "the key never travels in the clear";
}

TEST_F(CloudTest, RanksScores) {
    FolderCloud::Current().Leaderboards = {"stars"};
    std::vector<CloudSession> players;
    for (const int score : {20, 50, 10, 40}) {
        players.push_back(NewPlayer());
        Wait(_server->WriteScore(players.back(), "stars", score)).Result();
    }
    // Adds to the 20 that this player had, which makes 45 and moves the player from third place to
    // second. The order is now 50, 45, 40, 10.
    Wait(_server->WriteScore(players[0], "stars", 25, ScoreRule::Increment)).Result();
    const auto scoresOf = [](const CloudScorePage& page) {
        std::vector<std::int64_t> scores;
        for (const CloudScore& score : page.Scores) scores.push_back(score.Score);
        return scores;
    };
    const auto page = Wait(_server->ListScores(players[0], "stars", 3)).Result();
    EXPECT_THAT(scoresOf(page), ElementsAre(50, 45, 40));
    EXPECT_THAT(scoresOf(Wait(_server->ListScores(players[0], "stars", 3, page.Cursor)).Result()), ElementsAre(10));
    // The player with 40 stands in the middle of the three, with one neighbour above and one
    // below.
    EXPECT_THAT(scoresOf(Wait(_server->ListScoresAroundPlayer(players[3], "stars", 3)).Result()),
                ElementsAre(45, 40, 10));
    EXPECT_EQ(StatusOf(_server->ListScores(players[0], "stars", 3, "junk")), 400);
}

}  // namespace
}  // namespace engine
