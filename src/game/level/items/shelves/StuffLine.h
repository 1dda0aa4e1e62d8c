#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace game {

class GridShelf;
class Stuff;

/// The conveyor on which items wait to be sorted. Its rows run towards the player along the world's z; when an item is
/// taken, those behind it close up.
class StuffLine final : public engine::Component {
public:
    GridShelf* Shelf() const;
    /// The items waiting beside the line, then those on it. Items excluded from the level are left out.
    std::vector<Stuff*> GetLineStuff() const;
    bool IsEmpty() const { return StuffOnLineCount() == 0; }
    int StuffOnLineCount() const;

    /// Puts whatever the save has not placed elsewhere on the line.
    void InitAfterLoadFromSave();
    /// Closes the gaps.
    void MoveStuffToScreenIfPossible();
    /// Makes room at the front for an item that has fallen out of the room. Returns false and changes nothing when
    /// there is no room, or while an item of the line is being dragged; try again after the next change.
    bool InsertLostStuff(Stuff& stuff);

private:
    std::vector<Stuff*> PlacedStuff() const;
    bool MayComeBack(const Stuff& stuff) const;
    void Shift(const std::vector<Stuff*>& items, int rows) const;
    void SaveAndGlide(Stuff& stuff, float delay, bool withEase) const;

    mutable engine::Ref<GridShelf> _grid;
    std::vector<engine::Ref<Stuff>> _withoutRoom;

    FIELDS(StuffLine)
};

}  // namespace game
