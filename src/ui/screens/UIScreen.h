#pragma once

#include "engine/audio/SoundClip.h"
#include "engine/scene/Scene.h"
#include "ui/screens/BaseUIScreen.h"

#include <type_traits>

namespace ui {

/// The parameter type of a screen without parameters, and the result type of one without a result.
struct Nothing {};

template <class TResult>
using ScreenClosedEvent =
    std::conditional_t<std::is_same_v<TResult, Nothing>, engine::Event<>, engine::Event<const TResult&>>;

/// The options of `Show`; all are optional.
template <class TScreen, class TParameters, class TResult>
struct ScreenOptions {
    TParameters Parameters{};
    const engine::Object* Owner = nullptr;  ///< the callbacks are dropped when it is destroyed; none: they always run
    typename ScreenClosedEvent<TResult>::Function Closed;  ///< after the screen and its scene are gone
    std::function<void(TScreen&)> Shown;
    std::function<void()> Failed;           ///< the screen can't be opened; the log says why
    bool ShowTransitShadow = false;         ///< the transit shadow covers the change
    std::function<void()> TransitCallback;  ///< when the transit shadow covers the screen
    std::string SceneName;                  ///< empty: the class name
};

/// Base of everything that opens above the game: a window, a shop, a question, a map. Each is a scene of its own with
/// the screen on a root object, loaded when it is shown and gone when it is closed.
///
///     class ResultScreen : public ui::UIScreen<ResultScreen, LevelReward, bool> { ... };
///
///     ResultScreen::Show({.Parameters = reward, .Owner = this, .Closed = [this](bool again) { ... }});
///
/// The screen itself finds the reward in Parameters, and says CloseWith(true).
template <class TScreen, class TParameters = Nothing, class TResult = Nothing>
class UIScreen : public BaseUIScreen {
public:
    using Options = ScreenOptions<TScreen, TParameters, TResult>;

    /// Raised with the result, after the screen's scene has been unloaded.
    ScreenClosedEvent<TResult> ScreenClosed;

    static void Show(Options options = {}) { Open(Describe(std::move(options))); }
    /// Does nothing while the screen is open or loading; for buttons, which may be tapped twice.
    static void ShowOnce(Options options = {}) {
        if (!IsOpen()) Show(std::move(options));
    }
    /// From the call that shows it until it has closed.
    static bool IsOpen() {
        return UIScreenLayout::FindScreen<TScreen>() || IsSceneLoading(UIScreenLayout::GetSceneName<TScreen>());
    }
    /// If it is open already, it closes first.
    static void ReloadAndShow(Options options = {}) {  ///< unused
        if (TScreen* open = UIScreenLayout::FindScreen<TScreen>()) {
            open->Result = {};
            options.SceneName = open->Owner().Scene()->Name();
            // As a handler, which also runs when the screen is unloading already.
            open->ScreenClosed.Add([next = Describe(std::move(options))](const auto&...) { Open(next); });
            open->Close();
        } else {
            Show(std::move(options));
        }
    }

    void CloseWith(TResult result) {
        Result = std::move(result);
        Close();
    }

protected:
    TParameters Parameters{};
    TResult Result{};  ///< passed to ScreenClosed

private:
    static Opening Describe(Options options) {
        // Events skip the calls of an owner that is gone by then.
        auto calls = std::make_shared<struct Opening::Calls>();
        if (options.TransitCallback) calls->Transit.Add(options.Owner, std::move(options.TransitCallback));
        if (options.Failed) calls->Failed.Add(options.Owner, std::move(options.Failed));
        if (options.Shown)
            calls->Shown.Add(options.Owner, [call = std::move(options.Shown)](BaseUIScreen& screen) {
                call(static_cast<TScreen&>(screen));
            });
        auto closed = std::make_shared<ScreenClosedEvent<TResult>>();
        if (options.Closed) closed->Add(options.Owner, std::move(options.Closed));
        if (options.SceneName.empty()) options.SceneName = UIScreenLayout::GetSceneName<TScreen>();
        return {.SceneName = std::move(options.SceneName),
                .ShowTransitShadow = options.ShowTransitShadow,
                .Calls = std::move(calls),
                .Find = [](const engine::Scene& scene) -> BaseUIScreen* { return scene.OnRoots<TScreen>(); },
                .Prepare =
                    [closed, parameters = std::move(options.Parameters)](BaseUIScreen& screen) {
                        auto& me = static_cast<UIScreen&>(screen);
                        me.Parameters = parameters;
                        me.ScreenClosed.TakeFrom(*closed);
                    }};
    }

    std::function<void()> Report() const final {
        if constexpr (std::is_same_v<TResult, Nothing>)
            return ScreenClosed.Share();
        else
            return [closed = ScreenClosed.Share(), result = Result] { closed(result); };
    }
};

}  // namespace ui
