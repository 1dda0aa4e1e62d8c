/*
 * Tests the cloud client against a server that lives in a temporary folder: accounts, stored
 * objects, sessions, refusals and ranked scores. Each request returns a task; Wait steps the
 * engine until it is over, and Result then gives the value or throws what went wrong. The clock is
 * set to a fixed moment and moved by hand, so ages and expiry can be tested without waiting.
 */
#include "engine/services/CloudServer.h"

#include "engine/core/Clock.h"
#include "engine/services/Web.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "support/TempFolder.h"
#include "support/Waiting.h"

#include <gmock/gmock.h>

namespace engine {

using testing::ElementsAre;

class CloudServerTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({.PersistentFolder = _folder.Path});
        Clock::Set(DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind::Utc));
    }
    void TearDown() override { Engine::Stop(); }

    template <class T>
    static Task<T> Wait(Task<T> task) {
        // Checks that the task ends, not how: a failure stays inside until Result is called, where
        // the tests expect it.
        EXPECT_TRUE(StepUntil([&] { return task.IsOver(); }));
        return task;
    }
    static std::vector<std::string> KeysOf(const std::vector<CloudObject>& objects) {
        std::vector<std::string> keys;
        for (const CloudObject& object : objects) keys.push_back(object.Key);
        return keys;
    }

    // Must stay above _server, whose initializer uses the path; members are built in the order of
    // their declaration.
    TempFolder _folder;
    std::shared_ptr<CloudServer> _server = CloudServer::At({.Scheme = "folder", .Host = _folder.Path + "/cloud"});
};

TEST_F(CloudServerTest, TwoPhonesOfOnePlayerMeet) {
    // With false an unknown device is refused; the same call with true creates its account.
    EXPECT_THROW(Wait(_server->SignInWithDevice("phone", false)).Result(), CloudRefusal);
    CloudSession phone = Wait(_server->SignInWithDevice("phone", true)).Result();
    Wait(_server->LinkCustomId(phone, "player")).Result();
    CloudSession tablet = Wait(_server->SignInWithCustomId("player", false)).Result();
    EXPECT_EQ(tablet.UserId(), phone.UserId());
    EXPECT_EQ(Wait(_server->ReadAccount(tablet)).Result().UserId, phone.UserId());

    CloudSession stranger = Wait(_server->SignInWithDevice("other", true)).Result();
    EXPECT_NE(stranger.UserId(), phone.UserId());
    // The id already belongs to the first account, so a second one can't claim it.
    EXPECT_THROW(Wait(_server->LinkCustomId(stranger, "player")).Result(), CloudRefusal);
}

TEST_F(CloudServerTest, KeepsObjectsForTheirOwner) {
    CloudSession session = Wait(_server->SignInWithDevice("phone", true)).Result();
    for (const char* key : {"a", "b", "c", "d", "e", "f"}) {
        Wait(_server->Write(session, "Saves", key, R"({"raw": "x: \"y\",z", "n":[1,2]})")).Result();
        Clock::Advance(TimeSpan::FromSeconds(1));
    }
    // Objects come back in the order asked for, and a missing key is left out rather than failing
    // the request.
    auto read = Wait(_server->Read(session, "Saves", {"c", "missing", "a"})).Result();
    EXPECT_THAT(KeysOf(read), ElementsAre("c", "a"));
    // The JSON returns with uniform spacing, "n":[1,2] as "n": [1, 2], while colons, commas and
    // escaped quotes inside the string stay as they were.
    EXPECT_EQ(read[0].Value, R"({"raw": "x: \"y\",z", "n": [1, 2]})");
    // c was written third, after two advances of one second. Rounding drops the fraction of a
    // second.
    EXPECT_EQ(read[0].CreateTime.RoundDown(TimeSpan::FromSeconds(1)), DateTime(2030, 1, 1, 0, 0, 2));

    Wait(_server->Delete(session, "Saves", {"b", "missing"})).Result();
    // An empty list of keys deletes nothing, not everything: the five other objects are still
    // listed below.
    Wait(_server->Delete(session, "Saves", {})).Result();
    // Five objects in pages of three: a, c, d and then e, f. The empty cursor marks the last page.
    auto first = Wait(_server->List(session, "Saves", 3)).Result();
    EXPECT_THAT(KeysOf(first.Objects), ElementsAre("a", "c", "d"));
    auto last = Wait(_server->List(session, "Saves", 3, first.Cursor)).Result();
    EXPECT_THAT(KeysOf(last.Objects), ElementsAre("e", "f"));
    EXPECT_EQ(last.Cursor, "");

    CloudSession stranger = Wait(_server->SignInWithDevice("other", true)).Result();
    EXPECT_TRUE(Wait(_server->List(stranger, "Saves", 3)).Result().Objects.empty());
    EXPECT_THROW(Wait(_server->Write(session, "Saves", "g", "no JSON")).Result(), CloudRefusal);
}

