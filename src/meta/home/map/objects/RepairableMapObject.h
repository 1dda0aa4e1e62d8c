#pragma once

#include "meta/home/map/objects/MapObject.h"

namespace home {

class SkinnedMapObject;

/// A map object that stands broken until the player pays for its repair.
class RepairableMapObject final : public MapObject {
public:
    enum class State {
        Inactive,  ///< the zone is still closed
        Broken,
        Repaired
    };

    void Initialize(home::MapZone& zone) override;
    bool IsComplete() const override { return _isRepaired; }

    bool IsRepaired() const { return _isRepaired; }
    /// Records the repair. It neither changes the look nor writes the save file.
    void SetRepaired();
    /// The skinned object that stands in its place after the repair, or null.
    SkinnedMapObject* RepairedMapObject() const;  ///< unused

    void ShowState(State state, bool animate);
    void ShowCurrentState(bool animate);

private:
    engine::Ref<engine::SceneObject> _inactiveState, _brokenState, _repairedState;
    // Both are optional, and hidden while the object is broken.
    engine::Ref<SkinnedMapObject> _repairedMapObject;
    engine::Ref<engine::Transform> _repairedExternalObject;
    bool _isRepaired = false;

    FIELDS(RepairableMapObject, _inactiveState, _brokenState, _repairedState, _repairedMapObject,
           _repairedExternalObject)
};

}  // namespace home
