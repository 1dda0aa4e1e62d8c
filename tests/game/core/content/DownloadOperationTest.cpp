#include "game/core/content/DownloadOperation.h"

#include "engine/core/Errors.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/time/Time.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct ErrorLine : IProgressView {
    void ShowDescription(const std::string&, const std::string&, bool) override {}
    void HideDescription() override {}
    void ShowProgressBar(bool) override {}
    void HideProgressBar(bool) override {}
    void SetProgress(float) override {}
    void ShowLoadingIndicator(bool) override {}
    void HideLoadingIndicator(bool) override {}
    void ShowError(const std::string&, const std::string& key, bool) override { said.push_back(key); }
    void HideError(bool) override { said.emplace_back(); }

    std::vector<std::string> said;
};

/// A download of which the test says how often it fails. Frames last a tenth of a second.
class DownloadOperationTest : public ProgramTest {
protected:
    OperationStatus Run(int attempts, int failures) {
        tries.clear();
        const double start = engine::Time::Real();
        auto operation = std::make_shared<DownloadOperation>(
            [this, start, failures](engine::CancellationToken) -> engine::Task<> {
                tries.push_back(static_cast<int>(std::lround((engine::Time::Real() - start) * 10)));
                return Try(std::ssize(tries) > failures, isFileWrong);
            },
            [] { return 5000; }, "kitchen", &view);
        task = RepeatPolicy{attempts}.ExecuteAsync(operation, {});
        for (int frame = 0; frame < 2000 && !task.IsOver(); ++frame) {
            if (frame == backOnlineAt) engine::DesktopDevice::Current().Network = engine::Reachability::CarrierData;
            engine::Engine::Step(0.1f);
        }
        return operation->Status();
    }
    static engine::Task<> Try(bool succeeds, bool isFileWrong) {
        if (!succeeds && isFileWrong) throw engine::FormatError("not what the catalogue announced");
        if (!succeeds) throw engine::InvalidOperation("no \"kitchen\"");
        co_return;
    }

    std::vector<int> tries;  ///< when, in tenths of a second
    ErrorLine view;
    engine::Task<> task;
    int backOnlineAt = -1;
    bool isFileWrong = false;
};

TEST_F(DownloadOperationTest, TriesAgainEachSecondAsOftenAsAllowed) {
    EXPECT_EQ(Run(3, 0), OperationStatus::Succeeded);
    EXPECT_THAT(tries, ElementsAre(0));
    EXPECT_EQ(Run(3, 9), OperationStatus::Failed);
    EXPECT_TRUE(task.IsDone()) << "who asked looks at the status";
    EXPECT_THAT(tries, ElementsAre(0, 10, 20));
    EXPECT_EQ(Run(-1, 4), OperationStatus::Succeeded);
    EXPECT_THAT(tries, ElementsAre(0, 10, 20, 30, 40));
    EXPECT_THAT(view.said, IsEmpty());
}

TEST_F(DownloadOperationTest, ThePauseAfterAWrongFileDoublesUpToAMinute) {
    isFileWrong = true;
    EXPECT_EQ(Run(-1, 8), OperationStatus::Succeeded);
    std::vector<int> pauses;
    for (std::size_t i = 1; i < tries.size(); ++i) pauses.push_back((tries[i] - tries[i - 1]) / 10);
    EXPECT_THAT(pauses, ElementsAre(1, 2, 4, 8, 16, 32, 60, 60));
}

TEST_F(DownloadOperationTest, WaitsForTheConnectionAndSaysSo) {
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    backOnlineAt = 34;
    EXPECT_EQ(Run(-1, 1), OperationStatus::Succeeded);
    EXPECT_THAT(tries, ElementsAre(0, 40)) << "at once when it is found to be back";
    EXPECT_THAT(view.said, ElementsAre("no_internet_connection", ""));
}

TEST_F(DownloadOperationTest, TellsThePublisherOfEachAttempt) {
    Run(3, 1);
    const auto event = [](const std::string& name) { return HasSubstr("(\"download_assets_" + name + "\", "); };
    const auto start = AllOf(event("started"),
                             HasSubstr(R"({\"target\":\"kitchen\",\"download_size\":5000,)"
                                       R"(\"connection_type\":\"wifi\",\"ram\":)"),
                             Not(HasSubstr("duration")), Not(HasSubstr("error_reason")));
    EXPECT_THAT(engine::PhoneLog::Lines(),
                ElementsAre(start, AllOf(event("failed"), HasSubstr("error_reason"), HasSubstr("duration")), start,
                            AllOf(event("completed"), Not(HasSubstr("error_reason")), HasSubstr("duration"))));
}

}  // namespace
}  // namespace game
