#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Image;
}

namespace game {

class Vfx;

/// The HUD's bar for the running stage: an icon, a fill, a row of quality stars, and a popup that says for a few
/// seconds what to do. A stage may set it up before the HUD first shows it. Template: `hud/RoomProgress`.
class RoomProgressPanel final : public engine::Component {
public:
    enum class Icon { Furniture, Brush, Box };
    enum class Popup { Pack, RemoveFurniture, Customize, NewFurniture, Unpack, Sorting };

    /// Empties the bar and hides the stars.
    void StartNewProgressWithIcon(Icon icon);
    /// 0 to 1. Any progress at all shows as a visible sliver.
    void SetProgress(float progress, bool noAnimation = false);
    /// The fill that the bar moves towards.
    float TargetProgress() const { return _targetProgress; }  ///< for tests
    /// Appears after a second, and takes over from an earlier popup.
    void ShowPopup(Popup popup);

    /// A gained star pops, and is heard unless this is the stage's `firstTime`.
    void ShowStars(int starsCount, bool firstTime);
    int StarsCount() const { return _previousStarsCount; }  ///< for tests
    void HideStars();
    void ShowStarsAnimation();

protected:
    void Update() override;

private:
    using Node = engine::Ref<engine::Transform>;

    void PopIn(engine::Transform& body);

    Node _iconFurniture, _iconBrush, _iconBox;
    engine::Ref<engine::Image> _progress;
    Node _packContainer, _removeFurnitureContainer, _customizeContainer, _newFurnitureContainer, _unpackContainer,
        _sortingContainer;
    Node _popup;
    Node _starsRoot;
    std::vector<Node> _starsYes, _starsNo;   ///< the filled and the empty star of each position
    std::vector<engine::Ref<Vfx>> _starsFX;  ///< may be shorter, or have gaps

    int _previousStarsCount = 0;
    float _targetProgress = 0;

    FIELDS(RoomProgressPanel, _iconFurniture, _iconBrush, _iconBox, _progress, _packContainer,
           _removeFurnitureContainer, _customizeContainer, _newFurnitureContainer, _unpackContainer, _sortingContainer,
           _popup, _starsRoot, _starsYes, _starsNo, _starsFX)
};

}  // namespace game
