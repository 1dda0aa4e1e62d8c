#pragma once

#include "engine/maths/Geometry.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/GridShelf.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace game {

/// A piece of furniture. In an item's rules it stands for all of its shelves. When its stage tells it to, it occupies
/// the floor and wall cells that it covers.
class Furniture final : public AbstractTargetPlace {
public:
    bool Contains(const AbstractTargetPlace& place) const override;
    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;

    /// The world bounds of its renderers, without the items on it.
    engine::Bounds CalculateCurrentBounds() const;
    void OccupyShelfs();
    void FreeShelfs();

protected:
    void Awake() override { SaveCurrentRoom(); }

private:
    std::vector<engine::Renderer*> Renderers() const;
    /// Whether it is part of a larger piece, which occupies the cells instead.
    bool ShouldNotOccupy() const;

    float _searchRadius = 0.25f;  ///< how far from its sides the floor and the walls may be
    bool _occupyShelf = true;
    bool _occupyWallShelf = true;
    bool _occupyOverlapBounds = false;      ///< occupies every surface that it overlaps
    bool _occupyUsingSelfCollider = false;  ///< its size comes from its collider
    std::vector<GridShelf::OccupationArea> _occupyAreas;

    FIELDS(Furniture, _searchRadius, _occupyShelf, _occupyWallShelf, _occupyOverlapBounds, _occupyUsingSelfCollider)
};

}  // namespace game
