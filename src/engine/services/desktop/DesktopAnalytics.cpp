/*
 * Writes each analytics call to the phone log as one entry, named after the method with
 * "Analytics." in front. Most methods go through `Add`; levels with an optional tag go through
 * `AddTagged`, and events with a parameter list build their line themselves. No state is kept
 * between calls.
 */
#include "engine/services/Analytics.h"
#include "engine/services/Store.h"
#include "engine/services/desktop/PhoneLog.h"

namespace engine {

namespace {

/// The desktop's stand-in for analytics; it only writes to the phone log.
class DesktopAnalytics : public Analytics {
public:
    void ApplicationLoaded() override { Add("ApplicationLoaded"); }

    void LevelStarted(int level, const Tag& tag) override { AddTagged("LevelStarted", tag, level); }
    void LevelCompleted(int level, int score, const Tag& tag) override {
        AddTagged("LevelCompleted", tag, level, score);
    }
    void LevelFailed(int level, int score, const Tag& tag) override { AddTagged("LevelFailed", tag, level, score); }
    // The tag of an extra level is a plain text that is always logged, and it comes before the
    // score. The tag of a normal level is optional and comes last.
    void ExtraLevelStarted(const std::string& tag) override { Add("ExtraLevelStarted", tag); }
    void ExtraLevelCompleted(const std::string& tag, int score) override { Add("ExtraLevelCompleted", tag, score); }
    void ExtraLevelFailed(const std::string& tag, int score) override { Add("ExtraLevelFailed", tag, score); }
    void ChunkStarted(const std::string& name, int number) override { Add("ChunkStarted", name, number); }
    void ChunkCompleted() override { Add("ChunkCompleted"); }
    void ChunkFailed() override { Add("ChunkFailed"); }

    void SoftCurrencyIncome(int amount, int total, const std::string& placement) override {
        Add("SoftCurrencyIncome", amount, total, placement);
    }
    void SoftCurrencyOutcome(int amount, int total, const std::string& placement) override {
        Add("SoftCurrencyOutcome", amount, total, placement);
    }
    void HardCurrencyIncome(int amount, int total, const std::string& placement) override {
        Add("HardCurrencyIncome", amount, total, placement);
    }
    void HardCurrencyOutcome(int amount, int total, const std::string& placement) override {
        Add("HardCurrencyOutcome", amount, total, placement);
    }
    void Item(const std::string& name) override { Add("Item", name); }
    void Item(const std::string& name, int owned, int source) override { Add("Item", name, owned, source); }
    void Purchased(const Purchase* purchase) override {
        // A null purchase is still logged, as an entry without a product.
        purchase ? Add("Purchased", purchase->ProductId) : Add("Purchased");
    }

    void TutorialStep(const std::string& tutorial, const std::string& step) override {
        Add("TutorialStep", tutorial, step);
    }
    void RewardedOffer(const std::string& placement, const std::string& extra) override {
        Add("RewardedOffer", placement, extra);
    }

    void Event(const std::string& name, const std::vector<Parameter>& parameters) override {
        // The event's name is the first value of the line, and the parameters follow in the order
        // given.
        std::vector<std::string> all = {PhoneLog::Text(name)};
        for (const Parameter& parameter : parameters)
            all.push_back(std::visit([](const auto& value) { return PhoneLog::Text(value); }, parameter));
        // The number of parameters is known only at run time, so the values are turned into text
        // here instead of being passed to `Add` as separate arguments.
        PhoneLog::AddLine("Analytics.Event", all);
    }
    void EventWithJson(const std::string& name, const std::string& json) override { Add("EventWithJson", name, json); }

private:
    template <class... Arguments>
    static void Add(const char* name, const Arguments&... arguments) {
        // "LevelStarted" is logged as "Analytics.LevelStarted".
        PhoneLog::Add(std::string("Analytics.") + name, arguments...);
    }
    template <class... Numbers>
    static void AddTagged(const char* name, const Tag& tag, Numbers... numbers) {
        // The tag goes behind the numbers: level 3 with score 250 and tag "hard" gives 3, 250,
        // hard. Without a tag the entry is one value shorter, not filled with an empty one.
        tag ? Add(name, numbers..., *tag) : Add(name, numbers...);
    }
};

}  // namespace

Analytics& Analytics::Current() {
    // Made on the first call and kept until the program ends. It has no fields, so there is
    // nothing to reset.
    static DesktopAnalytics analytics;
    return analytics;
}

}  // namespace engine
