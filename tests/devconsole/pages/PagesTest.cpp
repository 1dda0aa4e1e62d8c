/*
 * Feeds log messages, frame times and system records into the ready-made pages and overlays, and
 * checks the labels, counters and clipboard text that come out. Log messages are queued first and
 * reach rows and counters as frames pass, so a test sends, then steps or opens, then reads. The
 * frame rate arithmetic is tested on its own, without a console.
 */
#include "devconsole/core/ConsoleUtils.h"
#include "devconsole/pages/FpsMeterOverlay.h"
#include "devconsole/pages/SystemInfoWindow.h"
#include "devconsole/pages/log/EngineLogConsolePage.h"
#include "support/ConsoleTest.h"

namespace devconsole {
namespace {

using engine::LogLevel;
using testing::EndsWith;
using testing::HasSubstr;

class LogPageTest : public ConsoleTest {
protected:
    // Clearing first keeps earlier listeners from hearing the floods sent below. The fresh cache
    // becomes the current one before Init builds the page that shows its records.
    LogPageTest() {
        engine::Log::Message.Clear();
        std::make_shared<LogRecordsCache>()->TrySetAsCurrent();
        Init([this](IDevConsoleDesigner& designer) { page = &AddEngineLogPage(designer); });
    }
    /// Without the detour over standard error.
    static void Send(int count, LogLevel level, const std::string& text = "message") {
        for (int i = 0; i < count; ++i) engine::Log::Message(text + std::to_string(i), "\nCaller()\nmain()", level);
    }
    std::vector<LogRecordView*> Rows(bool withHidden = false) const {
        return page->Owner().AllBelow<LogRecordView>(withHidden);
    }
    std::string Count(const std::string& button) const {
        return page->GetTransform().FindPath("Filters/" + button)->Get<ToolbarToggleButton>()->BottomText();
    }

