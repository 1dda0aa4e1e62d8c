#pragma once

#include <cstdint>
#include <string>

namespace game {

/// Whatever shows how far a download or a load is. Texts come with the key of what is said in the player's language.
class IProgressView {
public:
    virtual ~IProgressView() = default;
    virtual void ShowDescription(const std::string& text, const std::string& localizationKey, bool animate) = 0;
    virtual void HideDescription() = 0;
    virtual void ShowProgressBar(bool animate) = 0;
    virtual void HideProgressBar(bool animate) = 0;
    virtual void SetProgress(float value) = 0;
    virtual void ShowLoadingIndicator(bool animate) = 0;
    virtual void HideLoadingIndicator(bool animate) = 0;
    virtual void ShowError(const std::string& text, const std::string& localizationKey, bool animate) = 0;
    virtual void HideError(bool animate) = 0;
};

/// Which parts of a view somebody uses.
enum class ProgressViewControl : std::uint32_t { None = 0, Description = 1, ProgressBar = 2, LoadingIndicator = 4 };
constexpr ProgressViewControl operator|(ProgressViewControl a, ProgressViewControl b) {
    return static_cast<ProgressViewControl>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}
constexpr bool Has(ProgressViewControl all, ProgressViewControl one) {
    return (static_cast<std::uint32_t>(all) & static_cast<std::uint32_t>(one)) != 0;
}
constexpr ProgressViewControl DownloadProgressControls =
    ProgressViewControl::Description | ProgressViewControl::ProgressBar;
constexpr ProgressViewControl WaitingProgressControls =
    ProgressViewControl::Description | ProgressViewControl::LoadingIndicator;

}  // namespace game
