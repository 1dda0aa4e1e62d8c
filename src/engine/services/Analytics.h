#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace engine {

struct Purchase;

/// The publisher's analytics. Names and texts are sent exactly as given.
class Analytics {
public:
    using Tag = std::optional<std::string>;
    using Parameter = std::variant<std::int32_t, std::string>;

    static Analytics& Current();
    virtual ~Analytics() = default;

    virtual void ApplicationLoaded() = 0;

    virtual void LevelStarted(int level, const Tag& tag = {}) = 0;
    virtual void LevelCompleted(int level, int score, const Tag& tag = {}) = 0;
    virtual void LevelFailed(int level, int score, const Tag& tag = {}) = 0;
    // Levels outside the main queue have no number.
    virtual void ExtraLevelStarted(const std::string& tag) = 0;
    virtual void ExtraLevelCompleted(const std::string& tag, int score) = 0;
    virtual void ExtraLevelFailed(const std::string& tag, int score) = 0;
    virtual void ChunkStarted(const std::string& name, int number) = 0;
    virtual void ChunkCompleted() = 0;
    virtual void ChunkFailed() = 0;

    /// `total` is what the player had before.
    virtual void SoftCurrencyIncome(int amount, int total, const std::string& placement) = 0;
    virtual void SoftCurrencyOutcome(int amount, int total, const std::string& placement) = 0;
    virtual void HardCurrencyIncome(int amount, int total, const std::string& placement) = 0;
    virtual void HardCurrencyOutcome(int amount, int total, const std::string& placement) = 0;
    virtual void Item(const std::string& name) = 0;
    virtual void Item(const std::string& name, int owned, int source) = 0;
    /// None for a purchase that the store only confirmed as owned.
    virtual void Purchased(const Purchase* purchase) = 0;

    virtual void TutorialStep(const std::string& tutorial, const std::string& step) = 0;
    virtual void RewardedOffer(const std::string& placement, const std::string& extra = {}) = 0;

    /// An event of the game's own, with up to four parameters: Event("hint_used", {item, level}).
    virtual void Event(const std::string& name, const std::vector<Parameter>& parameters = {}) = 0;
    /// The same with a JSON text that the publisher reads as an object.
    virtual void EventWithJson(const std::string& name, const std::string& json) = 0;
};

}  // namespace engine
