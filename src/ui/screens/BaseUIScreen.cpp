/*
 * Takes a screen from loading its scene to unloading it. Open leads through Load to Finish, and a
 * failure in either ends in GiveUp; both outcomes take the scene's name out of onTheirWay and hide
 * the transit shadow. Close blocks input, announces the closing once and unloads the scene. The
 * set onTheirWay is shared by all screens, and also delays the dropping of unused assets while a
 * screen is opening.
 */
#include "ui/screens/BaseUIScreen.h"

#include "engine/assets/Content.h"
#include "engine/assets/Resources.h"
#include "engine/audio/SoundClip.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "framework/device/AudioLibrary.h"
#include "framework/device/SoundBriselger.h"
#include "ui/screens/HudManager.h"
#include "ui/screens/UICamera.h"

#include <set>

namespace ui {

BaseUIScreen::BaseUIScreen() = default;
BaseUIScreen::~BaseUIScreen() = default;

// Opening.

static engine::StaticState<std::set<std::string>> onTheirWay;

bool BaseUIScreen::IsSceneLoading(const std::string& sceneName) { return onTheirWay->contains(sceneName); }

void BaseUIScreen::Open(const Opening& opening) {
    // Entered before the shadow is requested, so IsSceneLoading is already true while the load
    // waits for the shadow's callback.
    onTheirWay->insert(opening.SceneName);
    // Without a HudManager, or when no shadow is wanted, loading starts at once.
    HudManager* hud = opening.ShowTransitShadow ? HudManager::Instance() : nullptr;
    if (hud)
        hud->ShowTransitShadow([opening] { Load(opening); });
    else
        Load(opening);
}

void BaseUIScreen::Load(const Opening& opening) {
    opening.Calls->Transit();
    engine::Handle<engine::Scene> load;
    // A load can fail in two ways: by an exception right here, or later through load.Error(),
    // which Finish checks.
    if (engine::Guarded(opening.SceneName, [&] { load = engine::Content::LoadScene(opening.SceneName); }))
        load.OnCompleted([opening, load] { Finish(opening, load); });
    else
        GiveUp(opening);
}

void BaseUIScreen::Finish(const Opening& opening, const engine::Handle<engine::Scene>& load) {
    // A load error, a missing component and an exception from Prepare or OnLoaded all end the same
    // way: isOpen is false, and the scene is unloaded again.
    const bool isOpen = engine::Guarded(opening.SceneName, [&] {
        if (load.Error()) std::rethrow_exception(load.Error());
        BaseUIScreen* screen = opening.Find(*load.Result());
        if (!screen)
            throw engine::MissingReference("Missing component derived from UIScreen on scene '" + opening.SceneName +
                                           "'.");
        // Handed over before OnLoaded, which takes the calls from the screen to report Shown.
        screen->_calls = opening.Calls;
        opening.Prepare(*screen);
        // Blocks input until OnLoaded switches it on.
        screen->SetInteractable(false);
        screen->OnLoaded();
    });
    if (isOpen) {
        onTheirWay->erase(opening.SceneName);
        HideShadow(opening);
    } else {
        // A broken screen would keep the player from everything behind it.
        engine::Content::UnloadScene(load);
        GiveUp(opening);
    }
}

void BaseUIScreen::GiveUp(const Opening& opening) {
    // Has to happen before Failed is called: if that opens the same scene again, erasing
    // afterwards would remove the new attempt's entry.
    onTheirWay->erase(opening.SceneName);
    HideShadow(opening);
    opening.Calls->Failed();
}

void BaseUIScreen::HideShadow(const Opening& opening) {
    if (HudManager* hud = opening.ShowTransitShadow ? HudManager::Instance() : nullptr) hud->HideTransitShadow();
}

void BaseUIScreen::OnLoaded() {
    SetInteractable(true);
    // A finger that was tapping what the screen now covers must not press a button that appears under it.
    constexpr float entranceSeconds = 0.35f;
    Get<engine::CanvasRaycaster>()->IgnoreTouchesFor(entranceSeconds);
    // The calls are taken out of the screen, so Shown is reported once even if OnLoaded runs
    // again.
    if (const auto calls = std::exchange(_calls, nullptr)) calls->Shown(*this);

    const auto& common = framework::AudioLibrary::Instance().DefaultScreenOpening;
    // The screen's own sound goes before the library's common one, and both may be absent. The
    // mute flag silences either of them, but not the haptic feedback.
    engine::SoundClip* sound = (_openedSfx ? _openedSfx : common).Get();
    auto* sounds = framework::SoundBriselger::Instance();
    if (sounds && sound && !_muteOpenSfx) sounds->PlaySfx(sound, framework::DuckType::MusicOnly);
    framework::HapticService::Instance().DoFeedback(_openedHaptic);
}

// Closing.

/// Waits for the screens that are opening: they would load many of the dropped templates again, in the same frame.
static engine::Task<> DropUnusedAssets() {
    while (!onTheirWay->empty()) co_await engine::Yield();
    // Nothing suspends between the last check of onTheirWay and this call, so no screen is opening
    // at this moment.
    engine::Resources::DropUnused();
}

void BaseUIScreen::ClosingStarted() {
    // ClosingStarted may be called ahead of Close, which calls it again; the flag makes
    // ScreenClosing run only once.
    if (std::exchange(_isClosingInvoked, true)) return;
    SetInteractable(false);
    ScreenClosing();
}

void BaseUIScreen::CloseOnBackButton(BackButtonPressedEventArgs& args, bool canClose) {
    // When the screen can't close now, Suppress uses up the press but lets the next one ask again.
    // After Close a result still at None counts as Hold, so further presses don't reach older
    // screens while this one is unloading.
    if (IsInteractable() && canClose)
        Close();
    else
        args.Suppress();
}

void BaseUIScreen::Close() {
    ClosingStarted();
    // Needs a flag of its own: ClosingStarted may have run earlier, and the scene must still be
    // unloaded, but only once.
    if (std::exchange(_isUnloading, true)) return;
    // The screen may be gone when this callback runs, so it carries its values with it instead of
    // using this.
    engine::Scenes::Unload(*Owner().Scene(), [report = Report(), dropsUnused = UnloadUnusedAssetsAfterClose] {
        report();
        if (dropsUnused) (void)DropUnusedAssets();
    });
}

// State of an open screen.

void BaseUIScreen::OnEnable() {
    // Without a UICamera the canvas keeps the mode and camera it already has.
    if (UICamera* camera = UICamera::Instance()) {
        Canvas().SetMode(engine::CanvasMode::Camera);
        Canvas().SetWorldCamera(&camera->Camera());
    }
    if (!_excludeFromLayout) UIScreenLayout::AddScreen(*this);
}

void BaseUIScreen::OnDisable() {
    // _excludeFromLayout must not change while the screen is enabled, or adding and removing would
    // no longer match.
    if (!_excludeFromLayout) UIScreenLayout::RemoveScreen(*this);
}

void BaseUIScreen::OnDestroy() { engine::Tweens::Kill(this); }

// An assigned canvas goes before the one on the screen's own object; one of them must exist, as
// the result is a reference. RootCanvasGroup follows the same rule.
engine::Canvas& BaseUIScreen::Canvas() const { return _canvas ? *_canvas : *Get<engine::Canvas>(); }
engine::CanvasGroup& BaseUIScreen::RootCanvasGroup() const {
    return _rootCanvasGroup ? *_rootCanvasGroup : *Get<engine::CanvasGroup>();
}

bool BaseUIScreen::IsInteractable() const { return RootCanvasGroup().IsInteractable(); }
void BaseUIScreen::SetInteractable(bool interactable) { RootCanvasGroup().SetInteractable(interactable); }

int BaseUIScreen::Order() const { return Canvas().SortingOrder(); }
void BaseUIScreen::SetOrder(int order) {
    // A locked screen keeps the order of its particles as well, so they stay in line with its
    // canvas.
    if (_lockSortingOrder) return;
    Canvas().SetSortingOrder(order);
    // Particles have no canvas to be sorted with, and would fly above the screens that open later.
    for (auto* particles : Owner().AllBelow<engine::ParticleSystem>(true)) particles->SortingOrder = order;
}
float BaseUIScreen::PlaneDistance() const { return Canvas().PlaneDistance(); }
void BaseUIScreen::SetPlaneDistance(float distance) {
    if (!_lockPlaneDistance) Canvas().SetPlaneDistance(distance);
}
void BaseUIScreen::ForceRebuildLayoutImmediate() { engine::Layout::Rebuild(Canvas().Rect()); }

}  // namespace ui
