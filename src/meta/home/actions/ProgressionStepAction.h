#pragma once

#include "meta/home/actions/BaseMapActionScript.h"

namespace home {

/// Base of the scripts of main and story steps. The progression moves on when the script has ended complete. The script
/// of a main step without an object must use its id as its data key: the step's completion is looked up under the id.
class ProgressionStepAction : public BaseMapActionScript, public IProgressionStepAction {
public:
    void Initialize(ProgressionStepActionContext context) override {
        _step = context;
        BaseMapActionScript::Initialize(std::move(context));
    }

protected:
    // Null when the step has none.
    const engine::Ref<home::MapZone>& MapZone() const { return _step.MapZone; }
    const engine::Ref<home::MapObject>& MapObject() const { return _step.MapObject; }

    const engine::Ref<home::MapObjectModifier>& MapObjectModifier() const {  ///< unused
        return _step.MapObjectModifier;
    }
    const engine::Ref<home::RepairObjectController>& RepairObjectController() const {
        return _step.RepairObjectController;
    }
    const engine::Ref<home::CharacterPinsController>& CharacterPinsController() const {
        return _step.CharacterPinsController;
    }
    bool StartedByUser() const { return _step.StartedByUser; }

private:
    ProgressionStepActionContext _step;
};

}  // namespace home
