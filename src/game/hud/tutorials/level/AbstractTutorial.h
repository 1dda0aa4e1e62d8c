#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/SnapResult.h"

#include <optional>
#include <string_view>
#include <vector>

namespace game {

class Door;
class SlideTutorial;
class Stuff;
class StuffHint;

/// Base of the small tutorials that stand in a level's or a home's scene, each teaching one move.
///
/// A stage that starts fresh sets the overlay's `GameCamera` and calls `ShouldBeShown` on the tutorials in its content.
/// A tutorial then points with the overlay's hands and with hint lines of its own, watches the player, and finishes by
/// hiding the overlay and deactivating its object.
class AbstractTutorial : public engine::Component {
public:
    virtual void ShouldBeShown() = 0;

protected:
    void OnDisable() override;

    /// Pops a happy face up at a point of the room.
    void ShowEmoji(const engine::Vector3& position) const;
    /// A hint line from the item to the target, as a child of this object. None when the template is missing.
    StuffHint* CreateHint(std::string_view templateName, Stuff& stuff, const engine::Transform& target,
                          const std::optional<SnapResult>& snap) const;
    /// A spot where the item is right, even if it is taken or hidden; none when the level has no such spot.
    static std::optional<SnapResult> FindPlaceFor(Stuff& stuff);
    /// Hides the overlay and lets the hand tap at a point of the room, also while the camera moves.
    void PointAt(const engine::Vector3& position) const;
    /// Draws the sliding hand only while the hint's line is drawn, and answers whether it is.
    bool ShowHandWithHint(const StuffHint* hint);
    /// The active doors of the level; none outside a level.
    std::vector<engine::Ref<Door>> FindDoors() const;
    /// Hides the overlay, deactivates this object and starts the next tutorial, if any.
    void Finish(AbstractTutorial* next = nullptr) const;

private:
    engine::Ref<SlideTutorial> _linkedHand;
};

}  // namespace game
