/*
 * Sends requests through Web and Transfer to a TestServer, whose answers each test gives as a
 * function, and steps the engine until they are over. It separates the ways a request can end: an
 * answer with any status, a broken connection as WebError, and cancelling as Cancelled. The last
 * test needs no server and checks which addresses are accepted in each kind of build.
 */
#include "engine/services/Web.h"

#include "engine/services/Transfer.h"
#include "support/TestServer.h"
#include "support/Waiting.h"

#include <gtest/gtest.h>

namespace engine {

class WebTest : public testing::Test {
protected:
    // The test server is asked over plain http, which the table in the last test accepts for a
    // local address only in a development build.
    void SetUp() override { Engine::Start({.IsDevelopmentBuild = true}); }
    void TearDown() override { Engine::Stop(); }

    // Gives the task back so that Result() can follow in the same line. If the task never ends,
    // the expectation fails and the unfinished task is returned.
    static Task<WebAnswer> Wait(Task<WebAnswer> task) {
        EXPECT_TRUE(StepUntil([&] { return task.IsOver(); }));
        return task;
    }
};

TEST_F(WebTest, BringsWhatTheServerSaysARefusalIncluded) {
    TestServer server([](const TestServer::Request& request) -> TestServer::Answer {
        // The 403 must arrive as an ordinary answer and not as an exception. Header names are
        // compared without regard to case in both directions: "X-Key" is found here as "x-key",
        // and the client finds "X-Room" as "x-room".
        return {.Status = request.Method == "POST" ? 403 : 200,
                .Body = request.Path + " " + request.Headers.at("x-key") + " " + request.Body,
                .Headers = {"X-Room: kitchen"}};
    });
    auto get = Wait(Web::Send({.Address = server.Address() + "/rooms", .Headers = {{"X-Key", "7"}}})).Result();
    EXPECT_EQ(get.Status, 200);
    EXPECT_EQ(get.Text(), "/rooms 7 ");
    EXPECT_EQ(get.Header("x-room"), "kitchen");

    auto post =
        Wait(
            Web::Send({.Method = "POST", .Address = server.Address() + "/", .Headers = {{"X-Key", "8"}}, .Body = "{}"}))
            .Result();
    EXPECT_EQ(post.Status, 403);
    EXPECT_EQ(post.Text(), "/ 8 {}");
}

TEST_F(WebTest, TriesReadingOnceMoreButNeverWriting) {
    TestServer server(
        [](const TestServer::Request&) -> TestServer::Answer { return {.Body = "half", .BreaksAfter = 2}; });
    EXPECT_THROW(Wait(Web::Send({.Address = server.Address()})).Result(), WebError);
    // The count runs on through the test: the failed GET was sent twice, and the POST adds only
    // one, which makes 3. A write may have been carried out before the connection broke, so
    // sending it again could do it twice.
    EXPECT_EQ(server.RequestCount(), 2);
    EXPECT_THROW(Wait(Web::Send({.Method = "POST", .Address = server.Address()})).Result(), WebError);
    EXPECT_EQ(server.RequestCount(), 3);
}

TEST_F(WebTest, ASlowUploadIsNotTakenForSilence) {
    TestServer server([](const TestServer::Request&) -> TestServer::Answer { return {}; });
    // The server pauses between its reads, and the transfer may be silent for one second at most.
    // Bytes going out must count as a sign of life, since no answer can come before the body has
    // been read.
    server.ReadPauseMilliseconds = 30;
    Transfer transfer({.Method = "PUT", .Address = server.Address(), .Body = std::string(1'200'000, ' ')},
                      {.SilentSeconds = 1});
    ASSERT_TRUE(StepUntil([&] { return transfer.IsOver(); }));
    EXPECT_EQ(transfer.Answer().Status, 200);
}

TEST_F(WebTest, CancellingEndsTheWaitWithAnErrorOfItsOwn) {
    // The delay keeps the answer away during the three frames before Cancel(), so that the task is
    // still waiting when it is cancelled.
    TestServer server([](const TestServer::Request&) -> TestServer::Answer { return {.DelayMilliseconds = 200}; });
    CancellationSource source;
    auto task = Web::Send({.Address = server.Address()}, source.Token());
    Engine::Steps(3);
    EXPECT_FALSE(task.IsOver());
    source.Cancel();
    Engine::Steps(2);
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_THROW(task.Result(), Cancelled);
}

TEST_F(WebTest, AsksOnlyAddressesThatCanBeTrusted) {
    struct {
        const char* address;
        bool inDevelopment, inShop;
    } cases[] = {
        {"https://content.example/a", true, true},          {"http://content.example/a", false, false},
        {"http://127.0.0.1:8080/a", true, false},           {"http://127.0.0.1@content.example/a", false, false},
        {"http://127.0.0.1.content.example", false, false}, {"file:///etc/hosts", true, false},
        {"ftp://content.example/a", false, false},          {"", false, false},
    };
    for (const auto& [address, inDevelopment, inShop] : cases) {
        // The answer depends on how the engine was started, so each address is checked after a
        // start of either kind.
        Engine::Start({.IsDevelopmentBuild = true});
        EXPECT_EQ(Web::IsTrusted(address), inDevelopment) << address;
        Engine::Start({.IsDevelopmentBuild = false});
        EXPECT_EQ(Web::IsTrusted(address), inShop) << address;
    }
}

}  // namespace engine
