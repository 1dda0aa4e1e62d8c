#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <map>
#include <optional>
#include <string>

namespace engine {

class SceneObject;

struct PublisherOptions {
    std::string ApplicationKey;
    bool HasAutomaticBanner = true;
    bool HasBannerTimeouts = true;
    int CanvasOrder = 0;  ///< of the publisher's own windows
    bool UpdatesAttribution = false;
    std::function<void()> RemoteConfigUpdated;  ///< may come before the save is loaded
};

/// The publisher's kit: remote settings and texts, the premium state, consent, the rating popup. Its adverts and its
/// analytics are services of their own.
class Publisher {
public:
    static Publisher& Current();
    virtual ~Publisher() = default;

    virtual void Start(PublisherOptions options) = 0;
    virtual bool IsInitialized() = 0;
    virtual std::string Version() = 0;
    /// As given at the start; its canvas order may be raised later.
    virtual PublisherOptions& Options() = 0;
    // The objects that carry the publisher's own windows and its banner; either may be missing.
    virtual Ref<SceneObject> Windows() = 0;
    virtual Ref<SceneObject> Banner() = 0;

    /// Where downloads come from; empty when the publisher doesn't say.
    virtual std::string ContentAddress() = 0;
    /// A JSON object whose members go over the game's settings; may be empty.
    virtual std::string RemoteConfig() = 0;
    virtual void RequestRemoteConfig() = 0;

    virtual bool IsPremium() = 0;
    virtual void SetPremium(bool premium) = 0;
    /// In seconds since 1970; below 1 while the publisher doesn't know.
    virtual std::int64_t SubscriptionExpiry() = 0;
    virtual bool ArePurchasesEnabled() = 0;

    /// Whether privacy law requires the player's consent; empty when the publisher doesn't know.
    virtual std::optional<bool> NeedsConsent() = 0;
    virtual void RevokeConsent() = 0;
    virtual std::string PrivacyPolicyLink() = 0;

    virtual void ShowRatingPopup(int kind = 0) = 0;
    virtual bool WasRatingPopupShown() = 0;

    /// By its English name: "German", "ChineseSimplified". There are more than the game has.
    virtual std::string Language() = 0;
    virtual void SetLanguage(const std::string& language) = 0;
    struct Message {
        std::string Text;
        bool IsDefaultLanguage = false;  ///< there is none in the present language
    };
    /// The text in the present language.
    virtual std::optional<Message> FindMessage(const std::string& key) = 0;
    /// The text in each language, by "text_de" and the like.
    virtual std::optional<std::map<std::string, std::string>> FindMessageRecord(const std::string& key) = 0;
};

}  // namespace engine
