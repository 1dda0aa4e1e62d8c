/*
 * Checks what Log hands to the handlers of Log::Message and what it prints on stderr. The
 * fixture's handler copies each entry into three parallel lists, which the tests then compare.
 * Entries logged on another thread reach those lists only when the main thread calls
 * MainThread::RunPosted.
 */
#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/tasks/MainThread.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class LogTest : public testing::Test {
protected:
    void SetUp() override {
        Log::Message.Add([this](std::string_view text, std::string_view stack, LogLevel level) {
            texts.emplace_back(text);
            stacks.emplace_back(stack);
            levels.push_back(level);
        });
    }
    // The handler holds the fixture's address, so it has to be gone before the fixture is.
    void TearDown() override { Log::Message.Clear(); }

    std::vector<std::string> texts, stacks;
    std::vector<LogLevel> levels;
};

TEST_F(LogTest, TellsWhatWhereAndHowBad) {
    Log::Warning("late");
    try {
        throw KeyNotFound("lamp");
    } catch (...) {
        ReportException("Shelf::Awake");
    }
    EXPECT_THAT(texts, ElementsAre("late", "Shelf::Awake: KeyNotFound: lamp"));
    EXPECT_THAT(levels, ElementsAre(LogLevel::Warning, LogLevel::Exception));
    for (const auto& stack : stacks) EXPECT_THAT(stack, HasSubstr("TestBody"));
}

TEST_F(LogTest, StackTextCanBeSwitchedOffForALevel) {
    Log::SetStackText(LogLevel::Info, false);
    Log::Info("long");
    Log::Error("short");
    // The setting is static and TearDown clears only the handlers, so it would otherwise last into
    // later tests.
    Log::SetStackText(LogLevel::Info, true);
    EXPECT_EQ(stacks[0], "");
    EXPECT_NE(stacks[1], "");
}

TEST_F(LogTest, EntriesOfHandlersComeAfterwards) {
    std::vector<std::string> seen;
    Log::Message.Add([&](std::string_view text, std::string_view, LogLevel) {
        seen.push_back("> " + std::string(text));
        Log::Info("about " + std::string(text));
        seen.push_back("<");
    });
    Log::Info("a");
    // The entry logged while "a" is being handled follows its "<" instead of nesting inside it.
    // What the handler logs during "about a" is not delivered, or the chain would never end.
    EXPECT_THAT(seen, ElementsAre("> a", "<", "> about a", "<"));
    EXPECT_THAT(texts, ElementsAre("a", "about a"));
}

TEST_F(LogTest, EntriesOfWorkersComeOnTheMainThread) {
    std::thread([] { Log::Info("from afar"); }).join();
    EXPECT_TRUE(texts.empty());
    MainThread::RunPosted();
    EXPECT_THAT(texts, ElementsAre("from afar"));
}

TEST_F(LogTest, OnlyEntriesBeginAtTheMargin) {
    testing::internal::CaptureStderr();
    Log::Error("two\nerror: lines");
    // The second line is indented by two spaces, so its "error:" can't pass for a new entry.
    EXPECT_THAT(testing::internal::GetCapturedStderr(), StartsWith("error: two\n  error: lines\n  at "));
}

}  // namespace
}  // namespace engine
