#pragma once

#include "engine/assets/Handle.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/data/TypeList.h"
#include "engine/input/EventSystem.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/device/HapticService.h"
#include "ui/screens/BackButtonController.h"
#include "ui/screens/UIScreenLayout.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {
class Scene;
class SoundClip;
}  // namespace engine

namespace ui {

/// The part of a screen that doesn't depend on its parameter and result types. Screens derive from UIScreen.
class BaseUIScreen : public engine::Component, public IBackButtonHandler {
public:
    static constexpr bool OnePerObject = true;
    using Companions =
        engine::TypeList<engine::Canvas, engine::CanvasScaler, engine::CanvasRaycaster, engine::CanvasGroup>;

    BaseUIScreen();
    ~BaseUIScreen() override;

    /// Raised once, when closing starts.
    engine::Event<> ScreenClosing;
    /// Whether unused assets are dropped after the screen has closed.
    bool UnloadUnusedAssetsAfterClose = UIScreenLayout::Config().UnloadUnusedAssetsAfterClose;

    /// Destroys the screen with its scene. A screen with an exit animation overrides this, and calls the base at its
    /// end.
    virtual void Close();
    /// Consumes this and all later presses until the screen is gone. A screen that can be left overrides it to close.
    void OnBackButtonPressed(BackButtonPressedEventArgs&) override {}

    /// When false, the screen is visible and blocks touches, but its controls don't react.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);

    engine::Canvas& Canvas() const;
    // The sorting order; higher ones are nearer to the camera.
    int Order() const;
    void SetOrder(int order);
    float PlaneDistance() const;
    void SetPlaneDistance(float distance);
    void ForceRebuildLayoutImmediate();

protected:
    /// Called after loading, before the first draw. Override it to fill and animate the screen; the base opens it. Taps
    /// count from the end of the entrance.
    virtual void OnLoaded();
    /// The back button's answer of a screen that can be left: closes it, or ignores the press while the controls don't
    /// react or `canClose` is false.
    void CloseOnBackButton(BackButtonPressedEventArgs& args, bool canClose = true);
    /// Disables the controls and raises ScreenClosing. For screens that animate before they close.
    void ClosingStarted();
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    engine::CanvasGroup& RootCanvasGroup() const;

    /// A request to open a screen.
    struct Opening {
        struct Calls {
            engine::Event<> Transit;
            engine::Event<BaseUIScreen&> Shown;
            engine::Event<> Failed;
        };
        std::string SceneName;
        bool ShowTransitShadow;
        std::shared_ptr<const Calls> Calls;
        BaseUIScreen* (*Find)(const engine::Scene&);
        std::function<void(BaseUIScreen&)> Prepare;  ///< passes the typed parameters and callbacks to the screen
    };
    static void Open(const Opening& opening);
    /// Whether the screen's scene is still loading.
    static bool IsSceneLoading(const std::string& sceneName);

private:
    static void Load(const Opening& opening);
    static void Finish(const Opening& opening, const engine::Handle<engine::Scene>& load);
    static void HideShadow(const Opening& opening);
    static void GiveUp(const Opening& opening);
    /// Returns a function that reports the result after the screen is destroyed.
    virtual std::function<void()> Report() const = 0;

    bool _excludeFromLayout = false;      ///< it keeps its own order, and gets no back-button presses
    engine::Ref<engine::Canvas> _canvas;  ///< null: the one on this object; likewise the group
    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;
    engine::Asset<engine::SoundClip> _openedSfx;  ///< null: the default sound of all screens
    bool _muteOpenSfx = false;
    framework::HapticFeedbackType _openedHaptic = framework::HapticFeedbackType::RigidImpact;
    bool _lockSortingOrder = false;
    bool _lockPlaneDistance = false;

    std::shared_ptr<const struct Opening::Calls> _calls;  ///< until it is open
    bool _isClosingInvoked = false;
    bool _isUnloading = false;

    FIELDS(BaseUIScreen, _excludeFromLayout, _canvas, _rootCanvasGroup, _openedSfx, _muteOpenSfx, _openedHaptic,
           _lockSortingOrder, _lockPlaneDistance)
};

}  // namespace ui
