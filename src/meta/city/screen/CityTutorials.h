#pragma once

#include "engine/core/Object.h"
#include "game/core/data/GameSaveData.h"

namespace engine {
class Transform;
}

namespace city {

class Building;
class CityMap;
class MapObject;

/// A one-shot tutorial of a city screen: a shade with a hole around a button, and a hand that taps it. A flag of the
/// save says whether it is still to be shown. The subclasses only say what it points at.
class CityTutorialBase {
public:
    using Flag = bool game::TutorialsData::*;

    virtual ~CityTutorialBase();
    /// Of several candidates, the one with the highest order is shown.
    int Order() const { return _setup.Order; }
    bool IsPending() const;
    void ShowTutorial();
    /// Clears the flag for good.
    void DismissTutorial();

protected:
    struct Setup {
        int Order = 0;
        CityTutorialBase::Flag Flag = nullptr;
        float Delay = 0;
        engine::Ref<CityMap> Map;                    ///< doesn't scroll meanwhile; null on a screen without a map
        engine::Ref<const engine::Transform> Place;  ///< on the map, which moves there; null for a screen's button
        engine::Ref<const engine::Transform> Button;
    };
    explicit CityTutorialBase(Setup setup);

private:
    Setup _setup;
};

/// Points at the pin of a map object, which must have been shown.
struct CityPinTutorial final : CityTutorialBase {
    CityPinTutorial(CityMap& map, const MapObject& target);
};
struct CityHomeTutorial final : CityTutorialBase {
    CityHomeTutorial(CityMap& map, const engine::Transform& homeButton);
};
struct CityPlayTutorial final : CityTutorialBase {
    CityPlayTutorial(CityMap& map, const engine::Transform& playButton);
};
/// Points at the play button of the 2D event screen.
struct CityEventPlayTutorial final : CityTutorialBase {
    explicit CityEventPlayTutorial(const engine::Transform& playButton);
};
/// Points at the button of an unlocked building.
struct CityBuildingTutorial final : CityTutorialBase {
    CityBuildingTutorial(CityMap& map, const Building& target);
};
/// Points at the button of a building that is linked to a special event.
struct CityEventTutorial final : CityTutorialBase {
    CityEventTutorial(CityMap& map, const Building& target);
};

}  // namespace city
