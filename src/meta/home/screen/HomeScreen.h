#pragma once

#include "engine/tasks/Task.h"
#include "game/core/data/Currency.h"
#include "meta/home/characters/pins/ICharacterPinsHandler.h"
#include "meta/home/screen/HomeProgression.h"
#include "meta/home/screen/HomeTutorials.h"
#include "ui/screens/UIScreen.h"

#include <functional>
#include <optional>
#include <vector>

namespace ui {
class ZephraButton;
}

namespace home {

class MapMissionButton;
class MapObjectButton;
class MapPointsViewController;
class MapProgressBarVfx;
class MessageView;
class NavigationControllerDebug;
class ShadedHint;

/// The home between levels: hosts the map and everything that lies over it.
///
/// - `HomeProgression` decides which script runs; the *queue* (`MapActionScriptsController`) runs it.
/// - While the queue *plays*, the pins and buttons are hidden and the map takes no touches. When it stops, they come
///   back, and the view goes to the next object.
/// - A tap on a locked pin pays its stars; the object's scene then sells a skin or the repair for gems.
///
/// The play button closes the screen, and whoever opened it goes on to a level or the city.
class HomeScreen final : public ui::UIScreen<HomeScreen>, public ICharacterPinsHandler {
public:
    static constexpr const char* CurrencyPlacement = "home";

    /// A new home keeps the player for a few levels before the city takes over again.
    static bool ShouldGoToHome();
    /// Downloads the home first if needed, and waits for a connection. `closed` is called when the player leaves; after
    /// a failure only `failed` is called.
    static void ShowCurrentHome(std::function<void()> closed, std::function<void(HomeScreen&)> shown,
                                std::function<void()> failed = {});
    /// The open home screen, or null.
    static HomeScreen* Find() { return ui::UIScreenLayout::FindScreen<HomeScreen>(); }

    /// Closes behind the HUD's transit shadow.
    void Close() override;
    /// Closes even in the middle of a script.
    void ForceClose() { Close(); }
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

    // For the script that forces the first tap on the play button.
    void ShowPlayButton();
    void ShowTapToPlayTutorial(float delay, bool infinite, bool withShade);
    bool PlayButtonTutorialShown() const { return _tutorials.IsTapToPlayShown(); }

    /// Points to the play button when the player has left the shop for lack of gems.
    void OnObjectModifierClosed(MapObject& object, bool wasPurchased);

    HomeMap& GetHomeMap() const override;
    MapCharactersController& GetCharactersController() const override;
    void RunIndependentProgressionAction(const std::string& actionId, MapZone* zone) override;
    void RunIndependentPurchaseObjectAction(const std::string& actionId, MapZone* zone) override;

protected:
    void OnLoaded() override;
    void OnDestroy() override;

private:
    static engine::Task<> ShowAsync(Options options);

    void InitializeMap();
    void InitializeControllers();
    void InitializeButtons();
    void StartProgression();

    void OnMapObjectButtonClicked(MapObject& object);
    void StartObjectAction(MapObject& object);
    void TryUnlockMapObjectButton(MapObject& object);
    void PlayUnlockAnimation(MapObjectButton& button);
    void OnNotEnoughMoney(game::Currency currency);

    void OnActionsControllerStartPlaying();
    void OnActionsControllerStopPlaying();
    void SnapToHighlightedObject();
    void PointToNextObject();
    void HideAllUI();
    void UpdateEditButton();
    /// Ends the play button's tweens and puts it back in its place.
    void ResetPlayButton();
    void RestoreShadowDistance();

    engine::Ref<engine::RectTransform> _surface;  ///< pins are placed in it
    engine::Ref<HomeMap> _map;
    engine::Ref<ui::ZephraButton> _closeButton;  ///< the play button
    engine::Ref<ui::ZephraButton> _editButton;
    engine::Ref<engine::RectTransform> _editButtonContainer;  ///< lives in the HUD while the screen is open
    engine::Ref<MapMissionButton> _missionButton;
    engine::Ref<MapObjectModifier> _mapObjectModifier;
    engine::Ref<RepairObjectController> _repairObjectController;
    engine::Ref<MapProgressBar> _progressBar;
    engine::Ref<MessageView> _messageView;
    engine::Ref<ShadedHint> _shadedHint;
    engine::Ref<MapActionScriptsController> _actionsController;
    engine::Ref<ConversationsController> _conversationsController;
    engine::Ref<CharacterPinsController> _characterPinsController;
    engine::Ref<city::NavigationController> _navigationController;
    engine::Ref<NavigationControllerDebug> _navigationControllerDebug;
    engine::Ref<MapProgressBarVfx> _starsVfx;
    engine::Ref<MapPointsViewController> _mapPointsViewController;

    std::optional<HomeProgression> _progression;
    HomeTutorials _tutorials;
    std::vector<engine::Ref<MapObject>> _lockedObjects;  ///< their unlock animation runs; taps on them are ignored
    engine::Vector2 _playButtonPosition;
    std::optional<float> _cachedShadowDistance;
    bool _isClosing = false;
    bool _firstActionsFlag = true;  ///< until the queue first stops

    FIELDS(HomeScreen, _surface, _map, _closeButton, _editButton, _editButtonContainer, _missionButton,
           _mapObjectModifier, _repairObjectController, _progressBar, _messageView, _shadedHint, _actionsController,
           _conversationsController, _characterPinsController, _navigationController, _navigationControllerDebug,
           _starsVfx, _mapPointsViewController)
};

}  // namespace home
