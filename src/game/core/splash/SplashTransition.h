/*
 * A component that covers the screen, reports when the scene behind may change, and uncovers it
 * again. A caller passes its work to Show as the callback and calls Hide when that work is done.
 * In between, it can drive the bar, the icon and the error through the progress interface. The
 * cover's fade belongs to the background object, while this class decides on its timing, its look
 * and the content on top.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Texture.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "engine/tween/Sequence.h"
#include "game/core/content/IProgressView.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class Image;
class Text;
}  // namespace engine
namespace ui {
class LocalizedTextModule;
}

namespace game {

class SplashTransitionBackground;

/// The loading splash between two locations, with the progress of a download. It runs in unscaled time.
class SplashTransition final : public engine::Component, public IProgressView {
public:
    // Auto leaves the choice to the special events controller at the moment of Show; the other two
    // fix it.
    enum class ViewStyle { Auto = 0, Normal = 1, SpecialEvent = 2 };
    using Callback = std::function<void()>;

    /// The callback comes when the screen is fully covered.
    void Show(ViewStyle style, Callback callback, float preDelay = 0, float postDelay = 0);
    void Show(Callback callback, float preDelay = 0, float postDelay = 0) {
        Show(ViewStyle::Auto, std::move(callback), preDelay, postDelay);
    }
    // The callback comes after the fade and `postDelay`, when the background has been disabled.
    void Hide(Callback callback, float preDelay = 0, float postDelay = 0);
    /// True from Show until Hide, while the location changes.
    bool IsShown() const { return _isShown; }

    // The interface asks for descriptions, but this view shows none, so both calls do nothing.
    void ShowDescription(const std::string&, const std::string&, bool) override {}
    void HideDescription() override {}
    void ShowProgressBar(bool animate) override;
    void HideProgressBar(bool animate) override;
    void SetProgress(float value) override;
    void ShowLoadingIndicator(bool animate) override;
    void HideLoadingIndicator(bool animate) override;
    void ShowError(const std::string& text, const std::string& localizationKey, bool animate) override;
    void HideError(bool animate) override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    // One look of the cover. SetView passes its four values on to the background before the cover
    // fades in.
    struct ViewData {
        engine::Asset<engine::Texture> _pattern;
        engine::Vector2 _patternResolution{128, 128};
        engine::Color _patternColor = engine::Color::White;
        engine::Color _backgroundColor = engine::Color::Black;

        FIELDS(ViewData, _pattern, _patternResolution, _patternColor, _backgroundColor)
    };
    void ResetElements(bool animate);
    void BeginToCover();
    void SetView(const ViewData& view);
    void FadeIn(engine::CanvasGroup& element, bool animate);
    // Without animation, sets the alpha to 0 and deactivates the object at once.
    void FadeOut(engine::CanvasGroup& element, bool animate);
    void StartHints();
    void StopHints();
    engine::Routine ShowHints();

    // Show and Hide use it unchecked, so it must be set. The bar, the icon, the error and the hint
    // text may each be left out.
    engine::Ref<SplashTransitionBackground> _background;
    // Seconds for one fade, in either direction, without the delays around it.
    float _fadeDuration = 0.5f;
    engine::Ref<engine::CanvasGroup> _progressCanvasGroup;
    engine::Ref<engine::Image> _progressBar;
    engine::Ref<engine::Text> _progressPercent;
    engine::Ref<engine::CanvasGroup> _loadingIcon;
    engine::Ref<engine::CanvasGroup> _errorCanvasGroup;
    engine::Ref<ui::LocalizedTextModule> _localizedError;
    engine::Ref<engine::CanvasGroup> _randomText;
    engine::Ref<ui::LocalizedTextModule> _localizedRandomText;
    std::vector<std::string> _randomTextKeys;
    ViewData _normalView, _specialEventView;

    bool _isShown = false;
    float _progressValue = -1;
    // They start as true so that the reset in Awake really hides the elements, however the scene
    // was saved; with false it would return early.
    bool _progressVisible = true, _loadingIndicatorVisible = true, _errorVisible = true;
    // Set only while the hints run; StartHints and StopHints both decide by it.
    engine::RoutineHandle _hints;
    // The sequence of the last Hide, which a new cover finishes before it begins.
    engine::Sequence _uncovering;

    FIELDS(SplashTransition, _background, _fadeDuration, _progressCanvasGroup, _progressBar, _progressPercent,
           _loadingIcon, _errorCanvasGroup, _localizedError, _randomText, _localizedRandomText, _randomTextKeys,
           _normalView, _specialEventView)
};

}  // namespace game
