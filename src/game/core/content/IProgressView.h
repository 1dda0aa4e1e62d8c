/*
 * Defines what a download or load can show, and a filter that lets an operation drive part of it.
 * An operation picks its parts as a bit mask and wraps the view in a ProgressViewWrapper. It can
 * then make its calls without testing for null, since the wrapper drops those for a missing view
 * or an unchosen part. Errors are not covered by the mask: code that shows them calls the view
 * directly and has to check for null itself.
 */
#pragma once

#include <cstdint>
#include <string>

namespace game {

/// Shows the progress of a download or load. Each text comes with its localization key.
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

/// The parts of a view that an operation uses.
enum class ProgressViewControl : std::uint32_t { None = 0, Description = 1, ProgressBar = 2, LoadingIndicator = 4 };
// An enum class has no built-in `|`, hence the casts. It is constexpr so that the masks below can
// be constants.
constexpr ProgressViewControl operator|(ProgressViewControl a, ProgressViewControl b) {
    return static_cast<ProgressViewControl>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}
// 1 | 2 = 3, so calls for the loading indicator are dropped: 3 & 4 is 0.
constexpr ProgressViewControl DownloadProgressControls =
    ProgressViewControl::Description | ProgressViewControl::ProgressBar;
// 1 | 4 = 5, so calls for the progress bar, SetProgress included, are dropped: 5 & 2 is 0.
constexpr ProgressViewControl WaitingProgressControls =
    ProgressViewControl::Description | ProgressViewControl::LoadingIndicator;

/// Forwards only the chosen parts to a view, which may be null.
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
        // The wrapper takes no `animate` argument here; the bar is always hidden with animation.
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
        // The null test comes first, and every forwarding method relies on it before using the
        // pointer.
        return _view && (static_cast<std::uint32_t>(_controls) & static_cast<std::uint32_t>(control)) != 0;
    }

    // Not owned: the view has to live as long as the wrapper is in use.
    IProgressView* _view;
    ProgressViewControl _controls;
};

}  // namespace game
