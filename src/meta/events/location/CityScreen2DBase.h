#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/render/Camera.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "meta/city/orders/Order.h"
#include "meta/city/overlays/StartLevelControl.h"
#include "meta/city/screen/CityScreenBase.h"
#include "meta/events/SpecialEvent.h"
#include "meta/events/elements/EventScreenPlayButton.h"
#include "meta/events/location/EventScreenHintsController.h"
#include "meta/events/location/EventScreenLevelsMap.h"
#include "meta/events/location/EventScreenTitle.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "meta/events/location/UnlockLevelControl.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <memory>

namespace events {

/// The screen of an event's location, in the scene "EventCityScreen": the title with the remaining time, the strip of
/// levels, and the buttons to play, to hear a tip and to leave.
///
/// - The *model* is the `SpecialEventLocation`; its *snapshot* is what the player saw last. The screen is built from
///   the snapshot, and then plays an *update* to the model's present state.
/// - An update that completes a rewarded level pauses for the gift screen. Until that has closed the screen is *locked
///   for closing*: neither the back button nor the end of the event takes the player away.
///
/// The screen shares ownership of the model, because the controller may drop an ended event while the screen is
/// leaving.
class CityScreen2DBase final : public city::CityScreenBase {
protected:
    void Awake() override;
    void OnLoaded() override;
    void OnDestroy() override;

private:
    // Updates.
    /// Hands the play button its price, and gives the state that it should show.
    EventScreenPlayButtonStateType InitializePlayButton();
    void UpdatePlayButton();
    void TryUpdateLocation(bool updateProgress);
    void ShowGiftScreen();
    void SetControlsInteractable(bool interactable);

    // Into a level.
    void ShowLevelControl(int levelIndex, city::StartSource source);
    void OnStartLevelControlClosed(const std::shared_ptr<city::Order>& order, city::StartSource source);

    // Out of the location.
    void OnActiveEventChanged(SpecialEvent* event);
    void OnEventLocationStateChanged(SpecialEventLocation::State state);
    bool TryLoadLocation();

    engine::Ref<engine::VerticalLayout> _elementsLayoutGroup;
    engine::Ref<engine::CanvasGroup> _buttonsCanvasGroup;
    engine::Ref<EventScreenPlayButton> _playButton;
    engine::Ref<ui::ZephraButton> _backButton;
    engine::Ref<city::StartLevelControl> _startLevelControl;
    engine::Ref<UnlockLevelControl> _unlockLevelControl;
    engine::Ref<EventScreenTitle> _eventTitle;
    engine::Ref<EventScreenLevelsMap> _map;
    engine::Ref<EventScreenHintsController> _hintsController;

    engine::Ref<engine::Camera> _cachedUICamera;
    engine::ClearMode _cachedCameraClearFlags = engine::ClearMode::DepthOnly;
    std::shared_ptr<SpecialEventLocation> _specialEventLocation;
    engine::Sequence _playButtonTransition;
    bool _isLockedForClosing = false;

    FIELDS(CityScreen2DBase, _elementsLayoutGroup, _buttonsCanvasGroup, _playButton, _backButton, _startLevelControl,
           _unlockLevelControl, _eventTitle, _map, _hintsController)
};

}  // namespace events
