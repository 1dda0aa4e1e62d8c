/*
 * Replays recorded exchanges in both directions. The first test lets a TestServer give the
 * recorded answers, picks the client call that fits each request, and compares what the client
 * sent with the recording. The second hands the recorded requests to FolderCloud and compares its
 * answers with the recorded ones. Both read the recording through At(), which fills placeholders
 * from "values"; the second test changes these fillings as it goes, so there the order of the
 * exchanges matters.
 */
#include "engine/data/Json.h"
#include "engine/services/cloud/CloudAnswers.h"
#include "engine/services/desktop/FolderCloud.h"
#include "engine/text/Encoding.h"
#include "engine/time/Clock.h"
#include "support/TempFolder.h"
#include "support/TestServer.h"
#include "support/Waiting.h"

#include <gmock/gmock.h>

#include <fstream>
#include <iterator>
#include <mutex>

namespace engine {
namespace {

/// exchanges.json holds requests with the answers of a real server. Tokens and keys in it are placeholders.
class RecordedExchangesTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({.PersistentFolder = folder.Path, .IsDevelopmentBuild = true});
        // The path is relative, so the tests must be run from the folder that contains "tests".
        std::ifstream file("tests/engine/services/cloud/exchanges.json");
        recording = ReadJson(std::string(std::istreambuf_iterator<char>(file), {}));
        // Without this count an empty or shortened recording would let the loops pass with little
        // or nothing checked. A failure here also keeps the test body from running.
        ASSERT_EQ(Exchanges().size(), 39u);
        // Fillings known from the start. Those for tokens, ids and cursors are added by the tests.
        values = {{"base64(<server key>:)", ToBase64("right:")},
                  {"base64(<wrong key>:)", ToBase64("wrong:")},
                  {"<262133 times x>", std::string(262'133, 'x')}};
    }
    void TearDown() override { Engine::Stop(); }

    const DataValue::Array& Exchanges() const { return *recording.Find("exchanges")->As<DataValue::Array>(); }
    /// A text, or JSON for anything else, with the placeholders filled in; empty when the path leads nowhere.
    std::string At(const DataValue& value, std::initializer_list<const char*> path) const {
        // Follows the names one by one and stops at the first that is missing or null. Nothing is
        // changed in the recording itself, so a later call can fill the same placeholder with
        // another value.
        const DataValue* at = &value;
        for (const char* name : path)
            if (at = at->Find(name); !at || at->IsNull()) return "";
        // A number or an object has no text and is written as JSON, so the status 200 becomes
        // "200".
        std::string text = at->ToText().value_or(WriteJson(*at));
        // The search goes on behind each filling, so a filling that contains its own placeholder
        // can't keep the loop going for ever.
        for (const auto& [placeholder, filling] : values)
            for (std::size_t i = 0; (i = text.find(placeholder, i)) != std::string::npos; i += filling.size())
                text.replace(i, placeholder.size(), filling);
        return text;
    }
    /// The parts of an answer that the game uses, in a form that can be compared.
    static std::string Listed(const std::vector<CloudObject>& objects) {
        // One "key=value" line for each object. The times are left out, since those of FolderCloud
        // come from the clock of the test.
        std::string text;
        for (const CloudObject& object : objects) text += object.Key + "=" + object.Value + "\n";
        return text;
    }

    TempFolder folder;
    DataValue recording;
    std::map<std::string, std::string> values;
};

TEST_F(RecordedExchangesTest, TheClientSendsSuchRequestsAndUnderstandsSuchAnswers) {
    // Makes a token of three parts from the recorded claims, so that CloudSession can read the
    // user and the expiry. The placeholder's name is the last part, which keeps tokens with equal
    // claims apart.
    for (const auto& [name, token] : *recording.Find("tokens")->As<DataValue::Object>())
        values[name] = "e30." + ToBase64Url(WriteJson(*token.Find("claims"))) + "." + ToBase64Url(name);
    // Guards "sent" and "reply", which the server's function and the test share. All three are
    // declared before the server, so they outlive it.
    std::mutex lock;
    TestServer::Request sent;
    TestServer::Answer reply;
    const TestServer server([&](const TestServer::Request& request) {
        const std::scoped_lock hold(lock);
        sent = request;
        return reply;
    });
    // CloudServer takes the scheme by itself, so it is cut off the address here.
    const std::string host = server.Address().substr(std::string_view("http://").size());

    for (const DataValue& exchange : Exchanges()) {
        const std::string what = At(exchange, {"what"}), path = At(exchange, {"request", "path"});
        if (what == "read without user_id finds nothing" || what == "read another player's object")
            continue;  // the client always names its own user
        SCOPED_TRACE(what);
        const std::string authorization = At(exchange, {"request", "authorization"});
        // Both bodies are read again from their filled-in text, so that they contain tokens where
        // the recording has placeholders.
        const DataValue body = ReadJson(At(exchange, {"request", "body"}));
        const DataValue answer = ReadJson(At(exchange, {"response", "body"}));
        const int status = std::stoi(At(exchange, {"response", "status"}));
        {
            // The answer has to be in place before the client sends anything.
            const std::scoped_lock hold(lock);
            reply = {.Status = status, .Body = WriteJson(answer)};
        }

        // The server key belongs to the address, so each exchange gets a client of its own.
        // "right" and "wrong" match the two keys filled in by SetUp().
        const CloudServer client({"http", host, 0, what == "wrong server key" ? "wrong" : "right"});
        const auto has = [&](const char* part) { return path.find(part) != std::string::npos; };
        // Gives everything behind "start", up to the end of the path. For "limit=3&cursor=abc",
        // after("limit=") is "3&cursor=abc", of which std::stoi reads the 3; a cursor must come
        // last in the path to be cut out correctly.
        const auto after = [&](const std::string& start) {
            return has(start.c_str()) ? path.substr(path.find(start) + start.size()) : "";
        };
        // Result() throws what the task threw, so a refusal reaches the catch blocks below.
        const auto wait = [](auto task) {
            EXPECT_TRUE(StepUntil([&] { return task.IsOver(); }));
            return task.Result();
        };
        // Skips the 7 characters of "Bearer ". Requests that authorize in another way don't use
        // the session's token, but the session must still be readable, so "<access-1>" takes its
        // place. The refresh token is found in the body, under "token" when refreshing and under
        // "refresh_token" otherwise.
        const CloudSession session = CloudSession::FromTokens(
            authorization.starts_with("Bearer") ? authorization.substr(7) : values["<access-1>"],
            At(body, {has("/refresh") ? "token" : "refresh_token"}));
        std::vector<std::string> keys;
        if (const DataValue* ids = body.Find("object_ids"))
            for (const DataValue& id : *ids->As<DataValue::Array>()) keys.push_back(At(id, {"key"}));
        // The user and the expiry are not in the answer itself; they must have been read from the
        // claims of the token.
        const auto expectSession = [&](const CloudSession& got) {
            EXPECT_EQ(got.AccessToken() + got.RefreshToken(), At(answer, {"token"}) + At(answer, {"refresh_token"}));
            EXPECT_EQ(got.UserId().size(), 36u);
            EXPECT_EQ(got.ExpireTime().Year(), 2026);
        };
        // An answer without "objects" stands for an empty list and must not be an error.
        const auto expectObjects = [&](const std::vector<CloudObject>& got) {
            const DataValue* recorded = answer.Find("objects");
            ASSERT_EQ(got.size(), recorded ? recorded->Count() : 0);
            for (std::size_t i = 0; i < got.size(); ++i) {
                EXPECT_EQ(got[i].Value, At(recorded->As<DataValue::Array>()->at(i), {"value"}));
                EXPECT_EQ(got[i].CreateTime, DateTime(2026, 12, 26, 11, 29, 55, DateTimeKind::Utc));
            }
        };

        // Stays at 200 when no call throws.
        int refusedWith = 200;
        try {
            // The first match decides, so the order matters. "/delete" and "/storage/" must come
            // before "/storage", which would match them too. Writing and reading differ only in
            // their body: "objects" means writing and is asked for before the branch that reads.
            if (has("authenticate/device")) {
                expectSession(wait(client.SignInWithDevice(At(body, {"id"}), has("=true"))));
            } else if (has("authenticate/custom")) {
                expectSession(wait(client.SignInWithCustomId(At(body, {"id"}), has("=true"))));
            } else if (has("link/")) {
                wait(has("device") ? client.LinkDevice(session, At(body, {"id"}))
                                   : client.LinkCustomId(session, At(body, {"id"})));
            } else if (has("/refresh")) {
                expectSession(wait(client.Refresh(session)));
            } else if (has("/logout")) {
                wait(client.SignOut(session));
            } else if (has("/account")) {
                EXPECT_EQ(wait(client.ReadAccount(session)).UserName, "AygazpkDay");
            } else if (has("/delete")) {
                wait(client.Delete(session, "Game Saves", keys));
            } else if (has("/storage/")) {
                const auto page =
                    wait(client.List(session, "Game Saves", std::stoi(after("limit=")), after("cursor=")));
                expectObjects(page.Objects);
                EXPECT_EQ(page.Cursor, At(answer, {"cursor"}));
            } else if (const DataValue* objects = body.Find("objects")) {
                const DataValue& object = objects->As<DataValue::Array>()->front();
                wait(client.Write(session, "Game Saves", At(object, {"key"}), At(object, {"value"})));
            } else if (has("/storage")) {
                expectObjects(wait(client.Read(session, "Game Saves", keys)));
            } else if (has("limit=")) {
                const CloudScore score = wait(client.ListScores(session, "wire", 5)).Scores.at(0);
                EXPECT_TRUE(score.Score == 20 && score.Rank == 1);
            } else {
                wait(client.WriteScore(session, after("leaderboard/"), std::stoi(At(body, {"score"}))));
            }
        } catch (const CloudRefusal& refusal) {
            refusedWith = refusal.Status;
        } catch (const WebError&) {
            // The client reports a failure inside the server as WebError, which carries no status
            // here, so 500 is put in for the comparison.
            refusedWith = 500;
        }
        // A "too large" message must become CloudRefusal::TooLarge, whatever status was recorded.
        // In all other cases the recorded status has to come through.
        EXPECT_EQ(refusedWith, At(answer, {"message"}).ends_with("too large") ? CloudRefusal::TooLarge : status);

        const std::scoped_lock hold(lock);
        EXPECT_EQ(sent.Method + " " + sent.Path, At(exchange, {"request", "method"}) + " " + path);
        EXPECT_EQ(sent.Headers["authorization"], authorization);
        // Compares the values and not the text, so spacing doesn't matter. The message is cut
        // short because one body contains 262,133 letters.
        EXPECT_TRUE(ReadJson(sent.Body) == body) << sent.Body.substr(0, 300);
    }
}

TEST_F(RecordedExchangesTest, TheStandInAnswersLikeTheRealServer) {
    // The clock is set by hand, so that tokens expire only through the two advances in the loop.
    Clock::Set(DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind::Utc));
    // Uses the same key and leaderboard as the recorded requests. The limit is only 11 bytes above
    // the 262,133 letters of the long filling.
    FolderCloud::Current() = {.MaxRequestBytes = 262'144, .ServerKey = "right", .Leaderboards = {"wire"}};
    // One folder serves the whole loop: each exchange finds the players, objects and scores that
    // the earlier ones left, so none can be skipped or moved.
    for (const DataValue& exchange : Exchanges()) {
        const std::string what = At(exchange, {"what"});
        SCOPED_TRACE(what);
        if (what == "expired access token") Clock::Advance(TimeSpan::FromSeconds(60));
        if (what == "expired refresh token") Clock::Advance(TimeSpan::FromHours(1));
        const WebAnswer got =
            FolderCloud::Answer(folder.Path, {At(exchange, {"request", "method"}),
                                              At(exchange, {"request", "path"}),
                                              {{"Authorization", At(exchange, {"request", "authorization"})}},
                                              At(exchange, {"request", "body"})});
        // "real" is the recording as it stands, with its placeholders. At() fills them for
        // comparing, while the loop below needs them unfilled as names.
        const DataValue answer = ReadJson(got.Text()), &real = *exchange.Find("response")->Find("body");
        EXPECT_EQ(std::to_string(got.Status), At(exchange, {"response", "status"}));
        EXPECT_EQ(At(answer, {"message"}), At(real, {"message"}));
        // An empty recorded answer is compared as well, since it means that no objects were found.
        if (real.Find("objects") || real.Count() == 0)
            EXPECT_EQ(Listed(CloudAnswers::ToObjects(answer).Objects), Listed(CloudAnswers::ToObjects(real).Objects));

        // Refreshing must give back the refresh token of the first sign-in and not a new one.
        if (what.starts_with("refresh:")) EXPECT_EQ(At(answer, {"refresh_token"}), values["<refresh-1>"]);
        // Later requests carry the stand-in's own tokens, ids and cursors.
        for (const char* name : {"token", "refresh_token", "cursor"}) {
            ASSERT_EQ(answer.Find(name) != nullptr, real.Find(name) != nullptr) << name;
            // The recorded text is the placeholder itself. After an answer with "<access-1>" as
            // its token, each later request that names "<access-1>" is sent with the token
            // FolderCloud has just made.
            if (real.Find(name)) values[*real.Find(name)->ToText()] = At(answer, {name});
        }
        // Later requests also name the user's id, which appears in no answer as a field of its
        // own. It is taken from the new token and replaces the recorded id.
        if (what == "new device (Ann)")
            values[At(recording, {"tokens", "<access-1>", "claims", "uid"})] = CloudAnswers::ToSession(answer).UserId();
    }
}

}  // namespace
}  // namespace engine
