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
#include <optional>
#include <string>

namespace engine {
class Scene;
class SoundClip;
}  // namespace engine

namespace ui {

/// What all screens have in common, whatever they take and answer. Screens derive from UIScreen.
class BaseUIScreen : public engine::Component, public IBackButtonHandler {
public:
    static constexpr bool OnePerObject = true;
    using Companions =
        engine::TypeList<engine::Canvas, engine::CanvasScaler, engine::CanvasRaycaster, engine::CanvasGroup>;

    BaseUIScreen();
    ~BaseUIScreen() override;

    /// It begins to go. Comes once.
    engine::Event<> ScreenClosing;
    /// With the screen goes all that only it has used.
    bool UnloadUnusedAssetsAfterClose = UIScreenLayout::Config().UnloadUnusedAssetsAfterClose;

    /// Ends the screen with its scene. Those that move away first override this, and call it when they are gone.
    virtual void Close();
    /// Takes the press, and all that follow, until the screen is gone. Those that can be left close here.
    void OnBackButtonPressed(BackButtonPressedEventArgs&) override {}

    /// No: it is seen, and keeps touches from what lies behind, but nothing on it reacts.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);

    engine::Canvas& Canvas() const;
    // Above others, and nearer to the camera. A screen can be told to stay where it is.
    int Order() const;
    void SetOrder(int order);
    float PlaneDistance() const;
    void SetPlaneDistance(float distance);
    void ForceRebuildLayoutImmediate();

protected:
    /// The screen is there, and hasn't been drawn yet. It is filled and made to appear here, and opened by this base.
    virtual void OnLoaded();
    /// Nothing on it reacts any more, and whoever waits for it hears so. For those that move away before they close.
    void ClosingStarted();
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    engine::CanvasGroup& RootCanvasGroup() const;

    /// A screen on its way.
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
        std::function<void(BaseUIScreen&)> Prepare;  ///< hands over what only its own type knows
    };
    static void Open(const Opening& opening);
    /// Its scene is still being loaded.
    static bool IsOnItsWay(const std::string& sceneName);
    /// The same scene anew, once this one is gone.
    void CloseAndOpen(Opening opening);

private:
    static void Load(const Opening& opening);
    static void Finish(const Opening& opening, const engine::Handle<engine::Scene>& load);
    static void HideShadow(const Opening& opening);
    static void GiveUp(const Opening& opening);
    /// Tells the result, even though the screen is gone by then.
    virtual std::function<void()> Report() const = 0;

    bool _excludeFromLayout = false;      ///< it finds its own place, and doesn't hear of the back button
    engine::Ref<engine::Canvas> _canvas;  ///< none: that of its own object; so with the group
    engine::Ref<engine::CanvasGroup> _rootCanvasGroup;
    engine::Asset<engine::SoundClip> _openedSfx;  ///< none: the one that all screens have
    bool _muteOpenSfx = false;
    framework::HapticFeedbackType _openedHaptic = framework::HapticFeedbackType::RigidImpact;
    bool _lockSortingOrder = false;
    bool _lockPlaneDistance = false;

    std::shared_ptr<const struct Opening::Calls> _calls;  ///< until it is open
    std::optional<Opening> _next;
    bool _isClosingInvoked = false;
    bool _isUnloading = false;

    FIELDS(BaseUIScreen, _excludeFromLayout, _canvas, _rootCanvasGroup, _openedSfx, _muteOpenSfx, _openedHaptic,
           _lockSortingOrder, _lockPlaneDistance)
};

}  // namespace ui
