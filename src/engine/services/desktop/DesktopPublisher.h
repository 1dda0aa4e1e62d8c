#pragma once

#include "engine/services/Publisher.h"

#include <map>

namespace engine {

/// The desktop's stand-in for the publisher's kit. Its texts come from content/languages/.
class DesktopPublisher : public Publisher {
public:
    static DesktopPublisher& Current();

    bool CanStart = true;

    // What the publisher says when it is asked.
    std::string ContentAddressText;
    std::string RemoteConfigText;
    std::int64_t SubscriptionExpirySeconds = 0;
    std::optional<bool> ConsentRules;
    bool HasShownRating = false;
    bool PurchasesEnabled = true;
    /// By key and language code: Texts["play_key"]["de"]. All German ones come from content/languages/de.json.
    std::map<std::string, std::map<std::string, std::string>> Texts;

    /// Hands out another remote configuration, as the publisher does whenever it likes.
    void UpdateRemoteConfig(std::string json);

    void Start(PublisherOptions options) override;
    bool IsInitialized() override { return _isInitialized; }
    std::string Version() override { return "desktop"; }
    PublisherOptions& Options() override { return _options; }
    Ref<SceneObject> Windows() override;
    Ref<SceneObject> Banner() override { return nullptr; }

    std::string ContentAddress() override { return ContentAddressText; }
    std::string RemoteConfig() override { return RemoteConfigText; }
    void RequestRemoteConfig() override;

    bool IsPremium() override;
    void SetPremium(bool premium) override;
    std::int64_t SubscriptionExpiry() override { return SubscriptionExpirySeconds; }
    bool ArePurchasesEnabled() override { return PurchasesEnabled; }

    std::optional<bool> NeedsConsent() override { return ConsentRules; }
    void RevokeConsent() override;
    std::string PrivacyPolicyLink() override { return "https://dwellory.example/privacy"; }

    void ShowRatingPopup(int kind) override;
    bool WasRatingPopupShown() override { return HasShownRating; }

    std::string Language() override { return _language; }
    void SetLanguage(const std::string& language) override;
    std::optional<Message> FindMessage(const std::string& key) override;
    std::optional<std::map<std::string, std::string>> FindMessageRecord(const std::string& key) override;

private:
    void ReadTexts();

    PublisherOptions _options;
    std::string _language = "English";
    Ref<SceneObject> _windows;
    bool _isInitialized = false;
};

}  // namespace engine
