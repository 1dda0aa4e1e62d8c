#pragma once

#include "engine/core/Geometry.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/GridShelf.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace game {

/// A piece of furniture. As a place it means all the shelves that it carries. It takes the cells of the floor and the
/// walls where it stands, once its stage says so.
class Furniture final : public AbstractTargetPlace {
public:
    bool Contains(const AbstractTargetPlace& place) const override;
    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;

    /// The world box around what is seen of it, without what it carries.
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
    bool _occupyOverlapBounds = false;      ///< all surfaces that it reaches
    bool _occupyUsingSelfCollider = false;  ///< its collider says how large it is
    std::vector<GridShelf::OccupationArea> _occupyAreas;

    FIELDS(Furniture, _searchRadius, _occupyShelf, _occupyWallShelf, _occupyOverlapBounds, _occupyUsingSelfCollider)
};

}  // namespace game
