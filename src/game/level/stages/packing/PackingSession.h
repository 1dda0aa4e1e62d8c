#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "game/level/stages/data/ISaveable.h"

#include <limits>
#include <vector>

namespace game {

class PackBox;
class RemovableFurniture;
class Stuff;

/// Clears a room of its old things, in a level and at home, in two phases. *Packing*: the player drags every old item
/// into its pack box and taps the full boxes away. *Removal*: the player taps the old furniture away.
///
/// The packing stage, or the home's step, adds this component to its own object. It keeps its own analytics,
/// interstitials and tutorials in handlers of the events.
class PackingSession final : public engine::Component, public ISaveable {
public:
    engine::Event<Stuff&> StuffSnapped;
    engine::Event<> BoxPacked;  ///< for the last box, after `RemovalStarted`
    engine::Event<> RemovalStarted;
    engine::Event<RemovableFurniture&> FurnitureRemoved;
    engine::Event<> Completed;

    /// Labels and fills the boxes. Call it before the save is loaded.
    void Init(std::vector<engine::Ref<PackBox>> boxes, std::vector<engine::Ref<RemovableFurniture>> removables,
              std::vector<engine::Ref<Stuff>> stuffs);
    /// Starts the first phase that has something to do.
    void Begin();
    /// Frees the occupied cells, and stops listening.
    void End();

    const std::vector<engine::Ref<PackBox>>& PackBoxes() const { return _packBoxes; }
    const std::vector<engine::Ref<RemovableFurniture>>& Removables() const { return _removables; }
    const std::vector<engine::Ref<Stuff>>& Stuffs() const { return _stuffs; }

    /// 0 to 1.
    float PackingProgress() const;
    int RemovedFurnitureCount() const { return _removedFurnitureCount; }
    bool IsCompleted() const { return _isCompleted; }
    /// The boxes and items, or the furniture, that this phase still has to clear away.
    std::vector<const engine::Component*> Remaining() const;

    /// Outlines the visible items on wrong places, and pins the visible furniture that can be removed.
    void ShowMarks() const;

    bool IsPackingSkipped() const { return _isSkipped; }
    bool CanSkipPacking() const { return _isStarted && !_isSkipped && !_removablesEnabled; }
    /// Puffs away the remaining items and boxes one by one, and goes on to the removal. `host` runs the routine, and
    /// must stay active meanwhile.
    void SkipPacking(engine::Component& host);

    /// The packed items save themselves. A skip was paid for, so it has to last as well.
    void SaveToSaveData(LevelData& record) override;
    void RemoveFromSaveData(LevelData&) override {}
    bool SaveDataIsValid(const LevelData&, const LevelObjects&) const override { return true; }
    /// After the items, which then stand where they were.
    int LoadOrder(const LevelData&) const override { return std::numeric_limits<int>::max(); }
    void LoadFromSaveData(LevelData& record, const LevelObjects& objects) override;

private:
    bool AllBoxesPackedAndRemoved() const;
    bool AllFurnitureRemoved() const;
    void Validate();
    void UpdatePackingProgress() const;
    void EnableRemovableFurnitureIfNeeded();
    engine::Routine ClearEverything();

    void OnStuffSnapped(Stuff& stuff, bool playFeedbacks);
    void OnBoxPacked(PackBox& box);
    void OnFurnitureRemoved(RemovableFurniture& piece);

    std::vector<engine::Ref<PackBox>> _packBoxes;
    std::vector<engine::Ref<RemovableFurniture>> _removables;
    std::vector<engine::Ref<Stuff>> _stuffs;
    bool _isStarted = false;
    bool _isSkipped = false;
    bool _removablesEnabled = false;  ///< the removal phase has begun
    bool _isCompleted = false;
    int _removedFurnitureCount = 0;

    FIELDS(PackingSession)
};

}  // namespace game
