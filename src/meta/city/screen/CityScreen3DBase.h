#pragma once

#include "engine/tasks/Routine.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/gallery/GalleryController.h"
#include "meta/city/map/CityMap.h"
#include "meta/city/overlays/CharactersDialog.h"
#include "meta/city/overlays/IntroControl.h"
#include "meta/city/screen/CityScreenBase.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <functional>
#include <memory>
#include <string>

namespace city {

/// A city screen with a 3D map, the play, gallery and home buttons, and the overlays that they open. A subclass puts
/// the orders on the map.
class CityScreen3DBase : public CityScreenBase {
public:
    CityMap& Map() const { return *map; }
    void Close() override;

    // The buttons. Each appears once the player has come far enough.
    void HideUI();
    void ShowUI(bool animate);

    // Buildings.
    /// Unlocks the buildings that are due, and queues the tutorial for the first of them that has one.
    void UnlockBuildingsIfNeeded();  ///< unused
    bool TryAddBuildingTutorial(const Building* building);
    bool TryAddEventBuildingTutorial(const Building* building);  ///< unused

    /// Plays the intro at the first level, or the dialog after a date. The callback comes when that has closed, or at
    /// once.
    void ShowCharactersDialogIfNeeded(const std::function<void()>& callback);  ///< unused

protected:
    void OnLoaded() override;
    /// Fills the initialized map with orders and shows their pins.
    virtual void UpdateProgression() = 0;

private:
    void InitializeHomeButtonMark();
    void TryAddPinTutorial();

    void OnPlayButtonClicked();
    void ShowStartLevelControl(const std::shared_ptr<city::Order>& order, StartSource source);
    void OnStartLevelControlClosed(const std::shared_ptr<city::Order>& order, StartSource source);
    void GoHome(bool showInterstitials);
    void OnEnteredToBuilding(Building& building);

    // Special events.
    void ProposeEventIfNeeded();
    void OnEventLocationStateChanged(events::SpecialEventLocation::State state);

    // The dialog step.
    bool TryShowIntro(const std::function<void()>& callback);
    bool TryShowDatingDialog(const std::function<void()>& callback);
    static engine::Routine UpdateDatingProgressBarRoutine();

    engine::Ref<CityMap> map;
    engine::Ref<engine::RectTransform> _surface;
    engine::Ref<engine::SceneObject> _homeButtonMark;
    engine::Ref<ui::ZephraButton> _galleryButton, _playButton, _homeButton;
    engine::Ref<IntroControl> _introControl;          ///< optional
    engine::Ref<CharactersDialog> _charactersDialog;  ///< optional
    engine::Ref<StartLevelControl> _startLevelControl;
    engine::Ref<GalleryController> _galleryController;
    engine::Ref<NavigationController> _navigationController;

    FIELDS(CityScreen3DBase, map, _surface, _homeButtonMark, _galleryButton, _playButton, _homeButton, _introControl,
           _charactersDialog, _startLevelControl, _galleryController, _navigationController)
};

}  // namespace city