    EngineLogConsolePage* page = nullptr;
};

TEST_F(LogPageTest, FiltersHideRowsAndClearForgetsThem) {
    Send(1, LogLevel::Exception);
    Send(2, LogLevel::Warning);
    Send(3, LogLevel::Info);
    Open();
    // Just the error filter is on at first, and an exception counts as an error, so one of six
    // records is visible. Switching Info on and Errors off leaves the three info rows.
    ASSERT_EQ(Rows().size(), 1u);
    EXPECT_THAT(Rows()[0]->Owner().Below<engine::Text>()->Value(),
                EndsWith("] message0\n</color><color=#999999>Caller()</color>"));
    EXPECT_EQ(Count("Errors") + Count("Warnings") + Count("Info"), "123");
    TapLabel("Info");
    TapLabel("Errors");
    EXPECT_EQ(Rows().size(), 3u);
    TapLabel("Clear");
    EXPECT_TRUE(Rows(true).empty());
    EXPECT_EQ(Count("Errors") + Count("Warnings") + Count("Info"), "000");
}

TEST_F(LogPageTest, AFloodIsCountedExactlyInBoundedMemoryAndEndsOnTheNewestRow) {
    Send(1000, LogLevel::Warning);
    engine::Engine::Steps(3);
    // A frame takes in 256 records, so three frames give 768 of the 1000. The flood after it
    // overfills the queue, which stays within MaxQueued; records that lose their place are still
    // counted, while the list keeps 256 rows.
    EXPECT_EQ(Count("Warnings"), "768");
    Send(100'000, LogLevel::Error);
    EXPECT_LE(LogRecordsCache::Current()->Count(), LogRecordsCache::MaxQueued);
    engine::Engine::Steps(10);
    EXPECT_EQ(Count("Warnings") + " " + Count("Errors"), "1000 100000");
    Open();
    ASSERT_EQ(Rows(true).size(), 256u);
    EXPECT_EQ(Rows().back()->Record().Message, "message99999");
    EXPECT_NEAR(Fingers::PlaceOf(Rows().back()->Owner()).y, 175, 20);
}

TEST_F(LogPageTest, FollowingResumesAtTheEndOnlyIfADragStoppedIt) {
    Send(40, LogLevel::Error);
    Open();
    // The finger first moves down by 400, which shows older rows and stops the following, then up
    // by 700, which is more than enough to reach the end again. The wait lets the scrolling settle
    // before the mode is read.
    const auto scrollAwayAndBack = [this] {
        Fingers::Drag({500, 1200}, {500, 800});
        EXPECT_NE(page->Autoscroll(), AutoscrollMode::Enabled);
        Fingers::Drag({500, 600}, {500, 1300});
        Fingers::Wait(1);
    };
    scrollAwayAndBack();
    EXPECT_EQ(page->Autoscroll(), AutoscrollMode::Enabled);
    TapLabel("Follow");
    scrollAwayAndBack();
    EXPECT_EQ(page->Autoscroll(), AutoscrollMode::DisabledByButton);
}

TEST_F(LogPageTest, DetailsShortenALongMessageButCopyAllOfIt) {
    const std::string message(15'000, 'x');
    Send(1, LogLevel::Assert, message);
    Open();
    Fingers::Tap(engine::Vector2{500, 1640});
    // Send appends its index, so the message has 15,001 characters. The label keeps 14,989 of
    // them, which together with the 11 of the marker makes 15,000.
    EXPECT_TRUE(FindLabel(message.substr(0, 14'989) + "<truncated>"));
    TapLabel("Copy");
    EXPECT_THAT(ConsoleUtils::Clipboard(), testing::StartsWith("Type: Assert\nTime: "));
    EXPECT_THAT(ConsoleUtils::Clipboard(),
                EndsWith("\n\nMessage:\n" + message + "0\n\nStack Trace:\n\nCaller()\nmain()\n"));
    Fingers::Tap(engine::Vector2{500, 900});
    EXPECT_FALSE(Fingers::Find("Details"));
}

TEST_F(LogPageTest, TheOverlayCounterSlidesOutAndLeavesItsIndicator) {
    Send(2, LogLevel::Error);
    Fingers::Wait(0.5f);
    EXPECT_TRUE(FindLabel("2"));
    EXPECT_TRUE(Fingers::WaitUntil([] { return !Fingers::Find("LogOverlay/Errors/Content"); }, 3));
    EXPECT_TRUE(Fingers::Find("LogOverlay/Errors/Indicator"));
    EXPECT_FALSE(Fingers::Find("LogOverlay/Warnings/Indicator"));
}

TEST(FpsMeasurementTest, TheMeanFollowsEachIntervalByAQuarter) {
    FpsMeasurement measurement;
    double now = 0;
    // Adds frames of equal length until one completes the half-second interval. The clock runs on
    // from call to call, as intervals are measured on it.
    const auto runInterval = [&](float rate) {
        while (!measurement.AddFrame(1 / rate, now += 1.0 / rate, 0.5f)) {
        }
    };
    runInterval(60);
    EXPECT_FALSE(measurement.Mean());
    measurement.StartMean();
    runInterval(30);
    // The mean starts from the last interval, 60, and moves a quarter of the way to the new rate:
    // 60 - 30 / 4 = 52.5, then 52.5 - 22.5 / 4 = 46.875.
    EXPECT_FLOAT_EQ(*measurement.Mean(), 52.5f);
    runInterval(30);
    EXPECT_FLOAT_EQ(*measurement.Mean(), 46.875f);
}

TEST_F(ConsoleTest, TheMeterShowsNoMeanForTwoSecondsAfterEachShowing) {
    Init([](IDevConsoleDesigner& designer) { AddFpsMeterOverlay(designer); });
    const engine::Text& mean = *Fingers::Find("FpsMeterOverlay/Mean")->Get<engine::Text>();
    Open();
    // The mean is still missing after 1.2 seconds and present after 2.8. Two taps hide the meter
    // and show it again, so the second round must start its wait afresh.
    for (int showing = 0; showing < 2; ++showing) {
        Fingers::Wait(1.2f);
        EXPECT_EQ(mean.Value(), "-");
        Fingers::Wait(1.6f);
        EXPECT_NE(mean.Value(), "-");
        TapLabel("FPS");
        TapLabel("FPS");
    }
}

TEST_F(ConsoleTest, SystemInfoReportsItsSectionsWithMiscLast) {
    Init([](IDevConsoleDesigner& designer) {
        SystemInfoWindow& window = AddSystemInfoWindow(AddPage(designer, "", true));
        window.GetOrAddSection("Project").AddOrReplaceRecord("version", "7");
        window.AddSection("Own").AddRecord("Empty", "").AddRecord("Cores", "8");
    });
    Open();
    // A record without a value gets no label in the window, but the copied text still lists it.
    EXPECT_FALSE(FindLabel("Empty:"));
    TapLabel("Copy All");
    EXPECT_THAT(ConsoleUtils::Clipboard(), testing::StartsWith("Project\n=======\nversion: 7\nApp id: "));
    EXPECT_THAT(ConsoleUtils::Clipboard(), HasSubstr("\n\nOwn\n===\nEmpty: \nCores: 8\n\nMisc\n====\nIDFA: "));
}

}  // namespace
}  // namespace devconsole
