#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace game {
class Box;
class Stuff;
}  // namespace game

namespace home {

class HomeMap;
class SkinnedMapObject;

/// The boxes and loose items of a home map. They behave as in a level, and are saved in the home's record. The map
/// adds this component to its own object.
class HomeMapItems final : public engine::Component {
public:
    /// Restores everything from the record, and keeps the record up to date from then on.
    void Load(HomeMap& map);
    /// Shows the boxes that Load has hidden because the partner hasn't arrived yet.
    void ShowBoxes();
    /// The first gift box that still holds something, or null.
    game::Box* GetBoxToFocusOn() const;
    /// Puts away the items that the object's selected skin hides or touches, and those on its other skins.
    void TidyAround(SkinnedMapObject& object, const engine::Vector3& directionToCamera);

private:
    void LoadSaveables(HomeMap& map);
    void OnStuffSnapped(game::Stuff& stuff, bool playFeedback);

    std::vector<engine::Ref<game::Box>> _boxes;
    std::vector<engine::Ref<game::Box>> _hiddenBoxes;  ///< until ShowBoxes
    int _snapsCounter = 0;                             ///< since the last interstitial

    FIELDS(HomeMapItems)
};

}  // namespace home
