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
constexpr ProgressViewControl DownloadProgressControls =
    ProgressViewControl::Description | ProgressViewControl::ProgressBar;
constexpr ProgressViewControl WaitingProgressControls =
    ProgressViewControl::Description | ProgressViewControl::LoadingIndicator;

/// The parts of a view that somebody uses. There may be no view at all.
class ProgressViewWrapper {
public:
    ProgressViewWrapper(IProgressView* view, ProgressViewControl controls) : _view(view), _controls(controls) {}

    void ShowDescription(const std::string& text, const std::string& localizationKey, bool animate) const {
        if (Uses(ProgressViewControl::Description)) _view->ShowDescription(text, localizationKey, animate);
    }
    void HideDescription() const {
        if (Uses(ProgressViewControl::Description)) _view->HideDescription();
    }
    void ShowProgressBar(bool animate) const {
        if (Uses(ProgressViewControl::ProgressBar)) _view->ShowProgressBar(animate);
    }
    void HideProgressBar() const {
        if (Uses(ProgressViewControl::ProgressBar)) _view->HideProgressBar(true);
    }
    void SetProgress(float value) const {
        if (Uses(ProgressViewControl::ProgressBar)) _view->SetProgress(value);
    }
    void ShowLoadingIndicator(bool animate) const {
        if (Uses(ProgressViewControl::LoadingIndicator)) _view->ShowLoadingIndicator(animate);
    }
    void HideLoadingIndicator(bool animate) const {
        if (Uses(ProgressViewControl::LoadingIndicator)) _view->HideLoadingIndicator(animate);
    }

private:
    bool Uses(ProgressViewControl control) const {
        return _view && (static_cast<std::uint32_t>(_controls) & static_cast<std::uint32_t>(control)) != 0;
    }

    IProgressView* _view;
    ProgressViewControl _controls;
};

}  // namespace game