TEST_F(CloudServerTest, SessionsEndAndAreRenewed) {
    CloudSession session = Wait(_server->SignInWithDevice("phone", true)).Result();
    CloudSession restored = CloudSession::FromTokens(session.AccessToken(), session.RefreshToken());
    EXPECT_EQ(restored.ToString(), session.ToString());
    // The text of a session must not contain its access token, so printing one doesn't give it
    // away.
    EXPECT_EQ(restored.ToString().find(session.AccessToken()), std::string::npos);

    // Two hours outlast the access token but not the refresh token, so reading is refused while
    // renewing still works.
    Clock::Advance(TimeSpan::FromHours(2));
    EXPECT_TRUE(restored.IsExpired());
    EXPECT_FALSE(restored.IsRefreshExpired());
    EXPECT_THROW(Wait(_server->ReadAccount(restored)).Result(), CloudRefusal);
    CloudSession renewed = Wait(_server->Refresh(restored)).Result();
    EXPECT_EQ(Wait(_server->ReadAccount(renewed)).Result().UserId, session.UserId());
    Wait(_server->SignOut(renewed)).Result();
    // Signing out ends the renewed session at once, long before its time is up.
    EXPECT_THROW(Wait(_server->ReadAccount(renewed)).Result(), CloudRefusal);

    for (const char* broken : {"", "one", "a.b.c", "e30.!.e30"})
        EXPECT_THROW(CloudSession::FromTokens(broken, ""), FormatError) << broken;
}

TEST_F(CloudServerTest, TellsRefusalFromSilence) {
    DesktopDevice::Current().Network = Reachability::None;
    EXPECT_THROW(Wait(_server->SignInWithDevice("phone", true)).Result(), WebError);
    // Brings the network back, so that the failures below have other causes.
    DesktopDevice::Current().Network = Reachability::CarrierData;
    CancellationSource source;
    auto cancelled = _server->SignInWithDevice("phone", true, source.Token());
    // Cancelled before Wait takes its first step.
    source.Cancel();
    EXPECT_THROW(Wait(cancelled).Result(), Cancelled);
    EXPECT_THROW(Wait(CloudServer::At({})->SignInWithDevice("phone", true)).Result(), CloudRefusal);
}

TEST_F(CloudServerTest, RanksScores) {
    std::vector<CloudSession> players;
    for (int score : {20, 50, 10, 40}) {
        players.push_back(Wait(_server->SignInWithDevice(std::to_string(score), true)).Result());
        Wait(_server->WriteScore(players.back(), "stars", score)).Result();
    }
    // Adds to the score instead of replacing it: 20 + 25 = 45 lifts this player from third place
    // to second.
    Wait(_server->WriteScore(players[0], "stars", 25, ScoreRule::Increment)).Result();
    auto scoresOf = [](const CloudScorePage& page) {
        std::vector<std::int64_t> scores;
        for (const CloudScore& score : page.Scores) scores.push_back(score.Score);
        return scores;
    };
    auto page = Wait(_server->ListScores(players[0], "stars", 3)).Result();
    EXPECT_THAT(scoresOf(page), ElementsAre(50, 45, 40));
    EXPECT_THAT(scoresOf(Wait(_server->ListScores(players[0], "stars", 3, page.Cursor)).Result()), ElementsAre(10));
    // The player with 40 stands third of 50, 45, 40, 10, so three entries around it are one above,
    // itself and one below.
    EXPECT_THAT(scoresOf(Wait(_server->ListScoresAroundPlayer(players[3], "stars", 3)).Result()),
                ElementsAre(45, 40, 10));
}

}  // namespace engine
