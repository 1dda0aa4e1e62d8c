#pragma once

#include "meta/city/overlays/StartLevelControl.h"
#include "meta/city/screen/CityTutorials.h"
#include "ui/screens/UIScreen.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace city {

/// Base of the screens between the levels that lead into one: the main city and the location of a special event.
///
/// - An *order* is a level asked for by a customer. The *start-level overlay* presents it.
/// - A screen is left by one of three roads: into a level, to the home, or by a reload of the location.
/// - *Tutorials* are added as candidates while the screen loads, and the one with the highest order is shown.
///
/// The game manager opens a screen through `LocationSelector`; everything is set up anew at every visit.
class CityScreenBase : public ui::UIScreen<CityScreenBase> {
public:
    /// The scene of the event location; the main city's is `MainCityScreen::ScreenName`.
    static constexpr const char* ScreenName = "EventCityScreen";

    /// Makes a level the one to be played. A replay starts from the beginning and pays the replay reward.
    static void SetCurrentLevel(const std::shared_ptr<game::LevelSettings>& level, bool replay);
    /// Closes the screen behind the transit shadow, then loads the level.
    void CloseAndStartLevel(const std::shared_ptr<game::LevelSettings>& level, StartSource source, bool replay);
    engine::RectTransform& ButtonsRoot() const { return *_buttonsRoot; }  ///< unused

    // Tutorials.
    /// False, and nothing is added, when the player has seen it already.
    bool AddPossibleTutorial(std::shared_ptr<CityTutorialBase> tutorial);
    void ShowTutorialIfNeeded();
    void DismissTutorialIfNeeded();
    /// Dismisses the active tutorial, and starts no other until UnlockTutorial.
    void LockTutorial();
    void UnlockTutorial();

protected:
    /// A subclass calls this last.
    void OnLoaded() override;
    /// True once the player has chosen to leave the screen.
    bool IsLeaving() const { return _isLeaving; }
    /// Closes the screen behind the transit shadow; `next` runs once its scene is gone. Only the first road counts.
    void Leave(std::function<void()> next);
    /// Lets the game manager choose the location anew, after the event's location state has changed.
    void ReloadLocation();
    /// Makes room for the banner advert, if the settings have one.
    void LiftButtonsAboveBanner();

private:
    engine::Ref<engine::RectTransform> _buttonsRoot;
    std::vector<std::shared_ptr<CityTutorialBase>> _possibleTutorialTypes;
    std::shared_ptr<CityTutorialBase> _activeTutorial;
    bool _isLocked = false;
    bool _isLeaving = false;

    FIELDS(CityScreenBase, _buttonsRoot)
};

namespace LocationSelector {

/// Opens a city screen by the name of its scene.
void LoadLocation(const std::string& locationName, std::function<void(CityScreenBase&)> shown,
                  std::function<void()> failed = {});

}  // namespace LocationSelector

}  // namespace city
